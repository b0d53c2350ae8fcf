/*
 * Runs the window in which the player picks, equips and buys weapons for one loadout slot. `Open`
 * stores the slot and the first selection, `Subscribe` connects the controls and draws the
 * content, and `Unsubscribe` ends the visit. `_cards` holds the current tab's cards in grid order,
 * so an index from the grid is also an index into it, while `_selected` holds a weapon regardless
 * of the tab. Equipping and buying change the player's data first, and then `ShowCards` and
 * `ShowSelected` read the new states back from the card list.
 */
#include "menu/arsenal/ArsenalWindow.h"

#include "menu/arsenal/AttachmentsWindow.h"
#include "menu/arsenal/UpgradesWindow.h"
#include "menu/badges/NotificationHierarchy.h"
#include "menu/shop/LootBoxShopWindow.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

namespace Texts = shell::TranslatorExtensions;
using inventory::ItemId;
using shell::EUiAudioClipKind;

ArsenalWindowPresenter::ArsenalWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                               WeaponStandPresenter& stand, const WeaponCardList& shelf,
                                               meta::ILoadoutSettingsProvider& loadout,
                                               meta::IPlayerWeaponsController& weapons,
                                               const meta::IWeaponUpgradesController& upgrades, IPurchases& purchases,
                                               shell::IUiSoundController& sounds)
    : Extends(canvas, top, tools, {.name = "arsenal", .title = "Windows/Arsenal"}),
      _stand(stand),
      _shelf(shelf),
      _loadout(loadout),
      _weapons(weapons),
      _upgrades(upgrades),
      _purchases(purchases),
      _sounds(sounds) {
    // Adds the tabs in the order of `ETabType`, because the other methods cast a tab's index
    // straight to that enum and back.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<ETabType>>(
        [this](auto tab) { view.tabs.Add(LocalisedText(core::Format("Windows/Arsenal.Tab.{0}", tab.name))); });
}

void ArsenalWindowPresenter::Open(const ArsenalWindowOpenArgs& args) {
    _slot = args.LoadoutButtonType;
    _weaponToFit = args.WeaponItemId;
    // `Hide` sets this flag when another window covers this one. The next `Open` then keeps the
    // old selection and tab, and resets the flag so that a later, fresh opening starts over.
    if (std::exchange(_isReturning, false)) {
        return;
    }
    // The result is still null if the slot is empty. In that case `ShowCards` selects the first
    // card.
    _selected = args.Selected.IsNull() ? EquippedWeapon() : args.Selected;
    view.tabs.Select(static_cast<int>(ETabType::All)); // the only tab that is sure to contain the selected weapon
}

ItemId ArsenalWindowPresenter::EquippedWeapon() const {
    const meta::LoadoutSettingsData& loadout = _loadout.Get();
    return _slot == meta::ELoadoutButtonType::SecondaryWpn ? loadout.SecondaryWeapon : loadout.PrimaryWeapon;
}

void ArsenalWindowPresenter::Hide() {
    _isReturning = tools.Windows().IsOnTop(*this); // true if another window is about to cover this one
    Extends::Hide();
}

void ArsenalWindowPresenter::Subscribe() {
    Extends::Subscribe();
    _stand.Attach(view.page.shown);
    if (_slot == meta::ELoadoutButtonType::PrimaryWpn) {
        // The hints of this group point at a knife, which belongs in the secondary slot, not in the primary one.
        tools.Tour().HideUntilNextWindow(meta::EHangarTooltipGroup::EquipWeapon);
    }

    // Changing the tab replaces the cards, but leaves a selected weapon and the stand as they are.
    view.tabs.OnChanged.Subscribe(subscribed, [this](int tab) {
        reports::SendUiButtonEvent(tools.Analytics(), "arsenal", "tab_" + core::ToText(static_cast<ETabType>(tab)));
        _viewed.Open(ArsenalTab(static_cast<ETabType>(tab)));
        ShowCards();
    });
    for (size_t tab = 0; tab < view.tabs.Size(); ++tab) {
        tools.NotificationSystem().Notify(view.tabs[tab], ArsenalTab(static_cast<ETabType>(tab)));
    }
    view.page.cards.OnPick.Subscribe(subscribed, [this](size_t index) { Select(index); });
    OnPress(view.page.context.equip, "equip", [this] { Equip(); });
    OnPress(view.page.context.buy.button, "buy", [this] { Buy(); });
    OnPress(view.page.context.find, "find", [this] { tools.Windows().Window<LootBoxShopWindowPresenter>().Open(); });
    OnPress(view.customize, "customize",
            [this] { tools.Windows().Window<WeaponAttachmentsWindowPresenter, ItemId>().Open(_selected); });
    OnPress(view.upgrade, "upgrade",
            [this] { tools.Windows().Window<WeaponUpgradesWindowPresenter, ItemId>().Open(_selected); });
    // The cards come first, because `ShowCards` picks a weapon if none is selected yet, and
    // `ShowSelected` needs one.
    ShowCards();
    ShowSelected();
}

void ArsenalWindowPresenter::OnAfterOpen() {
    if (!_weaponToFit.IsNull()) {
        tools.Windows().Window<WeaponAttachmentsWindowPresenter, ItemId>().Open(_weaponToFit);
    }
}

void ArsenalWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _viewed.Close();
    // Drops the request for the attachments window, so that `OnAfterOpen` doesn't repeat it unless
    // `Open` passes a weapon again.
    _weaponToFit = {};
}

void ArsenalWindowPresenter::ShowCards() {
    _cards = _shelf.GetCards(static_cast<ETabType>(view.tabs.Selected()));
    if (_selected.IsNull() && !_cards.empty()) {
        _selected = _cards.front().weapon;
    }
    std::vector<platform::CardContent> contents;
    for (const WeaponCard& card : _cards) {
        contents.push_back(_shelf.GetContent(card));
    }
    view.page.cards.Show(contents);
    for (size_t i = 0; i < _cards.size(); ++i) {
        tools.NotificationSystem().Notify(view.page.cards[i], NotificationElemId::From(_cards[i].weapon));
    }
    // If the selected weapon isn't on this tab, the index equals the number of cards, which
    // `Choose` treats as "highlight nothing". With 5 cards and no match, it is 5, one past the
    // last card.
    const auto selected = std::ranges::find(_cards, _selected, &WeaponCard::weapon);
    view.page.cards.Choose(static_cast<size_t>(selected - _cards.begin()));
}

void ArsenalWindowPresenter::Select(size_t index) {
    if (_cards.at(index).weapon == _selected) {
        return;
    }
    _selected = _cards[index].weapon;
    view.page.cards.Choose(index);
    ShowSelected();
}

/// Shows the selected weapon, even if its card is on another tab.
void ArsenalWindowPresenter::ShowSelected() {
    const std::vector<WeaponCard> all = _shelf.GetCards(ETabType::All);
    const auto card = std::ranges::find(all, _selected, &WeaponCard::weapon);
    // Weapons that can't be obtained have no card. The stand and the buttons then keep showing
    // what they showed before.
    if (card == all.end()) {
        return;
    }
    _stand.Show(_selected);
    tools.NotificationSystem().Notify(view.customize, NotificationElemId::From(_selected));
    tools.NotificationSystem().MarkAsViewed(NotificationElemId::From(_selected));
    view.upgrade.Object().SetActive(_weapons.HasWeapon(_selected) && _upgrades.CanUpgrade(_selected));
    ContextButton& context = view.page.context;
    switch (card->state) {
    case ECardState::Equipped:
        return context.Show(EButtonType::Equipped);
    case ECardState::Owned:
        // Names the weapon to be replaced, so that a pistol doesn't replace the rifle unnoticed.
        SetCaption(context.equip, EquippedWeapon().IsNull()
                                      ? "Windows/Arsenal.Equip"
                                      : LocalisedText("Windows/Arsenal.Equip.Instead",
                                                      {{"weapon", Texts::GetWeapon(EquippedWeapon())}}));
        return context.Show(EButtonType::Equip);
    case ECardState::Buyable:
        return context.ShowPrice(card->price, _weapons.CanBuyItem(_selected));
    case ECardState::Locked:
        return context.ShowLevel(card->unlockLevel);
    case ECardState::Lootboxed:
    case ECardState::DailyRewarded:
        return context.Show(EButtonType::Lootbox);
    }
}

void ArsenalWindowPresenter::Equip() {
    tools.Tour().SkipGroup(meta::EHangarTooltipGroup::EquipWeapon);
    // Changes one slot in a copy and stores the whole loadout, so the other slot keeps its weapon.
    // The cards are redrawn afterwards because their states, and with them their order, depend on
    // what is equipped.
    meta::LoadoutSettingsData loadout = _loadout.Get();
    (_slot == meta::ELoadoutButtonType::PrimaryWpn ? loadout.PrimaryWeapon : loadout.SecondaryWeapon) = _selected;
    _loadout.Set(loadout);
    _sounds.Play(EUiAudioClipKind::EquipWeapon);
    ShowCards();
    ShowSelected();
}

void ArsenalWindowPresenter::Buy() {
    _sounds.Play(EUiAudioClipKind::LockClick);
    // Nothing is bought until the player answers. The callback keeps its own copy of the weapon,
    // so the answer applies to the one that was offered, even if `_selected` has changed by then.
    tools.Windows().Window<IPurchasePopUpWindowPresenter, BuyItemMessage>().Open(
        {.Item = _selected,
         .IsEnoughCurrency = _weapons.CanBuyItem(_selected),
         .Callback = [this, weapon = _selected](EPopUpResult answer) { FinishBuying(weapon, answer); }});
}

void ArsenalWindowPresenter::FinishBuying(const ItemId& weapon, EPopUpResult answer) {
    // Returns to the weapon that was offered, whatever the answer, so that the redrawn cards and
    // the stand show it.
    _selected = weapon;
    const bool isBought = answer == EPopUpResult::Yes;
    if (isBought) {
        reports::SendUiButtonEvent(tools.Analytics(), "arsenal", "buy_confirm");
        // Affordability is decided here, not by the value given to the pop-up earlier. If the
        // purchase fails, the player is sent to the shop, and the unlock sound, the redraw and the
        // celebration are skipped.
        if (!_weapons.TryBuyWeapon(weapon)) {
            return _purchases.OpenCoresShop();
        }
        _sounds.Play(EUiAudioClipKind::UnlockItem);
    }
    ShowCards();
    ShowSelected();
    // A failed purchase has already returned, so `isBought` now means that the player has the
    // weapon. The celebration follows `ShowSelected`, which puts that weapon on the stand.
    if (isBought) {
        _stand.Celebrate();
    }
}

} // namespace menu
