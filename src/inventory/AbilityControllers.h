#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemKinds.h"

namespace inventory {

/// Active abilities cost charge, last for a while and then cool down. A player without one is left alone.
class IActiveAbilitiesController {
public:
    virtual ~IActiveAbilitiesController() = default;
    /// Gives the player an ability in place of the former one. An ability that the game does not know, or that is
    /// switched off, is refused.
    virtual void SelectAbility(core::EntityId playerId, const AbilityData& ability) = 0;
    /// Gives an ability that no loadout brings: a grenade is a consumable there.
    virtual void GiveAbility(core::EntityId playerId, const AbilityData& ability) = 0;
    virtual bool IsAbilitySelect(core::EntityId playerId) const = 0;
    /// The ability's state; ready also when there is none.
    virtual EAbilityState GetAbilityState(core::EntityId playerId) const = 0;
    /// Starts the ability when it is ready and charged. One that stays on is ended by its next use.
    virtual void UseAbility(core::EntityId playerId) = 0;
    /// The server has started the ability; here it is only told.
    virtual void UseAbility_Network(core::EntityId playerId) = 0;
    /// Ends the ability and its cooldown.
    virtual void DeactivateAbility(core::EntityId playerId) = 0;
    /// Ends the ability and lets it cool down.
    virtual void CooldownAbility(core::EntityId playerId) = 0;
    /// The target's defending ability changes the amount first, then the dealer's attacking one.
    virtual float ModifyDamage(core::EntityId dealerId, core::EntityId targetId, float baseDamage,
                               const core::Vector3& hitOrigin, EDamageType damageType) = 0;
    virtual void CompleteCooldownForAbility(core::EntityId playerId) = 0;
    /// Takes the ability's whole cooldown time, times the multiplier, off what remains of it.
    virtual void ReduceCooldown(core::EntityId playerId, float multiplier) = 0;
};

/// Jetpack and sprint. A player without one is left alone.
class IKineticAbilitiesController {
public:
    virtual ~IKineticAbilitiesController() = default;
    /// "Sprint" or "Jetpack"; any other, or one that is switched off, leaves the player without.
    virtual void SelectAbility(core::EntityId playerId, const AbilityId& id) = 0;
    virtual void ActivateAbility(core::EntityId playerId) = 0;
    virtual void DeactivateAbility(core::EntityId playerId) = 0;
    virtual bool IsAbilityActive(core::EntityId playerId) const = 0;
    /// Whether the player's ability is the sprint, and could start now.
    virtual bool CanSprint(core::EntityId playerId) const = 0;
    virtual bool IsAbilitySelected(core::EntityId playerId) const = 0;
};

/// Perks, which last for the whole match.
class IPassiveAbilitiesController {
public:
    virtual ~IPassiveAbilitiesController() = default;
    virtual void AddAbility(core::EntityId playerId, const AbilityData& ability) = 0;
    /// The player's perks, in the order in which they were added.
    virtual const std::vector<AbilityData>& GetPlayerAbilities(core::EntityId playerId) const = 0;
    /// Draws two perks of the second level. The rarest come only to who has won before.
    virtual void SelectRandomAbilities(core::EntityId playerId, int32_t totalWins) = 0;
};

} // namespace inventory
