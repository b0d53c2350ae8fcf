#pragma once

#include "core/ids/Ids.h"
#include "core/signals/SignalBus.h"
#include "core/signals/SignalHandler.h"
#include "core/text/Format.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"

namespace players {
class IPlayerBusSubscriber;
}

namespace inventory {

// Signals on the player bus.

struct InventoryWeaponAddedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    ItemInstanceId WeaponId;
};

/// Sent when a weapon is being removed from an inventory, while the weapon still exists.
struct InventoryWeaponRemovedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    ItemInstanceId WeaponId;
};

class IInventoryWeaponChangedListener {
public:
    virtual ~IInventoryWeaponChangedListener() = default;
    virtual void OnInventoryWeaponAdded(const InventoryWeaponAddedSignal& signal) = 0;
    virtual void OnInventoryWeaponRemoved(const InventoryWeaponRemovedSignal& signal) = 0;
};

using InventoryWeaponAddedSignalHandler =
    core::SignalHandler<InventoryWeaponAddedSignal, &IInventoryWeaponChangedListener::OnInventoryWeaponAdded>;
using InventoryWeaponRemovedSignalHandler =
    core::SignalHandler<InventoryWeaponRemovedSignal, &IInventoryWeaponChangedListener::OnInventoryWeaponRemoved>;

/// Sent when a player has picked up an item. For ammunition, LootId is the player's own id, and Amount is the number of
/// rounds added.
struct ItemLootPickUpSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    core::EntityId LootId;
    inventory::ItemId ItemId;
    EItemType Type = EItemType::Weapon;
    int32_t Amount = 0;

    std::string ToText() const {
        return core::Format("ItemLootPickUpSignalPlayerId:{0}, LootId:{1}, ItemId:{2}, Type:{3}, Amount:{4}", PlayerId,
                            LootId, ItemId, Type, Amount);
    }
};

// Signals on the inventory bus.

class IInventoryBus : public core::Implements<core::ISignalBus> {};
class IInventoryBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

/// Sent when the amount of an item in a player's inventory changes.
struct InventoryChangedSignal {
    using Subscriber = IInventoryBusSubscriber;

    core::EntityId PlayerId;
    inventory::ItemId ItemId;
    int32_t PrevCount = 0;
    int32_t Count = 0;
};

class IInventoryChangedListener {
public:
    virtual ~IInventoryChangedListener() = default;
    virtual void OnInventoryChanged(const InventoryChangedSignal& signal) = 0;
};

class InventorySignalBus final : public core::Extends<core::BaseSignalBus<IInventoryBus, IInventoryBusSubscriber>> {
public:
    InventorySignalBus() { DeclareSignal<InventoryChangedSignal>(); }
};

using InventoryChangedSignalHandler =
    core::SignalHandler<InventoryChangedSignal, &IInventoryChangedListener::OnInventoryChanged>;

} // namespace inventory
