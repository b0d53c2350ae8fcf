#pragma once

#include "core/math/CustomCurve.h"
#include "platform/drawing/Views.h"
#include "platform/ui/Image.h"

#include <vector>

// Small movements that objects of menus and read-outs make by themselves. Times are seconds.

namespace shell {

/// Fades a mesh from colour to colour, round and round.
class ColorSwitcherAnimation final : public platform::Component {
public:
    explicit ColorSwitcherAnimation(std::vector<platform::Color> colors, float step = 1)
        : colors(std::move(colors)), step(step) {}

    void OnStarted() override { Next(); }
    void OnUpdate(float deltaSeconds) override;
    /// To the next pair of colours.
    void Next();

    std::vector<platform::Color> colors; // at least one
    float step;                          // from one colour to the next

private:
    float _time = 0;
    size_t _from = 0;
    size_t _to = 0;
};

/// What plays again and again, with pauses.
class ARepeatedAnimation : public platform::Component {
public:
    /// From the beginning.
    void Play();
    /// Leaves all as it was before.
    void Stop();
    bool IsPlaying() const { return _isPlaying; }
    void OnUpdate(float deltaSeconds) override;

    float duration = 1;
    float pauseBefore = 0.5f;
    float pauseBetween = 2.5f;

protected:
    virtual void Begin() {}
    virtual void ShowAt(float time) = 0;
    virtual void ShowEnd() = 0;

private:
    bool _isPlaying = false;
    bool _isPausing = false;
    float _time = 0; // in the pause, or in the animation
};

/// Lets images light up in a colour, and fade back.
class FlashingColorAnimation final : public ARepeatedAnimation {
public:
    explicit FlashingColorAnimation(std::vector<platform::Handle<platform::Image>> images)
        : images(std::move(images)) {}

    std::vector<platform::Handle<platform::Image>> images;
    platform::Color colorFlash{1, 0, 0};
    platform::Color colorDefault{1, 1, 1};

protected:
    void ShowAt(float time) override;
    void ShowEnd() override { Show(colorDefault); }

private:
    void Show(const platform::Color& color);
};

/// Lets an object swing out, in size, in place, or both.
class OscillationAnimation final : public ARepeatedAnimation {
public:
    OscillationAnimation() { duration = 1.5f; }

    float attenuation = 5;
    float frequency = 40; // radians a second
    bool scales = true;
    bool moves = false;
    core::Vector3 scaleChange{1, 1, 1};
    core::Vector3 positionChange{-1, 0, 0};

protected:
    void Begin() override;
    void ShowAt(float time) override;
    void ShowEnd() override { Show(0); }

private:
    void Show(float value);

    core::Vector3 _basePosition;
    core::Vector3 _baseScale;
};

class ObjectRotator final : public platform::Component {
public:
    void OnUpdate(float deltaSeconds) override;

    core::Vector3 axis{0, 1, 0}; // of the object itself
    float speed = 25;            // degrees a second
};

} // namespace shell
