#pragma once

#include "battle/cameras/LocalPlayerCameras.h"
#include "core/runtime/Scheduler.h"
#include "core/time/HostClock.h"
#include "match/GameplaySignals.h"
#include "players/character/Character.h"

// What one sees between one's death and one's return.

namespace battle {

/// Follows a player, and when it dies the one who did it, as long as anybody of its side is alive.
class KillCameraController final : public core::Implements<players::IPlayerDeadListener> {
public:
    KillCameraController(core::EntitiesContext& entities, const players::ICharacterDatabase& characters,
                         TpsCameraController& camera)
        : _entities(entities), _characters(characters), _camera(camera) {}

    void Enable(core::EntityId playerId);
    /// The camera stays where it is.
    void Disable() { _enabled = false; }
    /// The player whom the camera follows; null while it follows nobody.
    core::EntityId Followed() const { return _enabled ? _targetPlayerId : core::EntityId::Null; }

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    /// Follows a player, or somebody else of its side when it is dead.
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
    /// Whether the view has yet to turn from the own body to who did it.
    virtual bool AnimationIsInProgress() const = 0;
    /// The seconds for which it is still to be seen by whom one died, before anything else takes the screen.
    virtual float DeathSecondsLeft() const = 0;
};

/// Shows the own body after its death, a moment later who did it, from where one can see that, and the own view again
/// after the return. At the end of a match it goes around who is still alive; a death that ends it is shown first.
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
        return static_cast<float>(std::max(_seenAt - _clock.GameSeconds(), 0.0));
    }

    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _localPlayerId = signal.Player.EntityId;
    }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnGameOver(const match::GameOverSignal&) override;
    void OnGameLeave(const match::GameLeaveSignal&) override { StayHere(); }
    /// Goes around who did it when a wall comes too near behind.
    void Update(float deltaTime) override;
    void Dispose() override { StayHere(); }

private:
    void SwitchCameraToKiller(core::EntityId killerId);
    /// Turns the view to where one can see the killer. False when there is no such place.
    bool LookAtKiller(core::EntityId killerId);
    /// Degrees around that body from which there is most room to see it; nothing where there is hardly any.
    std::optional<float> FindSide(core::EntityId playerId, float pitch, std::span<const float> sides) const;
    void StayHere() {
        _turn.End();
        _isInProgress = false;
    }
    void AttachToOwnBody();
    /// Turns the own body for the view alone, by so many degrees; the match knows nothing of it.
    void TurnBody(float yaw);
    /// Metres from a body to a camera on that side of it.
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
    float _side = 0; // degrees from behind the killer to where one sees him from
    bool _isInProgress = false;
    double _seenAt = 0;   // in game seconds: when one has seen who did it
    core::Lifetime _turn; // the wait before the view turns to the killer
};

} // namespace battle
