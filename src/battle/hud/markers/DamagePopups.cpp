#include "battle/hud/markers/DamagePopups.h"

namespace battle {

void DamagePopupView::Begin(int32_t damage, const Color& color, platform::Vector2 aside) {
    _damage.Set(Plain(-damage));
    _damage.color = color;
    _aside = aside;
    _seconds = 0;
    Update(0);
}

void DamagePopupView::Update(float deltaTime) {
    _seconds += deltaTime;
    const float part = _seconds / settings.Duration;
    const float risen = settings.Position.Evaluate(part) * settings.PositionMultiplier;
    _damage.Area().place.position = _aside + platform::Vector2{0, risen};
    _damage.Area().alpha = settings.Alpha.Evaluate(part);
}

void DamagePopupView::OnPlaced() {
    SetSize(settings.FontSize.Evaluate(_seconds / settings.Duration) *
            ShrunkBy(settings.SizeDeltaFactor, settings.LeastSize));
}

void DamagePopupHandler::Update(float deltaTime) {
    _popups.ReturnIf([=](DamagePopupView& popup) {
        popup.Update(deltaTime);
        return popup.IsOver();
    });
}

void DamagePopupHandler::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    constexpr float Least = 1;
    const players::DamageEntry& damage = signal.Damage;
    if (!_localPlayer.IsLocal(damage.Dealer) || damage.Amount < Least) {
        return;
    }
    DamagePopupView& popup = _popups.Add(signal.TargetId);
    const int32_t radius = popup.settings.RandomRadius;
    const auto aside = [&] { return static_cast<float>(_random.Next(-radius, radius + 1)); };
    popup.Begin(static_cast<int32_t>(damage.Amount),
                damage.Limb == physics::EBodyLimb::Head ? Looks::Yellow
                : signal.IsArmorDamage                  ? Looks::Cyan
                                                        : Looks::Red,
                {aside(), aside()});
}

} // namespace battle
