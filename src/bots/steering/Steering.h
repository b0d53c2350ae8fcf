#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "players/registry/Players.h"

#include <optional>

namespace physics {
class PhysTransform;
}

namespace bots {

struct AiComponent;

/// Component: the point that a bot walks to in a straight line.
struct AiSteering {
    core::Vector3 Destination;
    float SpeedMultiplier = 1;
};

/// Whether bots of the same team should make room for this player.
inline bool IsPerson(const players::Player& player) {
    return player.Type == players::EPlayerType::Local || player.Type == players::EPlayerType::Remote;
}

/// Returns the stick input that moves a player straight to a point, whichever way the player faces.
core::Vector2 StickTowards(const physics::PhysTransform& player, const core::Vector3& point, float speedMultiplier);
/// Returns the direction in which a bot's stick moves it, or nullopt if the bot can't step aside, e.g. in a jump.
std::optional<core::Vector3> GetMovement(const core::EntitiesContext& entities, const AiComponent& bot);
/// Changes stick input so that a bot backs away from an enemy at close range, unless the bot has nothing to shoot with.
/// Returns no input for a bot whose properties forbid movement.
core::Vector2 KeepDistance(const core::EntitiesContext& entities, core::EntityId bot, core::Vector2 stick);

/// Moves bots over short distances without a path.
class ISteeringSystem {
public:
    virtual ~ISteeringSystem() = default;

    virtual bool IsDestinationReached(core::EntityId bot) const = 0;
    /// Moves the bot towards its destination for one frame.
    virtual void Update(core::EntityId bot) = 0;
    /// Returns where a step would end, or nullopt if something is in the way or there is no ground. The direction is a
    /// unit vector relative to the bot: x right, z ahead.
    virtual std::optional<core::Vector3> TryMoveTo(core::EntityId bot, const core::Vector3& relativeDirection,
                                                   float distance) const = 0;
};

} // namespace bots
