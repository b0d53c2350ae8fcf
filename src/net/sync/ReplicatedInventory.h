#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Instances.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "net/protocol/MatchRecords.h"
#include "players/registry/PlayerServices.h"

namespace net {

/// Gives players the weapons that the server reports.
class ReplicatedInventory final {
public:
    ReplicatedInventory(core::EntitiesContext& entities, inventory::IInventoryWeaponHelper& weapons,
                        inventory::IButtGunController& buttGuns, inventory::IWeaponInstancesDatabase& instances,
                        const inventory::IItemIdConverter& items, const players::IPlayersInfoDatabase& infos)
        : _entities(entities),
          _weapons(weapons),
          _buttGuns(buttGuns),
          _instances(instances),
          _items(items),
          _infos(infos) {}

    void Apply(core::EntityId playerId, const InventoryDtoS2C& record);

private:
    /// Returns the ids of all weapons that belong to players.
    std::vector<inventory::ItemInstanceId> OwnedWeapons() const;
    /// Fits the attachments that the player has brought for this weapon. The server only reports those of the weapon
    /// that the player draws next, which may be too late.
    void FitAttachments(core::EntityId playerId, const inventory::ItemInstanceId& weapon);

    core::EntitiesContext& _entities;
    inventory::IInventoryWeaponHelper& _weapons;
    inventory::IButtGunController& _buttGuns;
    inventory::IWeaponInstancesDatabase& _instances;
    const inventory::IItemIdConverter& _items;
    const players::IPlayersInfoDatabase& _infos;
};

} // namespace net
