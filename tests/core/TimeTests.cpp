/*
 * Tests the match clock, the fixed physics steps and the reading of dates. Time moves only when a
 * test advances the HostClock, so the results are exact.
 */
#include "core/time/DateTime.h"
#include "core/time/TimestampProvider.h"

#include <gtest/gtest.h>

namespace {

TEST(MatchClock, CountsMillisecondsSinceTheLastStart) {
    core::HostClock host;
    host.Advance(2);
    core::TimestampProvider clock(host);
    EXPECT_EQ(clock.TimeStamp(), 0) << "time before the clock was created doesn't count";
    host.Advance(8);
    EXPECT_EQ(clock.TimeStamp(), 8000);
    clock.Start();
    EXPECT_EQ(clock.TimeStamp(), 0);
    host.AdvancePaused(5);
    // Milliseconds are cut off, not rounded: 2345.6 becomes 2345.
    host.Advance(2.3456);
    clock.Stop();
    clock.Reset();
    EXPECT_EQ(clock.TimeStamp(), 2345) << "Stop and Reset have no effect";
    EXPECT_FLOAT_EQ(clock.Time(), 10.3456f) << "time while the program is paused doesn't count";
    EXPECT_EQ(clock.FixedTimeStep(), 0.016666668f);
}

TEST(HostClock, RunsThePhysicsStepsDueInEachFrame) {
    core::HostClock clock;
    clock.fixedTimeStep = 0.25f;
    std::vector<double> times;
    // During a step the clock shows that step's own time, and afterwards the frame's time again.
    // The first frame, at 0.625, runs the steps at 0.25 and 0.5; the remaining 0.125 carries over
    // to the one at 0.75.
    const auto step = [&](float) { times.push_back(clock.GameSeconds()); };
    clock.Advance(0.625);
    clock.RunFixedSteps(step);
    EXPECT_EQ(clock.GameSeconds(), 0.625);
    clock.Advance(0.125);
    clock.RunFixedSteps(step);
    EXPECT_EQ(times, (std::vector{0.25, 0.5, 0.75}));

    times.clear();
    clock.Advance(100); // steps that were due in a frame but never ran aren't made up for later
    clock.Advance(0.25);
    clock.RunFixedSteps(step);
    EXPECT_EQ(times, (std::vector{101.0}));
}

TEST(Dates, AreReadInTheCurrentAndOlderFormats) {
    using namespace std::chrono;
    const core::LocalTime evening = local_days(2026y / December / 24) + hours(18) + seconds(5);
    // The text has whole seconds, so the 999 milliseconds are dropped.
    EXPECT_EQ(core::DateText(evening + milliseconds(999)), "2026-12-24 18:00:05");
    // With slashes the month may come first or second. Here 24 can only be the day, so both
    // readings are clear.
    for (const char* text : {"2026-12-24 18:00:05", "12/24/2026 6:00:05 PM", "24.12.2026 18:00:05",
                             "24/12/2026 18:00:05", "24-12-2026 18:00:05"}) {
        EXPECT_EQ(core::ParseDate(text, {}), evening) << text;
    }
    // The fallback differs from the dates tested below, so a failed parse can't pass for a correct
    // one.
    const core::LocalTime other = local_days(2000y / January / 1);
    EXPECT_EQ(core::ParseDate(core::DateText(core::EarliestDate), other), core::EarliestDate);
    EXPECT_EQ(core::ParseDate(core::DateText(core::LatestDate), other), core::LatestDate);
    // These include a day and an hour that don't exist, text after a valid date, and 13 as the
    // month in either order.
    for (const char* wrong : {"", "soon", "2026-02-30 00:00:00", "2026-02-03 24:00:00", "2026-02-03 10:00:00 or so",
                              "13/13/2026 1:00:00 AM"}) {
        EXPECT_EQ(core::ParseDate(wrong, other), other) << wrong;
    }
}

} // namespace
