#include "sandbox/Shots.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace sandbox {

using core::QuaternionUtility::LookRotation;
using core::QuaternionUtility::Rotate;
using platform::Color;

void Shots::Update(float deltaTime) {
    _frameSeconds = deltaTime;
    for (const weapons::Bullet& bullet : _entities.Values<weapons::Bullet>()) {
        if (!bullet.IsMeleeBullet) {
            DrawTracer(bullet.MovingStrategy->Position(), bullet);
        }
    }
    for (auto [id, grenade] : _entities.All<weapons::Grenade>()) {
        DrawStar(_entities.Get<physics::PhysTransform>(id)->Position(), 0.2f, {1, 0.85f, 0.2f}, 0);
        if (grenade.OwnerId == _viewpoint.player) {
            DrawArc(grenade.Trajectory.Positions());
        }
    }
}

void Shots::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    constexpr float MarkSeconds = 8;
    constexpr float BloodSeconds = 0.3f;
    for (const weapons::BulletContactData& contact : contacts) {
        if (!contact.Bullet.IsMeleeBullet) {
            DrawTracer(contact.Point, contact.Bullet);
        }
        if (contact.DamageablePlayerId.IsNull()) {
            DrawStar(contact.Point, 0.05f, {0.1f, 0.1f, 0.1f}, MarkSeconds);
        } else {
            DrawStar(contact.Point, 0.1f, {0.9f, 0.15f, 0.1f}, BloodSeconds);
        }
    }
}

void Shots::OnExplosion(const weapons::ExplosionSignal& signal) {
    constexpr float Seconds = 0.4f;
    DrawStar(signal.Position, signal.Radius(), {1, 0.6f, 0.2f}, Seconds);
}

void Shots::DrawTracer(const core::Vector3& head, const weapons::Bullet& bullet) {
    constexpr float Shortest = 5; // metres
    constexpr float Seconds = 0.05f;
    static const core::Vector3 toMuzzle(0.1f, -0.2f, 0.5f); // shots start beside the eye, weapons are held lower
    const core::Vector3& direction = bullet.MovingStrategy->Direction();
    const core::Ray& launch = bullet.LaunchRay;
    const float step = bullet.MovingStrategy->Velocity() * _frameSeconds; // or slow frames would leave gaps
    const float length = std::max(step, Shortest);
    const bool isNew = head.distance(launch.Origin) <= length;
    const core::Vector3 tail =
        isNew ? launch.Origin + Rotate(LookRotation(launch.Direction), toMuzzle) : head - direction * length;
    _host.Lines().AddLine(tail, head, {1, 0.9f, 0.55f, 0.9f}, Seconds);
}

void Shots::DrawArc(std::span<const core::Vector3> points) {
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
    if (playerId == _viewpoint.player) {
        _target = damageableId;
    }
}

void Shots::OnDamageableExitRay(core::EntityId playerId, core::EntityId) {
    if (playerId == _viewpoint.player) {
        _target = {};
    }
}

} // namespace sandbox
