#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "game/modes/GameModes.h"
#include "match/modes/Scores.h"
#include "storage/Statistics.h"

namespace meta {

/// The local player's statistics for one weapon in the current match.
struct WeaponStatisticsEntry {
    std::string Name; // the weapon's id
    double Kills = 0;
    double Hits = 0;
    double Shots = 0;
    double Damage = 0;
    std::string FireMode; // the mode used longest; empty if the weapon was never held

    /// Returns the hits per shot. Shots that hit several times can raise it above 1.
    double Accuracy() const { return Shots > 0 ? Hits / Shots : 0; }
    bool operator==(const WeaponStatisticsEntry&) const = default;
};

using WeaponsStatistics = core::Dictionary<std::string, WeaponStatisticsEntry>;
/// The number of uses of each ability, by the name of its counter, e.g. "ability.Hunt.Activations".
using AbilitiesStatistics = core::Dictionary<std::string, double>;

/// Returns the number of completed matches in this mode.
int32_t GetRoundsOf(const storage::IStatistics& statistics, game::EGameMode mode);

/// Keeps the local player's statistics, match by match.
class IBattleStatistics {
public:
    virtual ~IBattleStatistics() = default;
    /// Starts counting. Discards the counters of a match that wasn't completed.
    virtual void OnBattleBegin() = 0;

    struct Summary {
        WeaponsStatistics Weapons;
        AbilitiesStatistics Abilities;
    };
    /// Adds the match to the player's overall statistics. A draw counts as a loss, but doesn't end a winning or losing
    /// streak.
    virtual Summary OnBattleComplete(game::EGameMode mode, match::ERoundResult result) = 0;

    virtual int32_t GetPlayerRounds() const = 0;
    /// Returns the duration of the last completed match, in seconds.
    virtual int32_t GetRoundDuration() const = 0;
    /// Returns the number of people and bots in the match, as "player_count" and "bot_count".
    virtual core::Dictionary<std::string, double> GetPlayerBalance() const = 0;
    /// Returns the statistics of all weapons that were fired.
    virtual WeaponsStatistics GetWeaponsStatistics() const = 0;
    virtual AbilitiesStatistics GetActiveAbilitiesStatistics() const = 0;
};

class BattleStatistics final : public core::Implements<IBattleStatistics> {
public:
    BattleStatistics(storage::IStatistics& statistics, core::EntitiesContext& entities)
        : _statistics(statistics), _entities(entities) {}

    void OnBattleBegin() override;
    Summary OnBattleComplete(game::EGameMode mode, match::ERoundResult result) override;
    int32_t GetPlayerRounds() const override { return storage::GetPlayerRounds(_statistics); }
    int32_t GetRoundDuration() const override { return storage::GetRoundDuration(_statistics); }
    core::Dictionary<std::string, double> GetPlayerBalance() const override;
    WeaponsStatistics GetWeaponsStatistics() const override;
    AbilitiesStatistics GetActiveAbilitiesStatistics() const override;

private:
    void Count(const std::string& name, double value = 1) { _statistics.IncrementValue(name, value); }
    void CountResult(game::EGameMode mode, match::ERoundResult result);
    std::string LongestFireMode(const std::string& weapon) const;

    storage::IStatistics& _statistics;
    core::EntitiesContext& _entities;
};

} // namespace meta
