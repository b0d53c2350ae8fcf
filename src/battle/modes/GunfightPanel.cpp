/*
 * Fills the gunfight HUD from the match status, the character database and the goal board. Each
 * update passes the time to the view, which arranges the clock, its icon and the pulsing frame,
 * then recounts both teams for their rows of icons, and finally picks one hint text. The hint is
 * worked out afresh each time, so no state about the flag or bombs is kept here.
 */
#include "battle/modes/GunfightPanel.h"

#include "physics/PhysTransform.h"

#include <algorithm>
#include <cmath>

namespace battle {

using game::EPlayerTeam;

// Icons are created on demand and later hidden rather than removed: going from 5 players to 3
// hides the last two. Both counts must be zero or more, because the casts to size_t would turn a
// negative number into a huge one.
void TeamLives::Show(int32_t total, int32_t alive, const Color& color) {
    constexpr float Side = 26;
    while (_signs.size() < static_cast<size_t>(total)) {
        _signs.emplace_back(AddImage(_row, Placement::Middle({Side, Side}), Sprite::Symbol("player")));
    }
    for (size_t i = 0; i < _signs.size(); ++i) {
        const bool isAlive = i < static_cast<size_t>(alive);
        _signs[i]->Object().SetActive(i < static_cast<size_t>(total));
        _signs[i]->sprite = Sprite::Symbol(isAlive ? "player" : "skull");
        _signs[i]->tint = isAlive ? Style::Lighter(color, 0.25f) : Style::Faded(Style::FaintTextColor, 0.7f);
    }
}

void ClockPulse::OnUpdate(float deltaSeconds) {
    constexpr float PulseSeconds = 0.7f;
    constexpr float MaxScale = 1.5f;
    _seconds += deltaSeconds;
    if (_seconds > PulseSeconds) {
        // The time beyond the pulse is dropped, so a long frame restarts at full strength and
        // `strength` below never becomes negative.
        _seconds = 0;
    }
    const float strength = 1 - _seconds / PulseSeconds;
    // Halfway through a pulse, at 0.35 s, the strength is 0.5, which gives a scale of 1.25 and an
    // alpha of 0.25.
    const float scale = std::lerp(1.0f, MaxScale, strength);
    Object().Get<Rectangle>().alpha = strength * strength;
    Object().SetLocalScale({scale, scale, 1});
}

Stack& GunfightGameInfoPanelView::AddLives(Rectangle& background) {
    // The backgrounds are placed with a width of 0 and get their width from the icons in the
    // stack.
    background.fitsContentWidth = true;
    return background.Object().Add<Stack>(Direction::Right, 4, 10);
}

void GunfightGameInfoPanelView::ShowTime(int32_t seconds, bool isFlag) {
    clock.Show(seconds, isFlag);
    pulse.Object().SetActive(isFlag);
    modeImage.sprite = Sprite::Symbol(isFlag ? "flag" : "time");
    // Without a time limit the clock hides its digits, so the icon moves to the middle and grows.
    // Otherwise it stays at the left, in the 32 units that the clock keeps free of digits.
    modeImage.Area().placement =
        seconds < 0 ? Placement::Middle({32, 32}) : Placement::At({0, 0.5f}, {24, 24}, {12, 0});
}

void GunfightGameInfoPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    const EPlayerTeam own = _teams.GetTeam();
    view->ShowTime(_matchStatus.WholeSecondsLeft(), _matchStatus.State == match::EGameplayState::Custom1);
    ShowLives(view->allies, own);
    ShowLives(view->enemies, match::EnemyOf(own));
    view->objectiveHint.Set(ObjectiveHint());
}

void GunfightGameInfoPanelPresenter::ShowLives(TeamLives& lives, EPlayerTeam team) const {
    const match::HeadCount count = match::CountTeam(_characters, team);
    lives.Show(count.All, count.Alive, _styles.GetTeamColor(team));
}

const char* GunfightGameInfoPanelPresenter::ObjectiveHint() const {
    if (_matchStatus.State == match::EGameplayState::GameOver) {
        return "";
    }
    const Goal* flag = Flag();
    // A contested or taken flag concerns everyone, so this comes before the check for a living
    // player. The hints below, for a free flag or a nearby bomb, are only for the living.
    if (flag && (flag->isContested || flag->taker != EPlayerTeam::None)) {
        return FlagText(*flag);
    }
    const auto* self = _characters.TryGet(_localPlayer.EntityId());
    const bool canAct = self && players::IsAlive(*self); // dead players get no instructions
    // A raised flag takes precedence over a bomb, even if the player stands next to one.
    return !canAct ? "" : flag ? FlagText(*flag) : IsNearBomb() ? "Windows/Battle.Bomb" : "";
}

const Goal* GunfightGameInfoPanelPresenter::Flag() const {
    const auto flag = std::ranges::find(_goals.Goals(), Goal::Kind::Flag, &Goal::kind);
    return flag != _goals.Goals().end() ? &*flag : nullptr;
}

const char* GunfightGameInfoPanelPresenter::FlagText(const Goal& flag) const {
    // Contested is tested first, so it wins even if the flag also has a taker.
    return flag.isContested                  ? "Windows/Battle.Flag.Contested"
           : flag.taker == EPlayerTeam::None ? "Windows/Battle.Flag.Free"
           : flag.taker == _teams.GetTeam()  ? "Windows/Battle.Flag.Ours"
                                             : "Windows/Battle.Flag.Theirs";
}

bool GunfightGameInfoPanelPresenter::IsNearBomb() const {
    constexpr float SafeDistance = 10; // metres
    const auto* self = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    // The comparison is strict: a bomb exactly 10 metres away gives no warning. A player without a
    // transform gets none either.
    return self && std::ranges::any_of(_goals.Goals(), [self](const Goal& goal) {
               return goal.kind == Goal::Kind::Bomb && self->Position().distance(goal.position) < SafeDistance;
           });
}

} // namespace battle
