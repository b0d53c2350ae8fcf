/*
 * Runs a round as a chain of states. Entering a state sets up things such as panels, camera and
 * fades, and its update returns the id of the state to go to, or its own id to stay. RoundState
 * drives the chain from outside and switches it to GameOver itself.
 */
#include "battle/royale/Flow.h"

namespace battle::royale {

void LoadingState::Enter(GameplayContext&) {
    constexpr float LighteningSeconds = 0.5f;
    // The callbacks run the fades in turn: dark at once, then light, and only then is the flag
    // set.
    _fade.FadeToDark(0, [this] { _fade.FadeToLight(LighteningSeconds, [this] { _isFadedIn = true; }); });
    _panels.Switch(EPanelsFsmState::Initialize);
}

void AirportState::Enter(GameplayContext&) {
    _panels.Switch(EPanelsFsmState::Airport);
    _camera.Attach(_airplane.WalkingCamera());
    _cameras.SetCamera(CameraIds::Walking, false);
}

EGameplayState AirportState::Update(GameplayContext&, float) {
    constexpr float DarkeningSeconds = 1;
    const float left = _flight.SecondsToStart();
    // The exchange lets the fade start only once. It lasts for the time left, so the screen is
    // dark just when the flight begins, even if this state was entered with 0.4 seconds to go.
    if (left <= DarkeningSeconds && !std::exchange(_isFadingOut, true)) {
        _fade.FadeToDark(left);
    }
    return _flight.IsFlying() ? EGameplayState::Airplane : Id();
}

void AirplaneState::Enter(GameplayContext&) {
    constexpr float LighteningSeconds = 1;
    // Moves the airplane to its flight position before the screen lightens.
    _airplane.Start();
    _fade.FadeToLight(LighteningSeconds);
    if (_gameplay.GameplayType() != game::EGameplayType::Replay) { // in a replay, the recorded player jumps
        _controls.DoAirdrop.Subscribe(_subscriptions, [this] { JumpOut(); });
        _flight.OnStateChanged.Subscribe(_subscriptions, [this](match::EAirplaneState leg) {
            if (leg == match::EAirplaneState::Takeoff) {
                JumpOut();
            }
        });
    }
    _panels.Switch(EPanelsFsmState::Airplane);
    _camera.Attach(_airplane.Cabin());
    _cameras.SetCamera(CameraIds::Airplane, false);
}

EGameplayState AirdropState::Update(GameplayContext&, float) {
    using enum players::ECharacterState;
    const players::CharacterContext* self = _contexts.TryGet(_localPlayer.EntityId());
    // A player without a character doesn't count as landed, so the state waits.
    const bool hasLanded = self && self->CurrentState != None && self->CurrentState != Gliding;
    return _airdrop.HaveAllJumped() && hasLanded ? EGameplayState::Gameplay : Id();
}

void RoundState::Enter(match::GameplayContext&) {
    _frames.BeginSession();
    _states.Initialize();
}

bool RoundState::Update(match::GameplayContext&, float deltaTime) {
    if (_gameOver.GameIsOver()) {
        _states.Switch(EGameplayState::GameOver);
        return true;
    }
    _states.Update(deltaTime);
    return false;
}

} // namespace battle::royale
