#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "inventory/ItemTables.h"
#include "inventory/Loot.h"
#include "inventory/LootTables.h"
#include "match/RemoteEventsSender.h"
#include "physics/IPhysCreator.h"
#include "physics/queries/IPhysAPI.h"
#include "players/signals/PlayerSignalBus.h"

namespace inventory {

/// Finds positions for loot on the ground.
class ItemLootGroundPlacer {
public:
    ItemLootGroundPlacer(physics::IPhysAPI& physics, const LootSettings& settings)
        : _physics(physics), _settings(settings) {}

    /// Returns a position on the ground below, away from walls. Returns nullopt if there is no ground.
    std::optional<core::Vector3> FindPosition(const core::Vector3& position) const;
    /// Returns the position of item `index` out of `count` on a circle around the origin.
    core::Vector3 PointOnCircle(const core::Vector3& origin, size_t index, size_t count) const;

private:
    core::Vector3 MoveAwayFromWalls(const core::Vector3& ground, int32_t obstacles) const;

    physics::IPhysAPI& _physics;
    const LootSettings& _settings;
};

class ItemLootSpawner final : public core::Implements<IItemLootSpawner> {
public:
    ItemLootSpawner(core::EntitiesContext& entities, const IItemsDatabase& items, const IWeaponItemsDatabase& weapons,
                    const ItemLootTemplatesDatabase& templates, physics::IPhysCreator& creator,
                    const ItemLootGroundPlacer& ground, const core::ITimeStampProvider& clock, players::IPlayerBus& bus,
                    match::IRemoteEventsSender* remote)
        : _entities(entities),
          _items(items),
          _weapons(weapons),
          _templates(templates),
          _creator(creator),
          _ground(ground),
          _clock(clock),
          _bus(bus),
          _remote(remote) {}

    void Spawn(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position, core::EntityId previousOwner,
               bool dropped) override;
    void SpawnWeaponLoot(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                         const WeaponLoot& weapon, core::EntityId previousOwner, bool dropped) override;
    void SpawnInCircle(const std::vector<std::pair<core::EntityId, ItemId>>& loot, const core::Vector3& position,
                       core::EntityId previousOwner, bool dropped) override;
    void Destroy(core::EntityId lootId) override;

private:
    /// Returns a position on the ground below. If there is none, falls back to the place where the previous owner last
    /// stood, or else to the position itself.
    core::Vector3 FindDropPosition(const core::Vector3& position, core::EntityId previousOwner) const;
    /// Creates the loot. `weapon` is the state of a weapon, or nullopt for other items.
    void Put(core::EntityId lootId, const Item& item, const core::Vector3& position, std::optional<WeaponLoot> weapon,
             core::EntityId previousOwner, bool dropped);

    core::EntitiesContext& _entities;
    const IItemsDatabase& _items;
    const IWeaponItemsDatabase& _weapons;
    const ItemLootTemplatesDatabase& _templates;
    physics::IPhysCreator& _creator;
    const ItemLootGroundPlacer& _ground;
    const core::ITimeStampProvider& _clock;
    players::IPlayerBus& _bus;
    match::IRemoteEventsSender* _remote;
};

} // namespace inventory
