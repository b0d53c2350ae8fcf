#pragma once

#include "match/modes/GunfightBombs.h"
#include "match/modes/GunfightFlag.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayFsm.h"
#include "players/character/Character.h"
#include "players/respawn/Respawn.h"

// Gunfight: two teams with one life per player. If the time runs out without a winner, bombs clear the map and a flag
// decides. In some variants, only the flag or only survival counts.

namespace match {

using ISharedGameProcessCaptureFlagState = ISharedState<EGameplayState::Custom1>;
using IClientGameProcessCaptureFlagState = IClientState<EGameplayState::Custom1>;

using GameProcessCaptureFlagState = GameplayState<EGameplayState::Custom1, EGameplayState::GameOver>;

/// The last team alive wins, or the team that captures the flag. On a device with a local player, that player's death
/// also ends the match, unless only the flag counts. If the time of the last phase runs out, nobody wins.
class GunfightGameOverController final
    : public core::Implements<players::IPlayerDeadListener, players::IPlayerRemovedListener, IFlagCaptureListener,
                              IGameOverListener, IGameOverController, core::IDisposable> {
public:
    GunfightGameOverController(const players::ICharacterDatabase& characters, const IGunfightSettings& settings,
                               IRoundTimeController& round);

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;
    /// A flag captured by no team means that the time is up.
    void OnFlagCaptured(game::EPlayerTeam team) override {
        End(team == game::EPlayerTeam::None ? EGameOverType::Timer : EGameOverType::Flag, team);
    }
    void OnGameOver(const GameOverSignal&) override { _isClosed = true; }
    bool GameIsOver() const override { return _info.has_value(); }
    match::GameOverInfo GameOverInfo() const override { return _info.value_or(match::GameOverInfo()); }
    void Dispose() override { _roundEnd.End(); }

private:
    /// Ends the match if at most one team has living players, not counting the player `excluded`. Returns whether that
    /// is the case.
    bool EndIfDecided(core::EntityId excluded);
    void End(EGameOverType type, game::EPlayerTeam winner);

    const players::ICharacterDatabase& _characters;
    const IGunfightSettings& _settings;
    std::optional<match::GameOverInfo> _info;
    bool _isClosed = false; // the result is final: later deaths don't change it
    core::Lifetime _roundEnd;
};

/// Respawns dead players only if the flag alone decides the match.
class GunfightPlayerRespawner final : public core::Implements<players::IPlayerDeadListener> {
public:
    GunfightPlayerRespawner(players::IPlayerRespawner& respawner, const IGunfightSettings& settings)
        : _respawner(respawner), _settings(settings) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override {
        if (_settings.HasRespawn()) {
            _respawner.StartRespawn(signal.Player.EntityId);
        }
    }

private:
    players::IPlayerRespawner& _respawner;
    const IGunfightSettings& _settings;
};

/// A start state that also places the bombs, in variants that have them.
class GunfightStartState final : public core::Implements<ISharedGameStartState> {
public:
    GunfightStartState(ISharedGameStartState& start, IGunfightBombsManager& bombs, const IGunfightSettings& settings)
        : _start(start), _bombs(bombs), _settings(settings) {}

    void Enter(GameplayContext& context) override;
    void Exit(GameplayContext& context) override { _start.Exit(context); }
    bool Update(GameplayContext& context, float deltaTime) override { return _start.Update(context, deltaTime); }

private:
    ISharedGameStartState& _start;
    IGunfightBombsManager& _bombs;
    const IGunfightSettings& _settings;
};

class SharedGameProcessGunfightState final : public core::Implements<ISharedGameProcessState> {
public:
    SharedGameProcessGunfightState(IRoundTimeController& round, const ICommonSettingsHelper& common,
                                   const IGunfightSettings& settings, const IGameOverController& gameOver)
        : _round(round), _common(common), _victory(settings.VictoryCondition()), _gameOver(gameOver) {}

    void Enter(GameplayContext& context) override;
    bool Update(GameplayContext& context, float deltaTime) override;
    void Exit(GameplayContext& context) override;

private:
    /// Whether the flag phase should begin.
    bool IsFlagDue() const;

    IRoundTimeController& _round;
    const ICommonSettingsHelper& _common;
    const EVictoryCondition _victory;
    const IGameOverController& _gameOver;
};

/// The flag phase: bombs clear the map, and then a team can win by capturing the flag.
class SharedGameProcessCaptureFlagState final : public core::Implements<ISharedGameProcessCaptureFlagState> {
public:
    SharedGameProcessCaptureFlagState(IGunfightBombsManager& bombs, IFlagCapturingController& flag,
                                      ICaptureTimeController& time, const ICommonSettingsHelper& common,
                                      const IGunfightSettings& settings, const IGameOverController& gameOver)
        : _bombs(bombs), _flag(flag), _time(time), _common(common), _settings(settings), _gameOver(gameOver) {}

    void Enter(GameplayContext& context) override;
    bool Update(GameplayContext&, float) override { return _gameOver.GameIsOver(); }
    void Exit(GameplayContext&) override { _time.Stop(); }

private:
    IGunfightBombsManager& _bombs;
    IFlagCapturingController& _flag;
    ICaptureTimeController& _time;
    const ICommonSettingsHelper& _common;
    const IGunfightSettings& _settings;
    const IGameOverController& _gameOver;
};

} // namespace match
