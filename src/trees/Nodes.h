#pragma once

#include "core/container/Implements.h"

#include <boost/describe.hpp>

#include <memory>
#include <vector>

// What a tree is made of. Nodes are made when the tree is loaded; running them allocates nothing.

namespace trees {

enum class EStatus {
    Failure,
    Success,
    Running,
    Resting, // not run since the tree began anew
    Error,
    Optional // the parent goes on as if the node weren't there
};
BOOST_DESCRIBE_ENUM(EStatus, Failure, Success, Running, Resting, Error, Optional)

inline EStatus ToStatus(bool isSuccess) {
    return isSuccess ? EStatus::Success : EStatus::Failure;
}

class ANode {
public:
    virtual ~ANode() = default;

    EStatus Execute(float deltaTime) { return _status = OnExecute(deltaTime); }
    /// Interrupts what runs.
    void Reset() {
        OnReset();
        _status = EStatus::Resting;
    }
    /// The last answer.
    EStatus Status() const { return _status; }

protected:
    virtual EStatus OnExecute(float deltaTime) = 0;
    virtual void OnReset() {}

private:
    EStatus _status = EStatus::Resting;
};

/// Something that takes time. Each run starts once, is updated in every frame from the first on, and ends with the
/// first answer other than Running or with an interruption.
class AAction : public core::Extends<ANode> {
protected:
    virtual EStatus Start() { return EStatus::Running; }
    virtual EStatus Update(float deltaTime) = 0;
    /// Called after every run, however it ended.
    virtual void Stop() {}

    /// Seconds since the start of this run.
    float Elapsed() const { return _elapsed; }

private:
    EStatus OnExecute(float deltaTime) final;
    void OnReset() final;

    float _elapsed = 0;
};

/// A node whose time goes on while the tree is elsewhere.
class IBackgroundNode {
public:
    virtual ~IBackgroundNode() = default;
    /// Called once a frame, before the tree.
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
