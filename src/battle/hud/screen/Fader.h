#pragma once

#include "platform/ui/Rectangle.h"

namespace battle {

/// Fades its rectangle in or out, including everything inside.
class Fader final : public platform::Component {
public:
    void FadeTo(float alpha, float seconds, float afterSeconds = 0);
    /// Shows the rectangle at once, and fades it out over `seconds`, after a delay of `afterSeconds`.
    void Flash(float seconds, float afterSeconds = 0) {
        Area().alpha = 1;
        FadeTo(0, seconds, afterSeconds);
    }
    void OnUpdate(float deltaSeconds) override;
    /// Completes the fade, so that it doesn't continue when the rectangle is visible again.
    void OnDisabled() override { OnUpdate(_wait + _secondsLeft); }
    bool IsFading() const { return _secondsLeft > 0; }

private:
    platform::Rectangle& Area() const { return Object().Get<platform::Rectangle>(); }

    float _alpha = 0; // at the end of the fade
    float _wait = 0;
    float _secondsLeft = 0;
};

} // namespace battle
