#pragma once

#include "inventory/Instances.h"
#include "match/GameplayStatistics.h"
#include "match/MatchStatus.h"
#include "meta/results/GameResult.h"
#include "weapons/Weapons.h"

// How a match ended, for all who show it.

namespace meta {

struct BattleFinishPlayerData {
    players::Profile Profile;
    int32_t Score = 0;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // in its hands; null for empty ones
    bool IsFriend = false;                                     // the own player, and its team
    bool IsMVP = false;                                        // nobody has more
    bool HasWon = false;                                       // by itself, or with its team
    bool IsTiedForFirst = false;                               // nobody has won: several share the first place
};

struct BattleFinishModel {
    GameResultModel GameResult;
    std::vector<BattleFinishPlayerData> BestPlayers; // at most three, the best first
    int32_t RedTeamScore = 0;                        // of the opponents, or of the best of them
    int32_t BlueTeamScore = 0;                       // of the own team, or one's own
    bool SingleTable = false;                        // everybody fought alone
    bool IsFoughtOn = false;                         // by others, for the victory: there is no podium yet
};

/// Whether the player shares the first place: the time is up, and several are left where each is alone.
bool IsTiedForFirst(const match::MatchStatus& matchStatus, const match::PlayerStatus& player);

class IBattleFinishDataBuilder {
public:
    virtual ~IBattleFinishDataBuilder() = default;
    /// Builds the model as the match stands now: it is over, and has given what it earned.
    virtual const BattleFinishModel& Build(match::ERoundResult result) = 0;
    /// The model; null until it is built.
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
    /// The own team. Who only watches sees the match as team Bravo does.
    game::EPlayerTeam OwnTeam() const;
    void AddScores(BattleFinishModel& model) const;
    std::vector<BattleFinishPlayerData> BestPlayers() const;
    bool IsFoughtOn() const;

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
