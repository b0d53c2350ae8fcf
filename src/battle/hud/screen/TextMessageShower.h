#pragma once

#include "platform/ui/Rectangle.h"

#include <algorithm>

namespace battle {

/// Shows a message for a while, and then fades it out, quickly at first.
class TextMessageShower {
public:
    explicit TextMessageShower(platform::Rectangle& message) : _message(message) { _message.alpha = 0; }

    void Start(float showSeconds, float fadeSeconds) {
        _showSeconds = showSeconds;
        _fadeSeconds = _fadeSecondsLeft = fadeSeconds;
        _message.alpha = 1;
    }
    void Update(float deltaSeconds) {
        const float shown = std::min(_showSeconds, deltaSeconds);
        _showSeconds -= shown;
        _fadeSecondsLeft = std::max(_fadeSecondsLeft - (deltaSeconds - shown), 0.0f);
        const float part = _fadeSeconds > 0 ? _fadeSecondsLeft / _fadeSeconds : 0;
        _message.alpha = _showSeconds > 0 ? 1 : part * part;
    }

private:
    platform::Rectangle& _message;
    float _showSeconds = 0; // until the message begins to fade
    float _fadeSeconds = 0;
    float _fadeSecondsLeft = 0;
};

} // namespace battle
