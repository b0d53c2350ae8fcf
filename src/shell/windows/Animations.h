#pragma once

#include "core/math/CustomCurve.h"
#include "platform/drawing/Views.h"
#include "platform/ui/Image.h"

#include <vector>

// Small animations for objects. Each is a component, and plays while the component is enabled and its object is active.
// Animations that repeat with pauses restore the original state when they stop. Times are in seconds.

namespace shell {

/// Rotates its object continuously, e.g. an item on display.
class ObjectRotator final : public platform::Component {
public:
    explicit ObjectRotator(float speed = 25, const core::Vector3& axis = {0, 1, 0}) : speed(speed), axis(axis) {}

    void OnAnimate(float deltaSeconds) override;

    float speed;        // degrees per second
    core::Vector3 axis; // in the object's local space
};

/// Fades its mesh from colour to colour, in a loop.
class ColorSwitcherAnimation final : public platform::Component {
public:
    explicit ColorSwitcherAnimation(std::vector<platform::Color> colors, float step = 1)
        : colors(std::move(colors)), step(step) {}

    void OnStarted() override { Next(); }
    void OnAnimate(float deltaSeconds) override;
    /// Continues with the next pair of colours.
    void Next();

    std::vector<platform::Color> colors; // at least one
    float step;                          // time from one colour to the next

private:
    float _time = 0;
    size_t _from = 0;
    size_t _to = 0;
};

/// Changes the opacity of its image along a curve, forwards and backwards.
class ImageFlicker final : public platform::Component {
public:
    explicit ImageFlicker(core::CustomCurve curve = core::CustomCurve::EaseInOut(0, 0, 1, 1))
        : curve(std::move(curve)) {}

    void OnEnabled() override { _time = 0; }
    void OnUpdate(float deltaSeconds) override;

    core::CustomCurve curve;

private:
    float _time = 0; // since the start of the current cycle
};

/// Base class for animations that repeat with pauses.
class ARepeatedAnimation : public platform::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override { ShowEnd(); }
    void OnUpdate(float deltaSeconds) override;

    float duration = 1;
    float pauseBefore = 0.5f;
    float pauseBetween = 2.5f;

protected:
    virtual void Begin() {}
    virtual void ShowAt(float time) = 0;
    virtual void ShowEnd() = 0;

private:
    float _time = 0; // negative during a pause
};

/// Makes its image flash in a colour and fade back.
class FlashingColorAnimation final : public ARepeatedAnimation {
public:
    explicit FlashingColorAnimation(const platform::Color& flash = {1, 0, 0}, const platform::Color& normal = {1, 1, 1})
        : colorFlash(flash), colorDefault(normal) {}

    platform::Color colorFlash;
    platform::Color colorDefault;

protected:
    void ShowAt(float time) override;
    void ShowEnd() override { Object().Get<platform::Image>().tint = colorDefault; }
};

/// Makes its object shake, by changing its size, its position or both. The movement dies down.
class OscillationAnimation final : public ARepeatedAnimation {
public:
    OscillationAnimation() { duration = 1.5f; }

    float attenuation = 5;
    float frequency = 40; // radians per second
    core::Vector3 scaleChange{1, 1, 1};
    core::Vector3 positionChange{0, 0, 0};

protected:
    void Begin() override;
    void ShowAt(float time) override;
    void ShowEnd() override { Show(0); }

private:
    void Show(float value);

    core::Vector3 _basePosition;
    core::Vector3 _baseScale;
};

} // namespace shell
