#pragma once

#include "battle/hud/Widgets.h"
#include "battle/input/Controls.h"
#include "battle/input/Touch.h"
#include "battle/players/LocalPlayer.h"
#include "battle/weapons/QuickAttack.h"
#include "core/runtime/Scheduler.h"
#include "platform/host/Host.h"
#include "players/input/CharacterInputSettings.h"
#include "shell/settings/Settings.h"
#include "weapons/Arms.h"

// HUD panels for touch input

namespace battle {

/// Adds a round control for a thumb. `fromSide` is the distance from the right edge or, if negative, from the left
/// edge.
template <class T>
T& AddThumbButton(platform::Parent parent, float fromSide, float bottom, float size, std::string_view icon) {
    const bool isLeft = fromSide < 0;
    Image& face = AddImage(parent, Placement::At({isLeft ? 0.0f : 1.0f, 0}, {size, size}, {-fromSide, bottom}),
                           Sprite::Round(size), Style::Faded(Style::Panel, 0.5f));
    face.Area().isTouchable = true;
    face.Object().SetName(icon);
    AddImage(face, Placement::Fill(), Sprite::Line(size, 2), Style::Faded(Style::TextColor, 0.35f));
    AddImage(face, Placement::Fill(size * 0.27f), Sprite::Symbol(icon), Style::Faded(Style::TextColor, 0.9f));
    return face.Object().template Add<T>();
}

class TouchInputPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Rectangle& fingers = AddRectangle(panel, "Fingers", Placement::Fill());
    TouchPriorityController priorities;
    TouchLookJoystickBehaviour& look = AddLook();

    Rectangle& moveArea =
        AddRectangle(fingers, "Move", Placement{{0, 0}, {0, 0}, {0.5f, 0.5f}, {206, 206}, {390, 390}});
    Image& background =
        AddImage(moveArea, Placement::Middle({280, 280}), Sprite::Round(140), Style::Faded(Style::Panel, 0.32f));
    Image& edge = AddImage(background, Placement::Fill(), Sprite::Line(140, 2), Style::Faded(Style::TextColor, 0.3f));
    Image& sprintArrows =
        AddImage(moveArea, Placement::Middle({56, 56}, {0, 226}), Sprite::Symbol("up"), Style::Accent);
    Image& knob =
        AddImage(moveArea, Placement::Middle({104, 104}), Sprite::Round(52), Style::Faded(Style::TextColor, 0.4f));
    Image& sprintAim = AddImage(knob, Placement::Fill(24), Sprite::Symbol("run"), Style::Accent);
    Image& tutorialGlow = AddImage(moveArea, Placement::Middle({306, 306}), Sprite::Line(153, 8), Style::Accent);
    TouchMoveJoystickBehaviour& move = AddMove();

    void SetSprintActiveElements(bool isActive) const;

private:
    TouchLookJoystickBehaviour& AddLook();
    TouchMoveJoystickBehaviour& AddMove();
};

/// A stick for walking. The rest of the screen is for looking around.
class TouchInputPanelPresenter final
    : public core::Extends<AHudPanelPresenter<TouchInputPanelView, EPanelType::TouchInputPanel>,
                           core::IAlwaysUpdatable> {
public:
    TouchInputPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, PlayerControls& controls,
                             PassThroughMediator& mediator, const players::CharacterInputSettings& input,
                             shell::IGameSettingsProvider& stored)
        : Extends(canvas),
          _host(host),
          _controls(controls),
          _mediator(mediator),
          _input(input),
          _stored(stored.Data().ControlsSettings) {}

    /// Attaches the panel behind all others.
    void Attach(platform::Parent parent, int) override { Extends::Attach(parent, 0); }
    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;

private:
    void Steer();
    bool CanSprint() const;

    platform::Host& _host;
    PlayerControls& _controls;
    PassThroughMediator& _mediator;
    const players::CharacterInputSettings& _input;
    const shell::ControlsSettingsData& _stored;
};

class JumpButtonPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    PassThroughButton& jumpButton = AddThumbButton<PassThroughButton>(panel, 22, 44, 100, "jump");
    PassThroughButton& flyButton = AddThumbButton<PassThroughButton>(panel, 28, 340, 88, "jetpack");
    /// Covers part of the jetpack button, in proportion to the stamina that has been used up.
    Image& spent = AddSpent();

private:
    Image& AddSpent();
};

/// Buttons for leaving the ground: one makes the player jump, the other makes them fly for as long as it is held.
class JumpButtonPanelPresenter final
    : public core::Extends<AHudPanelPresenter<JumpButtonPanelView, EPanelType::JumpButtonPanel>, core::IUpdatable> {
public:
    JumpButtonPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, PlayerControls& controls,
                             PassThroughMediator& mediator, const ILocalPlayerProvider& localPlayer,
                             const core::EntitiesContext& entities)
        : Extends(canvas),
          _host(host),
          _controls(controls),
          _mediator(mediator),
          _localPlayer(localPlayer),
          _entities(entities) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;

private:
    platform::Host& _host;
    PlayerControls& _controls;
    PassThroughMediator& _mediator;
    const ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
};

class WeaponButtonsPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Rectangle& fingers = AddRectangle(panel, "Fingers", Placement::Fill());
    PassThroughButton& rightFireButton = AddThumbButton<PassThroughButton>(fingers, 136, 116, 132, "bullets");
    PassThroughButton& leftFireButton = AddThumbButton<PassThroughButton>(fingers, -44, 398, 100, "bullets");
    PassThroughButton& aimButton = AddThumbButton<PassThroughButton>(fingers, 22, 222, 100, "scope");
    shell::PointerDownButton& quickAttackButtonRight =
        AddThumbButton<shell::PointerDownButton>(fingers, 160, 262, 88, "fist");
    shell::PointerDownButton& quickAttackButtonLeft =
        AddThumbButton<shell::PointerDownButton>(fingers, -262, 430, 88, "fist");

    void RefreshFireButtons(weapons::EWeaponFireMode fireMode, shell::EFireButtonsKind kind) const;
    void SetAimButtonEnabled(bool isEnabled) const { aimButton.Object().SetActive(isEnabled); }
    /// Fades the melee buttons in or out. They ignore touches while an attack can't hit.
    void SetQuickAttackButtonEnabled(bool isEnabled);
    void OnUpdate(float deltaSeconds) override;

private:
    bool _canMelee = false;
};

/// Buttons for shooting, aiming and melee attacks. They are only visible with touch input.
class WeaponButtonsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<WeaponButtonsPanelView, EPanelType::WeaponPanel>, core::IUpdatable,
                           weapons::IWeaponChangedListener, weapons::IFireModeChangedListener,
                           weapons::IQuickAttackListener, core::IDisposable> {
public:
    WeaponButtonsPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, PlayerControls& controls,
                                PassThroughMediator& mediator, const ILocalPlayerProvider& localPlayer,
                                const core::EntitiesContext& entities, IQuickAttackController& quickAttack,
                                const weapons::IPlayerArmsHelper& arms, const players::ICharacterController& characters,
                                shell::IGameSettingsProvider& stored, core::Scheduler& scheduler);

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;
    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;
    void OnFireModeChanged(const weapons::FireModeChangedSignal& signal) override;
    void OnQuickAttackStateChanged(const weapons::QuickAttackSignal& signal) override;
    void Dispose() override {
        _lifetime.End();
        _check.End();
    }

private:
    void ShowFireButtons();
    void Fire();
    void CoolDown();
    bool IsTooAgileToAim() const;
    bool UsesTouch() const { return _host.Input().Device() == platform::InputDevice::Touch; }

    platform::Host& _host;
    PlayerControls& _controls;
    PassThroughMediator& _mediator;
    const ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
    IQuickAttackController& _quickAttack;
    const weapons::IPlayerArmsHelper& _arms;
    const players::ICharacterController& _characters;
    const shell::ControlsSettingsData& _stored;
    core::Scheduler& _scheduler;
    // Null while no weapon is drawn, e.g. during a throw.
    std::shared_ptr<const inventory::WeaponInstance> _weaponInstance;
    // Whether a fire button has been tapped since the last frame, even if the finger has already been lifted.
    bool _isFireTapped = false;
    core::Lifetime _lifetime;
    core::Lifetime _check; // delayed check for an aura that prevents aiming
};

} // namespace battle
