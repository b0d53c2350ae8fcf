#pragma once

#include "platform/ui/Rectangle.h"

namespace battle {

/// Lets its rectangle fade in or out, with all that is in it.
class Fader final : public platform::Component {
public:
    void FadeTo(float alpha, float seconds, float afterSeconds = 0);
    /// Shows the area in full at once, and fades it in so many seconds.
    void Flash(float seconds, float afterSeconds = 0) {
        Area().alpha = 1;
        FadeTo(0, seconds, afterSeconds);
    }
    void OnUpdate(float deltaSeconds) override;
    /// What nobody sees fade has faded by the next time.
    void OnDisabled() override { OnUpdate(_wait + _secondsLeft); }
    bool IsFading() const { return _secondsLeft > 0; }

private:
    platform::Rectangle& Area() const { return Object().Get<platform::Rectangle>(); }

    float _alpha = 0; // in the end
    float _wait = 0;
    float _secondsLeft = 0;
};

} // namespace battle
