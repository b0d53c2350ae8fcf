#pragma once

#include "battle/cameras/LocalPlayerCameras.h"
#include "core/runtime/Scheduler.h"
#include "core/time/HostClock.h"
#include "match/GameplaySignals.h"
#include "players/character/Character.h"

// The view between the local player's death and respawn.

namespace battle {

/// Follows a player. When that player dies, follows the killer or, if the killer is dead as well, one of the killer's
/// living teammates. In modes without teams, that can be anyone who is alive.
class KillCameraController final : public core::Implements<players::IPlayerDeadListener> {
public:
    KillCameraController(core::EntitiesContext& entities, const players::ICharacterDatabase& characters,
                         TpsCameraController& camera)
        : _entities(entities), _characters(characters), _camera(camera) {}

    void Enable(core::EntityId playerId);
    /// Stops switching between players. The camera stays with the last one.
    void Disable() { _enabled = false; }
    /// The player that the camera follows; null while this controller is disabled.
    core::EntityId Followed() const { return _enabled ? _targetPlayerId : core::EntityId::Null; }

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    /// Follows a player. If the player is dead, follows a living teammate or, in modes without teams, anyone who is
    /// alive.
    void Follow(core::EntityId playerId);
    core::EntityId NextAlive(game::EPlayerTeam team) const;

    core::EntitiesContext& _entities;
    const players::ICharacterDatabase& _characters;
    TpsCameraController& _camera;
    core::EntityId _targetPlayerId;
    bool _enabled = false;
};

class IRespawnCameraController {
public:
    virtual ~IRespawnCameraController() = default;
    /// Whether the view has yet to turn from the player's own body to the killer.
    virtual bool AnimationIsInProgress() const = 0;
    /// Seconds left to show the player's death and killer, before anything else may cover the screen.
    virtual float DeathSecondsLeft() const = 0;
};

/// After the local player's death, shows the body and then the killer, from a side with a clear view. Returns to the
/// normal camera at the respawn. At the end of a match, shows the local player's face if the player is alive.
class RespawnCameraController final
    : public core::Implements<IRespawnCameraController, players::IPlayerDeadListener, ILocalPlayerAddedListener,
                              players::IPlayerEnableListener, match::IGameOverListener, match::IGameLeaveListener,
                              core::IUpdatable, core::IDisposable> {
public:
    RespawnCameraController(core::EntitiesContext& entities, TpsCameraController& camera,
                            ICameraSwitchController& cameras, KillCameraController& killCamera,
                            LocalPlayerCameraRotationController& rotation, const DeathCameraSettings& settings,
                            core::Scheduler& scheduler, const core::HostClock& clock)
        : _entities(entities),
          _tpsCamera(camera),
          _cameras(cameras),
          _killCamera(killCamera),
          _rotation(rotation),
          _settings(settings),
          _scheduler(scheduler),
          _clock(clock) {}

    bool AnimationIsInProgress() const override { return _isInProgress; }
    float DeathSecondsLeft() const override {
        return static_cast<float>(std::max(_shownUntil - _clock.GameSeconds(), 0.0));
    }

    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _localPlayerId = signal.Player.EntityId;
    }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnGameOver(const match::GameOverSignal&) override;
    void OnGameLeave(const match::GameLeaveSignal&) override { CancelTurn(); }
    /// Follows the player's falling body, and moves the camera to another side of the killer, or of a player who runs
    /// on after the match, when a wall leaves it too little room for a while.
    void Update(float deltaTime) override;
    void Dispose() override { CancelTurn(); }

private:
    void SwitchCameraToKiller(core::EntityId killerId);
    /// Turns the view to a side from which the killer is visible. Returns false if there is none.
    bool LookAtKiller(core::EntityId killerId);
    /// Returns the first of `sides` with enough room for the camera, otherwise the one with the most room, or nullopt
    /// if there is hardly any. Sides are angles around the body, in degrees.
    std::optional<float> FindSide(core::EntityId playerId, float pitch, std::span<const float> sides) const;
    void CancelTurn() {
        _turn.End();
        _isInProgress = false;
    }
    void AttachToOwnBody();
    /// Keeps the player's dead body in view. A shot from the front throws it towards the camera, and even behind it.
    void FollowFall();
    /// Turns the view to the player's face over `seconds`, unless that leaves the camera on the same side or too close.
    void ShowFace(float seconds);
    /// Turns the player's displayed body by `yaw` degrees. The simulation isn't affected.
    void TurnBody(float yaw);
    /// Returns how many metres from a body the camera could be on the given side.
    float FreeDistanceAround(core::EntityId playerId, float side, float pitch) const;

    core::EntitiesContext& _entities;
    TpsCameraController& _tpsCamera;
    ICameraSwitchController& _cameras;
    KillCameraController& _killCamera;
    LocalPlayerCameraRotationController& _rotation;
    const DeathCameraSettings& _settings;
    core::Scheduler& _scheduler;
    const core::HostClock& _clock;
    core::EntityId _localPlayerId;
    float _side = 0;           // angle around the killer, or the player's own body, in degrees; 0 is behind
    float _blockedSeconds = 0; // for which a wall has left the camera too little room on this side
    bool _isInProgress = false;
    bool _showsFace = false; // at the end of a match, while the player is alive
    double _shownUntil = 0;  // game time in seconds by which the player has had time to see the killer
    core::Lifetime _turn;    // delay before the view turns to the killer
};

} // namespace battle
