#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "game/modes/GameModes.h"
#include "match/modes/Scores.h"
#include "storage/Statistics.h"

namespace meta {

/// What the player has done with a weapon in this match.
struct WeaponStatisticsEntry {
    std::string Name; // the weapon's id
    double Kills = 0;
    double Hits = 0;
    double Shots = 0;
    double Damage = 0;
    std::string FireMode; // in which it was held the longest; empty when it never was

    /// Hits for each shot: more than 1 when shots hit several times.
    double Accuracy() const { return Shots > 0 ? Hits / Shots : 0; }
    bool operator==(const WeaponStatisticsEntry&) const = default;
};

using WeaponsStatistics = core::Dictionary<std::string, WeaponStatisticsEntry>;
/// How often each was used: "ability.Hunt.Activations".
using AbilitiesStatistics = core::Dictionary<std::string, double>;

/// How many matches of the mode were played to their end.
int32_t GetRoundsOf(const storage::IStatistics& statistics, game::EGameMode mode);

/// Opens and closes the counters of a match. Asking changes nothing.
class IBattleStatistics {
public:
    virtual ~IBattleStatistics() = default;
    /// What was left of a match that nobody has finished is dropped.
    virtual void OnBattleBegin() = 0;

    struct Summary {
        WeaponsStatistics Weapons;
        AbilitiesStatistics Abilities;
    };
    /// The match joins all others. A draw counts among the losses, but ends no row of wins or losses.
    virtual Summary OnBattleComplete(game::EGameMode mode, match::ERoundResult result) = 0;

    virtual int32_t GetPlayerRounds() const = 0;
    /// The seconds that the last complete match has taken.
    virtual int32_t GetRoundDuration() const = 0;
    /// How many people and bots take part: "player_count", "bot_count".
    virtual core::Dictionary<std::string, double> GetPlayerBalance() const = 0;
    /// The figures of all weapons that were fired.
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
