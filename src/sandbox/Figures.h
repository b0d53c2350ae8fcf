#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "platform/scene/SceneTree.h"
#include "players/signals/PlayerListeners.h"
#include "sandbox/Places.h"
#include "sandbox/Viewpoint.h"

namespace sandbox {

/// Shows the players: in the colour of their team, looking where they look, lying when they are dead, and in a bubble
/// while nothing can hurt them.
class Figures final : public core::Implements<players::IPlayerAddedListener, players::IPlayerRemovedListener,
                                              core::IUpdatable, core::IDisposable> {
public:
    Figures(core::EntitiesContext& entities, const Places& places, platform::SceneTree& tree,
            const Viewpoint& viewpoint)
        : _entities(entities), _places(places), _tree(tree), _viewpoint(viewpoint) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override;

private:
    struct Figure {
        platform::Handle<platform::SceneObject> root;
        platform::SceneObject* stance; // falls over
        platform::SceneObject* head;
        platform::SceneObject* arms;
        platform::SceneObject* bubble;
        float fall = 0; // from standing, 0, to lying, 1
    };

    core::EntitiesContext& _entities;
    const Places& _places;
    platform::SceneTree& _tree;
    const Viewpoint& _viewpoint;
    core::Dictionary<core::EntityId, Figure> _figures;
};

} // namespace sandbox
