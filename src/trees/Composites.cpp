/*
 * Decides at each execution which children run, based on the status that each node kept from its
 * last one. Execute stores the new status only after OnExecute returns, so a node's own Status()
 * in here is still the previous one and tells a continued run from a new one. Children that are
 * left while running must be reset, so that their actions are stopped.
 */
#include "trees/Composites.h"

namespace trees {

/// Whether the parent ignores a child with this status.
static bool IsSkipped(EStatus status) {
    return status == EStatus::Optional || status == EStatus::Resting;
}

EStatus AOrderedComposite::OnExecute(float deltaTime) {
    const size_t running = Status() == EStatus::Running ? _current : 0;
    EStatus status = _expected;
    _current = Dynamic ? 0 : running;
    for (; _current < Children().size(); ++_current) {
        const EStatus result = Children()[_current]->Execute(deltaTime);
        if (result != _expected && !IsSkipped(result)) {
            status = result;
            break;
        }
    }
    // A dynamic composite starts over at 0, so an earlier child can end the loop: if child 2 was
    // running and child 0 now returns Running, child 2 is interrupted.
    if (_current < running) {
        Children()[running]->Reset();
    }
    return status;
}

EStatus Parallel::OnExecute(float deltaTime) {
    if (Status() != EStatus::Running) {
        OnReset();
    }
    bool isRunning = false;
    for (const auto& child : Children()) {
        // Children that have ended keep their status and are passed over, so each runs only once
        // until the next reset.
        if (child->Status() != EStatus::Running && child->Status() != EStatus::Resting) {
            continue;
        }
        const EStatus result = child->Execute(deltaTime);
        if (Ends(result)) {
            OnReset();
            return result;
        }
        isRunning |= result == EStatus::Running;
    }
    return isRunning ? EStatus::Running : ToStatus(Until == EParallelEnd::FirstFailure);
}

bool Parallel::Ends(EStatus result) const {
    const bool isFailure = result == EStatus::Failure || result == EStatus::Error;
    return (isFailure && Until != EParallelEnd::FirstSuccess) ||
           (result == EStatus::Success && Until != EParallelEnd::FirstFailure);
}

EStatus Invert::OnExecute(float deltaTime) {
    const EStatus result = Child().Execute(deltaTime);
    return result == EStatus::Success ? EStatus::Failure : result == EStatus::Failure ? EStatus::Success : result;
}

EStatus Optional::OnExecute(float deltaTime) {
    return Child().Execute(deltaTime) == EStatus::Running ? EStatus::Running : EStatus::Optional;
}

EStatus Repeat::OnExecute(float deltaTime) {
    if (Child().Status() != EStatus::Running) {
        Child().Reset();
    }
    const EStatus result = Child().Execute(deltaTime);
    const bool isEnd = (result == EStatus::Success && Until == ERepeatEnd::Success) ||
                       (result == EStatus::Failure && Until == ERepeatEnd::Failure) || result == EStatus::Error;
    return isEnd ? result : EStatus::Running;
}

EStatus ExecuteAfter::OnExecute(float deltaTime) {
    if (_currentTime > 0) {
        return inactiveWhenLimited ? EStatus::Optional : EStatus::Failure;
    }
    _currentTime = coolDownTime;
    // Advance ignores a timer that isn't positive, so without a delay the child must run here.
    if (_currentTime <= 0) {
        Child().Execute(deltaTime);
    }
    // This is still the previous status: Resting after a reset, which AOrderedComposite skips.
    return Status();
}

void ExecuteAfter::Advance(float deltaTime) {
    if (_currentTime > 0) {
        _currentTime -= deltaTime;
        if (_currentTime <= 0) {
            Child().Execute(deltaTime);
        }
    }
}

} // namespace trees
