#pragma once

#include "match/GameModesConfig.h"
#include "match/modes/RoundWithTime.h"
#include "match/modes/Scores.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"

namespace match {

using game::EPlayerTeam;

/// Keeps each team's score, which grows with every enemy killed until the game is over.
class TeamDeathmatchStatistics final
    : public core::Implements<ITeamStatistics, players::IPlayerDeadListener, IGameOverListener> {
public:
    TeamDeathmatchStatistics(const players::IProfileDatabase& profiles, const IDeathmatchSettings& settings)
        : _profiles(profiles), _settings(settings) {}

    int32_t GetTeamScore(EPlayerTeam team) const override;
    const PlayerScoreEvent& OnPlayerScoreAdd() const override { return _onPlayerScoreAdd; }
    bool IsEnabled() const override { return _isEnabled; }
    void SetEnabled(bool enabled) override { _isEnabled = enabled; }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnGameOver(const GameOverSignal&) override { _isEnabled = false; }

private:
    const players::IProfileDatabase& _profiles; // includes players who have left, because their last shots count
    const IDeathmatchSettings& _settings;
    core::Dictionary<EPlayerTeam, int32_t> _scores;
    bool _isEnabled = true;
    PlayerScoreEvent _onPlayerScoreAdd;
};

/// The first team to reach the limit wins. If the time runs out first, the team with the higher score wins.
class DeathmatchGameOverController final : public core::Extends<ARoundGameOverController> {
public:
    DeathmatchGameOverController(IRoundTimeController& round, const IDeathmatchSettings& settings,
                                 const ITeamStatistics& statistics)
        : Extends(round), _settings(settings), _statistics(statistics) {}

    match::GameOverInfo GameOverInfo() const override {
        return {.GameOverType = GameOverType(), .WinnerTeam = GetWinningTeam()};
    }

private:
    bool IsLimitReached() const override {
        return HasReachedLimit(EPlayerTeam::Alpha) || HasReachedLimit(EPlayerTeam::Bravo);
    }
    bool HasReachedLimit(EPlayerTeam team) const;
    EPlayerTeam GetWinningTeam() const;

    const IDeathmatchSettings& _settings;
    const ITeamStatistics& _statistics;
};

} // namespace match
