#pragma once

#include "core/math/CustomCurve.h"
#include "platform/drawing/Views.h"
#include "platform/ui/Image.h"

#include <vector>

// Small movements that objects make by themselves. Each is a component, and plays for as long as that is enabled and
// its object in sight; what only plays at times then leaves all as it was before. Times are seconds.

namespace shell {

/// Turns what is on show, and what turns by itself.
class ObjectRotator final : public platform::Component {
public:
    explicit ObjectRotator(float speed = 25, const core::Vector3& axis = {0, 1, 0}) : speed(speed), axis(axis) {}

    void OnAnimate(float deltaSeconds) override;

    float speed;        // degrees a second
    core::Vector3 axis; // of the object itself
};

/// Fades its mesh from colour to colour, round and round.
class ColorSwitcherAnimation final : public platform::Component {
public:
    explicit ColorSwitcherAnimation(std::vector<platform::Color> colors, float step = 1)
        : colors(std::move(colors)), step(step) {}

    void OnStarted() override { Next(); }
    void OnAnimate(float deltaSeconds) override;
    /// Goes on to the next pair of colours.
    void Next();

    std::vector<platform::Color> colors; // at least one
    float step;                          // from one colour to the next

private:
    float _time = 0;
    size_t _from = 0;
    size_t _to = 0;
};

/// Lets its image come and go along a curve, there and back.
class ImageFlicker final : public platform::Component {
public:
    explicit ImageFlicker(core::CustomCurve curve = core::CustomCurve::EaseInOut(0, 0, 1, 1))
        : curve(std::move(curve)) {}

    void OnEnabled() override { _time = 0; }
    void OnUpdate(float deltaSeconds) override;

    core::CustomCurve curve;

private:
    float _time = 0; // of this way there and back
};

/// What plays again and again, with pauses.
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
    float _time = 0; // less than 0 in a pause
};

/// Lets its image light up in a colour, and fade back.
class FlashingColorAnimation final : public ARepeatedAnimation {
public:
    explicit FlashingColorAnimation(const platform::Color& flash = {1, 0, 0},
                                    const platform::Color& otherwise = {1, 1, 1})
        : colorFlash(flash), colorDefault(otherwise) {}

    platform::Color colorFlash;
    platform::Color colorDefault;

protected:
    void ShowAt(float time) override;
    void ShowEnd() override { Object().Get<platform::Image>().tint = colorDefault; }
};

/// Lets its object swing out, in size, in place, or both.
class OscillationAnimation final : public ARepeatedAnimation {
public:
    OscillationAnimation() { duration = 1.5f; }

    float attenuation = 5;
    float frequency = 40; // radians a second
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
