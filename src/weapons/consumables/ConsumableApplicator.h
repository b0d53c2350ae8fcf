#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/ItemTables.h"
#include "players/registry/PlayerServices.h"
#include "weapons/Consumables.h"

namespace weapons {

class ConsumableApplicator final : public core::Implements<IConsumableLoadoutApplicator, players::IPlayerFiller> {
public:
    ConsumableApplicator(core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                         const inventory::IConsumableItemsDatabase& items)
        : _entities(entities), _infos(infos), _items(items) {}

    void Select(const players::Player& player) override;
    void OnAdded(const players::PlayerAddedSignal&) override {}
    void OnRemoved(const players::PlayerRemovedSignal& signal) override {
        _entities.Remove<Consumable>(signal.Player.EntityId);
    }

private:
    core::EntitiesContext& _entities;
    const players::IPlayersInfoDatabase& _infos;
    const inventory::IConsumableItemsDatabase& _items;
};

} // namespace weapons
