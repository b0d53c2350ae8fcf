#pragma once

namespace match {

/// A match that teaches, step by step, as far as testers lead through it.
class ITutorialProgress {
public:
    virtual ~ITutorialProgress() = default;
    /// The current one, with the next update.
    virtual void CompleteStep() = 0;
    /// Tells everybody that the lesson is over, and never teaches this player again.
    virtual void ForceCompleteTutor() = 0;
};

} // namespace match
