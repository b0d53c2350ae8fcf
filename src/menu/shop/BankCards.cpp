/*
 * Turns shop products into card content and shows that content on reusable cards. GetProducts
 * picks what a shelf can sell now, Build collects the texts, picture, price and sticker of one
 * product, and BankProductButton::Show puts them on screen. The builder only reads the inventory,
 * the store and the offer settings, so content has to be built again when any of these change.
 */
#include "menu/shop/BankCards.h"

#include "core/text/Languages.h"
#include "menu/rewards/RewardCards.h"
#include "meta/trade/Adverts.h"

namespace menu {

using namespace platform;
using meta::EProductShelf;

void ShowPayment(PriceButton& button, const ProductPrice& price) {
    SetCaption(button.button, price.isPaidByAds ? "Windows/Bank.Watch" : "Windows/Bank.Buy");
    button.SetCurrency(price.Symbol());
}

// Sets the optional parts even when they are empty. Otherwise a reused card would keep the sticker
// or the free amount of its previous product.
void BankProductButton::Show(const ProductContent& content) {
    _card.Show(content.card);
    SetTooltip(_card.info, content.description);
    _free.Set(content.free);
    // The sticker's text is a child of the ribbon, so this hides both.
    _ribbon.Object().SetActive(!content.sticker.IsEmpty());
    _ribbon.tint = content.stickerColor;
    _sticker.Set(content.sticker);
    ShowPayment(buy, content.price);
    buy.SetSale(content.usualPrice, content.price.amount, content.price.isAffordable);
    buy.button.isDefaultButton = false; // otherwise Enter would buy an arbitrary product
}

EProductShelf GetProductShelf(const meta::Product& product) {
    using enum meta::ETradeItemType;
    // One or two items are judged by the first alone, because the second counts as a free extra: a
    // key with a consumable goes to Keys, but three keys go to Offers. The product must have at
    // least one item.
    if (product.Outcome.size() > 2) {
        return EProductShelf::Offers;
    }
    switch (product.Outcome.front().Type) {
    case Currency:
        return EProductShelf::Currency;
    case CharacterSkin:
        return EProductShelf::Skins;
    case Key:
        return EProductShelf::Keys;
    case Premium:
        return EProductShelf::Premium;
    case Consumable:
        return EProductShelf::Consumables;
    case Armor:
        return EProductShelf::Armor;
    case Weapon:
    case WeaponSkin:
        return EProductShelf::Offers;
    }
    return EProductShelf::Offers;
}

std::vector<const meta::Product*> BankShopItemsBuilder::GetProducts(EProductShelf shelf) const {
    std::vector<const meta::Product*> products;
    // Keeps the order of the shelf. Only the first item decides whether a product counts as an
    // owned skin, and owning other kinds of items never removes a product.
    std::ranges::copy_if(_shelves.OnShelf(shelf), std::back_inserter(products), [&](const meta::Product* product) {
        const meta::ItemRecord& first = product->Outcome.front();
        return product->LimitedOfferTime == 0 && !(first.IsSkin() && _inventory.Has(first.Id)) &&
               _store.IsOffered(*product);
    });
    return products;
}

ProductPrice BankShopItemsBuilder::GetPrice(const meta::Product& product) const {
    if (product.Price.PurchaseMethod == meta::EPurchaseMethod::Advertise) {
        // `isAffordable` keeps its default of true, since adverts cost no currency.
        return {.amount = meta::CountAdsToWatch(product, _inventory), .isPaidByAds = true};
    }
    return {.amount = product.GetPriceWithDiscount(), .isAffordable = _store.CanAfford(product.Id)};
}

ProductContent BankShopItemsBuilder::Build(const meta::Product& product) const {
    const ItemImage picture = _info.GetProductPicture(product);
    ProductContent content{.card = {.picture = picture.sprite,
                                    .ink = picture.ink,
                                    .name = _info.GetProductName(product),
                                    .color = _info.GetColor(product.Rarity),
                                    .amount = _info.GetProductAmount(product)},
                           .description = _info.GetProductDescription(product),
                           .price = GetPrice(product)};
    // Adverts already watched mustn't look like a discount. If the price is 5 adverts and 3 are
    // left, both amounts become 3.
    content.usualPrice = content.price.isPaidByAds ? content.price.amount : product.Price.Amount;
    // The second item is the free part: quantities of 100 and 20 give an `amount` of 20. Further
    // items aren't mentioned.
    if (product.Outcome.size() > 1) {
        content.free = {"Windows/Bank.Free", {{"amount", product.Outcome[1].Quantity}}};
    }
    const auto offer = std::ranges::find(_offers, product.OfferType, &meta::ProductOfferTypeSettings::Id);
    // Detects a sticker that would announce a discount of 0 percent. It searches the text found
    // for the key, because the placeholder is in the text.
    const auto isPercentMissing = [&](const std::string& text) {
        return product.Discount.Percent() == 0 && core::Languages::Shared().Find(text).find("{percent}") != text.npos;
    };
    // The comparison with end() must come before isPercentMissing, which reads `offer`.
    if (!product.OfferType.empty() && product.OfferType != "None" && offer != _offers.end() &&
        !isPercentMissing(offer->LocalizationKey)) {
        const auto& [red, green, blue, opacity] = offer->Color;
        content.stickerColor = {red, green, blue, opacity};
        content.sticker = LocalisedText(offer->LocalizationKey, {{"percent", product.Discount.Percent()}});
    }
    return content;
}

} // namespace menu
