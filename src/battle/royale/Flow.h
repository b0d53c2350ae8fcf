#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/flow/ClientStates.h"
#include "battle/input/Controls.h"
#include "battle/royale/Airplane.h"
#include "battle/royale/RoundWarnings.h"
#include "core/fsm/Fsm.h"
#include "match/modes/BattleRoyale.h"
#include "players/registry/LocalPlayer.h"

// How the local player comes into the round. It runs within the match's own GameProcess; nobody else knows these
// states.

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
    EGameplayState Update(GameplayContext&, float) override { return _isLight ? EGameplayState::Airport : Id(); }

private:
    IFullscreenFade& _fade;
    IPanelsFsm& _panels;
    bool _isLight = false;
};

/// Shows for a moment how the airplane comes. The round's time begins with the flight.
class AirportState final : public core::Extends<BaseGameplayState<EGameplayState::Airport>> {
public:
    AirportState(match::IRoundTimeController& round, const match::IConfigsProvider& config, IPanelsFsm& panels,
                 IFullscreenFade& fade, ICameraSwitchController& cameras, TimerAnimationController& warnings,
                 WalkingCameraController& camera, const Airplane& airplane)
        : _round(round),
          _config(config),
          _panels(panels),
          _fade(fade),
          _cameras(cameras),
          _warnings(warnings),
          _camera(camera),
          _airplane(airplane) {}

    void Enter(GameplayContext& context) override;
    EGameplayState Update(GameplayContext& context, float deltaTime) override;
    void Exit(GameplayContext& context) override;

private:
    match::IRoundTimeController& _round;
    const match::IConfigsProvider& _config;
    IPanelsFsm& _panels;
    IFullscreenFade& _fade;
    ICameraSwitchController& _cameras;
    TimerAnimationController& _warnings;
    WalkingCameraController& _camera;
    const Airplane& _airplane;
    float _seconds = 0; // here
    bool _isDark = false;
};

/// The flight, until the player jumps or the airplane has left the drop zone.
class AirplaneState final : public core::Extends<BaseGameplayState<EGameplayState::Airplane>> {
public:
    AirplaneState(Airplane& airplane, const match::IConfigsProvider& config, AirplaneCameraController& camera,
                  ICameraSwitchController& cameras, IFullscreenFade& fade, UiControls& controls, IPanelsFsm& panels)
        : _airplane(airplane),
          _config(config),
          _camera(camera),
          _cameras(cameras),
          _fade(fade),
          _controls(controls),
          _panels(panels) {}

    void Enter(GameplayContext& context) override;
    EGameplayState Update(GameplayContext&, float) override { return _jumps ? EGameplayState::Airdrop : Id(); }
    void Exit(GameplayContext&) override {
        _flight.End();
        _airplane.Leave();
    }

private:
    Airplane& _airplane;
    const match::IConfigsProvider& _config;
    AirplaneCameraController& _camera;
    ICameraSwitchController& _cameras;
    IFullscreenFade& _fade;
    UiControls& _controls;
    IPanelsFsm& _panels;
    bool _jumps = false;
    core::Lifetime _flight;
};

/// Everybody leaves the airplane, and the local player glides down.
class AirdropState final : public core::Extends<BaseGameplayState<EGameplayState::Airdrop>> {
public:
    AirdropState(IRespawnPanelController& deaths, const players::ICharacterContextDatabase& contexts,
                 const players::ILocalPlayerProvider& localPlayer, match::Airdrop& airdrop)
        : _deaths(deaths), _contexts(contexts), _localPlayer(localPlayer), _airdrop(airdrop) {}

    void Enter(GameplayContext&) override { _deaths.Activate(EPanelsFsmState::Airdrop); }
    EGameplayState Update(GameplayContext& context, float deltaTime) override;

private:
    IRespawnPanelController& _deaths;
    const players::ICharacterContextDatabase& _contexts;
    const players::ILocalPlayerProvider& _localPlayer;
    match::Airdrop& _airdrop;
};

class GameplayState final : public core::Extends<BaseGameplayState<EGameplayState::Gameplay>> {
public:
    explicit GameplayState(IPanelsFsm& panels) : _panels(panels) {}

    void Enter(GameplayContext&) override { _panels.Switch(EPanelsFsmState::Gameplay); }

private:
    IPanelsFsm& _panels;
};

/// Clears the screen, unless it tells by whom one died.
class GameOverState final : public core::Extends<BaseGameplayState<EGameplayState::GameOver>> {
public:
    GameOverState(IPanelsFsm& panels, const IRespawnCameraController& deaths) : _panels(panels), _deaths(deaths) {}

    void Enter(GameplayContext&) override {
        if (_deaths.SecondsOfDeath() == 0) {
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

/// Leaves the darkness to the states above.
class RoundStartState final : public core::Extends<ClientGameStartState> {
public:
    using Extends::Extends;

protected:
    void Lighten() override {}
};

/// Drives the states above for as long as the match is played.
class RoundState final : public core::Implements<match::IClientGameProcessState> {
public:
    RoundState(GameplayFsm& states, const match::IGameOverController& gameOver, const shell::MatchPause& pause,
               reports::IFpsQualitySessionListener& frames)
        : _states(states), _gameOver(gameOver), _pause(pause), _frames(frames) {}

    void Enter(match::GameplayContext& context) override;
    bool Update(match::GameplayContext& context, float deltaTime) override;

private:
    GameplayFsm& _states;
    const match::IGameOverController& _gameOver;
    const shell::MatchPause& _pause;
    reports::IFpsQualitySessionListener& _frames;
};

} // namespace battle::royale
