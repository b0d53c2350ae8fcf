#pragma once

#include "menu/Widgets.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/trade/Products.h"
#include "meta/trade/Store.h"
#include "platform/ui/widgets/PriceAndStats.h"

namespace menu {

/// What the player still has to pay for a product.
struct ProductPrice {
    int32_t amount = 0;
    bool isPaidByAds = false; // by watching adverts; `amount` is then the number still to watch
    bool isAffordable = true;

    std::string_view Symbol() const { return isPaidByAds ? "play" : "coins"; }
};

/// Shows how the player pays, but not the amount.
void ShowPayment(platform::PriceButton& button, const ProductPrice& price);

/// The content of a product's card.
struct ProductContent {
    platform::CardContent card;
    LocalisedText description; // shown on request
    LocalisedText free;        // says how much of the content is free; empty if nothing is
    LocalisedText sticker;
    platform::Color stickerColor;
    int32_t usualPrice = 0;
    ProductPrice price;
};

/// The card of a product, with a button for buying it. The card is reused when the product changes.
class BankProductButton final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{230, 0}; // the height comes from the row

    void Show(const ProductContent& content);
    void OnCreated() override {
        // Pressing the card is the same as pressing its button.
        _card.OnClick.Subscribe(_subscriptions, [this] { buy.button.OnClick(); });
    }

private:
    static constexpr float PriceHeight = 60;

    platform::Card& _card = AddItemCard(*this, Placement::Inside(0, 0, 0, PriceHeight + Style::Gap));
    Text& _free =
        AddText(_card, Placement::Top(28, 10, 40), "",
                {.font = &platform::Font::Bold(), .size = Style::Small, .align = platform::Align::Middle}, Style::Good);
    // Leaves room for the info button.
    platform::Image& _ribbon =
        AddImage(_card, {{0, 1}, {1, 1}, {0, 1}, {8, -10}, {-60, 32}}, platform::Sprite::Round(Style::Corner));
    Text& _sticker = AddText(
        _ribbon, Placement::Fill(4), "",
        {.font = &platform::Font::Bold(), .size = Style::Small, .align = platform::Align::Middle, .shrinks = true},
        Style::DarkTextColor);

public:
    platform::PriceButton buy{*this, Placement::Bottom(PriceHeight), "Windows/Bank.Buy"};

private:
    core::Lifetime _subscriptions;
};

/// Returns the shop shelf on which a product belongs, depending on its items.
meta::EProductShelf GetProductShelf(const meta::Product& product);

/// Creates the content of product cards, for the bank and all other windows that sell something.
class BankShopItemsBuilder final {
public:
    BankShopItemsBuilder(const meta::IProductShelfDatabase& shelves, const meta::IInventory& inventory,
                         const meta::ProductsDatabaseAsset& asset, const RewardInfoHelper& info,
                         const meta::IStore& store)
        : _shelves(shelves), _inventory(inventory), _offers(asset.OfferTypeSettings), _info(info), _store(store) {}

    /// Returns the products on a shelf that are available now and have no time limit. Omits skins that the player
    /// already owns.
    std::vector<const meta::Product*> GetProducts(meta::EProductShelf shelf) const;
    bool IsOffered(const meta::Product& product) const { return _store.IsOffered(product); }
    ProductPrice GetPrice(const meta::Product& product) const;
    ProductContent Build(const meta::Product& product) const;

private:
    const meta::IProductShelfDatabase& _shelves;
    const meta::IInventory& _inventory;
    const std::vector<meta::ProductOfferTypeSettings>& _offers;
    const RewardInfoHelper& _info;
    const meta::IStore& _store;
};

} // namespace menu
