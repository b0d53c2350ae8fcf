#include "weapons/consumables/ConsumableApplicator.h"

namespace weapons {

void ConsumableApplicator::Select(const players::Player& player) {
    const inventory::PlayerLoadoutInfo loadout = _infos.Get(player.Id).LoadoutInfo;
    auto consumable = std::make_shared<Consumable>(Consumable{.OwnerId = player.EntityId});
    if (const inventory::ConsumableItem* item = _items.TryGet(loadout.ConsumableId)) {
        consumable->ConsumableId = loadout.ConsumableId;
        consumable->Quantity = loadout.ConsumableCount;
        consumable->MaxUsesCount = item->UsesInLife;
        consumable->ResetCurrentUses();
    } else if (!loadout.ConsumableId.IsNull()) {
        core::Logger::LogError("'{0}' is not a consumable; the player spawns without one.", loadout.ConsumableId);
    }
    _entities.Add(player.EntityId, std::move(consumable));
}

} // namespace weapons
