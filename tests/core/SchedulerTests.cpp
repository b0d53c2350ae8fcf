/*
 * Drives a scheduler by hand through Advance and compares the log that callbacks and coroutines
 * leave. Work belongs to a Lifetime and is dropped when that ends. The tests cover order within a
 * frame, posting from other threads, errors, stopping and awaiting routines, and tweens. The
 * easing curves are checked on their own.
 */
#include "core/Errors.h"
#include "core/runtime/RoutineManagers.h"
#include "core/runtime/Tween.h"

#include <gmock/gmock.h>

#include <thread>

namespace {

using testing::ElementsAre;

struct SchedulerTest : testing::Test {
    std::vector<std::string> log;
    core::Scheduler scheduler;
    core::Lifetime lifetime;

    auto Note(std::string text) {
        return [this, text] { log.push_back(text); };
    }
    // Logs before its first wait, so the first entry appears as soon as the routine is started. It
    // never finishes by itself: it must be stopped, or its lifetime must end.
    core::Routine Count(std::string name, float pause) {
        for (int i = 1;; ++i) {
            log.push_back(name + std::to_string(i));
            co_await core::Seconds(pause);
        }
    }
    core::Routine FailAfterAFrame() {
        co_await core::NextFrame();
        throw core::InvalidOperationError("broken");
    }
    core::Routine Outer() {
        log.push_back("outer");
        co_await Inner();
        log.push_back("outer again");
        try {
            co_await FailAfterAFrame();
        } catch (const core::InvalidOperationError& error) {
            log.push_back(error.what());
        }
    }
    core::Routine Inner() {
        log.push_back("inner");
        co_await core::Seconds(1);
        log.push_back("inner again");
    }
};

TEST_F(SchedulerTest, RunsCallbacksByDueTimeThenInRequestOrder) {
    scheduler.After(lifetime, 0.5f, Note("half"));
    scheduler.After(lifetime, 0.2f, Note("fifth"));
    scheduler.NextFrame(lifetime, Note("frame"));
    scheduler.After(lifetime, 0.2f, Note("fifth too"));
    EXPECT_THAT(log, ElementsAre());
    scheduler.Advance(0.1f);
    EXPECT_THAT(log, ElementsAre("frame"));
    // The time is now 1.1, so the callbacks due at 0.2 and 0.5 run in one frame, sorted by due
    // time rather than by request.
    scheduler.Advance(1);
    EXPECT_THAT(log, ElementsAre("frame", "fifth", "fifth too", "half"));
    scheduler.Advance(10);
    EXPECT_EQ(log.size(), 4u);
}

TEST_F(SchedulerTest, RunsCallbacksAddedDuringAFrameInTheNextOne) {
    // A delay of 0 is already due when it is requested, yet it waits for the next frame. Otherwise
    // a callback that keeps requesting itself could hold up a frame forever.
    scheduler.NextFrame(lifetime, [this] { scheduler.After(lifetime, 0, Note("second")); });
    scheduler.Advance(1);
    EXPECT_THAT(log, ElementsAre());
    scheduler.Advance(0);
    EXPECT_THAT(log, ElementsAre("second"));
}

TEST_F(SchedulerTest, RunsPostedCallbacksOnTheMainThread) {
    constexpr int Calls = 1000;
    const std::thread::id mainThread = std::this_thread::get_id();
    int received[2] = {};
    const auto post = [&](int& next) {
        for (int i = 0; i < Calls; ++i) {
            // The unique_ptr makes this callback movable but not copyable, so Post must accept
            // such callbacks.
            scheduler.Post([&, i, owned = std::make_unique<int>(i)] {
                EXPECT_EQ(std::this_thread::get_id(), mainThread);
                EXPECT_EQ(next++, i) << "each thread's callbacks must run in the order in which they were posted";
            });
        }
    };
    std::thread threads[] = {std::thread(post, std::ref(received[0])), std::thread(post, std::ref(received[1]))};
    // The counters need no lock, because only callbacks run by Advance on this thread touch them.
    // The loop also ends the test's wait only once each posted callback has been counted.
    while (received[0] + received[1] < Calls) {
        scheduler.Advance(0);
    }
    for (std::thread& thread : threads) {
        thread.join();
    }
    scheduler.Advance(0);
    EXPECT_THAT(received, ElementsAre(Calls, Calls));
}

TEST_F(SchedulerTest, DropsWorkWhoseLifetimeHasEnded) {
    core::Lifetime match;
    scheduler.After(match, 1, Note("too late"));
    scheduler.Start(match, Count("tick", 1));
    // The lifetime ends early in the frame in which the timer and the routine's second tick are
    // due as well. Both must be dropped, although their time has come.
    scheduler.NextFrame(lifetime, [&] { match.End(); });
    scheduler.Advance(5);
    scheduler.Advance(5);
    EXPECT_THAT(log, ElementsAre("tick1"));
}

TEST_F(SchedulerTest, RunsOtherCallbacksAfterAnError) {
    scheduler.NextFrame(lifetime, [] { throw core::InvalidOperationError("no"); });
    scheduler.NextFrame(lifetime, Note("next"));
    scheduler.Start(lifetime, FailAfterAFrame());
    EXPECT_THROW(scheduler.Advance(0), core::InvalidOperationError);
    // One call can throw only one error, so the two failures surface in two separate frames. The
    // third call must then succeed.
    EXPECT_THROW(scheduler.Advance(0), core::InvalidOperationError);
    scheduler.Advance(0);
    EXPECT_THAT(log, ElementsAre("next"));
}

TEST_F(SchedulerTest, RoutinesRunUntilStopped) {
    const core::RoutineId a = scheduler.Start(lifetime, Count("a", 1));
    // A pause of 0 still waits for a frame, so this routine logs once at the start and once per
    // Advance.
    scheduler.Start(lifetime, Count("b", 0));
    scheduler.Advance(0.5f);
    scheduler.Stop(a);
    scheduler.Advance(0.5f);
    // Stopping a routine that has already been stopped must do nothing.
    scheduler.Stop(a);
    EXPECT_THAT(log, ElementsAre("a1", "b1", "b2", "b3"));
}

TEST_F(SchedulerTest, RoutinesCanAwaitOthersAndCatchTheirErrors) {
    scheduler.Start(lifetime, Outer());
    EXPECT_THAT(log, ElementsAre("outer", "inner"));
    // This one frame ends the inner routine, resumes the outer one and starts the failing one.
    // That waits for another frame, so its error is caught in the next Advance.
    scheduler.Advance(1);
    scheduler.Advance(0);
    EXPECT_THAT(log, ElementsAre("outer", "inner", "inner again", "outer again", "broken"));
}

TEST_F(SchedulerTest, RoutinesCanEndTheirOwnLifetime) {
    core::Lifetime own;
    // Takes references as parameters instead of capturing them, because captures live in the
    // lambda object and not in the coroutine's frame.
    const auto suicide = [](core::Lifetime& own, std::vector<std::string>& log) -> core::Routine {
        co_await core::NextFrame();
        // Ending the lifetime doesn't cut off the running code. The routine goes on to its next
        // co_await and is never resumed from there.
        own.End();
        log.push_back("last words");
        co_await core::NextFrame();
        log.push_back("never");
    };
    scheduler.Start(own, suicide(own, log));
    for (int i = 0; i < 3; ++i) {
        scheduler.Advance(1);
    }
    EXPECT_THAT(log, ElementsAre("last words"));

    struct Owner {
        core::Lifetime lifetime;
    };
    auto owner = std::make_shared<Owner>();
    // A separate reference is needed, since the shared pointer is moved into a callback below.
    core::Lifetime& ending = owner->lifetime;
    const std::weak_ptr<Owner> watched = owner;
    scheduler.NextFrame(ending, [] {});
    scheduler.NextFrame(ending, [owner = std::move(owner)] {});
    // Dropping the callbacks destroys the owner, and with it the very lifetime whose End is still
    // running. End must not touch its own members after that.
    ending.End();
    EXPECT_TRUE(watched.expired()) << "the last reference was held by one of its own callbacks";
}

TEST_F(SchedulerTest, TweensFollowElapsedTimeAndEndExactlyAtOne) {
    std::vector<float> shown;
    const auto thereAndBack = [](std::vector<float>& shown) -> core::Routine {
        // Shows 0 at once, then 0.25 and 0.75. The third frame reaches 1.25 seconds and is cut to
        // exactly 1.
        co_await core::Tween(1, core::Ease::Linear, [&](float part) { shown.push_back(part); });
        // The wait starts in the frame at 1.25 seconds and ends in the one at 2, so it returns the
        // 0.75 seconds that really passed, not the 0.5 requested.
        shown.push_back(co_await core::Seconds(0.5f));
        // A tween without a duration goes straight to its end and shows no 0 first.
        co_await core::Tween(0, core::Ease::Linear, [&](float part) { shown.push_back(-part); });
    };
    scheduler.Start(lifetime, thereAndBack(shown));
    scheduler.Advance(0.25f);
    scheduler.Advance(0.5f);
    scheduler.Advance(0.5f);
    EXPECT_THAT(shown, ElementsAre(0, 0.25f, 0.75f, 1));
    scheduler.Advance(0.75f);
    EXPECT_THAT(shown, ElementsAre(0, 0.25f, 0.75f, 1, 0.75f, -1));
}

TEST(Easing, StartsAtZeroAndReachesOneWithoutJumps) {
    // Flash is left out because it returns to 0 at the end. Going by number, the loop covers only
    // the values before Flash in the enum.
    for (int ease = 0; ease < static_cast<int>(core::Ease::Flash); ++ease) {
        SCOPED_TRACE(ease);
        const auto at = [&](float part) { return core::Eased(static_cast<core::Ease>(ease), part); };
        EXPECT_EQ(at(0), 0);
        EXPECT_EQ(at(1), 1);
        // A change of at most 0.02 per step of 0.001 allows slopes up to about 20, steep enough
        // for lively curves but not for a break.
        for (float part = 0; part < 1; part += 0.001f) {
            EXPECT_NEAR(at(part), at(part + 0.001f), 0.02f) << "jumps at " << part;
        }
    }
    EXPECT_NEAR(core::Eased(core::Ease::InSine, 0.5f), 1 - std::sqrt(0.5f), 1e-6f);
    EXPECT_GT(core::Eased(core::Ease::OutBack, 0.7f), 1);
    EXPECT_EQ(core::Eased(core::Ease::Flash, 0.5f), 1);
    EXPECT_EQ(core::Eased(core::Ease::Flash, 1), 0);
}

TEST_F(SchedulerTest, RoutinesOfASceneEndWithTheScene) {
    core::RoutineProjectManager project(scheduler);
    {
        core::RoutineSceneManager scene(scheduler);
        // No frame runs before the scene manager is destroyed, so this callback must be dropped
        // with it.
        scene.StartAfterTimeout(0, Note("scene"));
        scene.StartRoutine(Count("scene", 0));
        project.StartOnNextFrame(Note("project"));
        EXPECT_THAT(log, ElementsAre("scene1"));
    }
    scheduler.Advance(1);
    EXPECT_THAT(log, ElementsAre("scene1", "project"));
}

} // namespace
