#pragma once

#include "core/entities/EntitiesContext.h"
#include "game/online/NetworkHelper.h"
#include "inventory/ItemTables.h"
#include "inventory/ItemsConst.h"
#include "match/SoundControllerProxy.h"
#include "players/character/Character.h"
#include "weapons/Consumables.h"
#include "weapons/Explosions.h"
#include "weapons/Grenades.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

/// Refills the armour.
class BatteryConsumableStrategy final : public core::Implements<IConsumableStrategy> {
public:
    BatteryConsumableStrategy(const core::EntitiesContext& entities, players::ICharacterController& characters,
                              const game::INetworkHelper& network, IBatteryConsumableStrategyHelper* view)
        : _entities(entities), _characters(characters), _network(network), _view(view) {}

    const inventory::ItemId& ConsumableId() const override { return inventory::ItemsConst::Battery; }
    bool IsSpentByAction() const override { return false; }
    void OnPreAction(core::EntityId playerId) override;
    void OnAction(core::EntityId playerId) override;
    void OnPostAction(core::EntityId playerId) override;
    void OnCancel(core::EntityId playerId) override;

private:
    const core::EntitiesContext& _entities;
    players::ICharacterController& _characters;
    const game::INetworkHelper& _network;
    IBatteryConsumableStrategyHelper* _view;
};

/// Throws a grenade, and creates the explosions of all grenades.
class GrenadeConsumableStrategy final : public core::Implements<IConsumableStrategy> {
public:
    GrenadeConsumableStrategy(const core::EntitiesContext& entities, const inventory::IConsumableItemsDatabase& items,
                              const WeaponsSettings& settings, IGrenadeSpawner& spawner, IGrenadeController& grenades,
                              IExplosionsController& explosions, match::ISoundControllerProxy* sounds);

    const inventory::ItemId& ConsumableId() const override { return inventory::ItemsConst::Grenade; }
    bool IsSpentByAction() const override { return true; }
    void OnPreAction(core::EntityId playerId) override;
    void OnAction(core::EntityId playerId) override;
    void OnPostAction(core::EntityId) override {}
    void OnCancel(core::EntityId) override {}

private:
    void OnBlow(core::EntityId grenadeId, const core::Vector3& normal);

    const core::EntitiesContext& _entities;
    const inventory::IConsumableItemsDatabase& _items;
    const WeaponsSettings& _settings;
    IGrenadeSpawner& _spawner;
    IGrenadeController& _grenades;
    IExplosionsController& _explosions;
    match::ISoundControllerProxy* _sounds;
    core::Lifetime _subscription;
};

} // namespace weapons
