/*
 * Measures how bots play by simulating whole matches and condensing them into a table. RunSeries
 * gives PlayAll a function that maps a match index to a seed, Play simulates that match and
 * returns an Outcome, and LineOf folds the outcomes of one mode into a row. An Outcome holds plain
 * values and no references to its match, which is gone by the time LineOf reads it.
 */
#include "app/MatchSeries.h"

#include "app/JetpackKeyHolder.h"
#include "app/MatchPlan.h"
#include "app/MatchTally.h"
#include "app/SimulatedPlayer.h"
#include "app/Workers.h"
#include "bots/HeadlessMatch.h"
#include "core/random/RandomProvider.h"
#include "match/MatchStatus.h"
#include "match/modes/GunfightFlag.h"

#include <ctime>
#include <fmt/format.h>
#include <thread>

namespace app {

namespace {

using game::EGameMode;
using game::EPlayerTeam;

/// The results of a single match.
struct Outcome {
    EPlayerTeam winner = EPlayerTeam::None;
    bool hasRival = false; // whether more than one side has scored
    int32_t lead = 0;      // points by which Bravo, or the first player in solo modes, was ahead at the end
    float seconds = 0;     // of game time
    bool hasFlag = false;  // whether the flag appeared; only in Gunfight mode
    int32_t kills = 0;
    BotMistakes mistakes;
    Flights flights;
    double cpuSeconds = 0;
};

// Returns processor time rather than elapsed time, and for the process as a whole. Only the
// difference between two calls is meaningful.
double CpuSeconds() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

// The result is negative if that side is behind: with 30 points for Bravo and 45 for Alpha it is
// -15.
int32_t PointLead(const match::MatchStatus& match) {
    if (!match.IsFreeForAll()) {
        return match.ScoreOf(EPlayerTeam::Bravo) - match.ScoreOf(EPlayerTeam::Alpha);
    }
    // Solo modes have no Bravo, so the player with id 1 is compared with the best of the others.
    // The match must contain that player.
    const auto first = std::ranges::find(
        match.Players, 1, [](const match::PlayerStatus& player) { return core::GetPlayerId(player.Id).Value; });
    return first->Score - match.TopOpponentOf(first->Id).Score;
}

Outcome Play(EGameMode mode, int32_t seed, const SeriesSettings& settings) {
    const double start = CpuSeconds();
    // Comes before the match is built, so that random choices made during its setup depend on the
    // seed too.
    core::SeedProcess(seed);
    bots::HeadlessMatch match(PlanMatch({mode, settings.variant, settings.map, seed}),
                              {.HasLocalPlayer = settings.hasIdlePerson}, [&](core::Container& container) {
                                  if (settings.hovers) {
                                      container.Bind<JetpackKeyHolder>();
                                  }
                                  // Tests whether a number is present, not its value: a beginner
                                  // with 0 earlier wins is still added.
                                  if (settings.beginnersWins) {
                                      AddSimulatedPlayer(container, {.wins = *settings.beginnersWins});
                                  }
                              });
    // Created after the match, whose container it subscribes to, and so destroyed before it.
    MatchTally tally(match.clock, match.Container());
    while (!match.IsOver()) {
        match.Frame();
        tally.Watch();
    }
    // Null in modes that don't have this controller, as is `flag` below.
    const auto* points = match.Container().Find<match::IDominationScoreController>();
    const auto* flag = match.Container().Find<match::IGunfightFlagController>();
    return {.winner = match.Get<match::MatchStatus>().Winner,
            .hasRival = (points ? points->TeamScore().Count() : tally.SidesWithKills()) > 1,
            .lead = PointLead(match.Get<match::MatchStatus>()),
            .seconds = static_cast<float>(match.clock.GameSeconds()),
            .hasFlag = flag && flag->IsFlagCreated(),
            .kills = tally.Deaths(),
            .mistakes = tally.Sum(),
            .flights = tally.AllFlights(),
            .cpuSeconds = CpuSeconds() - start};
}

std::string LineOf(EGameMode mode, const std::vector<Outcome>& outcomes) {
    const auto count = [&](auto isCounted) { return std::ranges::count_if(outcomes, isCounted); };
    const auto sum = [&](auto valueOf) {
        double total = 0;
        for (const Outcome& outcome : outcomes) {
            total += static_cast<double>(valueOf(outcome));
        }
        return total;
    };
    // Solo deathmatch shows a dash, since its winner isn't a team.
    const auto wins = [&](EPlayerTeam team) {
        return mode == EGameMode::SoloDeathmatch
                   ? std::string("-")
                   : std::to_string(count([=](const Outcome& outcome) { return outcome.winner == team; }));
    };
    // A floating-point divisor keeps the fractions of the averages. There must be at least one
    // outcome, for these divisions and for the minimum below.
    const auto matches = static_cast<double>(outcomes.size());
    const double seconds = sum([](const Outcome& outcome) { return outcome.seconds; });
    const double shortest = std::ranges::min(outcomes, {}, &Outcome::seconds).seconds;
    const auto mistakes = [&](int32_t BotMistakes::*kind) {
        return sum([=](const Outcome& outcome) { return outcome.mistakes.*kind; });
    };
    // The column widths have to agree with the header that RunSeries prints. Most columns are
    // averages per match, but two are ratios of totals. For unturned hits, 3 unanswered out of 12
    // give 25 %, and the lower bound of 1 turns a series without such hits into 0 % instead of a
    // division by zero. For the core load, 30 s of processor time for 600 s of game time give 5 %.
    return fmt::format(
        "{:<16}{:>7}{:>7}{:>7}{:>7}{:>9}{:>7.1f}{:>8.0f} s{:>8.0f} s{:>6}{:>7.1f}{:>6.1f} s{:>6.1f} s{:>6.1f} s"
        "{:>7.1f} %{:>7.1f}{:>9.1f}{:>6.1f} s{:>6.1f} %\n",
        core::EnumName(mode), outcomes.size(), wins(EPlayerTeam::Alpha), wins(EPlayerTeam::Bravo),
        wins(EPlayerTeam::None), count([](const Outcome& outcome) { return outcome.hasRival; }),
        sum([](const Outcome& outcome) { return outcome.lead; }) / matches, seconds / matches, shortest,
        count([](const Outcome& outcome) { return outcome.hasFlag; }),
        sum([](const Outcome& outcome) { return outcome.kills; }) / matches,
        mistakes(&BotMistakes::stuckSeconds) / matches, mistakes(&BotMistakes::idleOnPoint) / matches,
        mistakes(&BotMistakes::wallSeconds) / matches,
        100 * mistakes(&BotMistakes::unansweredHits) / std::max(1.0, mistakes(&BotMistakes::hitsFromBehind)),
        mistakes(&BotMistakes::deathsOfPersons) / matches,
        sum([](const Outcome& outcome) { return outcome.flights.count; }) / matches,
        sum([](const Outcome& outcome) { return outcome.flights.seconds; }) / matches,
        100 * sum([](const Outcome& outcome) { return outcome.cpuSeconds; }) / seconds);
}

} // namespace

void RunSeries(const SeriesSettings& settings, const PrintLine& print) {
    print("mode            matches  Alpha  Bravo   none  both hit  ahead    length  shortest  flag  kills   stuck  "
          "point   "
          "wall  unturned  found  flights   flown   core\n");
    // The library returns 0 if it can't tell the number of cores, so at least one is assumed.
    const int32_t cores = std::max(1, static_cast<int32_t>(std::thread::hardware_concurrency()));
    for (const EGameMode mode : settings.modes) {
        print(LineOf(mode, PlayAll<Outcome>(settings.matches, cores, [&](int32_t match) {
                         // The seeds are the same for each mode: with a first seed of 1, index 4
                         // plays seed 5 in all of them.
                         return Play(mode, settings.firstSeed + match, settings);
                     })));
    }
}

} // namespace app
