#include "battle/cameras/CameraControllers.h"

#include "battle/players/BodyView.h"
#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"
#include "physics/queries/LayerMasks.h"

#include <algorithm>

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
}

void ACameraController::SetActive(bool isActive) {
    _isActive = isActive;
    SetPriority(_camera, isActive);
    if (!isActive) {
        _fader.Restore(); // other code controls the body's visibility from now on
    }
}

void ACameraController::Correct(platform::RigView& view, float deltaSeconds) {
    if (_arm.IsNeeded()) {
        const core::Vector3 eyes = view.position;
        _arm.Apply(view, deltaSeconds);
        const core::Vector3 offset = quatRotate(view.rotation.inverse(), view.position - eyes);
        _currentSideOffset = {offset.x(), offset.y()};
        _fader.Restore();
        // Measures the distance to the main camera, not to this one. While the view blends from first person to this
        // camera, the main camera is still closer to the eyes.
        if (_isActive && _body) {
            _fader.FadeFollowed(*_body, eyes.distance(_main.Get().Object().Position()));
        }
    }
    _noiseTime += deltaSeconds;
    _shakes.Shift(view, _noiseTime);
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
    return _arm.FreeDistance({eyes->Position(), eyes->Parent()->Rotation() * turn});
}

CameraArm::CameraArm(const core::Vector3& offset, const physics::IPhysAPI& physics)
    : _up{{0, offset.y(), 0}},
      _side{{offset.x(), 0, 0}},
      _back{{0, 0, offset.z()}},
      _physics(physics),
      _walls(physics::LayerMasks::Map()) {}

// Metres that a segment ends before a wall. The next one couldn't begin at the wall itself.
static constexpr float Space = 0.02f;
static constexpr float Speed = 6; // of the camera, in metres per second, unless a wall forces it to jump

void CameraArm::Apply(platform::RigView& view, float deltaSeconds) {
    const core::Vector3 eyes = view.position;
    Follow(_up, view, deltaSeconds, 2 * Space);
    MoveAside(view, deltaSeconds);
    Follow(_back, view, deltaSeconds);
    // Move closer if a corner would hide the player.
    const core::Vector3 offset = view.position - eyes;
    if (const float length = offset.length(); length > 0) {
        view.position = eyes + offset / length * FreeLength(eyes, offset / length, length);
    }
}

float CameraArm::FreeDistance(platform::RigView view) const {
    const core::Vector3 eyes = view.position;
    for (const Segment* segment : {&_up, &_side, &_back}) {
        if (!segment->offset.fuzzyZero()) {
            const core::Vector3 direction = quatRotate(view.rotation, segment->offset.normalized());
            view.position += direction * FreeLength(view.position, direction, segment->offset.length());
        }
    }
    const core::Vector3 offset = view.position - eyes;
    return offset.fuzzyZero() ? 0 : FreeLength(eyes, offset.normalized(), offset.length());
}

void CameraArm::MoveAside(platform::RigView& view, float deltaSeconds) {
    constexpr int Steps = 8;
    constexpr float Worth = 1;         // metres of distance that are given up to have the camera fully at the side
    constexpr float Advantage = 0.15f; // metres; otherwise, the view would shake when the player's hand trembles
    const float whole = _side.offset.length();
    if (whole < Space) {
        return;
    }
    const core::Vector3 side = quatRotate(view.rotation, _side.offset / whole);
    const float back = _back.offset.length();
    const auto room = [&](float length) {
        const core::Vector3 direction = quatRotate(view.rotation, {0, 0, -1});
        return back > 0 ? FreeLength(view.position + side * length, direction, back) : 0;
    };
    const float free = std::max(FreeLength(view.position, side, whole + Space) - Space, 0.0f);
    const auto value = [&](float length) { return room(length) + Worth * length / whole; };
    if (free >= whole && room(whole) >= back) {
        _aside = whole;
    } else {
        _aside = std::min(_aside, free);
        float best = value(_aside) + Advantage;
        for (int step = Steps; step >= 0; --step) {
            const float length = free * static_cast<float>(step) / Steps;
            if (const float other = value(length); other > best) {
                _aside = length;
                best = other;
            }
        }
    }
    const float next =
        std::min(free, _side.length + std::clamp(_aside - _side.length, -Speed * deltaSeconds, Speed * deltaSeconds));
    _side.length = room(_aside) > room(next) + Worth ? _aside : next;
    view.position += side * _side.length;
}

void CameraArm::Follow(Segment& segment, platform::RigView& view, float deltaSeconds, float space) const {
    if (segment.offset.fuzzyZero()) {
        return;
    }
    const core::Vector3 direction = quatRotate(view.rotation, segment.offset.normalized());
    const float free = std::max(FreeLength(view.position, direction, segment.offset.length() + space) - space, 0.0f);
    segment.length = std::min(free, segment.length + Speed * deltaSeconds);
    view.position += direction * segment.length;
}

float CameraArm::FreeLength(const core::Vector3& from, const core::Vector3& direction, float length) const {
    constexpr float Margin = 0.2f; // metres kept from walls, so that they don't cut into the view
    physics::RaycastHitResult wall;
    if (!_physics.SphereCast(from, Margin, direction, wall, length, _walls)) {
        return length;
    }
    const core::Vector3 held = wall.point + wall.normal * Margin;
    return std::clamp((held - from).dot(direction), 0.0f, length);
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
