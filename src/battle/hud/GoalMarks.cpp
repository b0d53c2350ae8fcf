/*
 * Places a badge on the screen for each goal on the board, as far as there are badges, and colours
 * it by owner and by progress. LateUpdate pairs badges and goals by index and asks PlaceOf for a
 * position; without one, the badge is hidden. PlaceOf projects a point above the goal into the
 * panel, and KeepInSight then holds flags within an ellipse. The strength of a badge combines a
 * pulse for urgent goals with a fading near the crosshair.
 */
#include "battle/hud/GoalMarks.h"

#include <cmath>
#include <numbers>

namespace battle {

static constexpr float Side = 40;

// The edge reaches 4 units past the badge on each side. Ground and fill have the same size, so the
// fill covers the ground from the bottom up as progress grows.
GoalMark::GoalMark(platform::Parent parent)
    : _area(AddRectangle(parent, "Goal", Placement::Middle({Side, Side}))),
      _edge(AddImage(_area, Placement::Fill(-4), Sprite::Round(Side))),
      _ground(AddImage(_area, Placement::Fill(), Sprite::Round(Side))),
      _fill(AddImage(_area, Placement::Fill(), Sprite::Round(Side))),
      _letter(AddReadOut(_area, Placement::Fill(), Style::Heading)),
      _icon(AddImage(_area, Placement::Fill(8), Sprite::Symbol("flag"))) {
    AddImage(_area, Placement::Fill(-1), Sprite::Line(Side, 2)); // against walls of any colour
    _fill.fill.from = platform::Fill::From::Bottom;
    _area.Object().SetActive(false);
}

void GoalMark::Show(const Goal& goal, const Color& owner, const Color& advancer, float strength) const {
    _area.alpha = strength;
    _edge.shades = Style::Faded(owner, 0.5f);
    _ground.shades = owner;
    _fill.shades = advancer;
    _fill.fill.amount = goal.progress;
    const bool isPoint = goal.kind == Goal::Kind::Point;
    _letter.Set(isPoint ? Words(Plain(goal.letter)) : Words());
    _icon.Object().SetActive(!isPoint);
    _icon.sprite = Sprite::Symbol(goal.kind == Goal::Kind::Flag ? "flag" : "bomb");
}

/// Fainter where one aims, so that it hides nobody.
static float ClearanceAt(platform::Vector2 place) {
    constexpr float Faintest = 0.3f;
    constexpr float Radius = 110;
    // At 55 units from the middle this is 0.5; within 33 units it stays at 0.3, and from 110 on it
    // is 1.
    return std::clamp(std::hypot(place.x, place.y) / Radius, Faintest, 1.0f);
}

void GoalMarksPresenter::LateUpdate(float deltaTime) {
    if (!view) {
        return;
    }
    constexpr float PulseSeconds = 2;
    constexpr float Faintest = 0.6f;
    // Wrapped at one full pulse, so the sum never grows large enough to lose precision, and the
    // cosine goes on without a jump.
    _time = std::fmod(_time + deltaTime, PulseSeconds);
    // Runs between 1 and 0: 1 at the start, 0.5 after half a second, 0 after one second. An urgent
    // badge thus swings between full strength and 0.6.
    const float pulse = (1 + std::cos(2 * std::numbers::pi_v<float> * _time / PulseSeconds)) / 2;
    const bool isOver = _fsm.CurrentState() == match::EGameplayState::GameOver;
    for (size_t i = 0; i < view->marks.size(); ++i) {
        const GoalMark& mark = view->marks[i];
        // After the end of the match there are no goals for the badges, which hides them all.
        // Goals beyond the last badge are passed over.
        const Goal* goal = !isOver && i < _goals.Goals().size() ? &_goals.Goals()[i] : nullptr;
        const auto place = goal ? PlaceOf(*goal) : std::nullopt;
        mark.SetActive(place.has_value());
        if (place) {
            const bool isUrgent = goal->taker != core::EPlayerTeam::None || goal->kind == Goal::Kind::Bomb;
            mark.Show(*goal, OwnerColorOf(*goal), ColorOf(goal->advancer),
                      (isUrgent ? std::lerp(Faintest, 1.0f, pulse) : 1) * ClearanceAt(*place));
            mark.MoveTo(*place);
        }
    }
}

std::optional<platform::Vector2> GoalMarksPresenter::PlaceOf(const Goal& goal) const {
    constexpr float Height = 2.6f;        // metres, over the heads of who stand there
    constexpr float RisePerMetre = 0.03f; // so that it covers nobody who is far away either
    const float distance = goal.place.distance(_camera.Get().Object().Position());
    // Rises with distance: at 50 metres the point is 2.6 + 0.03 * 50 = 4.1 metres above the goal.
    const core::Vector3 point = goal.place + core::Vector3(0, Height + RisePerMetre * distance, 0);
    const auto pixel = _camera.Get().ToPicture(point, _screen.Screen());
    const auto place = pixel ? std::optional(view->panel.ToLocal({pixel->x(), pixel->y()})) : std::nullopt;
    return goal.kind == Goal::Kind::Flag ? KeepInSight(place, point) : place;
}

platform::Vector2 GoalMarksPresenter::KeepInSight(std::optional<platform::Vector2> place,
                                                  const core::Vector3& point) const {
    constexpr float Reach = 0.4f; // of the panel's size: an ellipse that leaves the corners to other panels
    const platform::Vector2 edge = view->panel.Size() * Reach;
    if (!place) { // behind the eye
        // Without a picture position only the direction is left, taken from the camera's own axes.
        // It is put at twice the ellipse, so that the step below pulls it back onto the edge: on a
        // panel of 1000 by 500, a point behind and to the right goes to (800, 0) and ends at (400,
        // 0). The lower limit on length prevents a division by zero.
        const core::Vector3 way = _camera.Get().Object().ToLocal(point);
        const float length = std::max(std::hypot(way.x(), way.y()), 0.01f);
        place = {way.x() / length * 2 * edge.x, way.y() / length * 2 * edge.y};
    }
    const float share = std::hypot(place->x / edge.x, place->y / edge.y);
    // Up to a share of 1 the place lies within the ellipse and is kept. Beyond that it is drawn
    // towards the middle in a straight line, which preserves its direction.
    return *place * (1 / std::max(share, 1.0f));
}

// Only a point takes its colour from the owner; flags and bombs look the same whoever holds them.
Color GoalMarksPresenter::OwnerColorOf(const Goal& goal) const {
    return goal.kind == Goal::Kind::Point  ? ColorOf(goal.owner)
           : goal.kind == Goal::Kind::Flag ? Style::Lighter(Style::Accent, -0.15f)
                                           : Style::Bad;
}

Color GoalMarksPresenter::ColorOf(core::EPlayerTeam team) const {
    return _styles.GetOwnerColor(team, {0.5f, 0.5f, 0.5f});
}

} // namespace battle
