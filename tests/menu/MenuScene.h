/*
 * Builds a menu scene whose surroundings are replaced by one recording object. GameAround stands
 * behind seven interfaces: it keeps the chosen modes, volumes and settings in public fields, and
 * does nothing for music, clips and the load screen. MenuScene binds it with a windowless host, a
 * store in memory and the services the menu needs, and then runs the given installer. The
 * constructor only binds, so whoever derives from it or uses it still has to call scene.Build()
 * and then move time on with Frame().
 */
#pragma once

#include "core/installers/MediatorsInstaller.h"
#include "core/modes/GameModeEvents.h"
#include "match/ABTestConfig.h"
#include "menu/MenuInstaller.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"
#include "shell/connection/ConnectionInstaller.h"
#include "shell/connection/ConnectionSettings.h"
#include "shell/language/Translator.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/settings/Settings.h"
#include "storage/AnalyticsController.h"
#include "storage/DataServices.h"
#include "storage/HeardReports.h"

/// What the menu asks of the rest of the game: remembers what it was told.
struct GameAround : core::Implements<core::IGameModeSwitcher, core::IGameModeSettingsStorage,
                                     shell::IGameSettingsProvider, shell::IAudioSettingsController,
                                     shell::IUiSoundController, shell::IMusicController, shell::ILoadScreenPresenter> {
    core::EGameMode CurrentGameMode() const override { return current; }
    core::EScene CurrentScene() const override { return core::EScene::Menu2D; }
    core::EGameplayType GameplayType() const override { return core::EGameplayType::Local; }
    // The three ways to switch record the mode alone. The scene is dropped, so a test can't tell
    // from here which scene was asked for.
    void SwitchForLocalRandomScene(core::EGameMode gameMode) override { current = gameMode; }
    void SwitchForLocal(core::EGameMode gameMode, core::EScene) override { current = gameMode; }
    void SwitchForLocalForced(core::EGameMode gameMode, core::EScene) override { current = gameMode; }
    // The callback is discarded, so a switch of mode changes the field but notifies nobody.
    void Subscribe(std::function<void(core::EGameMode)>) override {}
    void Unsubscribe() override {}

    core::EGameMode SelectedGameMode() const override { return selected; }
    core::EGameSubMode SelectedGameSubMode() const override { return {}; }
    void SetGameMode(core::EGameMode gameMode, core::EGameSubMode, int32_t) override { selected = gameMode; }

    // Hands out the live data, so a change made by a window shows in settings at once. Save()
    // merely counts, which lets a test tell changing from saving.
    shell::GameSettingsData& Data() override { return settings; }
    void Save() override { ++saves; }

    float MusicVolume() const override { return music; }
    void SetMusicVolume(float volume) override { music = volume; }
    float SoundVolume() const override { return sound; }
    void SetSoundVolume(float volume) override { sound = volume; }
    bool MusicIsEnabled() const override { return true; }
    bool SoundIsEnabled() const override { return true; }

    void Play(shell::EUiAudioClipKind) override {}
    void PlayMusic(const core::SoundId&, bool) override {}
    void Fade(float, float) override {}
    void FadeBack(float) override {}
    void StopMusic() override {}

    void StartLoad(core::EScene, core::EGameMode) override {}
    void SetProgress(float) override {}
    void SetOperation(std::shared_ptr<const platform::SceneLoading>) override {}
    void ShowFailure(const std::string&, std::function<void()>) override {}
    void Hide() override {}

    // Differs from the preselected mode below, so a test can see whether play was really pressed.
    core::EGameMode current = core::EGameMode::Menu2D;
    core::EGameMode selected = core::EGameMode::Deathmatch;
    shell::GameSettingsData settings;
    int saves = 0;
    float music = 0.5f;
    float sound = 0.8f;
};

/// A scene with a menu, in a host without a window.
template <class Installer>
struct MenuScene {
    MenuScene() {
        scene.BindInstance(host);
        scene.BindInstance(host.Clock());
        scene.BindInstance(host.Scheduler());
        scene.BindInstance(host.Tree());
        scene.BindInstance(game);
        scene.BindInstance(store);
        scene.Bind<shell::Translator>();
        scene.Bind<match::ABTestConfig>();
        core::RawInstaller::Install<shell::ConnectionInstaller>(scene);
        scene.Bind<shell::ServerTimeoutsConfig>(); // without addresses
        scene.Bind<shell::SocialSettings>();
        scene.Bind<storage::AnalyticsController>();
        scene.BindInstance(reports);
        core::RawInstaller::Install<menu::ConnectionScreensInstaller>(scene);
        core::RawInstaller::Install<core::MediatorsInstaller>(scene);
        // Comes last, after everything above has been bound to the scene.
        core::RawInstaller::Install<Installer>(scene);
    }

    void Frame() {
        // Input that a test sets before calling Frame() is still there while the host advances.
        // BeginFrame() follows, ready for the input of the next frame.
        host.Advance(1.0 / 60);
        host.Input().BeginFrame();
    }

    platform::Host host;
    GameAround game;
    storage::MemoryDataService store;
    HeardReports reports;
    // Declared last and so destroyed first, while the host, the game, the store and the reports
    // bound to it by instance still exist.
    core::Container scene;
};
