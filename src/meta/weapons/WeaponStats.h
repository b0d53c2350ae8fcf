#pragma once

#include "meta/weapons/PlayerWeapons.h"
#include "meta/weapons/Upgrades.h"
#include "weapons/WeaponPower.h"

// The weapon stats that the menu displays.

namespace meta {

/// A current value, and the value after a change.
struct Stat {
    int32_t now = 0;
    int32_t next = 0;

    bool operator==(const Stat&) const = default;
};

struct WeaponStatsData {
    int32_t Level = 0;
    int32_t MaxLevel = 0;
    Stat Power;
    Stat Accuracy; // 0 to 100
    Stat Range;    // metres
    Stat Magazine; // rounds
    Stat Damage;   // of one shot, including all its pellets, to a target without armour
    inventory::EDamageType DamageType = inventory::EDamageType::Ballistic;
    bool IsMelee = false;

    bool LevelIsMax() const { return Level >= MaxLevel; }
};

class IWeaponStatsProvider {
public:
    using Attachments = std::vector<const inventory::AttachmentItem*>;

    virtual ~IWeaponStatsProvider() = default;
    /// Returns the stats with the current attachments.
    virtual WeaponStatsData GetStats(const ItemId& weapon) const = 0;
    /// Returns the current stats, and those at the next upgrade level.
    virtual WeaponStatsData GetUpgradeStats(const ItemId& weapon) const = 0;
    /// Returns the current stats, and the stats that the weapon would have with these attachments instead.
    virtual WeaponStatsData GetComparisonStats(const ItemId& weapon, const Attachments& others) const = 0;
};

class WeaponStatsProvider final : public core::Implements<IWeaponStatsProvider> {
public:
    WeaponStatsProvider(const inventory::IWeaponItemsDatabase& weapons, const weapons::IWeaponPowerCalculator& power,
                        const weapons::IWeaponAttachmentsBuffsBuilder& buffs, const IWeaponUpgradesController& upgrades,
                        const ILoadoutWeaponAttachmentStorage& fitted)
        : _weapons(weapons), _power(power), _buffs(buffs), _upgrades(upgrades), _fitted(fitted) {}

    WeaponStatsData GetStats(const ItemId& weapon) const override;
    WeaponStatsData GetUpgradeStats(const ItemId& weapon) const override;
    WeaponStatsData GetComparisonStats(const ItemId& weapon, const Attachments& others) const override;

private:
    const inventory::IWeaponItemsDatabase& _weapons;
    const weapons::IWeaponPowerCalculator& _power;
    const weapons::IWeaponAttachmentsBuffsBuilder& _buffs;
    const IWeaponUpgradesController& _upgrades;
    const ILoadoutWeaponAttachmentStorage& _fitted;
};

/// Decides whether to show hints about weapon upgrades.
class WeaponUpgradeAvailabilityProvider final {
public:
    WeaponUpgradeAvailabilityProvider(const IWeaponUpgradesController& upgrades,
                                      const IPlayerWeaponsController& weapons, const IInventory& inventory)
        : _upgrades(upgrades), _weapons(weapons), _inventory(inventory) {}

    /// Whether hints are still needed: only until the player has upgraded a weapon.
    bool IsAvailable() const { return !_upgrades.HasAnyUpgrades(); }
    /// Whether the player owns the weapon and can afford its next upgrade.
    bool WeaponIsUpgradable(const ItemId& weapon) const;

private:
    const IWeaponUpgradesController& _upgrades;
    const IPlayerWeaponsController& _weapons;
    const IInventory& _inventory;
};

} // namespace meta
