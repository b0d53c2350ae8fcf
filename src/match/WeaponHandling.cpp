/*
 * Works on the player's components in the entity context and hands each change to the inventory
 * helpers. Results of Get are dereferenced directly, so the player must have the components that a
 * method reads.
 */
#include "match/WeaponHandling.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "weapons/Weapons.h"

namespace match {

bool WeaponHandling::IsChosen(core::EntityId player, int32_t cell) const {
    const auto& inventory = *_entities.Get<inventory::PlayerInventory>(player);
    return inventory.FindIndexOfWeapon(_entities.Get<weapons::Weapon>(player)->NextWeaponId) == cell;
}

// Fists stay, and so does everything if there is no weapon instance, because the cell is then -1.
void WeaponHandling::ThrowAway(core::EntityId player) {
    const auto& weapon = _entities.Get<weapons::Weapon>(player)->WeaponInstance;
    const int32_t cell = weapon ? _cells.FindIndexOfWeapon(player, weapon->TargetInstanceId) : -1;
    if (cell >= 0 && !IsFists(weapon.get())) {
        _cells.RemoveWeaponFromCell(player, cell);
    }
}

// Does nothing if no cell is empty or one already holds fists, so repeated calls don't fill
// further cells.
void WeaponHandling::PickUpFists(core::EntityId player) {
    using inventory::ItemsConst::Fist;
    const auto& inventory = *_entities.Get<inventory::PlayerInventory>(player);
    const bool hasRoom = inventory.FindIndexOfEmptyWeapon() >= 0 && inventory.FindIndexOfWeapon(Fist) < 0;
    if (hasRoom && _giver.CanGive(player, Fist, 1)) {
        _giver.TryGive(player, Fist, 1);
    }
}

core::EntityId WeaponHandling::FindWeaponInReach(core::EntityId player) const {
    const core::Vector3& position = _entities.Get<physics::PhysTransform>(player)->Position();
    core::EntityId nearest;
    float best = std::numeric_limits<float>::infinity();
    for (const auto& [id, loot] : _entities.All<inventory::ItemLoot>()) {
        const float distance = _entities.Get<physics::PhysTransform>(id)->Position().distance(position);
        // The distance is compared first, so CanPickUp is asked only about loot that would become
        // the new nearest. Of two at equal distance, the first found stays.
        if (distance < best && _loot.TryGetWeaponItem(id) && _pickUp.CanPickUp(player, id)) {
            nearest = id;
            best = distance;
        }
    }
    return nearest;
}

} // namespace match
