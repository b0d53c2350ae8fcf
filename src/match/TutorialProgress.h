#pragma once

namespace match {

/// The progress of a tutorial match, for debug commands.
class ITutorialProgress {
public:
    virtual ~ITutorialProgress() = default;
    /// Completes the current step in the next update.
    virtual void CompleteStep() = 0;
    /// Ends the tutorial for everybody, and never shows it to this player again.
    virtual void ForceCompleteTutor() = 0;
};

} // namespace match
