#include "meta/weapons/WeaponStats.h"

#include "players/character/CharacterModel.h"

namespace meta {

namespace {

/// From the degrees of its spread.
int32_t AccuracyOf(const inventory::WeaponItem& weapon, const players::BuffedCharacter& buffed) {
    constexpr float Worst = 10;
    constexpr float Best = 100;
    const float spread = weapon.Accuracy.front() / buffed.BaseAccuracyMultiplier.Value();
    return static_cast<int32_t>((1 - std::clamp(spread / Worst, 0.0f, 1.0f)) * Best);
}

int32_t RangeOf(const inventory::WeaponItem& weapon, const players::BuffedCharacter& buffed) {
    return static_cast<int32_t>(weapon.Distance * buffed.WeaponDistanceMultiplier.Value());
}

int32_t MagazineOf(const inventory::WeaponItem& weapon, const players::BuffedCharacter& buffed) {
    return static_cast<int32_t>(static_cast<float>(weapon.Magazine) + buffed.WeaponMagazineMaxModifier.Value());
}

int32_t PercentOf(const weapons::WeaponUpgradesModel& levels, int32_t level) {
    return static_cast<int32_t>(std::lround(levels.GetRateOnLevel(level) * 100));
}

} // namespace

WeaponStatsData WeaponStatsProvider::GetStats(const ItemId& weapon) const {
    return GetComparisonStats(weapon, _fitted.GetAttachmentItems(weapon));
}

WeaponStatsData WeaponStatsProvider::GetUpgradeStats(const ItemId& weapon) const {
    WeaponStatsData stats = GetStats(weapon);
    if (!stats.LevelIsMax()) {
        const weapons::WeaponUpgradesModel& levels = *_levels.Get(weapon);
        stats.Damage = {PercentOf(levels, stats.Level), PercentOf(levels, stats.Level + 1)};
        stats.Power.next =
            _power.GetPower(weapon, stats.Level + 1, _buffs.GetBuffedCharacter(_fitted.GetAttachmentItems(weapon)));
    }
    return stats;
}

WeaponStatsData WeaponStatsProvider::GetComparisonStats(const ItemId& weapon, const Attachments& others) const {
    const inventory::WeaponItem& item = _weapons.Get(weapon);
    const int32_t level = _upgrades.GetUpgradeLevel(weapon);
    const players::BuffedCharacter now = _buffs.GetBuffedCharacter(_fitted.GetAttachmentItems(weapon));
    const players::BuffedCharacter next = _buffs.GetBuffedCharacter(others);
    return {.Level = level,
            .MaxLevel = _upgrades.GetMaxUpgradeLevel(weapon),
            .Power = {_power.GetPower(weapon, level, now), _power.GetPower(weapon, level, next)},
            .Accuracy = {AccuracyOf(item, now), AccuracyOf(item, next)},
            .Range = {RangeOf(item, now), RangeOf(item, next)},
            .Magazine = {MagazineOf(item, now), MagazineOf(item, next)},
            .DamageType = item.DamageType,
            .IsMelee = item.Type == inventory::EWeaponType::Melee};
}

bool WeaponUpgradeAvailabilityProvider::WeaponIsUpgradable(const ItemId& weapon) const {
    const std::optional<UpgradePrice> price = _upgrades.GetUpgradePrice(weapon);
    return price && _weapons.HasWeapon(weapon) && _inventory.GetAmount(price->Currency) >= price->Amount;
}

} // namespace meta
