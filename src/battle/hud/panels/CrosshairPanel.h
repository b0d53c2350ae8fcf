#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/HudStyle.h"
#include "battle/hud/panels/TargetUnderAim.h"
#include "battle/hud/screen/RadialLines.h"
#include "core/entities/EntitiesContext.h"
#include "core/math/CustomCurve.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "platform/ui/Animators.h"
#include "players/character/Character.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

namespace battle {

enum class ECrosshairState {
    HasNoTarget,
    HasTarget,
    TargetTooFar // out of range of the held weapon
};
BOOST_DESCRIBE_ENUM(ECrosshairState, HasNoTarget, HasTarget, TargetTooFar)

/// The crosshair for one type of weapon.
struct CrosshairData {
    inventory::EWeaponType WeaponType;
    RadialLines::Form Form;
    bool HasDot = true;
};

/// The crosshair. Its lines surround the circle in which shots can land.
class CrosshairView {
public:
    explicit CrosshairView(platform::Parent parent);

    /// Returns the crosshair of a weapon, or null if there is no weapon.
    static const CrosshairData* Find(const inventory::WeaponInstance* weapon);
    void SetData(const CrosshairData& data);
    /// Sets the diameter of the circle, not its radius, in UI units.
    void SetRadius(float radius);
    float Radius() const { return _radius; }
    void SetState(ECrosshairState state);
    void SetVisible(bool isVisible) const { _area.Object().SetActive(isVisible); }
    bool IsVisible() const { return _area.Object().IsActive(); }

private:
    Rectangle& _area;
    RadialLines _strokes;
    Image& _dot;
    Image& _tooFar;
    Image& _dotFill;
    Image& _tooFarFill;
    const CrosshairData* _data = nullptr;
    float _radius = 0;
};

struct HitAnimatorSettings {
    float StartAlpha = 0.75f;
    float Duration = 0.16f; // seconds that the marker takes to close in
    float StartScale = 1.5f;
    float EndScale = 1;
    core::Ease ScaleEase = core::Ease::InSine;
    float CritMultiplier = 1.4f;
    float MinRadius = 7;
};

/// The hit marker. It closes in on the crosshair once for each hit.
class HitAnimator final : public platform::AAnimator {
public:
    void OnCreated() override { Area().alpha = 0; }
    void OnDisabled() override;
    void Run(bool isCrit);

    HitAnimatorSettings settings;

private:
    Rectangle& Area() const { return Object().Get<Rectangle>(); }
    core::Routine CloseIn(float size);
    core::Routine LightUp();
};

/// The animation after a kill. The x axis of each curve is the elapsed fraction of Duration.
struct CrosshairDeadSettings {
    core::CustomCurve Alpha = core::CustomCurve::Lines({{0, 0}, {0.1f, 1}, {0.7f, 1}, {1, 0}});
    core::CustomCurve Scale = core::CustomCurve::Lines({{0, 1.75f}, {0.15f, 1}, {1, 1}});
    core::CustomCurve FalloffAlpha = core::CustomCurve::Lines({{0, 0.8f}, {0.4f, 0}, {1, 0}});
    core::CustomCurve Falloff = core::CustomCurve::Lines({{0, 0.75f}, {0.4f, 2}, {1, 2}});
    float Duration = 1; // seconds
};

/// Shows a skull and the victim's name after a kill, below the crosshair, so that the next target stays visible.
class CrosshairDeadBehaviour final : public platform::Component {
public:
    void OnCreated() override;
    void OnUpdate(float deltaSeconds) override;
    /// Ends the animation, so that it doesn't continue when the panel is visible again.
    void OnDisabled() override { OnUpdate(settings.Duration); }
    void PlayDead(const std::string& victim) {
        _seconds = Object().IsActive() ? 0 : settings.Duration;
        _name.Set(Plain(victim));
    }

    CrosshairDeadSettings settings;

private:
    void Show(float part);

    Image& _falloff = AddImage(Object(), Placement::Middle({44, 44}), Sprite::Line(22, 3), Style::Bad);
    Image& _skull = AddImage(Object(), Placement::Middle({36, 36}), Sprite::Symbol("skull"), Style::Bad);
    Text& _name = AddHudText(Object(), Placement::Middle({300, 24}, {0, -32}), Style::Body);
    float _seconds = settings.Duration;
};

struct AutoFireSettings {
    Color ShootingColor = HudStyle::Red;
    Color ProgressColor = HudStyle::White;
    float SizeDelta = 40;
    float RegularRadius = 60; // diameter of the ring, not its radius, while the weapon fires
};

class CrosshairPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    CrosshairView crosshair{panel};
    RadialLines hit{panel, Placement::Middle({}), RadialLines::Form{.from = 45, .length = 12, .width = 3}};
    HitAnimator& hitAnimator = hit.area.Object().Add<HitAnimator>();
    Text& meleeHint = AddHudText(panel, Placement::Middle({240, 24}, {0, -40}), Style::Small);

    /// Shows the remaining delay until the weapon fires automatically, from 1 to 0. A negative value hides the ring.
    void SetAutoFire(float progress);
    void PlayDead(const std::string& victim) const { _skull.PlayDead(victim); }

    AutoFireSettings autoFireSettings;

private:
    RadialLines _autoFire{panel, Placement::Middle({}),
                          RadialLines::Form{.count = 12, .length = 6, .isPerpendicular = true}};
    CrosshairDeadBehaviour& _skull =
        AddRectangle(panel, "Skull", Placement::Middle({}, {0, -84})).Object().Add<CrosshairDeadBehaviour>();
};

/// Shows the crosshair with the current spread, and the player's hits and kills.
class CrosshairPanelPresenter final
    : public core::Extends<AHudPanelPresenter<CrosshairPanelView, EPanelType::CrosshairPanel>, core::ILateUpdatable,
                           players::IPlayerDamageListener, players::IPlayerDeadListener, weapons::IQuickAttackListener,
                           weapons::IWeaponAimingListener> {
public:
    CrosshairPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                            const ILocalPlayerProvider& localPlayer, const TargetUnderAim& aim,
                            const weapons::IDamageableHelper& damageable, const weapons::IPlayerArmsHelper& arms,
                            const players::ICharacterController& characters, const IMainCameraProvider& camera,
                            platform::Host& host)
        : Extends(canvas),
          _canvas(canvas),
          _entities(entities),
          _localPlayer(localPlayer),
          _aim(aim),
          _damageable(damageable),
          _arms(arms),
          _characters(characters),
          _camera(camera),
          _host(host) {}

    void LateUpdate(float deltaTime) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    /// Shows a hint when a melee attack would hit. Touch input has a button instead.
    void OnQuickAttackStateChanged(const weapons::QuickAttackSignal& signal) override;
    void OnWeaponAiming(const weapons::WeaponAimingSignal& signal) override;

private:
    /// Returns the point that shots go to, in UI units from the middle of the screen.
    platform::Vector2 AimedPlace(float deltaTime);
    /// Returns the diameter, not the radius, of the circle in which shots can land, in UI units.
    float GetRadius(const weapons::Weapon& weapon) const;
    ECrosshairState CurrentState() const;

    shell::CanvasProvider& _canvas;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const TargetUnderAim& _aim;
    const weapons::IDamageableHelper& _damageable;
    const weapons::IPlayerArmsHelper& _arms;
    const players::ICharacterController& _characters;
    const IMainCameraProvider& _camera;
    platform::Host& _host;
    bool _isAiming = false;    // also false while the sights are lowered to reload
    float _blockedSeconds = 0; // for which a corner has been in the way of shots
};

} // namespace battle
