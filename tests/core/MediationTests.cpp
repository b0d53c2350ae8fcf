/*
 * Checks which listeners an engine event mediator calls, in what order, and how pausing, blocking
 * and disposal change that. Listeners append words to the shared list `calls`, which the tests
 * empty as they read it. The Frames fixture puts the mediator in a child container and drives each
 * frame by hand. Two further tests cover listeners that join or leave during a pass, and the order
 * of initialization.
 */
#include "core/Errors.h"
#include "core/container/Container.h"
#include "core/mediation/DynamicEvents.h"
#include "core/mediation/EngineEvents.h"
#include "core/mediation/InitializeMediator.h"
#include "core/text/Format.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

std::vector<std::string> calls;

// Empties the list as it returns it, so an expectation sees only the calls made since the previous
// one.
std::vector<std::string> TakeCalls() {
    return std::exchange(calls, {});
}

class Everything
    : public core::Implements<core::IEarlyUpdatable, core::IUpdatable, core::ILateUpdatable, core::IFixedUpdatable,
                              core::IApplicationPauseListener, core::IApplicationQuitListener> {
public:
    void EarlyUpdate(float) override { calls.push_back("early"); }
    void Update(float) override { calls.push_back("update"); }
    void LateUpdate(float) override { calls.push_back("late"); }
    void FixedUpdate(float) override { calls.push_back("fixed"); }
    void OnApplicationPause(bool isPaused, float seconds) override {
        calls.push_back(core::Format("pause {0} {1}", isPaused, seconds));
    }
    void OnApplicationQuit() override { calls.push_back("quit"); }
};

class Always : public core::Implements<core::IAlwaysUpdatable, core::IAlwaysApplicationPauseListener> {
public:
    explicit Always(std::string name) : _name(std::move(name)) {}
    void Update(float) override { calls.push_back(_name); }
    void OnApplicationPause(bool, float) override { calls.push_back(_name + " pause"); }

private:
    std::string _name;
};

struct Blocker : core::Implements<core::IEngineEventBlocker> {
    bool isBlocked = false;
    bool IsEngineEventsBlocked() const override { return isBlocked; }
};

struct Physics : core::Implements<core::IFixedStepSource> {
    core::Event<float> onFixedUpdate;
    core::Event<float>& OnFixedUpdate() override { return onFixedUpdate; }
};

/// A match's container, with the program's container as its parent.
struct Frames : testing::Test {
    core::HostClock clock;
    Blocker blocker;
    Physics physics;
    // One instance is bound in each container, so the logged name shows which container the
    // listener came from.
    Always parents{"parent's"}, own{"own"};
    // The containers come after the objects bound into them because members are destroyed in
    // reverse order: first match, then its parent, then the bound objects.
    core::Container project;
    core::Container match{&project};
    core::IEngineEventMediator* mediator = nullptr;

    Frames() {
        calls.clear();
        // Paused time from before the mediator exists must not be reported later: a test below
        // expects a pause of 3 seconds, not 1003.
        clock.AdvancePaused(1000);
        project.BindInstance(clock);
        project.BindInstance(blocker);
        project.BindInstance(parents);
        match.BindInstance(physics);
        match.Bind<core::EngineEventMediator>().Eager();
        match.Bind<Everything>();
        match.BindInstance(own);
        match.Build();
        mediator = &match.Get<core::IEngineEventMediator>();
    }

    // Keeps the engine's order within a frame: physics steps, then Update, then LateUpdate.
    void Frame() {
        physics.onFixedUpdate(0.02f);
        mediator->Update(0.1f);
        mediator->LateUpdate();
    }
};

TEST_F(Frames, CallListenersPhaseByPhase) {
    Frame();
    EXPECT_THAT(TakeCalls(), ElementsAre("fixed", "early", "update", "parent's", "own", "late"));
}

TEST_F(Frames, UpdateOnlyAlwaysUpdatablesWhilePaused) {
    clock.isPaused = true; // takes effect in the next frame
    mediator->Update(0.1f);
    EXPECT_THAT(TakeCalls(), ElementsAre("early", "update", "parent's", "own"));
    // Advance starts the next frame, which takes over the pause flag. Clearing the flag afterwards
    // therefore leaves this frame paused, and only the always-updatables are called.
    clock.Advance(0.1);
    clock.isPaused = false;
    mediator->Update(0.1f);
    mediator->LateUpdate();
    EXPECT_THAT(TakeCalls(), ElementsAre("parent's", "own"));
}

TEST_F(Frames, DeliverPauseAndQuitEventsEvenWhileUpdatesAreBlocked) {
    blocker.isBlocked = true;
    Frame();
    // Unlike a pause, blocking silences the always-updatables and the physics steps too.
    EXPECT_THAT(TakeCalls(), ElementsAre());
    clock.AdvancePaused(3);
    // As if the match had begun while the window was hidden: the pause ends, but its beginning was never reported.
    mediator->OnApplicationPause(false);
    EXPECT_EQ(TakeCalls().front(), "pause False 3");
    // Running time doesn't count as a pause, and the 3 seconds already reported aren't added
    // again: the next pause lasts 12.5 seconds.
    clock.Advance(40);
    mediator->OnApplicationPause(true);
    clock.AdvancePaused(12.5);
    mediator->OnApplicationPause(false);
    mediator->OnApplicationQuit();
    EXPECT_THAT(TakeCalls(), ElementsAre("pause True 0", "parent's pause", "own pause", "pause False 12.5",
                                         "parent's pause", "own pause", "quit"));
}

TEST_F(Frames, CallOnlyTheParentsListenersOnceTheMatchIsDisposed) {
    // The pointer to the mediator is still used below, so disposing the container must leave the
    // mediator callable.
    match.Dispose();
    Frame();
    mediator->OnApplicationPause(true);
    mediator->OnApplicationQuit();
    // Nothing is logged for quitting, because the only quit listener was bound in the disposed
    // container.
    EXPECT_THAT(TakeCalls(), ElementsAre("parent's", "parent's pause"));
}

// Returns false from Update when its visits are used up, which takes it out of the mediator. With
// one visit, the count drops to 0 in the first call, so that call is also the last.
class Guest : public core::IDynamicUpdatable {
public:
    Guest(std::string name, int visits = 99) : _name(std::move(name)), _visits(visits) {}
    bool Update(float) override {
        calls.push_back(_name);
        if (then) {
            then();
        }
        return --_visits > 0;
    }
    std::function<void()> then;

private:
    std::string _name;
    int _visits;
};

TEST(DynamicEvents, ListenersCanJoinAndLeaveDuringAPass) {
    calls.clear();
    core::EngineEventDynamicMediator mediator;
    Guest leaves("leaves", 1), host("host"), removed("removed"), stays("stays"), late("late");
    for (Guest* guest : {&leaves, &host, &removed, &stays}) {
        mediator.Add(*guest);
    }
    bool isFirst = true;
    host.then = [&] {
        // Acts in the first pass only, since removing a listener that is no longer registered
        // throws.
        if (std::exchange(isFirst, false)) {
            mediator.Remove(removed);
            mediator.Add(late);
        }
    };
    mediator.Update(0);
    // The removed guest came after the host and is skipped in the same pass, while the late one is
    // still called at its end.
    EXPECT_THAT(TakeCalls(), ElementsAre("leaves", "host", "stays", "late"));
    mediator.Update(0);
    EXPECT_THAT(TakeCalls(), ElementsAre("host", "stays", "late"));
    EXPECT_THROW(mediator.Add(late), core::InvalidOperationError);
    // This guest took itself out by returning false, so there is nothing left to remove.
    EXPECT_THROW(mediator.Remove(leaves), core::InvalidOperationError);
}

class Starter : public core::IInitializable, public core::IInitializablePriority {
public:
    Starter(std::string name, core::EInitializePriority priority = {}) : _name(std::move(name)), _priority(priority) {}
    void Initialize() override { calls.push_back(_name); }
    core::EInitializePriority InitializePriority() const override { return _priority; }

private:
    std::string _name;
    core::EInitializePriority _priority;
};

TEST(InitializeMediator, CallsObjectsWithoutAPriorityBetweenMediumAndLow) {
    calls.clear();
    using enum core::EInitializePriority;
    Starter a("a", Low), b("b", High), c("c", Medium), d("d");
    // The list decides whether a priority counts: d has one as well, but is passed in the list
    // without priorities and so runs after c and before a.
    core::InitializeMediator mediator(core::LocalList<core::IInitializable>({&d}),
                                      core::LocalList<core::IInitializablePriority>({&a, &b, &c}));
    mediator.InitializeContainer();
    EXPECT_THAT(TakeCalls(), ElementsAre("b", "c", "d", "a"));
}

} // namespace
