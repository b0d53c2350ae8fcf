#pragma once

#include "menu/Facts.h"
#include "menu/FullWindow.h"
#include "menu/Showroom.h"
#include "menu/arsenal/ListPage.h"
#include "menu/shop/BankCards.h"
#include "menu/shop/Purchases.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"

// The common base of all windows for choosing one item: abilities, armour, consumables and outfits. Each derived class
// defines the choices (Selectable) and how to equip one. The player's soldier demonstrates the selected item behind the
// window.

namespace menu {

inline platform::CardTerms ForPrice(const ProductPrice& price) {
    return {price.Symbol(), Plain(core::Grouped(price.amount))};
}

/// An item, as shown on its card and in the panel below the soldier.
struct Selectable {
    std::string id;
    platform::CardContent content;
    LocalisedText text; // description
    std::vector<Fact> facts;
    EButtonType button = EButtonType::Hide;
    ProductPrice price;       // if the item is for sale
    int32_t level = 0;        // the level that unlocks the item
    LocalisedText more;       // caption of a second button; empty if there is none
    NotificationElemId badge; // id for the badge; null if there is none
};

/// Cards on the left. On the right, below the soldier, a panel describes the selected item and offers actions for it.
class SelectionPage final {
public:
    /// Distance in UI units from the centre of the screen to the centre of the soldier's area. It is the same on
    /// screens of all widths.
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
    ContextButton context{AddContextArea(buttons), Placement::Fill()};

private:
    static Rectangle& AddContextArea(Stack& buttons);
};

class SelectionWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    platform::DragHandlerComponent& dragArea = AddDragArea(window);
    SelectionPage page{window};
};

class ASelectionWindowPresenter : public core::Extends<ANeonWindowPresenter<SelectionWindowView>> {
public:
    void Show() override;
    void Subscribe() override;
    void Hide() override;

protected:
    /// `card` and `more` are the names under which analytics record presses on cards and on the second button.
    ASelectionWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                              shell::IUiSoundController& sounds, IPlayerSkinBoxProvider& soldier,
                              const WindowInfo& info, const char* card, const char* more = "upgrade");

    virtual std::vector<Selectable> GetSelectables() const = 0;
    /// Returns the id of the equipped item, or an empty string if there is none.
    virtual std::string GetChosen() const = 0;
    /// Makes the soldier wear or use the selected item.
    virtual void ShowModel(const Selectable& choice) = 0;
    virtual void Equip(const std::string& id) = 0;
    virtual void Buy(const std::string& /*id*/) {}
    /// Runs the action of the second button.
    virtual void OnSecondaryButton(const std::string& /*id*/) {}

    /// Refreshes the cards and the panel.
    void Refresh();
    /// Selects this item when the window is next shown, instead of the equipped one.
    void SelectNext(const std::string& id) { _toSelect = id; }

    IPlayerSkinBoxProvider& soldier;

private:
    void Select(size_t index);
    void ShowSelected();

    shell::IUiSoundController& _sounds;
    const char* _screen;
    const char* _card;
    const char* _more;
    std::vector<Selectable> _choices;
    std::string _selected;
    std::string _toSelect;
    std::string _shown; // id of the item that the panel showed last
};

/// Resumes a purchase when the player returns from buying currency.
class PurchaseResumer final {
public:
    explicit PurchaseResumer(platform::Host& host) : _host(host) {}

    void Suspend(std::function<void()> ask) { _ask = std::move(ask); }
    /// Repeats an interrupted purchase in the next frame, because windows can't open while another one is still
    /// opening.
    void Resume(core::Lifetime& shown) {
        if (_ask) {
            _host.Scheduler().NextFrame(shown, std::exchange(_ask, {}));
        }
    }

private:
    platform::Host& _host;
    std::function<void()> _ask;
};

} // namespace menu
