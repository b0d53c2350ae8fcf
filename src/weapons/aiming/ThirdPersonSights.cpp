#include "weapons/aiming/ThirdPersonSights.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/Players.h"
#include "weapons/AimingAssist.h"

#include <algorithm>
#include <utility>

namespace weapons {

using core::Vector3;
using core::QuaternionUtility::Rotate;

// The shortest distances for which players turn, in metres from the third-person view. Closer targets would turn them
// too far, which is only worth it if another player is in the crosshair.
static constexpr float MinDistance = 3;
static constexpr float MinToPlayer = 1;

bool ThirdPersonSights::IsOwn(core::EntityId id) const {
    const auto* player = _entities.TryGet<players::Player>(id);
    return player && player->Type == players::EPlayerType::Local && _network.IsLookControlledHere(id);
}

void ThirdPersonSights::OnWeaponAiming(const WeaponAimingSignal& signal) {
    auto* body = _entities.TryGet<players::Body>(signal.PlayerId);
    // Other people turn on their own devices.
    if (body && body->ViewOffset != core::Vector2() && IsOwn(signal.PlayerId)) {
        const core::Vector2 eyes;
        Turn(signal.PlayerId, *body, signal.IsAiming ? body->ViewOffset : eyes,
             signal.IsAiming ? eyes : body->ViewOffset);
    }
}

void ThirdPersonSights::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    // Players spawn in first person, and mustn't turn because of the view that they had before their death.
    if (auto* body = _entities.TryGet<players::Body>(signal.Player.EntityId)) {
        body->ViewOffset = {};
    }
}

void ThirdPersonSights::SetViewOffset(core::EntityId playerId, core::Vector2 offset) {
    auto* body = _entities.TryGet<players::Body>(playerId);
    if (!body) {
        return;
    }
    const core::Vector2 previous = std::exchange(body->ViewOffset, offset);
    const bool isThirdPerson = offset != core::Vector2();
    const bool wasThirdPerson = previous != core::Vector2();
    // A gliding player's view is behind them, too.
    const auto* movement = _entities.TryGet<players::CharacterContext>(playerId);
    const bool hasGlided = movement && movement->PreviousState == players::ECharacterState::Gliding;
    if (isThirdPerson != wasThirdPerson && !(isThirdPerson && hasGlided) && IsOwn(playerId)) {
        Turn(playerId, *body, previous, offset);
    }
}

void ThirdPersonSights::Turn(core::EntityId id, players::Body& body, core::Vector2 from, core::Vector2 to) const {
    auto& transform = *_entities.Get<physics::PhysTransform>(id);
    const Vector3 eyes = transform.DisplayedPoint(_settings.CameraOffset);
    const core::Quaternion look = GetLookRotation(body);
    const Vector3 start(from.x, from.y, 0);
    const auto [distance, isInCrosshair] = FindTarget(id, {eyes + Rotate(look, start), GetLookDirection(body)}, body);
    const float nearest = Vector3(to.x, to.y, isInCrosshair ? MinToPlayer : MinDistance).length();
    const Vector3 toTarget = start + Vector3(0, 0, std::max(distance, nearest));
    body.Look = players::GetLookAt(Rotate(look, toTarget), to);
    transform.SetRotation(core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, body.Look.x));
}

ThirdPersonSights::Target ThirdPersonSights::FindTarget(core::EntityId playerId, const core::Ray& view,
                                                        const players::Body& body) const {
    constexpr float MaxDistance = 100;
    physics::RaycastHitResult hit;
    const int layers = physics::LayerMasks::Aimable();
    const bool hasHit =
        _physics.Raycast(view.Origin, view.Direction, hit, MaxDistance, layers, false, body.HitColliders);
    const auto toChest = [&](core::EntityId player) {
        const Vector3& feet = _entities.Get<physics::PhysTransform>(player)->Position();
        return feet + Vector3(0, _settings.CharacterAimHeight, 0) - view.Origin;
    };
    if (hasHit && _entities.Has<players::Body>(hit.collider->GetId())) {
        return {toChest(hit.collider->GetId()).dot(view.Direction), true};
    }
    const auto* zones = _entities.TryGet<AimingZones>(playerId);
    if (zones && zones->Red) {
        const core::EntityId nearest = std::ranges::max(
            zones->RedZone, {}, [&](core::EntityId enemy) { return toChest(enemy).normalized().dot(view.Direction); });
        return {toChest(nearest).length(), false};
    }
    return {hasHit ? view.Origin.distance(hit.point) : MaxDistance, false};
}

} // namespace weapons
