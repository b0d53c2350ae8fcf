#pragma once

#include "menu/BattleCorner.h"
#include "menu/FullWindow.h"
#include "menu/Showroom.h"
#include "menu/arsenal/ItemThumbnails.h"
#include "menu/loadout/AbilityWindow.h"
#include "menu/loadout/ItemWindows.h"
#include "menu/online/MatchLauncher.h"
#include "meta/rewards/Premium.h"

namespace menu {

enum class ELoadoutButtonState { Lock, Empty, Selected };

/// The content of a loadout slot.
struct LoadoutSlotContent {
    ELoadoutButtonState state = ELoadoutButtonState::Empty;
    platform::Sprite picture{.isSymbol = true};
    platform::Color ink = Style::FaintTextColor;
    LocalisedText name;
    platform::Color color = Style::TextColor; // of the name
    LocalisedText note;                       // a level or amount, or why the slot is empty or locked
    bool isWarning = false;                   // true if the equipped item has run out
};

class LoadoutSlots final {
public:
    LoadoutSlots(const meta::ILoadoutSettingsProvider& loadout, const inventory::IWeaponItemsDatabase& weapons,
                 const meta::ILoadoutWeaponAttachmentStorage& fitted,
                 const meta::IWeaponUpgradesController& weaponUpgrades, const AbilityList& abilities,
                 const meta::IAbilityUpgradesController& upgrades, const meta::IPlayerLevelController& level,
                 const ItemCardList& items, const inventory::IArmorDatabase& armor, const shell::IIconsDatabase& icons,
                 const shell::IRarityDatabase& rarities, ItemThumbnails& pictures)
        : _loadout(loadout),
          _weapons(weapons),
          _fitted(fitted),
          _weaponUpgrades(weaponUpgrades),
          _abilities(abilities),
          _upgrades(upgrades),
          _level(level),
          _items(items),
          _armor(armor),
          _icons(icons),
          _rarities(rarities),
          _pictures(pictures) {}

    LoadoutSlotContent GetContent(meta::ELoadoutButtonType slot) const;

private:
    LoadoutSlotContent GetWeapon(const inventory::ItemId& weapon) const;
    LoadoutSlotContent GetAbility(meta::ELoadoutButtonType slot) const;
    LoadoutSlotContent GetItem(const inventory::ItemId& item, bool isCounted) const;
    /// Returns the content of the armour slot, which is locked until the player's level unlocks the first armour.
    LoadoutSlotContent GetArmor(const inventory::ItemId& armor) const;
    LoadoutSlotContent GetLock(int32_t level) const;

    const meta::ILoadoutSettingsProvider& _loadout;
    const inventory::IWeaponItemsDatabase& _weapons;
    const meta::ILoadoutWeaponAttachmentStorage& _fitted;
    const meta::IWeaponUpgradesController& _weaponUpgrades;
    const AbilityList& _abilities;
    const meta::IAbilityUpgradesController& _upgrades;
    const meta::IPlayerLevelController& _level;
    const ItemCardList& _items;
    const inventory::IArmorDatabase& _armor;
    const shell::IIconsDatabase& _icons;
    const shell::IRarityDatabase& _rarities;
    ItemThumbnails& _pictures;
};

/// The button of a loadout slot. It opens the window for choosing the slot's content.
class LoadoutButtonView final {
public:
    LoadoutButtonView(Stack& column, const LocalisedText& caption, float height);

    void Show(const LoadoutSlotContent& content);

private:
    static Button& AddSlotButton(Stack& column, const LocalisedText& caption, float height);

public:
    Button& button;

private:
    // The button's parent, so that the content isn't dimmed together with a locked slot's button.
    platform::SceneObject& _content;
    platform::Image& _picture;
    Text& _name;
    Text& _note;
};

/// A close-up of the player's soldier between the loadout slots.
class LoadoutWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    platform::Image& premiumGlow = AddPremiumGlow(window);
    platform::DragHandlerComponent& dragArea = AddDragArea(window);
    Stack& left = AddColumn(window, 0);
    LoadoutButtonView primary{left, "Windows/Loadout.Primary", WeaponHeight};
    LoadoutButtonView secondary{left, "Windows/Loadout.Secondary", WeaponHeight};
    LoadoutButtonView armor{left, "Windows/Loadout.Armor", Height};
    LoadoutButtonView consumable{left, "Windows/Loadout.Consumable", Height};
    Button& skin = AddButton(left, Placement::Middle({0, Style::ControlHeight}), "Windows/Loadout.Skin", "skin");
    Stack& right = AddColumn(window, 1);
    LoadoutButtonView active{right, "Windows/Loadout.Active", Height};
    LoadoutButtonView passive1{right, "Windows/Loadout.Passive", Height};
    LoadoutButtonView passive2{right, "Windows/Loadout.Passive2", Height};
    BattleCornerView battle{window};

private:
    // With these heights, the left column ends level with the play button.
    static constexpr float Height = 100;
    static constexpr float WeaponHeight = 148;

    static Stack& AddColumn(Rectangle& window, float side);
};

class LoadoutWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<LoadoutWindowView>, shell::IOpen<inventory::AbilityId>> {
public:
    LoadoutWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                           IPlayerSkinBoxProvider& soldier, const LoadoutSlots& slots, MatchLauncher& matches,
                           const meta::IPremiumAccountController& premium);

    /// Makes the window for choosing the given ability open on top of this one.
    void Open(const inventory::AbilityId& ability) override { _abilityToOpen = ability; }
    void Subscribe() override;
    void OnAfterOpen() override;
    void Unsubscribe() override;

private:
    IPlayerSkinBoxProvider& _soldier;
    const LoadoutSlots& _slots;
    MatchLauncher& _matches;
    const meta::IPremiumAccountController& _premium;
    inventory::AbilityId _abilityToOpen;
};

} // namespace menu
