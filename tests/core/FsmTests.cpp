/*
 * Drives a small lamp through a state machine and checks the order of its calls. The manager
 * updates the lamps in the database, the machine picks the state object for a lamp's current
 * state, and that object returns the id of the state to be in next. States append to the log of
 * the lamp they are given, so one list shows entering, updating, leaving and notifications in
 * sequence.
 */
#include "core/fsm/Fsm.h"

#include <gmock/gmock.h>

namespace sample {

enum class ELamp { None, Off, On, Broken };
BOOST_DESCRIBE_ENUM(ELamp, None, Off, On, Broken)

struct Lamp {
    ELamp PreviousState = ELamp::None;
    ELamp CurrentState = ELamp::None;
    bool NeedToReset = false;
    bool isPlugged = true;
    bool IsActive() const { return isPlugged; }

    ELamp next = ELamp::Off;
    std::function<void()> onUpdate;
    std::vector<std::string> log;
};

class LampState final : public core::IFsmState<ELamp, Lamp> {
public:
    explicit LampState(ELamp id) : _id(id) {}
    ELamp Id() const override { return _id; }
    void Enter(Lamp& lamp) override { lamp.log.push_back("enter " + core::EnumName(_id)); }
    void Exit(Lamp& lamp) override { lamp.log.push_back("exit " + core::EnumName(_id)); }
    // The callback runs before next is read, so it can still alter the result of this same update.
    ELamp Update(Lamp& lamp, float) override {
        lamp.log.push_back("update " + core::EnumName(_id));
        if (lamp.onUpdate) {
            lamp.onUpdate();
        }
        return lamp.next;
    }

private:
    ELamp _id;
};

class LampFsm final : public core::Extends<core::AFsm<ELamp, LampState, Lamp>> {
    using Extends::Extends;
};

class LampFsmManager final : public core::Extends<core::AFsmManager<ELamp, LampState, Lamp>> {
    using Extends::Extends;
    ELamp FirstStateId() const override { return ELamp::Off; }
};

} // namespace sample

namespace {

using namespace sample;
using testing::ElementsAre;

struct FsmTest : testing::Test {
    LampState off{ELamp::Off}, on{ELamp::On};
    // The order of these members matters: the machine takes the addresses of the states, the
    // database refers to the entities, and the manager refers to the machine and the database.
    // Members are built from top to bottom and destroyed in reverse.
    LampFsm fsm{core::List<LampState>({&off, &on})};
    core::EntitiesContext entities;
    core::AEntityIdDatabase<Lamp> lamps{entities};
    LampFsmManager manager{fsm, lamps};
    std::shared_ptr<Lamp> lamp = std::make_shared<Lamp>();

    FsmTest() { lamps.Add(core::EntityId{1}, lamp); }

    std::vector<std::string> Update() {
        // Clearing first limits the result to what this one update did.
        lamp->log.clear();
        manager.Update(0.1f);
        return lamp->log;
    }
};

TEST_F(FsmTest, SwitchesWhenAStateReturnsAnother) {
    core::Lifetime lifetime;
    fsm.OnStateChanged().Subscribe(lifetime, [](Lamp& changed) { changed.log.push_back("changed"); });
    EXPECT_THAT(Update(), ElementsAre("enter Off", "update Off"));
    lamp->next = ELamp::On;
    // The new state is entered in the same step but gets its first update in the next one.
    // Subscribers hear of the change after Enter.
    EXPECT_THAT(Update(), ElementsAre("update Off", "exit Off", "enter On", "changed"));
    EXPECT_EQ(lamp->PreviousState, ELamp::Off);
    EXPECT_THAT(Update(), ElementsAre("update On"));
    lamp->next = ELamp::Broken;
    try {
        Update();
        FAIL();
    } catch (const core::KeyNotFoundError& error) {
        EXPECT_STREQ(error.what(), "State Broken is not found.");
    }
}

TEST_F(FsmTest, EntitiesCanBeRemovedDuringTheirUpdate) {
    lamps.Add(core::EntityId{2}, std::make_shared<Lamp>());
    const auto last = std::make_shared<Lamp>();
    lamps.Add(core::EntityId{3}, last);
    // The first lamp removes itself and the one after it while the manager is still going through
    // them. The third must still get its update. The fixture keeps its own pointer to the first
    // lamp, so its log stays readable.
    lamp->onUpdate = [&] {
        lamp->isPlugged = false;
        lamps.Remove(core::EntityId{1});
        lamps.Remove(core::EntityId{2});
    };
    lamp->next = ELamp::On;
    // Although next is On, the lamp that unplugged and removed itself doesn't leave Off.
    EXPECT_THAT(Update(), ElementsAre("enter Off", "update Off"));
    EXPECT_THAT(last->log, ElementsAre("enter Off", "update Off"));
}

TEST_F(FsmTest, ResetTakesTwoUpdates) {
    Update();
    lamp->NeedToReset = true;
    // The first update after the request leaves the state and stops at None; the one after that
    // starts again from the first state.
    EXPECT_THAT(Update(), ElementsAre("exit Off"));
    EXPECT_EQ(lamp->CurrentState, ELamp::None);
    EXPECT_THAT(Update(), ElementsAre("enter Off", "update Off"));
}

TEST_F(FsmTest, InactiveContextsOnlyEnterTheirFirstState) {
    lamp->isPlugged = false;
    lamp->NeedToReset = true;
    EXPECT_THAT(Update(), ElementsAre("enter Off"));
    // The reset request isn't lost while the lamp is unplugged. It waits and takes effect in the
    // first update after plugging in.
    EXPECT_THAT(Update(), ElementsAre());
    lamp->isPlugged = true;
    EXPECT_THAT(Update(), ElementsAre("exit Off"));
}

} // namespace
