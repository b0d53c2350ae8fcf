#include "weapons/bullets/BulletRays.h"

#include "physics/PhysTransform.h"

namespace weapons {

bool RaycastPastOwner(physics::IPhysAPI& physics, core::Ray ray, float distance, int layerMask, bool queryTriggers,
                      core::EntityId ownerId, physics::RaycastHitResult& hit) {
    // Metres into the owner's collider; the next ray starts there, so that it doesn't hit the collider again.
    constexpr float StepInside = 0.005f;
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
