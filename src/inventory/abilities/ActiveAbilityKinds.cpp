#include "inventory/abilities/ActiveAbilityKinds.h"

#include "core/math/LayerMaskApi.h"
#include "physics/PhysTransform.h"
#include "players/auras/CharacterAuras.h"

#include <cmath>

namespace inventory {

using enum players::ECharacterParameter;

void HuntAbilitySystem::InitAbility(core::EntityId playerId, const AbilityItem& row) {
    const float efficiency = Character(playerId).CurrentModel.AbilityEfficiency;
    HuntAbility& hunt = Component(playerId);
    // The speed depends on the square of the efficiency.
    hunt.HuntSpeedBuff =
        std::make_shared<players::HuntSpeedBuff>(row.GetParameter(MovementSpeedMult) * efficiency * efficiency);
    hunt.VisionBuff = std::make_shared<players::HuntVisionBuff>();
}

void HuntAbilitySystem::OnActivate(core::EntityId playerId) {
    _characterController.AddBuff(playerId, Component(playerId).HuntSpeedBuff);
    _characterController.AddBuff(playerId, Component(playerId).VisionBuff);
}

void HuntAbilitySystem::OnDeactivate(core::EntityId playerId) {
    _characterController.RemoveBuff(playerId, Component(playerId).HuntSpeedBuff);
    _characterController.RemoveBuff(playerId, Component(playerId).VisionBuff);
}

weapons::IConsumableStrategy& GrenadeAbilitySystem::Consumable() const {
    for (weapons::IConsumableStrategy& consumable : _consumables) {
        if (consumable.ConsumableId() == ItemsConst::Grenade) {
            return consumable;
        }
    }
    throw core::KeyNotFoundError("No ability is registered for throwing grenades");
}

void DischargeAbilitySystem::InitAbility(core::EntityId playerId, const AbilityItem& row) {
    DischargeAbility& discharge = Component(playerId);
    discharge.Power = row.GetParameter(Power) * Character(playerId).CurrentModel.AbilityEfficiency;
    discharge.ExplosiveItemId = ItemsConst::DischargeExplosive;
}

void DischargeAbilitySystem::OnActivate(core::EntityId playerId) {
    constexpr float MaxDropToGround = 1;
    const std::shared_ptr<ExplosiveInstance> explosive = _explosives.Get(Component(playerId).ExplosiveItemId);
    const core::Vector3 feet = _entities.Get<physics::PhysTransform>(playerId)->Position();
    const int32_t ground =
        ~core::LayerMaskApi::GetMask({"Invisible Obstacle", "Ignore Raycast", "Body Hitboxes", "Interactable"});
    physics::RaycastHitResult hit;
    const bool stands = _physics.Raycast(feet, {0, -1, 0}, hit, MaxDropToGround, ground);
    _explosions.MakeExplosion(playerId, feet, stands ? hit.normal : core::Vector3(0, 0, 0),
                              explosive->Radius * Character(playerId).CurrentModel.AbilityEfficiency, explosive);
}

float DischargeAbilitySystem::ModifyDealtDamage(const AbilityHit& hit) const {
    if (hit.DamageType != EDamageType::NonBlocking) {
        return hit.Damage;
    }
    constexpr float Percent = 0.01f;
    return std::trunc(Character(hit.Target).Health * Component(hit.Dealer).Power * Percent);
}

void BerserkAbilitySystem::InitAbility(core::EntityId playerId, const AbilityItem& row) {
    const players::Character& character = Character(playerId);
    const float efficiency = character.CurrentModel.AbilityEfficiency;
    Component(playerId) = {.ResistanceMult = efficiency * row.GetParameter(ResistanceMult),
                           .MovementSpeedMult = efficiency * row.GetParameter(MovementSpeedMult),
                           .ReloadSpeedMult = efficiency * row.GetParameter(ReloadSpeedMult),
                           .LowHealthLevel = row.GetParameter(LowHealthLevel),
                           .LastHealth = character.Health};
}

void BerserkAbilitySystem::OnActivate(core::EntityId playerId) {
    ApplyAura(playerId);
}

void BerserkAbilitySystem::OnUpdate(core::EntityId playerId, float) {
    constexpr float Epsilon = 0.001f;
    const bool isSame = std::abs(Character(playerId).Health - Component(playerId).LastHealth) < Epsilon;
    // HasAura only finds an aura once it is active. Until then, it can't be replaced.
    if (!isSame && _auras.HasAura<players::BerserkAura>(playerId)) {
        _auras.Remove<players::BerserkAura>(playerId);
        ApplyAura(playerId);
    }
}

void BerserkAbilitySystem::OnDeactivate(core::EntityId playerId) {
    _auras.Remove<players::BerserkAura>(playerId);
}

void BerserkAbilitySystem::ApplyAura(core::EntityId playerId) {
    Component(playerId).LastHealth = Character(playerId).Health;
    _auras.Apply<players::BerserkAura>(playerId).Init(Component(playerId));
}

} // namespace inventory
