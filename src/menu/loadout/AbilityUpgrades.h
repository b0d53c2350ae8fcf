#pragma once

#include "menu/FullWindow.h"
#include "menu/loadout/AbilityWindow.h"
#include "menu/shop/Purchases.h"
#include "meta/weapons/Upgrades.h"
#include "platform/ui/widgets/PriceAndStats.h"
#include "shell/audio/Sounds.h"
#include "shell/resources/Icons.h"

namespace menu {

/// An ability's value at the current and at the next level.
struct AbilityChange {
    LocalisedText name;
    std::string now;
    std::string next; // empty if only the current level is shown
    bool isBetter = true;
};
/// Returns the values to display: those that the next level changes, or all of them if `next` is null.
std::vector<AbilityChange> GetChanges(const inventory::ABaseAbilityItem& now, const inventory::ABaseAbilityItem* next);

class AbilityUpgradesPopUpView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide);
    platform::Image& picture = AddImage(AddRectangle(card, "Picture", Placement::Middle({0, 160})), Placement::Fill(),
                                        platform::Sprite::Plain(), platform::Color{});
    Text& title = AddLabel(card, "", TextOf(Style::Heading));
    Text& level = AddLabel(card, "", {.size = Style::Body}, Style::Energy);
    Text& text = AddLabel(card, "", {.size = Style::Body, .wraps = true}, Style::FaintTextColor);
    Stack& changes = AddStack(card, Placement::Top(0), platform::Direction::Down, 6);
    Stack& buttons = AddButtonRow(card);
    Button& close = AsBackButton(AddRowButton(buttons, "Windows/Back"));
    platform::PriceButton upgrade{buttons, Placement::Middle({300, Style::ControlHeight}), "Windows/Selection.Upgrade"};

    void ShowChanges(const std::vector<AbilityChange>& list);

private:
    struct Line {
        Text* name;
        Text* now;
        platform::Image* arrow;
        Text* next;
    };
    std::vector<Line> _lines;
};

class AbilityUpgradesPopUpPresenter final : public core::Extends<ANeonWindowPresenter<AbilityUpgradesPopUpView>,
                                                                 shell::IOpen<inventory::AbilityId>, shell::IPopUp> {
public:
    AbilityUpgradesPopUpPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                  meta::IAbilityUpgradesController& upgrades, const AbilityList& abilities,
                                  ItemThumbnails& pictures, const meta::IInventory& inventory, IPurchases& purchases,
                                  shell::IUiSoundController& sounds)
        : Extends(canvas, top, tools, {.name = "ability_upgrades", .title = "Windows/Upgrades"}),
          _upgrades(upgrades),
          _abilities(abilities),
          _pictures(pictures),
          _inventory(inventory),
          _purchases(purchases),
          _sounds(sounds) {}

    void Open(const inventory::AbilityId& ability) override { _ability = ability; }
    void Subscribe() override;

private:
    void Refresh();
    void Upgrade();

    meta::IAbilityUpgradesController& _upgrades;
    const AbilityList& _abilities;
    ItemThumbnails& _pictures;
    const meta::IInventory& _inventory;
    IPurchases& _purchases;
    shell::IUiSoundController& _sounds;
    inventory::AbilityId _ability{"Hunt"}; // default until `Open` sets another one
};

} // namespace menu
