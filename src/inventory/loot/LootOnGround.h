#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "inventory/ItemTables.h"
#include "inventory/Loot.h"
#include "inventory/LootTables.h"
#include "inventory/WalkableGround.h"
#include "match/RemoteEventsSender.h"
#include "physics/IPhysCreator.h"
#include "physics/queries/IPhysAPI.h"
#include "players/registry/PlayerInfo.h"
#include "players/signals/PlayerSignalBus.h"

namespace inventory {

/// Finds positions for loot on the ground.
class ItemLootGroundPlacer {
public:
    ItemLootGroundPlacer(physics::IPhysAPI& physics, const LootSettings& settings, IWalkableGround* walkable)
        : _physics(physics), _settings(settings), _walkable(walkable) {}

    /// Returns a position on the ground below, away from walls. Returns nullopt if there is no ground.
    std::optional<core::Vector3> FindPosition(const core::Vector3& position) const;
    /// Does the same for loot that a player at `from` drops. Others can walk there, and it is apart from the `others`,
    /// which are already on the ground.
    std::optional<core::Vector3> FindReachablePosition(const core::Vector3& from, const core::Vector3& position,
                                                       std::span<const core::Vector3> others) const;
    /// Returns the position of item `index` out of `count` on a circle around the origin.
    core::Vector3 PointOnCircle(const core::Vector3& origin, size_t index, size_t count) const;

private:
    std::optional<core::Vector3> FindGround(const core::Vector3& position) const;
    core::Vector3 MoveAwayFromWalls(const core::Vector3& ground) const;

    physics::IPhysAPI& _physics;
    const LootSettings& _settings;
    IWalkableGround* _walkable; // null in matches without navigation
};

class ItemLootSpawner final : public core::Implements<IItemLootSpawner> {
public:
    ItemLootSpawner(core::EntitiesContext& entities, const IItemsDatabase& items, const IWeaponItemsDatabase& weapons,
                    const ItemLootTemplatesDatabase& templates, physics::IPhysCreator& creator,
                    const ItemLootGroundPlacer& ground, const core::ITimeStampProvider& clock,
                    const players::MatchInfo& match, players::IPlayerBus& bus, match::IRemoteEventsSender* remote)
        : _entities(entities),
          _items(items),
          _weapons(weapons),
          _templates(templates),
          _creator(creator),
          _ground(ground),
          _clock(clock),
          _match(match),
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
    const players::MatchInfo& _match;
    players::IPlayerBus& _bus;
    match::IRemoteEventsSender* _remote;
};

} // namespace inventory
