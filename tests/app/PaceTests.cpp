#include "app/Beginner.h"
#include "app/MatchPlan.h"
#include "bots/HeadlessMatch.h"
#include "core/random/RandomProvider.h"
#include "match/modes/GunfightFlag.h"

#include <gtest/gtest.h>

// How long matches last in which everybody has one life.

namespace app {

namespace {

/// Plays until the match is over or it comes to that; whether it came.
template <class F>
bool PlayUntil(bots::HeadlessMatch& match, F isThere) {
    while (!match.IsOver() && !isThere()) {
        match.Frame();
    }
    return isThere();
}

} // namespace

TEST(Pace, LetsABeginnerSeeTheFlagInHalfOfTheGunfights) {
    constexpr int Matches = 12;
    int withFlag = 0;
    for (int32_t seed = 1; seed <= Matches; ++seed) {
        core::SeedProcess(seed);
        bots::HeadlessMatch match(PlanMatch({.mode = game::EGameMode::Gunfight, .seed = seed}), {},
                                  [](core::Container& container) { AddBeginner(container, 3); });
        const auto& flag = match.Get<match::IGunfightFlagController>();
        withFlag += PlayUntil(match, [&] { return flag.IsFlagCreated(); });
    }
    EXPECT_GE(withFlag, Matches / 2);
}

TEST(Pace, LetsARoyaleLastForTwoMinutes) {
    constexpr double Seconds = 120;
    for (int32_t seed = 1; seed <= 10; ++seed) {
        const bool hasBeginner = seed > 5;
        core::SeedProcess(seed);
        bots::HeadlessMatch match(PlanMatch({.mode = game::EGameMode::BattleRoyale, .seed = seed}), {},
                                  [&](core::Container& container) {
                                      if (hasBeginner) {
                                          AddBeginner(container, 3);
                                      }
                                  });
        EXPECT_TRUE(PlayUntil(match, [&] { return match.clock.GameSeconds() >= Seconds; })) << seed;
    }
}

} // namespace app
