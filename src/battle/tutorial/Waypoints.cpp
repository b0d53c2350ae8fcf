#include "battle/tutorial/Waypoints.h"

#include "battle/tutorial/Gates.h"
#include "match/modes/Dominance.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"

#include <algorithm>
#include <cmath>

namespace battle {

namespace {

constexpr bool HasPlaceOfItsOwn(ETutorialStep step) {
    using enum ETutorialStep;
    return step == KillEnemyWithKatana || step == TakeSecondWeapon || step == ChangeWeaponStep ||
           step == KeepGoingStep || step == FinishStep;
}

/// Whether the step has a place to go to. Looking around, walking and changing weapons can be done anywhere.
constexpr bool IsSomewhere(ETutorialStep step) {
    using enum ETutorialStep;
    return step != SwipeRightLeftStep && step != MoveStep && step != ChangeWeaponStep;
}

} // namespace

float AsideOf(const platform::Projection& projection, const core::Vector3& place) {
    constexpr float Nearest = 0.01f;
    const btVector3 seen = quatRotate(projection.camera.rotation.inverse(), place - projection.camera.position);
    const float aside = seen.x() / (std::max(std::abs(seen.z()), Nearest) * projection.x);
    return seen.z() > 0 ? aside : std::copysign(std::max(std::abs(aside), 1.0f), aside);
}

Image& TutorialArrowPanelView::AddArrow(platform::Vector2 edge, std::string_view icon) {
    constexpr float Side = 72;
    constexpr float Margin = 60;
    Image& background = AddImage(panel, Placement::At(edge, {Side, Side}, {edge.x > 0 ? -Margin : Margin, 0}),
                                 Sprite::Round(Side / 2), Style::Faded(Style::Backdrop, 0.6f));
    AddImage(background, Placement::Fill(12), Sprite::Symbol(icon), Style::Accent);
    background.Object().SetActive(false);
    return background;
}

void TutorialArrowPanelView::SetArrowPosition(std::optional<float> aside) {
    leftArrow.Object().SetActive(aside && *aside <= -1);
    rightArrow.Object().SetActive(aside && *aside >= 1);
}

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
    _arrowIsActive = signal.NewStep && IsSomewhere(*signal.NewStep);
    _current += signal.NewStep && HasPlaceOfItsOwn(*signal.NewStep) ? 1 : 0;
}

void TutorialWaypointSystem::SpawnWaypoints() {
    for (const game::WaypointSpawnData& point : _map.GetContextConfigData()->TutorialPointData.Waypoints) {
        _waypoints.push_back(point.SpawnPointInfo.Position());
        const auto body = point.isTrigger ? CreateAt(point.SpawnPointInfo, "Waypoint", _creator, _ids) : nullptr;
        if (body) {
            match::WatchArea(*body, _triggers, physics::CallbackType::Enter,
                             [this, place = body.get()](core::EntityId) {
                                 place->SetActive(false);
                                 ++_current;
                             });
        }
    }
}

std::optional<core::Vector3> TutorialWaypointSystem::GetCurrentWaypoint() const {
    return _current < _waypoints.size() ? std::optional(_waypoints[_current]) : std::nullopt;
}

core::Vector3 TutorialWaypointSystem::FindEnemyAt(const core::Vector3& place) const {
    constexpr float Pushed = 4; // metres
    for (const auto& [id, character] : _entities.All<players::Character>()) {
        const auto* enemy = _entities.TryGet<physics::PhysTransform>(id);
        if (enemy && !_localPlayer.IsLocal(id) && IsAlive(character) && enemy->Position().distance(place) < Pushed) {
            return enemy->Position();
        }
    }
    return place;
}

void TutorialWaypointSystem::Update(float) {
    if (!_arrows.view) {
        return;
    }
    const std::optional<core::Vector3> place = _arrowIsActive ? GetCurrentWaypoint() : std::nullopt;
    const platform::Projection projection(_camera.Get().View(), _host.Interface().Screen());
    _arrows.view->SetArrowPosition(place ? std::optional(AsideOf(projection, FindEnemyAt(*place))) : std::nullopt);
}

} // namespace battle
