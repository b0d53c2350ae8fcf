#pragma once

#include "match/GameModesConfig.h"
#include "match/modes/RoundWithTime.h"
#include "match/modes/Scores.h"
#include "players/registry/Players.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// Keeps each player's score, which grows with every kill until the game is over.
class SoloDeathmatchStatistics final : public core::Implements<ISoloDeathmatchStatistics, players::IPlayerDeadListener,
                                                               players::IPlayerAddedListener, IGameOverListener> {
public:
    explicit SoloDeathmatchStatistics(const IDeathmatchSettings& settings) : _settings(settings) {}

    int32_t GetPlayerScore(core::EntityId id) const override;
    const std::vector<PlayerScoreData>& GetSortedScores() const override { return _scores; }
    /// Every player starts with a score of 0, even when replacing a bot.
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnGameOver(const GameOverSignal&) override { _isGameOver = true; }

private:
    void AddScore(core::EntityId id, int32_t score);

    const IDeathmatchSettings& _settings;
    std::vector<PlayerScoreData> _scores; // highest score first
    bool _isGameOver = false;
};

/// The first player to reach the limit wins. If the time runs out first, the player with the highest score wins, or
/// it's a draw between all players who have it.
class SoloGameOverController final : public core::Extends<ARoundGameOverController> {
public:
    SoloGameOverController(IRoundTimeController& round, const IDeathmatchSettings& settings,
                           const ISoloDeathmatchStatistics& statistics, const players::IPlayersDatabase& players)
        : Extends(round), _settings(settings), _statistics(statistics), _players(players) {}

    match::GameOverInfo GameOverInfo() const override;
    /// If nobody has scored, it's a draw for everyone.
    ERoundResult ResultOf(core::EntityId player, game::EPlayerTeam team) const override;

private:
    bool IsLimitReached() const override;

    const IDeathmatchSettings& _settings;
    const ISoloDeathmatchStatistics& _statistics;
    const players::IPlayersDatabase& _players;
};

} // namespace match
