#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/input/Controls.h"
#include "battle/players/LocalPlayer.h"
#include "core/time/HostClock.h"
#include "inventory/Loot.h"
#include "platform/host/Host.h"
#include "platform/ui/Animators.h"
#include "players/signals/PlayerListeners.h"
#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

namespace battle {

/// A row with an icon, a bar that animates each change, and a number.
class VitalBar {
public:
    VitalBar(platform::Parent parent, float bottom, std::string_view icon, const Color& color);

    void Set(int32_t value, float share);
    void Animate(int32_t value, float share, float lastShare, float change);

    Rectangle& row;
    NumberText number;

private:
    platform::SlicedBarAnimator& _bar;
    platform::ChangeText& _change;
};

/// Shows a note like "+12" next to an icon for a few seconds. Amounts can add up while it is visible.
class PickUpPopup final : public platform::Component {
public:
    PickUpPopup(Image& icon, Text& text) : _icon(icon), _text(text) {}

    void OnUpdate(float deltaSeconds) override;
    void Add(const Sprite& icon, int32_t amount, bool addsUp);
    void Clear();

private:
    Image& _icon;
    Text& _text;
    int32_t _amount = 0;
    float _seconds = 0; // until the note disappears
};

class BottomPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Rectangle& body = AddHudBackground(panel, Placement());
    VitalBar health{body, 6, "heart", Style::Good};
    VitalBar armour{body, 44, "armour", Style::Armour};
    VitalBar stamina{body, 82, "jetpack", Style::Accent};

    Rectangle& hands = AddHudBackground(panel, Placement());
    platform::Button& weaponButton = AddTouchArea(hands, Placement::Left(104));
    Image& weapon = AddImage(weaponButton, Placement::Fill(8), Sprite::Symbol("fist"));
    platform::Button& reloadButton = AddTouchArea(hands, Placement::Right(132));
    NumberText magazine{AddHudText(reloadButton, Placement::At({0, 0.5f}, {80, 52}), Style::Title - 8, Align::End)};
    platform::TextAnimator& magazineAnimator = magazine.text.Object().Add<platform::TextAnimator>();
    NumberText storage{
        AddHudText(reloadButton, Placement::At({1, 0.5f}, {44, 34}, {0, -4}), Style::Body, Align::Start)};
    TextBanner outOfAmmo{panel, HudStyle::OutOfAmmo(platform::InputDevice::Keys), Style::Body};
    PickUpPopup& pickedAmmo = AddPickUpPopup();
    PickUpPopup& pickedKey = AddPickUpPopup();
    Image& tutorialGlow = AddImage(hands, Placement::Fill(-10), Sprite::Halo(Style::Corner, 14), Style::Accent);

    /// Shows or hides the armour row. It is hidden for players without armour.
    void SetArmorShown(bool isShown);
    /// Shows or hides the stamina row. It is visible while stamina is missing, so that flying players know how much is
    /// left. With touch input, the jetpack button shows this instead.
    void SetStaminaShown(bool isShown);
    /// Places the panels in the corners or, with touch input, between the thumbs.
    void PlaceFor(platform::InputDevice device);
    void SetCurrentWeaponVisibleState(bool isVisible) const { hands.Object().SetActive(isVisible); }
    void SetActiveBullets(bool isActive);
    void SetAmmoColor(const Color& color) const;

private:
    PickUpPopup& AddPickUpPopup();
};

/// The local player's health, armour and stamina, the held weapon with its ammunition, and notes about picked-up items.
class BottomPanelPresenter final
    : public core::Extends<AHudPanelPresenter<BottomPanelView, EPanelType::BottomPanel>, core::IUpdatable,
                           ILocalPlayerAddedListener, players::IPlayerDeadListener, weapons::IWeaponChangedListener,
                           inventory::IItemLootPickUpSignalListener> {
public:
    BottomPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, PlayerControls& controls,
                         const core::EntitiesContext& entities, const shell::IIconsDatabase& icons,
                         const shell::IWeaponInfoDatabase& infos, const weapons::IPlayerWeaponHelper& weapons,
                         const ILocalPlayerProvider& localPlayer)
        : Extends(canvas),
          _host(host),
          _controls(controls),
          _entities(entities),
          _icons(icons),
          _infos(infos),
          _weapons(weapons),
          _localPlayer(localPlayer) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;
    void OnLocalPlayerAdded(const players::PlayerAddedSignal&) override { CheckWeapon(); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;
    void OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) override;

private:
    void ChangeWeapon();
    /// Returns the weapon in hand, or the chosen one if the hands are empty or still hold one from the previous life.
    std::shared_ptr<const inventory::WeaponInstance> ShownWeapon() const;
    void CheckWeapon();
    void CheckAmmo();
    void CheckBulletsColor();
    void CheckHealth(const players::Character& character);
    void CheckArmor(const players::Character& character);
    void CheckStamina(const players::Character& character);

    platform::Host& _host;
    PlayerControls& _controls;
    const core::EntitiesContext& _entities;
    const shell::IIconsDatabase& _icons;
    const shell::IWeaponInfoDatabase& _infos;
    const weapons::IPlayerWeaponHelper& _weapons;
    const ILocalPlayerProvider& _localPlayer;
    // The displayed values. If a percentage is negative, its next change isn't animated.
    float _lastHealthPercent = -1;
    float _lastHealth = 0;
    float _lastArmorPercent = -1;
    float _lastArmor = 0;
    int32_t _currentAmmo = 0;
    int32_t _totalAmmo = 0;
    double _lastPressTime = -1; // real time in seconds at which the weapon button last had an effect
    bool _initialized = false;  // true between Subscribe and Unsubscribe
};

} // namespace battle
