#pragma once

#include "platform/ui/Control.h"

#include <functional>

// Buttons for touch control. They react as soon as they are pressed, while other buttons wait for the release. They
// can't be selected with keys, and make no click sounds.

namespace shell {

/// Forwards touches on a button to other controls, so that the same finger can fire and turn the view.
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

    IPassThroughMediator* mediator = nullptr; // null if no other control needs the touches

private:
    std::function<void()> _action;
};

class PressButton : public platform::Button {
public:
    /// Sets the callback. It is called on press and release, or, if `isRepeating` is set, every frame with the current
    /// state.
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
