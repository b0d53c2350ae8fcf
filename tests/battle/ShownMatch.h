/*
 * Starts a match with its views on a platform host that tests step frame by frame. The match
 * member gets two callbacks: AddTo fills the project container with host services, settings and
 * meta bindings, while AddViews, followed by addMore, fills the container of a match. The
 * constructor then plays 0.2 seconds before it picks the two players. After that, tests advance
 * time with Play and reach services and components through Get and Of.
 */
#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/installers/SharedInstaller.h"
#include "battle/players/BodyView.h"
#include "battle/players/PlayerInstallerView.h"
#include "battle/players/Roster.h"
#include "battle/weapons/WeaponViews.h"
#include "bots/AiModelDatabase.h"
#include "bots/BotsInstaller.h"
#include "core/random/RandomProvider.h"
#include "core/time/DateTime.h"
#include "match/GameModesConfig.h"
#include "match/host/StandaloneMatch.h"
#include "meta/MetaInstaller.h"
#include "physics/binding/EngineUpdateProvider.h"
#include "physics/scene/PhysSceneHelper.h"
#include "platform/host/Host.h"
#include "players/TestRecords.h"
#include "players/input/PlayerInput.h"
#include "players/registry/PlayerServices.h"
#include "reports/AnalyticsController.h"
#include "reports/ReportCapture.h"
#include "shell/installers/ProjectInstaller.h"
#include "shell/resources/ResourcesInstallers.h"
#include "shell/settings/SettingsInstaller.h"
#include "storage/DataServices.h"
#include "storage/StatisticsManager.h"

namespace battle {

/// A match with all its views, but without a window. Bots stand still.
struct ShownMatch {
    // framesPerSecond must be positive, because its inverse is the length of a frame: 60 gives
    // steps of about 0.0167 seconds. A null addMore adds nothing.
    explicit ShownMatch(double framesPerSecond = 60, void (*addMore)(core::Container&) = nullptr,
                        game::EGameplayType type = game::EGameplayType::Local)
        : frameSeconds(1 / framesPerSecond), addMore(addMore), type(type) {
        Play(0.2);
        self = match.Players().front();
        // With two teams of five, indices 0 to 4 are the local player's team, so the last player
        // is an opponent.
        enemy = match.Players().back();
    }

    /// A camera that stays where a test puts it.
    struct Eye final : core::Implements<IMainCameraProvider> {
        explicit Eye(platform::Host& host) : camera(host.Tree().Add("Eye").Add<platform::Camera>()) {}
        platform::Camera& Get() const override { return camera; }
        platform::Camera& camera;
    };

    /// Sets numbers that tests rely on, and that designers may change in data/ at any time.
    static void SetNumbers(core::Container& project) {
        players::SetAbility(project, "Passive.InvulnerabilityOnSpawn", {2});
        for (bots::BotArsenalModel& arsenal : project.Get<bots::BotArsenalDatabaseAssets>().Models) {
            arsenal.PassiveAbilities.clear(); // some of them are visible
        }
        project.Get<players::CharacterModelDatabaseAssets>().Characters.front().CaptureFlagSpeed = 1;
        auto& modes = project.Get<match::GameModesConfig>();
        // Applies the shared values to each variant of a mode, then lets set change what is
        // specific to that mode. A respawn takes 3 seconds, so tests that wait for 6 can expect
        // victims to be back.
        const auto forEach = [](auto& variants, int32_t teamSize, auto set) {
            for (auto& variant : variants) {
                variant.CommonSettings.PlayersTeamSettings.TeamSize = teamSize;
                variant.CommonSettings.WaitForRespawn = 3;
                set(variant);
            }
        };
        forEach(modes.DeathmatchSettingsList, 5, [](match::DeathmatchSettings& mode) { mode.ScorePerKill = 1; });
        forEach(modes.SoloDeathmatchSettingsList, 10, [](match::DeathmatchSettings& mode) {
            mode.ScorePerKill = 1;
            mode.ScoreLimit = 15;
        });
        forEach(modes.GunfightSettingsList, 5, [](match::GunfightSettings& mode) { mode.CaptureTheFlagDuration = 5; });
        forEach(modes.DominationSettingsList, 5, [](match::DominationSettings& mode) {
            mode.CommonSettings.MatchDuration = 300;
            mode.CapturePointDuration = 10;
        });
    }

    // Can run while match is still being constructed. It may use host, which is declared earlier,
    // but not the member project, which is bound after match and is hidden by the parameter here.
    void AddTo(core::Container& project) {
        project.BindInstance(host.Tree().Add("UpdateProvider").Add<physics::EngineUpdateProvider>(host.Clock()));
        project.BindInstance(host);
        project.BindInstance(host.Clock());
        project.BindInstance(host.Scheduler());
        project.BindInstance(host.Tree());
        project.BindInstance(host.Lines());
        project.Bind<storage::MemoryDataService>();
        project.Bind<storage::StatisticsManager>();
        core::RawInstaller::Install<shell::GameSettingsInstaller>(project);
        core::RawInstaller::Install<shell::SharedDataInstaller>(project);
        // The databases must be bound by now, and what is installed below finds the changed
        // values.
        SetNumbers(project);
        core::RawInstaller::Install<shell::ResourcesInstaller>(project);
        core::RawInstaller::Install<shell::SettingsInstaller>(project);
        project.Bind<core::ServerDateTimeProvider>();
        project.Bind<ReportCapture>();
        project.Bind<reports::AnalyticsController>();
        core::RawInstaller::Install<meta::MetaInstaller>(project);
        project.Build();
    }
    static void AddViews(core::Container& container) {
        container.Bind<bots::BotLoadoutProvider>().AndSelf();
        container.Bind<LocalPlayerInfoFactory>();
        core::RawInstaller::Install<PlayerInstallerView>(container);
        core::RawInstaller::Install<SharedInstaller>(container);
        container.Bind<Eye>();
    }

    // Advances whole frames until at least the given time has passed, and calls watch after each
    // one. At 60 frames per second, 0.02 seconds takes two frames, as 0.0167 is still below 0.02;
    // zero seconds takes none.
    template <class F>
    void Play(double seconds, F watch) {
        for (double passed = 0; passed < seconds; passed += frameSeconds) {
            host.Advance(frameSeconds);
            watch();
        }
    }
    void Play(double seconds) {
        Play(seconds, [] {});
    }

    // Asks the container of the current match, so a reference obtained here belongs to that match
    // and must be fetched again after SwitchTo.
    template <class T>
    T& Get() {
        return match.Container().Get<T>();
    }
    // The player must have a T, because the result is dereferenced at once.
    template <class T>
    T& Of(core::EntityId player) {
        return *Get<core::EntitiesContext>().Get<T>(player);
    }
    void Place(core::EntityId player, const core::Vector3& position, const core::Quaternion& turn = {}) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, position, turn);
    }

    double frameSeconds;
    void (*addMore)(core::Container&); // adds bindings to each match
    game::EGameplayType type;
    platform::Host host;
    // Must stay below type, addMore and host, since its initializer and callbacks use them, and
    // C++ initializes members in the order of declaration.
    match::StandaloneMatch match{
        {.GameMode = game::EGameMode::Deathmatch, .Scene = game::EScene::DeathmatchDay, .GameplayType = type},
        {.HasLocalPlayer = true},
        [this](core::Container& container) {
            AddViews(container);
            if (addMore) {
                addMore(container);
            }
        },
        [this](core::Container& container) { AddTo(container); }};
    core::Container& project = match.container;
    core::EntityId self;
    core::EntityId enemy;
};

} // namespace battle
