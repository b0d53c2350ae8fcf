/*
 * Declares the pop-ups around a purchase: the question, the wait for the payment and the message
 * about a failure. A caller opens the question with one of two messages, each carrying a callback
 * for the answer. Purchases opens the other two itself, depending on how the payment goes. The
 * views create their controls in member initialisers, so each card must be declared before the
 * labels and buttons on it.
 */
#pragma once

#include "inventory/ItemTables.h"
#include "menu/MessagePopUp.h"
#include "menu/rewards/RewardInfo.h"
#include "menu/shop/Purchases.h"
#include "shell/windows/WindowBases.h"

// The questions and messages that are shown when players buy something.

namespace menu {

// A question about a product from the product database, whose discounted price is shown.
struct PurchaseProductMessage {
    meta::ProductId Product;
    bool NotEnoughCores = false;
    // Called after the pop-up has closed. It may be empty, and then the answer goes nowhere.
    std::function<void(EPopUpResult)> Callback;
};
/// A question about an item whose price is in the table of items, such as a weapon.
struct BuyItemMessage {
    inventory::ItemId Item;
    // Has the opposite sense to NotEnoughCores above. Both defaults mean that the player can
    // afford it, and Open turns either flag into the isAffordable of Fill.
    bool IsEnoughCurrency = true;
    std::function<void(EPopUpResult)> Callback;
};

/// Asks the player to confirm a purchase. Players who can't afford it can also answer Yes, to get more Cores. Closing
/// the window means No.
class IPurchasePopUpWindowPresenter
    : public core::Implements<shell::IOpen<PurchaseProductMessage>, shell::IOpen<BuyItemMessage>> {};

// Holds the controls for affordable and unaffordable purchases alike. Fill shows or hides
// notEnoughCores and changes the caption of yes to suit.
class PurchasePopUpWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Narrow);
    Text& title = AddLabel(
        card, "",
        {.font = &platform::Font::Bold(), .size = Style::Heading, .align = platform::Align::Middle, .wraps = true});
    // The plain sprite is replaced by Fill, together with the tint.
    platform::Image& picture = AddImage(card, Placement::Middle({0, 150}), platform::Sprite::Plain());
    Text& amount = AddLabel(card, "", TextOf(Style::Body, platform::Align::Middle), Style::FaintTextColor);
    Stack& costs = AddCosts(card);
    // Added after AddCosts has put the symbol into the row, so the number follows the symbol.
    Text& cost = AddLabel(costs, "", TextOf(Style::Title));
    Text& notEnoughCores = AddLabel(card, "Windows/Purchase.TooLittle",
                                    {.size = Style::Body, .align = platform::Align::Middle, .wraps = true}, Style::Bad);
    Stack& buttons = AddButtonRow(card);
    Button& no = AsBackButton(AddRowButton(buttons, "Windows/Cancel"));
    Button& yes = AddRowButton(buttons, "Windows/Purchase.Yes", {}, ButtonKind::Main);

private:
    static Stack& AddCosts(Stack& card);
};

class PurchasePopUpWindowPresenter final : public core::Extends<shell::AWindowPresenter<PurchasePopUpWindowView>,
                                                                IPurchasePopUpWindowPresenter, shell::IPopUp> {
public:
    PurchasePopUpWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                                 const RewardInfoHelper& info, const meta::IProductDatabase& products,
                                 const inventory::IItemsDatabase& items)
        : Extends(canvas), _windows(windows), _info(info), _products(products), _items(items) {}

    void Open(const PurchaseProductMessage& message) override;
    void Open(const BuyItemMessage& message) override;
    void Subscribe() override;

private:
    // Sets all parts of the card that differ between questions, so nothing remains from the one
    // before. isAffordable decides the colour of the cost, the warning, the caption of yes and
    // whether yes counts as spending money.
    void Fill(const LocalisedText& title, const LocalisedText& amount, int32_t cost, const ItemImage& picture,
              bool isAffordable);
    void Answer(EPopUpResult answer);

    shell::WindowsController& _windows;
    const RewardInfoHelper& _info;
    // Used only for questions about products; those about items look up their price in _items.
    const meta::IProductDatabase& _products;
    const inventory::IItemsDatabase& _items;
    // Set by Open and emptied by Answer, so it holds a function only while a question waits for
    // its answer.
    std::function<void(EPopUpResult)> _callback;
};

// Has no button, so the player gets no control for closing it. Purchases::Finish or the
// presenter's own Subscribe does that.
class PurchaseInProgressView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Narrow);
    Text& message = AddLabel(card, "Windows/Purchase.InProgress", TextOf(Style::Body, platform::Align::Middle),
                             Style::FaintTextColor);
};

/// Blocks all input until a payment has ended.
class PurchaseInProgressPresenter final
    : public core::Extends<shell::AWindowPresenter<PurchaseInProgressView>, shell::IPopUp> {
public:
    PurchaseInProgressPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                                const IPurchases& purchases)
        : Extends(canvas), _windows(windows), _host(host), _purchases(purchases) {}

    // Finish closes this window only if it is on top. If another window covers it at that moment,
    // this check closes it once it is shown again.
    void Subscribe() override;

private:
    shell::WindowsController& _windows;
    platform::Host& _host;
    // Asked only whether a payment is still running.
    const IPurchases& _purchases;
};

class PurchaseErrorWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide);
    Text& caption = AddLabel(card, "Windows/Purchase.Error",
                             {.font = &platform::Font::Bold(), .size = Style::Heading, .wraps = true});
    // The text is the same for each kind of failure; Purchases::Finish writes the actual result to
    // the log.
    Text& message = AddLabel(card, "Windows/Purchase.Error.Message", {.size = Style::Body, .wraps = true});
    Button& ok =
        AsBackButton(AddButton(card, Placement::Middle({0, Style::ControlHeight}), "Windows/Ok", "", ButtonKind::Main));
};

// Closing it needs no further clean-up, because Finish has already allowed new purchases before
// opening it.
class PurchaseErrorWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<PurchaseErrorWindowView>, shell::IPopUp> {
public:
    PurchaseErrorWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows)
        : Extends(canvas), _windows(windows) {}

    void Subscribe() override {
        view.ok.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
    }

private:
    shell::WindowsController& _windows;
};

} // namespace menu
