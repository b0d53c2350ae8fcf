#pragma once

#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/shop/BankCards.h"
#include "menu/shop/Purchases.h"
#include "platform/ui/widgets/Tabs.h"

// The bank, where players get keys, premium days and loot boxes. Other windows can open it on a specific tab:
//     windows.Window<BankShopWindowPresenter, MessageShowTab>().Open({meta::EProductShelf::Keys});

namespace menu {

struct MessageShowTab {
    meta::EProductShelf Tab = meta::EProductShelf::None;
};

class BankShopWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    platform::Tabs& tabs = platform::AddTabs(
        window, {{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, -TopPanelNeonView::Below}, {640, Style::ControlHeight}});
    platform::Carousel& row =
        platform::AddCarousel(window, Placement::Inside(0, TopPanelNeonView::Below + 72, 0, 96), 18);
    Text& hint = AddText(window, Placement::Bottom(40, 40, 30), "Windows/Bank.Hint",
                         {.size = Style::Body, .align = platform::Align::Middle, .shrinks = true});
};

class BankShopWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<BankShopWindowView>, shell::IOpen<MessageShowTab>> {
public:
    BankShopWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                            const BankShopItemsBuilder& items, IPurchases& purchases);

    void Open(const MessageShowTab& message) override { _tabToOpen = message.Tab; }
    void Subscribe() override;
    /// Scrolls to a tab. Does nothing if the tab doesn't exist.
    void GoToTab(meta::EProductShelf shelf);

private:
    struct ShopItem {
        const meta::Product* product;
        BankProductButton* card;
        int tab;
    };

    void Build();
    void MarkTab();

    const BankShopItemsBuilder& _items;
    IPurchases& _purchases;
    std::vector<ShopItem> _shopItems; // in the same order as the cards on screen
    std::vector<meta::EProductShelf> _tabs;
    meta::EProductShelf _tabToOpen = meta::EProductShelf::None;
};

} // namespace menu
