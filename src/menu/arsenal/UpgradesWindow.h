/*
 * Declares the window for upgrading one weapon: a view that builds its widgets while its members
 * are initialised, and a presenter that fills them. `Open` picks the weapon, `Subscribe` puts it
 * on display, and a press of the upgrade button goes through the presenter, which then refreshes
 * the view.
 */
#pragma once

#include "inventory/ItemsConst.h"
#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/arsenal/ListPage.h"
#include "menu/arsenal/WeaponStand.h"
#include "menu/shop/Purchases.h"
#include "shell/audio/Sounds.h"

namespace menu {

/// A large view of one weapon, with the stats that its next upgrade would change.
class WeaponUpgradesWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    // The space kept free at the bottom is 24 + 60 + 20 = 104, which leaves a gap of 20 above
    // `below`.
    Rectangle& shown =
        AddRectangle(window, "Shown",
                     Placement::Inside(Aside, ListPage::Below, Aside, ListPage::Margin + ContextButton::Height + 20));
    // Must be declared before `steps` and `upgrade`, which are created inside it.
    Rectangle& below = AddRectangle(window, "Below", Placement::Bottom(ContextButton::Height, Aside, ListPage::Margin));
    /// One bar per upgrade level.
    Stack& steps = AddSteps(below);
    platform::PriceButton upgrade{below, WeaponStandView::Half(true), "Windows/Upgrades.Upgrade"};

    void ShowSteps(int32_t level, int32_t maxLevel);

private:
    static constexpr float Aside = 140;

    // Static because it runs while the members are still being initialised.
    static Stack& AddSteps(Rectangle& below);

    // One entry for each bar created so far, in order of level; the list grows but doesn't shrink.
    std::vector<platform::Image*> _steps;
};

class WeaponUpgradesWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<WeaponUpgradesWindowView>, shell::IOpen<inventory::ItemId>> {
public:
    WeaponUpgradesWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                  WeaponStandPresenter& stand, meta::IWeaponUpgradesController& upgrades,
                                  const meta::IInventory& inventory, IPurchases& purchases,
                                  shell::IUiSoundController& sounds)
        : Extends(canvas, top, tools, {.name = "weapon_upgrades", .title = "Windows/Upgrades"}),
          _stand(stand),
          _upgrades(upgrades),
          _inventory(inventory),
          _purchases(purchases),
          _sounds(sounds) {}

    // Only stores the weapon. `Refresh` displays it, so a call after `Subscribe` shows nothing new
    // until the next refresh.
    void Open(const inventory::ItemId& weapon) override { _weapon = weapon; }
    void Subscribe() override;
    void Unsubscribe() override;

private:
    void Refresh();
    void Upgrade();

    WeaponStandPresenter& _stand;
    meta::IWeaponUpgradesController& _upgrades;
    const meta::IInventory& _inventory;
    IPurchases& _purchases;
    shell::IUiSoundController& _sounds;
    inventory::ItemId _weapon = inventory::ItemsConst::Spearhead; // default until `Open` sets another
};

} // namespace menu
