/*
 * Lays out the windows for choosing an item and switches the action offered for it. `ListPage`
 * splits the window into cards and a side area, where the selected item stands above a row of
 * buttons and the context button. The context button stacks three buttons and two labels in the
 * same place and activates at most one of them.
 */
#include "menu/arsenal/ListPage.h"

namespace menu {

using namespace platform;

ContextButton::ContextButton(Parent parent, const Placement& placement)
    : _area(AddRectangle(parent, "Context", placement)) {
    Show(EButtonType::Hide);
}

ContextButton::StateLabel ContextButton::AddStateLabel(Rectangle& area, const LocalisedText& text,
                                                       std::string_view icon) {
    Rectangle& label = AddRectangle(area, icon, Placement::Fill());
    label.Object().Add<Plate>(Style::Panel, Style::Edge);
    Stack& row = AddWideRow(label, Placement::Fill());
    row.alignment = 0.5f;
    row.fillsAcross = false;
    AddImage(row, Placement::Middle({26, 26}), Sprite::Symbol(icon), Style::FaintTextColor);
    return {label, AddLabel(row, text, {.font = &Font::Bold(), .size = Style::Body}, Style::FaintTextColor)};
}

// `Hide` matches none of the parts, so it switches all five off.
void ContextButton::Show(EButtonType type) {
    const auto show = [&](const Component& part, EButtonType when) { part.Object().SetActive(type == when); };
    show(equip, EButtonType::Equip);
    show(buy.button, EButtonType::Buy);
    show(find, EButtonType::Lootbox);
    show(_equipped.area, EButtonType::Equipped);
    show(_locked.area, EButtonType::Locked);
}

void ContextButton::ShowPrice(int64_t price, bool isAffordable) {
    buy.SetPrice(price, isAffordable);
    Show(EButtonType::Buy);
}

void ContextButton::ShowLevel(int32_t level) {
    _locked.text.Set({"Windows/Arsenal.FromLevel", {{"level", level}}});
    Show(EButtonType::Locked);
}

static constexpr float TabsHeight = Style::ControlHeight + 10;

// The cards have a fixed width and stretch with the window's height; the side area starts 20 after
// them and takes the remaining width.
ListPage::ListPage(Rectangle& window, int columns, bool hasButtons)
    : cards(window, {{0, 0},
                     {0, 1},
                     {0, 1},
                     {Margin, -Below - TabsHeight},
                     {CardGrid::WidthOf(columns), -Below - TabsHeight - Margin}}),
      _side(AddRectangle(window, "Side",
                         Placement::Inside(Margin + CardGrid::WidthOf(columns) + 20, Below, Margin, Margin))) {
    buttons.Object().Get<Rectangle>().placement =
        Placement::Bottom(Style::ControlHeight, 0, ContextButton::Height + Style::Gap);
    if (!hasButtons) {
        // Only the context button and one gap stay reserved below the item, so it grows by the
        // height of the row and its gap.
        shown.placement = Placement::Inside(0, 0, 0, ContextButton::Height + Style::Gap);
    }
    AsLastSelection(context.buy.button);
}

} // namespace menu
