#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// Component: what a player has done in this match.
struct StatisticsEntry {
    int32_t Kills = 0;
    int32_t Assists = 0;
    int32_t Deaths = 0;
    int32_t KillStreak = 0; // since the last death
    int32_t LongestKillStreak = 0;

    /// Kills in quick succession.
    int32_t MultiKills() const { return static_cast<int32_t>(_killTimes.size()); }

    void PlayerKill(double timestamp);
    void PlayerDead();
    /// Forgets the kills that are longer ago, for what is a quick succession.
    void UpdateMultiKills(double realtime, double maxPeriod);
    std::string ToText() const;

private:
    std::vector<double> _killTimes; // seconds
};

using IGameplayStatisticsDatabase = core::IEntityIdDatabase<StatisticsEntry>;

class IGameplayStatistics {
public:
    virtual ~IGameplayStatistics() = default;
    virtual int32_t Dead() const = 0;
    virtual int32_t Alive() const = 0;
};

/// Gives every player an entry. Counts the living at each death and arrival; who returns counts from the next one on.
class GameplayStatisticsHandler final
    : public core::Implements<IGameplayStatistics, players::IPlayerDeadListener, players::IPlayerAddedListener> {
public:
    GameplayStatisticsHandler(IGameplayStatisticsDatabase& entries, const players::ICharacterDatabase& characters)
        : _entries(entries), _characters(characters) {}

    int32_t Dead() const override { return _dead; }
    int32_t Alive() const override { return _alive; }
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal&) override { Count(); }

private:
    void Count();

    IGameplayStatisticsDatabase& _entries;
    const players::ICharacterDatabase& _characters;
    int32_t _dead = 0;
    int32_t _alive = 0;
};

} // namespace match
