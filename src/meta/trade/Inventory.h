#pragma once

#include "core/ids/TextId.h"
#include "core/runtime/SafeEvent.h"
#include "inventory/ItemKinds.h"

// What the player owns by number: money, keys, boxes, skins and supplies.

namespace meta {

using inventory::ECurrencyType;

/// "currency.Cores", "character.skin.Caleb", or the id of an item that matches know.
using TradeItemId = core::TextId<struct TradeItemIdTag>;

/// Whether anybody can own it: adverts are watched, and links followed.
bool IsOwnable(ECurrencyType currency);
/// What stands for the currency in the inventory. One that can't be owned is an error.
TradeItemId ToTradeItem(ECurrencyType currency);

struct InventoryCurrencyEventArgs {
    meta::TradeItemId TradeItemId;
    int32_t Quantity = 0; // as asked for, though nobody loses more than there is
    bool IsIncrement = false;
};

/// Each change is saved at once.
class IInventory {
public:
    virtual ~IInventory() = default;

    // A negative quantity is refused, which is logged.

    virtual void Add(const TradeItemId& item, int32_t quantity) = 0;
    virtual void Remove(const TradeItemId& item, int32_t quantity) = 0;
    /// Sets an amount, and tells nobody.
    virtual void Set(const TradeItemId& item, int32_t quantity) = 0;
    /// The amount that is owned; 0 for what never was.
    virtual int32_t GetAmount(const TradeItemId& item) const = 0;

    bool Has(const TradeItemId& item) const { return GetAmount(item) > 0; }
    void Add(ECurrencyType currency, int32_t quantity) { Add(ToTradeItem(currency), quantity); }
    void Remove(ECurrencyType currency, int32_t quantity) { Remove(ToTradeItem(currency), quantity); }
    int32_t GetAmount(ECurrencyType currency) const { return GetAmount(ToTradeItem(currency)); }

    core::SafeEvent<const InventoryCurrencyEventArgs&> OnCurrencyChange;
};

} // namespace meta
