#pragma once

#include "core/math/Vectors.h"
#include "match/GameplaySignals.h"
#include "match/modes/Scores.h"
#include "match/states/GameplayStates.h"

#include <cmath>

namespace match {

struct TeamStatus {
    game::EPlayerTeam Team = game::EPlayerTeam::None;
    int32_t Score = 0;
};
BOOST_DESCRIBE_STRUCT(TeamStatus, (), (Team, Score))

struct PlayerStatus {
    core::EntityId Id;
    int32_t Score = 0;
    int32_t Kills = 0;
    int32_t Assists = 0;
    int32_t Deaths = 0;
    // The player's result once the match is over. Both fields are false for a draw.
    bool HasWon = false;
    bool HasLost = false;

    ERoundResult Result() const {
        return HasWon ? ERoundResult::Win : HasLost ? ERoundResult::Lose : ERoundResult::Draw;
    }
};
BOOST_DESCRIBE_STRUCT(PlayerStatus, (), (Id, Score, Kills, Assists, Deaths, HasWon, HasLost))

/// An area that teams capture by standing in it: a capture point or the flag.
struct ObjectiveStatus {
    core::EntityId Id; // null for the flag
    core::Vector3 Position;
    char Letter = 0;                                      // only for capture points
    game::EPlayerTeam Owner = game::EPlayerTeam::None;    // only for capture points
    game::EPlayerTeam Taker = game::EPlayerTeam::None;    // the team that is capturing it
    game::EPlayerTeam Advancer = game::EPlayerTeam::None; // the team that made the progress
    float Progress = 0;                                   // of the capture, from 0 to 1
    bool IsContested = false;
    std::vector<core::EntityId> Players; // inside the area
};
BOOST_DESCRIBE_STRUCT(ObjectiveStatus, (),
                      (Id, Position, Letter, Owner, Taker, Advancer, Progress, IsContested, Players))

/// The state of a match: clock, scores, objectives and result. Code that shows or sends it doesn't need to know whether
/// the match is simulated here or replicated.
struct MatchStatus {
    EGameplayState State = EGameplayState::Initialize;
    float SecondsLeft = -1; // below 0 while the clock is off
    std::vector<TeamStatus> Teams;
    std::vector<PlayerStatus> Players; // best first
    std::vector<ObjectiveStatus> Places;
    // The result if the match ended now:
    EGameOverType GameOverType = EGameOverType::Timer;
    game::EPlayerTeam Winner = game::EPlayerTeam::None; // None: a draw, or a free-for-all
    std::vector<core::EntityId> WinningPlayers;         // only in a free-for-all

    /// Returns the whole seconds left, rounded down; -1 while the clock is off.
    int32_t WholeSecondsLeft() const { return static_cast<int32_t>(std::floor(SecondsLeft)); }
    int32_t ScoreOf(game::EPlayerTeam team) const;
    /// Returns the status of a player, with all numbers 0 if they aren't in the match.
    PlayerStatus Of(core::EntityId player) const;
    /// Whether there are no teams.
    bool IsFreeForAll() const { return Teams.size() < 2; }
    /// Returns the leader of a free-for-all. The result is empty until somebody has scored.
    PlayerStatus Leader() const;
    /// Returns the highest-scoring player other than `player`; empty if nobody else has scored.
    PlayerStatus TopOpponentOf(core::EntityId player) const;
    /// Finds a capture point by its id, or the flag if `id` is null. Returns null if it doesn't exist.
    const ObjectiveStatus* FindObjective(core::EntityId id) const;
};
BOOST_DESCRIBE_STRUCT(MatchStatus, (),
                      (State, SecondsLeft, Teams, Players, Places, GameOverType, Winner, WinningPlayers))

} // namespace match
