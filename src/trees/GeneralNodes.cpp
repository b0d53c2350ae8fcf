/*
 * Defines simple rules and timed waits, and registers them together with the composites and
 * decorators. The rules are plain structs that return their result at once, while the waits are
 * actions that draw a duration in Start and compare it with Elapsed in Update. The
 * BOOST_DESCRIBE_STRUCT lines tell the table which parameters a tree file can set.
 */
#include "trees/GeneralNodes.h"

#include "core/random/RandomProvider.h"
#include "trees/Composites.h"
#include "trees/NodeTable.h"

namespace trees {

namespace {

struct ReturnSuccess {
    bool operator()() const { return true; }
};

struct IsTrue {
    In<bool> Value;

    bool operator()() const { return Value; }
};
BOOST_DESCRIBE_STRUCT(IsTrue, (), (Value))

struct IsLess {
    In<float> Value;
    In<float> Than;

    bool operator()() const { return Value < Than; }
};
BOOST_DESCRIBE_STRUCT(IsLess, (), (Value, Than))

struct IsLessWhole {
    In<int32_t> Value;
    In<int32_t> Than;

    bool operator()() const { return Value < Than; }
};
BOOST_DESCRIBE_STRUCT(IsLessWhole, (), (Value, Than))

/// Succeeds with the given probability, from 0 to 1.
struct Chance {
    In<float> Probability = 0.5f;

    bool operator()(core::IBotRandomProvider& random) const { return random.Value() < Probability; }
};
BOOST_DESCRIBE_STRUCT(Chance, (), (Probability))

struct SetFloatRandomComp {
    In<float> value;
    In<float> randomComp; // a random fraction of this is added to value
    Out<float> floatVariable;

    bool operator()(core::IBotRandomProvider& random) const {
        // For example, a value of 2, a randomComp of 4 and a random number of 0.25 give 3.
        floatVariable.Set(value + random.Value() * randomComp);
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(SetFloatRandomComp, (), (value, randomComp, floatVariable))

class AWait : public core::Extends<AAction> {
public:
    // Any status other than Success makes the wait end with Failure.
    EStatus finishStatus = EStatus::Success;

protected:
    explicit AWait(core::IBotRandomProvider& random) : _random(random) {}

    virtual float RandomSeconds(core::IRandomProvider& random) const = 0;

private:
    EStatus Start() override {
        // Drawn once per run, so that the end doesn't move while the node waits, even if the
        // inputs are variables that change.
        _seconds = RandomSeconds(_random);
        return EStatus::Running;
    }
    EStatus Update(float) override {
        // Elapsed is 0 in the first update, so a duration of 0 ends the wait in the frame it
        // starts.
        return Elapsed() < _seconds ? EStatus::Running : ToStatus(finishStatus == EStatus::Success);
    }

    core::IRandomProvider& _random;
    float _seconds = 0;
};
BOOST_DESCRIBE_STRUCT(AWait, (), (finishStatus))

class WaitRandom final : public core::Extends<AWait> {
public:
    explicit WaitRandom(core::IBotRandomProvider& random) : Extends(random) {}

    In<float> waitTimeMin = 0; // seconds
    In<float> waitTimeMax = 1;

private:
    float RandomSeconds(core::IRandomProvider& random) const override { return random.Next(waitTimeMin, waitTimeMax); }
};
// Naming AWait as the base makes its finishStatus a parameter of this node too.
BOOST_DESCRIBE_STRUCT(WaitRandom, (AWait), (waitTimeMin, waitTimeMax))

class WaitRandomComp final : public core::Extends<AWait> {
public:
    explicit WaitRandomComp(core::IBotRandomProvider& random) : Extends(random) {}

    In<float> waitTime = 1;   // seconds
    In<float> randomComp = 0; // seconds; a random fraction of this is added to waitTime

private:
    float RandomSeconds(core::IRandomProvider& random) const override { return waitTime + random.Value() * randomComp; }
};
BOOST_DESCRIBE_STRUCT(WaitRandomComp, (AWait), (waitTime, randomComp))

} // namespace

void AddGeneralNodes(NodeTable& nodes) {
    // The class names become the node names in tree files, so renaming a class breaks the files
    // that use it.
    nodes.Add<Sequence, Selector, Parallel, Invert, Optional, Repeat, ExecuteAfter>();
    nodes.Add<ReturnSuccess, IsTrue, IsLess, IsLessWhole, Chance, SetFloatRandomComp, WaitRandom, WaitRandomComp>();
}

} // namespace trees
