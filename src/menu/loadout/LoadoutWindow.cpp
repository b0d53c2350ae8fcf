/*
 * Turns the saved loadout into the slot buttons of the loadout window and connects each button to
 * the window that changes it. LoadoutSlots works out a slot's state, picture and texts,
 * LoadoutButtonView draws them, and LoadoutWindowPresenter fills all slots in Subscribe, so a new
 * choice appears at the next subscription. A slot is locked, empty or filled; a locked one takes
 * no clicks and gets no badge. An ability waiting in _abilityToOpen leads straight on to the
 * ability window once this window is open.
 */
#include "menu/loadout/LoadoutWindow.h"

#include "menu/arsenal/ArsenalWindow.h"
#include "menu/loadout/SkinShop.h"
#include "menu/modes/GameModeWindow.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using inventory::AbilityId;
using inventory::ItemId;
using meta::ELoadoutButtonType;
namespace Texts = shell::TranslatorExtensions;
namespace IconsOf = shell::IconsDatabaseExtensions;

// Something without upgrades has a maximum of 0 and gets no text, instead of "level 0 of 0".
static LocalisedText LevelOf(int32_t level, int32_t most) {
    return most > 0 ? LocalisedText("Windows/Weapon.Level", {{"level", level}, {"most", most}}) : LocalisedText();
}

LoadoutSlotContent LoadoutSlots::GetContent(ELoadoutButtonType slot) const {
    const meta::LoadoutSettingsData& loadout = _loadout.Get();
    switch (slot) {
    case ELoadoutButtonType::PrimaryWpn:
        return GetWeapon(loadout.PrimaryWeapon);
    case ELoadoutButtonType::SecondaryWpn:
        return GetWeapon(loadout.SecondaryWeapon);
    case ELoadoutButtonType::Consumables:
        return GetItem(loadout.Consumable, true);
    case ELoadoutButtonType::Armor:
        return GetArmor(loadout.Armor);
    // The active ability and both perk slots end up here, as does any type without a case of its
    // own.
    default:
        return GetAbility(slot);
    }
}

LoadoutSlotContent LoadoutSlots::GetWeapon(const ItemId& weapon) const {
    const inventory::WeaponItem* item = _weapons.TryGet(weapon);
    // Covers both an empty slot and an id that the weapon table lacks. The state keeps its default
    // value.
    if (!item) {
        return {.picture = IconsOf::GetLoadoutIconForWeapon(_icons), .note = "Windows/Loadout.Empty"};
    }
    // The picture shows the weapon with its fitted attachments, and the name takes a lightened
    // form of the rarity's colour.
    return {.state = ELoadoutButtonState::Selected,
            .picture = _pictures.GetWeapon(weapon, IdsOf(_fitted.GetAttachmentItems(weapon))),
            .ink = Color{},
            .name = Texts::GetWeapon(weapon),
            .color = Style::Lighter(_rarities.Get(item->Rarity)->Color, 0.35f),
            .note = LevelOf(_weaponUpgrades.GetUpgradeLevel(weapon), _weaponUpgrades.GetMaxUpgradeLevel(weapon))};
}

LoadoutSlotContent LoadoutSlots::GetAbility(ELoadoutButtonType slot) const {
    const std::vector<UnlockableAbility> all = _abilities.Get(slot);
    // The second perk slot stays locked until the player has unlocked two perks, because the first slot has room for
    // one.
    const size_t needed = slot == ELoadoutButtonType::Passive2 ? 2 : 1;
    // This needs the list in order of level. With perks at levels 3 and 6, the first slot opens at
    // level 3 and the second at level 6, so a level 5 player sees the second locked until 6. The
    // size is checked first because a shorter list has no such entry; the lock then gets Never and
    // shows no level.
    if (all.size() < needed || all[needed - 1].level > _level.Level()) {
        return GetLock(all.size() < needed ? ItemCardList::Never : all[needed - 1].level);
    }
    // The copy stays in a named variable because the ability below may refer into it.
    meta::LoadoutSettingsData loadout = _loadout.Get();
    const AbilityId& ability = AbilityIn(loadout, slot);
    LoadoutSlotContent content{.picture = IconsOf::GetAbilityIcon(_icons, ability)};
    // The slot is open but nothing is equipped: the content keeps its default state and the plain
    // icon. The presenter relies on that state when it decides which perk slot gets a badge.
    if (ability.IsNull()) {
        content.note =
            slot == ELoadoutButtonType::Active ? "Windows/Loadout.Empty.Active" : "Windows/Loadout.Empty.Passive";
        return content;
    }
    content.state = ELoadoutButtonState::Selected;
    // The ability's own picture replaces the icon set above, and the ink is reset with it.
    content.picture = _pictures.GetAbility(ability);
    content.ink = Color{};
    content.name = Texts::GetAbility(ability);
    content.note = LevelOf(_upgrades.GetUpgradeLevel(ability), _upgrades.GetMaxUpgradeLevel(ability));
    return content;
}

// Consumables are counted and armour is not. A counted item with an amount of 0 stays in its slot
// with a warning, because the consumables window lets the player equip an item that has run out.
LoadoutSlotContent LoadoutSlots::GetItem(const ItemId& item, bool isCounted) const {
    if (item.IsNull()) {
        return {.picture = IconsOf::GetEmptySlotIcon(_icons), .note = "Windows/Loadout.Empty.Armor"};
    }
    const int32_t amount = _items.GetAmount(item);
    return {.state = ELoadoutButtonState::Selected,
            .picture = _pictures.GetItem(item),
            .ink = Color{},
            .name = Texts::GetWeapon(item),
            .note = !isCounted    ? LocalisedText()
                    : amount == 0 ? LocalisedText("Windows/Loadout.NoneLeft")
                                  : LocalisedText("Windows/Loadout.Amount", {{"amount", amount}}),
            .isWarning = isCounted && amount == 0};
}

// The slot is locked only while no vest is equipped and none can be unlocked yet. With vests at
// levels 4 and 9, a level 2 player sees a lock from level 4, and a level 4 player sees an empty
// slot. An equipped vest is shown whatever its level. With no vests in the table, the level stays
// at Never.
LoadoutSlotContent LoadoutSlots::GetArmor(const ItemId& armor) const {
    int32_t first = ItemCardList::Never;
    for (const inventory::ArmorItem& item : _armor.Values()) {
        first = std::min(first, _items.GetUnlockLevel(item.Id));
    }
    return armor.IsNull() && first > _level.Level() ? GetLock(first) : GetItem(armor, false);
}

// Never stands for no level at all, so it must not reach the player as "from level 100". The note
// is left empty instead.
LoadoutSlotContent LoadoutSlots::GetLock(int32_t level) const {
    return {.state = ELoadoutButtonState::Lock,
            .picture = IconsOf::GetLoadoutLockedIcon(_icons),
            .note = level < ItemCardList::Never ? LocalisedText("Windows/Arsenal.FromLevel", {{"level", level}})
                                                : LocalisedText()};
}

// Builds the button from a background and a touch area that fills it. The caption is attached to
// the background, not to the button, and the constructor finds that background again as the
// button's parent.
Button& LoadoutButtonView::AddSlotButton(Stack& column, const LocalisedText& caption, float height) {
    Rectangle& background = AddRectangle(column, "Place", Placement::Middle({0, height}));
    background.Object().Add<Plate>(
        Style::Panel); // keeps the world from showing through the dimmed button of a locked slot
    Button& button = AddTouchArea(background, Placement::Fill());
    button.Object().SetName(caption.Key());
    button.Object().Add<Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    AddText(background, Placement::Top(24, 14, 8), caption, {.size = Style::Small, .shrinks = true},
            Style::FaintTextColor);
    return button;
}

// The button has to be initialised first, because _content is its parent and the picture and texts
// are added to _content. The order of declaration in the class decides this, not the order of this
// list. The picture is 20 lower than the slot and keeps the proportions of a thumbnail: a slot of
// height 120 gets a picture 100 high.
LoadoutButtonView::LoadoutButtonView(Stack& column, const LocalisedText& caption, float height)
    : button(AddSlotButton(column, caption, height)),
      _content(*button.Object().Parent()),
      _picture(AddImage(_content,
                        Placement::At({1, 0.5f},
                                      {(height - 20) * ItemThumbnails::Size.x / ItemThumbnails::Size.y, height - 20},
                                      {-10, 0}),
                        Sprite::Plain())),
      _name(AddText(_content, Placement::Inside(14, 32, height * 1.6f, height - 62), "",
                    {.font = &Font::Bold(), .size = Style::Body, .shrinks = true})),
      _note(
          AddText(_content, Placement::Inside(14, 60, height * 1.5f, 8), "", {.size = Style::Small, .shrinks = true})) {
    _note.vertically = Align::End;
}

// Sets every property that depends on the content, so a button can be shown again after its slot
// changes without keeping traces of the previous state.
void LoadoutButtonView::Show(const LoadoutSlotContent& content) {
    const bool isLocked = content.state == ELoadoutButtonState::Lock;
    button.isInteractable = !isLocked;
    _picture.sprite = content.picture;
    // The lock icon takes the accent colour; in other states the content chooses its own ink.
    _picture.tint = isLocked ? Style::Faded(Style::Accent, 0.8f) : content.ink;
    _name.Set(content.name);
    _name.color = content.color;
    _note.Set(content.note);
    // A warning comes before a lock, and a lock before the ordinary faint colour.
    _note.color = content.isWarning ? Style::Bad : isLocked ? Style::TextColor : Style::FaintTextColor;
}

// A side of 0 puts the column at the left edge and 1 at the right. The horizontal offset follows
// from it: 24 - 48 * 0 = 24 moves the left column inwards, and 24 - 48 * 1 = -24 does the same for
// the right one.
Stack& LoadoutWindowView::AddColumn(Rectangle& window, float side) {
    constexpr float Margin = 24;
    return AddStack(
        window,
        Placement::At({side, 1}, {BattleCornerView::Width, 0}, {Margin - 2 * Margin * side, -TopPanelNeonView::Below}),
        Direction::Down);
}

LoadoutWindowPresenter::LoadoutWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                               IPlayerSkinBoxProvider& soldier, const LoadoutSlots& slots,
                                               MatchLauncher& matches, const meta::IPremiumAccountController& premium)
    : Extends(canvas, top, tools, {.name = "loadout", .title = "Windows/Loadout"}),
      _soldier(soldier),
      _slots(slots),
      _matches(matches),
      _premium(premium) {
    view.battle.play.isSelectedLast = true;
    view.dragArea.Init(soldier.DragTarget());
}

void LoadoutWindowPresenter::Subscribe() {
    Extends::Subscribe();
    // Brings back the player's own skin and weapon, since the windows for choosing items show
    // other figures through the same kind of provider.
    _soldier.SetCurrentSkinAndWeapon();
    _soldier.SetCloseUpMode();
    view.premiumGlow.Object().SetActive(_premium.IsActive());
    view.battle.ShowMode(_matches.Choice(), tools.Pictures());
    // Show must come before Notify, because it sets isInteractable, which decides whether the slot
    // may have a badge. A locked slot passes an empty id instead.
    const auto setUp = [this](LoadoutButtonView& slot, ELoadoutButtonType type, std::function<void()> action,
                              const NotificationElemId& badge = {}) {
        slot.Show(_slots.GetContent(type));
        tools.NotificationSystem().Notify(slot.button, slot.button.isInteractable ? badge : NotificationElemId());
        slot.button.OnClick.Subscribe(subscribed, std::move(action));
    };
    shell::WindowsController& windows = tools.Windows();
    // OpenDeferred returns a function that opens the window when called, so nothing opens while
    // the slots are being set up.
    const auto arsenal = windows.Window<ArsenalWindowPresenter, ArsenalWindowOpenArgs>();
    const auto abilities = windows.Window<AbilitySelectionWindowPresenter, AbilitySlot>();
    using enum ELoadoutButtonType;
    setUp(view.primary, PrimaryWpn, arsenal.OpenDeferred({PrimaryWpn, {}}), Badges::ArsenalLoadoutButton);
    setUp(view.secondary, SecondaryWpn, arsenal.OpenDeferred({SecondaryWpn, {}}), Badges::ArsenalLoadoutButton);
    // Armour and consumables pass no badge, so the default empty id applies.
    setUp(view.armor, Armor, windows.Window<ArmorSelectionWindowPresenter>().OpenDeferred());
    setUp(view.consumable, Consumables, windows.Window<ConsumablesSelectionWindowPresenter>().OpenDeferred());
    setUp(view.active, Active, abilities.OpenDeferred({Active, {}}), Badges::ActiveAbilityButton);
    // With the first perk slot filled and the second empty, only the second gets the badge. If
    // both are filled or both are empty, each gets it. A locked neighbour doesn't count as empty,
    // so a filled slot keeps its badge beside it.
    const auto badgeFor = [this](ELoadoutButtonType slot, ELoadoutButtonType other) {
        const bool isOnlyOtherEmpty = _slots.GetContent(slot).state == ELoadoutButtonState::Selected &&
                                      _slots.GetContent(other).state == ELoadoutButtonState::Empty;
        // If this slot is filled and the other one is empty, only the other one gets the badge.
        return isOnlyOtherEmpty ? NotificationElemId() : Badges::PassiveAbilityButton;
    };
    setUp(view.passive1, Passive1, abilities.OpenDeferred({Passive1, {}}), badgeFor(Passive1, Passive2));
    setUp(view.passive2, Passive2, abilities.OpenDeferred({Passive2, {}}), badgeFor(Passive2, Passive1));
    tools.NotificationSystem().Notify(view.skin, Badges::ChangeSkinButton);
    OnPress(view.skin, "skin_shop", windows.Window<SkinShopWindowPresenter>().OpenDeferred());
    OnPress(view.battle.mode, "game_mode", windows.Window<GameModeNeonWindowPresenter>().OpenDeferred());
    OnPress(view.battle.play, "battle", [this] { _matches.Enter(); });
}

void LoadoutWindowPresenter::OnAfterOpen() {
    // Taking the ability out clears the field before the next window opens, so a second call
    // without a new Open does nothing.
    if (const AbilityId ability = std::exchange(_abilityToOpen, {}); !ability.IsNull()) {
        reports::SendUiButtonEvent(tools.Analytics(), "loadout", "ability");
        // A passive ability opens the first perk slot, even if it is equipped in the second.
        tools.Windows().Window<AbilitySelectionWindowPresenter, AbilitySlot>().Open(
            {inventory::IsPassive(ability) ? ELoadoutButtonType::Passive1 : ELoadoutButtonType::Active, ability});
    }
}

void LoadoutWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    // Returning to this window repeats the last call of `Open`. Without this reset, the ability would also be shown the
    // next time the window is opened without one.
    _abilityToOpen = {};
}

} // namespace menu
