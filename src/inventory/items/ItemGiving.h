#pragma once

#include "core/container/List.h"
#include "inventory/Inventory.h"
#include "inventory/InventorySignals.h"
#include "inventory/ItemTables.h"
#include "match/RemoteEventsSender.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace inventory {

class InventoryItemsHelper final : public core::Implements<IInventoryItemsHelper> {
public:
    InventoryItemsHelper(core::EntitiesContext& entities, const IItemsDatabase& items, IInventoryBus& bus,
                         match::IRemoteEventsSender* remote)
        : _entities(entities), _items(items), _bus(bus), _remote(remote) {}

    bool AddItems(core::EntityId playerId, const ItemId& itemId, int32_t count) override;
    bool SetItems(core::EntityId playerId, const ItemId& itemId, int32_t count) override;
    void RemoveItems(core::EntityId playerId, const ItemId& itemId, int32_t amount) override;
    bool IsEnoughSpace(core::EntityId playerId, const ItemId& itemId, int32_t amount) const override;
    int32_t ItemsCount(core::EntityId playerId, const ItemId& itemId) const override;

private:
    /// Returns the stack size of an item, or 0 if the tables don't have it.
    int32_t StackSize(const ItemId& itemId) const;
    void Change(core::EntityId playerId, const ItemId& itemId, int32_t count);

    core::EntitiesContext& _entities;
    const IItemsDatabase& _items;
    IInventoryBus& _bus;
    match::IRemoteEventsSender* _remote;
};

class InventoryGiveController final : public core::Implements<IInventoryGiveController> {
public:
    InventoryGiveController(const core::List<IInventoryItemGiveHandler>& handlers, const IItemsDatabase& items)
        : _handlers(handlers), _items(items) {}

    bool CanGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) override;
    bool TryGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) override;

private:
    /// Whether `predicate` returns true for any handler of the item's type.
    template <class F>
    bool Any(const ItemId& itemId, F predicate) const;

    const core::List<IInventoryItemGiveHandler>& _handlers;
    const IItemsDatabase& _items;
};

/// Puts a new weapon into an empty slot. If there is none, it replaces the fists, or the weapon in hand.
class WeaponGiveHandler final : public core::Implements<IInventoryItemGiveHandler> {
public:
    WeaponGiveHandler(core::EntitiesContext& entities, IItemInstanceIdGenerator& ids, IInventoryWeaponHelper& cells,
                      const weapons::ArmsSettings& settings)
        : _entities(entities), _ids(ids), _cells(cells), _settings(settings) {}

    EItemType ItemType() const override { return EItemType::Weapon; }
    /// Returns false while the player's hands are busy.
    bool CanGive(core::EntityId playerId, const Item& item, int32_t amount) override;
    bool TryGive(core::EntityId playerId, const Item& item, int32_t amount) override;

private:
    core::EntitiesContext& _entities;
    IItemInstanceIdGenerator& _ids;
    IInventoryWeaponHelper& _cells;
    const weapons::ArmsSettings& _settings;
};

/// Adds rounds to the weapon in hand, or to the other weapon if the first one takes none.
class AmmunitionGiveHandler final : public core::Implements<IInventoryItemGiveHandler> {
public:
    AmmunitionGiveHandler(const IInventoryItemsHelper& counts, weapons::IPlayerWeaponHelper& weapons,
                          players::IPlayerBus& bus)
        : _counts(counts), _weapons(weapons), _bus(bus) {}

    EItemType ItemType() const override { return EItemType::Ammunition; }
    bool CanGive(core::EntityId playerId, const Item& item, int32_t amount) override;
    bool TryGive(core::EntityId playerId, const Item& item, int32_t amount) override;

private:
    const IInventoryItemsHelper& _counts;
    weapons::IPlayerWeaponHelper& _weapons;
    players::IPlayerBus& _bus;
};

/// Applies consumables with an immediate effect. Others are added to the inventory, if there is room for all of them.
class ConsumableGiveHandler final : public core::Implements<IInventoryItemGiveHandler> {
public:
    ConsumableGiveHandler(IInventoryItemsHelper& counts, IConsumableItemApplicator& applicator)
        : _counts(counts), _applicator(applicator) {}

    EItemType ItemType() const override { return EItemType::Consumable; }
    bool CanGive(core::EntityId playerId, const Item& item, int32_t amount) override;
    bool TryGive(core::EntityId playerId, const Item& item, int32_t amount) override;

private:
    IInventoryItemsHelper& _counts;
    IConsumableItemApplicator& _applicator;
};

/// Always accepts currency, although any excess over the stack size is lost.
class CurrencyGiveHandler final : public core::Implements<IInventoryItemGiveHandler> {
public:
    explicit CurrencyGiveHandler(IInventoryItemsHelper& counts) : _counts(counts) {}

    /// Returns the key item for a type of currency, or the bronze key if the type isn't a key.
    static ItemId ToCurrencyItemId(ECurrencyType type);

    EItemType ItemType() const override { return EItemType::Currency; }
    bool CanGive(core::EntityId playerId, const Item& item, int32_t amount) override;
    bool TryGive(core::EntityId playerId, const Item& item, int32_t amount) override;

private:
    IInventoryItemsHelper& _counts;
};

class ConsumableItemApplicator final : public core::Implements<IConsumableItemApplicator> {
public:
    ConsumableItemApplicator(const core::EntitiesContext& entities, const IConsumableItemsDatabase& rows,
                             players::ICharacterController& characters)
        : _entities(entities), _rows(rows), _characters(characters) {}

    bool TryApply(core::EntityId playerId, const ItemId& itemId) override;

private:
    bool Apply(core::EntityId playerId, EConsumableParameter parameter, const ConsumableItem& item);

    const core::EntitiesContext& _entities;
    const IConsumableItemsDatabase& _rows;
    players::ICharacterController& _characters;
};

} // namespace inventory
