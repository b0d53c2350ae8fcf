#include "weapons/aiming/TargetsInAimRayController.h"

#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "players/bodies/Body.h"

namespace weapons {

static constexpr float SecondsBetweenRays = 0.1f;

TargetsInAimRayController::TargetsInAimRayController(const core::EntitiesContext& entities, physics::IPhysAPI& physics,
                                                     const core::List<IDamageableRaycastListener>& listeners)
    : _entities(entities),
      _physics(physics),
      _listeners(listeners),
      _players(core::LayerMaskApi::GetMask({"Player", "Body Hitboxes"})),
      _obstacles(physics::LayerMasks::Map()),
      _raycastTimer(SecondsBetweenRays) {}

void TargetsInAimRayController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (signal.Player.Type == players::EPlayerType::Bot) {
        return;
    }
    const core::EntityId id = signal.Player.EntityId;
    const std::vector<btCollisionObject*>& hitBoxes = _entities.Get<players::Body>(id)->HitColliders;
    AimState aimed{.IgnoreColliders = {hitBoxes.begin(), hitBoxes.end()}};
    if (const auto& body = _entities.Get<physics::PhysTransform>(id)->CollisionObject()) {
        aimed.IgnoreColliders.push_back(&body->NativeCollisionObject());
    }
    _rays.Set(id, std::move(aimed));
}

void TargetsInAimRayController::Update(float deltaTime) {
    _raycastTimer -= deltaTime;
    if (_raycastTimer > 0) {
        return;
    }
    for (auto& [id, aimed] : _rays) {
        Cast(id, aimed);
    }
    _raycastTimer = SecondsBetweenRays;
}

void TargetsInAimRayController::Cast(core::EntityId playerId, AimState& aimed) {
    constexpr float Reach = 100;     // metres
    constexpr float StepBack = 0.3f; // metres; the ray starts this far back, to detect players right at the muzzle
    const core::Ray& aim = _entities.Get<players::Body>(playerId)->Aim;
    physics::RaycastHitResult hit;
    const bool isPlayer = _physics.Raycast(aim.GetPoint(-StepBack), aim.Direction, hit, Reach, _players | _obstacles,
                                           true, aimed.IgnoreColliders) &&
                          core::LayerMaskApi::Contains(hit.collider->Layer, _players);
    if (!isPlayer) {
        const core::EntityId left = std::exchange(aimed.TargetId, core::EntityId::Null);
        if (!left.IsNull()) {
            for (IDamageableRaycastListener& listener : _listeners) {
                listener.OnDamageableExitRay(playerId, left);
            }
        }
        return;
    }
    aimed.TargetId = hit.collider->GetId();
    if (aimed.TargetId.IsNull()) {
        throw core::ArgumentError(core::Format("Error. There is no EntityId on game object marked with {0} layer.",
                                               core::LayerMaskApi::LayerToName(hit.collider->Layer)),
                                  "hit");
    }
    for (IDamageableRaycastListener& listener : _listeners) {
        listener.OnDamageableUnderRay(playerId, aimed.TargetId, hit.distance);
    }
}

} // namespace weapons
