#pragma once

#include "platform/drawing/DrawList.h"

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

/// The frame is seen from here; the last one that runs wins.
class Camera final : public Component {
public:
    void OnDraw(DrawList& list) override {
        list.camera = {Object().Position(), Object().Rotation(), fieldOfView, nearest, farthest};
    }

    float fieldOfView = 60; // degrees from bottom to top
    float nearest = 0.1f;
    float farthest = 400;
};

/// Shines along its object's forward axis.
class Sun final : public Component {
public:
    void OnDraw(DrawList& list) override { list.sun = {Object().Forward(), shadowReach}; }

    float shadowReach = 40;
};

} // namespace platform
