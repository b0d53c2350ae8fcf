#pragma once

#include "menu/Facts.h"
#include "menu/FullWindow.h"
#include "menu/Showroom.h"
#include "menu/arsenal/ListPage.h"
#include "menu/shop/BankCards.h"
#include "menu/shop/Purchases.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"

// One window for all that one chooses one of: abilities, armour, consumables and skins. Each is a class that says what
// there is to choose (Selectable), and what taking it means. One's own soldier shows it behind the window.

namespace menu {

inline platform::CardTerms ForPrice(const ProductPrice& price) {
    return {price.Symbol(), Plain(platform::Grouped(price.amount))};
}

/// A thing as its card and the panel below the soldier show it.
struct Selectable {
    std::string id;
    platform::CardContent content;
    LocalisedText text; // what it does
    std::vector<Fact> facts;
    EButtonType button = EButtonType::Hide;
    ProductPrice price;      // where it can be bought
    int32_t level = 0;       // from which it can be had, where it is locked
    LocalisedText more;      // the caption of one more button, if there is one
    NotificationElemId news; // for its badge, if it can have one
};

/// Cards at the left, and at the right, below oneself, what the chosen thing does and what one can do with it.
class SelectionPage final {
public:
    /// The way from the screen's middle to that of the soldier's room, whatever the screen's shape.
    static constexpr float Aside = (ListPage::Margin + CardGrid::WidthOf(3)) / 2;

    explicit SelectionPage(Rectangle& window);

    CardGrid cards;

private:
    static Stack& AddPanelBelow(Rectangle& window);

    Stack& _panel;
    Stack& _heading = AddWideRow(_panel, Placement::Middle({0, 38}));

public:
    platform::Image& symbol =
        AddImage(_heading, Placement::Middle({34, 34}), platform::Sprite{.isSymbol = true}, Style::Energy);
    Text& title = AddText(_heading, Placement::Middle({0, 38}), "",
                          {.font = &platform::Font::Bold(), .size = Style::Heading, .shrinks = true});
    Text& text = AddLabel(_panel, "", {.size = Style::Body, .wraps = true}, Style::FaintTextColor);

    FactRow facts{_panel};
    Stack& buttons = AddWideRow(_panel, Placement::Middle({0, ContextButton::Height}));
    Button& more = AddRowButton(buttons, "Windows/Selection.Upgrade");
    ContextButton context{AddPlace(buttons), Placement::Fill()};

private:
    static Rectangle& AddPlace(Stack& buttons);
};

class SelectionWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    platform::DragHandlerComponent& turning = AddDragArea(window);
    SelectionPage page{window};
};

class ASelectionWindowPresenter : public core::Extends<ANeonWindowPresenter<SelectionWindowView>> {
public:
    void Show() override;
    void Subscribe() override;
    void Hide() override;

protected:
    /// The presses on its cards, and on the other button, are reported under these names.
    ASelectionWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                              shell::IUiSoundController& sounds, IPlayerSkinBoxProvider& soldier,
                              const WindowInfo& info, const char* card, const char* more = "upgrade");

    virtual std::vector<Selectable> GetSelectables() const = 0;
    /// What is in use; empty when nothing is.
    virtual std::string GetChosen() const = 0;
    /// Lets the soldier wear or use the chosen thing.
    virtual void ShowModel(const Selectable& choice) = 0;
    virtual void Take(const std::string& id) = 0;
    virtual void Buy(const std::string& /*id*/) {}
    /// Does what the other button says.
    virtual void OnSecondaryButton(const std::string& /*id*/) {}

    /// Fills the cards with what is true now.
    void Refresh();
    /// Has that thing selected when the window is shown next, in place of what is in use.
    void SelectNext(const std::string& id) { _toSelect = id; }

    IPlayerSkinBoxProvider& soldier;

private:
    void Select(size_t place);
    void ShowSelected();

    shell::IUiSoundController& _sounds;
    const char* _screen;
    const char* _card;
    const char* _more;
    std::vector<Selectable> _choices;
    std::string _selected;
    std::string _toSelect;
    std::string _shown; // before what is selected now
};

/// A thing that has its price in the shop, and is asked for again when its buyer comes back from the bank.
class PurchaseResumer final {
public:
    explicit PurchaseResumer(platform::Host& host) : _host(host) {}

    void Leave(std::function<void()> ask) { _ask = std::move(ask); }
    /// Windows can't open while another is being shown.
    void ComeBack(core::Lifetime& shown) {
        if (_ask) {
            _host.Scheduler().NextFrame(shown, std::exchange(_ask, {}));
        }
    }

private:
    platform::Host& _host;
    std::function<void()> _ask;
};

} // namespace menu
