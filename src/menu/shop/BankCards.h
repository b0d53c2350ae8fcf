#pragma once

#include "menu/Widgets.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/trade/Products.h"
#include "meta/trade/Store.h"
#include "platform/ui/widgets/PriceAndStats.h"

namespace menu {

/// What is still to be paid for a product.
struct ProductPrice {
    int32_t amount = 0;
    bool isPaidByAds = false; // in place of money
    bool isAffordable = true;

    std::string_view Symbol() const { return isPaidByAds ? "play" : "coins"; }
};

/// Shows what the button asks one to do, without its number.
void ShowPayment(platform::PriceButton& button, const ProductPrice& price);

/// All that a product's card says.
struct ProductContent {
    platform::CardContent card;
    LocalisedText description; // is read on demand
    LocalisedText free;        // what there is besides
    LocalisedText sticker;
    platform::Color stickerColor;
    int32_t usualPrice = 0;
    ProductPrice price;
};

/// Something to buy. Shown anew whenever that has changed, never made anew.
class BankProductButton final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{230, 0}; // as high as its row

    void Show(const ProductContent& content);
    void OnCreated() override {
        _card.OnClick.Subscribe(_listening, [this] { buy.button.OnClick(); }); // whoever wants a thing presses it
    }

private:
    static constexpr float PriceHeight = 60;

    platform::Card& _card = AddItemCard(*this, Placement::Inside(0, 0, 0, PriceHeight + Style::Gap));
    Text& _free =
        AddText(_card, Placement::Top(28, 10, 40), "",
                {.font = &platform::Font::Bold(), .size = Style::Small, .align = platform::Align::Middle}, Style::Good);
    platform::Image& _ribbon = AddImage(_card, {{0, 1}, {1, 1}, {0, 1}, {8, -10}, {-60, 32}}, // beside what explains it
                                        platform::Sprite::Round(Style::Corner));
    Text& _sticker = AddText(
        _ribbon, Placement::Fill(4), "",
        {.font = &platform::Font::Bold(), .size = Style::Small, .align = platform::Align::Middle, .shrinks = true},
        Style::DarkTextColor);

public:
    platform::PriceButton buy{*this, Placement::Bottom(PriceHeight), "Windows/Bank.Buy"};

private:
    core::Lifetime _listening;
};

/// The shelf that a product belongs to, by what it holds.
meta::EProductShelf GetProductShelf(const meta::Product& product);

/// Fills the cards of products, for the bank and for all windows that sell.
class BankShopItemsBuilder final {
public:
    BankShopItemsBuilder(const meta::IProductShelfDatabase& shelves, const meta::IInventory& inventory,
                         const meta::ProductsDatabaseAsset& asset, const RewardInfoHelper& info,
                         const meta::IStore& store)
        : _shelves(shelves), _inventory(inventory), _offers(asset.OfferTypeSettings), _info(info), _store(store) {}

    /// The products that are always there, but for skins that the player has and prices that nobody takes.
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
