#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/map/BombView.h"
#include "battle/map/GoalBoard.h"
#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/MatchStatus.h"
#include "platform/drawing/Views.h"
#include "platform/host/Host.h"

namespace battle {

/// Shows what teams fight for: points and the flag by a banner in the colour of who has it, and by a floor that says
/// how far it is taken, and bombs.
class GoalViews final : public core::Implements<core::IUpdatable, core::IDisposable> {
public:
    GoalViews(platform::Host& host, core::EntitiesContext& entities, const GoalBoard& board,
              const ITeamColorStyleProvider& styles, const match::MatchStatus& matchStatus,
              const IMainCameraProvider& camera)
        : _entities(entities),
          _board(board),
          _styles(styles),
          _matchStatus(matchStatus),
          _camera(camera),
          _parent(host.Tree().Add("Goals")) {}

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    struct Mark {
        platform::MeshView* pole = nullptr;
        platform::MeshView* banner = nullptr;
        platform::MeshView* floor = nullptr;
        platform::MeshView* progress = nullptr; // the part of the floor that is taken
    };
    void ShowPlace(const Goal& goal);
    void RaiseBanner(const Goal& goal, Mark& mark);
    void ShowBomb(core::EntityId id, bool isThere);

    core::EntitiesContext& _entities;
    const GoalBoard& _board;
    const ITeamColorStyleProvider& _styles;
    const match::MatchStatus& _matchStatus;
    const IMainCameraProvider& _camera;
    platform::Handle<platform::SceneObject> _parent;
    core::Dictionary<core::EntityId, Mark> _marks; // the null entity's is the flag's
    core::Dictionary<core::EntityId, BombView*> _bombs;
};

} // namespace battle
