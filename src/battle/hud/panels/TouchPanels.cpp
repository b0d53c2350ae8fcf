#include "battle/hud/panels/TouchPanels.h"

#include "players/auras/PerkAuras.h"
#include "players/character/Character.h"

namespace battle {

using platform::InputDevice;
using players::EInputCommand;

TouchLookJoystickBehaviour& TouchInputPanelView::AddLook() {
    Rectangle& area = AddRectangle(fingers, "Look", Placement::Fill());
    area.isTouchable = true;
    return area.Object().Add<TouchLookJoystickBehaviour>(priorities);
}

TouchMoveJoystickBehaviour& TouchInputPanelView::AddMove() {
    moveArea.isTouchable = true;
    tutorialGlow.Object().SetActive(false);
    return moveArea.Object().Add<TouchMoveJoystickBehaviour>(background.Area(), knob.Area());
}

void TouchInputPanelView::SetSprintActiveElements(bool isActive) const {
    sprintArrows.Object().SetActive(isActive);
    sprintAim.Object().SetActive(isActive);
}

void TouchInputPanelPresenter::Subscribe() {
    _mediator.Register(view->look);
    _controls.OnSteer.Subscribe(subscribed, [this] { Steer(); });
}

void TouchInputPanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    if (view) {
        _mediator.Unregister(view->look);
        view->priorities.Clear();
        view->move.Release();
        view->look.Take();
    }
}

void TouchInputPanelPresenter::Steer() {
    view->priorities.RemoveLifted(_host.Interface().Pointers());
    if (const core::Vector2 move = view->move.Output(); !players::IsEmpty(move)) {
        _controls.Move.Set(move);
    }
    _controls.Look.Set(view->look.Take());
    _controls.Held.Sprint |= CanSprint();
}

bool TouchInputPanelPresenter::CanSprint() const {
    return view->move.TouchCount() > 0 && view->move.CurrentAngleStick() < _input.CanSprintAngle &&
           view->move.LengthVectorSprint() > _input.CanSprintLength;
}

void TouchInputPanelPresenter::Update(float) {
    using enum shell::EMovementStickVisibilityKind;
    constexpr float DefaultSize = 50;
    if (!view) {
        return;
    }
    view->move.SetScale(_stored.MovementStickSize / DefaultSize);
    // In the tutorial, the stick appears in front of the look area, where a thumb may already be waiting for it. The
    // look area disappears for a frame, so that it loses that thumb to the stick. All other fingers return to it.
    view->look.Object().SetActive(view->moveArea.Object().IsSelfActive() || !_controls.CanMove);
    view->moveArea.Object().SetActive(_controls.CanMove);
    view->fingers.Object().SetActive(_host.Input().Device() == InputDevice::Touch);
    const auto kind = _stored.MovementStickVisibilityKind;
    const bool isShown = kind == Always || (kind == WhenInUse && view->move.TouchCount() > 0);
    view->background.Object().SetActive(isShown);
    view->knob.Object().SetActive(isShown);
    view->SetSprintActiveElements(CanSprint());
}

Image& JumpButtonPanelView::AddSpent() {
    Image& cover = AddImage(flyButton, Placement::Fill(), Sprite::Round(88), Style::Faded(Style::Backdrop, 0.72f));
    cover.fill = {platform::Fill::From::Clockwise, 0};
    return cover;
}

void JumpButtonPanelPresenter::Subscribe() {
    view->jumpButton.mediator = view->flyButton.mediator = &_mediator;
    view->flyButton.isHeld = true;
    view->jumpButton.Subscribe([this](bool isPressed) {
        if (isPressed) {
            _controls.Jump();
        }
    });
    _controls.OnSteer.Subscribe(subscribed, [this] { _controls.Held.Fly |= view->flyButton.IsPressed(); });
}

void JumpButtonPanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    if (view) {
        view->jumpButton.Unsubscribe();
    }
}

void JumpButtonPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    const bool isTouch = _host.Input().Device() == InputDevice::Touch;
    view->jumpButton.Object().SetActive(isTouch && _controls.IsAllowed(EInputCommand::Jump));
    view->flyButton.Object().SetActive(isTouch && _controls.CanFly);
    const auto* character = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    const float maxStamina = character ? character->CurrentModel.StaminaMaximum : 0;
    view->spent.fill.amount = maxStamina > 0 ? 1 - character->Stamina / maxStamina : 0;
}

void WeaponButtonsPanelView::RefreshFireButtons(weapons::EWeaponFireMode fireMode, shell::EFireButtonsKind kind) const {
    using enum shell::EFireButtonsKind;
    const bool isManual = fireMode == weapons::EWeaponFireMode::Manual;
    rightFireButton.Object().SetActive(isManual && kind != Left);
    leftFireButton.Object().SetActive(isManual && kind != Right);
}

void WeaponButtonsPanelView::SetQuickAttackButtonEnabled(bool isEnabled) {
    _canMelee = isEnabled;
    for (const shell::PointerDownButton* button : {&quickAttackButtonRight, &quickAttackButtonLeft}) {
        button->Area().receivesPointers = isEnabled;
    }
}

void WeaponButtonsPanelView::OnUpdate(float deltaSeconds) {
    constexpr float FadeSeconds = 0.13f;
    const float step = deltaSeconds / FadeSeconds;
    for (shell::PointerDownButton* button : {&quickAttackButtonRight, &quickAttackButtonLeft}) {
        float& alpha = button->Area().alpha;
        alpha = std::clamp(alpha + (_canMelee ? step : -step), 0.0f, 1.0f);
        button->isInteractable = alpha == 1;
    }
}

WeaponButtonsPanelPresenter::WeaponButtonsPanelPresenter(
    shell::CanvasProvider& canvas, platform::Host& host, PlayerControls& controls, PassThroughMediator& mediator,
    const ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities, IQuickAttackController& quickAttack,
    const weapons::IPlayerArmsHelper& arms, const players::ICharacterController& characters,
    shell::IGameSettingsProvider& stored, core::Scheduler& scheduler)
    : Extends(canvas),
      _host(host),
      _controls(controls),
      _mediator(mediator),
      _localPlayer(localPlayer),
      _entities(entities),
      _quickAttack(quickAttack),
      _arms(arms),
      _characters(characters),
      _stored(stored.Data().ControlsSettings),
      _scheduler(scheduler) {
    _controls.QuickAttack.Subscribe(_lifetime, [this] { CoolDown(); }); // from any input device
    stored.Data().ControlsSettings.FireButtonsKindChanged.Subscribe(_lifetime, [this] { ShowFireButtons(); });
}

void WeaponButtonsPanelPresenter::Subscribe() {
    for (PassThroughButton* button : {&view->rightFireButton, &view->aimButton}) {
        button->mediator = &_mediator;
    }
    for (PassThroughButton* button : {&view->rightFireButton, &view->leftFireButton}) {
        button->isHeld = true;
        button->Subscribe([this](bool isPressed) { _isFireTapped |= isPressed; });
    }
    _controls.OnSteer.Subscribe(subscribed, [this] { Fire(); });
    view->aimButton.Subscribe([this](bool isPressed) {
        if (isPressed) {
            _controls.Aim();
        }
    });
    for (shell::PointerDownButton* button : {&view->quickAttackButtonRight, &view->quickAttackButtonLeft}) {
        button->mediator = &_mediator;
        button->Subscribe([this] { _controls.QuickAttack(); });
    }
    view->SetQuickAttackButtonEnabled(false);
    ShowFireButtons();
}

void WeaponButtonsPanelPresenter::ShowFireButtons() {
    using enum weapons::EWeaponFireMode;
    const auto* weapon = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    const bool isAlwaysManual =
        _weaponInstance && IsSet(_weaponInstance->Flags, inventory::EWeaponFlags::AutoFireModeDisabled);
    if (view && weapon) {
        view->RefreshFireButtons(isAlwaysManual ? Manual : weapon->FireModeModel.FireMode, _stored.FireButtonsKind());
    }
}

void WeaponButtonsPanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _isFireTapped = false;
    if (view) {
        for (PassThroughButton* button : {&view->rightFireButton, &view->leftFireButton, &view->aimButton}) {
            button->Unsubscribe();
        }
        view->quickAttackButtonRight.Unsubscribe();
        view->quickAttackButtonLeft.Unsubscribe();
    }
}

void WeaponButtonsPanelPresenter::Update(float) {
    if (view) {
        view->fingers.Object().SetActive(UsesTouch());
    }
}

void WeaponButtonsPanelPresenter::Fire() {
    if (std::exchange(_isFireTapped, false)) {
        return _controls.Attack();
    }
    for (const PassThroughButton* button : {&view->rightFireButton, &view->leftFireButton}) {
        if (button->IsRunning() && button->IsPressed() && button->CanBeUsed()) {
            return _controls.Attack();
        }
    }
}

void WeaponButtonsPanelPresenter::OnWeaponChanged(const weapons::WeaponChangedSignal& signal) {
    constexpr float AuraSeconds = 0.2f; // time until the aura of a new weapon is active
    if (!view || !_localPlayer.IsLocal(signal.PlayerId)) {
        return;
    }
    _weaponInstance = signal.Weapon;
    const bool hasSights = signal.Weapon && signal.Weapon->Type != inventory::EWeaponType::Melee;
    view->SetAimButtonEnabled(hasSights && !IsTooAgileToAim());
    ShowFireButtons();
    _check.End();
    _scheduler.After(_check, AuraSeconds, [this] {
        if (view && IsTooAgileToAim()) {
            view->SetAimButtonEnabled(false);
        }
    });
}

bool WeaponButtonsPanelPresenter::IsTooAgileToAim() const {
    return _characters.HasAura<players::AgilityAura>(_localPlayer.EntityId());
}

void WeaponButtonsPanelPresenter::OnFireModeChanged(const weapons::FireModeChangedSignal& signal) {
    if (view && _localPlayer.IsLocal(signal.PlayerId)) {
        ShowFireButtons();
    }
}

void WeaponButtonsPanelPresenter::OnQuickAttackStateChanged(const weapons::QuickAttackSignal& signal) {
    if (!view) {
        return;
    }
    const auto kind = UsesTouch() ? _stored.QuickMeleeAttackKind : _stored.KeysQuickMeleeAttackKind;
    if (kind == shell::EQuickMeleeAttackKind::Manual) {
        view->SetQuickAttackButtonEnabled(signal.CanHit); // even without touch input, in case the player switches to it
    } else if (signal.CanHit && !_arms.IsWeaponSelectionState(_localPlayer.EntityId())) {
        _controls.QuickAttack();
    } else if (signal.CanHit) {
        // Asks again instead of waiting for a weapon change: the enemy may be gone by then, and the attack would
        // replace a battery or ability that the player has asked for.
        constexpr float RetrySeconds = 0.1f;
        _quickAttack.SetCooldown(RetrySeconds);
    }
}

void WeaponButtonsPanelPresenter::CoolDown() {
    constexpr float BareHandsSeconds = 0.5f;
    if (view) {
        view->SetQuickAttackButtonEnabled(false);
    }
    _quickAttack.SetCooldown(_weaponInstance ? _weaponInstance->QuickAttackPause : BareHandsSeconds);
}

} // namespace battle
