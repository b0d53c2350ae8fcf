#include "battle/hud/markers/CharacterDeathIndicators.h"

#include <cmath>
#include <numbers>

namespace battle {

void CharacterDeathIndicatorView::Begin(const Color& team, float seconds) {
    _flicker.shades = team;
    _pointer.shades = InkOf(team);
    _secondsLeft = seconds;
}

void CharacterDeathIndicatorView::Update(float deltaTime) {
    constexpr float Darkest = 0.35f;
    _secondsLeft -= deltaTime;
    const float round = 2 * std::numbers::pi_v<float> * _secondsLeft / settings.FlickerSeconds;
    _flicker.Area().alpha = std::lerp(Darkest, 1.0f, (1 + std::cos(round)) / 2);
}

void CharacterDeathIndicatorView::OnPlaced() {
    SetSize(ShrunkBy(settings.SizeDeltaFactor, settings.LeastSize));
    area.alpha = Clearance();
}

void CharacterDeathIndicatorsPanelPresenter::Update(float deltaTime) {
    _marks.ReturnIf([&](CharacterDeathIndicatorView& mark) {
        mark.Update(deltaTime);
        const players::Character* fallen = _characters.TryGet(mark.TargetId); // who may have left
        return mark.IsOver() || !fallen || IsAlive(*fallen) || _visibility.IsVisible(mark.TargetId) ||
               mark.Distance() > _settings.MaxDistanceToShowCharacterDeathIndicators;
    });
}

void CharacterDeathIndicatorsPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    if (view && !_localPlayer.IsLocal(id) && !_visibility.IsVisible(id)) {
        _marks.Get(id).Begin(_styles.GetPlayerColor(id), _settings.TimeToShowCharacterDeathIndicators);
    }
}

} // namespace battle
