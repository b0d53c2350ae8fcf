/*
 * Turns the config asset into the shop's lookup tables. The trade items must be loaded first,
 * because the product table resolves each product's items through them as it is built. A bad row
 * throws out of the constructor, so no half-filled table is left. The full price and the discount
 * stay apart until a price is shown or charged.
 */
#include "meta/trade/Products.h"

#include <cmath>

namespace meta {

namespace {

Price MakePrice(const ProductEntry& entry) {
    // Drops any fraction: 99.9 in the config becomes 99.
    const int32_t amount = static_cast<int32_t>(entry.Price.Price);
    const ECurrencyType currency = entry.Price.Currency;
    if (currency == ECurrencyType::Cores) {
        return {EPurchaseMethod::Currency, ToTradeItem(currency), currency, amount};
    }
    if (currency == ECurrencyType::Ads) {
        // Gives each product its own advert counter, named after the product's id.
        return {EPurchaseMethod::Advertise, TradeItemId(core::Format("{0}.Advertise", entry.Id)), currency, amount};
    }
    throw core::ArgumentOutOfRangeError(core::ToText(currency), "product.Price.Currency");
}

std::vector<ItemRecord> MakeOutcome(const ProductEntry& entry, const ITradeItemDatabase& items) {
    std::vector<ItemRecord> outcome;
    for (const ProductRecord& record : entry.Items) {
        const TradeItemEntry* item = items.TryGet(record.Id);
        if (!item || record.Quantity < 1) {
            throw core::ArgumentError(
                core::Format("Cannot sell {0} of {1}: unknown item or invalid quantity.", record.Quantity, record.Id),
                entry.Id.ToText());
        }
        outcome.push_back({item->Id, item->Type, item->Data, record.Quantity});
    }
    // ProductDatabase reads the first item without a check and relies on this.
    if (outcome.empty()) {
        throw core::ArgumentError("A product must contain at least one item.", entry.Id.ToText());
    }
    return outcome;
}

} // namespace

int32_t Discount::Percent() const {
    // In the default rounding mode ties go to the even number: 0.125 gives 12.5, shown as 12.
    return static_cast<int32_t>(std::nearbyint(static_cast<float>(_fraction * 100)));
}

int32_t Discount::Evaluate(int32_t amount) const {
    // The cast to float before floor absorbs errors of double arithmetic. A fraction of 0.9 and an
    // amount of 100 give 9.999999999999998, which floor alone would make 9; as a float it is 10.
    // Real fractions still round down: 0.25 off 99 is 74.25, so 74.
    return static_cast<int32_t>(std::floor(static_cast<float>((1 - _fraction) * amount)));
}

const std::string& ItemRecord::Skin() const {
    if (!IsSkin()) {
        throw core::InvalidOperationError(
            core::Format("Trying to get skin Id for \"{0}\" from not supported type {1}", Data, Type));
    }
    return Data;
}

TradeItemDatabase::TradeItemDatabase(const ProductsDatabaseAsset& asset)
    : Extends(core::TypeName<TradeItemDatabase>()) {
    for (const TradeItemEntry& item : asset.TradeItemEntries) {
        Add(item.Id, std::make_shared<TradeItemEntry>(item));
    }
}

ProductDatabase::ProductDatabase(const ProductsDatabaseAsset& asset, const ITradeItemDatabase& items)
    : Extends(core::TypeName<ProductDatabase>()) {
    for (const ProductEntry& entry : asset.ProductEntries) {
        const auto product = std::make_shared<Product>(Product{.Id = entry.Id,
                                                               .Price = MakePrice(entry),
                                                               .Outcome = MakeOutcome(entry, items),
                                                               .Discount = Discount(entry.Price.Discount),
                                                               .OfferType = entry.OfferType,
                                                               .LimitedOfferTime = entry.SpecialOfferTime});
        // MakeOutcome has already found this id in the same table.
        product->Rarity = items.Get(product->Outcome.front().Id)->Rarity;
        Add(entry.Id, product);
        // The shelf keeps a plain pointer, which does not keep the product alive.
        _shelves.GetOrAdd(entry.Shelf).push_back(product.get());
    }
}

const std::vector<const Product*>& ProductDatabase::OnShelf(EProductShelf shelf) const {
    // Static, so that the reference returned for a shelf without products outlives the call.
    static const std::vector<const Product*> None;
    const auto* products = _shelves.Find(shelf);
    return products ? *products : None;
}

} // namespace meta
