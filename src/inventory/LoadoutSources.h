#pragma once

#include "inventory/Loadout.h"

// Interfaces that provide loadouts and the weapon upgrades for them.

namespace inventory {

/// Builds loadouts from the choices and the equipment of the local player.
class IPlayerLoadoutInfoBuilder {
public:
    virtual ~IPlayerLoadoutInfoBuilder() = default;
    virtual PlayerLoadoutInfo GetPlayerLoadoutInfo() const = 0;
    /// Returns the basis for bots' loadouts: the player's own, with abilities of level 1 and without consumables.
    virtual PlayerLoadoutInfo GetBotLoadoutInfo() const = 0;
};

class IWeaponUpgradesController {
public:
    virtual ~IWeaponUpgradesController() = default;
    /// Returns the upgrade levels of the player's weapons.
    virtual core::Dictionary<ItemId, int32_t> GetAllUpgrades() const = 0;
};

} // namespace inventory
