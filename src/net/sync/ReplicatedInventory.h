#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Instances.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "net/protocol/MatchRecords.h"

namespace net {

/// Gives players the weapons that the server reports.
class ReplicatedInventory final {
public:
    ReplicatedInventory(core::EntitiesContext& entities, inventory::IInventoryWeaponHelper& weapons,
                        inventory::IWeaponFitter& fitter, inventory::IButtGunController& buttGuns,
                        const inventory::IWeaponInstancesDatabase& instances, const inventory::IItemIdConverter& items)
        : _entities(entities),
          _weapons(weapons),
          _fitter(fitter),
          _buttGuns(buttGuns),
          _instances(instances),
          _items(items) {}

    void Apply(core::EntityId playerId, const InventoryDtoS2C& record);

private:
    core::EntitiesContext& _entities;
    inventory::IInventoryWeaponHelper& _weapons;
    inventory::IWeaponFitter& _fitter;
    inventory::IButtGunController& _buttGuns;
    const inventory::IWeaponInstancesDatabase& _instances;
    const inventory::IItemIdConverter& _items;
};

} // namespace net
