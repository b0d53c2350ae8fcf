#pragma once

#include "battle/players/BodyView.h"
#include "battle/players/ragdolls/LastHits.h"
#include "match/states/GameOver.h"
#include "physics/PhysEngine.h"
#include "platform/scene/SceneTree.h"
#include "players/AnimatorViews.h"
#include "players/signals/PlayerListeners.h"

namespace battle {

struct AnimationSettings {
    static constexpr const char* ConfigName = "AnimationSettings";

    bool RagdollEnabled = true; // if false, deaths are animated instead
};
BOOST_DESCRIBE_STRUCT(AnimationSettings, (), (RagdollEnabled))

/// The ground that the ragdolls of a match fall on.
class RagdollGround final : public core::Implements<core::IDisposable> {
public:
    RagdollGround(platform::SceneTree& tree, physics::PhysEngine& physics) : _tree(tree), _physics(physics) {}

    /// Returns the physics world of the ragdolls. It is built from the map on first use.
    platform::RagdollWorld& World();
    void Dispose() override;

private:
    platform::SceneTree& _tree;
    physics::PhysEngine& _physics;
    platform::Handle<platform::RagdollWorld> _world;
};

/// Turns dead players into ragdolls until they respawn, or animates their deaths if ragdolls are disabled. The last
/// hits on a player push the ragdoll. Once the match is over, ragdolls stay.
class DeadPlayerRagdollController final
    : public core::Implements<players::IPlayerDeadListener, players::IPlayerDisableListener> {
public:
    DeadPlayerRagdollController(core::EntitiesContext& entities, players::IAnimatorController& animator,
                                const AnimationSettings& settings, const LastHitContactProvider& lastHits,
                                const match::IGameOverController& gameOver)
        : _entities(entities), _animator(animator), _settings(settings), _lastHits(lastHits), _gameOver(gameOver) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    players::IAnimatorController& _animator;
    const AnimationSettings& _settings;
    const LastHitContactProvider& _lastHits;
    const match::IGameOverController& _gameOver;
};

} // namespace battle
