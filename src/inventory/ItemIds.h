#pragma once

#include "core/ids/ItemId.h"

#include <cstdint>

namespace inventory {

using core::ItemId;

/// Begins with the weapon's name: "FX200.Sight.Default".
using AttachmentId = core::TextId<struct AttachmentIdTag>;

/// One concrete item a player owns. The number alone says which.
struct ItemInstanceId {
    int32_t Id = 0;
    ItemId TargetItemId;

    static ItemInstanceId None() { return {-10000, ItemId("None")}; }

    std::string ToText() const { return "InstanceOf(" + TargetItemId.ToText() + ")[" + std::to_string(Id) + "]"; }
    bool operator==(const ItemInstanceId& other) const { return Id == other.Id; }
};
BOOST_DESCRIBE_STRUCT(ItemInstanceId, (), (Id, TargetItemId))

} // namespace inventory

template <>
struct std::hash<inventory::ItemInstanceId> {
    size_t operator()(const inventory::ItemInstanceId& id) const noexcept { return static_cast<size_t>(id.Id); }
};
