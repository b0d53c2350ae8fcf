#include "net/sync/ReplicatedInventory.h"

#include "net/sync/Conversions.h"

namespace net {

using ProtocolExtensions::ToClient;

void ReplicatedInventory::Apply(core::EntityId playerId, const InventoryDtoS2C& record) {
    const inventory::ItemInstanceId received[] = {ToClient(record.Weapon0Item, record.Weapon0Id, _items),
                                                  ToClient(record.Weapon1Item, record.Weapon1Id, _items)};
    const auto inventory = _entities.GetShared<inventory::PlayerInventory>(playerId);
    if (!inventory) {
        return;
    }
    const auto forEachOther = [&](auto change) {
        for (int32_t cell = 0; cell < 2; ++cell) {
            const auto index = static_cast<size_t>(cell);
            if (inventory->Weapons[index] != received[index]) {
                change(cell, received[index]);
            }
        }
    };
    // Removes all weapons before adding any: a weapon may have moved to the other slot, and removing it from its old
    // slot afterwards would destroy it.
    forEachOther([&](int32_t cell, const auto&) {
        if (!inventory->Weapons[static_cast<size_t>(cell)].IsNone()) {
            _weapons.RemoveWeaponFromCell(playerId, cell);
        }
    });
    forEachOther([&](int32_t cell, const auto& weapon) {
        if (!weapon.IsNone()) {
            _weapons.PutWeaponToCell(playerId, weapon, cell);
        }
        // The server only reports the state of the weapon that the player draws next, which may be too late.
        if (const auto instance = _instances.TryGet(weapon)) {
            _fitter.Fit(playerId, *instance);
        }
    });
    if (inventory->ButtGunWeapon.Id != record.ButtGunId) {
        _buttGuns.GiveButtGun(playerId, {record.ButtGunId, inventory::ItemId("Weapon.Fist")});
    }
}

} // namespace net
