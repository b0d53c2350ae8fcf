/*
 * Answers questions about a weapon and takes rounds from its magazine. Without a weapon, the
 * checks return false, the damage type is Contact and PopAmmo does nothing.
 */
#include "inventory/Instances.h"

#include "inventory/ItemsConst.h"

namespace inventory {

bool HasAmmoInMagazine(const WeaponInstance* weapon) {
    return weapon && (weapon->Type == EWeaponType::Melee || weapon->MagazineAmount > 0);
}

void PopAmmo(WeaponInstance* weapon) {
    if (weapon) {
        --weapon->MagazineAmount;
    }
}

// A butt gun deals Contact damage too, whatever its own DamageType says.
EDamageType GetDamageType(const WeaponInstance* weapon) {
    return !weapon || weapon->InQuickAttack() ? EDamageType::Contact : weapon->DamageType;
}

bool IsFists(const WeaponInstance* weapon) {
    return weapon && weapon->ItemId == ItemsConst::Fist;
}

bool IsMeleeOrFists(const WeaponInstance* weapon) {
    return IsFists(weapon) || (weapon && weapon->Type == EWeaponType::Melee);
}

} // namespace inventory
