/*
 * Creates and removes grenades and takes each one from its owner's hand through the throw to the
 * explosion. While a grenade is held, Update calls Hold, which keeps it at the hand and recomputes
 * its arc. Throw launches it with the velocity that Hold last stored, so a grenade must have been
 * held at least once before. From then on Update burns the fuse and watches for the grenade to
 * leave its owner's body, until Blow ends the flight.
 */
#include "weapons/grenades/GrenadeController.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"

#include <algorithm>

namespace weapons {

core::Vector3 GetHandPosition(const core::Vector3& position, const core::Quaternion& rotation) {
    // The offset turns with the body. Without rotation, feet at (2, 0, 5) put the hand at (2.2,
    // 1.5, 5.3).
    const core::Vector3 hand(0.2f, 1.5f, 0.3f); // relative to the feet
    return position + core::QuaternionUtility::Rotate(rotation, hand);
}

core::EntityId GrenadeSpawner::Spawn(core::EntityId playerId, const std::string& physicsTemplate, float lifeTime) {
    const core::EntityId id = _ids.GetEntityId();
    const auto body = _creator.CreatePhysObject(physicsTemplate, id).front()->Rigidbody();
    // The predicted arc uses PhysEngine::Gravity instead, so the two values must agree for the
    // flight to follow it.
    body->SetGravity({0, -10, 0});
    body->SetRestitution(_settings.Restitution);
    body->SetFriction(_settings.Friction);
    _entities.Add(id, std::make_shared<Grenade>(Grenade{
                          .OwnerId = playerId,
                          .CurrentLifeTime = lifeTime,
                          .Trajectory = TrajectoryData(_settings.ThrowStrength, _settings.ThrowAngle),
                      }));
    return id;
}

void GrenadeSpawner::Despawn(core::EntityId grenadeId) {
    _entities.Remove<Grenade>(grenadeId);
    _creator.Destroy(grenadeId);
}

void GrenadeController::PickUpInHand(core::EntityId grenadeId) {
    const auto body = _entities.Get<physics::PhysTransform>(grenadeId)->Rigidbody();
    // The physics engine must not move the body while Hold writes its transform. Throw undoes both
    // settings.
    body->SetEnabled(false);
    body->SetKinematic(true);
    Hold(grenadeId, *_entities.Get<Grenade>(grenadeId));
}

void GrenadeController::Hold(core::EntityId grenadeId, Grenade& grenade) {
    const auto* owner = _entities.TryGet<physics::PhysTransform>(grenade.OwnerId);
    if (!owner) {
        return;
    }
    auto& transform = *_entities.Get<physics::PhysTransform>(grenadeId);
    transform.SetPositionAndRotation(GetHandPosition(owner->Position(), owner->Rotation()), owner->Rotation());
    // This must come after the move, because the arc starts at the grenade's new position.
    grenade.Trajectory.RefreshTrajectory(*owner, GetThrowAim(*_entities.Get<players::Body>(grenade.OwnerId)),
                                         transform.Position());
}

void GrenadeController::Throw(core::EntityId grenadeId, const core::Vector3& velocity) {
    auto& grenade = *_entities.Get<Grenade>(grenadeId);
    const auto body = _entities.Get<physics::PhysTransform>(grenadeId)->Rigidbody();
    if (const auto* owner = _entities.TryGet<physics::PhysTransform>(grenade.OwnerId)) {
        body->NativeRigidbody().setIgnoreCollisionCheck(&owner->CollisionObject()->NativeCollisionObject(), true);
    }
    body->SetKinematic(false);
    body->SetEnabled(true);
    body->SetLinearVelocity(grenade.Trajectory.Velocity() + velocity);
    // Use continuous collision detection, because a fast grenade could otherwise pass through thin walls.
    body->NativeRigidbody().setCcdMotionThreshold(1e-6f);
    body->NativeRigidbody().setCcdSweptSphereRadius(0.05f);
    grenade.State = GrenadeState::CanBlow;
}

void GrenadeController::Blow(core::EntityId grenadeId, const core::Vector3& normal) {
    // The grenade is looked up only after this call, and with TryGet, because the call may lead to
    // its removal.
    OnGrenadeBlow(grenadeId, normal);
    if (auto* grenade = _entities.TryGet<Grenade>(grenadeId)) {
        grenade->State = GrenadeState::None;
    }
}

void GrenadeController::Update(float deltaTime) {
    // Blow can change or remove grenades, so expired ones are collected first and blown up after
    // the loop.
    std::vector<core::EntityId> expired;
    for (auto [id, grenade] : _entities.All<Grenade>()) {
        if (grenade.State != GrenadeState::CanBlow) {
            Hold(id, grenade);
            continue;
        }
        if (!grenade.IsClearOfOwner) {
            UpdateOwnerCollision(id, grenade);
        }
        grenade.CurrentLifeTime -= deltaTime;
        if (grenade.CurrentLifeTime < 0) {
            expired.push_back(id);
        }
    }
    for (const core::EntityId id : expired) {
        Blow(id, {});
    }
}

void GrenadeController::UpdateOwnerCollision(core::EntityId grenadeId, Grenade& grenade) {
    using namespace players::BodyConst;
    constexpr float MinDistance = PlayerRadius + 0.4f; // metres from the vertical axis of the body
    const auto* owner = _entities.TryGet<physics::PhysTransform>(grenade.OwnerId);
    const auto& transform = *_entities.Get<physics::PhysTransform>(grenadeId);
    if (owner) {
        const core::Vector3 offset = transform.Position() - owner->Position();
        // The nearest point on the axis of an upright capsule, relative to the owner's feet. If
        // the radius were 0.4 and the height 1.8, a grenade at height 1.5 would be measured from
        // height 1.4. The clamp needs a height of at least twice the radius.
        const core::Vector3 line(0, std::clamp(offset.y(), PlayerRadius, PlayerHeight - PlayerRadius), 0);
        if (offset.distance(line) < MinDistance) {
            return;
        }
        transform.Rigidbody()->NativeRigidbody().setIgnoreCollisionCheck(
            &owner->CollisionObject()->NativeCollisionObject(), false);
    }
    // Also reached when the owner no longer exists. The flag isn't reset here, so a grenade that
    // flies back can hit its owner.
    grenade.IsClearOfOwner = true;
}

} // namespace weapons
