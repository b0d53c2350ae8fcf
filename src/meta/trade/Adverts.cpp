/*
 * Sells products for watched adverts, keeping the number watched as an inventory amount so that
 * progress carries over between Buy calls.
 */
#include "meta/trade/Adverts.h"

namespace meta {

int32_t CountAdsToWatch(const Product& product, const IInventory& inventory) {
    const int32_t watched = inventory.GetAmount(product.Price.TradeItemId);
    return std::max(product.Discount.Evaluate(product.Price.Amount) - watched, 1);
}

void AdvertisePurchaser::Buy(const Product& product, const PurchaseCallback& callback) {
    if (!IsCanBuy(product) || !_outcome.CanFinalize(product)) {
        return callback(product.Id, EPurchaseResult::Failure);
    }
    // The product is captured by reference, so it must outlive the advert.
    _ads->Show([this, &product, callback](EShowResult shown) {
        callback(product.Id, shown == EShowResult::Finished ? Count(product) : EPurchaseResult::Failure);
    });
}

EPurchaseResult AdvertisePurchaser::Count(const Product& product) {
    _statistics.IncrementGlobalValue("Advertise.Watched", 1);
    // Read before Add: with two adverts left, adding first would make this 1 and give the product
    // one advert early.
    const bool isLast = CountAdsToWatch(product, _inventory) == 1;
    _inventory.Add(product.Price.TradeItemId, 1);
    if (!isLast) {
        return EPurchaseResult::NotEnoughCurrency;
    }
    _outcome.Finalize(product);
    return EPurchaseResult::Success;
}

} // namespace meta
