#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

#include <limits>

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
    core::EntityId CurrentEnemyTarget;
};

} // namespace bots
