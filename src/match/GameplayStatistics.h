#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "players/character/Character.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// Component: a player's statistics in this match.
struct StatisticsEntry {
    int32_t Kills = 0;
    int32_t Assists = 0;
    int32_t Deaths = 0;
    int32_t KillStreak = 0; // since the last death
    int32_t LongestKillStreak = 0;

    /// Returns the number of kills in quick succession.
    int32_t MultiKills() const { return static_cast<int32_t>(_killTimes.size()); }

    void PlayerKill(double timestamp);
    void PlayerDead();
    /// Forgets kills that are more than `maxPeriod` seconds old.
    void UpdateMultiKills(double realtime, double maxPeriod);
    std::string ToText() const;

private:
    std::vector<double> _killTimes; // times of the recent kills, in seconds
};

using IGameplayStatisticsDatabase = core::IEntityIdDatabase<StatisticsEntry>;

class IGameplayStatistics {
public:
    virtual ~IGameplayStatistics() = default;
    virtual int32_t Dead() const = 0;
    /// Counts living players and those who haven't spawned yet.
    virtual int32_t Alive() const = 0;
};

/// Gives every player a statistics entry, and counts the living and the dead.
class GameplayStatisticsHandler final : public core::Implements<IGameplayStatistics, players::IPlayerAddedListener> {
public:
    GameplayStatisticsHandler(IGameplayStatisticsDatabase& entries, const players::IPlayersInfoDatabase& infos,
                              const players::ICharacterDatabase& characters)
        : _entries(entries), _infos(infos), _characters(characters) {}

    int32_t Dead() const override;
    int32_t Alive() const override { return static_cast<int32_t>(_infos.Values().size()) - Dead(); }
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;

private:
    IGameplayStatisticsDatabase& _entries;
    const players::IPlayersInfoDatabase& _infos;
    const players::ICharacterDatabase& _characters;
};

} // namespace match
