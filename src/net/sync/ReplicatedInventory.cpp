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

void ReplicatedInventory::FitAttachments(core::EntityId playerId, const inventory::ItemInstanceId& weapon) {
    const auto instance = _instances.TryGet(weapon);
    const auto* player = _entities.TryGet<players::Player>(playerId);
    if (!instance || !player) {
        return;
    }
    const inventory::PlayerLoadoutInfo loadout = _infos.Get(player->Id).LoadoutInfo;
    if (const auto* attachments = loadout.WeaponAttachments.Find(instance->ItemId)) {
        instance->Attachments = *attachments;
    }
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
            FitAttachments(playerId, weapon);
        }
    });
    if (inventory->ButtGunWeapon.Id != record.ButtGunId) {
        _buttGuns.GiveButtGun(playerId, {record.ButtGunId, inventory::ItemId("Weapon.Fist")});
    }
    // Until the server reports a player's weapons, this device gives them ids of its own, which may equal those of
    // another player's weapons. Removing such a weapon may therefore have removed another player's as well. This
    // puts it back.
    const std::vector<inventory::ItemInstanceId> owned = OwnedWeapons();
    for (const auto& weapon : before) {
        if (weapon && !_instances.Has(weapon->TargetInstanceId) &&
            std::ranges::find(owned, weapon->TargetInstanceId) != owned.end()) {
            _instances.Add(weapon);
        }
    }
}

} // namespace net
