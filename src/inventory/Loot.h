#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "inventory/ItemIds.h"

#include <vector>

namespace inventory {

/// Component: the state of a weapon that lies on the map.
struct WeaponLoot {
    std::vector<AttachmentId> Attachments;
    int32_t UpgradeLevel = 0;
    int32_t MagazineMax = 0; // 0: as the weapon has it
    int32_t CurrentMagazine = 0;
    int32_t CurrentStorage = 0;
};

/// Puts items on the ground of the map.
class IItemLootSpawner {
public:
    virtual ~IItemLootSpawner() = default;
    /// Dropped by a player, or, without an owner, placed by the map.
    virtual void SpawnWeaponLoot(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                                 const WeaponLoot& weapon, core::EntityId previousOwner, bool dropped) = 0;
};

} // namespace inventory
