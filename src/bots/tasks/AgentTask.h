#pragma once

#include "bots/AiComponent.h"
#include "trees/Parameters.h"

namespace bots {

/// Base class of tasks about a player: the tree's own bot, unless the tree names another player.
struct AgentTask {
    trees::In<core::EntityId> AgentOverride;

protected:
    core::EntityId GetAgent(const AiComponent& bot) const {
        return AgentOverride.IsBound() ? AgentOverride.Get() : bot.EntityId;
    }
    /// Returns a component of the player, or null if there is none.
    template <class T>
    T* GetFromContext(const core::EntitiesContext& entities, const AiComponent& bot) const {
        return entities.TryGet<T>(GetAgent(bot));
    }
};
BOOST_DESCRIBE_STRUCT(AgentTask, (), (AgentOverride))

} // namespace bots
