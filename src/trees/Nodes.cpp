/*
 * Takes actions through Start, Update and Stop across frames, and passes the reset of a composite
 * on to its children.
 */
#include "trees/Nodes.h"

namespace trees {

EStatus AAction::OnExecute(float deltaTime) {
    EStatus status = EStatus::Running;
    if (Status() == EStatus::Running) {
        _elapsed += deltaTime;
    } else {
        _elapsed = 0;
        status = Start();
    }
    // Start and the first Update share a frame, with Elapsed still 0.
    if (status == EStatus::Running) {
        status = Update(deltaTime);
    }
    if (status != EStatus::Running) {
        Stop();
    }
    return status;
}

void AAction::OnReset() {
    if (Status() == EStatus::Running) {
        Stop();
    }
}

void AComposite::OnReset() {
    for (const auto& child : _children) {
        child->Reset();
    }
}

} // namespace trees
