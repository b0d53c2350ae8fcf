/*
 * Turns the counters of one match into a summary and adds the match to the player's totals.
 * OnBattleBegin clears the session and starts the round's stopwatch, counters then gather under
 * names such as "Weapon.FX200.Shots", and OnBattleComplete stops the stopwatch, groups the
 * counters by owner and completes the session. The class holds no results itself: they live in the
 * shared statistics storage, so the calls must come in that order.
 */
#include "meta/statistics/BattleStatistics.h"

#include "meta/statistics/Counters.h"

namespace meta {

namespace {

constexpr const char* RoundDuration = "round.Duration";

std::string RoundsOf(game::EGameMode mode) {
    return core::Format("player.{0}.Rounds", mode);
}

/// Returns what a counter belongs to: "Weapon.FX200" for "Weapon.FX200.Shots", "ability.Hunt" for
/// "ability.Hunt.Activations".
std::string OwnerOf(const std::string& key) {
    // The search starts at index 8 to pass the dot that ends the prefix, at index 6 in "Weapon."
    // and 7 in "ability.". In "Weapon.FX200.Shots" it finds the dot at 12. A key without a later
    // dot is returned whole.
    constexpr size_t MinNameLength = 8;
    return key.substr(0, key.find('.', MinNameLength));
}

} // namespace

int32_t GetRoundsOf(const storage::IStatistics& statistics, game::EGameMode mode) {
    return statistics.GetGlobalEntry(RoundsOf(mode)).Count;
}

void BattleStatistics::OnBattleBegin() {
    _statistics.SessionClear();
    _statistics.StartStopwatch(RoundDuration);
}

IBattleStatistics::Summary BattleStatistics::OnBattleComplete(game::EGameMode mode, match::ERoundResult result) {
    CountResult(mode, result);
    // Taken while the session is open and before the fire mode stopwatches stop, because
    // LongestFireMode adds their running time itself.
    Summary summary{GetWeaponsStatistics(), GetActiveAbilitiesStatistics()};
    _statistics.StopStopwatchGroup(BattleStatisticsKeys::FireMode);
    _statistics.StopStopwatchGroup("Weapon.");
    double kills = 0;
    for (const auto& [name, weapon] : summary.Weapons) {
        // Each fired weapon adds one value, so accuracies of 0.5 and 0.2 add 0.7 in two steps,
        // however many shots each weapon fired.
        Count("player.Accuracy", weapon.Accuracy());
        Count(name + ".Accuracy", weapon.Accuracy());
        kills += weapon.Kills;
    }
    Count(core::Format("player.{0}.Kills", mode), kills);
    _statistics.SessionComplete();
    return summary;
}

void BattleStatistics::CountResult(game::EGameMode mode, match::ERoundResult result) {
    const double duration = _statistics.StopStopwatch(RoundDuration);
    if (IsWin(result)) {
        AddPlayerWins(_statistics);
    } else {
        Count("player.Loses");
    }
    Count("player.Rounds");
    Count(RoundsOf(mode));
    Count(core::Format("player.{0}.{1}", mode, IsWin(result) ? "Wins" : "Loses"));
    Count(core::Format("round.{0}.Duration", mode), duration);
    // A loss after three wins clears the global WinsInOneRow and adds 1 to LosesInOneRow.
    if (IsWin(result)) {
        _statistics.ClearGlobalEntry(BattleStatisticsKeys::LosesInOneRow);
        Count(BattleStatisticsKeys::WinsInOneRow);
    } else if (IsLose(result)) {
        _statistics.ClearGlobalEntry(BattleStatisticsKeys::WinsInOneRow);
        Count(BattleStatisticsKeys::LosesInOneRow);
    }
}

core::Dictionary<std::string, double> BattleStatistics::GetPlayerBalance() const {
    // Starts at 1 for the local player, as the loop adds only remote ones: two remote players give
    // 3.
    int people = 1;
    int bots = 0;
    for (const players::Player& player : _entities.Values<players::Player>()) {
        people += player.Type == players::EPlayerType::Remote;
        bots += player.Type == players::EPlayerType::Bot;
    }
    core::Dictionary<std::string, double> balance;
    balance.Set("player_count", people);
    balance.Set("bot_count", bots);
    return balance;
}

WeaponsStatistics BattleStatistics::GetWeaponsStatistics() const {
    const storage::StatisticsEntries entries = _statistics.GetSessionEntryGroup("Weapon.");
    const auto total = [&](const std::string& name) {
        const storage::StatisticsEntry* entry = entries.Find(name);
        return entry ? entry->Total : 0;
    };
    WeaponsStatistics weapons;
    for (const auto& [key, entry] : entries) {
        const std::string name = OwnerOf(key);
        // A weapon has several counters, so the first key builds the whole entry and later ones
        // are skipped. A weapon held but not fired is left out.
        if (!weapons.Has(name) && total(name + ".Shots") >= 1) {
            weapons.Set(name, {.Name = name,
                               .Kills = total(name + ".Kills"),
                               .Hits = total(name + ".Hits"),
                               .Shots = total(name + ".Shots"),
                               .Damage = total(name + ".Damage"),
                               .FireMode = LongestFireMode(name)});
        }
    }
    return weapons;
}

std::string BattleStatistics::LongestFireMode(const std::string& weapon) const {
    std::string longest;
    double maxSeconds = 0;
    for (const auto mode : {weapons::EWeaponFireMode::Auto, weapons::EWeaponFireMode::Manual}) {
        const std::string name = BattleStatisticsKeys::FireModeOf(weapon, mode);
        // The mode in use may still be timed, so 12 seconds in the session and 3 on the stopwatch
        // give 15. On a tie Auto stays, as it is tried first.
        const double seconds = _statistics.GetSessionEntry(name).Total + _statistics.GetStopwatch(name);
        if (seconds > maxSeconds) {
            longest = core::ToText(mode);
            maxSeconds = seconds;
        }
    }
    return longest;
}

AbilitiesStatistics BattleStatistics::GetActiveAbilitiesStatistics() const {
    AbilitiesStatistics uses;
    for (const auto& [key, entry] : _statistics.GetSessionEntryGroup("ability.")) {
        const std::string name = OwnerOf(key) + ".Activations";
        // Several counters of one ability lead to the same name, and each writes the same total
        // again.
        uses.Set(name, key == name ? entry.Total : _statistics.GetSessionEntry(name).Total);
    }
    return uses;
}

} // namespace meta
