#include "bots/senses/SensoryMemory.h"
#include "bots/steering/BodyRotation.h"
#include "bots/tasks/AgentTask.h"
#include "bots/tasks/BotNodes.h"
#include "core/time/TimestampProvider.h"
#include "match/GameplayStatistics.h"
#include "physics/PhysTransform.h"
#include "trees/Blackboard.h"
#include "trees/NodeTable.h"

// Tree nodes for checking the enemy, other players and the match.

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

struct GetHealthAndArmor {
    Out<float> Health;
    Out<float> Shield;

    bool operator()(const players::Character& character) const {
        Health.Set(character.Health);
        Shield.Set(character.Armor);
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetHealthAndArmor, (), (Health, Shield))

struct IsPlayerEnabled {
    bool operator()(const AiComponent& bot) const { return bot.IsEnabled; }
};

struct IsPlayerNull {
    In<core::PlayerId> Player;

    bool operator()() const { return Player.Get() == core::PlayerId(); }
};
BOOST_DESCRIBE_STRUCT(IsPlayerNull, (), (Player))

/// Writes the value to the variable and returns true. Returns false if there is no value.
template <class T>
bool Answer(const Out<T>& output, const std::optional<T>& value) {
    if (value) {
        output.Set(*value);
    }
    return value.has_value();
}
bool Answer(const Out<core::EntityId>& output, core::EntityId player) {
    return Answer(output, player.IsNull() ? std::nullopt : std::optional(player));
}

struct GetPlayer {
    Out<core::EntityId> Output;

    bool operator()(const AiComponent& bot) const { return Answer(Output, bot.EntityId); }
};
BOOST_DESCRIBE_STRUCT(GetPlayer, (), (Output))

struct GetLocalPlayer {
    Out<core::EntityId> Output;

    bool operator()(const AiComponent& bot) const {
        Output.Set(bot.Blackboard->Get<core::EntityId>("LocalPlayerId"));
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetLocalPlayer, (), (Output))

struct GetInterestingTarget {
    Out<core::EntityId> Output;

    bool operator()(const AiComponent& bot) const { return Answer(Output, bot.InterestingTarget); }
};
BOOST_DESCRIBE_STRUCT(GetInterestingTarget, (), (Output))

struct IsInterestingTargetPresent {
    bool operator()(const AiComponent& bot) const { return !bot.InterestingTarget.IsNull(); }
};

struct GetEnemy {
    Out<core::EntityId> Output;

    bool operator()(const SensoryMemory& memory) const { return Answer(Output, memory.CurrentEnemyTarget); }
};
BOOST_DESCRIBE_STRUCT(GetEnemy, (), (Output))

struct IsEnemySensed {
    bool operator()(const SensoryMemory& memory) const { return !memory.CurrentEnemyTarget.IsNull(); }
};

/// Whether the bot has recently seen or heard its enemy.
struct WasEnemySensedLately {
    In<float> Seconds;

    bool operator()(const SensoryMemory& memory, const core::ITimeProvider& clock) const {
        const MemoryRecord* record = memory.SensedPlayers.Find(memory.CurrentEnemyTarget);
        return record && static_cast<float>(clock.Realtime()) - record->TimeLastSensed <= Seconds;
    }
};
BOOST_DESCRIBE_STRUCT(WasEnemySensedLately, (), (Seconds))

/// Whether the bot has known of its enemy for long enough to react.
struct HasReactedToEnemy {
    In<float> Delay; // seconds

    bool operator()(const SensoryMemory& memory, const core::ITimeProvider& clock) const {
        const MemoryRecord* record = memory.SensedPlayers.Find(memory.CurrentEnemyTarget);
        return record && static_cast<float>(clock.Realtime()) - record->TimeNoticed > Delay;
    }
};
BOOST_DESCRIBE_STRUCT(HasReactedToEnemy, (), (Delay))

struct IsEnemyVisible {
    bool operator()(const SensoryMemory& memory, const ISensoryMemoryController& senses) const {
        return senses.IsOpponentVisible(memory, memory.CurrentEnemyTarget);
    }
};

struct IsEnemyUnobstructed {
    bool operator()(const SensoryMemory& memory, const ISensoryMemoryController& senses) const {
        return senses.IsOpponentUnobstructed(memory, memory.CurrentEnemyTarget);
    }
};

struct IsEnemyTurnedFace {
    In<float> FaceAngle = 120; // degrees to each side of the enemy's view direction

    bool operator()(const AiComponent& bot, const SensoryMemory& memory, const IBodyRotationSystem& rotations) const {
        const core::EntityId enemy = memory.CurrentEnemyTarget;
        return !enemy.IsNull() && rotations.GetTargetForwardAngleToPlayer(bot.EntityId, enemy) < FaceAngle;
    }
};
BOOST_DESCRIBE_STRUCT(IsEnemyTurnedFace, (), (FaceAngle))

/// Returns the position where the bot last saw or heard the player. If the bot has never noticed the player, returns
/// the map's origin, or fails if it hasn't even looked for the player yet.
struct GetLastRecordedPosition {
    In<core::EntityId> Target;
    Out<core::Vector3> Output;

    bool operator()(const SensoryMemory& memory, const ISensoryMemoryController& senses) const {
        return Answer(Output, senses.TryGetLastRecordedPositionOfOpponent(memory, Target));
    }
};
BOOST_DESCRIBE_STRUCT(GetLastRecordedPosition, (), (Target, Output))

struct GetEnemyLastRecordedPosition {
    Out<core::Vector3> Output;

    bool operator()(const SensoryMemory& memory, const ISensoryMemoryController& senses) const {
        return Answer(Output, senses.TryGetLastRecordedPositionOfOpponent(memory, memory.CurrentEnemyTarget));
    }
};
BOOST_DESCRIBE_STRUCT(GetEnemyLastRecordedPosition, (), (Output))

using AskSeconds = float (ISensoryMemoryController::*)(const SensoryMemory&, core::EntityId) const;

/// Outputs a duration from the bot's memory of its current enemy, in seconds. Fails if the bot has no enemy.
bool AnswerAboutEnemy(const Out<float>& output, const SensoryMemory& memory, const ISensoryMemoryController& senses,
                      AskSeconds ask) {
    const core::EntityId enemy = memory.CurrentEnemyTarget;
    return Answer(output, enemy.IsNull() ? std::nullopt : std::optional((senses.*ask)(memory, enemy)));
}

struct GetTimeEnemyHasBeenVisible {
    Out<float> Output; // seconds

    bool operator()(const SensoryMemory& memory, const ISensoryMemoryController& senses) const {
        return AnswerAboutEnemy(Output, memory, senses, &ISensoryMemoryController::GetTimeOpponentHasBeenVisible);
    }
};
BOOST_DESCRIBE_STRUCT(GetTimeEnemyHasBeenVisible, (), (Output))

struct GetTimeEnemyHasBeenOutOfView {
    Out<float> Output; // seconds

    bool operator()(const SensoryMemory& memory, const ISensoryMemoryController& senses) const {
        return AnswerAboutEnemy(Output, memory, senses, &ISensoryMemoryController::GetTimeOpponentHasBeenOutOfView);
    }
};
BOOST_DESCRIBE_STRUCT(GetTimeEnemyHasBeenOutOfView, (), (Output))

/// Counts the players within the radius whom the bot has recently noticed.
struct GetPlayersCount {
    Out<int32_t> Output;
    Out<int32_t> Friends;
    Out<int32_t> Enemies;
    In<float> Radius = 10;

    bool operator()(const core::EntitiesContext& entities, const players::Character& own, const SensoryMemory& memory,
                    const ISensoryMemoryController& senses) {
        _near.clear();
        senses.FillListOfRecentlySensedOpponents(memory, _near, Radius * Radius);
        const auto friends = std::ranges::count_if(
            _near, [&](core::EntityId id) { return IsFriend(own, players::GetCharacter(entities, id)); });
        const auto all = static_cast<int32_t>(_near.size());
        Output.Set(all);
        Friends.Set(static_cast<int32_t>(friends));
        Enemies.Set(all - static_cast<int32_t>(friends));
        return true;
    }

private:
    std::vector<core::EntityId> _near; // kept to avoid allocations
};
BOOST_DESCRIBE_STRUCT(GetPlayersCount, (), (Output, Friends, Enemies, Radius))

/// Whether at most `Most` players are alive in the match.
struct AreFewLeft {
    In<int32_t> Most;

    bool operator()(const match::IGameplayStatistics& players) const { return players.Alive() <= Most; }
};
BOOST_DESCRIBE_STRUCT(AreFewLeft, (), (Most))

struct CheckGameMode {
    In<game::EGameMode> GameMode; // trees pass the blackboard variable "$gameMode"
    In<game::EGameMode> Value;

    bool operator()() const { return GameMode == Value; }
};
BOOST_DESCRIBE_STRUCT(CheckGameMode, (), (GameMode, Value))

} // namespace

void AddPlayerTasks(trees::NodeTable& nodes) {
    nodes.Add<IsPlayerAlive, IsHealthLowerThan, GetPlayerPosition, GetHealthAndArmor, IsPlayerEnabled, IsPlayerNull,
              GetPlayer, GetLocalPlayer, GetInterestingTarget, IsInterestingTargetPresent, CheckGameMode>();
    nodes.Add<GetEnemy, IsEnemySensed, WasEnemySensedLately, HasReactedToEnemy, IsEnemyVisible, IsEnemyUnobstructed,
              IsEnemyTurnedFace, GetLastRecordedPosition, GetEnemyLastRecordedPosition, GetTimeEnemyHasBeenVisible,
              GetTimeEnemyHasBeenOutOfView, GetPlayersCount, AreFewLeft>();
}

} // namespace bots
