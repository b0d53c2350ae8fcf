#pragma once

#include "core/ids/ItemId.h"

#include <cstdint>

namespace shell {

/// What the player owns outside of matches.
class IInventory {
public:
    virtual ~IInventory() = default;
    virtual int32_t GetAmount(const core::ItemId& item) const = 0;
    virtual void Remove(const core::ItemId& item, int32_t amount) = 0;
};

/// How many of a consumable can be brought into a match; without a choice none.
inline int32_t GetConsumableAmount(const IInventory& inventory, const core::ItemId& consumable) {
    return consumable.IsNull() ? 0 : inventory.GetAmount(consumable);
}

} // namespace shell
