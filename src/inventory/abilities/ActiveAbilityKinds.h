#pragma once

#include "core/container/List.h"
#include "inventory/ItemsConst.h"
#include "inventory/abilities/ActiveAbilitySystem.h"
#include "physics/queries/IPhysAPI.h"
#include "players/auras/IAuraApplicator.h"
#include "weapons/Consumables.h"
#include "weapons/Explosions.h"

// The active abilities, except the shield, which is in ShieldAbility.h.

namespace inventory {

/// Increases speed and reveals hidden enemies.
class HuntAbilitySystem final : public core::Extends<AActiveAbilitySystem<HuntAbility>> {
public:
    using Extends::Extends;

    inventory::AbilityId Id() const override { return inventory::AbilityId("Hunt"); }
    void InitAbility(core::EntityId playerId, const AbilityItem& row) override;
    void OnActivate(core::EntityId playerId) override;
    void OnDeactivate(core::EntityId playerId) override;
};

/// Throws a grenade in the same way as the consumable, as often as the charge allows.
class GrenadeAbilitySystem final : public core::Extends<AActiveAbilitySystem<GrenadeAbility>> {
public:
    GrenadeAbilitySystem(core::EntitiesContext& entities, players::ICharacterController& characterController,
                         const core::List<weapons::IConsumableStrategy>& consumables)
        : Extends(entities, characterController), _consumables(consumables) {}

    inventory::AbilityId Id() const override { return ItemsConst::GrenadeAbility; }
    void InitAbility(core::EntityId, const AbilityItem&) override {}
    void OnPreActivate(core::EntityId playerId) override { Consumable().OnPreAction(playerId); }
    void OnActivate(core::EntityId playerId) override { Consumable().OnAction(playerId); }

private:
    weapons::IConsumableStrategy& Consumable() const;

    const core::List<weapons::IConsumableStrategy>& _consumables;
};

/// Causes an explosion at the player's feet that takes a percentage of each target's health. Shields don't reduce it.
class DischargeAbilitySystem final : public core::Extends<AActiveAbilitySystem<DischargeAbility>> {
public:
    DischargeAbilitySystem(core::EntitiesContext& entities, players::ICharacterController& characterController,
                           weapons::IExplosionsController& explosions, const IExplosiveInstanceDatabase& explosives,
                           physics::IPhysAPI& physics)
        : Extends(entities, characterController), _explosions(explosions), _explosives(explosives), _physics(physics) {}

    inventory::AbilityId Id() const override { return inventory::AbilityId("Discharge"); }
    void InitAbility(core::EntityId playerId, const AbilityItem& row) override;
    void OnActivate(core::EntityId playerId) override;
    float ModifyDealtDamage(const AbilityHit& hit) const override;

private:
    weapons::IExplosionsController& _explosions;
    const IExplosiveInstanceDatabase& _explosives;
    physics::IPhysAPI& _physics;
};

/// Increases resistance, movement speed and reload speed. The lower the player's health, the greater the effect.
class BerserkAbilitySystem final : public core::Extends<AActiveAbilitySystem<BerserkAbility>> {
public:
    BerserkAbilitySystem(core::EntitiesContext& entities, players::ICharacterController& characterController,
                         players::IAuraApplicator& auras)
        : Extends(entities, characterController), _auras(auras) {}

    inventory::AbilityId Id() const override { return inventory::AbilityId("Berserk"); }
    void InitAbility(core::EntityId playerId, const AbilityItem& row) override;
    void OnActivate(core::EntityId playerId) override;
    void OnUpdate(core::EntityId playerId, float deltaTime) override;
    void OnDeactivate(core::EntityId playerId) override;

private:
    void ApplyAura(core::EntityId playerId);

    players::IAuraApplicator& _auras;
};

} // namespace inventory
