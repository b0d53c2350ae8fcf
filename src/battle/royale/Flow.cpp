#include "battle/royale/Flow.h"

namespace battle::royale {

void LoadingState::Enter(GameplayContext&) {
    constexpr float LighteningSeconds = 0.5f;
    _fade.FadeToDark(0, [this] { _fade.FadeToLight(LighteningSeconds, [this] { _isLight = true; }); });
    _panels.Switch(EPanelsFsmState::Initialize);
}

void AirportState::Enter(GameplayContext&) {
    _panels.Switch(EPanelsFsmState::Airport);
    _camera.Attach(_airplane.WalkingCamera());
    _cameras.SetCamera(CameraIds::Walking, false);
}

EGameplayState AirportState::Update(GameplayContext&, float deltaTime) {
    constexpr float LookSeconds = 1;
    constexpr float DarkeningSeconds = 1;
    const float before = std::exchange(_seconds, _seconds + deltaTime);
    if (before < LookSeconds && _seconds >= LookSeconds) {
        _fade.FadeToDark(DarkeningSeconds, [this] { _isDark = true; });
    }
    return _isDark ? EGameplayState::Airplane : Id();
}

void AirportState::Exit(GameplayContext&) {
    BeginWarnings(_warnings);
    _round.Start(_config.RoomRoundDurationSurvival());
}

void AirplaneState::Enter(GameplayContext&) {
    constexpr float LighteningSeconds = 1;
    _airplane.Start(_config.StartAirplanePoint(), _config.FinishAirplanePoint());
    _airplane.OnStateChanged().Subscribe(_flight, [this](EAirplaneState leg) {
        _jumps |= leg == EAirplaneState::Takeoff || leg == EAirplaneState::Dead;
    });
    _fade.FadeToLight(LighteningSeconds);
    _controls.DoAirdrop.Subscribe(_flight, [this] { _jumps = true; });
    _panels.Switch(EPanelsFsmState::Airplane);
    _camera.Attach(_airplane.Cabin());
    _cameras.SetCamera(CameraIds::Airplane, false);
}

EGameplayState AirdropState::Update(GameplayContext&, float) {
    using enum players::ECharacterState;
    const bool isEverybodyOut = _airdrop.LetOut();
    const players::CharacterContext* self = _contexts.TryGet(_localPlayer.EntityId());
    const bool hasLanded = self && self->CurrentState != None && self->CurrentState != Gliding;
    return isEverybodyOut && hasLanded ? EGameplayState::Gameplay : Id();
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
    if (!_pause.IsPaused()) {
        _states.Update(deltaTime);
    }
    return false;
}

} // namespace battle::royale
