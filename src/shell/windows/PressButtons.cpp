/*
 * Turns touches into immediate callbacks. One button runs its action on press and passes touches
 * to an optional mediator. The other tracks whether it is held, and reports that on press and
 * release or, when repeating, from its update.
 */
#include "shell/windows/PressButtons.h"

namespace shell {

using platform::PointerEvent;

void PointerDownButton::OnPointerDown(const PointerEvent& event) {
    Button::OnPointerDown(event);
    // An unusable button neither acts nor forwards the press, but drags and releases still reach
    // the mediator.
    if (!CanBeUsed()) {
        return;
    }
    if (_action) {
        _action();
    }
    if (mediator) {
        mediator->OnPointerDown(*this, event);
    }
}

void PointerDownButton::OnPointerDrag(const PointerEvent& event) {
    if (mediator) {
        mediator->OnDrag(*this, event);
    }
}

void PointerDownButton::OnPointerUp(const PointerEvent& event) {
    Button::OnPointerUp(event);
    if (mediator) {
        mediator->OnPointerUp(*this, event);
    }
}

void PressButton::Subscribe(std::function<void(bool)> onPressed, bool isRepeating) {
    _onPressed = std::move(onPressed);
    _isRepeating = isRepeating;
}

void PressButton::Unsubscribe() {
    _onPressed = {};
    _isHeld = false;
}

void PressButton::OnUpdate(float deltaSeconds) {
    Button::OnUpdate(deltaSeconds);
    // The callback also gets false while the button isn't held, so a repeating listener needs no
    // separate release.
    if (_isRepeating && _onPressed && CanBeUsed()) {
        _onPressed(_isHeld);
    }
}

void PressButton::OnDisabled() {
    Button::OnDisabled();
    // Without this, a repeating button could still report true when it is enabled again.
    _isHeld = false;
}

void PressButton::OnPointerDown(const PointerEvent& event) {
    Button::OnPointerDown(event);
    Press(true);
}

void PressButton::OnPointerUp(const PointerEvent& event) {
    Button::OnPointerUp(event);
    Press(false);
}

/// Runs the callback even if the button is disabled, but then leaves the button's state unchanged.
void PressButton::Press(bool isPressed) {
    if (CanBeUsed()) {
        _isHeld = isPressed;
    }
    if (!_isRepeating && _onPressed) {
        _onPressed(_isHeld);
    }
}

} // namespace shell
