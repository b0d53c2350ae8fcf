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
        const core::Vector2 look = body.Look;
        if (ray) {
            body.Look = players::GetLookAt(ray->Direction, {}); // where the player looked when they attacked
        }
        const AimRay aim = GetAimRayAndLookAtPoint(id, body);
        body.Aim = aim.Ray;
        body.LookAt = aim.LookAt;
        if (ray) {
            body.Aim = FromPlayer(id, body, *ray);
            body.LookAt = body.Aim.GetPoint(aim.LookAt.distance(aim.Ray.Origin));
        }
        body.Look = look;
    }
    _rays = {};
}

core::Ray PlayerAimingController::FromPlayer(core::EntityId playerId, const players::Body& body,
                                             const core::Ray& ray) const {
    constexpr float MaxDistance = 0.5f; // metres; from farther away, players could shoot over or round their cover
    const core::Vector3 start = body.Aim.Origin;
    // In third person, shots start at the camera or at the muzzle. That depends on corners and on other players, who
    // are elsewhere on the player's screen.
    for (const core::Vector3& possible : {start, body.MuzzlePosition, GetCameraLookRay(playerId, body).Origin}) {
        if (ray.Origin.distance(possible) < MaxDistance && !_physics.Linecast(possible, ray.Origin, _map)) {
            return ray;
        }
    }
    if (_lagCompensation) {
        _lagCompensation->RewindFor(playerId);
    }
    const core::Vector3 target = GetTargetPoint(playerId, body, ray);
    if (_lagCompensation) {
        _lagCompensation->RestoreCurrent();
    }
    const core::Vector3 direction = target - start;
    const bool isAhead = direction.dot(ray.Direction) > MaxDistance; // otherwise, the point is beside the player
    return {start, isAhead ? core::Vector3(direction.normalized()) : ray.Direction};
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
    const core::Ray shot{body.MuzzlePosition, (lookAt - body.MuzzlePosition).normalized()};
    if (!isThirdPerson) {
        return {shot, lookAt};
    }
    constexpr float Margin = 0.1f;    // metres; the point may be on a wall itself
    physics::RaycastHitResult corner; // in front of the muzzle, but not of the camera
    const float distance = lookAt.distance(shot.Origin) - Margin;
    return _physics.Raycast(shot.Origin, shot.Direction, corner, distance, _map) ? AimRay{shot, corner.point}
                                                                                 : AimRay{camera, lookAt};
}

} // namespace weapons
