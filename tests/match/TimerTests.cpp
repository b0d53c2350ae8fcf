/*
 * Drives a Timer by hand and compares what it reports with exact lists. Clock records the seconds
 * and the end in one vector, so the order between the two events is checked as well, and Take()
 * empties it between steps. The round and capture controllers run on the same kind of Clock, so
 * their results follow from the time given to Pass().
 */
#include "match/Timer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace match {

namespace {

struct Clock {
    Clock() {
        timer.OnTimeChange().Subscribe(lifetime, [this](int32_t seconds) { received.push_back(seconds); });
        timer.OnTimeCompleted().Subscribe(lifetime, [this] { received.push_back(End); });
    }
    void Pass(float seconds) {
        // A quarter has an exact binary form, so the steps add up without rounding: Pass(1) is
        // four updates, and a timer of 2.5 seconds ends on the tenth.
        for (float passed = 0; passed < seconds; passed += 0.25f) {
            timer.Update(0.25f);
        }
    }
    std::vector<int> Take() { return std::exchange(received, {}); }

    // Larger than the seconds used in these tests, so the end can't be mistaken for one of them.
    static constexpr int End = 1000;
    Timer timer;
    std::vector<int> received;
    // Declared last and so destroyed first, before the list and the timer that the subscriptions
    // refer to.
    core::Lifetime lifetime;
};

struct Flag final : IFlagCaptureListener {
    void OnFlagCaptured(game::EPlayerTeam team) override { teams.push_back(team); }
    std::vector<game::EPlayerTeam> teams;
};

} // namespace

TEST(Timer, ReportsEachSecondAndTheEnd) {
    Clock clock;
    EXPECT_EQ(clock.timer.IntegerTime(), -1);
    clock.timer.Start(2.5f);
    EXPECT_THAT(clock.Take(), ElementsAre(2));
    clock.Pass(10);
    EXPECT_THAT(clock.Take(), ElementsAre(1, 0, Clock::End));
    EXPECT_FALSE(clock.timer.IsEnabled());

    clock.timer.SetTime(5);
    clock.Pass(1);
    EXPECT_THAT(clock.Take(), ElementsAre(5)) << "setting the time doesn't start the timer";
    clock.timer.Reset();
    EXPECT_THAT(clock.Take(), ElementsAre(0, Clock::End));
    clock.timer.Start(0);
    EXPECT_THAT(clock.Take(), ElementsAre(0, Clock::End));

    core::Lifetime impatience;
    clock.timer.OnTimeChange().Subscribe(impatience, [&](int32_t seconds) {
        if (seconds == 2) {
            clock.timer.Reset();
        }
    });
    clock.timer.Start(2.5f);
    EXPECT_THAT(clock.Take(), ElementsAre(2, 0, Clock::End)) << "ends only once, even if a listener resets the timer";
}

TEST(RoundTime, FinishesOnceEvenIfRestarted) {
    Clock clock;
    RoundTimeController round(clock.timer);
    int ends = 0;
    round.OnFinish().Subscribe(clock.lifetime, [&] { ++ends; });
    for (int i = 1; i <= 3; ++i) {
        round.Start(5);
        clock.Pass(1);
        // If the end were counted for both starts, ends would grow by 2 in a turn instead of 1.
        round.Start(2); // starts over
        EXPECT_TRUE(round.IsProcess());
        clock.Pass(2);
        EXPECT_FALSE(round.IsProcess());
        EXPECT_EQ(ends, i);
    }
    round.Start(1);
    round.OnGameOver({});
    EXPECT_FALSE(round.IsProcess());
    clock.Pass(2);
    EXPECT_EQ(clock.timer.CurrentTime(), 1) << "the clock stops at the end of the match";
    round.Start(1);
    clock.Pass(1);
    EXPECT_EQ(ends, 4);
    round.Start(5);
    // The next round can therefore end only if Start() subscribes to the timer again.
    clock.timer.Stop(); // removes all subscribers
    round.Start(1);
    clock.Pass(1);
    EXPECT_EQ(ends, 5);
    round.Start(1);
    round.Stop();
    clock.Pass(1);
    EXPECT_EQ(ends, 5);
}

TEST(CaptureTime, IsShorterAtAHigherCaptureSpeed) {
    struct Capture {
        float modifier;
        float seconds;
    };
    // 5 seconds at speed 2 take 5 / 2 = 2.5. At 0.005 the same division would give 1000, but the
    // capture is expected to take 5 seconds, as at speed 1.
    for (const Capture& capture : {Capture{2, 2.5f}, {1, 5}, {0.005f, 5}}) {
        Clock clock;
        Flag flag;
        const core::List<IFlagCaptureListener> listeners({&flag});
        CaptureTimeController controller(clock.timer, listeners);
        controller.OnFinish().Subscribe(clock.lifetime, [&] { controller.Reset(); });
        controller.Start(5);
        controller.Capture(game::EPlayerTeam::Alpha, 1);
        clock.Pass(4);
        controller.Reset();
        clock.Pass(4);
        EXPECT_THAT(flag.teams, IsEmpty()) << "a cancelled capture doesn't count";
        controller.Capture(game::EPlayerTeam::Bravo, capture.modifier);
        clock.Pass(capture.seconds - 0.25f);
        EXPECT_THAT(flag.teams, IsEmpty()) << capture.modifier;
        clock.Pass(0.25f);
        EXPECT_THAT(flag.teams, ElementsAre(game::EPlayerTeam::Bravo)) << capture.modifier;
    }
}

} // namespace match
