/*
 * Keeps one scene object per player for cameras to attach to: it is made when the player is added,
 * moved on each update and destroyed on removal or disposal. The class has no list of its own; the
 * body views are the only record of what it made.
 */
#pragma once

#include "battle/players/BodyView.h"
#include "core/mediation/Updatables.h"
#include "platform/scene/SceneTree.h"
#include "players/bodies/Body.h"
#include "players/registry/PlayerServices.h"
#include "sandbox/Places.h"

namespace sandbox {

/// Gives cameras a place on every player, until players have bodies.
class Bodies final : public core::Implements<players::IPlayerFiller, core::IUpdatable, core::IDisposable> {
public:
    Bodies(core::EntitiesContext& entities, battle::IBodyViewDatabase& views, const Places& places,
           platform::SceneTree& tree, const players::BodySettings& settings)
        : _entities(entities), _views(views), _places(places), _tree(tree), _settings(settings) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override;

private:
    // Views are looked up and walked through here, but added and removed through _views.
    core::EntitiesContext& _entities;
    battle::IBodyViewDatabase& _views;
    const Places& _places;
    platform::SceneTree& _tree;
    const players::BodySettings& _settings;
};

} // namespace sandbox
