/*
 * Turns wishes about weapons into input commands, so nothing is equipped or picked up here
 * directly.
 */
#include "match/standins/HandsStandIn.h"

#include "physics/PhysTransform.h"
#include "weapons/Weapons.h"

namespace match {

void HandsStandIn::Draw(core::EntityId player, int32_t cell) {
    // The player must have a Weapon component, as the result is dereferenced unchecked.
    if (_entities.Get<weapons::Weapon>(player)->WeaponSlotIndex != cell) {
        DrawNext(player);
    }
}

void HandsStandIn::PickUpWeapon(core::EntityId player) {
    const core::Vector3& position = _entities.Get<physics::PhysTransform>(player)->Position();
    core::EntityId nearest;
    float best = std::numeric_limits<float>::infinity();
    for (const auto& [id, loot] : _entities.All<inventory::ItemLoot>()) {
        const float distance = _entities.Get<physics::PhysTransform>(id)->Position().distance(position);
        // The cheap distance test comes first, so the helpers are asked just about loot that would
        // beat the best so far. If none qualifies, nearest stays null and no command is sent.
        if (distance < best && _loot.TryGetWeaponItem(id) && _pickUp.CanPickUp(player, id)) {
            nearest = id;
            best = distance;
        }
    }
    if (!nearest.IsNull()) {
        _input.SetInputCommand(player, players::EInputCommand::LootPickUp, nearest.Value);
    }
}

} // namespace match
