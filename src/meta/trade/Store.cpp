/*
 * Carries a purchase from a product id to the items in the player's hands. StoreController checks
 * the product and the funds, then hands over to the first purchaser that accepts it.
 * CurrencyPurchaser checks again, reports, takes the payment and lets OutcomeFiller hand out the
 * items. All checks come before the first change, so a refused purchase costs nothing.
 */
#include "meta/trade/Store.h"

namespace meta {

bool OutcomeFiller::Exists(const ItemRecord& item) const {
    switch (item.Type) {
    case ETradeItemType::Weapon:
        // Weapons and weapon skins use the same id text as trade items and in the inventory
        // tables.
        return _items.Has(ItemId(item.Id.ToText()));
    case ETradeItemType::WeaponSkin:
        return _attachments.Has(AttachmentId(item.Id.ToText()));
    default:
        return true;
    }
}

bool OutcomeFiller::IsOwned(const ItemRecord& item) const {
    switch (item.Type) {
    case ETradeItemType::Weapon:
        return _weapons.HasWeapon(ItemId(item.Id.ToText()));
    case ETradeItemType::WeaponSkin:
        return _weapons.HasAttachment(AttachmentId(item.Id.ToText()));
    case ETradeItemType::CharacterSkin:
        return _inventory.Has(item.Id);
    default:
        return false;
    }
}

bool OutcomeFiller::CanFinalize(const Product& product) const {
    const auto isOwned = [&](const ItemRecord& item) { return IsOwned(item); };
    // One item that is not owned yet is enough: an owned weapon bundled with premium days can
    // still be bought. An empty product is refused, since all_of is true for an empty list.
    return std::ranges::all_of(product.Outcome, [&](const ItemRecord& item) { return Exists(item); }) &&
           !std::ranges::all_of(product.Outcome, isOwned);
}

void OutcomeFiller::Finalize(const Product& product) {
    for (const ItemRecord& item : product.Outcome) {
        Give(item);
    }
    // Raised after the last item, so listeners see the complete outcome.
    OnProductPurchased(product.Id);
}

void OutcomeFiller::Give(const ItemRecord& item) {
    switch (item.Type) {
    case ETradeItemType::Weapon:
        // The quantity plays no part for weapons and weapon skins, which are owned once.
        return _weapons.AddWeapon(ItemId(item.Id.ToText()));
    case ETradeItemType::WeaponSkin:
        return _weapons.AddWeaponAttachmentAndWeapon(AttachmentId(item.Id.ToText()));
    case ETradeItemType::Premium:
        // For premium, the quantity is a number of days.
        return _premium.AddDays(item.Quantity);
    case ETradeItemType::Currency:
    case ETradeItemType::CharacterSkin:
    case ETradeItemType::Key:
    case ETradeItemType::Consumable:
    case ETradeItemType::Armor:
        return _inventory.Add(item.Id, item.Quantity);
    }
}

void CurrencyPurchaser::Buy(const Product& product, const PurchaseCallback& callback) {
    // Pay has finished by the time the callback runs, so on success the items are already there.
    callback(product.Id, Pay(product));
}

EPurchaseResult CurrencyPurchaser::Pay(const Product& product) {
    const int32_t amount = product.Discount.Evaluate(product.Price.Amount);
    if (_inventory.GetAmount(product.Price.TradeItemId) < amount) {
        return EPurchaseResult::NotEnoughCurrency;
    }
    if (!_outcome.CanFinalize(product)) {
        core::Logger::LogWarning(
            "Cannot buy {0}: the player already owns everything in it, or an item is missing from the data.",
            product.Id);
        return EPurchaseResult::Failure;
    }
    // Must come before Remove, because the report includes the funds before the payment.
    _spends.SendPurchase(product.Id.ToText(), product.Price.CurrencyType, amount);
    // A free product or a full discount gives 0, and then there is nothing to remove.
    if (amount > 0) {
        _inventory.Remove(product.Price.TradeItemId, amount);
    }
    _outcome.Finalize(product);
    return EPurchaseResult::Success;
}

void StoreController::Buy(const ProductId& id, const PurchaseCallback& callback) {
    const Product* product = _products.Get(id);
    if (!product) {
        return callback(id, EPurchaseResult::Failure);
    }
    if (!CanAfford(id)) {
        return callback(id, EPurchaseResult::NotEnoughCurrency);
    }
    IPurchaser* purchaser = FindPurchaser(*product);
    purchaser ? purchaser->Buy(*product, callback) : callback(id, EPurchaseResult::Failure);
}

// The order of the list decides when several purchasers accept a product. Null means that none
// does, which makes IsOffered false and Buy fail.
IPurchaser* StoreController::FindPurchaser(const Product& product) const {
    for (IPurchaser& purchaser : _purchasers) {
        if (purchaser.IsCanBuy(product)) {
            return &purchaser;
        }
    }
    return nullptr;
}

bool StoreController::CanAfford(const ProductId& id) const {
    const Product* product = _products.Get(id);
    // Uses the same rounding as Pay, so both agree on the price: 100 with a discount of 0.25 needs
    // 75. An unknown product is not affordable.
    return product &&
           (product->Price.PurchaseMethod != EPurchaseMethod::Currency ||
            _inventory.GetAmount(product->Price.TradeItemId) >= product->Discount.Evaluate(product->Price.Amount));
}

} // namespace meta
