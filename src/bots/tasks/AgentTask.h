#pragma once

#include "bots/AiComponent.h"
#include "trees/Parameters.h"

namespace bots {

/// The base of tasks about a player: their bot, unless the tree names another.
struct AgentTask {
    trees::In<core::EntityId> AgentOverride;

protected:
    core::EntityId GetAgent(const AiComponent& bot) const {
        return AgentOverride.IsBound() ? AgentOverride.Get() : bot.EntityId;
    }
    /// A component of a player; null when there is none.
    template <class T>
    T* GetFromContext(const core::EntitiesContext& entities, const AiComponent& bot) const {
        return entities.TryGet<T>(GetAgent(bot));
    }
};
BOOST_DESCRIBE_STRUCT(AgentTask, (), (AgentOverride))

} // namespace bots
