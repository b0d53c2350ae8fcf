#pragma once

#include "game/ids/ItemId.h"
#include "game/ids/ViewIds.h"

#include <cstdint>

namespace inventory {

using game::ItemId;
using game::ShakeId;

/// The id of a weapon attachment. Begins with the weapon's name: "FX200.Muzzle.Default".
using AttachmentId = core::TextId<struct AttachmentIdTag>;

/// The id of a single item in play, e.g. one player's rifle. Comparisons only use the number.
struct ItemInstanceId {
    int32_t Id = 0;
    ItemId TargetItemId;

    /// The id in an empty weapon slot.
    static ItemInstanceId None() { return {-10000, ItemId("None")}; }
    bool IsNone() const { return Id == -10000; }

    std::string ToText() const { return "InstanceOf(" + TargetItemId.ToText() + ")[" + std::to_string(Id) + "]"; }
    bool operator==(const ItemInstanceId& other) const { return Id == other.Id; }
};
BOOST_DESCRIBE_STRUCT(ItemInstanceId, (), (Id, TargetItemId))

/// Creates instance ids for the items of a match. Ids are never reused.
class IItemInstanceIdGenerator {
public:
    virtual ~IItemInstanceIdGenerator() = default;
    virtual ItemInstanceId Next(const ItemId& itemId) = 0;
};

} // namespace inventory

template <>
struct std::hash<inventory::ItemInstanceId> {
    size_t operator()(const inventory::ItemInstanceId& id) const noexcept { return static_cast<size_t>(id.Id); }
};
