#pragma once

#include "core/tables/Database.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"

#include <vector>

// The cost of weapon upgrades, and the damage that they add.

namespace weapons {

/// The prices and damage bonuses of a weapon's upgrade levels. Levels without a price don't exist.
struct WeaponDamageUpgradesDatabaseModel {
    std::string WeaponId;
    int32_t Price1 = 0;
    inventory::ECurrencyType PriceType1 = inventory::ECurrencyType::Cores;
    float Rate1 = 0; // the fraction of the damage that this level adds
    int32_t Price2 = 0;
    inventory::ECurrencyType PriceType2 = inventory::ECurrencyType::Cores;
    float Rate2 = 0;
    int32_t Price3 = 0;
    inventory::ECurrencyType PriceType3 = inventory::ECurrencyType::Cores;
    float Rate3 = 0;
    int32_t Price4 = 0;
    inventory::ECurrencyType PriceType4 = inventory::ECurrencyType::Cores;
    float Rate4 = 0;
    int32_t Price5 = 0;
    inventory::ECurrencyType PriceType5 = inventory::ECurrencyType::Cores;
    float Rate5 = 0;

    const std::string& RowId() const { return WeaponId; }
};
BOOST_DESCRIBE_STRUCT(WeaponDamageUpgradesDatabaseModel, (),
                      (WeaponId, Price1, PriceType1, Rate1, Price2, PriceType2, Rate2, Price3, PriceType3, Rate3,
                       Price4, PriceType4, Rate4, Price5, PriceType5, Rate5))

/// The config record "WeaponUpgradesDatabase".
struct WeaponUpgradesDatabaseAsset {
    static constexpr const char* ConfigName = "WeaponUpgradesDatabase";

    std::vector<WeaponDamageUpgradesDatabaseModel> Models;
};
BOOST_DESCRIBE_STRUCT(WeaponUpgradesDatabaseAsset, (), (Models))

struct UpgradeModel {
    int32_t Level = 0; // 1 to 5
    int32_t Price = 0;
    inventory::ECurrencyType PriceType = inventory::ECurrencyType::Cores;
    float Rate = 0;
};

/// The upgrades of one weapon. A weapon that hasn't been upgraded has level 0.
class WeaponUpgradesModel {
public:
    explicit WeaponUpgradesModel(inventory::ItemId weaponId, std::vector<UpgradeModel> upgrades = {});

    const inventory::ItemId& WeaponId() const { return _weaponId; }
    const std::vector<UpgradeModel>& Upgrades() const { return _upgrades; }

    /// Returns the extra damage of a weapon at this level, as a fraction of its normal damage; 0 if the level doesn't
    /// exist.
    float GetRateOnLevel(int32_t level) const;
    /// Returns the price of the next upgrade for a weapon at this level; 0 if there is none.
    int32_t GetPrice(int32_t level) const;

private:
    inventory::ItemId _weaponId;
    std::vector<UpgradeModel> _upgrades;
    std::vector<float> _rates; // extra damage at each level, as a fraction of the normal damage; starts with level 0
};

using IWeaponUpgradesDatabase = core::IDatabase<inventory::ItemId, WeaponUpgradesModel>;

class WeaponUpgradesDatabase final : public core::Extends<core::ADatabase<inventory::ItemId, WeaponUpgradesModel>> {
public:
    explicit WeaponUpgradesDatabase(const WeaponUpgradesDatabaseAsset& asset);
};

} // namespace weapons
