/*
 * Tests the signal bus, the handlers that connect listeners to it, and plain events. Most tests
 * fire once while a subscriber changes the list of subscribers, then compare who was called. The
 * two differ on one point: the bus still calls subscribers added during a pass, while an event
 * leaves them for the next call.
 */
#include "core/Errors.h"
#include "core/runtime/Event.h"
#include "core/signals/SignalHandler.h"

#include <gmock/gmock.h>

namespace sample {

class IAlarmBus : public core::Implements<core::ISignalBus> {};
class IAlarmBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

struct FireSignal {
    using Subscriber = IAlarmBusSubscriber;
    int floor = 0;
};
struct ChemicalFireSignal : FireSignal {};
struct FloodSignal {};
// Left out of the bus's declarations below, so that firing it must fail.
struct StrangeSignal {};

class AlarmSignalBus final : public core::Extends<core::BaseSignalBus<IAlarmBus, IAlarmBusSubscriber>> {
public:
    // Only signals declared here can be fired, so a new signal type has to be added to this list.
    AlarmSignalBus() { DeclareSignal<FireSignal, FloodSignal>(); }
};

class IFireListener {
public:
    virtual ~IFireListener() = default;
    virtual void OnFire(const FireSignal& signal) = 0;
};
using FireSignalHandler = core::SignalHandler<FireSignal, &IFireListener::OnFire>;

} // namespace sample

namespace {

using namespace sample;
using testing::ElementsAre;

/// Logs each call. OnFire() then runs an action, if one is set.
class Guard : public IFireListener {
public:
    Guard(std::string name, std::vector<std::string>& log) : _name(std::move(name)), _log(log) {}

    void OnFire(const FireSignal&) override {
        _log.push_back(_name);
        if (const auto action = then) { // a copy, because the action may replace itself
            action();
        }
    }
    void OnAnything() { _log.push_back(_name + "!"); }

    // Makes a new callback each time. Unsubscribing with it works only because callbacks are
    // matched by object and method.
    core::MethodCallback<&IFireListener::OnFire> Callback() { return core::Method<&IFireListener::OnFire>(this); }

    std::function<void()> then;

private:
    std::string _name;
    std::vector<std::string>& _log;
};

struct SignalBusTest : testing::Test {
    // Comes before the guards, which keep a reference to it.
    std::vector<std::string> log;
    AlarmSignalBus bus;
    Guard a{"a", log}, b{"b", log}, c{"c", log};

    // Clears the log first and returns a copy. Nested signals must go through the bus directly, or
    // they would wipe the entries of the outer pass.
    std::vector<std::string> Fire() {
        log.clear();
        bus.Fire(FireSignal{});
        return log;
    }
    void SubscribeAll() {
        for (Guard* guard : {&a, &b, &c}) {
            bus.Subscribe<FireSignal>(guard->Callback());
        }
    }
};

TEST_F(SignalBusTest, SkipsSubscribersRemovedDuringThePass) {
    SubscribeAll();
    EXPECT_THAT(Fire(), ElementsAre("a", "b", "c"));
    // The guard c comes later in the same pass and must not be called once it has been removed.
    b.then = [&] { bus.Unsubscribe<FireSignal>(c.Callback()); };
    EXPECT_THAT(Fire(), ElementsAre("a", "b"));
}

TEST_F(SignalBusTest, CallsAllOthersWhenASubscriberRemovesItself) {
    SubscribeAll();
    a.then = [&] { bus.Unsubscribe<FireSignal>(a.Callback()); };
    EXPECT_THAT(Fire(), ElementsAre("a", "b", "c"));
    EXPECT_THAT(Fire(), ElementsAre("b", "c"));
}

TEST_F(SignalBusTest, CallsSubscribersAddedDuringThePassLast) {
    bus.Subscribe<FireSignal>(a.Callback());
    bus.Subscribe<FireSignal>(b.Callback());
    a.then = [&] {
        // Destroys the stored function while its copy in OnFire is running.
        a.then = nullptr;
        bus.Subscribe<FireSignal>(c.Callback());
    };
    EXPECT_THAT(Fire(), ElementsAre("a", "b", "c"));
}

TEST_F(SignalBusTest, SupportsNestedSignalsAndExceptions) {
    SubscribeAll();
    // While a and b are logged, b removes a and fires again. The inner pass starts with b, which
    // now throws, so c isn't reached there. The error ends only the inner pass, and the outer one
    // goes on to c: a, b, b, c.
    b.then = [&] {
        b.then = [] { throw core::InvalidOperationError("no"); };
        bus.Unsubscribe<FireSignal>(a.Callback());
        EXPECT_THROW(bus.Fire(FireSignal{}), core::InvalidOperationError);
        b.then = nullptr;
    };
    EXPECT_THAT(Fire(), ElementsAre("a", "b", "b", "c"));
    EXPECT_THAT(Fire(), ElementsAre("b", "c"));
}

TEST_F(SignalBusTest, DuplicateSubscriptionsAndUndeclaredSignalsThrow) {
    bus.Subscribe<FireSignal>(a.Callback());
    bus.Subscribe<FloodSignal>(core::Method<&Guard::OnAnything>(&a));
    EXPECT_THROW(bus.Subscribe<FireSignal>(a.Callback()), core::InvalidOperationError);
    // The rejected duplicate leaves the first subscription in place, and a is called once.
    EXPECT_THAT(Fire(), ElementsAre("a"));
    try {
        bus.Unsubscribe<FireSignal>(b.Callback());
        FAIL();
    } catch (const core::InvalidOperationError& error) {
        EXPECT_STREQ(error.what(), "Called unsubscribe for signal 'sample.FireSignal' but could not find corresponding "
                                   "subscribe. If this is intentional, call TryUnsubscribe instead.");
    }
    try {
        bus.Fire<StrangeSignal>();
        FAIL();
    } catch (const core::InvalidOperationError& error) {
        EXPECT_STREQ(error.what(), "Fired undeclared signal 'sample.StrangeSignal'!");
    }
    bus.Unsubscribe<FloodSignal>(core::Method<&Guard::OnAnything>(&a));
    // A declared signal without subscribers may be fired and does nothing.
    bus.Fire<FloodSignal>();
    EXPECT_THAT(log, ElementsAre("a"));
}

TEST_F(SignalBusTest, AcceptsDerivedObjectsAsBaseClassSignals) {
    int floor = 0;
    core::Lifetime lifetime;
    bus.Subscribe<FireSignal>(lifetime, [&](const FireSignal& signal) { floor = signal.floor; });
    ChemicalFireSignal fire;
    fire.floor = 7;
    // The type is named explicitly because the derived signal was never declared. Without it, the
    // bus would look for ChemicalFireSignal.
    bus.Fire<FireSignal>(fire);
    EXPECT_EQ(floor, 7);
}

TEST_F(SignalBusTest, RejectsSignalsAndSubscribersOnceDisposedEvenWhileFiring) {
    SubscribeAll();
    // Disposal takes effect at once: b and c are skipped in the running pass, and later calls
    // throw.
    a.then = [&] { bus.LateDispose(); };
    EXPECT_THAT(Fire(), ElementsAre("a"));
    EXPECT_THROW(bus.Fire(FireSignal{}), core::InvalidOperationError);
    EXPECT_THROW(bus.Subscribe<FireSignal>(a.Callback()), core::InvalidOperationError);
}

TEST_F(SignalBusTest, HandlersCallEveryListenerUntilDisposed) {
    // Listeners are called in the order of the list, here b before a.
    FireSignalHandler handler(bus, core::List<IFireListener>({&b, &a}));
    EXPECT_THAT(Fire(), ElementsAre("b", "a"));
    handler.Dispose();
    // A second Dispose must have no effect.
    handler.Dispose();
    EXPECT_THAT(Fire(), ElementsAre());
}

TEST(Events, SkipSubscribersAddedOrRemovedDuringTheCall) {
    core::Event<int> event;
    core::Lifetime present, leaving, late;
    std::vector<int> calls;
    event.Subscribe(present, [&](int value) {
        // During the first call one subscriber leaves and another joins, and neither is called. In
        // the second call only the late one is left, which logs -1.
        calls.push_back(value);
        leaving.End();
        event.Subscribe(late, [&] { calls.push_back(-1); });
    });
    event.Subscribe(leaving, [&] { calls.push_back(-2); });
    event(1);
    EXPECT_THAT(calls, ElementsAre(1));
    present.End();
    event(2);
    EXPECT_THAT(calls, ElementsAre(1, -1));
}

TEST(Events, CanBeDestroyedBeforeOrAfterTheirSubscribers) {
    core::Lifetime longer;
    std::vector<int> calls;
    {
        core::Event<> event;
        {
            core::Lifetime shorter;
            event.Subscribe(shorter, [&] { calls.push_back(1); });
        }
        event.Subscribe(longer, [&] { calls.push_back(2); });
        event();
    }
    // The event is already gone, so ending the lifetime must not reach back into it.
    longer.End();
    EXPECT_THAT(calls, ElementsAre(2));
}

TEST(Events, CanBeDestroyedByTheirOwnCallback) {
    core::Lifetime lifetime;
    auto event = std::make_unique<core::Event<>>();
    std::string after;
    // The long text lives on the heap and belongs to the callback. Reading it after the event is
    // destroyed works only if the callback is kept alive until it returns.
    event->Subscribe(lifetime, [&, text = std::string("a text that is too long to be kept inside the string")] {
        event.reset();
        after = text;
    });
    // Must be skipped, because the first callback has destroyed the event.
    event->Subscribe(lifetime, [&] { after += " and never this"; });
    (*event)();
    EXPECT_EQ(after, "a text that is too long to be kept inside the string");
}

} // namespace
