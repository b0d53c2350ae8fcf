#pragma once

#include "battle/map/GoalBoard.h"
#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "platform/drawing/Views.h"
#include "platform/host/Host.h"

namespace battle {

/// Marks what teams fight for: points and the flag by a banner in the colour of who has it, bombs by a light.
class GoalViews final : public core::Implements<core::IUpdatable, core::IDisposable> {
public:
    GoalViews(platform::Host& host, core::EntitiesContext& entities, const GoalBoard& board,
              const ITeamColorStyleProvider& styles)
        : _entities(entities), _board(board), _styles(styles), _parent(host.Tree().Add("Goals")) {}

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    void RaiseBanner(const Goal& goal);
    void ShowBomb(core::EntityId id, bool isThere);

    core::EntitiesContext& _entities;
    const GoalBoard& _board;
    const ITeamColorStyleProvider& _styles;
    platform::Handle<platform::SceneObject> _parent;
    core::Dictionary<core::EntityId, platform::MeshView*> _marks; // the null entity's is the flag's
};

} // namespace battle
