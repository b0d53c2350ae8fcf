#pragma once

#include "core/entities/EntitiesContext.h"
#include "game/ids/PlayerTeam.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/contacts/PhysEventsProvider.h"

#include <span>

// Areas on the map that teams hold by standing in them.

namespace match {

/// Metres from the centre of an area to the sides of the square that is painted on the ground. Players count while they
/// are on the paint.
constexpr float AreaReach = 2.4f;

/// The team that holds an area.
struct Dominance {
    game::EPlayerTeam Team = game::EPlayerTeam::None; // None if nobody or several teams are in the area
    float CaptureSpeed = 0;                           // the highest among the team's players in the area

    bool operator==(const Dominance&) const = default;
};

/// Finds the team that holds an area with these players in it. Dead players don't count.
Dominance GetDominance(const core::EntitiesContext& entities, std::span<const core::EntityId> players);

/// Calls `callback` with each entity that enters the area, or with each that leaves it, depending on `type`.
template <class F>
void WatchArea(physics::PhysTransform& area, core::Lifetime& lifetime, physics::CallbackType type, F callback) {
    area.EventsProvider().SubscribeTrigger(
        lifetime,
        [callback](physics::APhysCollisionObject&, physics::APhysCollisionObject& other) { callback(other.Id); }, type);
}

} // namespace match
