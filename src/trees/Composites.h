#pragma once

#include "trees/Nodes.h"
#include "trees/Parameters.h"

// Nodes that decide which other nodes run.

namespace trees {

/// Runs its children in order until one returns a status other than the expected one, and returns that status. If none
/// does, returns the expected status. Children that return Optional are skipped.
class AOrderedComposite : public core::Extends<AComposite> {
public:
    /// Starts again from the first child in every frame, so that conditions are rechecked and an earlier child can take
    /// over. The later child that was running is then interrupted.
    bool Dynamic = false;

protected:
    explicit AOrderedComposite(EStatus expected) : _expected(expected) {}

private:
    EStatus OnExecute(float deltaTime) final;

    EStatus _expected;
    size_t _current = 0;
};
BOOST_DESCRIBE_STRUCT(AOrderedComposite, (), (Dynamic))

/// Runs its children one after another, until one fails.
class Sequence final : public core::Extends<AOrderedComposite> {
public:
    Sequence() : Extends(EStatus::Success) {}
};
BOOST_DESCRIBE_STRUCT(Sequence, (AOrderedComposite), ())

/// Runs its children one after another, until one doesn't fail.
class Selector final : public core::Extends<AOrderedComposite> {
public:
    Selector() : Extends(EStatus::Failure) {}
};
BOOST_DESCRIBE_STRUCT(Selector, (AOrderedComposite), ())

enum class EParallelEnd { FirstFailure, FirstSuccess, First };
BOOST_DESCRIBE_ENUM(EParallelEnd, FirstFailure, FirstSuccess, First)

/// Runs all children at the same time, each once, until one returns a status that ends the node. If none does, the node
/// ends when all children have ended: successfully if it waited for a failure, otherwise with a failure.
class Parallel final : public core::Extends<AComposite> {
public:
    EParallelEnd Until = EParallelEnd::FirstFailure;

private:
    EStatus OnExecute(float deltaTime) override;
    bool Ends(EStatus result) const;
};
BOOST_DESCRIBE_STRUCT(Parallel, (), (Until))

/// Turns its child's success into failure, and failure into success.
class Invert final : public core::Extends<ADecorator> {
    EStatus OnExecute(float deltaTime) override;
};

/// Runs its child. Whether the child succeeds or fails makes no difference to the parent.
class Optional final : public core::Extends<ADecorator> {
    EStatus OnExecute(float deltaTime) override;
};

enum class ERepeatEnd { Never, Success, Failure };
BOOST_DESCRIBE_ENUM(ERepeatEnd, Never, Success, Failure)

/// Restarts its child in the frame after the child ends, until the child returns the chosen status or an error.
class Repeat final : public core::Extends<ADecorator> {
public:
    ERepeatEnd Until = ERepeatEnd::Never;

private:
    EStatus OnExecute(float deltaTime) override;
};
BOOST_DESCRIBE_STRUCT(Repeat, (), (Until))

/// Starts a timer when the tree reaches this node, and runs its child once the time is up, even if the tree has moved
/// on by then. Starting the timer doesn't change the node's status.
class ExecuteAfter final : public core::Extends<ADecorator, IBackgroundNode> {
public:
    In<float> coolDownTime = 5; // seconds
    // Whether the parent skips this node while the timer runs; otherwise the node fails.
    bool inactiveWhenLimited = true;

    void Advance(float deltaTime) override;
    void Cancel() override { _currentTime = 0; }

private:
    EStatus OnExecute(float deltaTime) override;

    float _currentTime = 0; // seconds left on the timer
};
BOOST_DESCRIBE_STRUCT(ExecuteAfter, (), (coolDownTime, inactiveWhenLimited))

} // namespace trees
