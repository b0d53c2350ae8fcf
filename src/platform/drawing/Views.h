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
        for (const Material& coat : coats) {
            list.Add(_mesh, Object(), coat);
        }
    }

    const Mesh& Shape() const { return *_mesh; }

    Material material;
    std::vector<Material> coats; // drawn over it; one can see through them
    float opacity = 1;           // of all that; 0 hides it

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

/// Sees the world for the screen or for a texture. Of those that fill the screen, the last that runs wins.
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
                looks,
                order,
                isOverlay};
    }

    /// What may be seen in a picture of this shape, whatever stands before it.
    Frustum Sight(Vector2 size) const { return Frustum(Projection(View(), size).viewProjection); }

    /// Where the picture shows a point, in pixels from its lower left corner, and how many metres ahead it lies;
    /// nothing for points behind the eye.
    std::optional<core::Vector3> WorldToScreen(const core::Vector3& point, Vector2 size) const {
        return Projection(View(), size).WorldToScreen(point);
    }

    float fieldOfView = 60; // degrees from bottom to top
    float nearest = 0.1f;
    float farthest = 400;
    uint32_t layers = AllLayers;     // a bit for each layer whose objects it sees
    bool hasSky = true;              // otherwise what is empty is left clear
    std::shared_ptr<Texture> target; // of the kind Camera; an image or a surface can show it
    uint64_t looks = 0;              // of all that it sees, so that a target is only drawn when that changes
    int order = 0;                   // the lower ones see first
    bool isOverlay = false;          // shows what it sees before all that earlier cameras saw
};

/// Shows what lies on some layers through walls, or with a line around it.
class Highlight final : public Component {
public:
    explicit Highlight(const Silhouettes& looks) : looks(looks) {}

    void OnDraw(DrawList& list) override { list.silhouettes.push_back(looks); }

    Silhouettes looks;
};

/// Spares the drawing of what its walls hide; others show them.
class OccluderView final : public Component {
public:
    explicit OccluderView(std::vector<BoundingBox> boxes) : _boxes(std::move(boxes)) {}

    void OnDraw(DrawList& list) override { list.occluders = {_boxes, Object().Layer()}; }

private:
    std::vector<BoundingBox> _boxes;
};

/// Changes the whole picture of the world; several add up.
class PostVolume final : public Component {
public:
    explicit PostVolume(const PostEffects& effects, float weight = 1) : effects(effects), weight(weight) {}

    void OnDraw(DrawList& list) override { list.post.Blend(effects, weight); }

    PostEffects effects;
    float weight;
};

/// Gives the world its light and air.
class AtmosphereView final : public Component {
public:
    explicit AtmosphereView(const Atmosphere& atmosphere) : atmosphere(atmosphere) {}

    void OnDraw(DrawList& list) override { list.atmosphere = atmosphere; }

    Atmosphere atmosphere;
};

/// Shines along its object's forward axis.
class Sun final : public Component {
public:
    void OnDraw(DrawList& list) override { list.sun = {Object().Forward(), shadowReach, others, center}; }

    float shadowReach = 40;
    LightMap others; // besides the sun
    std::optional<core::Vector3> center;
};

} // namespace platform
