#pragma once

#include "platform/drawing/Projection.h"

namespace platform {

/// Shows a mesh at its object's pose.
class MeshView final : public Component {
public:
    MeshView(std::shared_ptr<const Mesh> mesh, const Material& material) : material(material), _mesh(std::move(mesh)) {}

    void OnDraw(DrawList& list) override {
        if (opacity < 1) {
            return DrawFaded(list);
        }
        list.Add(_mesh, Object(), material);
        for (const Material& overlay : overlayMaterials) {
            list.Add(_mesh, Object(), overlay);
        }
    }

    const Mesh& Shape() const { return *_mesh; }

    Material material;
    std::vector<Material> overlayMaterials; // drawn on top, so they must be translucent
    float opacity = 1;                      // below 1, overlays aren't drawn; 0 hides the mesh

private:
    void DrawFaded(DrawList& list) const {
        if (opacity > 0) {
            Material faded = material;
            faded.isFaded = material.color.a >= 1;
            faded.color.a *= opacity;
            list.Add(_mesh, Object(), faded);
        }
    }

    std::shared_ptr<const Mesh> _mesh;
};

/// A camera that draws to the screen or a texture. If several fill the screen, only the one with the highest order is
/// used.
class Camera final : public Component {
public:
    void OnDraw(DrawList& list) override { list.Add(View()); }

    CameraView View() const {
        return {Object().Position(),
                Object().Rotation(),
                fieldOfView,
                nearest,
                farthest,
                layers,
                hasSky,
                target,
                contentHash,
                order,
                isOverlay};
    }

    /// Returns the volume that is visible in a picture of this size, ignoring occlusion.
    Frustum VisibleVolume(Vector2 size) const { return Frustum(Projection(View(), size).viewProjection); }

    /// Returns a point's position in the picture, in pixels from the lower left corner, and its depth in metres;
    /// nullopt for points behind the camera.
    std::optional<core::Vector3> WorldToScreen(const core::Vector3& point, Vector2 size) const {
        return Projection(View(), size).WorldToScreen(point);
    }

    float fieldOfView = 60; // vertical, in degrees
    float nearest = 0.1f;
    float farthest = 400;
    uint32_t layers = AllLayers;     // a bit for each visible layer
    bool hasSky = true;              // if false, the background stays transparent
    std::shared_ptr<Texture> target; // must be of the kind Camera; images and materials can show it
    // Hash of everything the camera sees. The target is only redrawn if the hash changes or is 0.
    uint64_t contentHash = 0;
    int order = 0;          // cameras with a lower order are drawn first
    bool isOverlay = false; // drawn over the pictures of earlier cameras
};

/// Shows the objects on some layers through walls, or with an outline.
class Highlight final : public Component {
public:
    explicit Highlight(const Silhouettes& silhouettes) : silhouettes(silhouettes) {}

    void OnDraw(DrawList& list) override { list.silhouettes.push_back(silhouettes); }

    Silhouettes silhouettes;
};

/// Keeps objects that are hidden by these boxes from being drawn. The boxes themselves are invisible.
class OccluderView final : public Component {
public:
    explicit OccluderView(std::vector<BoundingBox> boxes) : _boxes(std::move(boxes)) {}

    void OnDraw(DrawList& list) override { list.occluders = {_boxes, Object().Layer()}; }

private:
    std::vector<BoundingBox> _boxes;
};

/// Applies post effects to the whole picture of the world. The effects of several volumes are combined.
class PostVolume final : public Component {
public:
    explicit PostVolume(const PostEffects& effects, float weight = 1) : effects(effects), weight(weight) {}

    void OnDraw(DrawList& list) override { list.post.Blend(effects, weight); }

    PostEffects effects;
    float weight;
};

/// Sets the outdoor light and fog.
class AtmosphereView final : public Component {
public:
    explicit AtmosphereView(const Atmosphere& atmosphere) : atmosphere(atmosphere) {}

    void OnDraw(DrawList& list) override { list.atmosphere = atmosphere; }

    Atmosphere atmosphere;
};

/// Sunlight along its object's forward axis.
class Sun final : public Component {
public:
    void OnDraw(DrawList& list) override { list.sun = {Object().Forward(), shadowReach, others, center}; }

    float shadowReach = 40;
    LightMap others; // from sources other than the sun
    std::optional<core::Vector3> center;
};

} // namespace platform
