/*
 * Holds the small services that carry the menu from a loaded scene to a usable main window, and
 * some that work alongside it. `Menu2DScenePreloader` fetches pictures, `MenuStart` starts the
 * chain of startup steps, and `FinalStartupController` ends it by opening the main window. From
 * then on `StorageWarning` watches for trouble with saved data, and `ButtonSounds` answers
 * presses. They share no state with each other and work through the services passed to their
 * constructors.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"
#include "menu/MainWindow.h"
#include "menu/MessagePopUp.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"
#include "shell/connection/InternetConnectionController.h"
#include "shell/notifications/Notifications.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/scenes/MapImages.h"
#include "shell/scenes/ScenePreloader.h"
#include "shell/startup/StartupControllers.h"
#include "storage/StoredSettings.h"

namespace menu {

/// Starts the menu once its scene has loaded: plays the music and runs the startup steps, the last of which opens the
/// main window.
class MenuStart final : public core::Implements<game::IGameModeLoadedListener, core::IDisposable> {
public:
    MenuStart(shell::IStartupControllersChain& startup, shell::IMusicController& music)
        : _startup(startup), _music(music) {}

    // The mode is ignored. The music is started first, so the request is made before any startup
    // step runs.
    void OnSceneLoaded(game::EGameMode) override {
        _music.PlayMusic(game::SoundId("LobbyMusic"), true);
        _startup.Start();
    }
    void Dispose() override { _music.StopMusic(); }

private:
    shell::IStartupControllersChain& _startup;
    shell::IMusicController& _music;
};

/// Loads the images for the menu's windows.
class Menu2DScenePreloader final : public core::Implements<shell::IScenePreloader> {
public:
    explicit Menu2DScenePreloader(shell::MapImages& pictures) : _pictures(pictures) {}

    // Each `co_await` finishes before the next load begins, so the pictures are loaded one at a
    // time, the background first. The routine uses `_pictures` after every pause, so this object
    // must outlive it.
    core::Routine Run() override {
        co_await _pictures.PreloadBackground(game::EScene::Menu2D);
        for (const match::PlayableMode& mode : match::GameModeHelper::GetOfferedModes()) {
            co_await _pictures.PreloadMode(mode.Mode);
        }
    }

private:
    shell::MapImages& _pictures;
};

/// The last startup step: hides the load screen and opens the main window.
class FinalStartupController final : public core::Implements<shell::IStartupController> {
public:
    FinalStartupController(shell::ILoadScreenPresenter& loadScreen, shell::WindowsController& windows,
                           shell::IInternetConnectionController& connection, shell::NotificationBuilder& reminders)
        : _loadScreen(loadScreen), _windows(windows), _connection(connection), _reminders(reminders) {}

    // The load screen goes before the main window opens, and the connection checks start after
    // that. `_isComplete` is set last, so the step doesn't count as complete while any of this is
    // still running.
    void Run() override {
        _reminders.Build();
        _loadScreen.Hide();
        _windows.Window<MainWindowPresenter>().Open();
        _connection.Start();
        _isComplete = true;
    }
    bool StartupIsComplete() const override { return _isComplete; }

private:
    shell::ILoadScreenPresenter& _loadScreen;
    shell::WindowsController& _windows;
    shell::IInternetConnectionController& _connection;
    shell::NotificationBuilder& _reminders;
    bool _isComplete = false;
};

/// Warns the player in the main window if nothing can be saved, or if saved data was damaged.
class StorageWarning final : public core::Implements<core::IUpdatable> {
public:
    StorageWarning(storage::StoredSettings& store, shell::WindowsController& windows)
        : _store(store), _windows(windows) {}

    void Update(float) override {
        using enum storage::StoredSettings::ELoadProblem;
        // Returning here, before `TakeLoadProblem`, leaves a load problem in the store until the
        // main window is on top and the message can be shown.
        if (!_windows.WindowIsOnTop<MainWindowPresenter>()) {
            return;
        }
        // Losing data takes priority, and load problems are not taken while it lasts.
        if (_store.IsLosingData()) {
            // `std::exchange` sets the flag and returns its old value: false the first time, which
            // shows the message, and true from then on. The flag is never reset, so the warning
            // appears once in the life of this object.
            if (!std::exchange(_isShown, true)) {
                ShowMessage("Windows/Unsaved", "Windows/Unsaved.Message");
            }
        } else if (const auto damage = _store.TakeLoadProblem(); damage != None) {
            // Any problem other than `Restored` is reported as lost data. No flag guards this
            // message, so it relies on `TakeLoadProblem` handing over each problem once.
            ShowMessage("Windows/Damaged", damage == Restored ? "Windows/Damaged.Mended" : "Windows/Damaged.Lost");
        }
    }

private:
    void ShowMessage(const char* caption, const char* message) {
        _windows.Window<IMessagePopUpWindowPresenter, MessageInfo>().Open(
            {.Caption = caption, .Message = message, .ButtonLabel = "Windows/Ok"});
    }

    storage::StoredSettings& _store;
    shell::WindowsController& _windows;
    bool _isShown = false;
};

/// Plays a sound for every pressed button. Default buttons and back buttons have sounds of their own.
class ButtonSounds final : public core::Implements<core::IDisposable> {
public:
    // The handler keeps a reference to `sounds`, which must therefore outlive the subscription.
    // `host` is only needed here.
    ButtonSounds(platform::Host& host, shell::IUiSoundController& sounds) {
        host.Interface().OnPress.Subscribe(_lifetime, [&sounds](const platform::PointerTarget& pressed) {
            using enum shell::EUiAudioClipKind;
            // A button's own `PressSound` wins over its role. Without one, the back role is tested
            // before the default role, so a button with both plays `Close`.
            const auto* own = pressed.Object().Find<PressSound>();
            sounds.Play(own                         ? own->kind
                        : pressed.IsBackButton()    ? Close
                        : pressed.IsDefaultButton() ? ActionButtonClick
                                                    : ShortClick);
        });
    }

    // Ends the subscription, so no later press reaches `sounds`.
    void Dispose() override { _lifetime.End(); }

private:
    core::Lifetime _lifetime;
};

} // namespace menu
