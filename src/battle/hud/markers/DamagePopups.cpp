#include "battle/hud/markers/DamagePopups.h"

namespace battle {

void DamagePopupView::Add(float damage, const Color& color) {
    if (IsOver()) {
        _sum = 0;
        _hits = 0;
    }
    _sum += damage;
    ++_hits;
    _damage.Set(Plain(-static_cast<int32_t>(_sum)));
    _damage.color = color;
    _seconds = 0;
    Update(0);
}

void DamagePopupView::Update(float deltaTime) {
    _seconds += deltaTime;
    const float part = _seconds / settings.Duration;
    const float risen = settings.Position.Evaluate(part) * settings.PositionMultiplier;
    _damage.Area().place.position = {settings.Gap + Room.x / 2, risen};
    _damage.Area().alpha = settings.Alpha.Evaluate(part);
}

void DamagePopupView::OnPlaced() {
    SetSize(settings.FontSize.Evaluate(_seconds / settings.Duration) *
            settings.FontSizeByHits.Evaluate(static_cast<float>(_hits) / settings.HitsToFullSize) *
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
    _popups.Get(signal.TargetId)
        .Add(damage.Amount, damage.Limb == physics::EBodyLimb::Head ? Looks::Yellow
                            : signal.IsArmorDamage                  ? Looks::Cyan
                                                                    : Looks::Red);
}

} // namespace battle
