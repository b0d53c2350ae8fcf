#include "weapons/consumables/ConsumableApplicator.h"

namespace weapons {

void ConsumableApplicator::Select(const players::Player& player) {
    const inventory::PlayerLoadoutInfo loadout = _infos.Get(player.Id).LoadoutInfo;
    auto consumable = std::make_shared<Consumable>(Consumable{.OwnerId = player.EntityId});
    if (!loadout.ConsumableId.IsNull()) {
        consumable->ConsumableId = loadout.ConsumableId;
        consumable->Quantity = loadout.ConsumableCount;
        consumable->MaxUsesCount = _items.Get(loadout.ConsumableId).UsesInLife;
        consumable->ResetCurrentUses();
    }
    _entities.Add(player.EntityId, std::move(consumable));
}

} // namespace weapons
