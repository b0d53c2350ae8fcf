#pragma once

#include "core/runtime/Event.h"
#include "platform/ui/PointerTarget.h"
#include "platform/ui/Rectangle.h"

namespace platform {

/// The base class of everything that can be pressed. Changes the brightness of its rectangle to show its state.
class Control : public PointerTarget {
public:
    void OnUpdate(float deltaSeconds) override;
    void OnDisabled() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnHover(bool isOver) override { _isHovered = isOver; }
    bool CanBeUsed() const override { return isInteractable && Area().IsInteractable(); }
    bool TakesSecondPress(bool tookFirst) const override { return tookFirst; }
    bool CanBeSelected() const override { return isSelectable && CanBeUsed(); }
    bool IsBackButton() const override { return isBackButton && CanBeUsed(); }
    bool IsDefaultButton() const override { return isDefaultButton && CanBeUsed(); }
    bool IsSelectedLast() const override { return isSelectedLast; }
    bool IsChosen() const override { return isChosen; }
    void OnKeyPress() override { OnClicked(); }

    Rectangle& Area() const { return Object().Get<Rectangle>(); }

    /// The control's own setting. Rectangles above it can disable it as well.
    bool isInteractable = true;
    bool isSelectable = true; // with arrow keys
    /// Escape presses the topmost back button.
    bool isBackButton = false;
    /// Enter presses the topmost default button while nothing is selected.
    bool isDefaultButton = false;
    /// The selection only starts at this control if there is no other, or when the player goes back to it.
    bool isSelectedLast = false;
    /// Whether this is the chosen one of several options. The selection starts here, unless there is a default button
    /// or the player has already pressed a control in this view.
    bool isChosen = false;
    bool IsPressed() const { return _presses > 0; }
    bool IsHovered() const { return _isHovered; }

protected:
    /// Called when the last finger on the control is lifted while it is still over the control, or when a key presses
    /// it.
    virtual void OnClicked() {}

private:
    int _presses = 0; // number of fingers on the control
    bool _isHovered = false;
};

class Button : public Control {
public:
    core::Event<> OnClick;

    bool TakesSecondPress(bool tookFirst) const override { return tookFirst && isRepeatable; }
    bool SpendsMoney() const override { return spendsMoney; }

    /// Whether each of several quick clicks counts, e.g. on a button that changes a value step by step. Other buttons
    /// treat a double click as a single one.
    bool isRepeatable = false;
    bool spendsMoney = false;

protected:
    void OnClicked() override { OnClick(); }
};

/// A switch that is on or off. Toggles directly below a ToggleGroup exclude each other: turning one on turns the others
/// off, and pressing the one that is on does nothing.
class Toggle : public Control {
public:
    core::Event<bool> OnChanged;

    void OnStarted() override { Show(); }

    bool IsOn() const { return _isOn; }
    void SetOn(bool isOn);

    // Objects that are only active while the toggle is on, or off
    Handle<SceneObject> whenOn;
    Handle<SceneObject> whenOff;

protected:
    void OnClicked() override;

private:
    void Show();
    /// Returns the toggle's group; null if it has none.
    const SceneObject* Group() const;

    bool _isOn = false;
};

class ToggleGroup final : public Component {};

/// A control for choosing a number between two limits, by dragging or with the arrow keys.
class Slider : public Control {
public:
    core::Event<float> OnChanged;

    Slider(float min, float max) : min(min), max(max) {}

    void OnUpdate(float deltaSeconds) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerDrag(const PointerEvent& event) override;
    bool OnStep(Vector2 direction) override;
    bool WantsDrag(Vector2) const override { return true; }

    float Value() const { return _value; }
    void SetValue(float value);
    /// Returns the change for one press of an arrow key.
    float KeyStep() const { return step > 0 ? step : (max - min) / keySteps; }

    float min;
    float max;
    float step = 0;           // 0 allows all values
    float keySteps = 20;      // number of key presses from end to end, if `step` is 0
    Handle<Rectangle> filled; // the part of the track up to the value
    Handle<Rectangle> knob;

private:
    float _value = 0;
};

} // namespace platform
