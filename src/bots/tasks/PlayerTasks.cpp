#include "bots/tasks/AgentTask.h"
#include "bots/tasks/BotNodes.h"
#include "physics/PhysTransform.h"
#include "trees/NodeTable.h"

// What a bot asks about players, and about the match.

namespace bots {

using trees::In;
using trees::Out;

namespace {

struct IsPlayerAlive : AgentTask {
    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot) const {
        const auto* character = GetFromContext<players::Character>(entities, bot);
        return character && players::IsAlive(*character);
    }
};
BOOST_DESCRIBE_STRUCT(IsPlayerAlive, (AgentTask), ())

struct IsHealthLowerThan : AgentTask {
    In<float> TargetPercent;

    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot) const {
        const auto* character = GetFromContext<players::Character>(entities, bot);
        return character && players::GetHealthPercent(*character) < TargetPercent / 100;
    }
};
BOOST_DESCRIBE_STRUCT(IsHealthLowerThan, (AgentTask), (TargetPercent))

struct GetPlayerPosition : AgentTask {
    In<core::Vector3> Offset = core::Vector3(0, 1, 0);
    Out<core::Vector3> Output;

    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot) const {
        const auto* transform = GetFromContext<physics::PhysTransform>(entities, bot);
        if (transform) {
            Output.Set(transform->Position() + Offset);
        }
        return transform;
    }
};
BOOST_DESCRIBE_STRUCT(GetPlayerPosition, (AgentTask), (Offset, Output))

struct CheckGameMode {
    In<core::EGameMode> GameMode; // "$gameMode"
    In<core::EGameMode> Value;

    bool operator()() const { return GameMode == Value; }
};
BOOST_DESCRIBE_STRUCT(CheckGameMode, (), (GameMode, Value))

} // namespace

void AddPlayerTasks(trees::NodeTable& nodes) {
    nodes.Add<IsPlayerAlive, IsHealthLowerThan, GetPlayerPosition, CheckGameMode>();
}

} // namespace bots
