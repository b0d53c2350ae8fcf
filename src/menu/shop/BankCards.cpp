#include "menu/shop/BankCards.h"

#include "menu/rewards/RewardCards.h"

namespace menu {

using namespace platform;
using meta::EProductShelf;

void BankProductButton::Show(const ProductFace& face) {
    _card.Show(face.card);
    ExplainBy(_card.info, face.description);
    _free.Set(face.free);
    _ribbon.Object().SetActive(!face.sticker.IsEmpty());
    _ribbon.shades = face.stickerColor;
    _sticker.Set(face.sticker);
    buy.SetSale(face.usualPrice, face.price, face.isAffordable);
    buy.button.leadsOn = false; // one of many
}

EProductShelf GetProductShelf(const meta::Product& product) {
    using enum meta::ETradeItemType;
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
    std::ranges::copy_if(_shelves.OnShelf(shelf), std::back_inserter(products), [&](const meta::Product* product) {
        const meta::ItemRecord& first = product->Outcome.front();
        return product->LimitedOfferTime == 0 && !(first.IsSkin() && _inventory.Has(first.Id));
    });
    return products;
}

ProductFace BankShopItemsBuilder::Build(const meta::Product& product) const {
    const ItemPicture picture = _info.GetProductPicture(product);
    ProductFace face{.card = {.picture = picture.sprite,
                              .ink = picture.ink,
                              .name = _info.GetProductName(product),
                              .color = _info.GetColor(product.Rarity),
                              .amount = _info.GetProductAmount(product)},
                     .description = _info.GetProductDescription(product),
                     .usualPrice = product.Price.Amount,
                     .price = product.GetPriceWithDiscount(),
                     .isAffordable = _store.CanAfford(product.Id)};
    if (product.Outcome.size() > 1) {
        face.free = {"Windows/Bank.Free", {{"amount", product.Outcome[1].Quantity}}};
    }
    const auto offer = std::ranges::find(_offers, product.OfferType, &meta::ProductOfferTypeSettings::Id);
    if (!product.OfferType.empty() && product.OfferType != "None" && offer != _offers.end()) {
        const auto& [red, green, blue, opacity] = offer->Color;
        face.stickerColor = {red, green, blue, opacity};
        face.sticker = Words(offer->LocalizationKey, {{"percent", product.Discount.Percent()}});
    }
    return face;
}

} // namespace menu
