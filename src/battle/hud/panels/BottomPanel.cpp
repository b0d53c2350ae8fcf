/*
 * Keeps the local player's vitals, weapon, ammunition and pick-up notes on screen. Update polls
 * the character and weapon every frame and compares them with the last displayed values, so that
 * health, armour and ammunition are redrawn only when they change. Signals handle weapon changes,
 * pick-ups and death in between. Polling and pick-ups have an effect only between Subscribe and
 * Unsubscribe, and a death resets the remembered values so that the next life starts without
 * animated changes.
 */
#include "battle/hud/panels/BottomPanel.h"

#include "players/character/Character.h"

#include <cmath>

namespace battle {

using inventory::EItemType;
using platform::InputDevice;

namespace {

constexpr float RowHeight = 34;
// Row height plus a gap of 4. The bars in the header are created at 6, 44 and 82, which is
// RowsBottom plus multiples of this step, so these values must change together.
constexpr float RowStep = 38;
constexpr float RowsBottom = 6;
constexpr float NoteGap = 6;

} // namespace

VitalBar::VitalBar(platform::Parent parent, float bottom, std::string_view icon, const Color& color)
    : row(AddRectangle(parent, icon, Placement::Bottom(RowHeight, 0, bottom))),
      number(AddHudText(row, Placement::Inside(194, 0, 0, 0), Style::Heading, Align::Start)),
      _bar(AddSlicedBar(row, Placement::At({0, 0.5f}, {144, 14}, {42, 0}), color)),
      _change(AddHudText(row, Placement::At({0, 0.5f}, {54, 22}, {250, 0}), Style::Small, Align::Start)
                  .Object()
                  .Add<platform::ChangeText>()) {
    AddImage(row, Placement::At({0, 0.5f}, {26, 26}, {6, 0}), Sprite::Symbol(icon), color);
}

void VitalBar::Set(int32_t value, float share) {
    number.Show(value);
    _bar.Set(share);
}

// The shares are fractions of the bar, while the change is in the units of the displayed number.
void VitalBar::Animate(int32_t value, float share, float lastShare, float change) {
    number.Show(value);
    _bar.Animate(share, lastShare);
    _change.Add(change);
}

void PickUpPopup::OnUpdate(float deltaSeconds) {
    constexpr float FadeSeconds = 0.3f;
    _seconds = std::max(_seconds - deltaSeconds, 0.0f);
    // Opaque until the last 0.3 seconds, then fades: with 0.15 seconds left, alpha is 0.5.
    Object().Get<Rectangle>().alpha = std::min(_seconds / FadeSeconds, 1.0f);
    // Forgets the sum once the note is gone, so the next pick-up starts from zero.
    _amount = _seconds > 0 ? _amount : 0;
}

// Every call restarts the full display time. With addsUp, picking up 12 and then 8 while the note
// is visible shows "+20"; without it, the second note shows "+8".
void PickUpPopup::Add(const Sprite& icon, int32_t amount, bool addsUp) {
    constexpr float ShownSeconds = 3.3f;
    _amount = addsUp ? _amount + amount : amount;
    _seconds = ShownSeconds;
    _icon.sprite = icon;
    _text.Set(Plain("+" + std::to_string(_amount)));
}

void PickUpPopup::Clear() {
    _seconds = 0;
    _amount = 0;
    // Hides the note right away rather than at the next OnUpdate.
    Object().Get<Rectangle>().alpha = 0;
}

// Runs while the view's members are being initialised, so `hands` must be declared before the
// notes. As a child of `hands`, a note is hidden together with the weapon panel.
PickUpPopup& BottomPanelView::AddPickUpPopup() {
    Rectangle& note = AddRectangle(hands, "Picked up", Placement{{0, 1}, {1, 1}, {0.5f, 0}, {0, NoteGap}, {0, 30}});
    Image& icon = AddImage(note, Placement::At({1, 0.5f}, {26, 26}, {-70, 0}), Sprite::Symbol("ammo"));
    icon.Area().hasShadow = true;
    Text& text = AddHudText(note, Placement::At({1, 0.5f}, {62, 30}), Style::Body, Align::Start, Style::Good);
    note.alpha = 0;
    return note.Object().Add<PickUpPopup>(icon, text);
}

void BottomPanelView::SetArmorShown(bool isShown) {
    armour.row.Object().SetActive(isShown);
}

void BottomPanelView::SetStaminaShown(bool isShown) {
    stamina.row.Object().SetActive(isShown);
}

// Reads which rows are active, so it has to run again after armour or stamina is shown or hidden;
// the presenter calls it every frame.
void BottomPanelView::PlaceFor(InputDevice device) {
    const float rows = armour.row.Object().IsSelfActive() ? 2 : 1;
    // Stamina sits above the visible rows: at 44 without armour, at 82 with it.
    stamina.row.placement = Placement::Bottom(RowHeight, 0, RowsBottom + rows * RowStep);
    // The height follows the number of visible rows: 46 for health alone, 122 for all three.
    const platform::Vector2 bodySize{306, 8 + (rows + (stamina.row.Object().IsSelfActive() ? 1 : 0)) * RowStep};
    constexpr platform::Vector2 HandsSize{240, 84};
    constexpr float Gap = 6;
    const bool isBetweenThumbs = device == InputDevice::Touch;
    if (isBetweenThumbs) {
        // Each panel is shifted by half the other's width plus half the gap, which centres the
        // pair. The body, 306 wide, moves 123 to the left and spans -276 to 30; the hands, 240
        // wide, move 156 to the right and span 36 to 276.
        body.placement = Placement::At({0.5f, 0}, bodySize, {-(HandsSize.x + Gap) / 2, 12});
        hands.placement = Placement::At({0.5f, 0}, HandsSize, {(bodySize.x + Gap) / 2, 12});
    } else {
        body.placement = Placement::At({0, 0}, bodySize, {24, 22});
        hands.placement = Placement::At({1, 0}, HandsSize, {-24, 22});
    }
    // Picked-up ammunition and loot box keys are shown above the weapon. With touch input, the loot panel takes up part
    // of that space, so the loot box keys are shown to the side.
    constexpr float KeyGap = 40, KeyLeft = 100;
    // Positions are relative to the weapon panel. The KeyGap of 40 clears the ammunition note,
    // which starts 6 above the panel and is 30 high.
    pickedKey.Object().Get<Rectangle>().placement.position =
        isBetweenThumbs ? platform::Vector2{KeyLeft - HandsSize.x - Gap - bodySize.x, NoteGap}
                        : platform::Vector2{0, KeyGap};
    outOfAmmo.Place(HudStyle::OutOfAmmo(device));
    weaponButton.Area().isTouchable = reloadButton.Area().isTouchable = isBetweenThumbs;
}

// The magazine and storage numbers are children of the reload button, so they disappear with it,
// and the weapon then fills the whole panel.
void BottomPanelView::SetActiveBullets(bool isActive) {
    reloadButton.Object().SetActive(isActive);
    weaponButton.Area().placement = isActive ? Placement::Left(104) : Placement::Fill();
    // Ammunition picked up for the previous weapon must not be added to the next note.
    pickedAmmo.Clear();
}

void BottomPanelView::SetAmmoColor(const Color& color) const {
    magazineAnimator.settings.startColor = magazine.text.color = color;
    // The reserve is fainter than the magazine in the normal colour, but a warning colour applies
    // to both equally.
    storage.text.color = color == Style::TextColor ? Style::FaintTextColor : color;
}

void BottomPanelPresenter::Subscribe() {
    _initialized = true;
    view->pickedAmmo.Clear();
    view->pickedKey.Clear();
    view->tutorialGlow.Object().SetActive(false);
    // A button that can't be selected makes no click. These two actions have sounds of their own.
    view->weaponButton.isSelectable = view->reloadButton.isSelectable = false;
    view->weaponButton.OnClick.Subscribe(subscribed, [this] { ChangeWeapon(); });
    view->reloadButton.OnClick.Subscribe(subscribed, [this] { _controls.Reload(); });
    // Shows a weapon that the player already holds, for which no change signal may follow.
    CheckWeapon();
}

void BottomPanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _initialized = false;
}

void BottomPanelPresenter::ChangeWeapon() {
    constexpr double MinSeconds = 1; // between two presses
    const double now = _host.Clock().RealSeconds();
    // A negative time means that there was no press yet. Ignored presses don't extend the wait: of
    // presses at 5.0, 5.6 and 6.1 seconds, the first and the third take effect.
    if (_lastPressTime < 0 || now - _lastPressTime >= MinSeconds) {
        _lastPressTime = now;
        _controls.ChangeWeapon();
    }
}

void BottomPanelPresenter::Update(float) {
    if (!view || !_initialized) {
        return;
    }
    // Uses the rows as the previous frame left them, so a row that appears or disappears below
    // changes the layout one frame later.
    view->PlaceFor(_host.Input().Device());
    const auto* character = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    // While the player is dead, the last values stay on display.
    if (character && character->Health > 0) {
        CheckAmmo();
        CheckHealth(*character);
        CheckArmor(*character);
        CheckStamina(*character);
    }
}

// Returns null if there is no local player or it has no weapon component. CheckAmmo relies on
// this: a result other than null means that the component exists.
std::shared_ptr<const inventory::WeaponInstance> BottomPanelPresenter::ShownWeapon() const {
    using enum weapons::EWeaponRequest;
    const core::EntityId self = _localPlayer.EntityId();
    const auto* hands = self.IsNull() ? nullptr : _entities.TryGet<weapons::Weapon>(self);
    if (!hands) {
        return nullptr;
    }
    const auto& held = hands->WeaponInstance;
    const bool isChosen = held && held->TargetInstanceId == hands->NextWeaponId; // even if it has just been dropped
    // The held weapon wins if it is the chosen one or the helper also reports it as current;
    // otherwise, the helper's own answer is shown.
    return isChosen || (held && held == _weapons.GetWeapon(self, Current, false))
               ? held
               : _weapons.GetWeapon(self, Current, true);
}

void BottomPanelPresenter::CheckWeapon() {
    const auto weapon = ShownWeapon();
    // A quick attack is brief, so the panel keeps showing what it showed before.
    if (!view || (weapon && weapon->InQuickAttack())) {
        return;
    }
    view->SetCurrentWeaponVisibleState(weapon != nullptr);
    if (!weapon) {
        return;
    }
    view->SetActiveBullets(weapon->Type != inventory::EWeaponType::Melee);
    // Without an entry in the table, the previous picture stays.
    if (const shell::WeaponInfo* info = _infos.Get(weapon->ItemId)) {
        view->weapon.sprite = _icons.Get(info->Icons.OutlinedIcon).Sprite;
    }
}

void BottomPanelPresenter::CheckAmmo() {
    const auto weapon = ShownWeapon();
    const auto* hands = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    // `hands` may be null, but it is read only after `weapon` has proved to exist.
    const bool isHeld = weapon && weapon == hands->WeaponInstance;
    // Online, the server doesn't report the magazine of a weapon that is being put away.
    const bool isPutAway = isHeld && weapon->TargetInstanceId != hands->NextWeaponId;
    if (isPutAway || (weapon && weapon->InQuickAttack())) {
        return;
    }
    // With 30 rounds in the magazine and 2 unreported attacks, 28 are shown. The count belongs to
    // the weapon in hand, so it isn't subtracted from any other.
    const int32_t fired = isHeld ? hands->UnreportedAttacks : 0; // rounds that are still in the magazine
    const int32_t magazine = weapon ? std::max(weapon->MagazineAmount - fired, 0) : 0;
    const int32_t storage = weapon ? weapon->MagazineStorage : 0;
    if (std::exchange(_currentAmmo, magazine) != magazine || std::exchange(_totalAmmo, storage) != storage) {
        // Needed because `||` skips the second exchange when the magazine has changed, which would
        // leave the old storage amount remembered.
        _totalAmmo = storage;
        view->magazine.Show(magazine);
        view->storage.Show(storage);
    }
    // Outside the condition above, because switching to or from a melee weapon can change the
    // colour while both counts stay the same.
    CheckBulletsColor();
    const bool isEmpty = weapon && magazine == 0 && storage == 0 && weapon->Type != inventory::EWeaponType::Melee;
    view->outOfAmmo.Set(isEmpty ? "HUD.BottomPanel.OutOfAmmo" : "");
}

void BottomPanelPresenter::CheckBulletsColor() {
    if (_totalAmmo >= 1 || _weapons.IsMeleeWeaponEquipped(_localPlayer.EntityId())) {
        view->SetAmmoColor(Style::TextColor);
    } else if (_totalAmmo == 0) {
        // Nothing left at all is shown as bad; a last magazine without reserve only as a warning.
        view->SetAmmoColor(_currentAmmo == 0 ? Style::Bad : Style::Accent);
    }
}

void BottomPanelPresenter::CheckHealth(const players::Character& character) {
    constexpr float Tolerance = 0.001f;
    constexpr float Low = 0.3f;
    const float percent = GetHealthPercent(character);
    const auto shown = static_cast<int32_t>(character.Health);
    if (_lastHealthPercent < 0) {
        view->health.Set(shown, percent);
    } else if (std::abs(percent - _lastHealthPercent) < Tolerance) {
        return;
    } else {
        // The change is signed: falling from 100 to 70 health passes -30.
        view->health.Animate(shown, percent, _lastHealthPercent, character.Health - _lastHealth);
    }
    view->health.number.text.color = percent < Low ? Style::Bad : Style::TextColor;
    _lastHealthPercent = percent;
    _lastHealth = character.Health;
}

void BottomPanelPresenter::CheckArmor(const players::Character& character) {
    constexpr float Tolerance = 0.001f;
    const float percent = GetArmorPercent(character);
    const auto shown = static_cast<int32_t>(character.Armor);
    if (_lastArmorPercent < 0) {
        view->armour.Set(shown, percent);
    } else if (std::abs(percent - _lastArmorPercent) < Tolerance) {
        return;
    } else {
        view->armour.Animate(shown, percent, _lastArmorPercent, std::round(character.Armor - _lastArmor));
    }
    // Reached on the first check of each life and after every visible change, so the row
    // disappears when the armour is used up.
    view->SetArmorShown(character.Armor > 0);
    _lastArmorPercent = percent;
    _lastArmor = character.Armor;
}

void BottomPanelPresenter::CheckStamina(const players::Character& character) {
    constexpr float Low = 0.25f;
    const float maximum = character.CurrentModel.StaminaMaximum;
    // A model without stamina counts as full, which avoids dividing by zero and keeps the row
    // hidden.
    const float share = maximum > 0 ? character.Stamina / maximum : 1;
    // Touch controls show the stamina on the jetpack button.
    view->SetStaminaShown(share < 1 && _host.Input().Device() != InputDevice::Touch);
    view->stamina.Set(static_cast<int32_t>(character.Stamina), share);
    view->stamina.number.text.color = share < Low ? Style::Bad : Style::TextColor;
}

void BottomPanelPresenter::OnWeaponChanged(const weapons::WeaponChangedSignal& signal) {
    if (view && _localPlayer.IsLocal(signal.PlayerId)) {
        CheckWeapon();
        // Updates the counts together with the picture instead of waiting for the next Update.
        CheckAmmo();
    }
}

void BottomPanelPresenter::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    if (!view || !_initialized || !_localPlayer.IsLocal(signal.PlayerId)) {
        return;
    }
    const auto iconOf = [this](const inventory::ItemId& item) { return _icons.Get(item.ToText()).Sprite; };
    switch (signal.Type) {
    case EItemType::Ammunition:
        // With a melee weapon the ammunition numbers are hidden, so the pick-up isn't announced
        // either.
        if (!_weapons.IsMeleeWeaponEquipped(signal.PlayerId)) {
            view->pickedAmmo.Add(iconOf(signal.ItemId), signal.Amount, true);
            view->magazineAnimator.Animate();
            CheckAmmo();
        }
        return;
    case EItemType::Weapon:
    case EItemType::Tutorial:
        return CheckWeapon();
    case EItemType::Currency:
        // Not added up: each note shows only the latest amount.
        return view->pickedKey.Add(iconOf(signal.ItemId), signal.Amount, false);
    default:
        return;
    }
}

void BottomPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        // Negative percentages make the next check set the bars directly, so returning to full
        // health isn't animated as healing.
        _lastHealthPercent = _lastArmorPercent = -1;
        // The shown magazine is never below 0, so -1 differs from it and the next CheckAmmo
        // redraws both numbers.
        _currentAmmo = _totalAmmo = -1;
    }
}

} // namespace battle
