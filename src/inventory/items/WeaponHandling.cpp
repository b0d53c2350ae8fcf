/*
 * Tells which weapon cell is chosen, drops the held weapon and gives players their fists. It only
 * reads the components, and leaves changes to the cell helper and the give controller. The player
 * must have the components that a method reads, because the results of Get are used without a null
 * check.
 */
#include "inventory/items/WeaponHandling.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "weapons/Weapons.h"

namespace inventory {

bool WeaponHandling::IsChosen(core::EntityId playerId, int32_t cell) const {
    const auto& inventory = *_entities.Get<PlayerInventory>(playerId);
    // If the inventory lacks the next weapon, the index is negative and matches no real cell.
    return inventory.FindIndexOfWeapon(_entities.Get<weapons::Weapon>(playerId)->NextWeaponId) == cell;
}

void WeaponHandling::DropWeapon(core::EntityId playerId) {
    const auto& weapon = _entities.Get<weapons::Weapon>(playerId)->WeaponInstance;
    // Empty hands give -1, the same as a weapon outside the cells, so one test below covers both.
    const int32_t cell = weapon ? _cells.FindIndexOfWeapon(playerId, weapon->TargetInstanceId) : -1;
    if (cell >= 0 && !IsFists(weapon.get())) {
        _cells.RemoveWeaponFromCell(playerId, cell);
    }
}

void WeaponHandling::PickUpFists(core::EntityId playerId) {
    using ItemsConst::Fist;
    const auto& inventory = *_entities.Get<PlayerInventory>(playerId);
    // Fists take up a cell like other weapons, so they need an empty one and must not be there
    // already.
    const bool hasRoom = inventory.FindIndexOfEmptyWeapon() >= 0 && inventory.FindIndexOfWeapon(Fist) < 0;
    if (hasRoom && _giver.CanGive(playerId, Fist, 1)) {
        _giver.TryGive(playerId, Fist, 1);
    }
}

} // namespace inventory
