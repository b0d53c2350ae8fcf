#pragma once

#include "match/CommonSettings.h"
#include "match/GameplayStatistics.h"
#include "match/modes/Scores.h"
#include "players/signals/PlayerListeners.h"

// What each mode counts for its players, for results, reports and stories.

namespace match {

class IPlayersScoreController {
public:
    virtual ~IPlayersScoreController() = default;
    /// The scores of every participant.
    virtual core::Dictionary<core::EntityId, int32_t> GetAllScores() const = 0;
    /// The scores, the highest first.
    virtual std::vector<PlayerScoreData> GetOrderedScore() const = 0;
    virtual int32_t GetTeamScore(game::EPlayerTeam team) const = 0;
    /// How the match stands in a few words: "Alpha 40 : 32 Bravo", "Alpha 3 : 1 Bravo alive", "Ada 9, Ben 7, Cleo 5".
    virtual std::string ToText() const = 0;
};

/// "Alpha 40 : 32 Bravo"
std::string TeamsToText(const IPlayersScoreController& scores);
/// "Alpha 3 : 1 Bravo alive"
std::string LivingToText(const players::ICharacterDatabase& characters);
/// "Ada 9, Ben 7, Cleo 5"
std::string LeadersToText(const std::vector<PlayerScoreData>& scores, const players::IProfileDatabase& profiles);

/// The scores of a team deathmatch: each player has what it earned for its team.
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

/// The scores of a match without teams.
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

/// The scores of domination: each player has what its team has; the order is that of the kills.
class DominationPlayersScoreProvider final
    : public core::Implements<IPlayersScoreController, players::IPlayerAddedListener> {
public:
    DominationPlayersScoreProvider(const players::ICharacterDatabase& characters,
                                   const IDominationScoreController& points, const IGameplayStatisticsDatabase& deeds)
        : _characters(characters), _points(points), _deeds(deeds) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override;
    std::vector<PlayerScoreData> GetOrderedScore() const override;
    int32_t GetTeamScore(game::EPlayerTeam team) const override { return _points.GetTeamScore(team); }
    std::string ToText() const override;
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        std::erase(_joined, signal.Player.EntityId); // a bot whose place is taken
        _joined.push_back(signal.Player.EntityId);
    }

private:
    /// Counts something of all who are still there, in the order in which they came.
    template <class F>
    core::Dictionary<core::EntityId, int32_t> Count(F valueOf) const;

    const players::ICharacterDatabase& _characters;
    const IDominationScoreController& _points;
    const IGameplayStatisticsDatabase& _deeds;
    std::vector<core::EntityId> _joined;
};

/// A point for each kill. Teams have as many as they have players.
class GunfightPlayersScoreController final
    : public core::Implements<IPlayersScoreController, players::IPlayerAddedListener, players::IPlayerDeadListener> {
public:
    GunfightPlayersScoreController(const ICommonSettingsHelper& settings, const players::ICharacterDatabase& characters)
        : _settings(settings), _characters(characters) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override { return _scores; }
    std::vector<PlayerScoreData> GetOrderedScore() const override;
    int32_t GetTeamScore(game::EPlayerTeam) const override { return _settings.TeamSize(); }
    std::string ToText() const override;
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override { _scores.GetOrAdd(signal.Player.EntityId); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    const ICommonSettingsHelper& _settings;
    const players::ICharacterDatabase& _characters;
    core::Dictionary<core::EntityId, int32_t> _scores;
};

} // namespace match
