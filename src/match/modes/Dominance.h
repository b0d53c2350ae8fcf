#pragma once

#include "core/entities/EntitiesContext.h"
#include "game/ids/PlayerTeam.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/contacts/PhysEventsProvider.h"

#include <span>

// How a place on the map is held: by standing on it.

namespace match {

/// Who holds a place.
struct Dominance {
    game::EPlayerTeam Team = game::EPlayerTeam::None; // None: nobody, or several teams
    float CaptureSpeed = 0;                           // of the fastest of them

    bool operator==(const Dominance&) const = default;
};

/// The dead don't count.
Dominance GetDominance(const core::EntitiesContext& entities, std::span<const core::EntityId> players);

/// Calls back with each entity that comes into the place, or leaves it.
template <class F>
void WatchPlace(physics::PhysTransform& place, core::Lifetime& lifetime, physics::CallbackType type, F callback) {
    place.EventsProvider().SubscribeTrigger(
        lifetime,
        [callback](physics::APhysCollisionObject&, physics::APhysCollisionObject& other) { callback(other.Id); }, type);
}

} // namespace match
