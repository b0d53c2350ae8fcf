#include "battle/cameras/DeathCameras.h"

namespace battle {

void KillCameraController::Enable(core::EntityId playerId) {
    _targetPlayerId = playerId;
    _enabled = true;
    Follow(playerId);
}

void KillCameraController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const bool isFollowed = _enabled && signal.Player.EntityId == _targetPlayerId;
    if (isFollowed && signal.Killer.Type != players::EPlayerType::Environment) {
        Follow(signal.Killer.EntityId);
    }
}

void KillCameraController::Follow(core::EntityId playerId) {
    const players::Character* character = _characters.TryGet(playerId);
    if (!character) {
        return;
    }
    const core::EntityId followed = IsAlive(*character) ? playerId : NextAlive(character->Team);
    if (followed.IsNull()) {
        return;
    }
    _targetPlayerId = followed;
    if (const auto* view = _entities.TryGet<BodyView>(followed); view && view->BodyObject) {
        _camera.Attach(*view->BodyObject);
    }
}

core::EntityId KillCameraController::NextAlive(game::EPlayerTeam team) const {
    for (auto&& [id, character] : _characters.All()) {
        if (IsAlive(character) && character.Team == team) {
            return id;
        }
    }
    return core::EntityId::Null;
}

void RespawnCameraController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (signal.Player.EntityId != _localPlayerId) {
        return;
    }
    static const core::Vector3 toTheGround(0, -0.9f, 0); // where one lies
    AttachToOwnBody();
    _tpsCamera.SetAimPivot(toTheGround);
    _rotation.SetPitch(_settings.DeathCameraPitch);
    _cameras.SetCamera(CameraIds::Tps, false);
    if (signal.Killer.Type == players::EPlayerType::Environment) {
        return;
    }
    _isInProgress = true;
    _turn.End();
    _scheduler.After(_turn, _settings.SwitchCameraToKillerTime(),
                     [this, killer = signal.Killer.EntityId] { SwitchCameraToKiller(killer); });
}

void RespawnCameraController::SwitchCameraToKiller(core::EntityId killerId) {
    _isInProgress = false;
    _tpsCamera.SetAimPivot({});
    _rotation.SetPitch(_settings.KillerCameraPitch);
    _killCamera.Enable(killerId);
}

void RespawnCameraController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (signal.Player.EntityId != _localPlayerId) {
        return;
    }
    StayHere();
    _killCamera.Disable();
    _rotation.SetPitch({});
    AttachToOwnBody(); // or the next look over the shoulder would be over the killer's
    _tpsCamera.SetAimPivot({});
    _cameras.SetDefaultCamera(false);
}

void RespawnCameraController::AttachToOwnBody() {
    if (const auto* view = _entities.TryGet<BodyView>(_localPlayerId); view && view->BodyObject) {
        _tpsCamera.Attach(*view->BodyObject);
    }
}

} // namespace battle
