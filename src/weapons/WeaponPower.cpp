#include "weapons/WeaponPower.h"

#include "inventory/Attachments.h"
#include "players/character/CharacterModel.h"

namespace weapons {

int32_t WeaponPowerCalculator::GetPower(const inventory::ItemId& weaponId, int32_t level,
                                        const std::vector<inventory::AttachmentId>& attachments) const {
    return GetPower(weaponId, level,
                    _buffs.GetBuffedCharacter(inventory::GetAllAttachmentItems(_attachments, weaponId, attachments)));
}

int32_t WeaponPowerCalculator::GetPower(const inventory::ItemId& weaponId, int32_t level,
                                        const players::BuffedCharacter& buffed) const {
    using inventory::EDamageType;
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
    const WeaponUpgradesModel* upgrades = _upgrades.TryGet(weaponId);
    const float rate = upgrades ? upgrades->GetRateOnLevel(level) : 0;
    const float perSecond = damage * (weapon->FireRate * pause) * static_cast<float>(weapon->BulletsInSpread) / 60;
    return static_cast<int32_t>((isMelee ? MeleeShare : 1) * (damage * rate + perSecond) * Scale);
}

} // namespace weapons
