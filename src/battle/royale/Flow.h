#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/flow/ClientStates.h"
#include "battle/input/Controls.h"
#include "battle/royale/Airplane.h"
#include "battle/royale/RoundWarnings.h"
#include "core/fsm/Fsm.h"
#include "match/DebugCommands.h"
#include "match/modes/BattleRoyale.h"
#include "players/registry/LocalPlayer.h"

// The client's states for a round that begins with a flight: the airplane approaches, crosses the map, and drops the
// players. The match logic decides when each of these happens. The states only run while the match is in its
// GameProcess state, and no other code depends on them.

namespace battle::royale {

enum class EGameplayState { None, Loading, Airport, Airplane, Airdrop, Gameplay, GameOver };
BOOST_DESCRIBE_ENUM(EGameplayState, None, Loading, Airport, Airplane, Airdrop, Gameplay, GameOver)

struct GameplayContext {
    EGameplayState PreviousState = EGameplayState::None;
    EGameplayState CurrentState = EGameplayState::None;
    bool NeedToReset = false;

    bool IsActive() const { return true; }
};

using IGameplayState = core::IFsmState<EGameplayState, GameplayContext>;

template <EGameplayState State>
class BaseGameplayState : public core::Implements<IGameplayState> {
public:
    EGameplayState Id() const final { return State; }
    void Enter(GameplayContext&) override {}
    void Exit(GameplayContext&) override {}
    EGameplayState Update(GameplayContext&, float) override { return State; }
};

class LoadingState final : public core::Extends<BaseGameplayState<EGameplayState::Loading>> {
public:
    LoadingState(IFullscreenFade& fade, IPanelsFsm& panels) : _fade(fade), _panels(panels) {}

    void Enter(GameplayContext& context) override;
    EGameplayState Update(GameplayContext&, float) override { return _isFadedIn ? EGameplayState::Airport : Id(); }

private:
    IFullscreenFade& _fade;
    IPanelsFsm& _panels;
    bool _isFadedIn = false;
};

/// Shows the approaching airplane until it arrives.
class AirportState final : public core::Extends<BaseGameplayState<EGameplayState::Airport>> {
public:
    AirportState(const match::Flight& flight, IPanelsFsm& panels, IFullscreenFade& fade,
                 ICameraSwitchController& cameras, TimerAnimationController& warnings, WalkingCameraController& camera,
                 const Airplane& airplane)
        : _flight(flight),
          _panels(panels),
          _fade(fade),
          _cameras(cameras),
          _warnings(warnings),
          _camera(camera),
          _airplane(airplane) {}

    void Enter(GameplayContext& context) override;
    EGameplayState Update(GameplayContext& context, float deltaTime) override;
    void Exit(GameplayContext&) override { BeginWarnings(_warnings); }

private:
    const match::Flight& _flight;
    IPanelsFsm& _panels;
    IFullscreenFade& _fade;
    ICameraSwitchController& _cameras;
    TimerAnimationController& _warnings;
    WalkingCameraController& _camera;
    const Airplane& _airplane;
    bool _isFadingOut = false;
};

/// The flight, until the players begin to jump. When the player jumps, or the airplane leaves the drop zone, sends the
/// player's view direction to the match.
class AirplaneState final : public core::Extends<BaseGameplayState<EGameplayState::Airplane>> {
public:
    AirplaneState(match::IDebugCommandHandler& commands, const match::Flight& flight, const match::Airdrop& airdrop,
                  const game::IGameplayTypeProvider& gameplay, Airplane& airplane, AirplaneCameraController& camera,
                  ICameraSwitchController& cameras, IFullscreenFade& fade, UiControls& controls, IPanelsFsm& panels)
        : _commands(commands),
          _flight(flight),
          _airdrop(airdrop),
          _gameplay(gameplay),
          _airplane(airplane),
          _camera(camera),
          _cameras(cameras),
          _fade(fade),
          _controls(controls),
          _panels(panels) {}

    void Enter(GameplayContext& context) override;
    EGameplayState Update(GameplayContext&, float) override {
        return _airdrop.HasBegun() ? EGameplayState::Airdrop : Id();
    }
    void Exit(GameplayContext&) override {
        _subscriptions.End();
        _airplane.HidePassengers();
    }

private:
    void JumpOut() { _commands.Do(match::JumpOutCommand{_airplane.LookYaw()}); }

    match::IDebugCommandHandler& _commands;
    const match::Flight& _flight;
    const match::Airdrop& _airdrop;
    const game::IGameplayTypeProvider& _gameplay;
    Airplane& _airplane;
    AirplaneCameraController& _camera;
    ICameraSwitchController& _cameras;
    IFullscreenFade& _fade;
    UiControls& _controls;
    IPanelsFsm& _panels;
    core::Lifetime _subscriptions;
};

/// Everyone leaves the airplane, and the local player glides down.
class AirdropState final : public core::Extends<BaseGameplayState<EGameplayState::Airdrop>> {
public:
    AirdropState(IRespawnPanelController& deaths, const players::ICharacterContextDatabase& contexts,
                 const players::ILocalPlayerProvider& localPlayer, const match::Airdrop& airdrop)
        : _deaths(deaths), _contexts(contexts), _localPlayer(localPlayer), _airdrop(airdrop) {}

    void Enter(GameplayContext&) override { _deaths.Activate(EPanelsFsmState::Airdrop); }
    EGameplayState Update(GameplayContext& context, float deltaTime) override;

private:
    IRespawnPanelController& _deaths;
    const players::ICharacterContextDatabase& _contexts;
    const players::ILocalPlayerProvider& _localPlayer;
    const match::Airdrop& _airdrop;
};

class GameplayState final : public core::Extends<BaseGameplayState<EGameplayState::Gameplay>> {
public:
    explicit GameplayState(IPanelsFsm& panels) : _panels(panels) {}

    void Enter(GameplayContext&) override { _panels.Switch(EPanelsFsmState::Gameplay); }

private:
    IPanelsFsm& _panels;
};

/// Shows the panels for the end of the match, unless the screen still shows who killed the local player.
class GameOverState final : public core::Extends<BaseGameplayState<EGameplayState::GameOver>> {
public:
    GameOverState(IPanelsFsm& panels, const IRespawnCameraController& deaths) : _panels(panels), _deaths(deaths) {}

    void Enter(GameplayContext&) override {
        if (_deaths.DeathSecondsLeft() == 0) {
            _panels.Switch(EPanelsFsmState::GameOver);
        }
    }

private:
    IPanelsFsm& _panels;
    const IRespawnCameraController& _deaths;
};

class GameplayFsm final : public core::Extends<core::AFsm<EGameplayState, IGameplayState, GameplayContext>> {
public:
    explicit GameplayFsm(const core::List<IGameplayState>& states) : Extends(states) {}

    using AFsm::Initialize;
    using AFsm::Switch;
    using AFsm::Update;

    EGameplayState CurrentState() const { return _context.CurrentState; }
    void Initialize() { AFsm::Initialize(_context, EGameplayState::Loading); }
    void Update(float deltaTime) { AFsm::Update(_context, deltaTime); }
    void Switch(EGameplayState state) { AFsm::Switch(_context, state); }

private:
    GameplayContext _context;
};

/// Doesn't fade the screen in when the match starts, because the states above do that themselves.
class RoundStartState final : public core::Extends<ClientGameStartState> {
public:
    using Extends::Extends;

protected:
    void Lighten() override {}
};

/// Runs the states above while the match is being played.
class RoundState final : public core::Implements<match::IClientGameProcessState> {
public:
    RoundState(GameplayFsm& states, const match::IGameOverController& gameOver,
               reports::IFpsQualitySessionListener& frames)
        : _states(states), _gameOver(gameOver), _frames(frames) {}

    void Enter(match::GameplayContext& context) override;
    bool Update(match::GameplayContext& context, float deltaTime) override;

private:
    GameplayFsm& _states;
    const match::IGameOverController& _gameOver;
    reports::IFpsQualitySessionListener& _frames;
};

} // namespace battle::royale
