#pragma once

#include "inventory/Loadout.h"

// What loadouts are made from.

namespace inventory {

/// Makes loadouts from what the player of this device has chosen and owns.
class IPlayerLoadoutInfoBuilder {
public:
    virtual ~IPlayerLoadoutInfoBuilder() = default;
    virtual PlayerLoadoutInfo GetPlayerLoadoutInfo() const = 0;
    /// What bots start from: the same with abilities of the first level, and no consumables.
    virtual PlayerLoadoutInfo GetBotLoadoutInfo() const = 0;
};

class IWeaponUpgradesController {
public:
    virtual ~IWeaponUpgradesController() = default;
    /// The levels to which the player has brought its weapons.
    virtual core::Dictionary<ItemId, int32_t> GetAllUpgrades() const = 0;
};

} // namespace inventory
