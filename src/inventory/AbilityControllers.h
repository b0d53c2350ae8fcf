#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "inventory/Abilities.h"
#include "inventory/ItemKinds.h"

namespace inventory {

class IActiveAbilitiesController {
public:
    virtual ~IActiveAbilitiesController() = default;
    virtual void UseAbility(core::EntityId playerId) = 0;
    /// The target's defending ability changes the amount first, then the dealer's attacking one.
    virtual float ModifyDamage(core::EntityId dealerId, core::EntityId targetId, float baseDamage,
                               const core::Vector3& hitOrigin, EDamageType damageType) = 0;
    virtual void CompleteCooldownForAbility(core::EntityId player) = 0;
    /// Takes the ability's whole cooldown time, times the multiplier, off what remains of it.
    virtual void ReduceCooldown(core::EntityId player, float multiplier) = 0;
};

/// Jetpack and sprint.
class IKineticAbilitiesController {
public:
    virtual ~IKineticAbilitiesController() = default;
    /// "Sprint" or "Jetpack".
    virtual void SelectAbility(core::EntityId playerId, const AbilityId& id) = 0;
    virtual void ActivateAbility(core::EntityId playerId) = 0;
    virtual void DeactivateAbility(core::EntityId playerId) = 0;
    virtual bool IsAbilityActive(core::EntityId playerId) const = 0;
    /// Whether the player's ability is the sprint, and could start now.
    virtual bool CanSprint(core::EntityId playerId) const = 0;
};

} // namespace inventory
