#include "platform/drawing/DrawList.h"

namespace platform {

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
    instance.layer = pose.Layer();
    if (material.color.a < 1) {
        translucent.push_back({mesh, instance});
    } else {
        Batch& batch = solid[mesh.get()];
        batch.mesh = mesh;
        batch.instances.push_back(instance);
    }
}

void DrawList::Clear() {
    // A mesh that nobody showed in the last frame is let go.
    std::erase_if(solid, [](const auto& batch) { return batch.second.instances.empty(); });
    for (auto& [mesh, batch] : solid) {
        batch.instances.clear();
    }
    translucent.clear();
    readOuts.clear();
    signs.clear();
    flat.Clear();
    pictures.clear();
}

} // namespace platform
