#include "weapons/WeaponPower.h"

#include <algorithm>
#include <cmath>

namespace weapons {

using inventory::EDamageType;

float DirectHitBlastDamage(const inventory::ExplosiveItem& explosive) {
    constexpr float DistanceToCenter = 0.75f; // metres from the point of explosion to the player's centre
    return explosive.Radius > DistanceToCenter ? explosive.Damage * (1 - DistanceToCenter / explosive.Radius) : 0;
}

int32_t WeaponPowerCalculator::GetPower(const inventory::ItemId& weaponId, int32_t level,
                                        const std::vector<inventory::AttachmentId>& attachments) const {
    return GetPower(weaponId, level, GetBuffedCharacter(weaponId, attachments));
}

int32_t WeaponPowerCalculator::GetPower(const inventory::ItemId& weaponId, int32_t level,
                                        const players::BuffedCharacter& buffed) const {
    constexpr float Scale = 3.5f;
    constexpr float MeleeFactor = 0.4f;
    const inventory::WeaponItem* weapon = _weapons.TryGet(weaponId);
    if (!weapon) {
        return 0;
    }
    const bool isMelee = weapon->Type == inventory::EWeaponType::Melee;
    const float damage =
        weapon->Damage * buffed.DamageMultiplier->Get(isMelee ? EDamageType::Contact : EDamageType::Ballistic);
    const float pause =
        (isMelee ? buffed.MeleePauseAfterFireMultiplier : buffed.RangedPauseAfterFireMultiplier).Value();
    const float perSecond = damage * (weapon->FireRate * pause) * static_cast<float>(weapon->BulletsInSpread) / 60;
    return static_cast<int32_t>((isMelee ? MeleeFactor : 1) * (damage * GetUpgradeRate(weaponId, level) + perSecond) *
                                Scale);
}

int32_t WeaponPowerCalculator::GetDamage(const inventory::ItemId& weaponId, int32_t level,
                                         const std::vector<inventory::AttachmentId>& attachments) const {
    return GetDamage(weaponId, level, GetBuffedCharacter(weaponId, attachments));
}

int32_t WeaponPowerCalculator::GetDamage(const inventory::ItemId& weaponId, int32_t level,
                                         const players::BuffedCharacter& buffed) const {
    const inventory::WeaponItem* weapon = _weapons.TryGet(weaponId);
    if (!weapon) {
        return 0;
    }
    const auto damageOf = [&](float damage, EDamageType type) { // calculated and rounded as in a match
        return static_cast<int32_t>(
            std::ceil(damage * buffed.DamageMultiplier->Get(type) + GetUpgradeRate(weaponId, level) * damage));
    };
    const inventory::ExplosiveItem* explosive = _explosives.TryGet(inventory::ItemId(weapon->ExplosiveItem));
    return damageOf(weapon->Damage, weapon->DamageType) * std::max(weapon->BulletsInSpread, 1) +
           (explosive ? damageOf(DirectHitBlastDamage(*explosive), explosive->DamageType) : 0);
}

float WeaponPowerCalculator::GetUpgradeRate(const inventory::ItemId& weaponId, int32_t level) const {
    const WeaponUpgradesModel* upgrades = _upgrades.TryGet(weaponId);
    return upgrades ? upgrades->GetRateOnLevel(level) : 0;
}

} // namespace weapons
