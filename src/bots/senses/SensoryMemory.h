#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

#include <limits>
#include <optional>
#include <vector>

namespace bots {

/// What a bot knows of one player. Times are in game seconds.
struct MemoryRecord {
    static constexpr float Never = -std::numeric_limits<float>::infinity();

    float TimeLastSensed = Never; // seen or heard
    float TimeBecameVisible = Never;
    float TimeLastVisible = 0;
    float TimeLastDamaged = 0;
    core::Vector3 LastSensedPosition;
    float SqrDistance = std::numeric_limits<float>::infinity();
    bool IsVisible = false;
    bool IsUnobstructed = false; // nothing stands between the two
};

/// Component: the players a bot has noticed, and whom of them it is after.
struct SensoryMemory {
    core::Dictionary<core::EntityId, MemoryRecord> SensedPlayers;
    core::EntityId CurrentEnemyTarget; // null when there is none
};

/// Asks a bot's memory about an opponent, the current target or another. Of the null id it knows nothing.
class ISensoryMemoryController {
public:
    virtual ~ISensoryMemoryController() = default;

    virtual bool IsOpponentUnobstructed(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    virtual bool IsOpponentVisible(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    virtual std::optional<core::Vector3> TryGetLastRecordedPositionOfOpponent(const SensoryMemory& memory,
                                                                              core::EntityId opponent) const = 0;
    /// The squared distance; infinite for who was never measured.
    virtual float GetSqrDistanceToOpponent(const SensoryMemory& memory, core::EntityId opponent) const = 0;

    // Times in seconds.
    /// How long the opponent has been visible without a break; 0 for who is not.
    virtual float GetTimeOpponentHasBeenVisible(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    /// Since the opponent was last sensed; 0 for who is not visible.
    virtual float GetTimeSinceLastSensed(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    virtual float GetTimeSinceLastDamaged(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    /// The largest number for who was never sensed.
    virtual float GetTimeOpponentHasBeenOutOfView(const SensoryMemory& memory, core::EntityId opponent) const = 0;

    /// Adds those, friends too, who were sensed within the memory's span and no further away when last measured.
    virtual void
    FillListOfRecentlySensedOpponents(const SensoryMemory& memory, std::vector<core::EntityId>& result,
                                      float sqrDistance = std::numeric_limits<float>::infinity()) const = 0;
    /// Whether the target has been visible for long enough to be aimed at: seconds, and more for each metre.
    virtual bool IsAimingTimeAfterSenseExpired(const SensoryMemory& memory, float aimingSenseReaction,
                                               float aimingSenseReactionDistancePenalty) const = 0;

    /// Forgets a player, as if it had not been sensed for long. Whether it is visible stays.
    virtual void ForgetPlayer(SensoryMemory& memory, core::EntityId player) const = 0;
};

} // namespace bots
