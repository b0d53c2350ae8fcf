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
    // The player's result, once the match is over; neither holds in a draw:
    bool HasWon = false;
    bool HasLost = false;

    ERoundResult Result() const {
        return HasWon ? ERoundResult::Win : HasLost ? ERoundResult::Lose : ERoundResult::Draw;
    }
};
BOOST_DESCRIBE_STRUCT(PlayerStatus, (), (Id, Score, Kills, Assists, Deaths, HasWon, HasLost))

/// A place that is won by standing on it: a point of the map, or the flag.
struct ObjectiveStatus {
    core::EntityId Id; // null for the flag
    core::Vector3 Position;
    char Letter = 0;                                      // of a point
    game::EPlayerTeam Owner = game::EPlayerTeam::None;    // of a point
    game::EPlayerTeam Taker = game::EPlayerTeam::None;    // who is taking it
    game::EPlayerTeam Advancer = game::EPlayerTeam::None; // whose progress it is
    float Progress = 0;                                   // from 0 to 1
    bool IsContested = false;
    std::vector<core::EntityId> Players; // who is there
};
BOOST_DESCRIBE_STRUCT(ObjectiveStatus, (),
                      (Id, Position, Letter, Owner, Taker, Advancer, Progress, IsContested, Players))

/// What a match stands at. Whoever shows or sends it reads this record, and doesn't care who keeps it: the match
/// itself, or whoever tells it.
struct MatchStatus {
    EGameplayState State = EGameplayState::Initialize;
    float SecondsLeft = -1; // below 0 while no time runs
    std::vector<TeamStatus> Teams;
    std::vector<PlayerStatus> Players; // the best first
    std::vector<ObjectiveStatus> Places;
    // How the match would end as it stands now:
    EGameOverType GameOverType = EGameOverType::Timer;
    game::EPlayerTeam Winner = game::EPlayerTeam::None; // None: a draw, or everybody is alone
    std::vector<core::EntityId> WinningPlayers;         // of those who fight alone

    /// Whole seconds, rounded down; -1 while no time runs.
    int32_t WholeSecondsLeft() const { return static_cast<int32_t>(std::floor(SecondsLeft)); }
    int32_t ScoreOf(game::EPlayerTeam team) const;
    /// The standing of a player; all 0 for who doesn't take part.
    PlayerStatus Of(core::EntityId player) const;
    /// Whether there are no teams.
    bool IsFreeForAll() const { return Teams.size() < 2; }
    /// Who leads where each is alone. Nobody until somebody has scored.
    PlayerStatus Leader() const;
    /// The best of the others who have scored. There may be none.
    PlayerStatus TopOpponentOf(core::EntityId player) const;
    /// Finds a point by its id, the flag by none. Null while there is no such place.
    const ObjectiveStatus* PlaceOf(core::EntityId id) const;
};
BOOST_DESCRIBE_STRUCT(MatchStatus, (),
                      (State, SecondsLeft, Teams, Players, Places, GameOverType, Winner, WinningPlayers))

} // namespace match
