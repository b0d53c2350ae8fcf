/*
 * Runs the bank window, a single scrolling row of product cards with tabs that mark sections of
 * it. The constructor creates the cards once, and Subscribe then drops unavailable products,
 * refreshes the rest and connects the buttons. `_shopItems` must match the row card by card,
 * because positions in the row are used as indices into it. Scrolling selects a tab and pressing a
 * tab scrolls the row, so the two handlers are written not to trigger each other endlessly.
 */
#include "menu/shop/BankWindow.h"

namespace menu {

using namespace platform;
using meta::EProductShelf;

BankShopWindowPresenter::BankShopWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top,
                                                 ITools& tools, const BankShopItemsBuilder& items,
                                                 IPurchases& purchases)
    : Extends(canvas, top, tools, {.name = "shop_bank", .title = "Windows/Bank"}),
      _items(items),
      _purchases(purchases) {
    Build();
}

void BankShopWindowPresenter::Build() {
    view.row.startsAtEdge = true;
    // This order determines the order of the cards, and a tab is added when its first product
    // appears.
    for (const EProductShelf shelf : {EProductShelf::Keys, EProductShelf::Premium, EProductShelf::Currency}) {
        for (const meta::Product* product : _items.GetProducts(shelf)) {
            // The tab depends on the product's items and can differ from `shelf`: a product with
            // three items gets the Offers tab even if it was found under Keys.
            const EProductShelf tab = GetProductShelf(*product);
            auto found = std::ranges::find(_tabs, tab);
            if (found == _tabs.end()) {
                view.tabs.Add(LocalisedText("Windows/Bank.Tab." + core::ToText(tab)));
                // insert may move the vector's storage, so `found` has to take the iterator it
                // returns. The tab's index is calculated from it below.
                found = _tabs.insert(found, tab);
            }
            Rectangle& area =
                AddRectangle(*view.row.content, product->Id.ToText(), Placement::Middle(BankProductButton::Size));
            _shopItems.push_back(
                {product, &area.Object().Add<BankProductButton>(), static_cast<int>(found - _tabs.begin())});
        }
    }
}

void BankShopWindowPresenter::Subscribe() {
    Extends::Subscribe();
    std::erase_if(_shopItems, [this](const ShopItem& shopItem) {
        // Products that players get for watching adverts are removed if too few adverts are available.
        const bool isGone = !_items.IsOffered(*shopItem.product);
        // The card leaves the row together with its entry, which keeps the indices of both equal.
        // The tabs stay, so stored tab numbers remain valid.
        if (isGone) {
            view.row.Remove(shopItem.card->Object());
        }
        return isGone;
    });
    for (const ShopItem& shopItem : _shopItems) {
        // Built anew on each subscription, so that prices and adverts left are current.
        shopItem.card->Show(_items.Build(*shopItem.product));
        // Copies the id, because `shopItem` is gone by the time the button is pressed.
        OnPress(shopItem.card->buy.button, "buy", [this, id = shopItem.product->Id] {
            _purchases.Ask({.Product = id, .OnUnaffordable = [this] { GoToTab(EProductShelf::Currency); }});
        });
    }
    tools.Analytics().StoreValue("transaction_source", "shop");
    // In other windows, these buttons open the bank. Here, they only change the tab.
    top.view->shop.OnClick.Subscribe(subscribed, [this] { GoToTab(EProductShelf::Currency); });
    top.view->premium.OnClick.Subscribe(subscribed, [this] { GoToTab(EProductShelf::Premium); });

    // The request is cleared as it is read, so it applies to one opening only.
    if (_tabToOpen != EProductShelf::None) {
        const auto tab = std::ranges::find(_tabs, std::exchange(_tabToOpen, EProductShelf::None));
        // A missing tab gives an index equal to the number of tabs, for example 3 with three tabs.
        // No card has that index, so the row starts at 0.
        const auto first = std::ranges::find(_shopItems, static_cast<int>(tab - _tabs.begin()), &ShopItem::tab);
        view.row.JumpTo(first == _shopItems.end() ? 0 : static_cast<int>(first - _shopItems.begin()));
    }
    // Called directly because the jump above happens before the row's handler is subscribed.
    MarkTab();
    view.row.OnChanged.Subscribe(subscribed, [this] { MarkTab(); });
    view.tabs.OnChanged.Subscribe(subscribed, [this](int tab) {
        // Tabs change when the player presses them, but also when the row is scrolled. After scrolling, the row already
        // shows the tab's products.
        if (_shopItems[static_cast<size_t>(std::max(view.row.Current(), 0))].tab != tab) {
            GoToTab(_tabs[static_cast<size_t>(tab)]);
        }
    });
}

void BankShopWindowPresenter::MarkTab() {
    // A negative index means that there is no current card, and the tabs are then left alone.
    const int index = view.row.Current();
    if (index >= 0) {
        const int tab = _shopItems[static_cast<size_t>(index)].tab;
        view.tabs.Select(tab);
        view.hint.Object().SetActive(_tabs[static_cast<size_t>(tab)] == EProductShelf::Currency);
    }
}

// Compares shelves through `_tabs`, since a ShopItem stores just the number of its tab.
void BankShopWindowPresenter::GoToTab(EProductShelf shelf) {
    const auto first = std::ranges::find_if(
        _shopItems, [&](const ShopItem& shopItem) { return _tabs[static_cast<size_t>(shopItem.tab)] == shelf; });
    if (first != _shopItems.end()) {
        view.row.GoTo(static_cast<int>(first - _shopItems.begin()));
    }
}

} // namespace menu
