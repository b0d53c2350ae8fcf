#pragma once

#include "platform/ui/Control.h"

#include <functional>

// Buttons of the touch controls: they answer when they are pressed, not when they are let go. Neither keys nor the
// sounds of windows know them.

namespace shell {

/// Hands what a finger does on one button on to others that lie in its way.
class IPassThroughMediator {
public:
    virtual ~IPassThroughMediator() = default;
    virtual void OnPointerDown(platform::Control& touched, const platform::PointerEvent& event) = 0;
    virtual void OnDrag(platform::Control& touched, const platform::PointerEvent& event) = 0;
    virtual void OnPointerUp(platform::Control& touched, const platform::PointerEvent& event) = 0;
};

class PointerDownButton final : public platform::Button {
public:
    void Subscribe(std::function<void()> action) { _action = std::move(action); }
    void Unsubscribe() { _action = {}; }

    bool CanBeSelected() const override { return false; }
    bool TakesSecondPress(bool) const override { return true; }
    void OnPointerDown(const platform::PointerEvent& event) override;
    void OnPointerDrag(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override;

    IPassThroughMediator* mediator = nullptr; // absent when nothing lies in its way

private:
    std::function<void()> _action;
};

class PressButton : public platform::Button {
public:
    /// Tells when it is pressed and when it is let go, or repeating, in each frame whether it is pressed.
    void Subscribe(std::function<void(bool isPressed)> onPressed, bool isRepeating = false);
    void Unsubscribe();

    void OnUpdate(float deltaSeconds) override;
    void OnDisabled() override;
    bool CanBeSelected() const override { return false; }
    bool TakesSecondPress(bool) const override { return true; }
    void OnPointerDown(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override;

private:
    void Press(bool isPressed);

    std::function<void(bool)> _onPressed;
    bool _isHeld = false;
    bool _isRepeating = false;
};

} // namespace shell
