#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/mediation/DynamicEvents.h"
#include "core/mediation/Lifecycle.h"
#include "core/modes/GameModeEvents.h"
#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "match/Timers.h"
#include "match/modes/GunfightFlag.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"
#include "players/character/Character.h"
#include "shell/audio/Sounds.h"

namespace battle {

/// Follows the seconds of a match while it is played.
class ATimeSoundController
    : public core::Implements<match::IGameStartListener, match::IGameOverListener, core::IDisposable> {
public:
    explicit ATimeSoundController(match::ITimer& timer) : _timer(timer) {}

    void OnGameStart(const match::GameStartSignal&) override {
        _subscription.End();
        _timer.OnTimeChange().Subscribe(_subscription, [this](int32_t seconds) { OnSecond(seconds); });
    }
    void OnGameOver(const match::GameOverSignal&) override { _subscription.End(); }
    void Dispose() override { _subscription.End(); }

protected:
    virtual void OnSecond(int32_t secondsLeft) = 0;

private:
    match::ITimer& _timer;
    core::Lifetime _subscription;
};

/// Ticks through the last seconds of a round.
class RoundTimeSoundController final : public core::Extends<ATimeSoundController> {
public:
    RoundTimeSoundController(match::ITimer& timer, shell::ISoundController& sounds,
                             const match::ICommonSettingsHelper& settings, const match::IGameplayFsm& fsm)
        : Extends(timer), _sounds(sounds), _settings(settings), _fsm(fsm) {}

private:
    void OnSecond(int32_t secondsLeft) override;

    shell::ISoundController& _sounds;
    const match::ICommonSettingsHelper& _settings;
    const match::IGameplayFsm& _fsm;
};

/// Ticks for every second that somebody takes the flag, and tells friend from enemy.
class CaptureTimeSoundController final : public core::Extends<ATimeSoundController> {
public:
    CaptureTimeSoundController(match::ITimer& timer, shell::ISoundController& sounds,
                               const match::IFlagCapturingController& flag, const ILocalPlayerTeamProvider& teams)
        : Extends(timer), _sounds(sounds), _flag(flag), _teams(teams) {}

private:
    void OnSecond(int32_t secondsLeft) override;

    shell::ISoundController& _sounds;
    const match::IFlagCapturingController& _flag;
    const ILocalPlayerTeamProvider& _teams;
};

/// The music of a match begins a moment after the match is there, and ends with it.
class PlayGameplayMusicController final : public core::Implements<core::IDynamicUpdatable, core::IDisposable> {
public:
    PlayGameplayMusicController(core::IDynamicEngineEventMediator& events, shell::IMusicController& music,
                                shell::ISoundController& sounds, const core::ICurrentSceneProvider& scene)
        : _music(music), _sounds(sounds), _scene(scene) {
        events.Add(*this);
    }

    bool Update(float deltaTime) override;
    void Dispose() override;

private:
    shell::IMusicController& _music;
    shell::ISoundController& _sounds;
    const core::ICurrentSceneProvider& _scene;
    float _timer = 0.65f; // seconds
};

/// At the end everything falls silent, and then says who has won.
class GameOverSoundController final : public core::Implements<match::IGameOverListener, core::IUpdatable> {
public:
    GameOverSoundController(shell::ISoundController& sounds, shell::IMusicController& music,
                            const match::ICommonSettingsHelper& settings, const match::IGameOverController& result,
                            const ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities)
        : _sounds(sounds),
          _music(music),
          _settings(settings),
          _result(result),
          _localPlayer(localPlayer),
          _entities(entities) {}

    void OnGameOver(const match::GameOverSignal& signal) override;
    void Update(float deltaTime) override;

private:
    bool IsWon() const;

    shell::ISoundController& _sounds;
    shell::IMusicController& _music;
    const match::ICommonSettingsHelper& _settings;
    const match::IGameOverController& _result;
    const ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
    std::optional<float> _timer; // seconds until the result is heard
    bool _isGameWin = false;
};

} // namespace battle
