#pragma once

#include "core/container/Implements.h"
#include "inventory/Loot.h"

namespace inventory {

/// Dropped weapons are gone until loot lies on the map.
class LootStandIn final : public core::Implements<IItemLootSpawner> {
public:
    void SpawnWeaponLoot(core::EntityId, const ItemId&, const core::Vector3&, const WeaponLoot&, core::EntityId,
                         bool) override {}
};

} // namespace inventory
