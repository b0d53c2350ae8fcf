#pragma once

#include "match/GameModesConfig.h"
#include "match/GameplaySignals.h"
#include "meta/statistics/BattleStatistics.h"
#include "players/registry/PlayerInfo.h"
#include "players/registry/PlayerServices.h"
#include "reports/FpsQuality.h"

// How a match went, for the player's records and for those who make the game.

namespace reports {

enum class ERoundFinishReason { Normal, Leave };
BOOST_DESCRIBE_ENUM(ERoundFinishReason, Normal, Leave)

/// Opens and closes a match in the player's statistics, and reports it. A report that fails is logged, and keeps nobody
/// from going on.
class IGameAnalyticsHelper {
public:
    virtual ~IGameAnalyticsHelper() = default;
    virtual void BattleStart(game::EGameMode gameMode) = 0;
    /// Reports the end once: whatever comes later changes nothing.
    virtual void BattleFinish(ERoundFinishReason reason, int32_t softReward, match::ERoundResult result) = 0;
    virtual void PlayerProgress(int32_t rankLevel) = 0;
};

/// Who leaves a match that has begun and isn't over has lost it.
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
    /// Who plays at this device, also before it appears, as in an airplane; none where one only watches.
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
    const reports::IFpsQualityProvider* _frames; // null where nothing is shown
    std::string _battleId;                       // from the start on
    bool _isFinished = false;
};

/// Describes each weapon's deeds for an event: in whole numbers, with the accuracy in percent.
reports::JsonText ReportOf(const meta::WeaponsStatistics& weapons);
reports::JsonText ReportOf(const core::Dictionary<std::string, double>& numbers);

} // namespace reports
