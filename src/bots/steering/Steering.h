#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

#include <optional>

namespace physics {
class PhysTransform;
}

namespace bots {

/// Component: where a bot goes in a straight line.
struct AiSteering {
    core::Vector3 Destination;
    float SpeedMultiplier = 1;
};

/// The stick that leads a player from where it stands straight to a point, whichever way it looks.
core::Vector2 StickTowards(const physics::PhysTransform& player, const core::Vector3& point, float speedMultiplier);
/// The stick that leads on the same way, but back from an enemy in whose face the bot stands, unless the bot has
/// nothing to shoot with. Nowhere for a bot whose properties hold it in its place.
core::Vector2 KeepDistance(const core::EntitiesContext& entities, core::EntityId bot, core::Vector2 stick);

/// Leads bots over short distances without a path. Acts only for whom it is called.
class ISteeringSystem {
public:
    virtual ~ISteeringSystem() = default;

    virtual bool IsDestinationReached(core::EntityId bot) const = 0;
    /// One frame's move towards the destination.
    virtual void Update(core::EntityId bot) = 0;
    /// Where a step ends if nothing stands in the way and there is ground. The direction is a unit vector as the bot
    /// sees it: x right, z ahead.
    virtual std::optional<core::Vector3> TryMoveTo(core::EntityId bot, const core::Vector3& relativeDirection,
                                                   float distance) const = 0;
};

} // namespace bots
