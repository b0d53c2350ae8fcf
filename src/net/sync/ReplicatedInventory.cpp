#include "net/sync/ReplicatedInventory.h"

#include "net/sync/Conversions.h"

namespace net {

using ProtocolExtensions::ToClient;

std::vector<inventory::ItemInstanceId> ReplicatedInventory::OwnedWeapons() const {
    std::vector<inventory::ItemInstanceId> weapons;
    for (const inventory::PlayerInventory& inventory : _entities.Values<inventory::PlayerInventory>()) {
        weapons.insert(weapons.end(), {inventory.Weapons[0], inventory.Weapons[1], inventory.ButtGunWeapon});
    }
    return weapons;
}

void ReplicatedInventory::Apply(core::EntityId playerId, const InventoryDtoS2C& record) {
    const inventory::ItemInstanceId received[] = {ToClient(record.Weapon0Item, record.Weapon0Id, _items),
                                                  ToClient(record.Weapon1Item, record.Weapon1Id, _items)};
    const auto inventory = _entities.GetShared<inventory::PlayerInventory>(playerId);
    if (!inventory) {
        return;
    }
    std::vector<std::shared_ptr<inventory::WeaponInstance>> before;
    for (const inventory::ItemInstanceId& weapon : OwnedWeapons()) {
        before.push_back(_instances.TryGet(weapon));
    }
    const auto forEachOther = [&](auto change) {
        for (int32_t cell = 0; cell < 2; ++cell) {
            const auto index = static_cast<size_t>(cell);
            if (inventory->Weapons[index] != received[index]) {
                change(cell, received[index]);
            }
        }
    };
    // Weapons go out first, then in: one may have changed its cell, and what is taken out ends.
    forEachOther([&](int32_t cell, const auto&) {
        if (!inventory->Weapons[static_cast<size_t>(cell)].IsNone()) {
            _weapons.RemoveWeaponFromCell(playerId, cell);
        }
    });
    forEachOther([&](int32_t cell, const auto& weapon) {
        if (!weapon.IsNone()) {
            _weapons.PutWeaponToCell(playerId, weapon, cell);
        }
    });
    if (inventory->ButtGunWeapon.Id != record.ButtGunId) {
        _buttGuns.GiveButtGun(playerId, {record.ButtGunId, inventory::ItemId("Weapon.Fist")});
    }
    // This device has numbered weapons by itself until it was told: the number that went may be another one's by now.
    const std::vector<inventory::ItemInstanceId> owned = OwnedWeapons();
    for (const auto& weapon : before) {
        if (weapon && !_instances.Has(weapon->TargetInstanceId) &&
            std::ranges::find(owned, weapon->TargetInstanceId) != owned.end()) {
            _instances.Add(weapon);
        }
    }
}

} // namespace net
