/*
 * Places the camera once per frame, after reading the key that changes the view. FollowFeet gives
 * the player's feet with steps smoothed out; from there the camera goes to the eyes, or to
 * BehindShoulder when the view asks for it or the player is dead. In the free view, or without a
 * body, the camera is left where it is.
 */
#include "sandbox/Eyes.h"

#include "core/math/QuaternionUtility.h"
#include "physics/queries/LayerMasks.h"
#include "players/character/Character.h"
#include "players/movement/PlayerRigidbody.h"
#include "sandbox/Tools.h"

#include <algorithm>

namespace sandbox {

using core::QuaternionUtility::Rotate;
using core::QuaternionUtility::RotationAxisDeg;
using core::QuaternionUtility::RotationYawPitchRollDeg;

void Eyes::LateUpdate(float deltaTime) {
    constexpr float DeathPitch = 25; // degrees down to where one lies
    if (_host.Input().WasPressed(platform::Key::V)) {
        // Needs EView to have three values numbered from 0: after 2 comes (2 + 1) % 3 = 0.
        _viewpoint.view = static_cast<EView>((static_cast<int>(_viewpoint.view) + 1) % 3);
    }
    _viewpoint.camera.Get<FreeCamera>().SetEnabled(_viewpoint.view == EView::Free);
    const auto* body = _entities.TryGet<players::Body>(_viewpoint.player);
    if (!body || _viewpoint.view == EView::Free) {
        return;
    }
    const core::Vector3 feet = FollowFeet(deltaTime);
    const bool isAlive = IsAlive(*_entities.Get<players::Character>(_viewpoint.player));
    const core::Quaternion look =
        isAlive ? GetLookRotation(*body) : RotationYawPitchRollDeg({DeathPitch, body->Look.x, 0});
    // Only the yaw turns the offset, so looking up or down doesn't swing the eyes around the feet.
    const core::Vector3 eyes = feet + Rotate(RotationAxisDeg({0, 1, 0}, body->Look.x), _settings.CameraOffset);
    _viewpoint.camera.SetPositionAndRotation(
        _viewpoint.view == EView::Eyes && isAlive ? eyes : BehindShoulder(feet, look), look);
}

core::Vector3 Eyes::FollowFeet(float deltaTime) {
    constexpr float Seconds = 0.08f; // in which most of a step is made up for
    constexpr float Leap = 0.5f;     // metres that nobody climbs in one frame
    const core::Vector3 feet = _places.Of(_viewpoint.player);
    // The height is stored even in the air, so that landing doesn't count the whole jump as one
    // rise.
    const float rise = feet.y() - std::exchange(_height, feet.y());
    const auto* body = _entities.Get<players::PlayerRigidbody>(_viewpoint.player);
    if (body->IsGrounded && !body->IsJumping && std::abs(rise) < Leap) {
        _lag += rise; // stairs come in jerks; a jump or a fall is to be felt at once
    }
    // The decay depends on time, not on the number of frames: a step of 0.2 m leaves about 0.16 m
    // of lag after 1/60 s.
    _lag *= std::exp(-deltaTime / Seconds);
    return feet - core::Vector3(0, _lag, 0);
}

core::Vector3 Eyes::BehindShoulder(const core::Vector3& feet, const core::Quaternion& look) const {
    constexpr float Margin = 0.2f; // metres kept from walls
    const core::Vector3 neck = feet + players::BodyConst::HeadOffset;
    const core::Vector3 way = Rotate(look, {0.8f, 0.65f, -3.4f});
    const core::Vector3 direction = way.normalized();
    physics::RaycastHitResult wall;
    const bool isHeld = _physics.Raycast(neck, direction, wall, way.length() + Margin, physics::LayerMasks::Map());
    // The ray reaches Margin beyond the camera's place, so a wall just behind it counts too. A
    // wall at 3 m puts the camera at 2.8 m instead of about 3.55; one nearer than Margin puts it
    // at the neck, never in front of it.
    return neck + direction * (isHeld ? std::max(wall.distance - Margin, 0.0f) : way.length());
}

} // namespace sandbox
