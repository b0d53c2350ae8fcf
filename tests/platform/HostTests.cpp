/*
 * Drives a host by hand with chosen frame times and checks its clock, the calls that components
 * receive, and its delayed calls. A recording component collects what happens during Advance,
 * SetHidden and Quit, and the tests compare the records afterwards. Debug lines are tested on
 * their own, without a host.
 */
#include "platform/host/Host.h"

#include <gmock/gmock.h>

using namespace platform;

namespace {

/// Records the calls that a component receives from a host.
class Player final : public Component {
public:
    explicit Player(Host& host) : _host(host) {}

    // Stores the clock's time during the step, which shows that it stands at the step itself and
    // not at the end of the frame.
    void OnFixedUpdate(float) override { fixedTimes.push_back(_host.Clock().GameSeconds()); }
    void OnUpdate(float deltaSeconds) override {
        ++updates;
        EXPECT_EQ(deltaSeconds, _host.Clock().DeltaTime());
    }
    void OnApplicationPause(bool isPaused) override { pauses.push_back(isPaused); }
    void OnApplicationQuit() override { ++quits; }

    std::vector<double> fixedTimes;
    std::vector<bool> pauses;
    int updates = 0;
    int quits = 0;

private:
    Host& _host;
};

} // namespace

TEST(Host, RunsFixedStepsAtRegularIntervalsAndSlowsDownAfterStalls) {
    Host host;
    host.Clock().fixedTimeStep = 0.02f;
    Player& player = host.Tree().Add("Player").Add<Player>(host);
    host.Advance(0.05);
    host.Advance(0.005);
    // The second frame ends at 0.055, before the next step is due at 0.06, so it adds an update
    // but no fixed step.
    EXPECT_THAT(player.fixedTimes, testing::Pointwise(testing::DoubleNear(1e-6), {0.02, 0.04}));
    EXPECT_EQ(player.updates, 2);
    EXPECT_NEAR(host.Clock().GameSeconds(), 0.055, 1e-6);

    // Only 0.1 of the 5 seconds count as game time, while real time counts in full.
    host.Advance(5);
    EXPECT_NEAR(host.Clock().GameSeconds(), 0.155, 1e-6) << "a stall slows the game down";
    EXPECT_NEAR(host.Clock().RealSeconds(), 5.055, 1e-6);
    host.Clock().isOnline = true;
    host.Advance(0.2);
    EXPECT_NEAR(host.Clock().GameSeconds(), 0.355, 1e-6) << "a shared match doesn't slow down after a short stall";
    host.Advance(9000); // the machine was asleep
    // Even online a frame adds at most 0.3 seconds here: 0.355 + 0.3 = 0.655.
    EXPECT_NEAR(host.Clock().GameSeconds(), 0.655, 1e-6);
}

TEST(Host, KeepsUpdatingWhileHiddenAndQuitsOnlyOnce) {
    Host host;
    Player& player = host.Tree().Add("Player").Add<Player>(host);
    host.Input().CaptureMouse(true);
    host.Advance(0.01);
    host.SetHidden(true);
    host.Advance(0.1);
    EXPECT_FALSE(host.Input().IsMouseCaptured());
    host.SetHidden(false);
    // One update came before hiding and one while hidden.
    EXPECT_EQ(player.updates, 2);
    EXPECT_THAT(player.pauses, testing::ElementsAre(true, false));
    host.Quit();
    host.Quit();
    EXPECT_EQ(player.quits, 1);
}

TEST(Host, CancelsDelayedCallsWhenTheirObjectIsDeactivated) {
    Host host;
    Player& player = host.Tree().Add("Player").Add<Player>(host);
    int calls = 0;
    host.Scheduler().After(player.ActiveLifetime(), 0.05f, [&] { ++calls; });
    host.Scheduler().After(player.ActiveLifetime(), 0.15f, [&] { ++calls; });
    host.Advance(0.1);
    EXPECT_EQ(calls, 1);
    // At 0.1 seconds the second call is still waiting. The next two frames pass its due time of
    // 0.15, so it would run if deactivation hadn't ended the lifetime.
    player.Object().SetActive(false);
    host.Advance(0.1);
    host.Advance(0.1);
    EXPECT_EQ(calls, 1);
}

TEST(DebugLines, LastForOneFrameOrForTheGivenTime) {
    DebugLines lines;
    lines.AddLine({}, {}, {});
    lines.AddLine({}, {}, {}, 0.15f);
    EXPECT_EQ(lines.Lines().size(), 2u);
    // The line without a duration goes at the first advance. The other has 0.05 seconds left and
    // goes at the second.
    lines.Advance(0.1f);
    EXPECT_EQ(lines.Lines().size(), 1u);
    lines.Advance(0.1f);
    EXPECT_TRUE(lines.Lines().empty());
}
