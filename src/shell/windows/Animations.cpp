#include "shell/windows/Animations.h"

#include "core/math/Angles.h"

namespace shell {

using namespace platform;

void ColorSwitcherAnimation::Next() {
    _from = _to;
    _to = (_to + 1) % colors.size();
}

void ColorSwitcherAnimation::OnUpdate(float deltaSeconds) {
    _time += deltaSeconds;
    if (_time > step) {
        _time -= step;
        Next();
    }
    const float part = step > 0 ? std::min(_time / step, 1.0f) : 1;
    Object().Get<MeshView>().material.color = Mix(colors[_from], colors[_to], part);
}

void ARepeatedAnimation::Play() {
    if (_isPlaying) {
        ShowEnd();
    }
    Begin();
    _isPlaying = _isPausing = true;
    _time = pauseBetween - pauseBefore;
}

void ARepeatedAnimation::Stop() {
    if (std::exchange(_isPlaying, false)) {
        ShowEnd();
    }
}

void ARepeatedAnimation::OnUpdate(float deltaSeconds) {
    if (!_isPlaying) {
        return;
    }
    _time += deltaSeconds;
    if (_isPausing && _time >= pauseBetween) {
        _isPausing = false;
        _time = 0;
    }
    if (!_isPausing && _time >= duration) {
        _isPausing = true;
        _time = 0;
        ShowEnd();
    } else if (!_isPausing) {
        ShowAt(_time);
    }
}

void FlashingColorAnimation::ShowAt(float time) {
    Show(Mix(colorFlash, colorDefault, time / duration));
}

void FlashingColorAnimation::Show(const Color& color) {
    for (const Handle<Image>& image : images) {
        if (image) {
            image->shades = color;
        }
    }
}

void OscillationAnimation::Begin() {
    _basePosition = Object().LocalPosition();
    _baseScale = Object().LocalScale();
}

void OscillationAnimation::ShowAt(float time) {
    Show(std::exp(-attenuation * time) * std::cos(frequency * time));
}

void OscillationAnimation::Show(float value) {
    if (scales) {
        Object().SetLocalScale(_baseScale + scaleChange * value);
    }
    if (moves) {
        Object().SetLocalPosition(_basePosition + positionChange * value);
    }
}

void ObjectRotator::OnUpdate(float deltaSeconds) {
    const float angle = speed * deltaSeconds * core::RadiansPerDegree;
    Object().SetLocalRotation(Object().LocalRotation() * btQuaternion(axis, angle));
}

} // namespace shell
