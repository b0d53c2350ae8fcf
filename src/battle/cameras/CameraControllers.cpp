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

} // namespace

ACameraController::ACameraController(const CameraId& id, const CameraParts& parts)
    : _id(id), _main(parts.Main), _camera(parts.Main.AddRigCamera(id)), _arm(parts.Lenses.Of(id).Arm, parts.Physics) {
    _camera->fieldOfView = parts.Lenses.Of(id).FieldOfView;
    _camera->priority = InactivePriority;
    _camera->OnFollowed.Subscribe(_corrections, [this, &shakes = parts.Shakes](platform::RigView& view, float seconds) {
        _arm.Hold(view, seconds);
        _noiseTime += seconds;
        shakes.Shift(view, _noiseTime);
    });
}

void ACameraController::SetActive(bool isActive) {
    if (_camera) {
        _camera->priority = isActive ? ActivePriority : InactivePriority;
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
        core::Logger::LogError("The camera {0} finds no place on {1}", _id, target.Name());
        return;
    }
    platform::SceneObject* shaken = points->GetTransform(EAttachPointKeys::ShakeCamera);
    _cameraParent = *eyes;
    _camera->follow = _id == CameraIds::Fps && shaken ? shaken : eyes;
    _arm.Forget();
}

ACameraController::Arm::Arm(const core::Vector3& way, physics::IPhysAPI& physics)
    : _way(way), _physics(physics), _walls(physics::LayerMasks::Map()), _length(way.length()) {}

void ACameraController::Arm::Hold(platform::RigView& view, float deltaSeconds) {
    constexpr float Speed = 6; // metres a second, back to its place once the way is free
    if (_way.fuzzyZero()) {
        return;
    }
    const core::Vector3 direction = quatRotate(view.rotation, _way.normalized());
    const float free = FreeLength(view.position, direction);
    _length = std::min(free, _length + Speed * deltaSeconds);
    view.position += direction * _length;
}

float ACameraController::Arm::FreeLength(const core::Vector3& from, const core::Vector3& direction) const {
    constexpr float Margin = 0.2f; // metres kept from walls, so that none cuts into the picture
    const float length = _way.length();
    physics::RaycastHitResult wall;
    if (!_physics.SphereCast(from, Margin, direction, wall, length, _walls)) {
        return length;
    }
    const core::Vector3 held = wall.point + wall.normal * Margin;
    return std::clamp((held - from).dot(direction), 0.0f, length);
}

void SceneCameraController::SetActive(bool isActive) {
    if (_camera) {
        _camera->priority = isActive ? ActivePriority : InactivePriority;
        _camera->Object().SetActive(isActive);
    }
}

} // namespace battle
