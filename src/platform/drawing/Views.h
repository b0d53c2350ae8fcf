#pragma once

#include "platform/drawing/Lens.h"

namespace platform {

/// Shows a mesh at its object's pose.
class MeshView final : public Component {
public:
    MeshView(std::shared_ptr<const Mesh> mesh, const Material& material) : material(material), _mesh(std::move(mesh)) {}

    void OnDraw(DrawList& list) override { list.Add(_mesh, Object(), material); }

    Material material;

private:
    std::shared_ptr<const Mesh> _mesh;
};

/// Sees the world for the screen, where the last one that runs wins, or for a texture.
class Camera final : public Component {
public:
    void OnDraw(DrawList& list) override { (target ? list.pictures.emplace_back() : list.camera) = View(); }

    CameraView View() const {
        return {Object().Position(), Object().Rotation(), fieldOfView, nearest, farthest, layers, hasSky, target};
    }

    /// Where the picture shows a point, in pixels from its lower left corner, and how many metres ahead it lies;
    /// nothing for points behind the eye.
    std::optional<core::Vector3> ToPicture(const core::Vector3& point, Vector2 size) const {
        return Lens(View(), size).ToPicture(point);
    }

    float fieldOfView = 60; // degrees from bottom to top
    float nearest = 0.1f;
    float farthest = 400;
    uint32_t layers = AllLayers;     // a bit for each layer whose objects it sees
    bool hasSky = true;              // else what is empty is left clear
    std::shared_ptr<Texture> target; // of the kind Camera; an image can show it
};

/// Shines along its object's forward axis.
class Sun final : public Component {
public:
    void OnDraw(DrawList& list) override { list.sun = {Object().Forward(), shadowReach}; }

    float shadowReach = 40;
};

} // namespace platform
