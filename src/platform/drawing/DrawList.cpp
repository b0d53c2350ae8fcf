#include "platform/drawing/DrawList.h"

#include <algorithm>
#include <utility>

namespace platform {

namespace {

/// A white texture for dissolving objects without a texture of their own: only textured surfaces can have holes.
const std::shared_ptr<const Texture>& White() {
    static const auto white =
        std::make_shared<const Texture>(Texture{1, 1, Texture::Kind::Color, {255, 255, 255, 255}});
    return white;
}

void Insert(std::vector<CameraView>& views, const CameraView& view) {
    views.insert(std::ranges::upper_bound(views, view.order, {}, &CameraView::order), view);
}

} // namespace

TextureWindow TextureWindow::OfSheet(int rows, int columns, float time) {
    const Vector2 scale{1.0f / static_cast<float>(columns), 1.0f / static_cast<float>(rows)};
    const int last = rows * columns - 1;
    const int index = std::clamp(static_cast<int>(time), 0, last);
    const auto offsetOf = [&](int picture) {
        return Vector2{scale.x * static_cast<float>(picture % columns),
                       scale.y * static_cast<float>(picture / columns)};
    };
    return {scale, offsetOf(index), offsetOf(std::min(index + 1, last)),
            std::clamp(time - static_cast<float>(index), 0.0f, 1.0f)};
}

void DrawList::Add(const CameraView& view) {
    if (view.target) {
        Insert(textureCameras, view);
    } else if (view.isOverlay) {
        Insert(overlays, view);
    } else if (!_hasCamera || view.order >= camera.order) {
        camera = view;
        _hasCamera = true;
    }
}

void DrawList::Add(const std::shared_ptr<const Mesh>& mesh, const SceneObject& pose, const Material& material) {
    Instance instance;
    const btMatrix3x3& basis = pose.Basis();
    const core::Vector3& position = pose.Position();
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            instance.rows[row][column] = basis[row][column];
        }
        instance.rows[row][3] = position[row];
    }
    instance.color = material.color;
    instance.pattern = static_cast<float>(material.pattern);
    instance.glow = material.glow;
    instance.window = material.window;
    instance.dissolved = material.dissolved;
    instance.layer = pose.Layer();
    instance.isStatic = material.isStatic;
    instance.isFaded = material.isFaded;
    if (material.dissolved >= 1) {
        return;
    }
    const auto& texture = material.texture || material.dissolved <= 0 ? material.texture : White();
    const Finish finish = texture ? Finish::Plain : FinishOf(material.pattern);
    if (material.color.a < 1) {
        translucent.push_back({{mesh, texture, finish}, instance});
    } else {
        Batch& batch = solid[{mesh.get(), texture.get(), finish}];
        if (batch.instances.empty()) {
            batch.shape = {mesh, texture, finish};
        }
        batch.instances.push_back(instance);
    }
}

void DrawList::Clear() {
    // Releases meshes that weren't shown in the last frame.
    std::erase_if(solid, [](const auto& batch) { return batch.second.instances.empty(); });
    for (auto& [mesh, batch] : solid) {
        batch.instances.clear();
    }
    translucent.clear();
    hudText.clear();
    signs.clear();
    flat.Clear();
    particles.Clear();
    overlays.clear();
    textureCameras.clear();
    silhouettes.clear();
    post = {};
    atmosphere = {};
    occluders = {};
    if (std::exchange(_hasCamera, false)) {
        lastCamera = camera;
    }
}

} // namespace platform
