#pragma once

#include "battle/cameras/DeathCameras.h"
#include "battle/hud/Phases.h"
#include "battle/hud/screen/FullscreenFade.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"
#include "match/CommonSettings.h"
#include "match/LocalTeam.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"
#include "meta/results/BattleFinish.h"
#include "players/registry/PlayerInfo.h"
#include "reports/FpsQuality.h"
#include "reports/progress/BattleReports.h"
#include "shell/audio/Sounds.h"
#include "shell/connection/MatchPause.h"
#include "shell/scenes/GameModeExitMediator.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/windows/WindowsController.h"

// The client's part of the match states: screen, sounds and results.

namespace battle {

/// Darkens the screen while the map is loading.
class ClientInitializeState final : public core::Implements<match::IClientInitializeState> {
public:
    ClientInitializeState(IFullscreenFade& fade, IPanelsFsm& panels) : _fade(fade), _panels(panels) {}

    void Enter(match::GameplayContext&) override {
        constexpr float DarkeningSeconds = 0.2f;
        _fade.FadeToDark(DarkeningSeconds);
        _panels.Switch(EPanelsFsmState::Initialize);
    }

private:
    IFullscreenFade& _fade;
    IPanelsFsm& _panels;
};

/// Hides the load screen a moment after the players have appeared, because the first frames of a match take a long time
/// to draw. Network matches need a shorter delay, because they draw these frames before the match begins.
class ClientGameStartState : public core::Implements<match::IClientGameStartState, core::IDisposable> {
public:
    ClientGameStartState(core::Scheduler& scheduler, shell::ILoadScreenPresenter* loadScreen,
                         shell::IUiSoundController& sounds, IFullscreenFade& fade,
                         reports::IGameAnalyticsHelper* records, const players::MatchInfo& match)
        : _scheduler(scheduler),
          _loadScreen(loadScreen),
          _sounds(sounds),
          _fade(fade),
          _records(records),
          _match(match) {}

    void Enter(match::GameplayContext&) override {
        if (_records) {
            _records->BattleStart(_match.GameMode);
        }
        const float coveredSeconds = _match.GameplayType == game::EGameplayType::Network ? 0.2f : 0.8f;
        _scheduler.After(_delay, coveredSeconds, [this] {
            _sounds.Play(shell::EUiAudioClipKind::StartMatch);
            Lighten();
            if (_loadScreen) {
                _loadScreen->Hide();
            }
        });
    }
    void Dispose() override { _delay.End(); }

protected:
    virtual void Lighten() {
        constexpr float LighteningSeconds = 1.1f;
        _fade.FadeToLight(LighteningSeconds);
    }

private:
    core::Scheduler& _scheduler;
    shell::ILoadScreenPresenter* _loadScreen;
    shell::IUiSoundController& _sounds;
    IFullscreenFade& _fade;
    reports::IGameAnalyticsHelper* _records; // null in replays
    const players::MatchInfo& _match;
    core::Lifetime _delay;
};

class ClientGameProcessState final : public core::Implements<match::IClientGameProcessState> {
public:
    ClientGameProcessState(IRespawnPanelController& respawnPanel, reports::IFpsQualitySessionListener& frames,
                           const players::MatchInfo& match)
        : _respawnPanel(respawnPanel), _frames(frames), _match(match) {}

    void Enter(match::GameplayContext&) override {
        _frames.BeginSession();
        _respawnPanel.Activate(GameplayPhaseOf(_match.GameMode));
    }

private:
    IRespawnPanelController& _respawnPanel;
    reports::IFpsQualitySessionListener& _frames;
    const players::MatchInfo& _match;
};

/// Ends the frame rate measurement, and shows the end of the match for a moment, longer if the match is paused
/// meanwhile. Then opens the results, or exits if the match was a replay.
class ClientGameOverState final : public core::Implements<match::IClientGameOverState> {
public:
    ClientGameOverState(shell::WindowsController& windows, meta::IBattleFinishDataBuilder* result,
                        const match::ILocalPlayerTeamProvider& team, const match::IGameOverController& gameOver,
                        const match::ICommonSettingsHelper& settings, reports::IFpsQualitySessionListener& frames,
                        const shell::MatchPause* pause, shell::IGameModeExitMediator& exit,
                        const IRespawnCameraController& deaths, shell::ILoadScreenPresenter* loadScreen,
                        const players::MatchInfo& match, IRespawnPanelController& respawnPanel,
                        shell::IAudioDucking& ducking, const players::ILocalPlayerProvider& localPlayer,
                        IFullscreenFade& fade)
        : _windows(windows),
          _result(result),
          _team(team),
          _gameOver(gameOver),
          _settings(settings),
          _frames(frames),
          _pause(pause),
          _exit(exit),
          _deaths(deaths),
          _loadScreen(loadScreen),
          _match(match),
          _respawnPanel(respawnPanel),
          _ducking(ducking),
          _localPlayer(localPlayer),
          _fade(fade) {}

    void Enter(match::GameplayContext& context) override {
        const bool isOnline = _match.GameplayType == game::EGameplayType::Network;
        if (isOnline && _loadScreen && _loadScreen->IsShown()) { // the match ended before it was visible here
            const bool wasCut = _gameOver.GameOverInfo().GameOverType == match::EGameOverType::Cut;
            // Players who didn't take part leave at once, as does everyone if the match was cut short. All others still
            // get to see the result.
            if (wasCut || _localPlayer.EntityId().IsNull()) {
                _isShown = true;
                return _exit.Exit();
            }
            _fade.FadeToLight(0);
            _loadScreen->Hide();
        }
        _frames.EndSession();
        _respawnPanel.Activate(EPanelsFsmState::GameOver); // hides the crosshair
        if (_result) {
            _result->Build(_team.GetRoundResult(_gameOver.GameOverInfo().WinnerTeam));
        }
        context.Pause = _deaths.DeathSecondsLeft() + _settings.CommonSettings().DelayBeforeShowBattleResult;
    }

    bool Update(match::GameplayContext& context, float deltaTime) override {
        if (_isShown || (_pause && _pause->IsPaused())) {
            return false;
        }
        context.Pause -= deltaTime;
        if (context.Pause <= 0) {
            _isShown = true;
            if (_result) {
                ShowResult(*_result->CurrentModel());
            } else {
                _exit.Exit();
            }
        }
        return false;
    }

private:
    void ShowResult(const meta::BattleFinishModel& result) {
        constexpr float MusicSeconds = 2;
        // Fades the music back in, after the end of the match silenced it.
        _ducking.Raise(shell::EDuckingCause::MatchEnd, MusicSeconds);
        if (result.IsMatchOngoing) {
            _windows.Window<shell::IMatchEarnings, meta::GameResultModel>().Open(result.GameResult);
        } else {
            _windows.Window<shell::IMatchResult, meta::BattleFinishModel>().Open(result);
        }
    }

    shell::WindowsController& _windows;
    meta::IBattleFinishDataBuilder* _result; // null in replays
    const match::ILocalPlayerTeamProvider& _team;
    const match::IGameOverController& _gameOver;
    const match::ICommonSettingsHelper& _settings;
    reports::IFpsQualitySessionListener& _frames;
    const shell::MatchPause* _pause;
    shell::IGameModeExitMediator& _exit;
    const IRespawnCameraController& _deaths;
    shell::ILoadScreenPresenter* _loadScreen;
    const players::MatchInfo& _match;
    IRespawnPanelController& _respawnPanel;
    shell::IAudioDucking& _ducking;
    const players::ILocalPlayerProvider& _localPlayer;
    IFullscreenFade& _fade;
    bool _isShown = false;
};

} // namespace battle
