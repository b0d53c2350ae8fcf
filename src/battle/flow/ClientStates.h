#pragma once

#include "core/modes/GameModeEvents.h"
#include "match/CommonSettings.h"
#include "match/states/GameplayStates.h"
#include "shell/connection/MatchPause.h"
#include "shell/scenes/LoadScreen.h"

// What the device does while a match goes its way.

namespace battle {

/// Takes the load screen away as soon as everybody is there.
class ClientGameStartState final : public core::Implements<match::IClientGameStartState> {
public:
    explicit ClientGameStartState(shell::ILoadScreenPresenter* loadScreen) : _loadScreen(loadScreen) {}

    void Exit(match::GameplayContext&) override {
        if (_loadScreen) {
            _loadScreen->Hide();
        }
    }

private:
    shell::ILoadScreenPresenter* _loadScreen;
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
