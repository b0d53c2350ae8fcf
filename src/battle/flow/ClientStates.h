#pragma once

#include "battle/hud/Phases.h"
#include "core/mediation/Lifecycle.h"
#include "core/modes/GameModeEvents.h"
#include "core/runtime/Scheduler.h"
#include "match/CommonSettings.h"
#include "match/states/GameplayStates.h"
#include "players/registry/PlayerInfo.h"
#include "shell/audio/Sounds.h"
#include "shell/connection/MatchPause.h"
#include "shell/scenes/LoadScreen.h"

// What the device does while a match goes its way.

namespace battle {

/// Brings up the match's window while the map is being loaded.
class ClientInitializeState final : public core::Implements<match::IClientInitializeState> {
public:
    explicit ClientInitializeState(IPanelsFsm& panels) : _panels(panels) {}

    void Enter(match::GameplayContext&) override { _panels.Switch(EPanelsFsmState::Initialize); }

private:
    IPanelsFsm& _panels;
};

/// Lifts the load screen a moment after everybody has appeared: the first frames of a match take their time.
class ClientGameStartState final : public core::Implements<match::IClientGameStartState, core::IDisposable> {
public:
    ClientGameStartState(core::Scheduler& scheduler, shell::ILoadScreenPresenter* loadScreen,
                         shell::IUiSoundController& sounds)
        : _scheduler(scheduler), _loadScreen(loadScreen), _sounds(sounds) {}

    void Enter(match::GameplayContext&) override {
        constexpr float CoveredSeconds = 0.8f;
        _scheduler.After(_lift, CoveredSeconds, [this] {
            _sounds.Play(shell::EUiAudioClipKind::StartMatch);
            if (_loadScreen) {
                _loadScreen->Hide();
            }
        });
    }
    void Dispose() override { _lift.End(); }

private:
    core::Scheduler& _scheduler;
    shell::ILoadScreenPresenter* _loadScreen;
    shell::IUiSoundController& _sounds;
    core::Lifetime _lift;
};

class ClientGameProcessState final : public core::Implements<match::IClientGameProcessState> {
public:
    ClientGameProcessState(IPanelsFsm& panels, IRespawnPanelController& respawnPanel, const players::MatchInfo& match)
        : _panels(panels), _respawnPanel(respawnPanel), _match(match) {}

    void Enter(match::GameplayContext&) override {
        const EPanelsFsmState phase = PhaseOfPlay(_match.GameMode);
        _respawnPanel.Activate(phase);
        _panels.Switch(phase);
    }

private:
    IPanelsFsm& _panels;
    IRespawnPanelController& _respawnPanel;
    const players::MatchInfo& _match;
};

/// Shows the result for a while, and then plays the same again, on another map if there is one. A pause holds it, too.
class ClientGameOverState final : public core::Implements<match::IClientGameOverState> {
public:
    ClientGameOverState(core::IGameModeSwitcher& switcher, const match::ICommonSettingsHelper& settings,
                        const shell::MatchPause* pause)
        : _switcher(switcher), _settings(settings), _pause(pause) {}

    void Enter(match::GameplayContext& context) override {
        constexpr float ReadingSeconds = 5;
        context.Pause = _settings.CommonSettings().DelayBeforeShowBattleResult + ReadingSeconds;
    }

    bool Update(match::GameplayContext& context, float deltaTime) override {
        if (_pause && _pause->IsPaused()) {
            return false;
        }
        const bool isWaiting = context.Pause > 0;
        context.Pause -= deltaTime;
        if (isWaiting && context.Pause <= 0) {
            _switcher.SwitchForLocalRandomScene(_switcher.CurrentGameMode());
        }
        return false;
    }

private:
    core::IGameModeSwitcher& _switcher;
    const match::ICommonSettingsHelper& _settings;
    const shell::MatchPause* _pause; // null without a menu
};

} // namespace battle
