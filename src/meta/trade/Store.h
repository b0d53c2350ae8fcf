#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "inventory/ItemTables.h"
#include "meta/rewards/Premium.h"
#include "meta/trade/Products.h"
#include "meta/trade/Spends.h"
#include "meta/weapons/PlayerWeapons.h"

#include <functional>

namespace meta {

enum class EPurchaseResult { Success, Failure, NotEnoughCurrency };
BOOST_DESCRIBE_ENUM(EPurchaseResult, Success, Failure, NotEnoughCurrency)

using PurchaseCallback = std::function<void(const ProductId&, EPurchaseResult)>;

/// The shop.
class IStore {
public:
    virtual ~IStore() = default;
    /// Buys a product. If that fails, nothing changes, except that a watched advert still counts towards the price.
    /// Calls back once, possibly before returning.
    virtual void Buy(const ProductId& id, const PurchaseCallback& callback) = 0;
    /// Whether the player has enough currency. Products that cost adverts are always affordable.
    virtual bool CanAfford(const ProductId& id) const = 0;
    /// Whether the product can be paid for right now. Adverts may be unavailable.
    virtual bool IsOffered(const Product& product) const = 0;
};

/// Handles one payment method.
class IPurchaser {
public:
    virtual ~IPurchaser() = default;
    virtual bool IsCanBuy(const Product& product) const = 0;
    virtual void Buy(const Product& product, const PurchaseCallback& callback) = 0;
};

/// Gives the player the contents of a product.
class OutcomeFiller final {
public:
    OutcomeFiller(IInventory& inventory, IPlayerWeaponsController& weapons, IPremiumAccountController& premium,
                  const inventory::IItemsDatabase& items, const inventory::IAttachmentItemDatabase& attachments)
        : _inventory(inventory), _weapons(weapons), _premium(premium), _items(items), _attachments(attachments) {}

    /// Whether all of the product's items exist, and the player doesn't own all of them yet. Items that can be bought
    /// repeatedly never count as owned.
    bool CanFinalize(const Product& product) const;
    void Finalize(const Product& product);

    core::SafeEvent<const ProductId&> OnProductPurchased;

private:
    bool Exists(const ItemRecord& item) const;
    /// Whether the player already owns an item that can only be owned once.
    bool IsOwned(const ItemRecord& item) const;
    void Give(const ItemRecord& item);

    IInventory& _inventory;
    IPlayerWeaponsController& _weapons;
    IPremiumAccountController& _premium;
    const inventory::IItemsDatabase& _items;
    const inventory::IAttachmentItemDatabase& _attachments;
};

class CurrencyPurchaser final : public core::Implements<IPurchaser> {
public:
    CurrencyPurchaser(IInventory& inventory, OutcomeFiller& outcome, ISpendsAnalytics& spends)
        : _inventory(inventory), _outcome(outcome), _spends(spends) {}

    bool IsCanBuy(const Product& product) const override {
        return product.Price.PurchaseMethod == EPurchaseMethod::Currency;
    }
    void Buy(const Product& product, const PurchaseCallback& callback) override;

private:
    EPurchaseResult Pay(const Product& product);

    IInventory& _inventory;
    OutcomeFiller& _outcome;
    ISpendsAnalytics& _spends;
};

/// Passes each purchase to the first IPurchaser that accepts the price.
class StoreController final : public core::Implements<IStore> {
public:
    StoreController(const IProductDatabase& products, const IInventory& inventory,
                    const core::List<IPurchaser>& purchasers)
        : _products(products), _inventory(inventory), _purchasers(purchasers) {}

    void Buy(const ProductId& id, const PurchaseCallback& callback) override;
    bool CanAfford(const ProductId& id) const override;
    bool IsOffered(const Product& product) const override { return FindPurchaser(product) != nullptr; }

private:
    IPurchaser* FindPurchaser(const Product& product) const;

    const IProductDatabase& _products;
    const IInventory& _inventory;
    const core::List<IPurchaser>& _purchasers;
};

} // namespace meta
