#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/map/BombView.h"
#include "battle/map/GoalBoard.h"
#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/MatchStatus.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/drawing/Views.h"
#include "platform/host/Host.h"

namespace battle {

/// Shows the objectives on the map. The banner of a capture point has the owner's colour, and the flag has the colour
/// of the team that is capturing it. The floor around each of them shows the capture progress. Also shows planted
/// bombs.
class GoalViews final : public core::Implements<core::IUpdatable, core::IDisposable> {
public:
    GoalViews(platform::Host& host, core::EntitiesContext& entities, const GoalBoard& board,
              const ITeamColorStyleProvider& styles, const match::MatchStatus& matchStatus,
              const IMainCameraProvider& camera, const physics::IPhysAPI& physics)
        : _entities(entities),
          _board(board),
          _styles(styles),
          _matchStatus(matchStatus),
          _camera(camera),
          _physics(physics),
          _parent(host.Tree().Add("Goals")) {}

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    struct Mark {
        platform::MeshView* pole = nullptr;
        platform::MeshView* banner = nullptr;
        platform::MeshView* floor = nullptr;
        platform::MeshView* progress = nullptr; // the captured part of the floor
    };
    void ShowCaptureArea(const Goal& goal);
    /// Returns the height of a pole that doesn't reach through the ceiling.
    float PoleHeightAt(const core::Vector3& foot) const;
    void RaiseBanner(const Goal& goal, Mark& mark);
    void ShowBomb(core::EntityId id, bool isThere);

    core::EntitiesContext& _entities;
    const GoalBoard& _board;
    const ITeamColorStyleProvider& _styles;
    const match::MatchStatus& _matchStatus;
    const IMainCameraProvider& _camera;
    const physics::IPhysAPI& _physics;
    platform::Handle<platform::SceneObject> _parent;
    core::Dictionary<core::EntityId, Mark> _marks; // the flag's mark is stored under the null id
    core::Dictionary<core::EntityId, BombView*> _bombs;
};

} // namespace battle
