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

} // namespace

WeaponStatsData WeaponStatsProvider::GetStats(const ItemId& weapon) const {
    return GetComparisonStats(weapon, _fitted.GetAttachmentItems(weapon));
}

WeaponStatsData WeaponStatsProvider::GetUpgradeStats(const ItemId& weapon) const {
    WeaponStatsData stats = GetStats(weapon);
    if (!stats.LevelIsMax()) {
        const players::BuffedCharacter buffed = _buffs.GetBuffedCharacter(_fitted.GetAttachmentItems(weapon));
        stats.Damage.next = DamageOf(_weapons.Get(weapon), stats.Level + 1, buffed);
        stats.Power.next = _power.GetPower(weapon, stats.Level + 1, buffed);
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
            .Damage = {DamageOf(item, level, now), DamageOf(item, level, next)},
            .DamageType = item.DamageType,
            .IsMelee = item.Type == inventory::EWeaponType::Melee};
}

int32_t WeaponStatsProvider::DamageOf(const inventory::WeaponItem& weapon, int32_t level,
                                      const players::BuffedCharacter& buffed) const {
    const weapons::WeaponUpgradesModel* levels = _levels.TryGet(weapon.ParentId);
    const float rate = levels ? levels->GetRateOnLevel(level) : 0;
    const auto hurt = [&](float damage, inventory::EDamageType type) { // rounded as in a match
        return static_cast<int32_t>(std::ceil(damage * (buffed.DamageMultiplier->Get(type) + rate)));
    };
    const inventory::ExplosiveItem* explosive = _explosives.TryGet(ItemId(weapon.ExplosiveItem));
    return hurt(weapon.Damage, weapon.DamageType) * std::max(weapon.BulletsInSpread, 1) +
           (explosive ? hurt(explosive->Damage, explosive->DamageType) : 0);
}

bool WeaponUpgradeAvailabilityProvider::WeaponIsUpgradable(const ItemId& weapon) const {
    const std::optional<UpgradePrice> price = _upgrades.GetUpgradePrice(weapon);
    return price && _weapons.HasWeapon(weapon) && _inventory.GetAmount(price->Currency) >= price->Amount;
}

} // namespace meta
