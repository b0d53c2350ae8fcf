/*
 * Charges the inventory for consumables used in a match. Several exit events lead to SaveUses, so
 * it removes just the uses added since the previous call.
 */
#include "meta/results/UsedConsumables.h"

#include "weapons/Consumables.h"

namespace meta {

void ConsumableGameEndHandler::OnApplicationPause(bool isPaused, float) {
    if (isPaused) {
        SaveUses();
    }
}

void ConsumableGameEndHandler::SaveUses() {
    const core::EntityId self = _localPlayer.EntityId();
    const auto* consumable = self.IsNull() ? nullptr : _entities.TryGet<weapons::Consumable>(self);
    if (!consumable || consumable->ConsumableId.IsNull() || consumable->UsedCount <= _savedUses) {
        return;
    }
    const TradeItemId item(consumable->ConsumableId.ToText());
    if (_inventory.Has(item)) { // consumables that the player doesn't own were lent for the match
        // With 3 uses counted and 1 already saved, this removes 2.
        _inventory.Remove(item, consumable->UsedCount - _savedUses);
    }
    _savedUses = consumable->UsedCount;
}

} // namespace meta
