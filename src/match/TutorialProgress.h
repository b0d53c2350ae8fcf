#pragma once

namespace match {

/// The progress of a tutorial match, for debug commands.
class ITutorialProgress {
public:
    virtual ~ITutorialProgress() = default;
    /// Completes the current step in the next update.
    virtual void CompleteStep() = 0;
    /// Marks the tutorial as completed and notifies listeners that it has ended. The current step stays active.
    virtual void ForceCompleteTutor() = 0;
};

} // namespace match
