#pragma once

#include "core/math/Vectors.h"
#include "core/signals/SignalHandler.h"
#include "core/text/StringExtensions.h"
#include "inventory/InventorySignals.h"
#include "inventory/Items.h"

// Items lying on the ground. Each is a separate entity.

namespace inventory {

/// Component: an item on the ground.
struct ItemLoot {
    inventory::ItemId ItemId;
    int32_t Amount = 1;           // number of items
    bool Dropped = false;         // dropped by a player, not placed by the map
    core::EntityId PreviousOwner; // the player who dropped it, or null
    float SpawnTime = 0;          // match time in seconds

    std::string ToText() const {
        return core::Format("ItemLoot\nItemId:{0}\nAmount:{1}\nDropped:{2}\nPreviousOwner:{3}\nSpawnTime:{4}", ItemId,
                            Amount, Dropped, PreviousOwner, SpawnTime);
    }
};

/// Component: the state of a weapon on the ground.
struct WeaponLoot {
    std::vector<AttachmentId> Attachments;
    int32_t UpgradeLevel = 0;
    int32_t MagazineMax = 0; // 0 for the weapon's default
    int32_t CurrentMagazine = 0;
    int32_t CurrentStorage = 0;

    std::string ToText() const {
        return core::Format("WeaponLoot\nUpgradeLevel:{0}\nAttachments:{1}", UpgradeLevel, core::JoinC(Attachments));
    }
};

/// Returns the default ammunition of a weapon on the ground: half a magazine loaded, and two magazines in reserve.
inline WeaponLoot DefaultWeaponLoot(int32_t magazine) {
    return {.CurrentMagazine = magazine / 2, .CurrentStorage = magazine * 2};
}

struct LootSettings {
    static constexpr std::string_view Unused[] = {"WeaponDropLootLimit"};

    float DistanceToGetLootWeapons = 5;     // greatest distance for picking up loot, in metres
    float LootDropRadius = 1.25f;           // radius of the circle of loot around a dead player, in metres
    int32_t WeaponLootLifeTime = 20;        // seconds until a dropped weapon vanishes
    core::Vector3 ShiftVector{0, 0.15f, 0}; // offset of loot from the ground, in metres
};
BOOST_DESCRIBE_STRUCT(LootSettings, (), (DistanceToGetLootWeapons, LootDropRadius, WeaponLootLifeTime, ShiftVector))

// Signals on the player bus.

/// Sent when loot has been placed on the ground.
struct ItemLootSpawnedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId LootId;
};

/// Sent when loot is about to be destroyed.
struct ItemLootDestroyingSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId LootId;

    std::string ToText() const { return core::Format("ItemLootDestroyingSignal lootId:{0}", LootId); }
};

class IItemLootSpawnedListener {
public:
    virtual ~IItemLootSpawnedListener() = default;
    virtual void OnItemLootSpawned(const ItemLootSpawnedSignal& signal) = 0;
};

class IItemLootDestroyingListener {
public:
    virtual ~IItemLootDestroyingListener() = default;
    virtual void OnItemLootDestroying(const ItemLootDestroyingSignal& signal) = 0;
};

class IItemLootPickUpSignalListener {
public:
    virtual ~IItemLootPickUpSignalListener() = default;
    virtual void OnItemLootPickUp(const ItemLootPickUpSignal& signal) = 0;
};

using ItemLootSpawnedSignalHandler =
    core::SignalHandler<ItemLootSpawnedSignal, &IItemLootSpawnedListener::OnItemLootSpawned>;
using ItemLootDestroyingSignalHandler =
    core::SignalHandler<ItemLootDestroyingSignal, &IItemLootDestroyingListener::OnItemLootDestroying>;
using ItemLootPickUpSignalHandler =
    core::SignalHandler<ItemLootPickUpSignal, &IItemLootPickUpSignalListener::OnItemLootPickUp>;

/// Places items on the ground. The caller provides the id for the new entity. `previousOwner` is the player who dropped
/// the item, or null if the map has placed it.
class IItemLootSpawner {
public:
    virtual ~IItemLootSpawner() = default;
    virtual void Spawn(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                       core::EntityId previousOwner, bool dropped) = 0;
    virtual void SpawnWeaponLoot(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                                 const WeaponLoot& weapon, core::EntityId previousOwner, bool dropped) = 0;
    /// Arranges the items evenly in a circle around the position.
    virtual void SpawnInCircle(const std::vector<std::pair<core::EntityId, ItemId>>& loot,
                               const core::Vector3& position, core::EntityId previousOwner, bool dropped) = 0;
    virtual void Destroy(core::EntityId lootId) = 0;
};

/// Finds the item data for loot. The functions return null if the loot doesn't exist or is of another kind.
class IItemLootHelper {
public:
    virtual ~IItemLootHelper() = default;
    virtual const Item* GetItem(core::EntityId lootId) const = 0;
    virtual const WeaponItem* TryGetWeaponItem(core::EntityId lootId) const = 0;
    virtual const ConsumableItem* TryGetConsumableItem(core::EntityId lootId) const = 0;
};

class IItemLootPickUpController {
public:
    virtual ~IItemLootPickUpController() = default;
    /// Whether the player is alive, close enough and able to take the item now.
    virtual bool CanPickUp(core::EntityId playerId, core::EntityId lootId) const = 0;
    /// Whether the player picks up the loot just by touching it.
    virtual bool IsPickUpOnContact(core::EntityId playerId, core::EntityId lootId) const = 0;
    /// Picks up loot without checking CanPickUp. Items that the player has no use for stay on the ground.
    virtual void PickUp(core::EntityId playerId, core::EntityId lootId) = 0;
    /// Reports that a player has picked up loot. Called when the server has given it to them.
    virtual void PickUp_Network(core::EntityId playerId, core::EntityId lootId) = 0;
};

/// Remembers which items each player has picked up in this match.
class IItemLootPickStorage {
public:
    virtual ~IItemLootPickStorage() = default;
    virtual bool HasPickUpItem(core::EntityId playerId, const ItemId& itemId) const = 0;
    virtual void SavePickUpItem(core::EntityId playerId, const ItemId& itemId) = 0;
};

} // namespace inventory
