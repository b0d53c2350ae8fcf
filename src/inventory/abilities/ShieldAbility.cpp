#include "inventory/abilities/ShieldAbility.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "players/auras/Buffs.h"

#include <cmath>

namespace inventory {

const ShieldAbility* ShieldAbilityHelper::FindActiveShield(core::EntityId playerId) const {
    const auto* shield = _entities.TryGet<ShieldAbility>(playerId);
    return shield && _entities.Get<ActiveAbility>(playerId)->State == EAbilityState::Active ? shield : nullptr;
}

float ShieldAbilityHelper::GetAngleToPointXZ(core::EntityId playerId, const core::Vector3& point) const {
    constexpr float Nowhere = 1e-6f;
    const auto transform = _entities.Get<physics::PhysTransform>(playerId);
    if (!transform) {
        return 0;
    }
    const core::Vector3 forward = core::QuaternionUtility::Rotate(transform->Rotation(), {0, 0, 1});
    core::Vector3 toPoint = point - transform->Position();
    toPoint.setY(0);
    const float length = forward.length() * toPoint.length();
    return length < Nowhere
               ? 0
               : core::trig::Acos(std::clamp(forward.dot(toPoint) / length, -1.0f, 1.0f)) * core::DegreesPerRadian;
}

float ShieldAbilityHelper::GetAngleToPlayerXZ(core::EntityId playerId, core::EntityId otherId) const {
    return GetAngleToPointXZ(playerId, _entities.Get<physics::PhysTransform>(otherId)->Position());
}

void ShieldAbilitySystem::InitAbility(core::EntityId playerId, const AbilityItem& row) {
    using enum players::ECharacterParameter;
    const players::Character& character = Character(playerId);
    const float turning = character.BaseModel.RotationSpeedLimit;
    ShieldAbility& shield = Component(playerId);
    shield.SpeedModifier = character.CurrentModel.AbilityEfficiency * row.GetParameter(MovementSpeedMult);
    shield.ResistanceModifier = row.GetParameter(ResistanceMult);
    shield.ExplosionResistanceModifier = row.GetParameter(ExplosionResistanceMult);
    shield.RotationSpeedLimitMultiplier = turning > 0 ? row.GetParameter(RotationSpeedMult) / turning : 1;
    shield.ResistanceAngle = row.GetParameter(Angle);
}

void ShieldAbilitySystem::OnActivate(core::EntityId playerId) {
    ShieldAbility& shield = Component(playerId);
    shield.SpeedBuff = std::make_shared<players::SpeedBuff>(shield.SpeedModifier);
    shield.RotationSpeedLimitBuff =
        std::make_shared<players::RotationSpeedLimitBuff>(shield.RotationSpeedLimitMultiplier);
    _characterController.AddBuff(playerId, shield.SpeedBuff);
    _characterController.AddBuff(playerId, shield.RotationSpeedLimitBuff);
    _kineticAbilities.DeactivateAbility(playerId); // last, because a listener may end the shield
}

void ShieldAbilitySystem::OnDeactivate(core::EntityId playerId) {
    ShieldAbility& shield = Component(playerId);
    for (std::shared_ptr<players::IBuff>* buff : {&shield.SpeedBuff, &shield.RotationSpeedLimitBuff}) {
        if (*buff) { // null if the ability ended during its wind-up
            _characterController.RemoveBuff(playerId, std::exchange(*buff, nullptr));
        }
    }
}

float ShieldAbilitySystem::ModifyTakenDamage(const AbilityHit& hit) const {
    const ShieldAbility& shield = Component(hit.Target);
    if (hit.DamageType == EDamageType::NonBlocking ||
        !_helper.IsShieldResist(hit.Target, hit.Origin, shield.ResistanceAngle)) {
        return hit.Damage;
    }
    // The fraction of the damage that gets through. Designers can also write it with 1 added: 1.3 for 0.3.
    const float fraction =
        hit.DamageType == EDamageType::Explosive ? shield.ExplosionResistanceModifier : shield.ResistanceModifier;
    return hit.Damage * (fraction > 1 ? fraction - 1 : fraction);
}

void ShieldAimingHandler::OnWeaponAiming(const weapons::WeaponAimingSignal& signal) {
    if (signal.IsAiming && _helper.FindActiveShield(signal.PlayerId)) {
        _abilities.CooldownAbility(signal.PlayerId);
    }
}

} // namespace inventory
