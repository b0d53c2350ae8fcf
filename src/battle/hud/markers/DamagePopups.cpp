/*
 * Turns each hit by the local player into a number that rises beside the target and fades out. The
 * handler takes a view from the pool for every hit and returns it when its time is up. The view's
 * own clock drives the offset and opacity of the text inside the marker, while the shared marker
 * code moves the marker itself and then calls OnPlaced for the size.
 */
#include "battle/hud/markers/DamagePopups.h"

#include "core/random/RandomProvider.h"

namespace battle {

DamagePopupView::DamagePopupView(Rectangle& area)
    : WorldPositionToScreen(area, {.Height = 1.2f, .SideOffset = 0.6f, .OffsetByDistanceFactor = 0}) {
    const auto draw = [&] { return core::GlobalRandom().Next(-settings.RandomRadius, settings.RandomRadius); };
    // With a gap of 40 and a radius of 25, x lies between 40 and 90, so the number's centre never
    // comes closer than the gap.
    _offset = {settings.Gap + settings.RandomRadius + draw(), draw()};
}

void DamagePopupView::SetDamage(int32_t damage, const Color& color) {
    _damage.Set(Plain(-damage));
    _damage.color = color;
    _seconds = 0;
    // Applies the start of the curves at once, because a reused view still has the faded end state
    // of its last hit.
    Update(0);
}

void DamagePopupView::Update(float deltaTime) {
    _seconds += deltaTime;
    const float part = _seconds / settings.Duration;
    const float risen = settings.Position.Evaluate(part) * settings.PositionMultiplier;
    _damage.Area().placement.position = _offset + platform::Vector2{0, risen};
    _damage.Area().alpha = settings.Alpha.Evaluate(part);
}

void DamagePopupView::OnPlaced() {
    HudStyle::SetSize(_damage.Object(), settings.FontSize.Evaluate(_seconds / settings.Duration) *
                                            ScaleForDistance(settings.SizeDeltaFactor, settings.MinSize));
}

void DamagePopupHandler::Update(float deltaTime) {
    _popups.ReturnIf([=](DamagePopupView& popup) {
        popup.Update(deltaTime);
        return popup.IsOver();
    });
}

void DamagePopupHandler::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    constexpr float MinDamage = 1;
    const players::DamageEntry& damage = signal.Damage;
    if (!_localPlayer.IsLocal(damage.Dealer) || damage.Amount < MinDamage) {
        return;
    }
    // Uses Add instead of Get, so that quick hits on one target each have their own number. The
    // cast cuts off fractions: 12.9 is shown as -12.
    _popups.Add(signal.TargetId)
        .SetDamage(static_cast<int32_t>(damage.Amount), damage.Limb == physics::EBodyLimb::Head ? HudStyle::Yellow
                                                        : signal.IsArmorDamage                  ? HudStyle::Cyan
                                                                                                : HudStyle::Red);
}

} // namespace battle
