#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemKinds.h"

namespace inventory {

/// Controls active abilities, which cost charge, last for a while and then cool down. Players without an ability can be
/// given one; all other calls for them have no effect.
class IActiveAbilitiesController {
public:
    virtual ~IActiveAbilitiesController() = default;
    /// Replaces the player's ability. Unknown and disabled abilities are refused.
    virtual void SelectAbility(core::EntityId playerId, const AbilityData& ability) = 0;
    /// Like SelectAbility, but also accepts the grenade, which is a consumable in loadouts.
    virtual void GiveAbility(core::EntityId playerId, const AbilityData& ability) = 0;
    virtual bool IsAbilitySelect(core::EntityId playerId) const = 0;
    /// Returns the state of the player's ability, or Ready if the player has none.
    virtual EAbilityState GetAbilityState(core::EntityId playerId) const = 0;
    /// Starts the ability if it is ready and charged, unless the player is dead, has no weapon in hand or is using a
    /// consumable. If it is active and has no time limit, ends it instead.
    virtual void UseAbility(core::EntityId playerId) = 0;
    /// Whether UseAbility would start or end the ability now.
    virtual bool CanUseAbility(core::EntityId playerId) const = 0;
    /// Puts the ability into the state that the server has reported, which ends in `secondsLeft`. Does nothing if this
    /// device is less than a second ahead of the server.
    virtual void SetAbilityState_Network(core::EntityId playerId, EAbilityState state, float secondsLeft) = 0;
    /// Makes the ability ready again at once: ends its effect without a cooldown, or cuts a running cooldown short.
    virtual void DeactivateAbility(core::EntityId playerId) = 0;
    /// Ends the ability and starts its cooldown.
    virtual void CooldownAbility(core::EntityId playerId) = 0;
    /// Returns the damage as changed first by the target's ability and then by the dealer's.
    virtual float ModifyDamage(core::EntityId dealerId, core::EntityId targetId, float baseDamage,
                               const core::Vector3& hitOrigin, EDamageType damageType) = 0;
    virtual void CompleteCooldownForAbility(core::EntityId playerId) = 0;
    /// Shortens the remaining cooldown by the ability's full cooldown time multiplied by `multiplier`.
    virtual void ReduceCooldown(core::EntityId playerId, float multiplier) = 0;
};

/// Controls the jetpack and the sprint. Players with neither can be given one; all other calls for them have no effect.
class IKineticAbilitiesController {
public:
    virtual ~IKineticAbilitiesController() = default;
    /// Selects "Sprint" or "Jetpack". Any other ability, or a disabled one, leaves the player without a kinetic
    /// ability.
    virtual void SelectAbility(core::EntityId playerId, const AbilityId& id) = 0;
    virtual void ActivateAbility(core::EntityId playerId) = 0;
    virtual void DeactivateAbility(core::EntityId playerId) = 0;
    virtual bool IsAbilityActive(core::EntityId playerId) const = 0;
    /// Whether the player has selected the sprint and could start it now.
    virtual bool CanSprint(core::EntityId playerId) const = 0;
    virtual bool IsAbilitySelected(core::EntityId playerId) const = 0;
};

/// Controls perks, which last for the whole match.
class IPassiveAbilitiesController {
public:
    virtual ~IPassiveAbilitiesController() = default;
    virtual void AddAbility(core::EntityId playerId, const AbilityData& ability) = 0;
    /// Returns the player's perks in the order they were added.
    virtual const std::vector<AbilityData>& GetPlayerAbilities(core::EntityId playerId) const = 0;
    /// Adds two random perks of level 2. "Passive.Shadow" is only available to players with several wins.
    virtual void SelectRandomAbilities(core::EntityId playerId, int32_t totalWins) = 0;
};

} // namespace inventory
