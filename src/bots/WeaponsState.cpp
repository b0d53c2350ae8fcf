/*
 * Builds the snapshots and priorities that weapon decisions are based on.
 */
#include "bots/WeaponsState.h"

namespace bots {

static WeaponState StateOf(std::shared_ptr<inventory::WeaponInstance> weapon) {
    // Both flags are read before the pointer is moved into the result, which leaves `weapon` null.
    const bool hasAmmoInMagazine = HasAmmoInMagazine(weapon.get());
    const bool hasAmmoInInventory = weapon && weapon->MagazineStorage > 0;
    return {std::move(weapon), hasAmmoInMagazine, hasAmmoInInventory};
}

WeaponsState AiWeaponHelper::GetWeaponsState(core::EntityId player) const {
    auto weapons = _weapons.TryGetWeapons(player, false);
    return weapons ? WeaponsState{StateOf(std::move(weapons->Current)), StateOf(std::move(weapons->Other))}
                   : WeaponsState();
}

int32_t GetWeaponPriority(const AiComponent& bot, const inventory::Item& weapon) {
    constexpr int32_t Preferred = 100;
    // A preferred weapon of power 40 scores 140: it beats an ordinary one of 120, but not one of
    // 150.
    return weapon.Power + (bot.PreferredWeapons.contains(weapon.Id) ? Preferred : 0);
}

} // namespace bots
