#pragma once

#include "core/math/Vectors.h"
#include "core/mediation/Updatables.h"
#include "match/MatchRules.h"
#include "match/Timers.h"
#include "match/modes/GunfightFlag.h"
#include "match/modes/PlayersScores.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"

namespace match {

struct TeamStanding {
    game::EPlayerTeam Team = game::EPlayerTeam::None;
    int32_t Score = 0;
};
BOOST_DESCRIBE_STRUCT(TeamStanding, (), (Team, Score))

struct PlayerStanding {
    core::EntityId Id;
    int32_t Score = 0;
    int32_t Kills = 0;
    int32_t Assists = 0;
    int32_t Deaths = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerStanding, (), (Id, Score, Kills, Assists, Deaths))

/// A place that is won by standing on it: a point of the map, or the flag.
struct PlaceStanding {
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
BOOST_DESCRIBE_STRUCT(PlaceStanding, (), (Id, Position, Letter, Owner, Taker, Advancer, Progress, IsContested, Players))

/// What a match stands at. Whoever shows or sends it reads this record, and doesn't care who keeps it: the match
/// itself, or whoever tells it.
struct MatchStanding {
    EGameplayState State = EGameplayState::Initialize;
    float SecondsLeft = -1; // below 0 while no time runs
    std::vector<TeamStanding> Teams;
    std::vector<PlayerStanding> Players; // who leads is the first
    std::vector<PlaceStanding> Places;
    game::EPlayerTeam Winner = game::EPlayerTeam::None; // as it stands now; None: a draw, or everybody is alone
    std::vector<core::EntityId> WinningPlayers;         // of those who fight alone

    /// Whole seconds, rounded down; -1 while no time runs.
    int32_t WholeSecondsLeft() const { return static_cast<int32_t>(std::floor(SecondsLeft)); }
    int32_t ScoreOf(game::EPlayerTeam team) const;
    /// All 0 for who doesn't take part.
    PlayerStanding Of(core::EntityId player) const;
    /// The best of the others who have scored. There may be none.
    PlayerStanding RivalOf(core::EntityId player) const;
};
BOOST_DESCRIBE_STRUCT(MatchStanding, (), (State, SecondsLeft, Teams, Players, Places, Winner, WinningPlayers))

/// Keeps the record of a simulated match, after all rules of the frame.
class MatchStandingSystem final : public core::Implements<core::IUpdatable> {
public:
    MatchStandingSystem(MatchStanding& standing, core::EntitiesContext& entities, const MatchRules& rules,
                        const IGameplayFsm& fsm, const ITimer* timer, const IPlayersScoreController* scores,
                        const IGameOverController* gameOver, const IGunfightFlagController* flag,
                        const IFlagCapturingController* capturing)
        : _standing(standing),
          _entities(entities),
          _rules(rules),
          _fsm(fsm),
          _timer(timer),
          _scores(scores),
          _gameOver(gameOver),
          _flag(flag),
          _capturing(capturing) {}

    void Update(float deltaTime) override;

private:
    void CountPlayers();
    void LookAtPlaces();
    PlaceStanding Flag() const;

    MatchStanding& _standing;
    core::EntitiesContext& _entities;
    const MatchRules& _rules;
    const IGameplayFsm& _fsm;
    // What only some modes have:
    const ITimer* _timer;
    const IPlayersScoreController* _scores;
    const IGameOverController* _gameOver;
    const IGunfightFlagController* _flag;
    const IFlagCapturingController* _capturing;
};

} // namespace match
