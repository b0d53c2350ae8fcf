#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

#include <limits>
#include <optional>
#include <vector>

namespace bots {

/// A bot's knowledge of one player. Times are in seconds of game time.
struct MemoryRecord {
    static constexpr float Never = -std::numeric_limits<float>::infinity();

    float TimeNoticed = Never;    // start of the current encounter
    float TimeLastSensed = Never; // last time the bot saw or heard the player, or was hit by them
    float TimeBecameVisible = Never;
    float TimeLastVisible = 0;
    float TimeLastDamaged = 0;
    core::Vector3 LastSensedPosition;
    float SqrDistance = std::numeric_limits<float>::infinity();
    bool IsVisible = false;
    // Whether the line of sight to the player was clear at the last look or noise; false after a noise out of earshot.
    bool IsUnobstructed = false;
};

/// Component: the players that a bot has noticed, and its current target.
struct SensoryMemory {
    core::Dictionary<core::EntityId, MemoryRecord> SensedPlayers;
    core::EntityId CurrentEnemyTarget; // null if there is none
};

/// Accesses a bot's memory of its current target and other players. The null id counts as an unknown player.
class ISensoryMemoryController {
public:
    virtual ~ISensoryMemoryController() = default;

    virtual bool IsOpponentUnobstructed(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    virtual bool IsOpponentVisible(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    virtual std::optional<core::Vector3> TryGetLastRecordedPositionOfOpponent(const SensoryMemory& memory,
                                                                              core::EntityId opponent) const = 0;
    /// Returns the squared distance; infinite if it was never measured.
    virtual float GetSqrDistanceToOpponent(const SensoryMemory& memory, core::EntityId opponent) const = 0;

    // Returns how long the opponent has been visible without a break, in seconds like all times here; 0 if it isn't
    // visible.
    virtual float GetTimeOpponentHasBeenVisible(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    /// Returns the time since the opponent was last sensed; 0 if it isn't visible.
    virtual float GetTimeSinceLastSensed(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    virtual float GetTimeSinceLastDamaged(const SensoryMemory& memory, core::EntityId opponent) const = 0;
    /// Returns the time since the opponent was last visible; the largest float if the bot has no record of the
    /// opponent.
    virtual float GetTimeOpponentHasBeenOutOfView(const SensoryMemory& memory, core::EntityId opponent) const = 0;

    /// Adds all players, including friends, who were sensed recently and whose squared distance was at most
    /// `sqrDistance` when last measured.
    virtual void
    FillListOfRecentlySensedOpponents(const SensoryMemory& memory, std::vector<core::EntityId>& result,
                                      float sqrDistance = std::numeric_limits<float>::infinity()) const = 0;
    /// Whether the target has been visible for long enough to be aimed at. The required time grows with the distance.
    virtual bool IsAimingTimeAfterSenseExpired(const SensoryMemory& memory, float aimingSenseReaction,
                                               float aimingSenseReactionDistancePenalty) const = 0;

    /// Makes the bot forget when it last sensed a player, who then no longer counts as recently sensed. Doesn't change
    /// whether the player is visible.
    virtual void ForgetPlayer(SensoryMemory& memory, core::EntityId player) const = 0;
};

} // namespace bots
