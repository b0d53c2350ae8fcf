#pragma once

#include "core/math/Vectors.h"
#include "core/signals/SignalHandler.h"
#include "core/text/StringExtensions.h"
#include "inventory/InventorySignals.h"
#include "inventory/Items.h"

// Items that lie on the map, each an entity of its own.

namespace inventory {

/// Component of everything that lies there.
struct ItemLoot {
    inventory::ItemId ItemId;
    int32_t Amount = 1;           // that who picks it up gets
    bool Dropped = false;         // by a player, and not placed by the map
    core::EntityId PreviousOwner; // who dropped it, or null
    float SpawnTime = 0;          // of the match clock, in seconds

    std::string ToText() const {
        return core::Format("ItemLoot\nItemId:{0}\nAmount:{1}\nDropped:{2}\nPreviousOwner:{3}\nSpawnTime:{4}", ItemId,
                            Amount, Dropped, PreviousOwner, SpawnTime);
    }
};

/// Component: the state of a weapon that lies on the map.
struct WeaponLoot {
    std::vector<AttachmentId> Attachments;
    int32_t UpgradeLevel = 0;
    int32_t MagazineMax = 0; // 0: as the weapon has it
    int32_t CurrentMagazine = 0;
    int32_t CurrentStorage = 0;

    std::string ToText() const {
        return core::Format("WeaponLoot\nUpgradeLevel:{0}\nAttachments:{1}", UpgradeLevel, core::JoinC(Attachments));
    }
};

/// The rounds of a weapon that comes with no state of its own, whatever was left in it.
inline WeaponLoot LootOfMagazine(int32_t magazine) {
    return {.CurrentMagazine = magazine / 2, .CurrentStorage = magazine * 2};
}

struct LootSettings {
    static constexpr std::string_view Unused[] = {"WeaponDropLootLimit"};

    float DistanceToGetLootWeapons = 5;     // from where a player can take loot, in metres
    float LootDropRadius = 1.25f;           // of the circle in which the dead leave their loot
    int32_t WeaponLootLifeTime = 20;        // seconds until a dropped weapon vanishes
    core::Vector3 ShiftVector{0, 0.15f, 0}; // from the ground
};
BOOST_DESCRIBE_STRUCT(LootSettings, (), (DistanceToGetLootWeapons, LootDropRadius, WeaponLootLifeTime, ShiftVector))

// Signals on the player bus.

/// The loot lies in its place.
struct ItemLootSpawnedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId LootId;
};

/// Fired while the loot is still there.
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

/// Puts items on the ground of the map. The caller brings the new entity's id. The previous owner is who dropped it;
/// what the map places has none.
class IItemLootSpawner {
public:
    virtual ~IItemLootSpawner() = default;
    virtual void Spawn(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                       core::EntityId previousOwner, bool dropped) = 0;
    virtual void SpawnWeaponLoot(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                                 const WeaponLoot& weapon, core::EntityId previousOwner, bool dropped) = 0;
    /// Spread evenly on a circle round the position.
    virtual void SpawnInCircle(const std::vector<std::pair<core::EntityId, ItemId>>& loot,
                               const core::Vector3& position, core::EntityId previousOwner, bool dropped) = 0;
    virtual void Destroy(core::EntityId lootId) = 0;
};

/// Tells what lies on the ground. Each answer is null when it is something else, or nothing.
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
    /// The living can, from near by, what they have room for.
    virtual bool CanPickUp(core::EntityId playerId, core::EntityId lootId) const = 0;
    /// Whether to touch the loot is enough.
    virtual bool IsPickUpOnContact(core::EntityId playerId, core::EntityId lootId) const = 0;
    /// Picks up the loot without asking whether the player can. What the player has no use for stays where it is.
    virtual void PickUp(core::EntityId playerId, core::EntityId lootId) = 0;
    /// The server has given the loot to the player; here it is only told.
    virtual void PickUp_Network(core::EntityId playerId, core::EntityId lootId) = 0;
};

/// Which items each player has picked up in this match.
class IItemLootPickStorage {
public:
    virtual ~IItemLootPickStorage() = default;
    virtual bool HasPickUpItem(core::EntityId playerId, const ItemId& itemId) const = 0;
    virtual void SavePickUpItem(core::EntityId playerId, const ItemId& itemId) = 0;
};

} // namespace inventory
