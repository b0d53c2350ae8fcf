/*
 * Gathers a new player's hit boxes into its Body component, then moves them every frame to the
 * pose in which the figure is displayed. Registration comes first, because placement works through
 * the two shared pointers in Body and skips one that is still null. Switching the boxes on and off
 * goes over the transform's children instead, so it needs no registration.
 */
#include "players/bodies/HitBoxes.h"

#include "core/math/LayerMaskApi.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "players/movement/PlayerRigidbody.h"

#include <cmath>

namespace players {

void BodyHitCollidersFiller::OnPlayerAdded(const PlayerAddedSignal& signal) {
    const auto body = _entities.Get<Body>(signal.Player.EntityId);
    const auto transform = _entities.Get<physics::PhysTransform>(signal.Player.EntityId);
    if (!body || !transform) {
        return;
    }
    const int layer = core::LayerMaskApi::NameToLayer("Body Hitboxes");
    for (const auto& child : transform->Children()) {
        if (child->Layer != layer) {
            continue;
        }
        // A box needs both parts: the marker tells which limb it is, and the collision object goes
        // into the list below.
        const auto* marker = child->GetComponent<physics::BodyLimbBehaviourPlain>();
        if (!marker || !child->CollisionObject()) {
            core::Logger::LogError("The hit box {0} of skin {1} belongs to no limb.", child->Name, signal.Profile.Skin);
            continue;
        }
        (marker->Limb == EBodyLimb::Head ? body->HeadHitCollider : body->BodyHitCollider) = child;
        // The list holds raw pointers and owns nothing. If several boxes belong to one limb, the
        // list keeps them all, but the shared pointer keeps the last.
        body->HitColliders.push_back(&child->CollisionObject()->NativeCollisionObject());
        child->ExternalSync = true;
    }
}

void PlayerCollidersController::SetEnabled(core::EntityId playerId, bool isEnabled) {
    const auto transform = _entities.Get<physics::PhysTransform>(playerId);
    if (!transform) {
        return;
    }
    // There is no layer test here, so every child with a collision object is switched.
    for (const auto& child : transform->Children()) {
        if (child->CollisionObject()) {
            child->CollisionObject()->SetEnabled(isEnabled);
        }
    }
}

void HitBoxesDriver::EarlyUpdate(float) {
    for (auto [id, body] : _entities.All<Body>()) {
        Place(id);
    }
}

void HitBoxesDriver::Place(core::EntityId playerId) {
    constexpr float NeckLength = 0.38f; // metres from the head's pivot up to its centre
    // How far a running figure's head moves sideways with the player, down and forwards, in metres for each metre per
    // second.
    constexpr float LeanPerSpeed = 0.028f;
    constexpr float SinkPerSpeed = 0.006f;
    constexpr float StoopPerSpeed = 0.012f;
    const auto* body = _entities.TryGet<Body>(playerId);
    const auto* player = _entities.TryGet<physics::PhysTransform>(playerId);
    if (!body || !player) {
        return;
    }
    // Position and rotation fall back separately: a replicated pose without a rotation still
    // supplies the feet.
    const auto seen = _poses ? _poses->DisplayedPose(*player) : std::nullopt;
    const core::Vector3 feet = seen ? seen->Position : player->DisplayedPosition();
    const core::Quaternion stance = seen && seen->Rotation ? *seen->Rotation : player->Rotation();
    const auto place = [&](const std::shared_ptr<physics::PhysTransform>& box, const core::Vector3& offset,
                           const core::Quaternion& rotation) {
        if (box) {
            box->SetPositionAndRotation(feet + core::QuaternionUtility::Rotate(stance, box->LocalPosition() + offset),
                                        rotation);
        }
    };
    const auto* motion = _entities.TryGet<PlayerRigidbody>(playerId);
    // Turned into the player's own frame, because the offsets built from it are turned back by the
    // stance when a box is placed.
    const core::Vector3 velocity =
        motion ? core::QuaternionUtility::Rotate(stance.inverse(), motion->Velocity) : core::Vector3();
    // Vertical speed is left out, so jumping or falling alone doesn't move the head.
    const float speed = std::hypot(velocity.x(), velocity.z());
    // Running sideways at 5 m/s gives (0.14, -0.03, 0.06).
    const core::Vector3 lean(velocity.x() * LeanPerSpeed, -speed * SinkPerSpeed, speed * StoopPerSpeed);
    const core::Vector3 neck(0, NeckLength, 0);
    // The head turns about its pivot, not its centre, so its centre swings on the neck. Looking 30
    // degrees down moves it by about (0, -0.05, 0.19); looking level, the two neck terms cancel
    // out.
    const core::Quaternion bow = core::QuaternionUtility::RotationAxisDeg({1, 0, 0}, -body->Look.y);
    place(body->BodyHitCollider, {}, stance);
    place(body->HeadHitCollider, lean + core::QuaternionUtility::Rotate(bow, neck) - neck, stance * bow);
}

} // namespace players
