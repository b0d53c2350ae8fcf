/*
 * Links a player's physics events to the listeners for interactables. The filler makes a
 * controller for an added player and removes it from the database when the player leaves, and the
 * controller reports to the handler it was given. PlayerCollisionHandler stores nothing about
 * single players, so one instance can serve all the controllers.
 */
#pragma once

#include "core/container/List.h"
#include "core/entities/EntityIdDatabase.h"
#include "physics/TransformDatabase.h"
#include "players/bodies/Interactables.h"
#include "players/registry/PlayerServices.h"

namespace players {

/// Component: forwards a player's contacts with objects on the "Interactable" layer.
class PlayerCollisionController final : public core::Implements<core::IDisposable> {
public:
    // The transform is used only to subscribe, but the callbacks keep a reference to the handler.
    PlayerCollisionController(core::EntityId entityId, physics::PhysTransform& transform,
                              IPlayerCollisionHandler& handler);

    // Ends the lifetime with which every subscription in the constructor was made.
    void Dispose() override { _contacts.End(); }

private:
    bool CheckLayer(const physics::PhysTransform* other) const;

    // Looked up by name once, so that each contact costs only a comparison of numbers.
    int _interactableLayer;
    core::Lifetime _contacts;
};

using IPlayerCollisionControllersDatabase = core::IEntityIdDatabase<PlayerCollisionController>;

class PlayerCollisionControllersFiller final : public core::Implements<IPlayerFiller> {
public:
    PlayerCollisionControllersFiller(IPlayerCollisionControllersDatabase& controllers, IPlayerCollisionHandler& handler,
                                     const physics::ITransformDatabase& transforms)
        : _controllers(controllers), _handler(handler), _transforms(transforms) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal& signal) override;

private:
    // None of these is owned, so all three must outlive the filler.
    IPlayerCollisionControllersDatabase& _controllers;
    IPlayerCollisionHandler& _handler;
    const physics::ITransformDatabase& _transforms;
};

/// Notifies the listeners for an interactable's type when a player touches it or moves away.
class PlayerCollisionHandler final : public core::Implements<IPlayerCollisionHandler> {
public:
    PlayerCollisionHandler(const core::List<IPlayerCollisionWithInteractableListener>& collisionListeners,
                           const core::List<IPlayerTriggerWithInteractableListener>& triggerListeners,
                           core::EntitiesContext& entities)
        : _collisionListeners(collisionListeners), _triggerListeners(triggerListeners), _entities(entities) {}

    void OnPlayerCollision(core::EntityId playerId, ECollisionState collisionState,
                           const physics::PhysCollision& collision) override;
    void OnPlayerTrigger(core::EntityId playerId, ECollisionState collisionState,
                         physics::APhysCollisionObject& other) override;

private:
    core::List<IPlayerCollisionWithInteractableListener> _collisionListeners;
    // The order matters here: a listener that returns true hides the event from those after it.
    core::List<IPlayerTriggerWithInteractableListener> _triggerListeners;
    core::EntitiesContext& _entities;
};

} // namespace players
