#pragma once

#include "core/container/Implements.h"

#include <boost/describe.hpp>

#include <memory>
#include <vector>

// The building blocks of behaviour trees. Nodes are created when a tree is loaded; running them allocates nothing.

namespace trees {

enum class EStatus {
    Failure,
    Success,
    Running,
    Resting, // not run since the tree last restarted
    Error,
    Optional // the parent ignores this node
};
BOOST_DESCRIBE_ENUM(EStatus, Failure, Success, Running, Resting, Error, Optional)

inline EStatus ToStatus(bool isSuccess) {
    return isSuccess ? EStatus::Success : EStatus::Failure;
}

class ANode {
public:
    virtual ~ANode() = default;

    EStatus Execute(float deltaTime) { return _status = OnExecute(deltaTime); }
    /// Sets the status to Resting, and interrupts the node if it is running.
    void Reset() {
        OnReset();
        _status = EStatus::Resting;
    }
    /// The result of the last execution.
    EStatus Status() const { return _status; }

protected:
    virtual EStatus OnExecute(float deltaTime) = 0;
    virtual void OnReset() {}

private:
    EStatus _status = EStatus::Resting;
};

/// A node that takes time. Each run starts once, updates in every frame including the first, and ends when Start or
/// Update returns something other than Running, or when it is interrupted.
class AAction : public core::Extends<ANode> {
protected:
    virtual EStatus Start() { return EStatus::Running; }
    virtual EStatus Update(float deltaTime) = 0;
    /// Called after every run, even if it failed or was interrupted.
    virtual void Stop() {}

    /// Seconds since the start of this run.
    float Elapsed() const { return _elapsed; }

private:
    EStatus OnExecute(float deltaTime) final;
    void OnReset() final;

    float _elapsed = 0;
};

/// A node that also runs while the tree is busy with other nodes.
class IBackgroundNode {
public:
    virtual ~IBackgroundNode() = default;
    /// Called once per frame, before the tree is updated.
    virtual void Advance(float deltaTime) = 0;
    /// Called when the tree stops.
    virtual void Cancel() = 0;
};

class AComposite : public core::Extends<ANode> {
public:
    void Add(std::unique_ptr<ANode> child) { _children.push_back(std::move(child)); }

protected:
    const std::vector<std::unique_ptr<ANode>>& Children() const { return _children; }
    void OnReset() override;

private:
    std::vector<std::unique_ptr<ANode>> _children;
};

/// A composite with exactly one child.
class ADecorator : public core::Extends<AComposite> {
protected:
    ANode& Child() const { return *Children().front(); }
};

} // namespace trees
