#include "weapons/aiming/PlayerAimingController.h"

#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "weapons/Arms.h"

namespace weapons {

PlayerAimingController::PlayerAimingController(core::EntitiesContext& entities, const IWeaponDatabase& weapons,
                                               const IWeaponMuzzleProvider& muzzles, physics::IPhysAPI& physics,
                                               const players::BodySettings& settings, ILagCompensation* lagCompensation)
    : _entities(entities),
      _weapons(weapons),
      _muzzles(muzzles),
      _physics(physics),
      _settings(settings),
      _lagCompensation(lagCompensation),
      _obstacles(physics::LayerMasks::Aimable()),
      _map(physics::LayerMasks::Map()) {}

void PlayerAimingController::Update(float) {
    for (auto [id, body] : _entities.All<players::Body>()) {
        body.MuzzlePosition = _muzzles.GetMuzzlePosition(id);
        const core::Ray* ray = _rays.Find(id);
        const AimRay aim = ray ? FromPlayer(id, body, *ray) : GetAimRayAndLookAtPoint(id, body);
        body.Aim = aim.Ray;
        body.LookAt = aim.LookAt;
    }
    _rays = {};
}

AimRay PlayerAimingController::FromPlayer(core::EntityId playerId, const players::Body& body,
                                          const core::Ray& ray) const {
    constexpr float Tolerance = 0.15f; // metres; players aren't exactly where they are on their own screens
    constexpr float MaxView = 2;       // metres from the head to the third-person view
    if (_lagCompensation) {
        _lagCompensation->RewindFor(playerId);
    }
    const core::Vector3 target = GetTargetPoint(playerId, body, ray);
    if (_lagCompensation) {
        _lagCompensation->RestoreCurrent();
    }
    // The middle between the eyes and the muzzle of a player who faces the target. Someone who stands sideways to it
    // could hold the muzzle round a corner.
    const core::Vector3 middle = (_settings.CameraOffset + _settings.PlayerMuzzlePosition) / 2;
    const float yaw = players::GetLookAt(ray.Direction, {}).x;
    const core::Vector3 head =
        _entities.Get<physics::PhysTransform>(playerId)->DisplayedPosition() +
        core::QuaternionUtility::Rotate(core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw), middle);
    const core::Vector3 offset = ray.Origin - head;
    const core::Vector3 start = head + core::Vector3Utility::ClampMagnitude(offset, Tolerance);
    return FromMuzzle(start, ray, target, IsThirdPerson(playerId, body) && offset.length() < MaxView);
}

core::Ray PlayerAimingController::GetCameraLookRay(core::EntityId playerId, const players::Body& body) const {
    const core::Vector3 eyes = _entities.Get<physics::PhysTransform>(playerId)->DisplayedPoint(_settings.CameraOffset);
    if (!IsThirdPerson(playerId, body)) {
        return {eyes, GetLookDirection(body)};
    }
    const core::Vector3 view =
        eyes + core::QuaternionUtility::Rotate(GetLookRotation(body), {body.ViewOffset.x, body.ViewOffset.y, 0});
    const bool isInWall = _physics.Linecast(eyes, view, _map); // or behind one
    return {isInWall ? eyes : view, GetLookDirection(body)};
}

bool PlayerAimingController::IsThirdPerson(core::EntityId playerId, const players::Body& body) const {
    const Weapon* weapon = _weapons.TryGet(playerId);
    const auto* arms = _entities.TryGet<ArmsContext>(playerId);
    const bool isReloading = arms && arms->CurrentState == EArmsState::Reloading; // with the weapon lowered
    return body.ViewOffset != core::Vector2() && !(weapon && weapon->WasAiming && !isReloading);
}

core::Vector3 PlayerAimingController::GetTargetPoint(core::EntityId playerId, const players::Body& body,
                                                     const core::Ray& camera) const {
    constexpr float MaxDistance = 100; // greatest distance of the point aimed at, in metres
    physics::RaycastHitResult hit;
    if (!_physics.Raycast(camera.Origin, camera.Direction, hit, MaxDistance, _obstacles, false, body.HitColliders)) {
        return camera.GetPoint(MaxDistance);
    }
    if (hit.collider->GetId() == playerId) {
        core::Logger::LogWarning("Ray collides with the owner's body! PlayerId={0}", playerId);
    }
    return hit.point;
}

static bool IsBehindMuzzle(const players::Body& body, const core::Ray& camera, const core::Vector3& lookAt) {
    return core::Vector3Utility::Angle(camera.Direction, lookAt - body.MuzzlePosition) > 90;
}

bool PlayerAimingController::IsMuzzleInCollider(core::EntityId playerId, const players::Body& body) const {
    const core::Ray camera = GetCameraLookRay(playerId, body);
    return IsBehindMuzzle(body, camera, GetTargetPoint(playerId, body, camera));
}

AimRay PlayerAimingController::GetAimRayAndLookAtPoint(core::EntityId playerId, const players::Body& body) const {
    constexpr float MinDistance = 1; // metres from the eyes; shots at closer points start at the eyes
    constexpr float LookAtFromEye = 5;
    const core::Ray camera = GetCameraLookRay(playerId, body);
    const core::Vector3 lookAt = GetTargetPoint(playerId, body, camera);
    const Weapon* weapon = _weapons.TryGet(playerId);
    const bool isThirdPerson = IsThirdPerson(playerId, body);
    if ((weapon && weapon->WasAiming && !isThirdPerson) ||
        camera.Origin.distance2(lookAt) < MinDistance * MinDistance || IsBehindMuzzle(body, camera, lookAt)) {
        return {camera, camera.GetPoint(LookAtFromEye)};
    }
    return FromMuzzle(body.MuzzlePosition, camera, lookAt, isThirdPerson);
}

AimRay PlayerAimingController::FromMuzzle(const core::Vector3& muzzle, const core::Ray& view,
                                          const core::Vector3& lookAt, bool isThirdPerson) const {
    const core::Ray shot{muzzle, (lookAt - muzzle).normalized()};
    if (!isThirdPerson) {
        return {shot, lookAt};
    }
    constexpr float Margin = 0.1f;    // metres; the point may be on a wall itself
    physics::RaycastHitResult corner; // in front of the muzzle, but not of the camera
    const float distance = lookAt.distance(shot.Origin) - Margin;
    return _physics.Raycast(shot.Origin, shot.Direction, corner, distance, _map) ? AimRay{shot, corner.point}
                                                                                 : AimRay{view, lookAt};
}

} // namespace weapons
