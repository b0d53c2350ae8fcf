#include "players/movement/GroundTester.h"

#include "core/Errors.h"
#include "core/math/LayerMaskApi.h"
#include "physics/PhysRigidbodyObject.h"

namespace players {

static const physics::PhysCollisionCapsule& CapsuleOf(const physics::PhysRigidbodyObject& body) {
    const auto* capsule = dynamic_cast<const physics::PhysCollisionCapsule*>(&body.CollisionShape());
    if (!capsule) {
        throw core::ArgumentError("A player's body must be one capsule.", "body");
    }
    return *capsule;
}

GroundTester::GroundTester(const physics::PhysRigidbodyObject& body, const RigidbodyPlayerControllerSettings& settings)
    : _halfHeight(CapsuleOf(body).TotalHeight * 0.5f),
      _center(0, CapsuleOf(body).Height * 0.5f + CapsuleOf(body).Radius, 0),
      _distance(CapsuleOf(body).Height - CapsuleOf(body).Radius + settings.MaxGroundTestDistance),
      _mask(~core::LayerMaskApi::GetMask(
          {"Player", "Ignore Raycast", "Invisible Obstacle", "Body Hitboxes", "Interactable"})),
      _sphere(CapsuleOf(body).Radius * (1 - settings.ShellOffset)),
      _callback({0, 0, 0}, {0, 0, 0}) {}

bool GroundTester::Test(physics::IPhysAPI& physics, const core::Vector3& origin, physics::RaycastHitResult& hit) {
    return physics.ShapeCast(origin + _center, {0, -1, 0}, _sphere, _callback, hit, _distance, _mask);
}

} // namespace players
