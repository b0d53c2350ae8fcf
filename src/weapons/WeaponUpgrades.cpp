#include "weapons/WeaponUpgrades.h"

#include "inventory/ItemsConst.h"

namespace weapons {

WeaponUpgradesModel::WeaponUpgradesModel(inventory::ItemId weaponId, std::vector<UpgradeModel> upgrades)
    : _weaponId(std::move(weaponId)), _upgrades(std::move(upgrades)), _rates{0} {
    for (const UpgradeModel& upgrade : _upgrades) {
        _rates.push_back(_rates.back() + upgrade.Rate);
    }
}

float WeaponUpgradesModel::GetRateOnLevel(int32_t level) const {
    return level >= 0 && static_cast<size_t>(level) < _rates.size() ? _rates[static_cast<size_t>(level)] : 0;
}

int32_t WeaponUpgradesModel::GetPrice(int32_t level) const {
    return level >= 0 && static_cast<size_t>(level) < _upgrades.size() ? _upgrades[static_cast<size_t>(level)].Price
                                                                       : 0;
}

WeaponUpgradesDatabase::WeaponUpgradesDatabase(const WeaponUpgradesDatabaseAsset& asset)
    : Extends(core::TypeName<WeaponUpgradesDatabase>()) {
    for (const WeaponDamageUpgradesDatabaseModel& row : asset.Models) {
        std::vector<UpgradeModel> upgrades = {{1, row.Price1, row.PriceType1, row.Rate1},
                                              {2, row.Price2, row.PriceType2, row.Rate2},
                                              {3, row.Price3, row.PriceType3, row.Rate3},
                                              {4, row.Price4, row.PriceType4, row.Rate4},
                                              {5, row.Price5, row.PriceType5, row.Rate5}};
        std::erase_if(upgrades, [](const UpgradeModel& upgrade) { return upgrade.Price <= 0; });
        const inventory::ItemId id(row.WeaponId);
        Add(id, std::make_shared<WeaponUpgradesModel>(id, std::move(upgrades)));
    }
    if (!Has(inventory::ItemsConst::Fist)) {
        Add(inventory::ItemsConst::Fist, std::make_shared<WeaponUpgradesModel>(inventory::ItemsConst::Fist));
    }
}

} // namespace weapons
