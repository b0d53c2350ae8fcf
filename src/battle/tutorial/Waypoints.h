#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/Widgets.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/Visibility.h"
#include "battle/tutorial/Steps.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "game/scenes/GameSceneConfigData.h"
#include "physics/IPhysCreator.h"
#include "platform/host/Host.h"

namespace battle {

/// Returns how far a place is to the right of the centre of the view, in half screen widths. It is out of view to the
/// right if the result is 1 or more, and to the left if it is -1 or less. Places behind the camera are always out of
/// view.
float ScreenOffsetOf(const platform::Projection& projection, const core::Vector3& position);

/// Two arrows, at the left and right edges of the screen.
class TutorialArrowPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Image& leftArrow = AddArrow({0, 0.5f}, "left");
    Image& rightArrow = AddArrow({1, 0.5f}, "right");

    /// Shows the left or right arrow if a place is out of view on that side. `offset` is the result of ScreenOffsetOf
    /// for that place, or nullopt to hide both arrows.
    void SetArrowPosition(std::optional<float> offset);
    void OnUpdate(float deltaSeconds) override;

private:
    Image& AddArrow(platform::Vector2 edge, std::string_view icon);

    float _seconds = 0;
};

class TutorialArrowPanelPresenter final
    : public core::Extends<AHudPanelPresenter<TutorialArrowPanelView, EPanelType::TutorialArrows>> {
public:
    using Extends::Extends;
};

/// Tracks where the player should go next, and shows an arrow in that direction while the place is out of view. Most
/// waypoints belong to a step. Triggers are extra waypoints between two steps, which are completed when a player
/// reaches them.
class TutorialWaypointSystem final
    : public core::Implements<ITutorialStepChangeListener, core::IUpdatable, core::IDisposable> {
public:
    TutorialWaypointSystem(physics::IPhysCreator& creator, core::IIdGenerator& ids,
                           const game::IGameSceneConfigDataContext& map, const IMainCameraProvider& camera,
                           platform::Host& host, TutorialArrowPanelPresenter& arrows, core::EntitiesContext& entities,
                           const ILocalPlayerProvider& localPlayer, const ILocalPlayerCameraVisibilityProvider& vision)
        : _creator(creator),
          _ids(ids),
          _map(map),
          _camera(camera),
          _host(host),
          _arrows(arrows),
          _entities(entities),
          _localPlayer(localPlayer),
          _vision(vision) {}

    void OnStepChanged(const TutorialStepChangeSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override { _triggers.End(); }

    /// Returns the current waypoint, or nullopt after the last one.
    std::optional<core::Vector3> GetCurrentWaypoint() const;

private:
    void SpawnWaypoints();
    /// Returns the position of the enemy near this place, who may have been pushed aside, or the place itself if there
    /// is none.
    core::Vector3 FindEnemyAt(const core::Vector3& position) const;
    bool SeesEnemy() const;

    physics::IPhysCreator& _creator;
    core::IIdGenerator& _ids;
    const game::IGameSceneConfigDataContext& _map;
    const IMainCameraProvider& _camera;
    platform::Host& _host;
    TutorialArrowPanelPresenter& _arrows;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const ILocalPlayerCameraVisibilityProvider& _vision;
    std::vector<core::Vector3> _waypoints;
    size_t _current = 0;
    bool _arrowIsActive = false;
    core::Lifetime _triggers;
};

} // namespace battle
