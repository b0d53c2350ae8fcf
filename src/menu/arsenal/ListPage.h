#pragma once

#include "menu/TopPanel.h"
#include "menu/arsenal/CardGrid.h"
#include "platform/ui/widgets/PriceAndStats.h"

// The layout of all windows in which one looks through things, and takes one: cards at the left, the chosen thing at
// the right, and below it what one can do with it.

namespace menu {

/// What can be done with the chosen thing. The button is always in the same place.
enum class EButtonType { Equip, Buy, Lootbox, Equipped, Locked, Hide };

class ContextButton final {
public:
    static constexpr float Height = 60;

    ContextButton(platform::Parent parent, const Placement& place);

    void Show(EButtonType type);
    void ShowPrice(int64_t price, bool isAffordable);
    /// Shows the level at which the thing can be bought.
    void ShowLevel(int32_t level);

private:
    /// Words in a button's place, which lead nowhere.
    struct Answer {
        Rectangle& area;
        Text& text;
    };
    static Answer AddAnswer(Rectangle& place, const LocalisedText& text, std::string_view icon);

    Rectangle& _place;

public:
    Button& equip =
        WithSound(AsLastSelection(AddButton(_place, Placement::Fill(), "Windows/Arsenal.Equip", "", ButtonKind::Main)),
                  shell::EUiAudioClipKind::NoSound);
    platform::PriceButton buy{_place, Placement::Fill(), "Windows/Arsenal.Buy"};
    Button& find =
        AsLastSelection(AddButton(_place, Placement::Fill(), "Windows/Arsenal.Find", "chest", ButtonKind::Main));

private:
    Answer _equipped = AddAnswer(_place, "Windows/Arsenal.Equipped", "check");
    Answer _locked = AddAnswer(_place, "", "lock");
};

class ListPage final {
public:
    static constexpr float Margin = 24;
    static constexpr float Below = TopPanelNeonView::Below;

    /// Tabs have their place above the cards. Where there are no buttons but the context's, more is left for the thing.
    ListPage(Rectangle& window, int columns, bool hasButtons);

    CardGrid cards;

private:
    Rectangle& _side;

public:
    Rectangle& shown = AddRectangle(_side, "Shown", Placement::Inside(0, 0, 0, ButtonsHeight + Style::Gap));
    Stack& buttons = AddButtonRow(_side);
    ContextButton context{_side, Placement::Bottom(ContextButton::Height)};

private:
    static constexpr float ButtonsHeight = ContextButton::Height + Style::Gap + Style::ControlHeight;
};

} // namespace menu
