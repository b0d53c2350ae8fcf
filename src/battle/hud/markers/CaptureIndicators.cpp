/*
 * Keeps one badge for each objective on the goal board while the match is running. The presenter's
 * Update first returns the badges of vanished goals, then passes the goal and its colours to Show
 * and advances the pulse with the view's Update. OnPlaced fades a badge near the crosshair.
 */
#include "battle/hud/markers/CaptureIndicators.h"

#include <cmath>
#include <numbers>

namespace battle {

void CaptureIndicatorView::Show(const Goal& goal, const Color& owner, const Color& advancer) {
    WorldPosition = goal.position;
    markerSettings.IsClampedToScreen = goal.kind == Goal::Kind::Flag;
    _isUrgent = goal.taker != game::EPlayerTeam::None || goal.kind == Goal::Kind::Bomb;
    // The cosine is mapped to 0..1. With a pulse of 2 seconds, time 0 gives full brightness, 1
    // second gives MinBrightness, and 2 seconds full brightness again.
    const float pulse = (1 + std::cos(2 * std::numbers::pi_v<float> * _time / settings.PulseSeconds)) / 2;
    const float brightness = std::lerp(settings.MinBrightness, 1.0f, pulse);
    _edge.tint = Style::Faded(owner, 0.5f * brightness);
    _background.tint = Style::Faded(owner, brightness);
    _fill.tint = Style::Faded(advancer, brightness);
    _fill.fill = {platform::Fill::From::Bottom, goal.progress};
    const bool isPoint = goal.kind == Goal::Kind::Point;
    _letter.Set(isPoint ? LocalisedText(Plain(goal.letter)) : LocalisedText());
    _icon.Object().SetActive(!isPoint);
    if (!isPoint) {
        _icon.sprite = Sprite::Symbol(goal.kind == Goal::Kind::Flag ? "flag" : "bomb");
    }
}

void CaptureIndicatorView::Update(float deltaTime) {
    // Wrapping at the pulse length doesn't show, because the cosine has the same value there. Time
    // 0 keeps objectives that aren't urgent at full brightness.
    _time = _isUrgent ? std::fmod(_time + deltaTime, settings.PulseSeconds) : 0;
}

void CaptureIndicatorView::OnPlaced() {
    area.alpha = OpacityNearCrosshair();
}

void CaptureIndicatorPanelPresenter::Update(float deltaTime) {
    if (!view) {
        return;
    }
    const auto& goals = _goals.Goals();
    const bool isOver = _fsm.CurrentState() == match::EGameplayState::GameOver;
    // Once the game is over, this returns every badge, and the loop below adds none.
    _marks.ReturnIf([&](const CaptureIndicatorView& mark) {
        return isOver || std::ranges::find(goals, mark.TargetId, &Goal::id) == goals.end();
    });
    for (const Goal& goal : goals) {
        if (!isOver) {
            CaptureIndicatorView& mark = _marks.Get(goal.id);
            mark.Show(goal, OwnerColorOf(goal), ColorOf(goal.advancer));
            // Runs after Show, which has just set `_isUrgent`; the new time affects the brightness
            // from the next frame on.
            mark.Update(deltaTime);
        }
    }
}

Color CaptureIndicatorPanelPresenter::OwnerColorOf(const Goal& goal) const {
    return goal.kind == Goal::Kind::Point  ? ColorOf(goal.owner)
           : goal.kind == Goal::Kind::Flag ? Style::Lighter(Style::Accent, -0.15f)
                                           : Style::Bad;
}

} // namespace battle
