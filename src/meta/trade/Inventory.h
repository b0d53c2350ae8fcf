#pragma once

#include "core/ids/TextId.h"
#include "core/runtime/SafeEvent.h"
#include "inventory/ItemKinds.h"

// Everything that the player owns in quantities: currency, keys, loot boxes, skins, consumables and armour.

namespace meta {

using inventory::ECurrencyType;

/// "currency.Cores", "character.skin.Caleb", or the id of an item that is used in matches.
using TradeItemId = core::TextId<struct TradeItemIdTag>;

/// Whether players can own the currency. They can't own real money, adverts or links.
bool IsOwnable(ECurrencyType currency);
/// Returns the inventory item for the currency. Throws if it can't be owned.
TradeItemId ToTradeItem(ECurrencyType currency);

struct InventoryCurrencyEventArgs {
    meta::TradeItemId TradeItemId;
    int32_t Quantity = 0; // the requested amount, even if the player had less
    bool IsIncrement = false;
};

/// The player's inventory. Every change is saved at once.
class IInventory {
public:
    virtual ~IInventory() = default;

    // The following methods log an error and do nothing if the quantity is negative.

    virtual void Add(const TradeItemId& item, int32_t quantity) = 0;
    virtual void Remove(const TradeItemId& item, int32_t quantity) = 0;
    /// Sets an amount without raising OnCurrencyChange.
    virtual void Set(const TradeItemId& item, int32_t quantity) = 0;
    /// Returns the amount that the player owns.
    virtual int32_t GetAmount(const TradeItemId& item) const = 0;

    bool Has(const TradeItemId& item) const { return GetAmount(item) > 0; }
    void Add(ECurrencyType currency, int32_t quantity) { Add(ToTradeItem(currency), quantity); }
    void Remove(ECurrencyType currency, int32_t quantity) { Remove(ToTradeItem(currency), quantity); }
    int32_t GetAmount(ECurrencyType currency) const { return GetAmount(ToTradeItem(currency)); }

    core::SafeEvent<const InventoryCurrencyEventArgs&> OnCurrencyChange;
};

} // namespace meta
