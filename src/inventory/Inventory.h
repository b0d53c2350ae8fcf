#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"
#include "inventory/Instances.h"

#include <algorithm>
#include <array>

// Players' inventories, and how items get into them.

namespace inventory {

/// Component: a player's inventory.
struct PlayerInventory {
    std::array<ItemInstanceId, 2> Weapons = {ItemInstanceId::None(), ItemInstanceId::None()};
    ItemInstanceId ButtGunWeapon = ItemInstanceId::None(); // for quick attacks; not in a slot
    core::Dictionary<ItemId, int32_t> Items;               // amounts of stackable items

    bool HasWeapon(const ItemInstanceId& id) const { return !id.IsNone() && FindIndexOfWeapon(id) >= 0; }
    static bool HasWeaponWithIndex(int32_t index) { return 0 <= index && index < 2; }
    /// Returns the id of the first weapon, or ItemInstanceId::None().
    const ItemInstanceId& AnyWeapon() const { return Weapons[Weapons[0].IsNone() ? 1 : 0]; }
    bool HasAnyWeapon() const { return !AnyWeapon().IsNone(); }

    // These functions return the first matching slot, or -1.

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

/// Changes how many of an item players carry. The number stays between 0 and the item's stack size.
class IInventoryItemsHelper {
public:
    virtual ~IInventoryItemsHelper() = default;
    /// Adds as many items as there is room for. Returns whether any were added.
    virtual bool AddItems(core::EntityId playerId, const ItemId& itemId, int32_t count) = 0;
    /// Returns whether the number changed.
    virtual bool SetItems(core::EntityId playerId, const ItemId& itemId, int32_t count) = 0;
    virtual void RemoveItems(core::EntityId playerId, const ItemId& itemId, int32_t amount) = 0;
    virtual bool IsEnoughSpace(core::EntityId playerId, const ItemId& itemId, int32_t amount) const = 0;
    virtual int32_t ItemsCount(core::EntityId playerId, const ItemId& itemId) const = 0;
};

/// Changes the weapons in inventory slots. Weapons are created when they are added, and destroyed when they are
/// removed.
class IInventoryWeaponHelper {
public:
    virtual ~IInventoryWeaponHelper() = default;
    /// Returns the weapon's slot, or -1.
    virtual int32_t FindIndexOfWeapon(core::EntityId playerId, const ItemInstanceId& weaponId) const = 0;

    // These functions return whether they have changed the slot. They refuse slots that don't exist.

    /// Only works with an empty slot.
    virtual bool PutWeaponToCell(core::EntityId playerId, const ItemInstanceId& weaponId, int32_t index) = 0;
    virtual bool ReplaceWeaponInCell(core::EntityId playerId, const ItemInstanceId& weaponId, int32_t index) = 0;
    virtual bool RemoveWeaponFromCell(core::EntityId playerId, int32_t index) = 0;
};

/// Gives items of any type to players.
class IInventoryGiveController {
public:
    virtual ~IInventoryGiveController() = default;
    /// Whether the player can take the item now.
    virtual bool CanGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) = 0;
    /// Gives an item without checking CanGive. Returns whether it was accepted, at least in part.
    virtual bool TryGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) = 0;
};

/// Gives items of one type. If a handler fails, the next one for the same type is tried.
class IInventoryItemGiveHandler {
public:
    virtual ~IInventoryItemGiveHandler() = default;
    virtual EItemType ItemType() const = 0;
    virtual bool CanGive(core::EntityId playerId, const Item& item, int32_t amount) = 0;
    virtual bool TryGive(core::EntityId playerId, const Item& item, int32_t amount) = 0;
};

/// Fits weapons as players have brought them: with the attachments from their loadouts, and the rounds that they start
/// with.
class IWeaponFitter {
public:
    virtual ~IWeaponFitter() = default;
    virtual void Fit(core::EntityId playerId, WeaponInstance& weapon) = 0;
};

/// Weapon actions other than fighting.
class IWeaponHandling {
public:
    virtual ~IWeaponHandling() = default;
    /// Whether this slot holds the weapon in hand or, while the player is changing weapons, the new one.
    virtual bool IsChosen(core::EntityId playerId, int32_t cell) const = 0;
    /// Drops the weapon in hand on the ground. Fists can't be dropped.
    virtual void DropWeapon(core::EntityId playerId) = 0;
    /// Adds fists as a weapon if the player has an empty slot and no fists yet. Does nothing while the hands are busy.
    virtual void PickUpFists(core::EntityId playerId) = 0;
};

/// Manages butt guns, the weapons for hitting with the butt of a gun. Players use them for quick attacks unless they
/// hold a melee weapon.
class IButtGunController {
public:
    virtual ~IButtGunController() = default;
    /// Returns the weapon for hitting with the butt of the player's gun, or null if there is none.
    virtual std::shared_ptr<WeaponInstance> GetButtGun(core::EntityId playerId) const = 0;
    virtual void GiveButtGun(core::EntityId playerId) = 0;
    /// Gives the player a butt gun, the weapon for quick attacks. Its instance id may come from a server.
    virtual void GiveButtGun(core::EntityId playerId, const ItemInstanceId& instanceId) = 0;
};

/// Applies items with an immediate effect, such as a health drop. TryApply returns false if the item had no effect, for
/// example because the player is already at full health.
class IConsumableItemApplicator {
public:
    virtual ~IConsumableItemApplicator() = default;
    virtual bool TryApply(core::EntityId playerId, const ItemId& itemId) = 0;
};

} // namespace inventory
