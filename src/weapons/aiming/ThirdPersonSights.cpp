#include "weapons/aiming/ThirdPersonSights.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "players/registry/Players.h"
#include "weapons/AimingAssist.h"

#include <algorithm>

namespace weapons {

using core::Vector3;
using core::QuaternionUtility::Rotate;

void ThirdPersonSights::OnWeaponAiming(const WeaponAimingSignal& signal) {
    const core::EntityId id = signal.PlayerId;
    const auto* player = _entities.TryGet<players::Player>(id);
    auto* body = _entities.TryGet<players::Body>(id);
    // Other people turn on their own devices.
    const bool isOwn = player && player->Type == players::EPlayerType::Local && _network.IsLookControlledHere(id);
    if (!isOwn || !body || body->ViewOffset == core::Vector2()) {
        return;
    }
    auto& transform = *_entities.Get<physics::PhysTransform>(id);
    const Vector3 eyes = transform.DisplayedPoint(_settings.CameraOffset);
    const core::Quaternion look = GetLookRotation(*body);
    const Vector3 ahead = GetLookDirection(*body);
    Vector3 toTarget; // from the eyes, in view space
    if (signal.IsAiming) {
        const Vector3 offset(body->ViewOffset.x, body->ViewOffset.y, 0);
        const core::Ray view{eyes + Rotate(look, offset), ahead};
        toTarget = offset + Vector3(0, 0, DistanceToEnemy(id, view).value_or(DistanceToAimedPoint(view, *body)));
        _distance = toTarget.length();
    } else {
        toTarget = {0, 0, DistanceToEnemy(id, {eyes, ahead}).value_or(_distance)};
    }
    body->Look = players::GetLookAt(Rotate(look, toTarget), signal.IsAiming ? core::Vector2() : body->ViewOffset);
    transform.SetRotation(core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, body->Look.x));
}

std::optional<float> ThirdPersonSights::DistanceToEnemy(core::EntityId playerId, const core::Ray& view) const {
    const auto* zones = _entities.TryGet<AimingZones>(playerId);
    if (!zones || !zones->Red) {
        return {};
    }
    const auto toChest = [&](core::EntityId enemy) {
        const Vector3& feet = _entities.Get<physics::PhysTransform>(enemy)->Position();
        return feet + Vector3(0, _settings.CharacterAimHeight, 0) - view.Origin;
    };
    const core::EntityId nearest = std::ranges::max(
        zones->RedZone, {}, [&](core::EntityId enemy) { return toChest(enemy).normalized().dot(view.Direction); });
    return std::max(toChest(nearest).length(), MinDistance);
}

float ThirdPersonSights::DistanceToAimedPoint(const core::Ray& view, const players::Body& body) const {
    constexpr float MaxDistance = 100;
    physics::RaycastHitResult hit;
    const int layers = physics::LayerMasks::Aimable();
    return _physics.Raycast(view.Origin, view.Direction, hit, MaxDistance, layers, false, body.HitColliders)
               ? std::max(view.Origin.distance(hit.point), MinDistance)
               : MaxDistance;
}

} // namespace weapons
