#pragma once

#include "platform/scene/Handle.h"
#include "platform/ui/PointerTarget.h"

namespace platform {

/// The last press, for telling the second half of a double press from a press that is meant. Its effect becomes visible
/// with the next frame, and nobody reacts to that within `ReactionSeconds`: until then, another press in the same place
/// is still meant for what the first one has hit. Slow frames only prolong that by the time in which nothing was shown.
class LastPress {
public:
    /// To be called once a frame, before its presses: seconds of the program's own time.
    void BeginFrame(double now) {
        _now = now;
        if (std::exchange(_isNew, false)) {
            _seenSince = now;
        }
    }
    void Set(const PointerTarget& target) {
        _target = target;
        _isNew = _isSet = true;
    }
    void Forget() { _isSet = false; }

    /// Null when it is gone.
    const PointerTarget* Target() const { return _target.Get(); }
    /// Whether a press on that target, in the place of the last one, comes too early to be meant for it.
    bool IsRepeatedOn(const PointerTarget& target) const {
        constexpr double ReactionSeconds = 0.3;
        const bool isEarly = _isSet && (_isNew || _now - _seenSince < ReactionSeconds);
        return isEarly && !target.TakesSecondPress(_target.Get() == &target);
    }

private:
    Handle<const PointerTarget> _target;
    double _now = 0;
    double _seenSince = 0;
    bool _isSet = false;
    bool _isNew = false; // in this frame
};

} // namespace platform
