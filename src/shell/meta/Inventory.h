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

} // namespace shell
