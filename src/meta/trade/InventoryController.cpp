/*
 * Keeps the player's items in two parallel lists, where an item's amount sits at the same index as
 * its key. Add and Remove check the quantity, work out a new amount within 0 and the int32_t
 * maximum, and pass it to Set, which writes and saves it. They raise OnCurrencyChange only
 * afterwards, so listeners already see the new amount.
 */
#include "meta/trade/InventoryController.h"

#include <algorithm>
#include <limits>

namespace meta {

bool IsOwnable(ECurrencyType currency) {
    using enum ECurrencyType;
    return currency != Paid && currency != Ads && currency != Links;
}

TradeItemId ToTradeItem(ECurrencyType currency) {
    if (!IsOwnable(currency)) {
        throw core::KeyNotFoundError(core::Format("The inventory can't hold the currency {0}.", currency));
    }
    return TradeItemId(core::Format("currency.{0}", currency));
}

InventoryController::InventoryController(Stored<InventoryData>& stored) : _stored(stored) {
    InventoryData& data = _stored.Data();
    // Find uses a key's index to reach into the amounts, so lists of unequal length could make it
    // read past the end. The repair is made in memory and isn't saved here.
    if (data._keys.size() != data._values.size()) {
        core::Logger::LogError("The inventory has {0} items but {1} amounts; the excess is dropped.", data._keys.size(),
                               data._values.size());
        const size_t count = std::min(data._keys.size(), data._values.size());
        data._keys.resize(count);
        data._values.resize(count);
    }
    for (int32_t& amount : data._values) {
        amount = std::max(amount, 0);
    }
}

int32_t* InventoryController::Find(const TradeItemId& item) const {
    InventoryData& data = _stored.Data();
    const auto found = std::ranges::find(data._keys, item);
    return found == data._keys.end() ? nullptr : &data._values[static_cast<size_t>(found - data._keys.begin())];
}

int32_t InventoryController::GetAmount(const TradeItemId& item) const {
    const int32_t* amount = Find(item);
    return amount ? *amount : 0;
}

void InventoryController::Set(const TradeItemId& item, int32_t quantity) {
    if (quantity < 0) {
        return core::Logger::LogError("Trying to set negative amount! {0}", item);
    }
    if (int32_t* amount = Find(item)) {
        *amount = quantity;
    } else {
        // Both lists must grow together to keep their indexes aligned. Growing can move the
        // amounts, so a pointer from an earlier Find mustn't be used after this.
        _stored.Data()._keys.push_back(item);
        _stored.Data()._values.push_back(quantity);
    }
    _stored.Save();
}

void InventoryController::Add(const TradeItemId& item, int32_t quantity) {
    if (quantity == 0) {
        return;
    }
    if (quantity < 0) {
        return core::Logger::LogError("Trying to add negative amount ({0})! {1}", quantity, item);
    }
    // Caps the sum instead of letting it overflow: with 5 below the maximum, adding 10 stores the
    // maximum, while the event still reports 10.
    const int32_t room = std::numeric_limits<int32_t>::max() - GetAmount(item);
    Set(item, GetAmount(item) + std::min(quantity, room));
    OnCurrencyChange({item, quantity, true});
}

void InventoryController::Remove(const TradeItemId& item, int32_t quantity) {
    if (quantity < 0) {
        return core::Logger::LogError("Trying to remove negative amount {0}! {1}", quantity, item);
    }
    const int32_t* amount = Find(item);
    if (!amount) {
        return core::Logger::LogError("Trade item not found! {0}", item);
    }
    // Logged but not refused: removing 5 from 3 leaves 0, and the event reports 5. An item that
    // was never owned returns earlier, without saving or raising the event.
    if (*amount < quantity) {
        core::Logger::LogError("Trying to remove more than you have! {0}", item);
    }
    Set(item, std::max(*amount - quantity, 0));
    OnCurrencyChange({item, quantity, false});
}

} // namespace meta
