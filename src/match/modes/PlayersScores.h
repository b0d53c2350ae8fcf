#pragma once

#include "match/CommonSettings.h"
#include "match/GameplayStatistics.h"
#include "match/modes/Scores.h"
#include "players/signals/PlayerListeners.h"

// Player scores in each mode, for results and reports.

namespace match {

class IPlayersScoreController {
public:
    virtual ~IPlayersScoreController() = default;
    /// Returns the scores of all participants.
    virtual core::Dictionary<core::EntityId, int32_t> GetAllScores() const = 0;
    /// Returns the scores in order of rank, best player first.
    virtual std::vector<PlayerScoreData> GetOrderedScore() const = 0;
    virtual int32_t GetTeamScore(game::EPlayerTeam team) const = 0;
    /// Summarises the match in a few words: "Alpha 40 : 32 Bravo", "Alpha 3 : 1 Bravo alive", "Ada 9, Ben 7, Cleo 5".
    virtual std::string ToText() const = 0;
};

/// Returns the team scores, like "Alpha 40 : 32 Bravo".
std::string TeamsToText(const IPlayersScoreController& scores);
/// Returns how many players of each team are alive, like "Alpha 3 : 1 Bravo alive".
std::string LivingToText(const players::ICharacterDatabase& characters);
/// Returns the first three players and their scores, like "Ada 9, Ben 7, Cleo 5".
std::string LeadersToText(const std::vector<PlayerScoreData>& scores, const players::IProfileDatabase& profiles);

/// Scores in team deathmatch: each player has the score they earned for their team.
class DeathmatchPlayersScoreController final
    : public core::Implements<IPlayersScoreController, players::IPlayerAddedListener, core::IDisposable> {
public:
    explicit DeathmatchPlayersScoreController(ITeamStatistics& teams);

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override { return _scores; }
    std::vector<PlayerScoreData> GetOrderedScore() const override;
    int32_t GetTeamScore(game::EPlayerTeam team) const override { return _teams.GetTeamScore(team); }
    std::string ToText() const override;
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override { _scores.Set(signal.Player.EntityId, 0); }
    void Dispose() override { _scoring.End(); }

private:
    void AddScore(core::EntityId player, int32_t score);

    const ITeamStatistics& _teams;
    core::Dictionary<core::EntityId, int32_t> _scores;
    core::Lifetime _scoring;
};

/// Scores in a match without teams.
class SoloDeathmatchPlayersScoreController : public core::Implements<IPlayersScoreController> {
public:
    SoloDeathmatchPlayersScoreController(const ISoloDeathmatchStatistics& players,
                                         const players::IProfileDatabase& profiles)
        : _players(players), _profiles(profiles) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override;
    std::vector<PlayerScoreData> GetOrderedScore() const override { return _players.GetSortedScores(); }
    int32_t GetTeamScore(game::EPlayerTeam) const override { return 0; }
    std::string ToText() const override;

private:
    const ISoloDeathmatchStatistics& _players;
    const players::IProfileDatabase& _profiles;
};

/// Scores in domination. GetAllScores returns the score of each player's team, but GetOrderedScore ranks players by
/// their kills and returns those.
class DominationPlayersScoreProvider final
    : public core::Implements<IPlayersScoreController, players::IPlayerAddedListener> {
public:
    DominationPlayersScoreProvider(const players::ICharacterDatabase& characters,
                                   const IDominationScoreController& points,
                                   const IGameplayStatisticsDatabase& statistics)
        : _characters(characters), _points(points), _statistics(statistics) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override;
    std::vector<PlayerScoreData> GetOrderedScore() const override;
    int32_t GetTeamScore(game::EPlayerTeam team) const override { return _points.GetTeamScore(team); }
    std::string ToText() const override;
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        std::erase(_joined, signal.Player.EntityId); // the player may replace a bot with the same id
        _joined.push_back(signal.Player.EntityId);
    }

private:
    /// Returns the result of `valueOf` for each player who is still in the match, in the order in which they joined.
    template <class F>
    core::Dictionary<core::EntityId, int32_t> Count(F valueOf) const;

    const players::ICharacterDatabase& _characters;
    const IDominationScoreController& _points;
    const IGameplayStatisticsDatabase& _statistics;
    std::vector<core::EntityId> _joined;
};

/// Scores in a gunfight: one point per kill. Teams have no score of their own: GetTeamScore always returns the team
/// size.
class GunfightPlayersScoreController final
    : public core::Implements<IPlayersScoreController, players::IPlayerAddedListener, players::IPlayerDeadListener> {
public:
    GunfightPlayersScoreController(const ICommonSettingsHelper& settings, const players::ICharacterDatabase& characters)
        : _settings(settings), _characters(characters) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override { return _scores; }
    std::vector<PlayerScoreData> GetOrderedScore() const override;
    int32_t GetTeamScore(game::EPlayerTeam) const override { return _settings.TeamSize(); }
    std::string ToText() const override;
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _scores.Set(signal.Player.EntityId, 0); // the player may replace a bot with the same id
    }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    const ICommonSettingsHelper& _settings;
    const players::ICharacterDatabase& _characters;
    core::Dictionary<core::EntityId, int32_t> _scores;
};

} // namespace match
