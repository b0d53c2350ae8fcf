#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

#include <span>
#include <vector>

namespace players {
class IPlayerBusSubscriber;
}

// Which players can see each other.

namespace weapons {

class IVisionLineRayCast {
public:
    virtual ~IVisionLineRayCast() = default;
    /// Whether the line is clear. Players never block it.
    virtual bool IsUnobstructed(const core::Vector3& origin, const core::Vector3& destination) const = 0;
};

class IPlayerSquareVision {
public:
    virtual ~IPlayerSquareVision() = default;
    /// Finds the players that the current player sees in a square pyramid around the aim. Doesn't include the current
    /// player.
    virtual void CheckVision(core::EntityId currentPlayerId, std::span<const core::EntityId> allPlayers,
                             std::vector<core::EntityId>& visible, float visionDistance, float visionAngle,
                             bool skipRaycast) const = 0;
};

/// Tells enemies from friends. A player without a team counts as their own enemy, and a player with a team as their own
/// friend.
class IPlayerTeamFilter {
public:
    virtual ~IPlayerTeamFilter() = default;
    virtual void FilterEnemies(core::EntityId player, std::span<const core::EntityId> allPlayers,
                               std::vector<core::EntityId>& enemies) const = 0;
    virtual void FilterFriends(core::EntityId player, std::span<const core::EntityId> allPlayers,
                               std::vector<core::EntityId>& friends) const = 0;
};

struct VisionData {
    bool IsInCone = false;
    bool IsUnobstructed = false;

    bool IsVisible() const { return IsInCone && IsUnobstructed; }
    bool operator==(const VisionData&) const = default;
};

/// Sent when another player enters or leaves the local player's view, or when the line of sight to them is blocked or
/// cleared.
struct PlayerCameraVisibilityChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId OwnerId;
    core::EntityId PlayerId;
    VisionData Current;
    VisionData Previous;
};

} // namespace weapons
