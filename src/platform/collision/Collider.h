#pragma once

#include "platform/drawing/Mesh.h"
#include "platform/scene/SceneObject.h"

namespace platform {

class Collider;

/// The first object in the path of a ray.
struct RayHit {
    SceneObject& object;
    core::Vector3 point;
    core::Vector3 normal; // points away from the surface
    float distance;       // metres
};

/// All colliders for raycasts against the visible scene. The match simulation doesn't use them.
class Colliders {
public:
    /// Returns the first hit, or nullopt if nothing is in the way. Surfaces can only be hit from outside. `layers` has
    /// a bit for each layer.
    std::optional<RayHit> Raycast(const core::Vector3& origin, const core::Vector3& direction, float metres,
                                  uint32_t layers = ~0u) const;

private:
    friend class Collider;

    std::vector<const Collider*> _all;
};

/// Makes its object detectable by raycasts, on the object's layer. The shape can differ from the visible mesh.
class Collider final : public Component {
public:
    Collider(Colliders& colliders, std::shared_ptr<const Mesh> shape);

    void OnEnabled() override { _colliders._all.push_back(this); }
    void OnDisabled() override { std::erase(_colliders._all, this); }

private:
    friend class Colliders;

    /// Updates `nearest` if the ray hits this collider within `metres`.
    void Hit(const core::Vector3& origin, const core::Vector3& direction, float metres,
             std::optional<RayHit>& nearest) const;

    Colliders& _colliders;
    std::shared_ptr<const Mesh> _shape;
    BoundingSphere _bounds;
};

} // namespace platform
