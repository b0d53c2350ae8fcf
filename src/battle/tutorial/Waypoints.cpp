/*
 * Leads the player along the waypoints of the map with an arrow at the edge of the screen. The
 * waypoints are copied in map order when the tutorial starts, and _current is an index into that
 * list. It moves on when certain steps begin or when a trigger is entered, so the order on the map
 * must match the order in which these happen. In each frame, Update takes the current place, or a
 * living enemy close to it, converts it to a screen offset and passes that to the view.
 */
#include "battle/tutorial/Waypoints.h"

#include "battle/tutorial/Gates.h"
#include "match/modes/Dominance.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"

#include <algorithm>
#include <cmath>

namespace battle {

namespace {

// Whether the index moves on when this step begins. Other steps keep the current waypoint, and the
// first needs no move because the index starts at 0. ChangeWeaponStep moves it on without showing
// an arrow, so the new place is ready for the step after it.
constexpr bool HasOwnWaypoint(ETutorialStep step) {
    using enum ETutorialStep;
    return step == KillEnemyWithKatana || step == TakeSecondWeapon || step == ChangeWeaponStep ||
           step == KeepGoingStep || step == FinishStep;
}

/// Whether the step has a place to go to. Looking around, walking and changing weapons can be done anywhere.
constexpr bool HasWaypoint(ETutorialStep step) {
    using enum ETutorialStep;
    return step != SwipeRightLeftStep && step != MoveStep && step != ChangeWeaponStep;
}

} // namespace

float ScreenOffsetOf(const platform::Projection& projection, const core::Vector3& position) {
    // Keeps the division below valid for places level with the camera, whose depth is 0.
    constexpr float MinDepth = 0.01f;
    const btVector3 seen = quatRotate(projection.camera.rotation.inverse(), position - projection.camera.position);
    const float offset = seen.x() / (std::max(std::abs(seen.z()), MinDepth) * projection.x);
    // Behind the camera, the offset is raised to at least 1 while its sign is kept. With x = 0.2,
    // z = -2 and a projection.x of 1, the offset of 0.1 becomes 1, so the right arrow is shown
    // instead of none.
    return seen.z() > 0 ? offset : std::copysign(std::max(std::abs(offset), 1.0f), offset);
}

Image& TutorialArrowPanelView::AddArrow(platform::Vector2 edge, std::string_view icon) {
    constexpr float Side = 72;
    constexpr float Margin = 60;
    // The margin points inwards at both edges: 60 to the right of the left edge, 60 to the left of
    // the right one.
    Image& background = AddImage(panel, Placement::At(edge, {Side, Side}, {edge.x > 0 ? -Margin : Margin, 0}),
                                 Sprite::Round(Side / 2), Style::Faded(Style::Backdrop, 0.6f));
    AddImage(background, Placement::Fill(12), Sprite::Symbol(icon), Style::Accent);
    background.Object().SetActive(false);
    return background;
}

void TutorialArrowPanelView::SetArrowPosition(std::optional<float> offset) {
    leftArrow.Object().SetActive(offset && *offset <= -1);
    rightArrow.Object().SetActive(offset && *offset >= 1);
}

// Makes the arrows pulse between 0.88 and 1.12 of their size, about once every 1.26 seconds.
void TutorialArrowPanelView::OnUpdate(float deltaSeconds) {
    constexpr float Pace = 5; // radians per second
    constexpr float Reach = 0.12f;
    _seconds += deltaSeconds;
    const float size = 1 + Reach * std::sin(Pace * _seconds);
    for (Image* arrow : {&leftArrow, &rightArrow}) {
        arrow->Object().SetLocalScale({size, size, 1});
    }
}

void TutorialWaypointSystem::OnStepChanged(const TutorialStepChangeSignal& signal) {
    if (signal.TutorialStarted()) {
        SpawnWaypoints();
    }
    // After the last step NewStep is empty, which turns the arrow off and leaves the index alone.
    _arrowIsActive = signal.NewStep && HasWaypoint(*signal.NewStep);
    _current += signal.NewStep && HasOwnWaypoint(*signal.NewStep) ? 1 : 0;
}

void TutorialWaypointSystem::SpawnWaypoints() {
    for (const game::WaypointSpawnData& point : _map.GetContextConfigData()->TutorialPointData.Waypoints) {
        // Triggers are stored in the list as well, so each of them takes up an index of its own.
        _waypoints.push_back(point.SpawnPointInfo.Position());
        const auto body = point.isTrigger ? CreateAt(point.SpawnPointInfo, "Waypoint", _creator, _ids) : nullptr;
        if (body) {
            match::WatchArea(*body, _triggers, physics::CallbackType::Enter,
                             [this, trigger = body.get()](core::EntityId) {
                                 // Switched off on the first contact, so that coming back doesn't
                                 // skip a waypoint. The index goes up by one instead of jumping to
                                 // this trigger's place, so triggers have to be reached in order.
                                 trigger->SetActive(false);
                                 ++_current;
                             });
        }
    }
}

std::optional<core::Vector3> TutorialWaypointSystem::GetCurrentWaypoint() const {
    return _current < _waypoints.size() ? std::optional(_waypoints[_current]) : std::nullopt;
}

core::Vector3 TutorialWaypointSystem::FindEnemyAt(const core::Vector3& position) const {
    constexpr float MaxDistance = 4; // metres
    // Takes the first match, not the nearest, so enemies should stand well apart. Once the enemy
    // is dead, the arrow points to the place itself again.
    for (const auto& [id, character] : _entities.All<players::Character>()) {
        const auto* enemy = _entities.TryGet<physics::PhysTransform>(id);
        if (enemy && !_localPlayer.IsLocal(id) && IsAlive(character) &&
            enemy->Position().distance(position) < MaxDistance) {
            return enemy->Position();
        }
    }
    return position;
}

bool TutorialWaypointSystem::SeesEnemy() const {
    for (const auto& [id, character] : _entities.All<players::Character>()) {
        if (!_localPlayer.IsLocal(id) && IsAlive(character) && _vision.IsVisible(id)) {
            return true;
        }
    }
    return false;
}

void TutorialWaypointSystem::Update(float) {
    // Without a view there is nothing to show. The index still moves on through steps and
    // triggers, so the arrow is right as soon as the view exists.
    if (!_arrows.view) {
        return;
    }
    // Players who have found the enemy must not turn away to a waypoint on the way there.
    const bool needsArrow = _arrowIsActive && !SeesEnemy();
    const std::optional<core::Vector3> position = needsArrow ? GetCurrentWaypoint() : std::nullopt;
    const platform::Projection projection(_camera.Get().View(), _host.Interface().Screen());
    _arrows.view->SetArrowPosition(position ? std::optional(ScreenOffsetOf(projection, FindEnemyAt(*position)))
                                            : std::nullopt);
}

} // namespace battle
