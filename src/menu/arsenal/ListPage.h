#pragma once

#include "menu/TopPanel.h"
#include "menu/arsenal/CardGrid.h"
#include "platform/ui/widgets/PriceAndStats.h"

// The layout of all windows for choosing an item: cards on the left, the selected item on the right, and the available
// actions below it.

namespace menu {

/// The action available for the selected item. Its button is always in the same place.
enum class EButtonType { Equip, Buy, Lootbox, Equipped, Locked, Hide };

class ContextButton final {
public:
    static constexpr float Height = 60;

    ContextButton(platform::Parent parent, const Placement& placement);

    void Show(EButtonType type);
    void ShowPrice(int64_t price, bool isAffordable);
    /// Shows the level that unlocks the item.
    void ShowLevel(int32_t level);

private:
    /// A label shown instead of a button.
    struct StateLabel {
        Rectangle& area;
        Text& text;
    };
    static StateLabel AddStateLabel(Rectangle& area, const LocalisedText& text, std::string_view icon);

    Rectangle& _area;

public:
    Button& equip =
        WithSound(AsLastSelection(AddButton(_area, Placement::Fill(), "Windows/Arsenal.Equip", "", ButtonKind::Main)),
                  shell::EUiAudioClipKind::NoSound);
    platform::PriceButton buy{_area, Placement::Fill(), "Windows/Arsenal.Buy"};
    Button& find =
        AsLastSelection(AddButton(_area, Placement::Fill(), "Windows/Arsenal.Find", "chest", ButtonKind::Main));

private:
    StateLabel _equipped = AddStateLabel(_area, "Windows/Arsenal.Equipped", "check");
    StateLabel _locked = AddStateLabel(_area, "", "lock");
};

class ListPage final {
public:
    static constexpr float Margin = 24;
    static constexpr float Below = TopPanelNeonView::Below;

    /// Leaves room for tabs above the cards. Without `hasButtons`, the selected item gets the space of the button row.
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
