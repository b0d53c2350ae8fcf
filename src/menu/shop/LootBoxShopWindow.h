/*
 * Declares a selectable loot box, the layout of the window around three of them, and the presenter
 * that drives both. The views create their controls in member initialisers, which run in the order
 * of declaration, so a parent has to stand above the controls that are added to it. The presenter
 * keeps references to the inventory, the controller and the models, which must outlive it. Its
 * selection and its flag for returning survive while the window is hidden.
 */
#pragma once

#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/shop/LootBoxButtons.h"
#include "menu/shop/LootBoxChest.h"

namespace menu {

/// A loot box that the player can select.
class LootBoxView final : public platform::AAnimator {
public:
    explicit LootBoxView(meta::ELootBoxType type);

    // Sets the count and the shaking, independently of AnimateSelection, which sets the scale,
    // alpha and confetti.
    void Show(const LootBoxOffer& offer);
    void AnimateSelection(bool isSelected);

    // Must stay above _chest, whose initialiser reads it.
    const meta::ELootBoxType type;
    Button& button = AddTouchArea(*this, Placement::Fill());

private:
    // The parameters are passed by value, because the routine goes on after its caller has
    // returned.
    core::Routine Grow(float scale, float alpha, float seconds);

    platform::Stage& _stage = platform::AddStage(button, Placement::Fill());
    LootBoxChestView& _chest = LootBoxChestView::ShowOn(_stage, type);
    Text& _held = AddText(button, Placement::Top(40, 0, 30), "", TextOf(Style::Heading, platform::Align::Middle));
};

class LootBoxShopWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    platform::Image& light = AddImage(window, Placement::Middle({400, 320}, {0, 10}), platform::Sprite::Soft(160, 150));
    // Has room for three boxes side by side, 1170 across. AddBoxes moves them closer together, so
    // at full size they span 2 * 351 + 390 = 1092.
    Rectangle& shelf =
        AddRectangle(window, "Shelf", {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, -10}, {3 * BoxWidth, BoxHeight}});
    std::array<LootBoxView*, 3> boxes = AddBoxes(shelf);

    Stack& keys = AddStack(window, Placement::At({0.5f, 1}, {0, 36}, {0, -TopPanelNeonView::Below}),
                           platform::Direction::Right, 30);
    // Uses the same indices as boxes.
    std::array<Text*, 3> keyAmounts = AddKeys(keys);

    Stack& title = AddStack(window, Placement::At({0.5f, 0}, {0, 44}, {0, 112}), platform::Direction::Right, 14);
    Text& name = AddLabel(title, "", TextOf(Style::Heading));
    Button& info = AddButton(title, Placement::Middle({44, 44}), "", "info");
    Stack& buttons =
        AddStack(window, Placement::At({0.5f, 0}, {0, ButtonHeight}, {0, 34}), platform::Direction::Right, 16);
    Button& preview = AddButton(buttons, Placement::Middle({250, ButtonHeight}), "Windows/LootBoxes.Preview", "eye");
    LootBoxButtonsView lootBox{buttons, Placement::Middle({340, ButtonHeight})};

private:
    // These are static constants, so the initialisers above can use them although they are
    // declared further down.
    static constexpr float BoxWidth = 390;
    static constexpr float BoxHeight = 380;
    static constexpr float ButtonHeight = 64;

    static std::array<LootBoxView*, 3> AddBoxes(Rectangle& shelf);
    static std::array<Text*, 3> AddKeys(Stack& keys);
};

/// The window for choosing and opening loot boxes.
class LootBoxShopWindowPresenter final : public core::Extends<ANeonWindowPresenter<LootBoxShopWindowView>> {
public:
    LootBoxShopWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                               const meta::IInventory& inventory, meta::ILootBoxController& boxes,
                               const meta::ILootBoxModelDatabase& models)
        : Extends(canvas, top, tools,
                  {.name = "loot_box_shop",
                   .top = ETopPanelState::BackButton | ETopPanelState::ShopButton | ETopPanelState::TitleWindow |
                          ETopPanelState::PlayerProgress,
                   .title = "Windows/Main.LootBoxes"}),
          _inventory(inventory),
          _boxes(boxes),
          _models(models) {}

    void Subscribe() override;
    void Hide() override;

private:
    void Select(meta::ELootBoxType type);

    const meta::IInventory& _inventory;
    meta::ILootBoxController& _boxes;
    const meta::ILootBoxModelDatabase& _models;
    // Gold is just a starting value: the first Subscribe ignores it, since _isReturning is still
    // false, and then selects a box itself.
    meta::ELootBoxType _selected = meta::ELootBoxType::Gold;
    bool _isReturning = false;
};

} // namespace menu
