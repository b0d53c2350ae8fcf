#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "inventory/Loot.h"
#include "match/GameplaySignals.h"
#include "players/bodies/Interactables.h"
#include "players/signals/PlayerSignalBus.h"

#include <unordered_set>

namespace inventory {

class ItemLootHelper final : public core::Implements<IItemLootHelper> {
public:
    ItemLootHelper(const core::EntitiesContext& entities, const IItemsDatabase& items,
                   const IWeaponItemsDatabase& weapons, const IConsumableItemsDatabase& consumables)
        : _entities(entities), _items(items), _weapons(weapons), _consumables(consumables) {}

    const Item* GetItem(core::EntityId lootId) const override { return Find<Item>(_items, lootId); }
    const WeaponItem* TryGetWeaponItem(core::EntityId lootId) const override {
        return Find<WeaponItem>(_weapons, lootId);
    }
    const ConsumableItem* TryGetConsumableItem(core::EntityId lootId) const override {
        return Find<ConsumableItem>(_consumables, lootId);
    }

private:
    template <class TRow>
    const TRow* Find(const auto& rows, core::EntityId lootId) const {
        const auto* loot = _entities.TryGet<ItemLoot>(lootId);
        return loot ? rows.TryGet(loot->ItemId) : nullptr;
    }

    const core::EntitiesContext& _entities;
    const IItemsDatabase& _items;
    const IWeaponItemsDatabase& _weapons;
    const IConsumableItemsDatabase& _consumables;
};

class ItemLootPickUpController : public core::Implements<IItemLootPickUpController> {
public:
    ItemLootPickUpController(const core::EntitiesContext& entities, const IItemsDatabase& items,
                             IInventoryGiveController& giver, IItemLootSpawner& spawner, const LootSettings& settings,
                             players::IPlayerBus& bus)
        : _entities(entities), _items(items), _giver(giver), _spawner(spawner), _settings(settings), _bus(bus) {}

    bool CanPickUp(core::EntityId playerId, core::EntityId lootId) const override;
    /// True for items with TakeOnContact, and for weapons if the player has nothing but their fists.
    bool IsPickUpOnContact(core::EntityId playerId, core::EntityId lootId) const override;
    void PickUp(core::EntityId playerId, core::EntityId lootId) override;
    void PickUp_Network(core::EntityId playerId, core::EntityId lootId) override;

private:
    bool IsInReach(core::EntityId playerId, core::EntityId lootId) const;
    bool HasWeapons(core::EntityId playerId) const;
    /// Gives the player's new weapon the state of the one on the ground.
    void ApplyWeaponLoot(core::EntityId playerId, const ItemId& itemId, const WeaponLoot& loot);
    void Announce(core::EntityId playerId, core::EntityId lootId, const Item& item, int32_t amount);

    const core::EntitiesContext& _entities;
    const IItemsDatabase& _items;
    IInventoryGiveController& _giver;
    IItemLootSpawner& _spawner;
    const LootSettings& _settings;
    players::IPlayerBus& _bus;
};

/// Picks up nothing, because the server decides what happens to loot.
class ReplicatedLootPickUpController final : public core::Extends<ItemLootPickUpController> {
public:
    using Extends::Extends;

    void PickUp(core::EntityId, core::EntityId) override {}
};

/// Gives players the loot that they walk over, if it is picked up on contact. If they have no use for it yet, they get
/// it as soon as they do, provided that they are still standing on it. Players who drop an item must step away from it
/// before they can pick it up again by walking over it.
class PlayerTriggerWithLootHandler final
    : public core::Implements<players::IPlayerTriggerWithInteractableListener, core::IUpdatable> {
public:
    PlayerTriggerWithLootHandler(const core::EntitiesContext& entities, IItemLootPickUpController& loot,
                                 const core::ITimeStampProvider& clock)
        : _entities(entities), _loot(loot), _clock(clock) {}

    players::EInteractableType InteractableType() const override { return players::EInteractableType::Loot; }
    bool OnInteractableTriggerEnter(core::EntityId playerId, core::EntityId interactableId,
                                    physics::APhysCollisionObject& other) override;
    bool OnInteractableTriggerExit(core::EntityId playerId, core::EntityId interactableId,
                                   physics::APhysCollisionObject& other) override;
    void Update(float deltaTime) override;

private:
    struct Touch {
        core::EntityId Player;
        core::EntityId Loot;
        bool operator==(const Touch&) const = default;
    };

    bool IsJustDropped(const ItemLoot& loot, core::EntityId playerId) const;
    bool TryPickUp(const Touch& touch);

    const core::EntitiesContext& _entities;
    IItemLootPickUpController& _loot;
    const core::ITimeStampProvider& _clock;
    std::vector<Touch> _touches; // contacts with loot that the player can't use yet
};

class ItemLootPickUpStorage final : public core::Implements<IItemLootPickStorage, IItemLootPickUpSignalListener,
                                                            match::IGameOverListener, match::IGameLeaveListener> {
public:
    bool HasPickUpItem(core::EntityId playerId, const ItemId& itemId) const override {
        const auto* items = _items.Find(playerId);
        return items && items->contains(itemId);
    }
    void SavePickUpItem(core::EntityId playerId, const ItemId& itemId) override {
        _items.GetOrAdd(playerId).insert(itemId);
    }
    void OnItemLootPickUp(const ItemLootPickUpSignal& signal) override {
        SavePickUpItem(signal.PlayerId, signal.ItemId);
    }
    void OnGameOver(const match::GameOverSignal&) override { _items.Clear(); }
    void OnGameLeave(const match::GameLeaveSignal&) override { _items.Clear(); }

private:
    core::Dictionary<core::EntityId, std::unordered_set<ItemId>> _items;
};

} // namespace inventory
