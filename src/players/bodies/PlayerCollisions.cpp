/*
 * Turns physics events of a player's transform into calls to the listeners for interactables. Each
 * player's controller drops contacts outside its layer and passes the rest, with the player's id,
 * to a shared handler. The handler looks up the Interactable that was touched and chooses
 * listeners by its type. Controllers are created and removed with their players, and the handler
 * must outlive their subscriptions.
 */
#include "players/bodies/PlayerCollisions.h"

#include "core/math/LayerMaskApi.h"
#include "physics/PhysCollisionObject.h"
#include "physics/contacts/PhysEventsProvider.h"

namespace players {

PlayerCollisionController::PlayerCollisionController(core::EntityId entityId, physics::PhysTransform& transform,
                                                     IPlayerCollisionHandler& handler)
    : _interactableLayer(core::LayerMaskApi::NameToLayer("Interactable")) {
    using physics::CallbackType;
    physics::PhysEventsProviderBullet& events = transform.EventsProvider();
    // Two passes with two subscriptions each cover entering and leaving, for collisions and for
    // triggers.
    for (const auto& [type, state] : {std::pair(CallbackType::Enter, ECollisionState::Enter),
                                      std::pair(CallbackType::Exit, ECollisionState::Exit)}) {
        // The callbacks keep this controller and the handler by reference, so _contacts has to end
        // before either is destroyed. The state is copied into each callback, because the loop's
        // own variable is gone by the time an event arrives.
        events.SubscribeCollision(
            _contacts,
            [this, entityId, &handler, state = state](const physics::PhysCollision& collision) {
                if (CheckLayer(collision.Transform.get())) {
                    handler.OnPlayerCollision(entityId, state, collision);
                }
            },
            type);
        events.SubscribeTrigger(
            _contacts,
            [this, entityId, &handler, state = state](physics::APhysCollisionObject&,
                                                      physics::APhysCollisionObject& other) {
                if (CheckLayer(other.Transform().get())) {
                    handler.OnPlayerTrigger(entityId, state, other);
                }
            },
            type);
    }
}

// A missing transform counts as the wrong layer, so the handler never gets a collision without one
// from here.
bool PlayerCollisionController::CheckLayer(const physics::PhysTransform* other) const {
    return other && other->Layer == _interactableLayer;
}

void PlayerCollisionControllersFiller::OnAdded(const PlayerAddedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    // A player without a transform gets no controller, and so reports no contacts.
    if (const auto transform = _transforms.Get(id)) {
        _controllers.Add(id, std::make_shared<PlayerCollisionController>(id, *transform, _handler));
    }
}

void PlayerCollisionControllersFiller::OnRemoved(const PlayerRemovedSignal& signal) {
    _controllers.Remove(signal.Player.EntityId);
}

// Needs a collision whose transform isn't null, since it is dereferenced at once; the controller's
// layer check ensures that.
void PlayerCollisionHandler::OnPlayerCollision(core::EntityId playerId, ECollisionState collisionState,
                                               const physics::PhysCollision& collision) {
    // Shared ownership, because picking up the interactable destroys it.
    const auto interactable = _entities.GetShared<Interactable>(collision.Transform->GetId());
    if (!interactable) {
        return;
    }
    for (IPlayerCollisionWithInteractableListener& listener : _collisionListeners) {
        if (listener.InteractableType() != interactable->Type) {
            continue;
        }
        if (collisionState == ECollisionState::Enter) {
            listener.OnInteractableCollisionEnter(playerId, *interactable, collision);
        } else {
            listener.OnInteractableCollisionExit(playerId, *interactable, collision);
        }
    }
}

void PlayerCollisionHandler::OnPlayerTrigger(core::EntityId playerId, ECollisionState collisionState,
                                             physics::APhysCollisionObject& other) {
    const auto transform = other.Transform();
    const core::EntityId id = transform ? transform->GetId() : core::EntityId::Null;
    const auto* interactable = _entities.TryGet<Interactable>(id);
    if (!interactable) {
        return;
    }
    const EInteractableType type = interactable->Type; // copied, because picking up the interactable destroys it
    // From here on only the id and the copied type are used, not the component, since a listener
    // may have destroyed it.
    for (IPlayerTriggerWithInteractableListener& listener : _triggerListeners) {
        // The type is compared first, so listeners for other types are not called. A matching
        // listener that returns false lets the search go on.
        if (listener.InteractableType() == type &&
            (collisionState == ECollisionState::Enter ? listener.OnInteractableTriggerEnter(playerId, id, other)
                                                      : listener.OnInteractableTriggerExit(playerId, id, other))) {
            return;
        }
    }
}

} // namespace players
