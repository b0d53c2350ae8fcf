/*
 * Declares the code for a player's weapon cells and for what follows when a weapon enters or
 * leaves one. InventoryWeaponHelper finds and changes weapons by cell index.
 * InventoryWeaponChangedHandler and ThrownWeaponHandler both listen to the added and removed
 * signals, so the code that changes a cell doesn't need to know them. ButtGunController has its
 * own interface, which names a player but no cell. The classes borrow their services by reference
 * or pointer, so the services must outlive them.
 */
#pragma once

#include "core/ids/IdGenerator.h"
#include "inventory/Inventory.h"
#include "inventory/InventorySignals.h"
#include "inventory/Loot.h"
#include "match/RemoteEventsSender.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Arms.h"

namespace inventory {

class InventoryWeaponHelper final : public core::Implements<IInventoryWeaponHelper> {
public:
    InventoryWeaponHelper(core::EntitiesContext& entities, IItemsFactory& factory, players::IPlayerBus& playerBus,
                          IInventoryBus& inventoryBus, match::IRemoteEventsSender* remote)
        : _entities(entities), _factory(factory), _playerBus(playerBus), _inventoryBus(inventoryBus), _remote(remote) {}

    // A negative result means that no cell holds the weapon. WeaponHandling::DropWeapon relies on
    // this and tests the index before it removes anything.
    int32_t FindIndexOfWeapon(core::EntityId playerId, const ItemInstanceId& weaponId) const override;
    bool PutWeaponToCell(core::EntityId playerId, const ItemInstanceId& weaponId, int32_t index) override;
    bool ReplaceWeaponInCell(core::EntityId playerId, const ItemInstanceId& weaponId, int32_t index) override;
    bool RemoveWeaponFromCell(core::EntityId playerId, int32_t index) override;

private:
    /// Returns the player's inventory, or null if the slot doesn't exist. Shared, because a listener may remove the
    /// player.
    std::shared_ptr<PlayerInventory> FindInventory(core::EntityId playerId, int32_t index) const;
    // Takes the id by non-const reference and can change it in place, so the inventory that holds
    // the cell must stay alive during the call.
    void ClearCell(core::EntityId playerId, ItemInstanceId& cell);
    void Announce(core::EntityId playerId, PlayerInventory& inventory);

    core::EntitiesContext& _entities;
    IItemsFactory& _factory;
    players::IPlayerBus& _playerBus;
    IInventoryBus& _inventoryBus;
    // A pointer, while the other services are references: it may be null and needs a check before
    // use.
    match::IRemoteEventsSender* _remote;
};

/// Fills the magazines of new weapons, and makes players draw them. Makes players throw away removed weapons, except
/// those that can't be dropped.
class InventoryWeaponChangedHandler final : public core::Implements<IInventoryWeaponChangedListener> {
public:
    InventoryWeaponChangedHandler(const IWeaponInstancesDatabase& weapons, weapons::IPlayerArmsHelper& arms)
        : _weapons(weapons), _arms(arms) {}

    void OnInventoryWeaponAdded(const InventoryWeaponAddedSignal& signal) override;
    void OnInventoryWeaponRemoved(const InventoryWeaponRemovedSignal& signal) override;

private:
    const IWeaponInstancesDatabase& _weapons;
    weapons::IPlayerArmsHelper& _arms;
};

/// Places thrown weapons on the ground in front of the players who threw them.
class ThrownWeaponHandler final : public core::Implements<IInventoryWeaponChangedListener> {
public:
    ThrownWeaponHandler(core::EntitiesContext& entities, const IWeaponInstancesDatabase& weapons,
                        IItemLootSpawner& loot, core::IIdGenerator& ids)
        : _entities(entities), _weapons(weapons), _loot(loot), _ids(ids) {}

    // Empty because only a removed weapon has to appear on the ground.
    void OnInventoryWeaponAdded(const InventoryWeaponAddedSignal&) override {}
    void OnInventoryWeaponRemoved(const InventoryWeaponRemovedSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    const IWeaponInstancesDatabase& _weapons;
    IItemLootSpawner& _loot;
    // Supplies entity ids, which identify loot in the world. They are a different kind from the
    // ItemInstanceId that identifies a weapon in a cell.
    core::IIdGenerator& _ids;
};

class ButtGunController final : public core::Implements<IButtGunController> {
public:
    ButtGunController(core::EntitiesContext& entities, IItemInstanceIdGenerator& ids, IItemsFactory& factory,
                      const IWeaponInstancesDatabase& weapons)
        : _entities(entities), _ids(ids), _factory(factory), _weapons(weapons) {}

    // The caller shares ownership, so the instance stays valid while the caller holds the pointer.
    std::shared_ptr<WeaponInstance> GetButtGun(core::EntityId playerId) const override;
    void GiveButtGun(core::EntityId playerId) override;
    // Here the caller decides the instance id. The overload without one leaves that choice to this
    // class.
    void GiveButtGun(core::EntityId playerId, const ItemInstanceId& instanceId) override;

private:
    core::EntitiesContext& _entities;
    IItemInstanceIdGenerator& _ids;
    IItemsFactory& _factory;
    const IWeaponInstancesDatabase& _weapons;
};

} // namespace inventory
