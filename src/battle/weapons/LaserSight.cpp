/*
 * Casts a ray in each frame and draws a beam from the weapon's laser to the point hit. The ray and
 * the beam differ: the ray is blended from the view and the weapon, so the dot can lie under the
 * crosshair while the line still leaves the laser.
 */
#include "battle/weapons/LaserSight.h"

#include "core/math/VectorUtility.h"
#include "physics/queries/LayerMasks.h"
#include "players/bodies/Body.h"

#include <algorithm>

namespace battle {

LaserSightController::LaserSightController(platform::Host& host, const LaserSightSettings& settings,
                                           const IMainCameraProvider& camera, const ILocalPlayerProvider& localPlayer,
                                           const IWeaponViewProvider& weapons, const core::EntitiesContext& entities,
                                           const physics::IPhysAPI& physics)
    : _settings(settings),
      _camera(camera),
      _localPlayer(localPlayer),
      _weapons(weapons),
      _entities(entities),
      _physics(physics),
      _layers(physics::LayerMasks::Aimable()) {
    platform::SceneObject& laser = host.Tree().Add("Laser");
    _beam = laser.Add<platform::Line>(platform::EffectLibrary::Shared().GetRibbon("Laser"));
    // The dot is a child object, so it can be switched off without the beam.
    _dot = laser.AddChild("Dot");
    _dot->Add<platform::MeshView>(platform::Meshes::Sphere(),
                                  platform::Material{{1, 0.12f, 0.08f}, platform::Pattern::Plain, 1});
}

core::Ray LaserSightController::Aim(const platform::SceneObject& laser) const {
    constexpr float Ahead = 0.3f; // metres from the laser to the start of the beam
    const platform::SceneObject& eye = _camera.Get().Object();
    const core::Vector3 look = eye.Forward();
    const core::Vector3 forward = laser.Forward();
    const core::Vector3 origin = laser.Position() + forward * Ahead;
    // A point on the view ray, as far from the eye as the origin is, so that the blend starts at a
    // similar depth.
    const core::Vector3 beside = eye.Position() + look * eye.Position().distance(origin);
    const float angle = core::Vector3Utility::Angle(look, forward);
    // With the default curve, 12 degrees give 0, the crosshair's ray; 23.5 give 0.5; and 35 give
    // 1, the laser's own ray. The clamp keeps a differently configured curve from pushing the
    // blend beyond either ray.
    const float part = std::clamp(_settings.LaserFromViewDirToWeaponDirCurve.Evaluate(angle), 0.0f, 1.0f);
    return {beside.lerp(origin, part), look.lerp(forward, part).normalized()};
}

void LaserSightController::LateUpdate(float) {
    constexpr float LaserDotMaxDistance = 100;
    if (!_dot || !_beam) {
        return;
    }
    // Hidden before the checks, so that an early return leaves nothing from the last frame.
    _dot->SetActive(false);
    _beam->points.clear();
    const core::EntityId self = _localPlayer.EntityId();
    const IWeaponView* weapon = _weapons.GetWeaponView(self);
    const platform::SceneObject* laser = weapon ? weapon->Attachment(inventory::EAttachmentType::Laser) : nullptr;
    const auto* body = _entities.TryGet<players::Body>(self);
    if (!laser || !laser->IsActive() || !body) {
        return;
    }
    const core::Ray aim = Aim(*laser);
    physics::RaycastHitResult hit;
    if (!_physics.Raycast(aim.Origin, aim.Direction, hit, LaserDotMaxDistance, _layers, false, body->HitColliders)) {
        return;
    }
    constexpr float Radius = 0.012f;
    // Added to the radius per metre of distance, so that the dot is visible from far away.
    constexpr float Growth = 0.0016f;
    // This gives 0.028 at 10 metres and 0.172 at 100, measured from the start of the ray.
    const float radius = Radius + Growth * hit.distance;
    _dot->SetPosition(hit.point);
    _dot->SetLocalScale({radius, radius, radius});
    _dot->SetActive(true);
    _beam->points.assign({laser->Position(), hit.point});
}

} // namespace battle
