#pragma once

#include "inventory/ItemIds.h"

namespace inventory {

/// One row of the weapons table.
struct WeaponItem {
    inventory::ItemId ItemId;
    bool IsEnabled = false; // may appear in matches
};
BOOST_DESCRIBE_STRUCT(WeaponItem, (), (ItemId, IsEnabled))

class IWeaponItemsDatabase {
public:
    virtual ~IWeaponItemsDatabase() = default;
    /// Null when the item is no weapon.
    virtual const WeaponItem* Get(const ItemId& id) const = 0;
};

} // namespace inventory
