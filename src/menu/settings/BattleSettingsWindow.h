#pragma once

#include "menu/MessagePopUp.h"
#include "menu/settings/SettingsWindow.h"
#include "meta/results/BattleFinish.h"
#include "platform/ui/pieces/RowPlace.h"
#include "shell/scenes/GameModeExitMediator.h"

namespace menu {

/// The menu of a match: its settings, and the ways on and out.
class BattleSettingsWindowPresenter final : public core::Extends<SettingsWindowPresenter, shell::IMatchMenu> {
public:
    BattleSettingsWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                                  platform::Host& host, shell::IGameSettingsProvider& settings,
                                  shell::IAudioSettingsController& audio, shell::ITranslator& translator,
                                  const match::ABTestConfig& build, const shell::ILocalPlayerProfileStorage& profile,
                                  shell::NotificationEventObserver& reminders, shell::IGameModeExitMediator& exit,
                                  const meta::IBattleFinishDataBuilder* finish, const game::IGameModeSwitcher& mode)
        : Extends(canvas, windows, host, settings, audio, translator, build, profile, reminders, nullptr, nullptr),
          _exit(exit),
          _finish(finish),
          _mode(mode) {
        view.exits.Object().SetActive(true);
        view.close.Object().SetActive(false);
        view.rename.Object().Get<platform::RowPlace>().row.Object().SetActive(false); // others know one by that name
        if (mode.GameplayType() == game::EGameplayType::Network) {
            view.version.Set("Windows/Settings.NoPause");
        }
    }

    void Subscribe() override {
        Extends::Subscribe();
        view.goOn.OnClick.Subscribe(subscribed, [this] { windows.Back(); });
        view.leave.OnClick.Subscribe(subscribed, [this] {
            const bool isAtStake = _finish && !_finish->CurrentModel(); // what is over or only watched can't be lost
            isAtStake ? AskToLeave() : _exit.Exit();
        });
    }

private:
    void AskToLeave() {
        const bool isLesson = _mode.CurrentGameMode() == game::EGameMode::Tutorial;
        windows.Window<IMessagePopUpWindowPresenter, MessageRequest>().Open(
            {.Caption = isLesson ? "Windows/Leave.Lesson" : "Windows/Leave",
             .Message = isLesson ? "Windows/Leave.Lesson.Message" : "Windows/Leave.Message",
             .CancelLabel = "Windows/Settings.GoOn",
             .ActionLabel = isLesson ? "Windows/Leave.Lesson.Skip" : "Windows/Settings.Leave",
             .IsFarewell = true,
             .Callback = [this](EMessageBoxRequestState answer) {
                 if (answer == EMessageBoxRequestState::Accepted) {
                     _exit.Exit();
                 }
             }});
    }

    shell::IGameModeExitMediator& _exit;
    const meta::IBattleFinishDataBuilder* _finish; // null for who only watches
    const game::IGameModeSwitcher& _mode;
};

} // namespace menu
