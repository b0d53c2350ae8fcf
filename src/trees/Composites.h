#pragma once

#include "trees/Nodes.h"
#include "trees/Parameters.h"

// The nodes that decide which others run.

namespace trees {

/// Runs its children in their order for as long as they give one answer; any other is its own.
class AInOrder : public core::Extends<AComposite> {
public:
    /// Begins with the first child in every frame, so that conditions are asked again and an earlier child can take
    /// over. The later child that was running is interrupted after that.
    bool Dynamic = false;

protected:
    explicit AInOrder(EStatus expected) : _expected(expected) {}

private:
    EStatus OnExecute(float deltaTime) final;

    EStatus _expected;
    size_t _current = 0;
};
BOOST_DESCRIBE_STRUCT(AInOrder, (), (Dynamic))

/// All children, one after another, until one fails.
class Sequence final : public core::Extends<AInOrder> {
public:
    Sequence() : Extends(EStatus::Success) {}
};
BOOST_DESCRIBE_STRUCT(Sequence, (AInOrder), ())

/// The first child that does not fail.
class Selector final : public core::Extends<AInOrder> {
public:
    Selector() : Extends(EStatus::Failure) {}
};
BOOST_DESCRIBE_STRUCT(Selector, (AInOrder), ())

enum class EParallelEnd { FirstFailure, FirstSuccess, First };
BOOST_DESCRIBE_ENUM(EParallelEnd, FirstFailure, FirstSuccess, First)

/// All children side by side, each once, up to the answer that ends it. Without that answer it ends with the last
/// child, and with the opposite one.
class Parallel final : public core::Extends<AComposite> {
public:
    EParallelEnd Until = EParallelEnd::FirstFailure;

private:
    EStatus OnExecute(float deltaTime) override;
    bool Ends(EStatus answer) const;
};
BOOST_DESCRIBE_STRUCT(Parallel, (), (Until))

/// Success for failure, and failure for success.
class Invert final : public core::Extends<ADecorator> {
    EStatus OnExecute(float deltaTime) override;
};

/// Whether the child succeeds or fails makes no difference.
class Optional final : public core::Extends<ADecorator> {
    EStatus OnExecute(float deltaTime) override;
};

enum class ERepeatEnd { Never, Success, Failure };
BOOST_DESCRIBE_ENUM(ERepeatEnd, Never, Success, Failure)

/// Runs its child again, a frame later, until it gives that answer.
class Repeat final : public core::Extends<ADecorator> {
public:
    ERepeatEnd Until = ERepeatEnd::Never;

private:
    EStatus OnExecute(float deltaTime) override;
};
BOOST_DESCRIBE_STRUCT(Repeat, (), (Until))

/// Runs its child once when a time has passed since the tree came here, wherever the tree is by then. Its own answer is
/// that of the time before.
class ExecuteAfter final : public core::Extends<ADecorator, IBackgroundNode> {
public:
    In<float> coolDownTime = 5;      // seconds
    bool inactiveWhenLimited = true; // skipped while the time runs; otherwise it fails

    void Advance(float deltaTime) override;
    void Cancel() override { _currentTime = 0; }

private:
    EStatus OnExecute(float deltaTime) override;

    float _currentTime = 0; // left
};
BOOST_DESCRIBE_STRUCT(ExecuteAfter, (), (coolDownTime, inactiveWhenLimited))

} // namespace trees
