#pragma once

#include "inventory/Instances.h"
#include "match/GameplayStatistics.h"
#include "match/MatchStatus.h"
#include "meta/results/GameResult.h"
#include "weapons/Weapons.h"

// The final scores and best players of a match, for all screens that show them.

namespace meta {

struct BattleFinishPlayerData {
    players::Profile Profile;
    int32_t Score = 0;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // in the player's hands; null if they are empty
    bool IsLocal = false;
    bool IsFriend = false; // true for the local player and teammates
    bool IsMVP = false;    // has the highest score, even if others have the same; never for tied survivors of a royale
    bool HasWon = false;   // alone or with their team
    bool IsTiedForFirst = false; // shares first place, so nobody has won
};

struct BattleFinishModel {
    GameResultModel GameResult;
    std::vector<BattleFinishPlayerData> BestPlayers; // at most three, best first
    int32_t RedTeamScore = 0;    // the enemy team's score, or the best opponent's in free-for-all modes
    int32_t BlueTeamScore = 0;   // the local team's score, or the local player's in free-for-all modes
    bool SingleTable = false;    // true in free-for-all modes
    bool IsMatchOngoing = false; // the local player is out, but others are still fighting, so there is no podium yet
};

/// Whether the player shares first place: the time ran out in a free-for-all without a winner, and others have lost.
bool IsTiedForFirst(const match::MatchStatus& matchStatus, const match::PlayerStatus& player);

class IBattleFinishDataBuilder {
public:
    virtual ~IBattleFinishDataBuilder() = default;
    /// Builds the model from the current match state. Must be called after the match has ended and its rewards have
    /// been granted.
    virtual const BattleFinishModel& Build(match::ERoundResult result) = 0;
    /// Returns the model, or null if it hasn't been built yet.
    virtual const BattleFinishModel* CurrentModel() const = 0;
};

class BattleFinishDataBuilder final : public core::Implements<IBattleFinishDataBuilder> {
public:
    BattleFinishDataBuilder(const IGameResult& result, const match::MatchStatus& matchStatus,
                            const players::IProfileDatabase& profiles, const weapons::IWeaponDatabase& weapons,
                            const players::ILocalPlayerProvider& localPlayer,
                            const match::ILocalPlayerTeamProvider& team, const players::MatchInfo& match,
                            const match::IGameplayStatistics& statistics)
        : _result(result),
          _matchStatus(matchStatus),
          _profiles(profiles),
          _weapons(weapons),
          _localPlayer(localPlayer),
          _team(team),
          _match(match),
          _statistics(statistics) {}

    const BattleFinishModel& Build(match::ERoundResult result) override;
    const BattleFinishModel* CurrentModel() const override { return _model ? &*_model : nullptr; }

private:
    /// Returns the local player's team. Spectators see the match from team Bravo's side.
    game::EPlayerTeam OwnTeam() const;
    void AddScores(BattleFinishModel& model) const;
    std::vector<BattleFinishPlayerData> BestPlayers() const;
    bool IsMatchOngoing() const;

    const IGameResult& _result;
    const match::MatchStatus& _matchStatus;
    const players::IProfileDatabase& _profiles;
    const weapons::IWeaponDatabase& _weapons;
    const players::ILocalPlayerProvider& _localPlayer;
    const match::ILocalPlayerTeamProvider& _team;
    const players::MatchInfo& _match;
    const match::IGameplayStatistics& _statistics;
    std::optional<BattleFinishModel> _model;
};

} // namespace meta
