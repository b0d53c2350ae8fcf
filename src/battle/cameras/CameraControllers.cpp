#include "battle/cameras/CameraControllers.h"

#include "battle/players/BodyView.h"
#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"
#include "physics/queries/LayerMasks.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace battle {

namespace {

constexpr int ActivePriority = 20;
constexpr int InactivePriority = 1;

void SetPriority(const platform::Handle<platform::RigCamera>& camera, bool isActive) {
    if (camera) {
        camera->priority = isActive ? ActivePriority : InactivePriority;
    }
}

} // namespace

ACameraController::ACameraController(const CameraId& id, const CameraParts& parts)
    : _id(id),
      _main(parts.Main),
      _shakes(parts.Shakes),
      _camera(parts.Main.AddRigCamera(id)),
      _arm(parts.Lenses.Of(id).Arm, parts.Physics),
      _sideOffset{parts.Lenses.Of(id).Arm.x(), parts.Lenses.Of(id).Arm.y()} {
    _camera->fieldOfView = parts.Lenses.Of(id).FieldOfView;
    _camera->priority = InactivePriority;
    _camera->OnFollowed.Subscribe(_corrections,
                                  [this](platform::RigView& view, float seconds) { Correct(view, seconds); });
    parts.Main.Get().Object().Get<platform::RigBrain>().OnMoved.Subscribe(_corrections, [this] { FadeBody(); });
}

void ACameraController::SetActive(bool isActive) {
    _isActive = isActive;
    SetPriority(_camera, isActive);
    if (!isActive) {
        _fader.Restore(); // other code controls the body's visibility from now on
    } else if (_camera) {
        _arm.Reset();
        _camera->UpdateView(0); // so that the side offset is right from now on
    }
}

void ACameraController::Correct(platform::RigView& view, float deltaSeconds) {
    if (_arm.IsNeeded()) {
        const core::Vector3 eyes = view.position;
        _arm.Apply(view, deltaSeconds);
        const core::Vector3 offset = quatRotate(view.rotation.inverse(), view.position - eyes);
        _currentSideOffset = {offset.x(), offset.y()};
        _eyes = eyes;
    }
    _noiseTime += deltaSeconds;
    _shakes.Shift(view, _noiseTime);
}

void ACameraController::FadeBody() {
    if (_arm.IsNeeded() && _isActive && _body) {
        _fader.Restore();
        // Measures the distance to the main camera, not to this one. While the view blends from first person to this
        // camera, the main camera is still closer to the eyes.
        _fader.FadeFollowed(*_body, _eyes.distance(_main.Get().Object().Position()));
    }
}

core::Ray ACameraController::GetAim() const {
    const platform::SceneObject& origin = _cameraParent && CameraIds::IsFps(_id) ? *_cameraParent : _camera->Object();
    return {origin.Position(), origin.Forward()};
}

void ACameraController::Rotate(const core::Vector2& cameraRotation) {
    if (_cameraParent) {
        const float yaw = _id == CameraIds::Airdrop ? 0 : cameraRotation.x;
        _cameraParent->SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({-cameraRotation.y, yaw, 0}));
    }
}

void ACameraController::Attach(platform::SceneObject& target) {
    const auto* points = target.Find<IPlayerAttachPointsView>();
    platform::SceneObject* eyes = points ? points->GetTransform(EAttachPointKeys::DefaultCamera) : nullptr;
    if (!eyes) {
        core::Logger::LogError("Camera {0} can't be attached to {1}: attach point missing", _id, target.Name());
        return;
    }
    platform::SceneObject* shaken = points->GetTransform(EAttachPointKeys::ShakeCamera);
    _cameraParent = *eyes;
    _camera->follow = _id == CameraIds::Fps && shaken ? shaken : eyes;
    _arm.Reset();
    _fader.Restore();
    _body = target;
}

float ACameraController::FreeDistanceAround(const platform::SceneObject& body, const core::Vector2& rotation) const {
    const auto* points = body.Find<IPlayerAttachPointsView>();
    const platform::SceneObject* eyes = points ? points->GetTransform(EAttachPointKeys::DefaultCamera) : nullptr;
    if (!eyes) {
        return 0;
    }
    const core::Quaternion turn = core::QuaternionUtility::RotationYawPitchRollDeg({-rotation.y, rotation.x, 0});
    const core::Quaternion view = eyes->Parent()->Rotation() * turn;
    return _arm.FreeDistance({eyes->Position() + quatRotate(view, _camera->offset), view});
}

CameraArm::CameraArm(const core::Vector3& offset, const physics::IPhysAPI& physics)
    : _up{{0, offset.y(), 0}},
      _side{{offset.x(), 0, 0}},
      _back{{0, 0, offset.z()}},
      _physics(physics),
      _walls(physics::LayerMasks::Map()) {}

void CameraArm::Apply(platform::RigView& view, float deltaSeconds) {
    constexpr float Speed = 6; // metres per second
    const float step = std::exchange(_isReset, false) ? INFINITY : Speed * deltaSeconds;
    const core::Vector3 eyes = view.position;
    // While the player looks down, the camera rises on its way back, and so must begin far enough below a ceiling.
    const float rise = std::max(quatRotate(view.rotation, _back.offset).y(), 0.0f);
    const core::Vector3 top(0, _up.offset.y() + rise, 0);
    const float ceiling = FreeLength({eyes, core::Quaternion::getIdentity()}, top) - rise;
    Follow(_up, view, step, std::max(std::min(ceiling, FreeHeightBehind(view)), 0.0f));
    // At walls and corners, there can be more room behind the head than behind the shoulder. If the shoulder has
    // enough, the camera stays there, so that it doesn't swing from side to side while players turn next to obstacles.
    constexpr float Enough = 2.4f; // metres, including those to the shoulder
    const auto roomBehind = [&](const platform::RigView& start) {
        return std::min(FreeLength(start, _back.offset), Enough);
    };
    Segment side{_side.offset};
    platform::RigView shoulder = view;
    Follow(side, shoulder, INFINITY);
    const bool isSideWanted = side.length + roomBehind(shoulder) >= roomBehind(view);
    // Return to the shoulder slowly, so that small movements next to a corner don't shake the camera.
    Follow(_side, view, isSideWanted ? step / 3 : step, isSideWanted ? INFINITY : 0);
    // Move closer if a corner would hide the player. The camera is next to that corner and not in it, so it needn't
    // jump.
    Segment back{_back.offset};
    platform::RigView end = view;
    Follow(back, end, INFINITY);
    const core::Vector3 line = quatRotate(view.rotation.inverse(), end.position - eyes);
    const float visible = line.fuzzyZero() ? 1 : FreeLength({eyes, view.rotation}, line) / line.length();
    float wanted = back.length * visible;
    if (_avoidsNearbyWalls) {
        constexpr float Closest = 1.8f; // metres; walls to the left and right never push the camera closer
        // Move away more slowly than closer, so that the camera doesn't go back and forth between obstacles.
        const float calm = std::min(FreeLengthNearby(view, eyes), _back.length + step / 3);
        wanted = std::min(wanted, std::max(calm, Closest));
    }
    Follow(_back, view, step, wanted);
}

float CameraArm::FreeHeightBehind(platform::RigView view) const {
    constexpr float Depth = 0.3f; // metres behind the front of a lintel at which its height is measured
    const platform::RigView high{view.position + _up.offset, view.rotation};
    const float length = FreeLength(high, _back.offset) + Depth;
    if (length > _back.offset.length() || length > FreeLength(view, _back.offset)) {
        return INFINITY; // the way back is free, or the obstacle also blocks it at the height of the eyes
    }
    view.position += quatRotate(view.rotation, _back.offset.normalized() * length);
    return FreeLength({view.position, core::Quaternion::getIdentity()}, _up.offset);
}

float CameraArm::FreeLengthNearby(const platform::RigView& view, const core::Vector3& eyes) const {
    constexpr float MetresPerDegree = 0.02f;
    float length = INFINITY;
    for (const float degrees : {-48.0f, -32.0f, -16.0f, 16.0f, 32.0f, 48.0f}) {
        const core::Quaternion turn = core::QuaternionUtility::RotationYawPitchRollDeg({0, degrees, 0});
        const platform::RigView turned{eyes + quatRotate(turn, view.position - eyes), turn * view.rotation};
        length = std::min(length, FreeLength(turned, _back.offset) + std::abs(degrees) * MetresPerDegree);
    }
    return length;
}

float CameraArm::FreeDistance(platform::RigView view) const {
    const core::Vector3 eyes = view.position;
    CameraArm arm = *this;
    arm.Reset();
    arm._avoidsNearbyWalls = false; // only walls in the camera's way count
    arm.Apply(view, 0);
    return view.position.distance(eyes);
}

void CameraArm::Follow(Segment& segment, platform::RigView& view, float step, float wanted) const {
    const float whole = segment.offset.length();
    if (whole > 0) {
        const float change = std::clamp(std::min(wanted, whole) - segment.length, -step, step);
        segment.length = std::min(segment.length + change, FreeLength(view, segment.offset));
        view.position += quatRotate(view.rotation, segment.offset) * (segment.length / whole);
    }
}

float CameraArm::FreeLength(const platform::RigView& view, const core::Vector3& offset) const {
    constexpr float Margin = 0.2f; // metres kept from walls, so that they don't cut into the view
    constexpr float Gap = 0.02f;   // metres kept in addition, because the next segment can't begin at the wall itself
    const float length = offset.length();
    if (length == 0) {
        return 0;
    }
    const core::Vector3 direction = quatRotate(view.rotation, offset / length);
    physics::RaycastHitResult wall;
    if (!_physics.SphereCast(view.position, Margin, direction, wall, length + Gap, _walls)) {
        return length;
    }
    const core::Vector3 held = wall.point + wall.normal * Margin;
    return std::clamp((held - view.position).dot(direction) - Gap, 0.0f, length);
}

WalkingCameraController::WalkingCameraController(MainCamera& main)
    : _main(main), _camera(main.AddRigCamera(CameraIds::Walking)) {
    SetPriority(_camera, false);
    _camera->OnFollowed.Subscribe(_walk, [this](platform::RigView& view, float deltaSeconds) {
        constexpr float Speed = 1; // metres per second
        if (_isActive) {
            _seconds += deltaSeconds;
            view.position = _path.GetPoint(_seconds * Speed);
            _camera->follow->SetPosition(view.position);
        }
    });
}

void WalkingCameraController::Attach(platform::SceneObject& target) {
    _camera->follow = target;
    _path = {target.Position(), target.Right()};
}

void WalkingCameraController::SetActive(bool isActive) {
    _isActive = isActive;
    SetPriority(_camera, isActive);
}

void SceneCameraController::SetActive(bool isActive) {
    SetPriority(_camera, isActive);
    if (_camera) {
        _camera->Object().SetActive(isActive);
    }
}

} // namespace battle
