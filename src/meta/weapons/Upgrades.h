#pragma once

#include "core/container/Implements.h"
#include "inventory/LoadoutSources.h"
#include "meta/Stored.h"
#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "weapons/WeaponUpgrades.h"

// Upgrades that make weapons and abilities stronger, for in-game currency.

namespace meta {

using inventory::AbilityId;
using inventory::ItemId;

struct PlayerWeaponUpgradeData {
    std::string WeaponId;
    int32_t Level = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerWeaponUpgradeData, (), (WeaponId, Level))

struct PlayerWeaponUpgradesData {
    static constexpr const char* StoreKey = "PlayerWeaponUpgrades";

    std::vector<PlayerWeaponUpgradeData> Upgrades;
};
BOOST_DESCRIBE_STRUCT(PlayerWeaponUpgradesData, (), (Upgrades))

struct PlayerAbilityUpgradeData {
    std::string AbilityId;
    int32_t Level = 1;
};
BOOST_DESCRIBE_STRUCT(PlayerAbilityUpgradeData, (), (AbilityId, Level))

struct PlayerAbilityUpgradesData {
    static constexpr const char* StoreKey = "PlayerAbilityUpgrades";

    std::vector<PlayerAbilityUpgradeData> Upgrades;
};
BOOST_DESCRIBE_STRUCT(PlayerAbilityUpgradesData, (), (Upgrades))

/// The price of the next level.
struct UpgradePrice {
    int32_t Amount = 0;
    ECurrencyType Currency = ECurrencyType::Cores;
};

/// Upgrades for one kind of item, level by level.
template <class Id>
class IUpgrades {
public:
    virtual ~IUpgrades() = default;
    virtual int32_t GetUpgradeLevel(const Id& id) const = 0;
    virtual int32_t GetMaxUpgradeLevel(const Id& id) const = 0;
    /// Returns the price of the next level, or nullopt at the highest level.
    virtual std::optional<UpgradePrice> GetUpgradePrice(const Id& id) const = 0;
    /// Buys the next level. Returns false, without charging anything, if that isn't possible.
    virtual bool TryUpgrade(const Id& id) = 0;

    bool CanUpgrade(const Id& id) const { return GetUpgradeLevel(id) < GetMaxUpgradeLevel(id); }

    // Cheats for testers. TryUpgradeForFreeCheat raises the level without payment. TryUpgrade also uses it, and then
    // takes the payment.

    virtual bool TryUpgradeForFreeCheat(const Id& id) = 0;
    virtual void ResetAllCheat() = 0;
};

/// Upgrades weapons. They start at level 0.
class IWeaponUpgradesController : public core::Implements<IUpgrades<ItemId>, inventory::IWeaponUpgradesController> {
public:
    virtual bool HasAnyUpgrades() const = 0;
};

/// Upgrades abilities. They start at level 1.
class IAbilityUpgradesController : public core::Implements<IUpgrades<AbilityId>> {
public:
    static constexpr int32_t MaxLevel = 10;
};

class WeaponUpgradesController final : public core::Implements<IWeaponUpgradesController> {
public:
    WeaponUpgradesController(Stored<PlayerWeaponUpgradesData>& stored, const weapons::IWeaponUpgradesDatabase& table,
                             IInventory& inventory)
        : _stored(stored), _table(table), _inventory(inventory) {}

    int32_t GetUpgradeLevel(const ItemId& id) const override;
    int32_t GetMaxUpgradeLevel(const ItemId& id) const override;
    std::optional<UpgradePrice> GetUpgradePrice(const ItemId& id) const override;
    bool TryUpgrade(const ItemId& id) override;
    core::Dictionary<ItemId, int32_t> GetAllUpgrades() const override;
    bool HasAnyUpgrades() const override;
    bool TryUpgradeForFreeCheat(const ItemId& id) override;
    void ResetAllCheat() override { _stored.Set({}); }

private:
    Stored<PlayerWeaponUpgradesData>& _stored;
    const weapons::IWeaponUpgradesDatabase& _table;
    IInventory& _inventory;
};

class AbilityUpgradesController final : public core::Implements<IAbilityUpgradesController> {
public:
    AbilityUpgradesController(Stored<PlayerAbilityUpgradesData>& stored,
                              const inventory::IAbilityItemsDatabase& abilities,
                              const inventory::IPassiveAbilityItemsDatabase& passives, IInventory& inventory)
        : _stored(stored), _abilities(abilities), _passives(passives), _inventory(inventory) {}

    int32_t GetUpgradeLevel(const AbilityId& id) const override;
    /// Returns the number of rows that the ability has in its table, up to MaxLevel.
    int32_t GetMaxUpgradeLevel(const AbilityId& id) const override;
    std::optional<UpgradePrice> GetUpgradePrice(const AbilityId& id) const override;
    bool TryUpgrade(const AbilityId& id) override;
    bool TryUpgradeForFreeCheat(const AbilityId& id) override;
    void ResetAllCheat() override { _stored.Set({}); }

private:
    /// Returns the ability's row for this level, or null if there is none.
    const inventory::ABaseAbilityItem* FindRow(const AbilityId& id, int32_t level) const;

    Stored<PlayerAbilityUpgradesData>& _stored;
    const inventory::IAbilityItemsDatabase& _abilities;
    const inventory::IPassiveAbilityItemsDatabase& _passives;
    IInventory& _inventory;
};

/// Provides the abilities that the player has unlocked, and their upgrade levels.
class UnlockedAbilitiesProvider final {
public:
    UnlockedAbilitiesProvider(const IPlayerLevelController& level, const ILevelModelDatabase& levels,
                              const IAbilityUpgradesController& upgrades)
        : _level(level), _levels(levels), _upgrades(upgrades) {}

    std::vector<AbilityId> GetAbilities() const { return GetAbilities(0, _level.Level()); }
    /// Returns the abilities that are unlocked after `fromLevel`, up to and including `toLevel`.
    std::vector<AbilityId> GetAbilities(int32_t fromLevel, int32_t toLevel) const;
    inventory::AbilityData GetAbilityData(const AbilityId& id) const { return {id, _upgrades.GetUpgradeLevel(id)}; }

private:
    const IPlayerLevelController& _level;
    const ILevelModelDatabase& _levels;
    const IAbilityUpgradesController& _upgrades;
};

} // namespace meta
