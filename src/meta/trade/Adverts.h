#pragma once

#include "meta/trade/Store.h"
#include "storage/Statistics.h"

// Purchases that are paid for by watching adverts.

namespace meta {

enum class EShowResult { Failed, Skipped, Finished };

/// Shows adverts that the player is rewarded for watching.
class IRewardedAdvertiseProvider {
public:
    virtual ~IRewardedAdvertiseProvider() = default;
    /// Whether this many adverts are available.
    virtual bool IsReady(int32_t ads) = 0;
    /// Shows an advert. Calls back once: when the player returns to the game, or at once if there is no advert.
    virtual void Show(std::function<void(EShowResult)> onComplete) = 0;
};

/// Returns how many more adverts the player must watch to get the product.
int32_t CountAdsToWatch(const Product& product, const IInventory& inventory);

/// Counts the adverts watched for a product, and gives the product after the last one. Can't sell a product if too few
/// adverts are available.
class AdvertisePurchaser final : public core::Implements<IPurchaser> {
public:
    AdvertisePurchaser(IInventory& inventory, OutcomeFiller& outcome, storage::IStatistics& statistics,
                       IRewardedAdvertiseProvider* ads)
        : _inventory(inventory), _outcome(outcome), _statistics(statistics), _ads(ads) {}

    bool IsCanBuy(const Product& product) const override {
        return product.Price.PurchaseMethod == EPurchaseMethod::Advertise && _ads &&
               _ads->IsReady(CountAdsToWatch(product, _inventory));
    }
    /// Shows one advert. Reports NotEnoughCurrency if the player must watch more adverts.
    void Buy(const Product& product, const PurchaseCallback& callback) override;

private:
    EPurchaseResult Count(const Product& product);

    IInventory& _inventory;
    OutcomeFiller& _outcome;
    storage::IStatistics& _statistics;
    IRewardedAdvertiseProvider* _ads;
};

} // namespace meta
