/*
 * Moves, recolours and fades scene objects a little in each frame. ARepeatedAnimation keeps the
 * time for effects that only show a given moment through ShowAt; the color switcher and the
 * flicker keep their own.
 */
#include "shell/windows/Animations.h"

#include "core/math/Angles.h"

#include <cmath>

namespace shell {

using namespace platform;

void ObjectRotator::OnAnimate(float deltaSeconds) {
    const float angle = speed * deltaSeconds * core::RadiansPerDegree;
    // Normalised each time, because rounding errors would otherwise add up and distort the object.
    Object().SetLocalRotation((Object().LocalRotation() * btQuaternion(axis, angle)).normalized());
}

void ColorSwitcherAnimation::Next() {
    _from = _to;
    _to = (_to + 1) % colors.size();
}

void ColorSwitcherAnimation::OnAnimate(float deltaSeconds) {
    _time += deltaSeconds;
    if (_time > step) {
        // Keeps the excess: with a step of 2, a time of 2.3 becomes 0.3.
        _time -= step;
        Next();
    }
    const float part = step > 0 ? std::min(_time / step, 1.0f) : 1;
    Object().Get<MeshView>().material.color = Mix(colors[_from], colors[_to], part);
}

void ImageFlicker::OnUpdate(float deltaSeconds) {
    const float duration = curve.Duration();
    // Plays the curve forwards, then backwards: with a duration of 2, a time of 3 shows moment 1.
    _time = duration > 0 ? std::fmod(_time + deltaSeconds, 2 * duration) : 0;
    Object().Get<Rectangle>().alpha = curve.Evaluate(curve.StartTime() + std::min(_time, 2 * duration - _time));
}

void ARepeatedAnimation::OnEnabled() {
    Begin();
    // Negative time is the pause, during which ShowAt isn't called.
    _time = -pauseBefore;
}

void ARepeatedAnimation::OnUpdate(float deltaSeconds) {
    _time += deltaSeconds;
    if (_time >= duration) {
        _time = -pauseBetween;
        ShowEnd();
    } else if (_time >= 0) {
        ShowAt(_time);
    }
}

void FlashingColorAnimation::ShowAt(float time) {
    Object().Get<Image>().tint = Mix(colorFlash, colorDefault, time / duration);
}

void OscillationAnimation::Begin() {
    _basePosition = Object().LocalPosition();
    _baseScale = Object().LocalScale();
}

void OscillationAnimation::ShowAt(float time) {
    // The value is 1 at time 0, so each swing begins with the full change.
    Show(std::exp(-attenuation * time) * std::cos(frequency * time));
}

void OscillationAnimation::Show(float value) {
    Object().SetLocalScale(_baseScale + scaleChange * value);
    Object().SetLocalPosition(_basePosition + positionChange * value);
}

} // namespace shell
