/*
 * Checks that a timer set to a date calls back from a frame, once per start, and that a new start
 * or a stop discards the callback before it. Pass moves the clock and EndFrame runs a frame, so
 * the tests can let a date go by before any frame notices it.
 */
#include "meta/DateTimers.h"

#include "meta/Player.h"

namespace meta {

TEST(DateTimer, CallsBackOnceInTheFirstFrameAfterItsDate) {
    Player player;
    const auto& clock = player.Get<core::IDateTimeProvider>();
    const auto timer = player.Get<ITimerBuilder>().CreateDateBasedTimer();
    int calls = 0;
    const auto count = [&] { ++calls; };
    EXPECT_EQ(timer->GetRemainingTime(), 0);

    timer->Start(clock.Now() + std::chrono::hours(1), count);
    EXPECT_NEAR(timer->GetRemainingTime(), 3600, 0.01f);
    player.EndFrame();
    EXPECT_EQ(calls, 0);
    player.Pass(std::chrono::hours(2)); // as if the program had been suspended
    // About -3600 here: the time goes on below zero until a frame runs the callback, and then
    // reads 0.
    EXPECT_LT(timer->GetRemainingTime(), 0);
    EXPECT_EQ(calls, 0);
    player.EndFrame();
    player.EndFrame();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(timer->GetRemainingTime(), 0);
}

TEST(DateTimer, RunsOnlyTheLatestCallbackAndNoneAfterStop) {
    Player player;
    const core::LocalTime past = player.Get<core::IDateTimeProvider>().Now() - std::chrono::days(1);
    auto timer = player.Get<ITimerBuilder>().CreateDateBasedTimer();
    std::string calls;
    timer->Start(past, [&] { calls += "first "; });
    timer->Start(past, [&] {
        calls += "second ";
        timer->Start(past, [&] {
            calls += "third ";
            // Destroys the timer from within its own callback, which it has to survive.
            timer.reset();
        });
    });
    for (int frame = 0; frame < 5; ++frame) {
        player.EndFrame();
    }
    EXPECT_EQ(calls, "second third ");

    timer = player.Get<ITimerBuilder>().CreateDateBasedTimer();
    timer->Start(past, [&] { calls += "stopped "; });
    timer->Stop();
    player.EndFrame();
    EXPECT_EQ(calls, "second third ");
}

} // namespace meta
