#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/scenes/SceneInfo.h"
#include "physics/queries/IPhysAPI.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/GlidingSettings.h"
#include "players/registry/LocalPlayer.h"
#include "players/registry/PlayerInfo.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

template <ECharacterState State>
class ACharacterState : public core::Implements<ICharacterState> {
public:
    ECharacterState Id() const final { return State; }
    void Enter(CharacterContext&) override {}
    void Exit(CharacterContext&) override {}
};

class GroundState final : public core::Extends<ACharacterState<ECharacterState::OnGround>> {
public:
    GroundState(ICharacterContextHelper& helper, const GlidingSettings& heights, IAnimatorController* animator)
        : _helper(helper), _heights(heights), _animator(animator) {}

    void Enter(CharacterContext& context) override;
    ECharacterState Update(CharacterContext& context, float deltaTime) override;

private:
    ICharacterContextHelper& _helper;
    const GlidingSettings& _heights;
    IAnimatorController* _animator;
};

class JetpackFlyingState final : public core::Extends<ACharacterState<ECharacterState::JetpackFlying>> {
public:
    JetpackFlyingState(ICharacterContextHelper& helper, IPlayerRigidbodyController& bodies, IPlayerBus& bus)
        : _helper(helper), _bodies(bodies), _bus(bus) {}

    void Enter(CharacterContext& context) override;
    void Exit(CharacterContext& context) override;
    ECharacterState Update(CharacterContext& context, float deltaTime) override;

private:
    void Switch(const CharacterContext& context, bool isOn);

    ICharacterContextHelper& _helper;
    IPlayerRigidbodyController& _bodies;
    IPlayerBus& _bus;
};

class FallingState final : public core::Extends<ACharacterState<ECharacterState::Falling>> {
public:
    FallingState(ICharacterContextHelper& helper, const GlidingSettings& settings, IAnimatorController* animator)
        : _helper(helper), _settings(settings), _animator(animator) {}

    void Enter(CharacterContext& context) override;
    ECharacterState Update(CharacterContext& context, float deltaTime) override;

private:
    ICharacterContextHelper& _helper;
    const GlidingSettings& _settings;
    IAnimatorController* _animator;
};

/// Gliding players aren't moved by the physics simulation. They steer with their view input.
class GlidingState final : public core::Extends<ACharacterState<ECharacterState::Gliding>> {
public:
    GlidingState(const ICharacterContextHelper& helper, IPlayerRigidbodyController& bodies, physics::IPhysAPI& physics,
                 const GlidingSettings& settings, IAnimatorController* animator)
        : _helper(helper), _bodies(bodies), _physics(physics), _settings(settings), _animator(animator) {}

    void Enter(CharacterContext& context) override;
    void Exit(CharacterContext& context) override;
    ECharacterState Update(CharacterContext& context, float deltaTime) override;

private:
    void Glide(CharacterContext& context, float deltaTime);
    bool IsFree(const core::Vector3& feet, const core::Vector3& movement) const;
    float FallingSpeed(float tilt) const;
    float GlidingSpeed(float tilt, float moveForwards) const;

    const ICharacterContextHelper& _helper;
    IPlayerRigidbodyController& _bodies;
    physics::IPhysAPI& _physics;
    const GlidingSettings& _settings;
    IAnimatorController* _animator;
};

class JumpingState final : public core::Extends<ACharacterState<ECharacterState::Jumping>> {
public:
    JumpingState(ICharacterContextHelper& helper, IPlayerRigidbodyController& bodies, const GlidingSettings& heights,
                 IAnimatorController* animator, IShakeCameraController* camera, const ILocalPlayerProvider* localPlayer)
        : _helper(helper),
          _bodies(bodies),
          _heights(heights),
          _animator(animator),
          _camera(camera),
          _localPlayer(localPlayer) {}

    void Enter(CharacterContext& context) override;
    ECharacterState Update(CharacterContext& context, float deltaTime) override;

private:
    ICharacterContextHelper& _helper;
    IPlayerRigidbodyController& _bodies;
    const GlidingSettings& _heights;
    IAnimatorController* _animator;
    IShakeCameraController* _camera;
    const ILocalPlayerProvider* _localPlayer;
};

class SprintState final : public core::Extends<ACharacterState<ECharacterState::Sprint>> {
public:
    SprintState(ICharacterContextHelper& helper, const CharacterInputSettings& settings, const GlidingSettings& heights,
                IAnimatorController* animator)
        : _helper(helper), _settings(settings), _heights(heights), _animator(animator) {}

    void Enter(CharacterContext& context) override;
    ECharacterState Update(CharacterContext& context, float deltaTime) override;

private:
    ICharacterContextHelper& _helper;
    const CharacterInputSettings& _settings;
    const GlidingSettings& _heights;
    IAnimatorController* _animator;
};

/// Players can't swim: anyone who falls into water or below the map is moved ashore at once.
class WaterState final : public core::Extends<ACharacterState<ECharacterState::Water>> {
public:
    WaterState(IPlayerRigidbodyController& bodies, physics::IPhysAPI& physics, const MatchInfo& match,
               const game::ISceneInfoDatabase& sceneInfos)
        : _bodies(bodies), _physics(physics), _match(match), _sceneInfos(sceneInfos) {}

    void Enter(CharacterContext& context) override;
    ECharacterState Update(CharacterContext&, float) override { return ECharacterState::Falling; }

private:
    core::Vector3 FindSafePosition(const core::Vector3& position) const;
    /// Returns a position up to 2 metres above the ground under `above`. Returns nullopt if there is no ground or no
    /// room for a body.
    std::optional<core::Vector3> FindStandingPosition(const core::Vector3& above) const;
    core::Vector3 FindShore(const core::Vector3& position, const core::Vector3& inland, float shoreHeight) const;

    IPlayerRigidbodyController& _bodies;
    physics::IPhysAPI& _physics;
    const MatchInfo& _match;
    const game::ISceneInfoDatabase& _sceneInfos;
};

} // namespace players
