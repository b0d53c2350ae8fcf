#include "weapons/bullets/BulletRays.h"

#include "physics/PhysTransform.h"

namespace weapons {

bool RaycastPastOwner(physics::IPhysAPI& physics, core::Ray ray, float distance, int layerMask, bool queryTriggers,
                      core::EntityId ownerId, physics::RaycastHitResult& hit) {
    constexpr float StepInside = 0.005f; // metres; a ray that starts inside a collider doesn't hit it
    while (distance > 0 && physics.Raycast(ray, hit, distance, layerMask, queryTriggers)) {
        if (hit.collider->GetId() != ownerId) {
            return true;
        }
        distance -= ray.Origin.distance(hit.point) + StepInside;
        ray.Origin = hit.point + ray.Direction * StepInside;
    }
    return false;
}

} // namespace weapons
