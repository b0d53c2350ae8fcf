#include "sandbox/Eyes.h"

#include "core/math/LayerMaskApi.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "players/movement/PlayerRigidbody.h"

#include <algorithm>

namespace sandbox {

using core::QuaternionUtility::Rotate;
using core::QuaternionUtility::RotationAxisDeg;

static core::Vector3 PlaceOf(const players::PlayerRigidbody& body) {
    return body.RigidBody->NativeRigidbody().getWorldTransform().getOrigin();
}

void Eyes::FixedUpdate(float) {
    if (const auto* body = _entities.TryGet<players::PlayerRigidbody>(_viewpoint.player)) {
        _feetBeforeStep = PlaceOf(*body);
        _stepTime = _host.Clock().GameSeconds();
    }
}

core::Vector3 Eyes::Feet() const {
    constexpr float Leap = 1; // metres that nobody moves in one step
    const core::Vector3 feet = PlaceOf(*_entities.Get<players::PlayerRigidbody>(_viewpoint.player));
    const double steps = (_host.Clock().GameSeconds() - _stepTime) / _host.Clock().fixedTimeStep;
    const float share = static_cast<float>(std::clamp(steps, 0.0, 1.0));
    return feet.distance(_feetBeforeStep) > Leap ? feet : core::Vector3(_feetBeforeStep.lerp(feet, share));
}

void Eyes::LateUpdate(float) {
    if (_host.Input().WasPressed(platform::Key::V)) {
        _viewpoint.view = static_cast<EView>((static_cast<int>(_viewpoint.view) + 1) % 3);
    }
    _viewpoint.camera.Get<FreeCamera>().SetEnabled(_viewpoint.view == EView::Free);
    const auto* body = _entities.TryGet<players::Body>(_viewpoint.player);
    if (!body || _viewpoint.view == EView::Free) {
        return;
    }
    const core::Vector3 feet = Feet();
    const core::Quaternion look = GetLookRotation(*body);
    const bool isAlive = IsAlive(*_entities.Get<players::Character>(_viewpoint.player));
    const core::Vector3 eyes = feet + Rotate(RotationAxisDeg({0, 1, 0}, body->Look.x), _settings.CameraOffset);
    _viewpoint.camera.SetPositionAndRotation(
        _viewpoint.view == EView::Eyes && isAlive ? eyes : BehindShoulder(feet, look), look);
}

core::Vector3 Eyes::BehindShoulder(const core::Vector3& feet, const core::Quaternion& look) const {
    constexpr float Margin = 0.2f; // metres kept from walls
    const core::Vector3 neck = feet + players::BodyConst::HeadOffset;
    const core::Vector3 way = Rotate(look, {0.8f, 0.65f, -3.4f});
    const core::Vector3 direction = way.normalized();
    physics::RaycastHitResult wall;
    const bool isHeld = _physics.Raycast(neck, direction, wall, way.length() + Margin,
                                         core::LayerMaskApi::GetMask({"ServerColliders"}));
    return neck + direction * (isHeld ? std::max(wall.distance - Margin, 0.0f) : way.length());
}

} // namespace sandbox
