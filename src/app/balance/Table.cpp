/*
 * Plays batches of simulated matches and prints a row of averages for each line of the table.
 * PrintTable chooses the lines, plans each one once so that a wrong variant fails early, and hands
 * PlayAll a function that calls Play with a different seed for each match. Play builds its own
 * records, store, profile and match, and boils the match down to an Outcome. Print then averages
 * the outcomes of one line.
 */
#include "app/balance/Table.h"

#include "app/MatchPlan.h"
#include "app/SimulatedPlayer.h"
#include "app/Workers.h"
#include "app/balance/Menu.h"
#include "bots/HeadlessMatch.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "match/MatchStatus.h"
#include "match/modes/GunfightFlag.h"
#include "meta/results/GameResult.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerSignalBus.h"

#include <algorithm>
#include <cstdio>

namespace app {

namespace {

using game::EGameMode;

struct Line {
    EGameMode mode;
    int32_t wins;
    const char* skill = nullptr; // of the person; null for the skill in the settings
};

// The lines of the table: after the first few wins, just before and after new kinds of bots appear, and much later. The
// last lines are for people who play much worse or better than average.
constexpr Line Lines[] = {
    {EGameMode::Gunfight, 5},
    {EGameMode::Gunfight, 11},
    {EGameMode::Gunfight, 12},
    {EGameMode::Gunfight, 50},
    {EGameMode::Deathmatch, 5},
    {EGameMode::Deathmatch, 12},
    {EGameMode::Deathmatch, 20},
    {EGameMode::Deathmatch, 50},
    {EGameMode::Domination, 20},
    {EGameMode::SoloDeathmatch, 10},
    {EGameMode::SoloDeathmatch, 20},
    {EGameMode::SoloDeathmatch, 50},
    {EGameMode::BattleRoyale, 5},
    {EGameMode::BattleRoyale, 50},
    {EGameMode::Gunfight, 3, "Recruit"},
    {EGameMode::Gunfight, 50, "Elite"},
    {EGameMode::Deathmatch, 5, "Recruit"},
    {EGameMode::Deathmatch, 50, "Recruit"},
    {EGameMode::Deathmatch, 50, "Elite"},
};

struct Outcome {
    bool isWon = false;
    // The person's place in the final order, which includes both teams:
    bool isAmongThree = false;
    bool isInUpperHalf = false;
    bool isAmongLastFour = false;
    bool hasFlag = false;
    float seconds = 0;
    float livedSeconds = 0; // until the person's first death
    int32_t kills = 0;      // by the simulated player
    int32_t botsKills = 0;  // kills by everyone except the person
    int32_t cores = 0;
    int32_t experience = 0;
};

// The process is seeded before anything else is created, and the same seed goes into the plan of
// the match. The match gets a pointer to the profile, so the profile is declared first and
// outlives it.
Outcome Play(const Line& line, const std::string& variant, const std::string& skill, int32_t seed) {
    core::SeedProcess(seed);
    core::ConsoleConfigReader records(core::DataPath("Configs"));
    storage::MemoryDataService store;
    const PersistentProfile profile{store, core::DeviceTime()};
    // Has to come before the match is built, so that the simulated player starts with the profile
    // after these victories.
    Menu(records, profile).Live(line.wins);
    bots::HeadlessMatch match(PlanMatch({line.mode, variant, "", seed}), {}, [&](core::Container& container) {
        AddSimulatedPlayer(container, {.skill = skill, .profile = &profile});
    });
    const auto isSelf = [](const players::Player& player) { return player.Type == players::EPlayerType::Local; };
    Outcome outcome;
    // Declared after the outcome and the match, so it is destroyed before the things that the
    // handler refers to.
    core::Lifetime watching;
    match.Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerDeadSignal>(
        watching, [&](const players::PlayerDeadSignal& signal) {
            // Zero stands for a person who hasn't died yet. Deaths at 30 and 75 seconds therefore
            // leave 30.
            if (isSelf(signal.Player) && outcome.livedSeconds == 0) {
                outcome.livedSeconds = static_cast<float>(match.clock.GameSeconds());
            }
            if (signal.IsKill()) {
                ++(isSelf(signal.Killer) ? outcome.kills : outcome.botsKills);
            }
        });
    while (!match.IsOver()) {
        match.Frame();
    }
    const core::EntityId self = match.Get<players::ILocalPlayerProvider>().EntityId();
    const auto& matchStatus = match.Get<match::MatchStatus>();
    const auto* flag = match.Container().Find<match::IGunfightFlagController>();
    const ptrdiff_t players = std::ssize(matchStatus.Players);
    // The index in the final order is the number of players placed ahead of the person, so it is 0
    // for the first place.
    const ptrdiff_t ahead =
        std::ranges::find(matchStatus.Players, self, &match::PlayerStatus::Id) - matchStatus.Players.begin();
    const meta::GameResultModel* result = match.Get<meta::IGameResult>().Get();
    outcome.isWon = matchStatus.Of(self).HasWon;
    outcome.isAmongThree = ahead < 3;
    // Of 8 players, the indexes 0 to 3 are in the upper half, since 2 * 4 isn't below 8. Of 5
    // players, the one in the middle counts as well, since 2 * 2 is below 5.
    outcome.isInUpperHalf = 2 * ahead < players;
    // With 10 players these are the indexes 6 to 9. With four players or fewer, everyone is among
    // the last four.
    outcome.isAmongLastFour = ahead >= players - 4;
    outcome.hasFlag = flag && flag->IsFlagCreated();
    outcome.seconds = static_cast<float>(match.clock.GameSeconds());
    outcome.livedSeconds = outcome.livedSeconds == 0 ? outcome.seconds : outcome.livedSeconds;
    outcome.cores = result ? result->Cores : 0;
    outcome.experience = result ? result->TotalExp() : 0;
    return outcome;
}

// Booleans count as 0 or 1, so Print multiplies their mean by 100 to get a percentage: 10 wins in
// 40 matches give 0.25 and then 25. The vector mustn't be empty, because the sum is divided by its
// size.
template <class T>
double Mean(const std::vector<Outcome>& outcomes, T Outcome::*field) {
    double sum = 0;
    for (const Outcome& outcome : outcomes) {
        sum += static_cast<double>(outcome.*field);
    }
    return sum / static_cast<double>(outcomes.size());
}

void Print(const Line& line, const std::string& skill, std::vector<Outcome> outcomes) {
    // Puts the matches that paid the fewest Cores first, so that the two Cores columns can show
    // the mean of the lowest and of the highest quarter. The vector is a copy, so the caller's
    // order doesn't matter.
    std::ranges::sort(outcomes, {}, &Outcome::cores);
    // 40 outcomes give quarters of 10. Fewer than 4 would give 0, so at least one outcome is used.
    const size_t quarter = std::max<size_t>(outcomes.size() / 4, 1);
    std::printf("%-15s %4d %-8s %5.0f %5.0f %5.0f %6.0f %6.0f s %5.0f s %5.0f %6.1f %6.1f %6.0f %4.0f %6.0f\n",
                core::ToText(line.mode).c_str(), line.wins, skill.c_str(), 100 * Mean(outcomes, &Outcome::isWon),
                100 * Mean(outcomes, &Outcome::isAmongThree), 100 * Mean(outcomes, &Outcome::isInUpperHalf),
                100 * Mean(outcomes, &Outcome::isAmongLastFour), Mean(outcomes, &Outcome::seconds),
                Mean(outcomes, &Outcome::livedSeconds), 100 * Mean(outcomes, &Outcome::hasFlag),
                Mean(outcomes, &Outcome::kills), Mean(outcomes, &Outcome::botsKills),
                Mean({outcomes.begin(), outcomes.begin() + static_cast<ptrdiff_t>(quarter)}, &Outcome::cores),
                Mean({outcomes.end() - static_cast<ptrdiff_t>(quarter), outcomes.end()}, &Outcome::cores),
                Mean(outcomes, &Outcome::experience));
    std::fflush(stdout);
}

// A negative number of wins keeps the matching lines as they are. Otherwise each matching mode
// gets one line, in the order of its first appearance and without a skill of its own, so that the
// skill in the settings applies.
std::vector<Line> LinesFor(const TableSettings& settings) {
    std::vector<Line> lines;
    for (const Line& line : Lines) {
        const bool isAsked = core::ToText(line.mode).starts_with(settings.part);
        if (isAsked && settings.wins < 0) {
            lines.push_back(line);
        } else if (isAsked && std::ranges::count(lines, line.mode, &Line::mode) == 0) {
            lines.push_back({line.mode, settings.wins});
        }
    }
    return lines;
}

} // namespace

void PrintTable(const TableSettings& settings) {
    const std::vector<Line> lines = LinesFor(settings);
    if (lines.empty()) {
        std::vector<std::string> modes;
        // Asking for 0 wins gives one line per mode, so the message lists each mode of the table
        // once.
        for (const Line& line : LinesFor({.wins = 0})) {
            modes.push_back(core::ToText(line.mode));
        }
        throw core::InvalidChoice("MODE", settings.part, modes);
    }
    for (const Line& line : lines) {
        PlanMatch({.mode = line.mode, .variant = settings.variant}); // throws if a mode doesn't have the variant
    }
    std::printf("mode            wins plays as won %% top 3  half last 4   length   lived  "
                "flag  kills others'  Cores       exp.\n");
    std::fflush(stdout); // shows the heading while the first matches run
    for (const Line& line : lines) {
        const std::string skill = line.skill ? line.skill : settings.skill;
        // Each line of the table uses the same range of seeds. With a firstSeed of 1, the match
        // with index 3 gets seed 4.
        Print(line, skill, PlayAll<Outcome>(settings.matches, settings.processes, [&](int32_t match) {
                  return Play(line, settings.variant, skill, settings.firstSeed + match);
              }));
    }
}

} // namespace app
