#pragma once

#include "core/container/Implements.h"
#include "meta/Stored.h"
#include "meta/trade/Inventory.h"

namespace meta {

/// The amount of each item, as two lists of the same length.
struct InventoryData {
    static constexpr const char* StoreKey = "Inventory";

    std::vector<TradeItemId> _keys;
    std::vector<int32_t> _values;
};
BOOST_DESCRIBE_STRUCT(InventoryData, (), (_keys, _values))

class InventoryController final : public core::Implements<IInventory> {
public:
    /// Repairs stored data: negative amounts become 0, and items without an amount are dropped.
    explicit InventoryController(Stored<InventoryData>& stored);

    using IInventory::Add;
    using IInventory::GetAmount;
    using IInventory::Remove;
    void Add(const TradeItemId& item, int32_t quantity) override;
    void Remove(const TradeItemId& item, int32_t quantity) override;
    void Set(const TradeItemId& item, int32_t quantity) override;
    int32_t GetAmount(const TradeItemId& item) const override;

private:
    /// Returns the stored amount, or null if the player has never owned the item.
    int32_t* Find(const TradeItemId& item) const;

    Stored<InventoryData>& _stored;
};

} // namespace meta
