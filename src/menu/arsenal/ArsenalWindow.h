#pragma once

#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/arsenal/ArsenalCards.h"
#include "menu/arsenal/ListPage.h"
#include "menu/arsenal/WeaponStand.h"
#include "menu/shop/PurchasePopUps.h"
#include "platform/ui/widgets/Tabs.h"
#include "shell/audio/Sounds.h"

namespace menu {

struct ArsenalWindowOpenArgs {
    /// The loadout slot to fill: the primary or the secondary weapon.
    meta::ELoadoutButtonType LoadoutButtonType = meta::ELoadoutButtonType::PrimaryWpn;
    /// If set, the attachments window for this weapon opens immediately.
    inventory::ItemId WeaponItemId;
    /// The weapon that is selected when the window opens. If null, the one in the loadout slot.
    inventory::ItemId Selected;
};

/// All weapons, with tabs for the different kinds.
class ArsenalWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    ListPage page{window, 4, true};
    platform::Tabs& tabs = platform::AddTabs(window, Placement::At({0, 1}, {CardGrid::WidthOf(4), Style::ControlHeight},
                                                                   {ListPage::Margin, -ListPage::Below}));
    Button& customize = AddRowButton(page.buttons, "Windows/Arsenal.Customize", "skin");
    Button& upgrade = AddRowButton(page.buttons, "Windows/Arsenal.Upgrade", "upgrade");
};

class ArsenalWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<ArsenalWindowView>, shell::IOpen<ArsenalWindowOpenArgs>> {
public:
    ArsenalWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                           WeaponStandPresenter& stand, const WeaponCardList& shelf,
                           meta::ILoadoutSettingsProvider& loadout, meta::IPlayerWeaponsController& weapons,
                           const meta::IWeaponUpgradesController& upgrades, IPurchases& purchases,
                           shell::IUiSoundController& sounds);

    void Open(const ArsenalWindowOpenArgs& args) override;
    void Subscribe() override;
    void OnAfterOpen() override;
    void Hide() override;
    void Unsubscribe() override;

private:
    /// Refreshes the cards.
    void ShowCards();
    void Select(size_t index);
    /// Returns the weapon currently in the loadout slot.
    inventory::ItemId EquippedWeapon() const;
    void ShowSelected();
    void Equip();
    void Buy();
    void FinishBuying(const inventory::ItemId& weapon, EPopUpResult answer);

    WeaponStandPresenter& _stand;
    const WeaponCardList& _shelf;
    ViewedTab _viewed{tools.NotificationSystem()};
    meta::ILoadoutSettingsProvider& _loadout;
    meta::IPlayerWeaponsController& _weapons;
    const meta::IWeaponUpgradesController& _upgrades;
    IPurchases& _purchases;
    shell::IUiSoundController& _sounds;
    meta::ELoadoutButtonType _slot = meta::ELoadoutButtonType::PrimaryWpn;
    inventory::ItemId _selected;
    bool _isReturning = false;
    inventory::ItemId _weaponToFit;
    std::vector<WeaponCard> _cards;
};

} // namespace menu
