/*
 * Lets a simulated person play a series of evenings and prints after each match what it brought.
 * PlayMatch runs one match to its end and sums it up in a line of text; a Menu then spends the
 * earnings and looks ahead. All matches share one store in memory, which carries the progress from
 * one match to the next, so they have to run in order.
 */
#include "app/balance/Evenings.h"

#include "app/MatchPlan.h"
#include "app/SimulatedPlayer.h"
#include "app/balance/Menu.h"
#include "bots/HeadlessMatch.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/random/RandomProvider.h"
#include "match/MatchStatus.h"
#include "meta/results/GameResult.h"
#include "players/registry/LocalPlayer.h"

#include <cstdio>

namespace app {

namespace {

using game::EGameMode;

// The same seed goes to the process-wide random numbers and to the plan of the match, so that a
// match can be repeated.
std::string PlayMatch(EGameMode mode, int32_t seed, const std::string& skill, const PersistentProfile& profile) {
    core::SeedProcess(seed);
    bots::HeadlessMatch match(PlanMatch({mode, "", "", seed}), {}, [&](core::Container& container) {
        AddSimulatedPlayer(container, {.skill = skill, .profile = &profile});
    });
    // The result below is dereferenced without a check, so it may only be read once the match is
    // over.
    while (!match.IsOver()) {
        match.Frame();
    }
    const meta::GameResultModel& result = *match.Get<meta::IGameResult>().Get();
    const match::PlayerStatus self =
        match.Get<match::MatchStatus>().Of(match.Get<players::ILocalPlayerProvider>().EntityId());
    int32_t keys = 0;
    // Adds up the amounts in both lists, whatever the type of each reward. Amounts of 2 and 1
    // picked up and 3 from the battle make 6.
    for (const auto* rewards : {&result.PickedUp, &result.BattleRewards}) {
        for (const meta::BattleReward& reward : *rewards) {
            keys += reward.Amount;
        }
    }
    return core::Format("{0} {1} after {2:F0} s, {3} kills: {4} Cores, {5} experience, {6} keys", mode, self.Result(),
                        match.clock.GameSeconds(), self.Kills, result.Cores, result.TotalExp(), keys);
}

} // namespace

void PlayEvenings(const EveningSettings& settings) {
    constexpr int32_t Matches = 8;
    constexpr std::chrono::minutes MatchTime(4);
    core::ConsoleConfigReader records(core::DataPath("Configs"));
    storage::MemoryDataService store;
    for (int32_t evening = 0; evening < settings.evenings; ++evening) {
        std::printf("\nEvening %d\n", evening + 1);
        int32_t boxes = 0;
        int32_t usefulBoxes = 0;
        for (int32_t match = 0; match < Matches; ++match) {
            // Matches start at 19:00 and then every four minutes, so the eighth begins at 19:28.
            // Each evening is one day later, which matters for daily rewards.
            const PersistentProfile profile{store, std::chrono::sys_days(std::chrono::year(2026) / 1 / 1) +
                                                       std::chrono::days(evening) + std::chrono::hours(19) +
                                                       match * MatchTime};
            const EGameMode mode = Menu(records, profile).ChooseMode(match);
            // Gives every match its own seed. With firstSeed 1, the third match of the second
            // evening gets 1 + 1 * 8 + 2 = 11.
            const int32_t seed = settings.firstSeed + evening * Matches + match;
            const std::string result = PlayMatch(mode, seed, settings.skill, profile);
            // Built only after the match, on the same store, and with its crate counters at zero,
            // so the sums below count each crate once.
            Menu menu(records, profile);
            // Take and Ahead collect their text in the same member, so Take has to finish before
            // Ahead is called.
            const std::string news = menu.Take();
            std::printf("%d. %s\n   got: %s\n   ahead: %s\n", match + 1, result.c_str(), news.c_str(),
                        menu.Ahead().c_str());
            // Shows each match at once, even if the output goes to a file or a pipe.
            std::fflush(stdout);
            boxes += menu.Boxes();
            usefulBoxes += menu.UsefulBoxes();
        }
        std::printf("%d crates, %d with a useful reward\n", boxes, usefulBoxes);
    }
}

} // namespace app
