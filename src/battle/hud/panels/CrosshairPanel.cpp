#include "battle/hud/panels/CrosshairPanel.h"

#include "core/math/QuaternionUtility.h"
#include "core/runtime/Tween.h"
#include "players/auras/PerkAuras.h"
#include "players/bodies/Body.h"
#include "shell/settings/Keys.h"

#include <cmath>

namespace battle {

using inventory::EWeaponType;
using weapons::Weapon;

const CrosshairData* CrosshairView::Find(const inventory::WeaponInstance* weapon) {
    using enum EWeaponType;
    // clang-format off
    static constexpr CrosshairData Table[] = {
        {Rifle,          {.count = 4}},
        {Pistol,         {.count = 3, .from = 270, .length = 7}},
        {Shotgun,        {.count = 8, .from = 22.5f, .length = 9, .width = 3, .isPerpendicular = true}, false},
        {SniperRifle,    {.count = 4, .length = 18, .width = 1}, false},
        {SubmachineGun,  {.count = 4, .from = 45, .length = 8}},
        {MachineGun,     {.count = 4, .length = 16, .isPerpendicular = true}},
        {RocketLauncher, {.count = 4, .from = 45, .length = 14, .width = 3, .isPerpendicular = true}},
        {Melee,          {.count = 2, .from = 45}},
        {Fists,          {.count = 0}},
    };
    // clang-format on
    if (!weapon) {
        return nullptr;
    }
    const auto* found = std::ranges::find(Table, IsFists(weapon) ? Fists : weapon->Type, &CrosshairData::WeaponType);
    return found == std::end(Table) ? &Table[0] : found;
}

CrosshairView::CrosshairView(platform::Parent parent)
    : _area(AddRectangle(parent, "Crosshair", Placement::Middle({}))),
      _strokes(_area, Placement::Middle({}), 8),
      _dot(AddImage(_area, Placement::Middle({6, 6}), Sprite::Round(3), Style::TextShadow)),
      _tooFar(AddImage(_area, Placement::Middle({22, 22}), Sprite::Line(11, 4), Style::TextShadow)),
      _dotFill(AddImage(_dot, Placement::Fill(1), Sprite::Round(2))),
      _tooFarFill(AddImage(_tooFar, Placement::Fill(1), Sprite::Line(10, 2))) {}

void CrosshairView::SetData(const CrosshairData& data) {
    if (std::exchange(_data, &data) != &data) {
        _strokes.SetForm(data.Form);
    }
}

void CrosshairView::SetRadius(float radius) {
    constexpr float MinRadius = 4; // otherwise the lines would touch
    _radius = radius;
    _strokes.Spread(std::max(radius / 2, MinRadius));
}

void CrosshairView::SetState(ECrosshairState state) {
    const bool isTooFar = state == ECrosshairState::TargetTooFar;
    const Color& color = state == ECrosshairState::HasNoTarget ? HudStyle::White : HudStyle::Red;
    _strokes.area.Object().SetActive(!isTooFar);
    _strokes.SetColor(color);
    _dot.Object().SetActive(!isTooFar && _data && _data->HasDot);
    _dotFill.tint = _tooFarFill.tint = color;
    _tooFar.Object().SetActive(isTooFar);
}

void HitAnimator::OnDisabled() {
    AAnimator::OnDisabled();
    Area().alpha = 0;
}

void HitAnimator::Run(bool isCrit) {
    Play(CloseIn(isCrit ? settings.CritMultiplier : 1));
    PlayAlongside(LightUp());
}

core::Routine HitAnimator::CloseIn(float size) {
    co_await core::Tween(settings.Duration, settings.ScaleEase, [=, this](float part) {
        const float scale = size * std::lerp(settings.StartScale, settings.EndScale, part);
        Object().SetLocalScale({scale, scale, 1});
    });
}

core::Routine HitAnimator::LightUp() {
    const float half = settings.Duration / 2;
    co_await core::Tween(half, core::Ease::Linear,
                         [this](float part) { Area().alpha = std::lerp(settings.StartAlpha, 1.0f, part); });
    co_await core::Seconds(half + settings.Duration / 8);
    co_await core::Tween(half, core::Ease::Linear, [this](float part) { Area().alpha = 1 - part; });
}

void CrosshairDeadBehaviour::OnCreated() {
    _skull.Area().hasShadow = true;
    Show(1);
}

void CrosshairDeadBehaviour::OnUpdate(float deltaSeconds) {
    if (_seconds < settings.Duration) {
        _seconds = std::min(_seconds + deltaSeconds, settings.Duration);
        Show(_seconds / settings.Duration);
    }
}

void CrosshairDeadBehaviour::Show(float part) {
    _skull.Area().alpha = _name.Area().alpha = settings.Alpha.Evaluate(part);
    HudStyle::SetSize(_skull.Object(), settings.Scale.Evaluate(part));
    _falloff.Area().alpha = settings.FalloffAlpha.Evaluate(part);
    HudStyle::SetSize(_falloff.Object(), settings.Falloff.Evaluate(part));
}

void CrosshairPanelView::SetAutoFire(float progress) {
    _autoFire.area.Object().SetActive(progress >= 0);
    _autoFire.SetColor(progress > 0 ? autoFireSettings.ProgressColor : autoFireSettings.ShootingColor);
    _autoFire.Spread((autoFireSettings.RegularRadius + autoFireSettings.SizeDelta * progress) / 2);
}

void CrosshairPanelPresenter::LateUpdate(float deltaTime) {
    const auto* weapon = _entities.TryGet<Weapon>(_localPlayer.EntityId());
    if (!view || !weapon) {
        return;
    }
    view->panel.placement.position = AimedPlace(deltaTime);
    const CrosshairData* data = CrosshairView::Find(weapon->WeaponInstance.get());
    const bool isShown = data && !_isAiming && // sights have their own crosshair
                         !_characters.HasAura<players::SharpshooterAura>(_localPlayer.EntityId());
    const float radius = data ? GetRadius(*weapon) : 0;
    view->crosshair.SetVisible(isShown);
    // Only show the melee hint while the player aims at a living enemy and isn't reloading or changing weapons. It
    // stays during melee attacks, otherwise it would flash between them.
    const core::EntityId self = _localPlayer.EntityId();
    view->meleeHint.Object().SetActive(isShown && _damageable.IsNotDeadAndIsEnemy(_aim.Id(), self) &&
                                       (_arms.CanQuickAttack(self) || _arms.IsAttackState(self)));
    if (isShown) {
        view->crosshair.SetData(*data);
        view->crosshair.SetRadius(radius);
        view->crosshair.SetState(CurrentState());
    }
    constexpr float ShareOfRadius = 0.66f;
    view->hit.Spread(std::max(ShareOfRadius * radius / 2, view->hitAnimator.settings.MinRadius));
    const bool isAutoFire = weapon->FireModeModel.FireMode == weapons::EWeaponFireMode::Auto;
    view->SetAutoFire(isAutoFire && (isShown || _isAiming) ? weapon->AutoFireProgress : -1);
}

platform::Vector2 CrosshairPanelPresenter::AimedPlace(float deltaTime) {
    // While the player runs or turns, many corners are in the way for a moment only. The crosshair would twitch if it
    // moved to each of them.
    constexpr float MinSeconds = 0.25f;
    const auto* body = _entities.TryGet<players::Body>(_localPlayer.EntityId());
    const bool isThirdPerson = body && body->ViewOffset != core::Vector2();
    // In third person, a corner can be between the muzzle and the point in the middle of the picture.
    const bool isBlocked = isThirdPerson && body->Aim.Origin == body->MuzzlePosition;
    const bool wasClear = isThirdPerson && view->crosshair.IsVisible(); // otherwise, the crosshair has just appeared
    _blockedSeconds = isBlocked ? _blockedSeconds + deltaTime : wasClear ? 0 : MinSeconds;
    const platform::Vector2 screen = _host.Interface().Screen();
    const auto pixel =
        isBlocked && _blockedSeconds > MinSeconds ? _camera.Get().WorldToScreen(body->LookAt, screen) : std::nullopt;
    return pixel ? platform::Vector2{pixel->x() - screen.x / 2, pixel->y() - screen.y / 2} *
                       _canvas.GetCanvasToScreenRatio()
                 : platform::Vector2();
}

float CrosshairPanelPresenter::GetRadius(const Weapon& weapon) const {
    const platform::Camera& camera = _camera.Get();
    const platform::SceneObject& eye = camera.Object();
    const float distance = weapon.WeaponInstance->Distance / 2;
    const core::Vector3 strayed = core::QuaternionUtility::Rotate(
        core::QuaternionUtility::RotationAxisDeg(eye.Up(), weapon.Accuracy.Accuracy), eye.Forward());
    const auto middle = camera.WorldToScreen(eye.Position() + eye.Forward() * distance, _host.Interface().Screen());
    const auto side = camera.WorldToScreen(eye.Position() + strayed * distance, _host.Interface().Screen());
    return middle && side ? 2 * middle->distance(*side) * _canvas.GetCanvasToScreenRatio() : 0;
}

ECrosshairState CrosshairPanelPresenter::CurrentState() const {
    const core::EntityId self = _localPlayer.EntityId();
    const core::EntityId target = _aim.Id();
    if (target.IsNull() || target == self || !_damageable.PlayerHasWeaponAndAmmo(self) ||
        !_damageable.IsNotDeadAndIsEnemy(target, self)) {
        return ECrosshairState::HasNoTarget;
    }
    return _damageable.IsAtNormalDistance(self, _aim.Distance()) ? ECrosshairState::HasTarget
                                                                 : ECrosshairState::TargetTooFar;
}

void CrosshairPanelPresenter::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    if (view && view->Object().IsActive() && _localPlayer.IsLocal(signal.Damage.Dealer)) {
        view->hitAnimator.Run(signal.Damage.Limb == physics::EBodyLimb::Head);
    }
}

void CrosshairPanelPresenter::OnQuickAttackStateChanged(const weapons::QuickAttackSignal& signal) {
    const std::string key = GetKeyName(shell::KeyAction::Melee, _host.Input().Device());
    if (view) {
        view->meleeHint.Set(signal.CanHit && !key.empty() ? LocalisedText("Windows/Battle.Strike", {{"key", key}})
                                                          : LocalisedText());
    }
}

void CrosshairPanelPresenter::OnWeaponAiming(const weapons::WeaponAimingSignal& signal) {
    if (_localPlayer.IsLocal(signal.PlayerId)) {
        _isAiming = signal.IsAiming;
    }
}

void CrosshairPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (view && signal.IsKillBy(_localPlayer.EntityId())) {
        const auto* victim = _entities.TryGet<players::Profile>(signal.Player.EntityId);
        view->PlayDead(victim ? victim->Nickname : "");
    }
}

} // namespace battle
