#pragma once

#include "meta/trade/Store.h"
#include "storage/Statistics.h"

// What is paid by watching films.

namespace meta {

enum class EShowResult { Failed, Skipped, Finished };

/// Whoever has films to show.
class IRewardedAdvertiseProvider {
public:
    virtual ~IRewardedAdvertiseProvider() = default;
    /// Whether the player can watch so many.
    virtual bool IsReady(int32_t films) = 0;
    /// Calls back once, when the player is back.
    virtual void Show(std::function<void(EShowResult)> onComplete) = 0;
};

/// Counts the films to watch until the product is given, without those that were watched for it.
int32_t CountAdsToWatch(const Product& product, const IInventory& inventory);

/// Counts the films that were watched for a product, and gives it for the last one. Takes no price for which nobody has
/// enough films.
class AdvertisePurchaser final : public core::Implements<IPurchaser> {
public:
    AdvertisePurchaser(IInventory& inventory, OutcomeFiller& outcome, storage::IStatistics& statistics,
                       IRewardedAdvertiseProvider* films)
        : _inventory(inventory), _outcome(outcome), _statistics(statistics), _ads(films) {}

    bool IsCanBuy(const Product& product) const override {
        return product.Price.PurchaseMethod == EPurchaseMethod::Advertise && _ads &&
               _ads->IsReady(CountAdsToWatch(product, _inventory));
    }
    /// Shows a film. The answer may be that it wasn't enough: more films have to be watched.
    void Buy(const Product& product, const PurchaseCallback& callback) override;

private:
    EPurchaseResult Count(const Product& product);

    IInventory& _inventory;
    OutcomeFiller& _outcome;
    storage::IStatistics& _statistics;
    IRewardedAdvertiseProvider* _ads;
};

} // namespace meta
