/*
 * Turns bullets, grenades, contacts and explosions into lines and effects. Update draws what is
 * still in flight, frame by frame, while the event handlers draw what happens in between, such as
 * the last stretch of a bullet up to its contact. Both ways meet in DrawTracer, which relies on
 * the frame time that Update stores. The ray events keep track of the local player's target and
 * draw nothing.
 */
#include "sandbox/Shots.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "platform/drawing/Lens.h"

#include <algorithm>

namespace sandbox {

using core::QuaternionUtility::LookRotation;
using core::QuaternionUtility::Rotate;
using platform::Color;

void Shots::Update(float deltaTime) {
    // Stored before the tracers are drawn, since DrawTracer takes their length from it.
    _frameSeconds = deltaTime;
    for (const weapons::Bullet& bullet : _entities.Values<weapons::Bullet>()) {
        if (!bullet.IsMeleeBullet) {
            DrawTracer(bullet.MovingStrategy->Position(), bullet);
        }
    }
    for (auto [id, grenade] : _entities.All<weapons::Grenade>()) {
        DrawStar(_entities.Get<physics::PhysTransform>(id)->Position(), 0.2f, {1, 0.85f, 0.2f}, 0);
        if (grenade.OwnerId == _localPlayer.EntityId()) {
            DrawArc(grenade.Trajectory.Positions());
        }
    }
}

void Shots::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    for (const weapons::BulletContactData& contact : contacts) {
        if (!contact.Bullet.IsMeleeBullet) {
            // A bullet may meet something before any frame has shown it, so its way to the contact
            // is drawn here too.
            DrawTracer(contact.Point, contact.Bullet);
        }
        if (contact.DamageablePlayerId.IsNull()) {
            MarkWall(contact);
        } else if (contact.DamageablePlayerId != _localPlayer.EntityId()) { // nobody sees his own wounds
            _effects.Play("Player hit", contact.Point, platform::LookAlong(contact.Normal().normalized()));
        }
    }
}

void Shots::MarkWall(const weapons::BulletContactData& contact) {
    const core::Vector3 way = -contact.Normal().normalized();
    physics::RaycastHitResult wall;
    // The ray starts one metre outside the surface and runs two metres inwards, so it finds the
    // wall even if the contact lies slightly in front of or behind it. If no part of the map is
    // there, no mark is left.
    if (_physics.Raycast(contact.Point - way, way, wall, 2, physics::LayerMasks::Map())) {
        _effects.Play("Wall hit", wall.point, platform::LookAlong(wall.normal));
        _effects.Play("Bullet hole", wall.point, platform::LookAlong(wall.normal));
    }
}

void Shots::OnExplosion(const weapons::ExplosionSignal& signal) {
    constexpr float UsualRadius = 5;
    // A radius of 10 doubles the size of blast and scorch mark.
    const float scale = signal.Radius() / UsualRadius;
    _effects.Play("Explosion", signal.Position, {}, scale);
    physics::RaycastHitResult ground;
    // Starts half a metre up so that a blast on the floor doesn't begin inside it, and reaches 1.5
    // metres below the blast. Higher explosions leave no mark.
    if (_physics.Raycast(signal.Position + btVector3(0, 0.5f, 0), {0, -1, 0}, ground, 2, physics::LayerMasks::Map())) {
        _effects.Play("Scorch mark", ground.point, platform::LookAlong(ground.normal), scale);
    }
}

void Shots::DrawTracer(const core::Vector3& head, const weapons::Bullet& bullet) {
    constexpr float Shortest = 5;                           // metres
    static const core::Vector3 toMuzzle(0.1f, -0.2f, 0.5f); // shots start beside the eye, weapons are held lower
    const core::Vector3& direction = bullet.MovingStrategy->Direction();
    const core::Ray& launch = bullet.LaunchRay;
    const float step = bullet.MovingStrategy->Velocity() * _frameSeconds; // or slow frames would leave gaps
    // At 300 metres per second, a frame of 0.05 s gives 15 metres; a frame of 0.01 s would give 3
    // and is raised to 5.
    const float length = std::max(step, Shortest);
    const bool isNew = head.distance(launch.Origin) <= length;
    const core::Vector3 tail =
        isNew ? launch.Origin + Rotate(LookRotation(launch.Direction), toMuzzle) : head - direction * length;
    _effects.Flash("Tracer", tail, head);
}

void Shots::DrawArc(std::span<const core::Vector3> points) {
    // Starting at 1 pairs each point with the one before; no points or a single one draw nothing.
    for (size_t i = 1; i < points.size(); ++i) {
        _host.Lines().AddLine(points[i - 1], points[i], {0.5f, 1, 0.6f, 0.6f});
    }
}

void Shots::DrawStar(const core::Vector3& middle, float size, const Color& color, float seconds) {
    for (const core::Vector3& arm : {core::Vector3(size, 0, 0), {0, size, 0}, {0, 0, size}}) {
        _host.Lines().AddLine(middle - arm, middle + arm, color, seconds);
    }
}

void Shots::OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float) {
    if (playerId == _localPlayer.EntityId()) {
        _target = damageableId;
    }
}

void Shots::OnDamageableExitRay(core::EntityId playerId, core::EntityId) {
    if (playerId == _localPlayer.EntityId()) {
        // Clears the target whoever was left, so the exit from an old target has to come before
        // the entry to a new one.
        _target = {};
    }
}

} // namespace sandbox
