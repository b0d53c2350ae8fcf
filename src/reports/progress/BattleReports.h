#pragma once

#include "match/GameModesConfig.h"
#include "match/GameplaySignals.h"
#include "meta/statistics/BattleStatistics.h"
#include "players/registry/PlayerInfo.h"
#include "players/registry/PlayerServices.h"
#include "reports/FpsQuality.h"

// Reports about a match, for the player's statistics and for the game's developers.

namespace reports {

enum class ERoundFinishReason { Normal, Leave };
BOOST_DESCRIBE_ENUM(ERoundFinishReason, Normal, Leave)

/// Records the start and end of a match in the player's statistics, and reports them. A failed report is logged and has
/// no other effect.
class IGameAnalyticsHelper {
public:
    virtual ~IGameAnalyticsHelper() = default;
    virtual void BattleStart(game::EGameMode gameMode) = 0;
    /// Reports the end of the match. Only the first call has an effect.
    virtual void BattleFinish(ERoundFinishReason reason, int32_t softReward, match::ERoundResult result) = 0;
    virtual void PlayerProgress(int32_t rankLevel) = 0;
};

/// Reports matches and the player's progress to analytics. Leaving a match that has begun and isn't over counts as a
/// defeat, except in the tutorial.
class GameAnalyticHelper final : public core::Implements<IGameAnalyticsHelper, match::IGameLeaveListener> {
public:
    GameAnalyticHelper(reports::IAnalytics& analytics, meta::IBattleStatistics& statistics,
                       const players::IPlayersInfoDatabase& players, const players::MatchInfo& match,
                       const match::ICommonSettingsHelper& mode, const match::IDeathmatchSettings& deathmatch,
                       const match::IGunfightSettings& gunfight, const reports::IFpsQualityProvider* frames)
        : _analytics(analytics),
          _statistics(statistics),
          _players(players),
          _match(match),
          _mode(mode),
          _deathmatch(deathmatch),
          _gunfight(gunfight),
          _frames(frames) {}

    void BattleStart(game::EGameMode gameMode) override;
    void BattleFinish(ERoundFinishReason reason, int32_t softReward, match::ERoundResult result) override;
    void PlayerProgress(int32_t rankLevel) override;
    void OnGameLeave(const match::GameLeaveSignal&) override;

private:
    /// Returns the local player, even before they have spawned, e.g. while still in the airplane. Returns nullopt if
    /// there is none.
    std::optional<players::PlayerInfo> Self() const;
    void ReportStart(game::EGameMode gameMode);
    void SetLoadoutParameters(const inventory::PlayerLoadoutInfo& loadout);

    reports::IAnalytics& _analytics;
    meta::IBattleStatistics& _statistics;
    const players::IPlayersInfoDatabase& _players;
    const players::MatchInfo& _match;
    const match::ICommonSettingsHelper& _mode;
    const match::IDeathmatchSettings& _deathmatch;
    const match::IGunfightSettings& _gunfight;
    const reports::IFpsQualityProvider* _frames; // null without a display
    std::string _battleId;                       // empty until the match starts
    bool _isFinished = false;
};

/// Returns each weapon's statistics as an event parameter. All numbers are rounded, and the accuracy is in percent.
reports::JsonText ReportOf(const meta::WeaponsStatistics& weapons);
reports::JsonText ReportOf(const core::Dictionary<std::string, double>& numbers);

} // namespace reports
