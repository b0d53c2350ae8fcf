#pragma once

#include "platform/scene/Handle.h"
#include "platform/ui/PointerTarget.h"

namespace platform {

/// The last press. It helps to distinguish the second half of a double press from a separate press. A press takes
/// visible effect in the next frame, and players can't react to that within `ReactionSeconds`. Until then, another
/// press in the same place is still meant for the first target. The time is counted from the frame that shows the
/// effect, so slow frames don't shorten it.
class LastPress {
public:
    static constexpr double ReactionSeconds = 0.3;
    static constexpr double DoubleClickSeconds = 0.5; // the longest pause that desktops accept within a double click

    /// `otherTargetSeconds` is how long another target that has appeared in the same place ignores presses.
    explicit LastPress(double otherTargetSeconds) : _otherTargetSeconds(otherTargetSeconds) {}

    /// Must be called once per frame, before its presses are handled. `now` is in seconds since the start of the
    /// program, including pauses.
    void BeginFrame(double now) {
        _lastFrame = std::exchange(_now, now);
        if (std::exchange(_isNew, false)) {
            _seenSince = now;
        }
    }
    void Set(const PointerTarget& target) {
        _target = target;
        _isNew = _isSet = true;
    }
    void Forget() { _isSet = false; }

    /// Returns the target of the last press; null if it no longer exists.
    const PointerTarget* Target() const { return _target.Get(); }
    /// Whether a press on this target, in the same place as the last press, comes too early to be meant for it.
    bool IsRepeatedOn(const PointerTarget& target) const {
        const bool isSameTarget = _target.Get() == &target;
        const double seconds = target.SpendsMoney() ? DoubleClickSeconds
                               : isSameTarget       ? ReactionSeconds
                                                    : _otherTargetSeconds;
        // The press may have come at any time since the last frame, which is long ago if the game has stuttered.
        const bool isEarly = _isSet && (_isNew || _lastFrame - _seenSince < seconds);
        return isEarly && !target.TakesSecondPress(isSameTarget);
    }

private:
    double _otherTargetSeconds;
    Handle<const PointerTarget> _target;
    double _now = 0;
    double _lastFrame = 0;
    double _seenSince = 0;
    bool _isSet = false;
    bool _isNew = false; // the last press was in this frame
};

} // namespace platform
