/*
 * Turns and shifts one object relative to its parent, so that it trails the parent's rotation and
 * height. SetTransform records the starting pose, and each LateUpdate first sways, then bobs. Both
 * steps blend from the previous frame's state, and both are weakened by the same amount while the
 * local player aims.
 */
#include "battle/weapons/SpringRotation.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace battle {

using core::QuaternionUtility::Lerp;

void SpringRotation::SetTransform(platform::SceneObject& transform) {
    _transform = transform;
    _defaultPosition = transform.LocalPosition();
    // Starting from the parent's present rotation and height keeps a new object from swinging or
    // jumping in its first frame.
    _lagging = transform.Parent()->Rotation();
    _height = transform.Parent()->Position().y();
}

void SpringRotation::OnWeaponAiming(const weapons::WeaponAimingSignal& signal) {
    if (_localPlayer.IsLocal(signal.PlayerId)) {
        _amount = signal.IsAiming ? std::clamp(_settings.AimingMultiplier, 0.0f, 1.0f) : 1;
    }
}

void SpringRotation::LateUpdate(float deltaTime) {
    // Bob divides by the frame count, so a delta of zero must not get through.
    if (_transform && deltaTime > 0) {
        const float frames = deltaTime * 60; // at 60 fps; the decay factors are per frame
        Sway(frames);
        Bob(frames);
    }
}

void SpringRotation::Sway(float frames) {
    const core::Quaternion parent = _transform->Parent()->Rotation();
    // The power makes the decay independent of the frame rate: if 0.9 remains after one frame at
    // 60 fps, a frame at 30 fps counts as 2 and leaves 0.81.
    const float left = std::pow(std::clamp(_settings.CurvePrevious.Evaluate(_angle), 0.0f, 1.0f), frames);
    _lagging = Lerp(parent, _lagging, left);
    const core::Quaternion lag = parent.inverse() * _lagging;
    // With the default curve, 0.9 of the lag is hidden at an angle of 0 and none from 45 degrees,
    // so small turns barely show. The angle is the one shown in the previous frame.
    const core::Quaternion shown = Lerp(lag, {}, std::clamp(_settings.Curve.Evaluate(_angle), 0.0f, 1.0f));
    const core::Quaternion sway = Lerp({}, shown, _amount);
    _angle = core::QuaternionUtility::Angle({}, sway);
    _transform->SetLocalRotation(sway);
}

void SpringRotation::Bob(float frames) {
    constexpr float ShareOfRise = 0.2f;
    constexpr float MaxPush = 0.125f;
    constexpr float PushDecay = 0.5f;
    constexpr float OffsetDecay = 0.55f;
    const float height = _transform->Parent()->Position().y();
    const float rise = (height - std::exchange(_height, height)) / frames;
    // The push opposes the movement: a rise of 0.1 per frame gives -0.02, and from 0.625 per frame
    // it stays at -0.125.
    const float push = std::clamp(-rise * ShareOfRise, -MaxPush, MaxPush);
    _push = std::lerp(push, _push, std::pow(PushDecay, frames));
    const float offset =
        std::clamp(_push * OffsetDecay / (1 - OffsetDecay), -MaxPush * OffsetDecay, MaxPush * OffsetDecay);
    _offset = std::lerp(offset, _offset, std::pow(OffsetDecay, frames));
    _transform->SetLocalPosition(_defaultPosition + btVector3(0, _offset * _amount, 0));
}

} // namespace battle
