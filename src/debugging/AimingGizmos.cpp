/*
 * Turns aiming data into debug lines, without changing the aim itself. PlayerAimingDebugGizmo
 * redraws the current aim in OnGizmo, while its bullet handlers and Update react to single shots
 * and leave lines that last for BulletDrawTime. AimingAssistDrawing shows the local player's zones
 * as seen from the current camera. ThrowDebugGizmo works out both possible throws afresh on each
 * call, from the player's hand and look-at point. Players that lack a needed component are
 * skipped.
 */
#include "debugging/AimingGizmos.h"

#include "core/math/Angles.h"
#include "debugging/GizmoColors.h"
#include "net/sync/SharedDebugInfo.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "weapons/Grenades.h"
#include "weapons/TargetCapture.h"

namespace debugging {

using namespace GizmoColors;
using core::EntityId;
using core::Vector3;
using platform::Color;

namespace {

constexpr float BulletDrawTime = 10; // seconds

} // namespace

void PlayerAimingDebugGizmo::Ray(const core::Ray& ray, float length, const Color& color, float seconds) {
    _lines.AddLine(ray.Origin, ray.GetPoint(length), color, seconds);
}

void PlayerAimingDebugGizmo::OnGizmo() {
    for (const players::Player* player : GetDebugEntities<players::Player>(_players, _entities, DrawAllPlayers)) {
        Draw(*player);
    }
}

// Needs a body and a weapon in hand, because the ray starts from the body's aim and ends at the
// weapon's range.
void PlayerAimingDebugGizmo::Draw(const players::Player& player) {
    constexpr float Point = 0.02f;
    const EntityId id = player.EntityId;
    const auto* weapon = _entities.TryGet<weapons::Weapon>(id);
    const auto* body = _entities.TryGet<players::Body>(id);
    if (!weapon || !weapon->WeaponInstance || !body) {
        return;
    }
    const weapons::AimRay aim = _aiming.GetAimRayAndLookAtPoint(id, *body);
    const float distance = weapon->WeaponInstance->Distance;
    // The cone is yellow while it holds no target and red once it does. Beam takes the full
    // opening angle, so Accuracy is drawn as the whole width, not as the half to either side.
    if (DrawCone) {
        _pen.Beam(aim.Ray, weapon->Accuracy.Accuracy, distance, _targets.GetTargetsInAim(id).empty() ? Yellow : Red);
    }
    if (DrawCameraRay) {
        const core::Ray look = _aiming.GetCameraLookRay(id, *body);
        _pen.Sphere(look.Origin, Point, Green);
        Ray(look, 100, Green);
    }
    const auto* zones = _entities.TryGet<weapons::AimingZones>(id); // null for bots
    if (DrawMagneticTarget && _magnetism && zones) {
        const bool isBent = _magnetism->CanMagnetismBeApplied(aim.Ray, *weapon, *zones);
        // Without a bend, the cyan ray is the plain aim ray and lies exactly under the white one
        // drawn below. A separate cyan line therefore means that magnetism is changing the shot.
        Ray(isBent ? _magnetism->ApplyMagnetism(aim.Ray, *weapon, *zones) : aim.Ray, distance, Cyan);
    }
    Ray(aim.Ray, distance, White);
    _pen.Sphere(aim.Ray.Origin, Point, Red);
    // Red warns that the muzzle is inside a collider, e.g. when the player stands close to a wall.
    _pen.Sphere(body->MuzzlePosition, Point, _aiming.IsMuzzleInCollider(id, *body) ? Red : Blue);
    _pen.Sphere(aim.LookAt, 0.1f, White);
}

void PlayerAimingDebugGizmo::OnBulletLaunch(const weapons::BulletLaunchSignal& signal) {
    if (!DrawBulletsGizmos) {
        return;
    }
    // A launch is reported once, not in each frame, so its line needs a duration to be seen.
    Ray({signal.From, signal.Direction}, 20, Blue, BulletDrawTime);
    // The owner may have no body, and then only the ray is drawn.
    if (const auto* body = _entities.TryGet<players::Body>(signal.OwnerId)) {
        _pen.Sphere(body->LookAt, 0.1f, White, BulletDrawTime);
    }
}

void PlayerAimingDebugGizmo::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    if (DrawBulletsGizmos) {
        for (const weapons::BulletContactData& contact : contacts) {
            _pen.Sphere(contact.Point, 0.05f, Red, BulletDrawTime);
        }
    }
}

// The server's shots arrive as shared state, not as signals, so this compares each player's last
// direction with the one seen before. A shot in exactly the same direction as the previous one
// doesn't count as new.
void PlayerAimingDebugGizmo::Update(float) {
    for (const auto [id, info] : _entities.All<net::SharedDebugInfo>()) {
        const core::Ray& shot = info.LastBulletRay;
        // The exchange must run even while drawing is switched off. Otherwise, switching it on
        // would show an old shot as if it were new.
        const bool isNew = std::exchange(_receivedShots.GetOrAdd(id), shot.Direction) != shot.Direction;
        if (isNew && DrawServerBulletsGizmos) {
            Ray(shot, 20, Magenta, BulletDrawTime);
        }
    }
}

// Draws nothing for an id without a transform, so callers can pass a target that may not exist.
void AimingAssistDrawing::MarkAbove(EntityId player, float height, float radius, const Color& color) {
    if (const auto* transform = _entities.TryGet<physics::PhysTransform>(player)) {
        _pen.Sphere(transform->Position() + Vector3(0, height, 0), radius, color);
    }
}

void AimingAssistDrawing::Draw(bool showsCones, bool showsSpheres) {
    const EntityId self = _localPlayer.EntityId();
    const auto* weapon = _entities.TryGet<weapons::Weapon>(self);
    const auto* zones = _entities.TryGet<weapons::AimingZones>(self);
    const auto* character = _entities.TryGet<players::Character>(self);
    const battle::ICameraController* camera = _cameras.Current();
    // Also covers the time after death, when the zones have no use.
    if (!camera || !zones || !weapon || !weapon->WeaponInstance || !character || character->Health <= 0) {
        return;
    }
    if (showsSpheres) {
        // The markers differ in height and get smaller towards the top, so a player listed in
        // several zones shows a stack of them instead of spheres in one place.
        const auto mark = [&](const std::vector<EntityId>& players, float height, float radius, const Color& color) {
            for (const EntityId player : players) {
                MarkAbove(player, height, radius, color);
            }
        };
        mark(zones->RedZone, 2, 0.125f, Red);
        mark(zones->YellowZone, 2.125f, 0.1f, Yellow);
        mark(zones->GreenZone, 2.25f, 0.0625f, Green);
        MarkAbove(zones->MainTarget, 2.5f, 0.05f, Magenta);
    }
    if (showsCones) {
        const inventory::WeaponInstance& held = *weapon->WeaponInstance;
        // The red beam has this angle, and the other zones are factors of it. With an angle of 4
        // degrees and a YellowZone of 1.5, the yellow beam is 6 degrees wide.
        const float angle = _zones.GetHorizontalAimAngle(self);
        _pen.Beam(camera->GetAim(), angle, held.Distance, Red);
        _pen.Beam(camera->GetAim(), angle * held.AimingAssist.YellowZone, held.Distance, Yellow);
        _pen.Beam(camera->GetAim(), angle * held.AimingAssist.GreenZone, held.Distance, Green);
    }
}

void ThrowDebugGizmo::OnGizmo() {
    constexpr float StepSeconds = 0.1f;
    for (const players::Player* player : GetDebugEntities<players::Player>(_players, _entities, DrawAllPlayers)) {
        const auto* feet = _entities.TryGet<physics::PhysTransform>(player->EntityId);
        const auto* body = _entities.TryGet<players::Body>(player->EntityId);
        if (!feet || !body) {
            continue;
        }
        const Vector3 hand = weapons::GetHandPosition(feet->Position(), feet->Rotation());
        // This trajectory is needed only for its launch speed. The angles below are solved for
        // that speed, so that the drawn throws are as strong as a real one.
        weapons::TrajectoryData aimed(_settings.ThrowStrength, _settings.ThrowAngle);
        aimed.RefreshTrajectory(*feet, GetThrowAim(*body), hand);
        const float speed = aimed.Velocity().length();
        const auto angles = weapons::TrajectoryMath::GetAngleToHitTarget(speed, hand, body->LookAt);
        if (!angles) {
            continue;
        }
        const Vector3 direction = body->LookAt - hand;
        // Must be a horizontal unit vector, or the start velocity below wouldn't have the length
        // of the speed.
        const Vector3 ahead = Vector3(direction.x(), 0, direction.z()).safeNormalize();
        for (const auto& [angle, color] : {std::pair(angles->Low, Green), {angles->High, Yellow}}) {
            // The angles count down from 180, so 135 means a rise of 45 degrees. At a speed of 10,
            // this gives about 7.07 forwards and 7.07 upwards.
            const float rise = (180 - angle) * core::RadiansPerDegree;
            const Vector3 start = (ahead * std::cos(rise) + Vector3(0, std::sin(rise), 0)) * speed;
            const float ground = body->LookAt.y();
            // At 0.1 s per step, 40 places cover about 4 seconds of flight.
            std::array<Vector3, 40> places, speeds;
            const int32_t count =
                weapons::TrajectoryMath::CalculateTrajectory(places, speeds, hand, start, StepSeconds, ground);
            // The count is the index of the last place rather than the number of places: the loop
            // reads one place ahead, and the label below stands at places[count].
            for (int32_t i = 0; i < count; ++i) {
                _lines.AddLine(places[i], places[i + 1], color);
            }
            // The height is taken relative to the target, so that the flight ends at the target's
            // level. The step is 0.01 s, ten times finer than for drawing, because the label shows
            // tenths of a second.
            const float seconds =
                weapons::TrajectoryMath::GetTimeToHitTarget(hand - Vector3(0, ground, 0), start, StepSeconds / 10);
            _lines.AddLabel(places[count], core::Format("{0:F1} s", seconds), color);
        }
    }
}

} // namespace debugging
