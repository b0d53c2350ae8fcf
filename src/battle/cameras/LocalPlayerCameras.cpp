#include "battle/cameras/LocalPlayerCameras.h"

#include "core/math/Angles.h"
#include "inventory/Attachments.h"

#include <cmath>

namespace battle {

void CameraLinker::LinkTo(core::EntityId playerId) {
    const BodyView* view = _views.TryGet(playerId);
    if (!view || !view->BodyObject) {
        return;
    }
    for (ACameraController* camera : _cameras) {
        camera->Attach(*view->BodyObject);
    }
}

void LocalPlayerCameraSwitcher::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_localPlayer.IsLocal(signal.Player.Id)) {
        _followTheCamera = false;
        _cameras.SetCamera(CameraIds::Tps, false);
    }
}

void LocalPlayerCameraSwitcher::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        _settings.SetDefaultCamera(CameraIds::Fps.ToText());
        _cameras.SetDefaultCamera(true);
        _hasJustSpawned = true;
    }
}

void LocalPlayerCameraSwitcher::ChangeView() {
    // The view can only be changed while the default camera is active. All other cameras are for aiming, gliding or the
    // end of the match.
    if (!_gameOver.GameIsOver() && IsCurrent(CameraId(_settings.DefaultCamera()))) {
        _cameras.ToggleDefaultCamera();
        _cameras.SetDefaultCamera(true); // without a blend, because ThirdPersonSights turns the player at once
    }
}

void LocalPlayerCameraSwitcher::FollowRecording(float deltaTime) {
    // The recorded offset changes together with the player's choice of view, but a moment after all other switches.
    constexpr float MinSeconds = 0.1f;
    const bool wasThirdPerson = _characterContext->Body->ViewOffset != core::Vector2();
    const bool hasChanged = std::exchange(_wasThirdPerson, wasThirdPerson) != wasThirdPerson;
    _secondsApart = wasThirdPerson == IsCurrent(CameraIds::Tps) ? 0 : _secondsApart + deltaTime;
    if (_secondsApart > (hasChanged ? 0 : MinSeconds)) {
        ChangeView();
    }
}

void LocalPlayerCameraSwitcher::Update(float deltaTime) {
    constexpr float AfterLandingSeconds = 1.5f;
    using enum players::ECharacterState;
    if (!_characterContext || !IsAlive(*_characterContext->Character)) { // dead players keep the third-person view
        return;
    }
    if (_gameplay.GameplayType() == game::EGameplayType::Replay) {
        FollowRecording(deltaTime);
    }
    const bool hasJustSpawned = std::exchange(_hasJustSpawned, false);
    if (_characterContext->CurrentState == Water) {
        _cameras.SetDefaultCamera(true);
        _followTheCamera = false;
    } else if (_characterContext->CurrentState == Gliding) {
        if (!IsCurrent(CameraIds::Airdrop)) {
            _followTheCamera = true;
            _pause = AfterLandingSeconds;
            // Players who spawn while gliding have just left the airplane. For them, the view cuts to the new camera,
            // because a blend would move it through the airplane's floor.
            _cameras.SetCamera(CameraIds::Airdrop, hasJustSpawned);
        }
    } else if (_followTheCamera && !IsCurrent(CameraIds::Airdrop) && !IsCurrent(CameraIds::Tps)) {
        _followTheCamera = false; // the player is already aiming
    } else if (_followTheCamera) {
        _cameras.SetCamera(CameraIds::Tps, false);
        _pause -= deltaTime;
        if (_pause < 0) {
            _cameras.SetDefaultCamera(false);
            _followTheCamera = false;
        }
    }
}

void LocalPlayerCameraRotationController::Update(float deltaTime) {
    const auto* body = _entities.TryGet<players::Body>(_localPlayer.EntityId());
    ICameraController* camera = _cameras.Current();
    if (!camera) {
        return;
    }
    if (camera->Id() == CameraIds::Airplane) {
        // When the player jumps out, the gliding view starts from this pitch.
        const float up = std::clamp(camera->GetAim().Direction.y(), -1.0f, 1.0f);
        _lookLerped.y = core::trig::Asin(up) * core::DegreesPerRadian;
    } else if (body) {
        _lookLerped.y = UpdatedPitch(deltaTime, camera->Id() == CameraIds::Airdrop, body->Look.y);
        const float left = _yaw - _lookLerped.x;
        _lookLerped.x = _turnSeconds > 0 ? _lookLerped.x + left * std::min(deltaTime / _turnSeconds * 3, 1.0f) : _yaw;
        camera->Rotate(_lookLerped);
    }
}

float LocalPlayerCameraRotationController::UpdatedPitch(float deltaTime, bool isGliding, float look) {
    constexpr float Close = 0.5f; // degrees; smoothing ends once the view is this close to the player's view direction
    constexpr float GlidingRate = 4; // per second; higher values make the view catch up faster while gliding
    if (_pitch) {
        return std::lerp(_lookLerped.y, *_pitch, _settings.TurnFraction(deltaTime));
    }
    _isSmoothed = isGliding || (_isSmoothed && std::abs(look - _lookLerped.y) > Close);
    return _isSmoothed ? std::lerp(look, _lookLerped.y, std::exp(-deltaTime * GlidingRate)) : look;
}

void ThirdPersonAim::EarlyUpdate(float deltaTime) {
    constexpr float Tolerance = 0.02f; // metres
    constexpr float MinHeight = 0.03f; // metres, even if walls push the camera to the eyes; 0 stands for first person
    constexpr float RepeatSeconds = 1; // a server forgets the offset while AI controls the player
    _secondsSinceSent += deltaTime;
    // The offset remains while the player looks through the sights, because the view then returns to this camera.
    const bool isThirdPerson = _cameras.Current() == &_camera || _settings.DefaultCamera() == CameraIds::Tps.ToText();
    const core::Vector2 side = _camera.SideOffset();
    const core::Vector2 offset = isThirdPerson ? core::Vector2{side.x, std::max(side.y, MinHeight)} : core::Vector2();
    const bool hasChanged = (offset - _sent).Length() > Tolerance;
    const bool isDue = offset != core::Vector2() && _secondsSinceSent > RepeatSeconds;
    if (_controls.Active() && (hasChanged || isDue)) {
        _controls.Send(players::EInputCommand::SetViewOffset, players::PackViewOffset(offset));
        _sent = offset;
        _secondsSinceSent = 0;
    }
}

void WeaponAimingHandler::OnWeaponAiming(const weapons::WeaponAimingSignal& signal) {
    if (!_localPlayer.IsLocal(signal.PlayerId)) {
        return;
    }
    const weapons::Weapon* weapon = _weapons.TryGet(signal.PlayerId);
    if (signal.IsAiming && weapon && weapon->WeaponInstance) {
        LookThroughSights(*weapon->WeaponInstance);
    } else if (!signal.IsAiming && _cameras.Current() && _cameras.Current()->Id() != CameraIds::Tps) {
        _cameras.SetDefaultCamera(false);
    }
    if (!signal.IsAiming && std::exchange(_isInScope, false) && _panels) {
        _panels->SwitchToPreviousState();
    }
}

void WeaponAimingHandler::LookThroughSights(const inventory::WeaponInstance& weapon) {
    const bool isTactical = inventory::HasTacticalScope(weapon);
    if (!isTactical && weapon.Type == inventory::EWeaponType::SniperRifle) {
        return RaiseScope(weapon);
    }
    ACameraController& camera = isTactical ? static_cast<ACameraController&>(_tacticalAim) : _aim;
    camera.SetAimPivot(OffsetOf(weapon));
    _cameras.SetCamera(camera.Id(), false);
}

void WeaponAimingHandler::RaiseScope(const inventory::WeaponInstance& weapon) {
    _cameras.SetCamera(CameraIds::Sniper, false);
    if (std::exchange(_isInScope, true)) {
        return;
    }
    if (_panels) {
        _panels->Switch(EPanelsFsmState::SniperAiming);
    }
    if (const WeaponSounds* sounds = _soundSettings.Weapons.Find(weapon.TargetInstanceId.TargetItemId)) {
        _sounds.Play(sounds->Aim);
    }
}

core::Vector3 WeaponAimingHandler::OffsetOf(const inventory::WeaponInstance& weapon) const {
    const inventory::AttachmentItem* scope = inventory::GetScope(_attachments, weapon);
    return scope ? _scopes.GetAimOffset(scope->AttachmentId).value_or(core::Vector3()) : core::Vector3();
}

} // namespace battle
