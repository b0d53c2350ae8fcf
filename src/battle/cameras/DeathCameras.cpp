/*
 * Steers the third-person camera from the local player's death to the respawn, and around to the
 * player's face when a match ends. The death handler frames the body and schedules a turn to the
 * killer. If the killer can be seen from some side by then, `KillCameraController` decides whom to
 * follow, and `Update` reads that choice through `Followed()` to keep walls out of the way. The
 * respawn cancels a pending turn and resets the pitch, offset and pivot that the earlier steps
 * changed.
 */
#include "battle/cameras/DeathCameras.h"

#include "battle/players/animation/BodyIK.h"
#include "core/math/QuaternionUtility.h"

#include <cmath>

namespace battle {

// Angles around a dead body or the killer, in degrees; the first with enough room is used.
static constexpr float DeathSides[] = {0, 35, -35, 90, -90, 150, -150};
static constexpr float FacePitch = -6;               // degrees
static constexpr float Near = 1.7f;                  // metres; at shorter distances, the body would fade
static const core::Vector3 TowardsBody(0, -0.9f, 0); // from the eyes down to a dead body
static constexpr core::Vector2 CentreBody{0, 0.3f};  // camera offset that keeps a dead body above the killer card

void KillCameraController::Enable(core::EntityId playerId) {
    // Set before `Follow`, which returns early if the player is unknown or no replacement is
    // alive. `Followed()` then still returns this player, while the camera stays attached where it
    // was.
    _targetPlayerId = playerId;
    _enabled = true;
    Follow(playerId);
}

void KillCameraController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const bool isFollowed = _enabled && signal.Player.EntityId == _targetPlayerId;
    // The environment is no player to follow, so the camera stays with the victim.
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
    // Takes the first match in the database's order, not the nearest player.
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
    // Otherwise, `Update` would go on checking the room on the side of the face.
    _showsFace = false;
    AttachToOwnBody();
    _tpsCamera.SetAimPivot(TowardsBody);
    _tpsCamera.SetSideOffset(CentreBody);
    _rotation.SetPitch(_settings.DeathCameraPitch);
    // Searches only if the place behind the body is too tight. If no side has more than 1.5
    // metres, the view stays behind.
    if (FreeDistanceAround(_localPlayerId, 0, _settings.DeathCameraPitch) < Near) {
        _rotation.TurnAround(FindSide(_localPlayerId, _settings.DeathCameraPitch, DeathSides).value_or(0), 0);
    }
    _cameras.SetCamera(CameraIds::Tps, false);
    constexpr float KillerCardSeconds = 1.5f;
    // With the default settings, 1 second until the turn + 0.3 + 1.5 = 2.8 seconds. It is set
    // before the check below, so it also applies to deaths without a killer.
    _shownUntil =
        _clock.GameSeconds() + _settings.SwitchCameraToKillerTime() + _settings._curtainMoveTime + KillerCardSeconds;
    if (signal.Killer.Type == players::EPlayerType::Environment) {
        return;
    }
    _isInProgress = true;
    _turn.End();
    // The killer's id is copied, because the callback runs after the signal has been handled.
    // `Dispose` ends `_turn`, so the callback can't outlive this object.
    _scheduler.After(_turn, _settings.SwitchCameraToKillerTime(),
                     [this, killer = signal.Killer.EntityId] { SwitchCameraToKiller(killer); });
}

float RespawnCameraController::FreeDistanceAround(core::EntityId playerId, float side, float pitch) const {
    const auto* view = _entities.TryGet<BodyView>(playerId);
    // Without a body the distance is 0, which callers treat as blocked.
    return view && view->BodyObject ? _tpsCamera.FreeDistanceAround(*view->BodyObject, {side, pitch}) : 0;
}

std::optional<float> RespawnCameraController::FindSide(core::EntityId playerId, float pitch,
                                                       std::span<const float> sides) const {
    constexpr float SufficientDistance = 2.8f; // metres
    // Lower than `Near`, so a side with 1.6 metres can be chosen here, but `Update` still counts
    // it as blocked and soon searches again.
    constexpr float MinDistance = 1.5f;
    float maxDistance = MinDistance;
    std::optional<float> best;
    for (const float side : sides) {
        const float distance = FreeDistanceAround(playerId, side, pitch);
        if (distance >= SufficientDistance) {
            return side;
        }
        // Starting from `MinDistance` rules out sides with 1.5 metres or less. For 1.4, 2.0 and
        // 1.8 metres, the second side is returned; a later one with 2.9 would be returned at once.
        if (distance > maxDistance) {
            maxDistance = distance;
            best = side;
        }
    }
    return best;
}

void RespawnCameraController::OnGameOver(const match::GameOverSignal&) {
    constexpr float Seconds = 1.4f;
    // The end of the match doesn't interrupt the view of a recent death.
    if (DeathSecondsLeft() > 0) {
        return;
    }
    CancelTurn();
    ShowFace(Seconds);
}

void RespawnCameraController::ShowFace(float seconds) {
    constexpr float Sides[] = {155, -155, 120, -120, 90, -90, 60, -60, 0};
    const auto* self = _entities.TryGet<players::Character>(_localPlayerId);
    const std::optional<float> side =
        self && IsAlive(*self) ? FindSide(_localPlayerId, FacePitch, Sides) : std::nullopt;
    // Does nothing if there is no room, or if the face is already shown from this side.
    if (side && !(_showsFace && *side == _side)) {
        _tpsCamera.SetSideOffset({});
        AttachToOwnBody();
        _rotation.SetPitch(FacePitch);
        // For a side of -90, this is -155, and the body turns by -90 + 155 = 65 degrees. For 155,
        // the body doesn't turn.
        const float frontYaw = std::copysign(Sides[0], *side);
        // Turns the player's face to the camera, even if a wall has forced the camera to another side.
        TurnBody(*side - frontYaw);
        _rotation.TurnAround(frontYaw, seconds);
        _side = *side;
        _showsFace = true;
        _blockedSeconds = 0;
        _cameras.SetCamera(CameraIds::Tps, false);
    }
}

void RespawnCameraController::TurnBody(float yaw) {
    // The view exists here, because `FindSide` finds no side for a player without a body. The
    // rotation set below replaces an earlier turn and doesn't add to it.
    platform::SceneObject& figure = _entities.Get<BodyView>(_localPlayerId)->TpsCharacterIK->Object();
    figure.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0}));
    _rotation.CompensateBodyTurn(yaw);
}

void RespawnCameraController::Update(float deltaTime) {
    // A wall must be in the way for this long; otherwise, the view would keep cutting to other sides while the killer
    // turns and passes corners.
    constexpr float MinSeconds = 0.5f;
    const core::EntityId followed = _killCamera.Followed();
    if (followed.IsNull()) {
        FollowFall();
    }
    const bool isBlocked = followed.IsNull() ? _showsFace && FreeDistanceAround(_localPlayerId, _side, FacePitch) < Near
                                             : FreeDistanceAround(followed, _side, _settings.KillerCameraPitch) < Near;
    // A single frame with enough room restarts the count, so two blocked spells of 0.3 seconds
    // don't add up.
    _blockedSeconds = isBlocked ? _blockedSeconds + deltaTime : 0;
    if (_blockedSeconds <= MinSeconds) {
        return;
    }
    // The count is reset only after a successful move. Until then, the search is repeated each
    // frame while the view stays blocked.
    if (followed.IsNull()) {
        ShowFace(0);
    } else if (LookAtKiller(followed)) {
        _blockedSeconds = 0;
    }
}

bool RespawnCameraController::LookAtKiller(core::EntityId killerId) {
    constexpr core::Vector2 CentreKiller{0, -0.35f}; // camera offset that centres the killer in the view
    _tpsCamera.SetSideOffset(CentreKiller);
    const std::optional<float> side = FindSide(killerId, _settings.KillerCameraPitch, DeathSides);
    if (side) {
        _side = *side;
        _rotation.TurnAround(_side, 0);
    }
    return side.has_value();
}

void RespawnCameraController::SwitchCameraToKiller(core::EntityId killerId) {
    _isInProgress = false;
    // `LookAtKiller` needs the killer's framing before it is known whether any side has room, so
    // the body's pivot and offset are restored if it fails.
    _tpsCamera.SetAimPivot({});
    if (!LookAtKiller(killerId)) {
        _tpsCamera.SetAimPivot(TowardsBody);
        _tpsCamera.SetSideOffset(CentreBody);
        return; // a wall would block the view, so stay with the player's own body
    }
    _rotation.SetPitch(_settings.KillerCameraPitch);
    // From here on, `Followed()` isn't null, so `Update` stops calling `FollowFall`, which would
    // move the pivot back to the body.
    _killCamera.Enable(killerId);
}

void RespawnCameraController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (signal.Player.EntityId != _localPlayerId) {
        return;
    }
    // Comes first, so that a turn still pending can't swing the view to the killer after the
    // respawn.
    CancelTurn();
    _killCamera.Disable();
    // Without a fixed pitch, the view follows the player's own look direction again.
    _rotation.SetPitch({});
    _rotation.TurnAround(0, 0);
    _tpsCamera.SetSideOffset({});
    AttachToOwnBody(); // otherwise the third-person camera would still follow the killer
    _tpsCamera.SetAimPivot({});
    _cameras.SetDefaultCamera(false);
}

void RespawnCameraController::FollowFall() {
    const core::Vector3 above(0, 0.4f, 0); // so that the floor doesn't block the camera
    const auto* view = _entities.TryGet<BodyView>(_localPlayerId);
    // Until the ragdoll takes over, the fixed pivot from the death handler stays in use.
    if (!view || !view->RagdollEnabled || !view->Ragdoll) {
        return;
    }
    if (const auto* eyes = view->AttachPointsView->GetTransform(EAttachPointKeys::DefaultCamera)) {
        // The pivot is relative to the eyes, so the ragdoll's world position is converted to their
        // space, again in each frame as the body falls.
        _tpsCamera.SetAimPivot(eyes->ToLocal(view->Ragdoll->Position() + above));
    }
}

void RespawnCameraController::AttachToOwnBody() {
    if (const auto* view = _entities.TryGet<BodyView>(_localPlayerId); view && view->BodyObject) {
        _tpsCamera.Attach(*view->BodyObject);
    }
}

} // namespace battle
