/*
 * Computes the weapon stats for the menu as pairs of a current and a next value.
 * GetComparisonStats does the main work: it builds one set of buffs from the fitted attachments
 * and one from the given ones, and evaluates both at the same upgrade level. GetStats calls it
 * with the fitted attachments on both sides, and GetUpgradeStats then replaces the next values
 * that depend on the level.
 */
#include "meta/weapons/WeaponStats.h"

#include "players/character/CharacterModel.h"

namespace meta {

namespace {

/// Returns the weapon's accuracy from 0 to 100, based on its spread in degrees.
int32_t AccuracyOf(const inventory::WeaponItem& weapon, const players::BuffedCharacter& buffed) {
    constexpr float Worst = 10;
    constexpr float Best = 100;
    // Only the first accuracy value counts, so the list must not be empty. A higher multiplier
    // narrows the spread: 5 degrees with a multiplier of 2 gives 2.5, and so an accuracy of 75.
    // From 10 degrees upwards the accuracy is 0.
    const float spread = weapon.Accuracy.front() / buffed.BaseAccuracyMultiplier.Value();
    return static_cast<int32_t>((1 - std::clamp(spread / Worst, 0.0f, 1.0f)) * Best);
}

int32_t RangeOf(const inventory::WeaponItem& weapon, const players::BuffedCharacter& buffed) {
    return static_cast<int32_t>(weapon.Distance * buffed.WeaponDistanceMultiplier.Value());
}

int32_t MagazineOf(const inventory::WeaponItem& weapon, const players::BuffedCharacter& buffed) {
    // The modifier is a number of rounds to add, not a factor. Fractions are cut off: 30 plus 4.5
    // gives 34.
    return static_cast<int32_t>(static_cast<float>(weapon.Magazine) + buffed.WeaponMagazineMaxModifier.Value());
}

} // namespace

WeaponStatsData WeaponStatsProvider::GetStats(const ItemId& weapon) const {
    return GetComparisonStats(weapon, _fitted.GetAttachmentItems(weapon));
}

WeaponStatsData WeaponStatsProvider::GetUpgradeStats(const ItemId& weapon) const {
    WeaponStatsData stats = GetStats(weapon);
    // At the highest level, the next values stay equal to the current ones, as GetStats has left
    // them.
    if (!stats.LevelIsMax()) {
        const players::BuffedCharacter buffed = _buffs.GetBuffedCharacter(_fitted.GetAttachmentItems(weapon));
        stats.Damage.next = _power.GetDamage(weapon, stats.Level + 1, buffed);
        stats.Power.next = _power.GetPower(weapon, stats.Level + 1, buffed);
    }
    return stats;
}

WeaponStatsData WeaponStatsProvider::GetComparisonStats(const ItemId& weapon, const Attachments& others) const {
    const inventory::WeaponItem& item = _weapons.Get(weapon);
    const int32_t level = _upgrades.GetUpgradeLevel(weapon);
    const players::BuffedCharacter now = _buffs.GetBuffedCharacter(_fitted.GetAttachmentItems(weapon));
    // `others` replaces the fitted attachments instead of adding to them.
    const players::BuffedCharacter next = _buffs.GetBuffedCharacter(others);
    return {.Level = level,
            .MaxLevel = _upgrades.GetMaxUpgradeLevel(weapon),
            .Power = {_power.GetPower(weapon, level, now), _power.GetPower(weapon, level, next)},
            .Accuracy = {AccuracyOf(item, now), AccuracyOf(item, next)},
            .Range = {RangeOf(item, now), RangeOf(item, next)},
            .Magazine = {MagazineOf(item, now), MagazineOf(item, next)},
            .Damage = {_power.GetDamage(weapon, level, now), _power.GetDamage(weapon, level, next)},
            .DamageType = item.DamageType,
            .IsMelee = item.Type == inventory::EWeaponType::Melee};
}

bool WeaponUpgradeAvailabilityProvider::WeaponIsUpgradable(const ItemId& weapon) const {
    const std::optional<UpgradePrice> price = _upgrades.GetUpgradePrice(weapon);
    // There is no price at the highest level, so the result is false then. An exactly sufficient
    // balance is enough, as in Buy.
    return price && _weapons.HasWeapon(weapon) && _inventory.GetAmount(price->Currency) >= price->Amount;
}

} // namespace meta
