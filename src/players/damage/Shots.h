#pragma once

#include "inventory/Instances.h"
#include "players/damage/DamageEntry.h"

#include <algorithm>
#include <cmath>
#include <span>

// One shot can deal damage several times: through its pellets, or through a rocket and its explosion.

namespace players {

inline bool IsSameShot(const DamageEntry& first, const DamageEntry& second,
                       const inventory::IWeaponInstancesDatabase& weapons) {
    constexpr double MaxSeconds = 0.2; // pellets may hit in different frames; no shotgun fires again so soon
    if (first.Dealer != second.Dealer || std::abs(first.Timestamp - second.Timestamp) >= MaxSeconds) {
        return false;
    }
    if (first.DamageType == inventory::EDamageType::Explosive) {
        return second.DamageType == inventory::EDamageType::Explosive;
    }
    const auto weapon = weapons.TryGet(first.DamageItemId);
    return first.DamageItemId == second.DamageItemId && weapon && weapon->BulletsInSpread > 1;
}

/// Whether a single shot or melee attack dealt all of the damage.
inline bool IsSingleAttack(std::span<const DamageEntry> damages, const inventory::IWeaponInstancesDatabase& weapons) {
    return !damages.empty() && std::ranges::all_of(damages.subspan(1), [&](const DamageEntry& damage) {
        return IsSameShot(damages.front(), damage, weapons);
    });
}

} // namespace players
