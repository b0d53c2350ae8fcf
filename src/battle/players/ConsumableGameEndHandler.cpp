/*
 * Takes the consumables that the local player has used out of the inventory when the application
 * is paused.
 */
#include "battle/players/ConsumableGameEndHandler.h"

#include "weapons/Consumables.h"

namespace battle {

void ConsumableGameEndHandler::OnApplicationPause(bool isPaused, float) {
    if (isPaused) {
        SaveUses();
    }
}

void ConsumableGameEndHandler::SaveUses() {
    const core::EntityId self = _localPlayer.EntityId();
    const auto* consumable = self.IsNull() ? nullptr : _entities.TryGet<weapons::Consumable>(self);
    if (!_inventory || !consumable || consumable->ConsumableId.IsNull() || consumable->UsedCount <= _savedUses) {
        return;
    }
    // Removes only what earlier calls haven't: with 5 used and 3 already saved, 2 are removed.
    _inventory->Remove(consumable->ConsumableId, consumable->UsedCount - _savedUses);
    _savedUses = consumable->UsedCount;
}

} // namespace battle
