#include "weapons/aiming/AimingAssistController.h"

#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "weapons/Weapons.h"

#include <algorithm>

namespace weapons {

using core::EntityId;
using core::QuaternionUtility::LookRotation;
using core::QuaternionUtility::Rotate;
using core::QuaternionUtility::Slerp;

AimingZones* AimingAssistController::FindActive(EntityId playerId) const {
    auto* zones = _entities.TryGet<AimingZones>(playerId);
    const bool isActive = zones && IsEnabled() && zones->IsAimingAssistActive && !zones->IsAimingAssistBlockedByAbility;
    return isActive ? zones : nullptr;
}

EntityId AimingAssistController::FindAimedAt(const AimingZones& zones) {
    return std::ranges::count(zones.GreenZone, zones.MainTarget) > 0 ? zones.MainTarget : EntityId::Null;
}

core::Vector2 AimingAssistController::CorrectLook(EntityId playerId, core::Vector2 look) const {
    constexpr float MaxStep = 2; // metres; players who have moved farther since the last frame have been placed there
    auto* zones = _entities.TryGet<AimingZones>(playerId);
    if (!zones) {
        return look;
    }
    const core::Vector3 position = _entities.Get<physics::PhysTransform>(playerId)->Position();
    const core::Vector3 last = std::exchange(zones->PreviousPosition, position);
    if (!IsActive(playerId)) {
        return look;
    }
    const core::Vector2 slowed = look * zones->SensitivityMultiplier;
    const auto* target = _entities.TryGet<physics::PhysTransform>(FindAimedAt(*zones));
    if (!target || position == last || position.distance(last) > MaxStep) {
        return slowed;
    }
    // Only makes up for the player's own step. Turning all the way to the target in each frame would hold the view
    // there, even if the player wanted to aim at another enemy.
    const auto toTarget = [&](const core::Vector3& from) {
        return core::Vector3(target->Position().x() - from.x(), 0, target->Position().z() - from.z());
    };
    return slowed + core::Vector2{core::Vector3Utility::SignedAngle(toTarget(last), toTarget(position), {0, 1, 0}), 0};
}

core::Vector2 AimingAssistController::CorrectLookOnAim(EntityId playerId) const {
    // If there is no main target, the player turns this fraction of the way to the only enemy in the middle (yellow)
    // aiming zone.
    constexpr float TurnFraction = 0.75f;
    const AimingZones* zones = FindActive(playerId);
    if (!zones) {
        return {};
    }
    if (const EntityId target = FindAimedAt(*zones); !target.IsNull()) {
        return TurnTo(playerId, target);
    }
    return zones->YellowZone.size() == 1 ? TurnTo(playerId, zones->YellowZone.front()) * TurnFraction : core::Vector2();
}

core::Vector2 AimingAssistController::TurnTo(EntityId playerId, EntityId targetId) const {
    const auto* target = _entities.TryGet<physics::PhysTransform>(targetId);
    if (!target) {
        return {};
    }
    const auto& own = *_entities.Get<physics::PhysTransform>(playerId);
    const core::Vector3 toTarget = target->Position() - own.Position();
    return {core::Vector3Utility::SignedAngle(Rotate(own.Rotation(), {0, 0, 1}), {toTarget.x(), 0, toTarget.z()},
                                              {0, 1, 0}),
            0};
}

std::optional<core::Vector3> BulletMagnetismController::FindTarget(const AimingZones& zones) const {
    const EntityId id = !zones.MainTarget.IsNull() ? zones.MainTarget
                        : zones.YellowZone.empty() ? EntityId::Null
                                                   : zones.YellowZone.front();
    const auto* body = _entities.TryGet<players::Body>(id);
    if (body && body->BodyHitCollider) { // where the player is seen
        const physics::PhysTransform& box = *body->BodyHitCollider;
        return box.Position() - Rotate(box.Rotation(), box.LocalPosition());
    }
    const auto* transform = _entities.TryGet<physics::PhysTransform>(id);
    return transform ? std::optional(transform->Position()) : std::nullopt;
}

bool BulletMagnetismController::CanMagnetismBeApplied(const core::Ray& aim, const Weapon& weapon,
                                                      const AimingZones& zones) const {
    const auto& gun = weapon.WeaponInstance;
    const auto target = FindTarget(zones);
    return _settings.BulletMagnetism && zones.IsAimingAssistActive && gun && gun->AimingAssist.BulletMagnetism &&
           target && aim.Origin.distance(*target) > _settings.BulletMagnetismDistance;
}

core::Ray BulletMagnetismController::ApplyMagnetism(const core::Ray& aim, const Weapon& weapon,
                                                    const AimingZones& zones) const {
    constexpr float Chest = 0.75f; // height of the chest, as a fraction of CharacterAimHeight
    const auto target = FindTarget(zones);
    if (!target) {
        return aim;
    }
    const inventory::WeaponAimingAssist& assist = weapon.WeaponInstance->AimingAssist;
    const float power = zones.MainTarget.IsNull() ? assist.YellowAttractionPower : assist.GreenAttractionPower;
    const core::Vector3 point = *target + core::Vector3(0, Chest * _bodySettings.CharacterAimHeight, 0);
    const core::Quaternion look = Slerp(LookRotation(aim.Direction), LookRotation(point - aim.Origin), power);
    return {aim.Origin, Rotate(look, {0, 0, 1})};
}

} // namespace weapons
