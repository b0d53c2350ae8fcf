#pragma once

#include "platform/drawing/Mesh.h"
#include "platform/scene/SceneObject.h"

namespace platform {

class Collider;

/// The first thing in a ray's way.
struct RayHit {
    SceneObject& object;
    core::Vector3 point;
    core::Vector3 normal; // away from the surface
    float distance;       // metres
};

/// All that rays can hit on the side that is seen. No match knows of it.
class Colliders {
public:
    /// Follows a ray; nothing when its way is free. Surfaces are hit from outside only. The mask has a bit a layer.
    std::optional<RayHit> Raycast(const core::Vector3& origin, const core::Vector3& direction, float metres,
                                  uint32_t layers = ~0u) const;

private:
    friend class Collider;

    std::vector<const Collider*> _all;
};

/// Stops rays where its object is, on its object's layer. The mesh need not be the one that is seen.
class Collider final : public Component {
public:
    Collider(Colliders& colliders, std::shared_ptr<const Mesh> shape);

    void OnEnabled() override { _colliders._all.push_back(this); }
    void OnDisabled() override { std::erase(_colliders._all, this); }

private:
    friend class Colliders;

    /// Goes on from the nearest hit so far.
    void Hit(const core::Vector3& origin, const core::Vector3& direction, float metres,
             std::optional<RayHit>& nearest) const;

    Colliders& _colliders;
    std::shared_ptr<const Mesh> _shape;
    BoundingSphere _ball;
};

} // namespace platform
