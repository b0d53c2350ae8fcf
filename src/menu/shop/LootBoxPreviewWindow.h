/*
 * Declares the preview window of a loot box, its presenter and the panel of chances on top of it.
 * The views create their widgets in member initialisers, so the order of the members is also the
 * order of creation. The presenter keeps the chosen type between Open and Subscribe and passes
 * names and chances to the panel, which does no lookups of its own.
 */
#pragma once

#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/rewards/RewardCards.h"
#include "menu/shop/LootBoxButtons.h"

namespace menu {

/// The chances of getting each reward, shown on top of everything else.
class LootBoxDetailsWindowView final : public platform::Component {
public:
    // Replaces the whole list and scrolls to its top. An empty span leaves only the name and the
    // hint.
    void Show(const LocalisedText& boxName, std::span<const RewardChance> chances);

private:
    // The members below are built inside one another, so a parent such as `_panel` has to be
    // declared before its children.
    Rectangle& _dimmer = AddDimmer(Object().Get<Rectangle>());
    Rectangle& _panel = platform::AddPanel(_dimmer, Placement::Middle({720, 600}));
    Text& _name = AddText(_panel, Placement::Top(50, 32, 18), "", TextOf(Style::Heading));
    Text& _hint = AddText(_panel, Placement::Top(50, 32, 66), "Windows/LootBoxes.Chances.Hint",
                          {.size = Style::Small, .wraps = true}, Style::FaintTextColor);
    ScrollView& _scroll = platform::AddScrollView(_panel, Placement::Inside(32, 126, 24, 102), Direction::Down, 2);

public:
    Button& close = AsBackButton(
        AddButton(_panel, Placement::Bottom(Style::ControlHeight, 32, 32), "Windows/Ok", "", ButtonKind::Main));

private:
    // Points to widgets that belong to the scroll view's content, so copying or moving a row
    // leaves the widgets where they are.
    struct Row {
        Rectangle* area;
        Text* name;
        Text* chance;
    };
    Row& AddRow();

    // Grows to the longest list shown so far; surplus rows are hidden instead of removed.
    std::vector<Row> _rows;
};

class LootBoxPreviewWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    platform::Image& box = AddImage(window, Placement::At({0, 1}, {64, 64}, {24, -TopPanelNeonView::Height - 18}),
                                    platform::Sprite::Symbol("chest"));
    Text& name = AddText(window, {{0, 1}, {1, 1}, {0, 1}, {104, -TopPanelNeonView::Height - 22}, {-448, 56}}, "",
                         TextOf(Style::Heading));
    Button& details =
        AddButton(window, Placement::At({1, 1}, {300, Style::ControlHeight}, {-24, -TopPanelNeonView::Height - 24}),
                  "Windows/LootBoxes.Chances", "info");
    // The 108 units left free at the bottom hold the buttons of `lootBox`, which reach from 34 to
    // 98.
    platform::Carousel& items =
        platform::AddCarousel(window, Placement::Inside(0, TopPanelNeonView::Below + 72, 0, 108), 18);
    LootBoxButtonsView lootBox{window, Placement::At({0.5f, 0}, {340, 64}, {0, 34})};
    // Covers the whole window, so it must be inactive while the player uses the widgets beneath
    // it. Subscribe hides it for that reason.
    LootBoxDetailsWindowView& chances =
        AddRectangle(window, "Chances", Placement::Fill()).Object().Add<LootBoxDetailsWindowView>();
};

/// The window that shows the rewards that a loot box can contain.
class LootBoxPreviewWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<LootBoxPreviewWindowView>, shell::IOpen<meta::ELootBoxType>> {
public:
    LootBoxPreviewWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                  const meta::IInventory& inventory, meta::ILootBoxController& boxes,
                                  const meta::ILootBoxModelDatabase& models, const RewardItemViewBuilder& cards,
                                  const RewardInfoHelper& info);

    void Open(const meta::ELootBoxType& type) override;
    void Subscribe() override;

private:
    void ShowChances(bool isShown);

    // The presenter only refers to these services, so they have to outlive it.
    const meta::IInventory& _inventory;
    meta::ILootBoxController& _boxes;
    const meta::ILootBoxModelDatabase& _models;
    const RewardItemViewBuilder& _cards;
    const RewardInfoHelper& _info;
    bool _isNew = true; // whether to scroll the list back to its first card
    // Set by Open and read again on each press, so the buttons act on the type that was opened
    // last.
    meta::ELootBoxType _type = meta::ELootBoxType::Bronze;
};

} // namespace menu
