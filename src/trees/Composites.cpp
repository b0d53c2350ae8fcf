#include "trees/Composites.h"

namespace trees {

/// Whether the parent ignores a child with this status.
static bool IsSkipped(EStatus status) {
    return status == EStatus::Optional || status == EStatus::Resting;
}

EStatus AInOrder::OnExecute(float deltaTime) {
    const size_t running = Status() == EStatus::Running ? _current : 0;
    EStatus status = _expected;
    _current = Dynamic ? 0 : running;
    for (; _current < Children().size(); ++_current) {
        const EStatus answer = Children()[_current]->Execute(deltaTime);
        if (answer != _expected && !IsSkipped(answer)) {
            status = answer;
            break;
        }
    }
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
        if (child->Status() != EStatus::Running && child->Status() != EStatus::Resting) {
            continue;
        }
        const EStatus answer = child->Execute(deltaTime);
        if (Ends(answer)) {
            OnReset();
            return answer;
        }
        isRunning |= answer == EStatus::Running;
    }
    return isRunning ? EStatus::Running : ToStatus(Until == EParallelEnd::FirstFailure);
}

bool Parallel::Ends(EStatus answer) const {
    const bool isFailure = answer == EStatus::Failure || answer == EStatus::Error;
    return (isFailure && Until != EParallelEnd::FirstSuccess) ||
           (answer == EStatus::Success && Until != EParallelEnd::FirstFailure);
}

EStatus Invert::OnExecute(float deltaTime) {
    const EStatus answer = Child().Execute(deltaTime);
    return answer == EStatus::Success ? EStatus::Failure : answer == EStatus::Failure ? EStatus::Success : answer;
}

EStatus Optional::OnExecute(float deltaTime) {
    return Child().Execute(deltaTime) == EStatus::Running ? EStatus::Running : EStatus::Optional;
}

EStatus Repeat::OnExecute(float deltaTime) {
    if (Child().Status() != EStatus::Running) {
        Child().Reset();
    }
    const EStatus answer = Child().Execute(deltaTime);
    const bool isEnd = (answer == EStatus::Success && Until == ERepeatEnd::Success) ||
                       (answer == EStatus::Failure && Until == ERepeatEnd::Failure) || answer == EStatus::Error;
    return isEnd ? answer : EStatus::Running;
}

EStatus ExecuteAfter::OnExecute(float deltaTime) {
    if (_currentTime > 0) {
        return inactiveWhenLimited ? EStatus::Optional : EStatus::Failure;
    }
    _currentTime = coolDownTime;
    if (_currentTime <= 0) {
        Child().Execute(deltaTime);
    }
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
