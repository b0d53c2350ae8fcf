/*
 * Defines a window that accepts three kinds of message, split into a view that creates its widgets
 * and a presenter that fills them. Two messages carry a product's id, so the presenter looks the
 * product up and gets its picture and name from `RewardInfoHelper`; the third brings a currency
 * and its amount directly. The presenter holds one callback at a time, which each new message
 * replaces.
 */
#pragma once

#include "menu/Widgets.h"
#include "menu/rewards/RewardInfo.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// Briefly shows what the player has received:
//     windows.Window<IRewardWindowPresenter, MessagePurchaseCurrency>().Open({.Product = id});

namespace menu {

/// In this message and the next two, `Callback` runs if the player closes the window, but not if it closes
/// automatically.
struct MessageRewardSkin {
    meta::ProductId Product;
    std::function<void()> Callback;
};
struct MessageRewardCurrency {
    // 0 hides the amount in the window.
    int32_t Amount = 0;
    meta::ECurrencyType CurrencyType = meta::ECurrencyType::Cores;
    std::function<void()> Callback;
};
/// A message that thanks the player for a purchase.
struct MessagePurchaseCurrency {
    meta::ProductId Product;
    std::function<void()> Callback;
};

class IRewardWindowPresenter
    : public core::Implements<shell::IOpen<MessageRewardSkin>, shell::IOpen<MessageRewardCurrency>,
                              shell::IOpen<MessagePurchaseCurrency>> {};

// Members are initialised in the order of their declaration, and the widgets are added to `card`
// or `area`, so these two must stay above the widgets that use them.
class RewardWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Narrow);
    Text& title = AddLabel(card, "", TextOf(Style::Heading, platform::Align::Middle));
    Rectangle& area = AddRectangle(card, "Picture", Placement::Middle({0, 170}));
    platform::Image& glow = AddImage(area, Placement::Middle({140, 140}), platform::Sprite::Soft(70, 60),
                                     Style::Faded(Style::Accent, 0.5f));
    platform::Image& picture = AddImage(area, Placement::Middle({150, 150}), platform::Sprite::Plain());
    Text& name = AddLabel(card, "", {.size = Style::Body, .align = platform::Align::Middle, .wraps = true});
    Text& amount = AddLabel(card, "", TextOf(Style::Title, platform::Align::Middle), Style::Accent);
    Button& close =
        AsBackButton(AddButton(card, Placement::Middle({0, Style::ControlHeight}), "Windows/Ok", "", ButtonKind::Main));
};

class RewardWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<RewardWindowView>, IRewardWindowPresenter, shell::IPopUp> {
public:
    static constexpr float Seconds = 2; // until the window closes automatically

    RewardWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                          const RewardInfoHelper& info, const meta::IProductDatabase& products)
        : Extends(canvas), _windows(windows), _host(host), _info(info), _products(products) {}

    void Open(const MessageRewardSkin& message) override;
    void Open(const MessageRewardCurrency& message) override;
    void Open(const MessagePurchaseCurrency& message) override;
    void Subscribe() override;

private:
    // Writes everything that varies between messages. An `amount` of 0 hides the amount label, so
    // callers pass 0 for items without one.
    void Fill(const LocalisedText& title, const ItemImage& picture, const LocalisedText& name, int32_t amount);

    shell::WindowsController& _windows;
    platform::Host& _host;
    const RewardInfoHelper& _info;
    const meta::IProductDatabase& _products;
    // May be empty, so it is checked before it is called.
    std::function<void()> _callback;
};

} // namespace menu
