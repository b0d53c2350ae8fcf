/*
 * Takes a player's body from creation to landing. One filler asks for the physics object and the
 * other wraps its rigid body in a PlayerRigidbody component, so the second must be notified after
 * the first. The listener then enables that body at each spawn and keeps dead players in _falling
 * until DisableFallenBody reports that nothing is left to do.
 */
#include "players/movement/PlayerBodies.h"

#include "core/Errors.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "players/movement/GroundTester.h"

namespace players {

void PlayerPhysObjectFiller::OnAdded(const PlayerAddedSignal& signal) {
    _creator.CreatePhysObject(signal.Profile.Skin.ToText(), signal.Player.EntityId);
}

void PlayerPhysObjectFiller::OnRemoved(const PlayerRemovedSignal& signal) {
    _creator.Destroy(signal.Player.EntityId);
}

std::shared_ptr<PlayerRigidbody>
PlayerRigidbodyFactory::CreatePlayerRigidbody(const physics::PhysTransform& transform,
                                              const RigidbodyPlayerControllerSettings& settings) {
    auto body = std::make_shared<PlayerRigidbody>();
    body->RigidBody = transform.Rigidbody();
    if (!body->RigidBody) {
        throw core::ArgumentError("A player's transform must have a rigid body.", "transform");
    }
    body->RigidBody->SetOverrideGravity(true);
    body->RigidBody->SetGravity({});
    body->GroundTester = std::make_shared<GroundTester>(*body->RigidBody, settings);
    return body;
}

void PlayerRigidbodyFiller::OnAdded(const PlayerAddedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    const auto transform = _entities.Get<physics::PhysTransform>(id);
    if (!transform) {
        throw core::InvalidOperationError("Cannot create a player's body before its physics object.");
    }
    _entities.Add(id, PlayerRigidbodyFactory::CreatePlayerRigidbody(*transform, _settings));
}

void PlayerRigidbodyFiller::OnRemoved(const PlayerRemovedSignal& signal) {
    _entities.Remove<PlayerRigidbody>(signal.Player.EntityId);
}

void PlayerRigidbodyListener::OnPlayerEnable(const PlayerEnableSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    // A player may spawn again before the old fall has ended. A leftover entry would disable the
    // new body at its first touch of the ground.
    std::erase(_falling, id);
    _controller.SetEnable(id, true);
    _controller.SetKinematic(id, !_network.IsSimulationEnabled(id));
}

void PlayerRigidbodyListener::OnPlayerDead(const PlayerDeadSignal& signal) {
    if (!DisableFallenBody(signal.Player.EntityId)) {
        _falling.push_back(signal.Player.EntityId);
    }
}

void PlayerRigidbodyListener::Update(float) {
    // The predicate also disables the body, so an entry goes in the same update in which its
    // player lands.
    std::erase_if(_falling, [this](core::EntityId id) { return DisableFallenBody(id); });
}

bool PlayerRigidbodyListener::DisableFallenBody(core::EntityId playerId) {
    const auto* body = _entities.TryGet<PlayerRigidbody>(playerId);
    // IsGrounded already holds slightly above the ground. A body disabled there would hang in the
    // air, because disabled bodies get no more movement steps.
    const bool isLanded = body && body->IsGrounded && body->GroundTester->IsTouching(body->GroundDistance);
    if (isLanded) {
        _controller.SetEnable(playerId, false);
    }
    return !body || isLanded;
}

} // namespace players
