#pragma once

#include "battle/players/BodyTemplates.h"
#include "battle/players/TeamStyles.h"
#include "battle/players/ragdolls/DeadPlayerRagdollController.h"
#include "battle/sounds/GamePlaySounds.h"
#include "battle/weapons/WeaponViews.h"
#include "core/engine/IPool.h"
#include "match/states/GameOver.h"
#include "physics/binding/PhysViewSync.h"
#include "physics/queries/IPhysAPI.h"
#include "players/registry/PlayerServices.h"

namespace battle {

class IBodyViewsBuilder {
public:
    virtual ~IBodyViewsBuilder() = default;
    /// Fills the player's BodyView with a body that wears the player's skin, at the player's position.
    virtual void Build(core::EntityId playerId) = 0;
    virtual void Destroy(core::EntityId playerId) = 0;
};

class BodyViewsBuilder final : public core::Implements<IBodyViewsBuilder, ILocalPlayerAddedListener> {
public:
    BodyViewsBuilder(core::EntitiesContext& entities, const BodyTemplates& templates, core::IPool& pool,
                     physics::PhysViewSync& sync, const physics::IPhysAPI& physics, RagdollGround& ragdolls,
                     const ITeamColorStyleProvider& styles, IWeaponViewSpawner& weapons, IWeaponHandsViewSpawner& hands,
                     IGamePlaySoundController& sounds)
        : _entities(entities),
          _templates(templates),
          _pool(pool),
          _sync(sync),
          _physics(physics),
          _ragdolls(ragdolls),
          _styles(styles),
          _weapons(weapons),
          _hands(hands),
          _sounds(sounds) {}

    void Build(core::EntityId playerId) override;
    void Destroy(core::EntityId playerId) override;
    /// Updates the team colours, because friends and enemies are only known once the local player has joined.
    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override;

private:
    /// Adds the components that depend on this match, unless the body still has them from an earlier use in it.
    void AddMatchComponents(platform::SceneObject& figure);
    void ShowTeam(core::EntityId playerId, const BodyView& view) const;

    core::EntitiesContext& _entities;
    const BodyTemplates& _templates;
    core::IPool& _pool;
    physics::PhysViewSync& _sync;
    const physics::IPhysAPI& _physics;
    RagdollGround& _ragdolls;
    const ITeamColorStyleProvider& _styles;
    IWeaponViewSpawner& _weapons;
    IWeaponHandsViewSpawner& _hands;
    IGamePlaySoundController& _sounds;
};

/// Gives every player a body.
class PlayerBodyViewFiller final : public core::Implements<players::IPlayerFiller> {
public:
    PlayerBodyViewFiller(IBodyViewDatabase& views, IBodyViewsBuilder& builder, IWeaponHandsViewSpawner& hands)
        : _views(views), _builder(builder), _hands(hands) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    IBodyViewDatabase& _views;
    IBodyViewsBuilder& _builder;
    IWeaponHandsViewSpawner& _hands;
};

/// Replaces the body of a player who changes skin.
class PlayerBodyViewSkinChangedListener final : public core::Implements<players::ISkinChangedListener> {
public:
    PlayerBodyViewSkinChangedListener(const IBodyViewDatabase& views, IBodyViewsBuilder& builder,
                                      IWeaponHandsViewSpawner& hands)
        : _views(views), _builder(builder), _hands(hands) {}

    void OnSkinChanged(const players::SkinChangedSignal& signal) override;

private:
    const IBodyViewDatabase& _views;
    IBodyViewsBuilder& _builder;
    IWeaponHandsViewSpawner& _hands;
};

/// Shows the bodies of active players, and keeps them visible once the match is over. Also smooths their movement on
/// stairs, because the simulation lifts players one step at a time.
class BodyViewActivator final
    : public core::Implements<players::IPlayerEnableListener, players::IPlayerDisableListener, core::IUpdatable> {
public:
    BodyViewActivator(core::EntitiesContext& entities, physics::IPhysViewSync& sync,
                      const match::IGameOverController& gameOver)
        : _entities(entities), _sync(sync), _gameOver(gameOver) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override;
    void Update(float deltaTime) override;

private:
    struct Climb {
        core::Vector3 position;
        float lag = 0; // metres that the visible body still has to rise; negative after a step down
    };

    void SetActive(core::EntityId playerId, bool isActive);

    core::EntitiesContext& _entities;
    physics::IPhysViewSync& _sync;
    const match::IGameOverController& _gameOver;
    core::Dictionary<core::EntityId, Climb> _climbs;
};

} // namespace battle
