/*
 * Defines how a player's contact with an object reaches the code that reacts to it. A handler
 * takes the contact first, and listeners get it once the object is known to be an Interactable of
 * their type. Solid contacts and trigger overlaps have separate methods and separate listeners
 * throughout.
 */
#pragma once

#include "core/ids/Ids.h"

namespace physics {
class APhysCollisionObject;
struct PhysCollision;
} // namespace physics

namespace players {

enum class ECollisionState { Enter, Exit };
BOOST_DESCRIBE_ENUM(ECollisionState, Enter, Exit)

enum class EInteractableType { Loot, PickUpArea };
BOOST_DESCRIBE_ENUM(EInteractableType, Loot, PickUpArea)

/// Component: an object that players can touch and use.
struct Interactable {
    EInteractableType Type = EInteractableType::Loot;
};

// Contacts arrive here already filtered by layer, but the object may still have no Interactable
// component, so implementations must look for it.
class IPlayerCollisionHandler {
public:
    virtual ~IPlayerCollisionHandler() = default;
    virtual void OnPlayerCollision(core::EntityId playerId, ECollisionState collisionState,
                                   const physics::PhysCollision& collision) = 0;
    virtual void OnPlayerTrigger(core::EntityId playerId, ECollisionState collisionState,
                                 physics::APhysCollisionObject& other) = 0;
};

// These methods return nothing, so no listener can stop the others of the same type from being
// called.
class IPlayerCollisionWithInteractableListener {
public:
    virtual ~IPlayerCollisionWithInteractableListener() = default;
    virtual EInteractableType InteractableType() const = 0;
    virtual void OnInteractableCollisionEnter(core::EntityId playerId, Interactable& interactable,
                                              const physics::PhysCollision& collision) = 0;
    virtual void OnInteractableCollisionExit(core::EntityId playerId, Interactable& interactable,
                                             const physics::PhysCollision& collision) = 0;
};

/// Listeners are called in order until one returns true.
class IPlayerTriggerWithInteractableListener {
public:
    virtual ~IPlayerTriggerWithInteractableListener() = default;
    virtual EInteractableType InteractableType() const = 0;
    // The object is passed by id, so a listener that needs the Interactable component has to look
    // it up and expect that it may be gone.
    virtual bool OnInteractableTriggerEnter(core::EntityId playerId, core::EntityId interactableId,
                                            physics::APhysCollisionObject& other) = 0;
    virtual bool OnInteractableTriggerExit(core::EntityId playerId, core::EntityId interactableId,
                                           physics::APhysCollisionObject& other) = 0;
};

} // namespace players
