#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

#include <span>
#include <vector>

namespace players {
class IPlayerBusSubscriber;
}

// Who sees whom.

namespace weapons {

class IVisionLineRayCast {
public:
    virtual ~IVisionLineRayCast() = default;
    /// Players are never in the way.
    virtual bool IsUnobstructed(const core::Vector3& origin, const core::Vector3& destination) const = 0;
};

class IPlayerSquareVision {
public:
    virtual ~IPlayerSquareVision() = default;
    /// Finds those of the players whom the current one sees, itself excepted, within a square pyramid around its aim.
    virtual void CheckVision(core::EntityId currentPlayerId, std::span<const core::EntityId> allPlayers,
                             std::vector<core::EntityId>& visible, float visionDistance, float visionAngle,
                             bool skipRaycast) const = 0;
};

/// A player without a team is its own enemy, one with a team its own friend.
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

/// The device's player sees another one in another way than before.
struct PlayerCameraVisibilityChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId OwnerId;
    core::EntityId PlayerId;
    VisionData Current;
    VisionData Previous;
};

} // namespace weapons
