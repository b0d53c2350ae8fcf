#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/sounds/BattleSounds.h"
#include "core/mediation/DynamicEvents.h"
#include "core/mediation/Lifecycle.h"
#include "core/time/TimestampProvider.h"
#include "game/scenes/GameSceneConfigData.h"
#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "match/MatchStatus.h"
#include "match/Timers.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/GunfightFlag.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"
#include "players/character/Character.h"
#include "shell/audio/Sounds.h"

namespace battle {

/// Base class for sounds that follow the match timer while the match is being played.
class ATimeSoundController
    : public core::Implements<match::IGameStartListener, match::IGameOverListener, core::IDisposable> {
public:
    explicit ATimeSoundController(const match::ITimer& timer) : _timer(timer) {}

    void OnGameStart(const match::GameStartSignal&) override {
        _subscription.End();
        _timer.OnTimeChange().Subscribe(_subscription, [this](int32_t seconds) { OnSecond(seconds); });
    }
    void OnGameOver(const match::GameOverSignal&) override { _subscription.End(); }
    void Dispose() override { _subscription.End(); }

protected:
    virtual void OnSecond(int32_t secondsLeft) = 0;

private:
    const match::ITimer& _timer;
    core::Lifetime _subscription;
};

/// Ticks during the last seconds of a round.
class RoundTimeSoundController final : public core::Extends<ATimeSoundController> {
public:
    RoundTimeSoundController(const match::ITimer& timer, shell::ISoundController& sounds,
                             const match::ICommonSettingsHelper& settings, const match::IGameplayFsm& fsm)
        : Extends(timer), _sounds(sounds), _settings(settings), _fsm(fsm) {}

private:
    void OnSecond(int32_t secondsLeft) override;

    shell::ISoundController& _sounds;
    const match::ICommonSettingsHelper& _settings;
    const match::IGameplayFsm& _fsm;
};

/// Ticks every second while a team is capturing the flag, with different sounds for friends and enemies.
class CaptureTimeSoundController final : public core::Extends<ATimeSoundController> {
public:
    CaptureTimeSoundController(const match::ITimer& timer, shell::ISoundController& sounds,
                               const match::IFlagCapturingController& flag, const ILocalPlayerTeamProvider& teams,
                               const core::ITimeProvider& time)
        : Extends(timer), _sounds(sounds), _flag(flag), _teams(teams), _time(time) {}

private:
    void OnSecond(int32_t secondsLeft) override;

    shell::ISoundController& _sounds;
    const match::IFlagCapturingController& _flag;
    const ILocalPlayerTeamProvider& _teams;
    const core::ITimeProvider& _time;
    double _lastTick = -1;
};

/// Plays a sound at a point when a team begins to capture it, and one that is heard everywhere when it is captured.
class PointSoundPlayer final : public core::Implements<match::ICapturePointStateChangedListener> {
public:
    PointSoundPlayer(shell::ISoundController& sounds, const match::MatchStatus& matchStatus,
                     const ILocalPlayerTeamProvider& teams)
        : _sounds(sounds), _matchStatus(matchStatus), _teams(teams) {}

    void OnCapturePointStateChanged(const match::CapturePointStateChangedSignal& signal) override;

private:
    shell::ISoundController& _sounds;
    const match::MatchStatus& _matchStatus;
    const ILocalPlayerTeamProvider& _teams;
};

/// Starts the music and the map's ambient sound shortly after the match has loaded, and stops them when the match is
/// unloaded.
class PlayGameplayMusicController final : public core::Implements<core::IDynamicUpdatable, core::IDisposable> {
public:
    PlayGameplayMusicController(core::IDynamicEngineEventMediator& events, shell::IMusicController& music,
                                shell::ISoundController& sounds, const BattleSounds& settings,
                                const game::IGameSceneConfigDataContext& map)
        : _music(music), _sounds(sounds), _settings(settings), _map(map) {
        events.Add(*this);
    }

    bool Update(float deltaTime) override;
    void Dispose() override;

private:
    shell::IMusicController& _music;
    shell::ISoundController& _sounds;
    const BattleSounds& _settings;
    const game::IGameSceneConfigDataContext& _map;
    float _timer = 0.65f; // seconds until the music starts
};

/// Adapts the music to the match: a close score and the last half-minute each add another part.
class MusicPartsController final : public core::Implements<core::IUpdatable> {
public:
    static constexpr const char* Close = "GameMusicClose";
    static constexpr const char* Last = "GameMusicLast";

    MusicPartsController(shell::IMusicController& music, const match::MatchStatus& matchStatus,
                         const match::IDeathmatchSettings& rules)
        : _music(music), _matchStatus(matchStatus), _rules(rules) {}

    void Update(float deltaTime) override;

private:
    bool IsClose() const;
    void SetPartPlaying(const char* part, bool isWanted, bool& isPlaying);

    shell::IMusicController& _music;
    const match::MatchStatus& _matchStatus;
    const match::IDeathmatchSettings& _rules;
    float _secondsUntilMusic = 1; // seconds until the main music is playing
    bool _isClosePlaying = false;
    bool _isLastPlaying = false;
};

/// Stops all sounds and fades out the music at the end of the match, to make room for the sounds of the result.
class GameOverSoundController final : public core::Implements<match::IGameOverListener, core::IDisposable> {
public:
    GameOverSoundController(shell::ISoundController& sounds, shell::IAudioDucking& ducking)
        : _sounds(sounds), _ducking(ducking) {}

    void OnGameOver(const match::GameOverSignal&) override {
        constexpr float FadeSeconds = 1;
        _ducking.Lower(shell::EDuckingCause::MatchEnd, 1, 0, FadeSeconds);
        _sounds.StopAll();
    }
    void Dispose() override { _ducking.Raise(shell::EDuckingCause::MatchEnd, 0); }

private:
    shell::ISoundController& _sounds;
    shell::IAudioDucking& _ducking;
};

} // namespace battle
