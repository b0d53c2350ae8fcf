#include "app/MatchPlan.h"
#include "app/SimulatedPlayer.h"
#include "bots/HeadlessMatch.h"
#include "core/random/RandomProvider.h"
#include "match/GameplayStatistics.h"
#include "match/MatchStatus.h"
#include "match/modes/GunfightFlag.h"
#include "players/registry/LocalPlayer.h"

#include <gtest/gtest.h>

// Checks how long matches last in modes without respawning, and that beginners can keep up in solo deathmatches.

namespace app {

namespace {

/// Plays until the match is over or the condition is met. Returns whether it was met.
template <class F>
bool PlayUntil(bots::HeadlessMatch& match, F isThere) {
    while (!match.IsOver() && !isThere()) {
        match.Frame();
    }
    return isThere();
}

} // namespace

TEST(Pace, AtLeastHalfOfAllBeginnersGunfightsLastUntilTheFlagAppears) {
    constexpr int Matches = 24;
    int withFlag = 0;
    for (int32_t seed = 1; seed <= Matches && withFlag < Matches / 2; ++seed) {
        core::SeedProcess(seed);
        bots::HeadlessMatch match(PlanMatch({.mode = game::EGameMode::Gunfight, .seed = seed}), {},
                                  [](core::Container& container) { AddSimulatedPlayer(container, {.wins = 3}); });
        const auto& flag = match.Get<match::IGunfightFlagController>();
        withFlag += PlayUntil(match, [&] { return flag.IsFlagCreated(); });
    }
    EXPECT_GE(withFlag, Matches / 2);
}

/// Bots hold back against all players. If they only did so against beginners, these gunfights would last only 15
/// seconds on average.
TEST(Pace, GunfightsDoNotEndTooSoonForExperiencedPlayers) {
    constexpr int Matches = 12;
    double seconds = 0;
    for (int32_t seed = 1; seed <= Matches; ++seed) {
        core::SeedProcess(seed);
        bots::HeadlessMatch match(
            PlanMatch({.mode = game::EGameMode::Gunfight, .seed = seed}), {},
            [](core::Container& container) { AddSimulatedPlayer(container, {.wins = 50, .skill = "Veteran"}); });
        PlayUntil(match, [] { return false; });
        seconds += match.clock.GameSeconds();
    }
    EXPECT_GT(seconds / Matches, 22);
}

/// If all opponents were better, beginners would be ahead of only one of the nine on average.
TEST(Pace, BeginnersAreAheadOfSomeOpponentsInSoloDeathmatches) {
    constexpr int Matches = 10;
    double behind = 0; // opponents with a lower score, in all matches
    for (int32_t seed = 1; seed <= Matches; ++seed) {
        core::SeedProcess(seed);
        bots::HeadlessMatch match(PlanMatch({.mode = game::EGameMode::SoloDeathmatch, .seed = seed}), {},
                                  [](core::Container& container) { AddSimulatedPlayer(container, {.wins = 10}); });
        PlayUntil(match, [] { return false; });
        const auto& ranking = match.Get<match::MatchStatus>().Players;
        const core::EntityId self = match.Get<players::ILocalPlayerProvider>().EntityId();
        behind += static_cast<double>(ranking.end() - std::ranges::find(ranking, self, &match::PlayerStatus::Id) - 1);
    }
    EXPECT_GT(behind / Matches, 2);
}

TEST(Pace, BattleRoyaleLastsAtLeastTwoMinutes) {
    constexpr double Seconds = 120;
    for (int32_t seed = 1; seed <= 5; ++seed) {
        core::SeedProcess(seed);
        bots::HeadlessMatch match(PlanMatch({.mode = game::EGameMode::BattleRoyale, .seed = seed}));
        EXPECT_TRUE(PlayUntil(match, [&] { return match.clock.GameSeconds() >= Seconds; })) << seed;
    }
}

TEST(Pace, BeginnersSurviveTheFirstMinuteOfABattleRoyaleButSeldomWin) {
    constexpr int32_t Matches = 8;
    double seconds = 0;
    double living = 0; // players alive after the first minute, out of 22; summed over all matches
    int32_t survivals = 0;
    int32_t victories = 0;
    for (int32_t seed = 1; seed <= Matches; ++seed) {
        core::SeedProcess(seed);
        bots::HeadlessMatch match(PlanMatch({.mode = game::EGameMode::BattleRoyale, .seed = seed}), {},
                                  [](core::Container& container) { AddSimulatedPlayer(container, {.wins = 3}); });
        survivals += PlayUntil(match, [&] { return match.clock.GameSeconds() >= 60; });
        living += match.Get<match::IGameplayStatistics>().Alive();
        PlayUntil(match, [] { return false; });
        seconds += match.clock.GameSeconds();
        const core::EntityId self = match.Get<players::ILocalPlayerProvider>().EntityId();
        victories += match.Get<match::MatchStatus>().Of(self).HasWon;
    }
    EXPECT_NEAR(living / Matches, 13, 3);
    EXPECT_GT(seconds / Matches, 100);
    EXPECT_GE(survivals, Matches - 1);
    EXPECT_LE(victories, Matches / 2);
}

} // namespace app
