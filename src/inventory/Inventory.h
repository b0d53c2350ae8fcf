#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"
#include "inventory/Instances.h"

#include <algorithm>
#include <array>

// What players carry, and how it reaches them.

namespace inventory {

/// Component: what a player carries.
struct PlayerInventory {
    std::array<ItemInstanceId, 2> Weapons = {ItemInstanceId::None(), ItemInstanceId::None()};
    ItemInstanceId ButtGunWeapon = ItemInstanceId::None(); // for quick attacks; in no cell
    core::Dictionary<ItemId, int32_t> Items;               // counts of what stacks

    bool HasWeapon(const ItemInstanceId& id) const { return !id.IsNone() && FindIndexOfWeapon(id) >= 0; }
    static bool HasWeaponWithIndex(int32_t index) { return 0 <= index && index < 2; }
    /// The first weapon there is, if any.
    const ItemInstanceId& AnyWeapon() const { return Weapons[Weapons[0].IsNone() ? 1 : 0]; }
    bool HasAnyWeapon() const { return !AnyWeapon().IsNone(); }

    // The first cell for which something holds, or -1.

    template <std::predicate<const ItemInstanceId&> F>
    int32_t FindIndexOfWeapon(F predicate) const {
        const auto found = std::ranges::find_if(Weapons, predicate);
        return found == Weapons.end() ? -1 : static_cast<int32_t>(found - Weapons.begin());
    }
    int32_t FindIndexOfEmptyWeapon() const { return FindIndexOfWeapon(&ItemInstanceId::IsNone); }
    int32_t FindIndexOfWeapon(const ItemInstanceId& id) const {
        return FindIndexOfWeapon([&](const ItemInstanceId& weapon) { return weapon == id; });
    }
    int32_t FindIndexOfWeapon(const ItemId& id) const {
        return FindIndexOfWeapon([&](const ItemInstanceId& weapon) { return weapon.TargetItemId == id; });
    }
};

/// Counts of items. A count stays between 0 and the item's stack size.
class IInventoryItemsHelper {
public:
    virtual ~IInventoryItemsHelper() = default;
    /// Adds as many as there is room for; whether any were.
    virtual bool AddItems(core::EntityId playerId, const ItemId& itemId, int32_t count) = 0;
    /// Whether the count changed.
    virtual bool SetItems(core::EntityId playerId, const ItemId& itemId, int32_t count) = 0;
    virtual void RemoveItems(core::EntityId playerId, const ItemId& itemId, int32_t amount) = 0;
    virtual bool IsEnoughSpace(core::EntityId playerId, const ItemId& itemId, int32_t amount) const = 0;
    virtual int32_t ItemsCount(core::EntityId playerId, const ItemId& itemId) const = 0;
};

/// Puts weapons into the cells and takes them out. What is put there is made, what is taken out ends.
class IInventoryWeaponHelper {
public:
    virtual ~IInventoryWeaponHelper() = default;
    /// The cell, or -1.
    virtual int32_t FindIndexOfWeapon(core::EntityId playerId, const ItemInstanceId& weaponId) const = 0;

    // Changes to cells answer whether they were done. A cell that does not exist is refused.

    /// Into an empty cell only.
    virtual bool PutWeaponToCell(core::EntityId playerId, const ItemInstanceId& weaponId, int32_t index) = 0;
    virtual bool ReplaceWeaponInCell(core::EntityId playerId, const ItemInstanceId& weaponId, int32_t index) = 0;
    virtual bool RemoveWeaponFromCell(core::EntityId playerId, int32_t index) = 0;
};

/// The one way in which items reach a player.
class IInventoryGiveController {
public:
    virtual ~IInventoryGiveController() = default;
    /// Whether the player may take it now.
    virtual bool CanGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) = 0;
    /// Gives an item without asking whether the player may take it; answers whether anything was taken.
    virtual bool TryGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) = 0;
};

/// Gives the items of one kind. When it fails, the next handler of that kind is asked.
class IInventoryItemGiveHandler {
public:
    virtual ~IInventoryItemGiveHandler() = default;
    virtual EItemType ItemType() const = 0;
    virtual bool CanGive(core::EntityId playerId, const Item& item, int32_t amount) = 0;
    virtual bool TryGive(core::EntityId playerId, const Item& item, int32_t amount) = 0;
};

/// What players do with their weapons besides fighting.
class IWeaponHandling {
public:
    virtual ~IWeaponHandling() = default;
    /// Whether the weapon of the cell is in hand, or about to be.
    virtual bool IsChosen(core::EntityId playerId, int32_t cell) const = 0;
    /// Throws away what is in hand; it falls to the ground.
    virtual void DropWeapon(core::EntityId playerId) = 0;
    /// Takes fists as a weapon of its own, when a cell is free.
    virtual void PickUpFists(core::EntityId playerId) = 0;
};

/// The butt of the gun, with which every player can strike.
class IButtGunController {
public:
    virtual ~IButtGunController() = default;
    /// The player's butt gun; null when there is none.
    virtual std::shared_ptr<WeaponInstance> GetButtGun(core::EntityId playerId) const = 0;
    virtual void GiveButtGun(core::EntityId playerId) = 0;
    /// Gives a butt gun with a number that is given already.
    virtual void GiveButtGun(core::EntityId playerId, const ItemInstanceId& instanceId) = 0;
};

/// Applies items that work at once, such as a health drop; whether the player needed any of it.
class IConsumableItemApplicator {
public:
    virtual ~IConsumableItemApplicator() = default;
    virtual bool TryApply(core::EntityId playerId, const ItemId& itemId) = 0;
};

} // namespace inventory
