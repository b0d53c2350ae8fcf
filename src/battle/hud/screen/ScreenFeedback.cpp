#include "battle/hud/screen/ScreenFeedback.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

#include <cmath>

namespace battle {

Glow::Glow(platform::Parent parent, const Color& color, float reach)
    : frame(AddRectangle(parent, "Glow", Placement::Fill()).Object().Add<Vignette>(color, reach)),
      fader(frame.Object().Add<Fader>()) {
    frame.Area().alpha = 0;
}

DamageIndicatorPanelView::DamageIndicatorPanelView(Rectangle& panel) : APanelView(panel) {
    constexpr float Width = 12;
    constexpr float Share = 0.105f; // of the circle, a little less than an eighth
    constexpr float Side = 2 * HudStyle::DamageRadius;
    for (size_t i = 0; i < _directionsCenter.size(); ++i) {
        Image& arc = AddImage(panel, Placement::Middle({Side, Side}), Sprite::Line(HudStyle::DamageRadius, Width),
                              Style::Lighter(HudStyle::Red, 0.1f));
        arc.fill = {platform::Fill::From::Clockwise, Share};
        const float begin = 360 * (static_cast<float>(i) / Directions - Share / 2); // degrees, clockwise from the top
        arc.Object().SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, 0, -begin}));
        arc.Area().alpha = 0;
        _directionsCenter[i] = &arc.Object().Add<Fader>();
    }
}

void DamageIndicatorPanelView::ShowHit(int hitDirection, float indicatorFadeTime, float frameHighlightTime) {
    const int index = (hitDirection % Directions + Directions) % Directions;
    _directionsCenter[static_cast<size_t>(index)]->Flash(indicatorFadeTime);
    _damageFrame.fader.Flash(frameHighlightTime);
}

void DamageIndicatorPanelPresenter::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const BodyView* from = _bodies.TryGet(signal.Damage.Dealer);
    const BodyView* self = _bodies.TryGet(signal.TargetId);
    const bool hasDirection = from && from->BodyObject && self && self->BodyObject && from != self;
    if (!view || !hasDirection || !_localPlayer.IsLocal(signal.TargetId)) {
        return;
    }
    constexpr float SectorAngle = 45;
    const core::Vector3 direction = self->BodyObject->ToLocal(from->BodyObject->Position());
    const float degrees = std::atan2(direction.x(), direction.z()) * core::DegreesPerRadian;
    view->ShowHit(static_cast<int>(std::lrint(degrees / SectorAngle)), _settings.DamageIndicatorHighlightTime,
                  _settings.DamageFrameHighlightTime);
}

void ScreenHighlightPanelView::Highlight(float fadeTime, const Color& color) {
    _highlight.frame.color = color;
    _highlight.fader.Flash(fadeTime);
}

void ScreenHighlightPanelPresenter::Highlight(float fadeTime, const Color& color, float strength) {
    constexpr float MinSeconds = 0.01f; // seconds; shorter flashes would be invisible
    if (view && fadeTime > MinSeconds) {
        view->Highlight(fadeTime, Style::Faded(color, strength));
    }
}

void ScreenHighlightPanelPresenter::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const players::DamageEntry& damage = signal.Damage;
    if (_localPlayer.IsLocal(damage.Dealer)) {
        if (const auto weapon = _weapons.TryGet(damage.DamageItemId)) {
            Highlight(weapon->ScreenHighlight.HitTime, _settings.HitScreenHighlightColor, _settings.ShotStrength);
        }
    } else if (_localPlayer.IsLocal(signal.TargetId)) {
        Highlight(_settings.DamageScreenHighlightTime, _settings.DamageScreenHighlightColor, _settings.DamageStrength);
    }
}

void ScreenHighlightPanelPresenter::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    if (!_localPlayer.IsLocal(signal.PlayerId) || signal.WeaponType == inventory::EWeaponType::Melee) {
        return;
    }
    if (const auto weapon = _weapons.TryGet(signal.WeaponId)) {
        Highlight(weapon->ScreenHighlight.ShotTime, _settings.ShotScreenHighlightColor, _settings.ShotStrength);
    }
}

void ScreenHighlightPanelPresenter::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    const weapons::Bullet& first = contacts.front().Bullet;
    if (first.IsMeleeBullet && _localPlayer.IsLocal(first.OwnerId)) {
        Highlight(first.WeaponInstance->ScreenHighlight.ShotTime, _settings.ShotScreenHighlightColor,
                  _settings.ShotStrength);
    }
}

void LowHealthIndicatorPanelView::IndicateNormalHealth() {
    _lowHealth.fader.FadeTo(0, settings.IndicateNormalHealthDuration);
    _criticalHealth.fader.FadeTo(0, settings.IndicateNormalHealthDuration);
}

void LowHealthIndicatorPanelView::IndicateLowHealth() {
    _lowHealth.fader.FadeTo(1, settings.IndicateLowHealthDuration);
}

void LowHealthIndicatorPanelView::IndicateCriticalHealth() {
    _lowHealth.fader.FadeTo(1, settings.IndicateCriticalHealthDuration);
    _criticalHealth.fader.FadeTo(1, settings.IndicateCriticalHealthDuration);
}

void LowHealthIndicatorPanelPresenter::OnPlayerHealthLevelChange(const LocalPlayerHealthLevelChangedSignal& signal) {
    if (!view) {
        return;
    }
    switch (signal.NewHealthLevel) {
    case EHealthLevel::Normal:
    case EHealthLevel::ZeroDeath:
        return view->IndicateNormalHealth();
    case EHealthLevel::Low:
        return view->IndicateLowHealth();
    case EHealthLevel::Critical:
        return view->IndicateCriticalHealth();
    }
}

} // namespace battle
