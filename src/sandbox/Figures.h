#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "platform/animation/Animator.h"
#include "platform/scene/SceneTree.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerListeners.h"
#include "sandbox/Places.h"
#include "sandbox/Viewpoint.h"

namespace sandbox {

class Bow;

/// Shows the players: as soldiers in the colour of their team who look where they look, in a bubble while nothing can
/// hurt them, and one's own arms.
class Figures final
    : public core::Implements<players::IPlayerAddedListener, players::IPlayerRemovedListener, core::IUpdatable> {
public:
    Figures(core::EntitiesContext& entities, const Places& places, platform::SceneTree& tree,
            const Viewpoint& viewpoint)
        : _entities(entities), _places(places), _tree(tree), _viewpoint(viewpoint) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;
    void Update(float deltaTime) override;

private:
    struct Figure {
        platform::Handle<platform::SceneObject> root;
        platform::Animator* animator;
        Bow* bow;
        platform::SceneObject* bubble;
        players::ECharacterState state = players::ECharacterState::None;
    };

    void ShowOwnArms(bool isShown, bool isSprinting);

    core::EntitiesContext& _entities;
    const Places& _places;
    platform::SceneTree& _tree;
    const Viewpoint& _viewpoint;
    core::Dictionary<core::EntityId, Figure> _figures;
    platform::Handle<platform::Animator> _ownArms;
};

} // namespace sandbox
