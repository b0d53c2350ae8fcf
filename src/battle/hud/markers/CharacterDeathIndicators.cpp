/*
 * Places a temporary skull where another player has died outside the local player's view.
 * OnPlayerDead starts a marker, and Update counts it down and returns it to the pool when it has
 * expired or is no longer useful.
 */
#include "battle/hud/markers/CharacterDeathIndicators.h"

#include "shell/windows/Animations.h"

namespace battle {

static Sprite Disc() {
    return Sprite::Round(22);
}

Image& CharacterDeathIndicatorView::AddFlicker(Rectangle& area) {
    constexpr float MinBrightness = 0.35f;
    constexpr float Seconds = 0.5f; // from dark to bright
    Image& flicker = AddImage(area, Placement::Middle({44, 44}), Disc());
    flicker.Object().Add<shell::ImageFlicker>(core::CustomCurve::EaseInOut(0, MinBrightness, Seconds, 1));
    return flicker;
}

void CharacterDeathIndicatorView::Begin(const TeamUiStyle& team, float seconds) {
    // A team without its own flicker symbol gets the plain disc. It must be set each time, since a
    // reused marker may still have another team's sprite.
    _flicker.sprite = team.DeathFlicker.empty() ? Disc() : Sprite::Symbol(team.DeathFlicker);
    _flicker.tint = team.Color;
    _skull.sprite = Sprite::Symbol(team.DeathIcon);
    _pointer.sprite = Sprite::Symbol(team.DeathPointer);
    _pointer.tint = TextColorOf(team.Color);
    _secondsLeft = seconds;
}

void CharacterDeathIndicatorView::OnPlaced() {
    SetSize(ScaleForDistance(settings.SizeDeltaFactor, settings.MinSize));
    area.alpha = OpacityNearCrosshair();
}

void CharacterDeathIndicatorsPanelPresenter::Update(float deltaTime) {
    // The predicate also advances the marker's time, so it must run just once per marker and
    // frame. A marker goes early if the player has left, lives again, comes into view or is too
    // far away.
    _marks.ReturnIf([&](CharacterDeathIndicatorView& mark) {
        mark.Update(deltaTime);
        const players::Character* fallen = _characters.TryGet(mark.TargetId); // null if the player has left
        return mark.IsOver() || !fallen || IsAlive(*fallen) || _visibility.IsVisible(mark.TargetId) ||
               mark.Distance() > _settings.MaxDistanceToShowCharacterDeathIndicators;
    });
}

void CharacterDeathIndicatorsPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    // The local player's own death and deaths in plain view get no marker. Without a view there is
    // nothing to draw on.
    if (view && !_localPlayer.IsLocal(id) && !_visibility.IsVisible(id)) {
        _marks.Get(id).Begin(_styles.GetPlayerStyle(id), _settings.TimeToShowCharacterDeathIndicators);
    }
}

} // namespace battle
