#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Instances.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "net/protocol/MatchRecords.h"

namespace net {

/// Gives players the weapons that they are told to carry.
class ReplicatedInventory final {
public:
    ReplicatedInventory(core::EntitiesContext& entities, inventory::IInventoryWeaponHelper& weapons,
                        inventory::IButtGunController& buttGuns, inventory::IWeaponInstancesDatabase& instances,
                        const inventory::IItemIdConverter& items)
        : _entities(entities), _weapons(weapons), _buttGuns(buttGuns), _instances(instances), _items(items) {}

    void Apply(core::EntityId playerId, const InventoryDtoS2C& record);

private:
    /// The numbers of all weapons that somebody has.
    std::vector<inventory::ItemInstanceId> OwnedWeapons() const;

    core::EntitiesContext& _entities;
    inventory::IInventoryWeaponHelper& _weapons;
    inventory::IButtGunController& _buttGuns;
    inventory::IWeaponInstancesDatabase& _instances;
    const inventory::IItemIdConverter& _items;
};

} // namespace net
