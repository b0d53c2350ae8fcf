/*
 * Moves weapons in and out of a player's cells and handles what follows from it.
 * InventoryWeaponHelper creates or destroys the instance, updates the cell and fires signals; the
 * handlers below react by loading and selecting an added weapon, or by throwing a removed one and
 * spawning it as loot. This depends on order: an instance must exist before its added signal and
 * must not be destroyed until its removed signal has been handled. The butt gun has its own field
 * in the inventory and bypasses the cells and these signals.
 */
#include "inventory/items/WeaponCells.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"

namespace inventory {

// Returns -1 if the player has no inventory.
int32_t InventoryWeaponHelper::FindIndexOfWeapon(core::EntityId playerId, const ItemInstanceId& weaponId) const {
    const auto inventory = _entities.Get<PlayerInventory>(playerId);
    return inventory ? inventory->FindIndexOfWeapon(weaponId) : -1;
}

// Never overwrites a weapon: an occupied cell is logged and refused, and ReplaceWeaponInCell is
// the way to swap.
bool InventoryWeaponHelper::PutWeaponToCell(core::EntityId playerId, const ItemInstanceId& weaponId, int32_t index) {
    const auto inventory = FindInventory(playerId, index);
    if (!inventory) {
        return false;
    }
    ItemInstanceId& cell = inventory->Weapons[static_cast<size_t>(index)];
    if (!cell.IsNone()) {
        core::Logger::LogWarning("Cell not empty {0}", cell.TargetItemId);
        return false;
    }
    // The instance has to exist before the added signal, because InventoryWeaponChangedHandler
    // looks it up to fill its magazine.
    _factory.Create(weaponId);
    cell = weaponId;
    Announce(playerId, *inventory);
    _inventoryBus.Fire(InventoryChangedSignal{playerId, weaponId.TargetItemId, 0, 1});
    _playerBus.Fire(InventoryWeaponAddedSignal{playerId, weaponId});
    return true;
}

bool InventoryWeaponHelper::ReplaceWeaponInCell(core::EntityId playerId, const ItemInstanceId& weaponId,
                                                int32_t index) {
    const auto inventory = FindInventory(playerId, index);
    if (!inventory) {
        return false;
    }
    ItemInstanceId& cell = inventory->Weapons[static_cast<size_t>(index)];
    if (!cell.IsNone()) {
        ClearCell(playerId, cell);
        // `inventory` still keeps the object alive at this point, but the player may no longer own
        // it. Going on would create a weapon for an inventory that isn't attached to anyone.
        if (!_entities.Has<PlayerInventory>(playerId)) {
            return false; // a listener has removed the player
        }
    }
    _factory.Create(weaponId);
    cell = weaponId;
    Announce(playerId, *inventory);
    _playerBus.Fire(InventoryWeaponAddedSignal{playerId, weaponId});
    _inventoryBus.Fire(InventoryChangedSignal{playerId, weaponId.TargetItemId, 0, 1});
    return true;
}

bool InventoryWeaponHelper::RemoveWeaponFromCell(core::EntityId playerId, int32_t index) {
    const auto inventory = FindInventory(playerId, index);
    if (!inventory) {
        return false;
    }
    ItemInstanceId& cell = inventory->Weapons[static_cast<size_t>(index)];
    if (cell.IsNone()) {
        core::Logger::LogWarning("Cell with index {0} is empty !", index);
        return false;
    }
    // Copied now, because ClearCell resets the cell and the signal below still needs the item id.
    const ItemId itemId = cell.TargetItemId;
    ClearCell(playerId, cell);
    Announce(playerId, *inventory);
    _inventoryBus.Fire(InventoryChangedSignal{playerId, itemId, 1, 0});
    return true;
}

std::shared_ptr<PlayerInventory> InventoryWeaponHelper::FindInventory(core::EntityId playerId, int32_t index) const {
    if (!PlayerInventory::HasWeaponWithIndex(index)) {
        core::Logger::LogError("The player {0} has no weapon cell {1}.", playerId, index);
        return nullptr;
    }
    // Shared ownership keeps the inventory, and the callers' references to its cells, valid even
    // if a listener removes the player.
    return _entities.GetShared<PlayerInventory>(playerId);
}

void InventoryWeaponHelper::ClearCell(core::EntityId playerId, ItemInstanceId& cell) {
    const ItemInstanceId weapon = cell;
    // Fired before the instance is destroyed, since listeners read its flags, attachments and
    // ammunition to throw it or spawn loot. During the signal the cell still holds the weapon.
    _playerBus.Fire(InventoryWeaponRemovedSignal{playerId, weapon});
    _factory.Destroy(weapon);
    cell = ItemInstanceId::None();
}

void InventoryWeaponHelper::Announce(core::EntityId playerId, PlayerInventory& inventory) {
    if (_remote) {
        _remote->OnUpdateInventory(playerId, inventory);
    }
}

void InventoryWeaponChangedHandler::OnInventoryWeaponAdded(const InventoryWeaponAddedSignal& signal) {
    const std::shared_ptr<WeaponInstance> weapon = _weapons.TryGet(signal.WeaponId);
    if (!weapon) {
        return; // an earlier listener has removed the player
    }
    // Filled before the weapon is selected, so it is drawn with a full magazine.
    weapon->MagazineAmount = weapon->MagazineMax;
    _arms.TryToSelectWeapon(signal.PlayerId, signal.WeaponId);
}

// A null weapon counts as one that can't be thrown, which spares both handlers a separate check.
static bool CanBeThrown(const WeaponInstance* weapon) {
    return weapon && !IsSet(weapon->Flags, EWeaponFlags::NonDroppable);
}

void InventoryWeaponChangedHandler::OnInventoryWeaponRemoved(const InventoryWeaponRemovedSignal& signal) {
    if (CanBeThrown(_weapons.TryGet(signal.WeaponId).get())) {
        _arms.TryToThrowWeapon(signal.PlayerId, signal.WeaponId);
    }
}

void ThrownWeaponHandler::OnInventoryWeaponRemoved(const InventoryWeaponRemovedSignal& signal) {
    const std::shared_ptr<WeaponInstance> weapon = _weapons.TryGet(signal.WeaponId);
    const auto* transform = _entities.TryGet<physics::PhysTransform>(signal.PlayerId);
    const auto* body = _entities.TryGet<players::Body>(signal.PlayerId);
    if (!CanBeThrown(weapon.get()) || !transform || !body) {
        return;
    }
    // The loot appears one aim direction away from the player's position and takes over the rounds
    // left in the magazine and storage, so the weapon can be picked up as it was.
    _loot.SpawnWeaponLoot(_ids.GetEntityId(), weapon->ItemId, transform->Position() + body->Aim.Direction,
                          {.Attachments = weapon->Attachments,
                           .UpgradeLevel = weapon->UpgradeLevel,
                           .MagazineMax = weapon->MagazineMax,
                           .CurrentMagazine = weapon->MagazineAmount,
                           .CurrentStorage = weapon->MagazineStorage},
                          signal.PlayerId, true);
}

std::shared_ptr<WeaponInstance> ButtGunController::GetButtGun(core::EntityId playerId) const {
    const auto inventory = _entities.Get<PlayerInventory>(playerId);
    return inventory ? _weapons.TryGet(inventory->ButtGunWeapon) : nullptr;
}

void ButtGunController::GiveButtGun(core::EntityId playerId) {
    GiveButtGun(playerId, _ids.Next(ItemsConst::Fist));
}

void ButtGunController::GiveButtGun(core::EntityId playerId, const ItemInstanceId& instanceId) {
    const auto inventory = _entities.Get<PlayerInventory>(playerId);
    if (!inventory) {
        return;
    }
    // The old butt gun is destroyed before the new one is created. In the opposite order, passing
    // the id that is already in use would destroy the new instance.
    _factory.Destroy(std::exchange(inventory->ButtGunWeapon, instanceId));
    _factory.Create(instanceId);
    // Has to follow Create, because the instance is looked up by its id.
    _weapons.Get(instanceId)->Projectile = EWeaponProjectile::ButtGun;
}

} // namespace inventory
