/*
 * Reads, prices and raises the upgrade levels of weapons and abilities, and lists the abilities
 * unlocked between two player levels. Both controllers share the templates below, which find an
 * entry by its text id through a member pointer. A purchase runs from TryUpgrade through Buy,
 * which checks level, price and balance, then raises the level through TryUpgradeForFreeCheat and
 * finally charges the inventory. Levels are clamped when they are read, so a stored level may be
 * higher than the one reported.
 */
#include "meta/weapons/Upgrades.h"

namespace meta {

namespace {

/// Returns the upgrade level of an item, clamped to the valid range. Items without an entry have the default level of
/// `Entry`.
template <class Entry, class Id>
int32_t LevelOf(const std::vector<Entry>& upgrades, std::string Entry::*idOf, const Id& id, int32_t highest) {
    // A default-constructed entry supplies the starting level: 0 for weapons, 1 for abilities.
    const int32_t lowest = Entry().Level;
    const auto found = std::ranges::find(upgrades, id.ToText(), idOf);
    // The inner max keeps the bounds of clamp in order. An ability without rows has a highest
    // level of 0 but a lowest of 1, and clamp is undefined for reversed bounds. With a highest
    // level of 5, a stored 7 reads as 5.
    return found == upgrades.end() ? lowest : std::clamp(found->Level, lowest, std::max(lowest, highest));
}

// Doesn't check the level's range, so callers must call CanBeRaised first.
template <class Data, class Entry, class Id>
void SetLevel(Stored<Data>& stored, std::string Entry::*idOf, const Id& id, int32_t level) {
    std::vector<Entry>& upgrades = stored.Data().Upgrades;
    auto found = std::ranges::find(upgrades, id.ToText(), idOf);
    if (found == upgrades.end()) {
        // Inserting at the end may reallocate the vector, so `found` takes the returned iterator
        // to the new entry.
        found = upgrades.insert(found, Entry());
        (*found).*idOf = id.ToText();
    }
    found->Level = level;
    // Saving comes last, so that a new entry is stored with its id and its final level together.
    stored.Save();
    core::Logger::Log("{0} upgraded to level {1}!", id, found->Level);
}

template <class Id>
bool CanBeRaised(const IUpgrades<Id>& upgrades, const Id& id) {
    if (!upgrades.CanUpgrade(id)) {
        core::Logger::LogError("Can't upgrade {0}. Max level reached!", id);
        return false;
    }
    return true;
}

/// Upgrades first and pays afterwards, so that listeners to the payment see the new level.
template <class Id>
bool Buy(IUpgrades<Id>& upgrades, const Id& id, IInventory& inventory) {
    if (!CanBeRaised(upgrades, id)) {
        return false;
    }
    // The price must be read before the upgrade, because afterwards GetUpgradePrice would return
    // the price of the level after that.
    const std::optional<UpgradePrice> price = upgrades.GetUpgradePrice(id);
    if (!price) {
        core::Logger::LogError("Current ability not found: {0}. Level = {1}", id, upgrades.GetUpgradeLevel(id));
        return false;
    }
    if (inventory.GetAmount(price->Currency) < price->Amount) {
        core::Logger::LogWarning("Can't upgrade {0}. Not enough currency: {1}!", id, price->Currency);
        return false;
    }
    // The result can be ignored: this call repeats the CanBeRaised check that has already passed
    // above.
    upgrades.TryUpgradeForFreeCheat(id);
    if (price->Amount > 0) {
        inventory.Remove(price->Currency, price->Amount);
    }
    return true;
}

} // namespace

int32_t WeaponUpgradesController::GetUpgradeLevel(const ItemId& id) const {
    return LevelOf(_stored.Get().Upgrades, &PlayerWeaponUpgradeData::WeaponId, id, GetMaxUpgradeLevel(id));
}

int32_t WeaponUpgradesController::GetMaxUpgradeLevel(const ItemId& id) const {
    const weapons::WeaponUpgradesModel* model = _table.TryGet(id);
    // A weapon without a model has a highest level of 0, so CanUpgrade is false for it and it has
    // no price.
    return model ? static_cast<int32_t>(model->Upgrades().size()) : 0;
}

std::optional<UpgradePrice> WeaponUpgradesController::GetUpgradePrice(const ItemId& id) const {
    if (!CanUpgrade(id)) {
        return {};
    }
    // CanUpgrade guarantees that the model exists and that the index is in range. Entry n holds
    // the price of going from level n to n + 1: with three entries, level 2 reads the last one,
    // and level 3 has already returned above.
    const weapons::UpgradeModel& next = _table.Get(id)->Upgrades().at(static_cast<size_t>(GetUpgradeLevel(id)));
    return UpgradePrice{next.Price, next.PriceType};
}

bool WeaponUpgradesController::TryUpgrade(const ItemId& id) {
    return Buy(*this, id, _inventory);
}

bool WeaponUpgradesController::TryUpgradeForFreeCheat(const ItemId& id) {
    if (!CanBeRaised(*this, id)) {
        return false;
    }
    SetLevel(_stored, &PlayerWeaponUpgradeData::WeaponId, id, GetUpgradeLevel(id) + 1);
    return true;
}

core::Dictionary<ItemId, int32_t> WeaponUpgradesController::GetAllUpgrades() const {
    core::Dictionary<ItemId, int32_t> levels;
    for (const PlayerWeaponUpgradeData& upgrade : _stored.Get().Upgrades) {
        const ItemId weapon(upgrade.WeaponId);
        // Reports the clamped level instead of the raw stored one.
        levels.Set(weapon, GetUpgradeLevel(weapon));
    }
    return levels;
}

bool WeaponUpgradesController::HasAnyUpgrades() const {
    // Looks at the raw stored levels, so an upgraded weapon counts even if the table no longer has
    // a model for it.
    return std::ranges::any_of(_stored.Get().Upgrades, [](const auto& upgrade) { return upgrade.Level > 0; });
}

int32_t AbilityUpgradesController::GetUpgradeLevel(const AbilityId& id) const {
    return LevelOf(_stored.Get().Upgrades, &PlayerAbilityUpgradeData::AbilityId, id, GetMaxUpgradeLevel(id));
}

const inventory::ABaseAbilityItem* AbilityUpgradesController::FindRow(const AbilityId& id, int32_t level) const {
    if (IsPassive(id)) {
        return _passives.GetPassiveAbility(id, level);
    }
    return _abilities.GetAbility(id, level);
}

int32_t AbilityUpgradesController::GetMaxUpgradeLevel(const AbilityId& id) const {
    const auto rows = [&](const auto& table) {
        return std::ranges::count(table.AllItems(), id, &inventory::ABaseAbilityItem::AbilityId);
    };
    // Levels start at 1, so an ability with 4 rows can be upgraded three times. With 12 rows, the
    // result is 10.
    return std::min(static_cast<int32_t>(IsPassive(id) ? rows(_passives) : rows(_abilities)), MaxLevel);
}

std::optional<UpgradePrice> AbilityUpgradesController::GetUpgradePrice(const AbilityId& id) const {
    // The row of the current level holds the price of leaving it. If the row is missing, there is
    // no price, and Buy refuses the upgrade.
    const inventory::ABaseAbilityItem* row = CanUpgrade(id) ? FindRow(id, GetUpgradeLevel(id)) : nullptr;
    return row ? std::optional(UpgradePrice{row->UpgradePrice, row->UpgradePriceType}) : std::nullopt;
}

bool AbilityUpgradesController::TryUpgrade(const AbilityId& id) {
    return Buy(*this, id, _inventory);
}

bool AbilityUpgradesController::TryUpgradeForFreeCheat(const AbilityId& id) {
    if (!CanBeRaised(*this, id)) {
        return false;
    }
    // An ability without an entry reads as level 1, so its first upgrade stores 2.
    SetLevel(_stored, &PlayerAbilityUpgradeData::AbilityId, id, GetUpgradeLevel(id) + 1);
    return true;
}

std::vector<AbilityId> UnlockedAbilitiesProvider::GetAbilities(int32_t fromLevel, int32_t toLevel) const {
    std::vector<AbilityId> abilities;
    for (const LevelModel& level : _levels.Values()) {
        // The lower bound is exclusive, so that consecutive ranges don't repeat an ability: from 3
        // to 5 covers levels 4 and 5.
        if (fromLevel < level.Level && level.Level <= toLevel) {
            for (const std::string& id : level.Abilities) {
                abilities.emplace_back(id);
            }
        }
    }
    return abilities;
}

} // namespace meta
