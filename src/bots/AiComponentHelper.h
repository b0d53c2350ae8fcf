#pragma once

#include "bots/AiComponent.h"
#include "core/container/Implements.h"

#include <functional>

namespace bots {

/// Returns the local player, or null if there is none.
core::EntityId FindLocalPlayer(core::EntitiesContext& entities);

/// Finds bots, and looks up players' abilities and consumables.
class IAiComponentHelper {
public:
    virtual ~IAiComponentHelper() = default;
    /// Returns the type of the player's ability, or None if the player has none or trees don't distinguish it.
    virtual EAbilityTypeEnum GetAbilityType(core::EntityId player) const = 0;
    /// Returns the bot nearest to the player among those for which `predicate` is true, or null if there is none. Can
    /// return the player itself, if it is a bot.
    virtual core::EntityId FindNearestEntity(core::EntityId targetPlayer,
                                             const std::function<bool(const AiComponent&)>& predicate) const = 0;
    /// Returns the player's consumable, or null if there is none.
    virtual game::ItemId GetConsumable(core::EntityId player) const = 0;
};

class AiComponentHelper final : public core::Implements<IAiComponentHelper> {
public:
    explicit AiComponentHelper(core::EntitiesContext& entities) : _entities(entities) {}

    EAbilityTypeEnum GetAbilityType(core::EntityId player) const override;
    core::EntityId FindNearestEntity(core::EntityId targetPlayer,
                                     const std::function<bool(const AiComponent&)>& predicate) const override;
    game::ItemId GetConsumable(core::EntityId player) const override;

private:
    core::EntitiesContext& _entities;
};

} // namespace bots
