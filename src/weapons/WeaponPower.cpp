#include "weapons/WeaponPower.h"

#include <algorithm>
#include <cmath>

namespace weapons {

using inventory::EDamageType;

float BlastOfHit(const inventory::ExplosiveItem& explosive) {
    constexpr float ToTheMiddle = 0.75f; // metres from the point of explosion to the player's centre
    return explosive.Radius > ToTheMiddle ? explosive.Damage * (1 - ToTheMiddle / explosive.Radius) : 0;
}

int32_t WeaponPowerCalculator::GetPower(const inventory::ItemId& weaponId, int32_t level,
                                        const std::vector<inventory::AttachmentId>& attachments) const {
    return GetPower(weaponId, level, With(weaponId, attachments));
}

int32_t WeaponPowerCalculator::GetPower(const inventory::ItemId& weaponId, int32_t level,
                                        const players::BuffedCharacter& buffed) const {
    constexpr float Scale = 3.5f;
    constexpr float MeleeShare = 0.4f;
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
    return static_cast<int32_t>((isMelee ? MeleeShare : 1) * (damage * RateOf(weaponId, level) + perSecond) * Scale);
}

int32_t WeaponPowerCalculator::GetDamage(const inventory::ItemId& weaponId, int32_t level,
                                         const std::vector<inventory::AttachmentId>& attachments) const {
    return GetDamage(weaponId, level, With(weaponId, attachments));
}

int32_t WeaponPowerCalculator::GetDamage(const inventory::ItemId& weaponId, int32_t level,
                                         const players::BuffedCharacter& buffed) const {
    const inventory::WeaponItem* weapon = _weapons.TryGet(weaponId);
    if (!weapon) {
        return 0;
    }
    const auto hurt = [&](float damage, EDamageType type) { // rounded as in a match
        return static_cast<int32_t>(std::ceil(damage * (buffed.DamageMultiplier->Get(type) + RateOf(weaponId, level))));
    };
    const inventory::ExplosiveItem* explosive = _explosives.TryGet(inventory::ItemId(weapon->ExplosiveItem));
    return hurt(weapon->Damage, weapon->DamageType) * std::max(weapon->BulletsInSpread, 1) +
           (explosive ? hurt(BlastOfHit(*explosive), explosive->DamageType) : 0);
}

float WeaponPowerCalculator::RateOf(const inventory::ItemId& weaponId, int32_t level) const {
    const WeaponUpgradesModel* upgrades = _upgrades.TryGet(weaponId);
    return upgrades ? upgrades->GetRateOnLevel(level) : 0;
}

} // namespace weapons
