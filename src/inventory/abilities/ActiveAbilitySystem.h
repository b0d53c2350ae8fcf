#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/math/Vectors.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemKinds.h"
#include "players/character/Character.h"

namespace inventory {

/// The data of a hit that abilities can use to change its damage.
struct AbilityHit {
    core::EntityId Dealer;
    core::EntityId Target;
    float Damage = 0;
    core::Vector3 Origin;
    EDamageType DamageType = EDamageType::Ballistic;
};

/// The effects of one kind of active ability. ActiveAbilitiesController decides when they start and end.
class IActiveAbilitySystem {
public:
    virtual ~IActiveAbilitySystem() = default;
    virtual inventory::AbilityId Id() const = 0;

    // Add and remove the component for this kind of ability.
    virtual void AddComponent(core::EntityId playerId) = 0;
    virtual void RemoveComponent(core::EntityId playerId) = 0;

    /// Called at the start of each use, because the effect depends on the player's current stats.
    virtual void InitAbility(core::EntityId playerId, const AbilityItem& row) = 0;
    /// Called when the wind-up starts, if the ability has one.
    virtual void OnPreActivate(core::EntityId playerId) = 0;
    virtual void OnActivate(core::EntityId playerId) = 0;
    virtual void OnUpdate(core::EntityId playerId, float deltaTime) = 0;
    /// Called once for each use, even if it ended during the wind-up.
    virtual void OnDeactivate(core::EntityId playerId) = 0;

    // Return the new damage of a hit. The first is called while the target's ability is active, the second while the
    // dealer's is.
    virtual float ModifyTakenDamage(const AbilityHit& hit) const = 0;
    virtual float ModifyDealtDamage(const AbilityHit& hit) const = 0;
};

/// The base of all kinds of active abilities. By default, its callbacks do nothing, and damage stays unchanged.
template <class TComponent>
class AActiveAbilitySystem : public core::Implements<IActiveAbilitySystem> {
public:
    AActiveAbilitySystem(core::EntitiesContext& entities, players::ICharacterController& characterController)
        : _entities(entities), _characterController(characterController) {}

    void AddComponent(core::EntityId playerId) final { _entities.Add(playerId, std::make_shared<TComponent>()); }
    void RemoveComponent(core::EntityId playerId) final { _entities.Remove<TComponent>(playerId); }
    void OnPreActivate(core::EntityId) override {}
    void OnActivate(core::EntityId) override {}
    void OnUpdate(core::EntityId, float) override {}
    void OnDeactivate(core::EntityId) override {}
    float ModifyTakenDamage(const AbilityHit& hit) const override { return hit.Damage; }
    float ModifyDealtDamage(const AbilityHit& hit) const override { return hit.Damage; }

protected:
    TComponent& Component(core::EntityId playerId) const { return *_entities.Get<TComponent>(playerId); }
    const players::Character& Character(core::EntityId playerId) const {
        return players::GetCharacter(_entities, playerId);
    }

    core::EntitiesContext& _entities;
    players::ICharacterController& _characterController;
};

} // namespace inventory
