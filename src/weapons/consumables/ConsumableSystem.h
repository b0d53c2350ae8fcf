#pragma once

#include "core/container/List.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/ItemTables.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Arms.h"
#include "weapons/Consumables.h"

namespace weapons {

/// Takes each consumable through its phases: wind-up, action and cooldown. One item is used up by each action.
class ConsumableSystem final
    : public core::Implements<IConsumableController, core::IUpdatable, players::IPlayerDeadListener> {
public:
    ConsumableSystem(core::EntitiesContext& entities, const inventory::IConsumableItemsDatabase& items,
                     const core::List<IConsumableStrategy>& strategies, players::IPlayerBus& bus,
                     const ArmsSettings& arms);

    void UseConsumable(core::EntityId playerId) override;
    bool AreHandsReady(core::EntityId playerId) const override;
    void UseConsumable_Network(core::EntityId playerId, bool isInUse) override;
    void Update(float deltaTime) override;
    /// Cancels any use in progress, and restores the number of uses for the next life.
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    void Start(Consumable& consumable);
    void EnterNextPhase(Consumable& consumable);
    void Cancel(Consumable& consumable);
    void Enter(Consumable& consumable, EConsumableState state, float seconds = 0);
    void FireStateChange(const Consumable& consumable);

    core::EntitiesContext& _entities;
    const inventory::IConsumableItemsDatabase& _items;
    core::Dictionary<inventory::ItemId, IConsumableStrategy*> _strategies;
    players::IPlayerBus& _bus;
    const ArmsSettings& _arms;
};

} // namespace weapons
