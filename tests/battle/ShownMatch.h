#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/BodyView.h"
#include "battle/players/PlayerInstallerView.h"
#include "battle/players/Roster.h"
#include "battle/players/TeamStyles.h"
#include "battle/players/animation/CharacterContextAnimationHandler.h"
#include "battle/weapons/WeaponViews.h"
#include "bots/BotsInstaller.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/engine/EngineMediatorsInstaller.h"
#include "core/engine/IPool.h"
#include "core/random/RandomProvider.h"
#include "match/ProjectInstaller.h"
#include "match/SampleMatch.h"
#include "physics/binding/DebugDrawEngine.h"
#include "physics/binding/EngineUpdateProvider.h"
#include "physics/binding/PhysViewSync.h"
#include "physics/scene/PhysSceneHelper.h"
#include "platform/host/Host.h"
#include "players/input/PlayerInput.h"
#include "players/registry/PlayerServices.h"

namespace battle {

/// A match with everything that shows it, which nobody looks at. Its bots stand still.
struct ShownMatch {
    explicit ShownMatch(double framesPerSecond = 60) : frameSeconds(1 / framesPerSecond) {
        Play(0.2);
        self = match.Players().front();
        enemy = match.Players().back();
    }

    struct Settings final : core::Implements<shell::IGameSettingsProvider, shell::ILocalPlayerProfileStorage> {
        shell::GameSettingsData& Data() override { return data; }
        void Save() override {}
        const std::string& PlayerNickname() const override { return profile.PlayerNickname; }
        void SetPlayerNickname(const std::string& nickname) override { profile.PlayerNickname = nickname; }
        const std::string& SkinName() const override { return profile.SkinName; }
        void SetSkinName(const std::string& name) override { profile.SkinName = name; }
        inventory::ERarity SkinRarity() const override { return profile.SkinRarity; }
        void SetSkinRarity(inventory::ERarity rarity) override { profile.SkinRarity = rarity; }
        bool PlayerIsTester() const override { return false; }

        shell::GameSettingsData data{.QualitySettings = 2};
        shell::PlayerProfileData profile{"Ada", "Player"};
    };

    struct Pool final : core::Implements<core::IPool> {
        explicit Pool(platform::Host& host) : host(host) {}
        platform::SceneObject& Spawn(std::string_view name) override {
            return host.Templates().Create(name, host.Tree());
        }
        void Despawn(platform::SceneObject& object) override { object.Destroy(); }
        platform::Host& host;
    };

    struct Eye final : core::Implements<IMainCameraProvider> {
        explicit Eye(platform::Host& host) : camera(host.Tree().Add("Camera").Add<platform::Camera>()) {}
        platform::Camera& Get() const override { return camera; }
        platform::Camera& camera;
    };

    core::Container& Project() {
        project.BindInstance(host.Tree().Add("UpdateProvider").Add<physics::EngineUpdateProvider>(host.Clock()));
        project.BindInstance(host);
        project.BindInstance(host.Clock());
        project.BindInstance(host.Scheduler());
        project.BindInstance(host.Tree());
        project.BindInstance(reader);
        project.Bind<match::ModeChoice>().AndSelf();
        project.Bind<Settings>().AndSelf();
        core::RawInstaller::Install<match::RawContainerProjectInstaller>(project);
        core::RawInstaller::Install<bots::RawBotsDataInstaller>(project);
        project.Build();
        return project;
    }
    static void AddViews(core::Container& container) {
        container.Bind<bots::BotLoadoutProvider>().AndSelf();
        container.Bind<LocalPlayerInfoFactory>();
        container.Bind<Pool>();
        container.Bind<Eye>();
        core::RawInstaller::Install<PlayerInstallerView>(container);
        core::RawInstaller::Install<core::EngineMediatorsInstaller>(container);
        container.Bind<physics::PhysViewSync::Settings>();
        container.Bind<physics::PhysViewSync>().AndSelf();
        container.Bind<TeamUiStyleDatabase>();
        container.Bind<TeamColorStyleProvider>();
        container.Bind<CharacterContextAnimationHandler>();
    }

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

    template <class T>
    T& Get() {
        return match.Container().Get<T>();
    }
    template <class T>
    T& Of(core::EntityId player) {
        return *Get<core::EntitiesContext>().Get<T>(player);
    }
    void Place(core::EntityId player, const core::Vector3& position, const core::Quaternion& turn = {}) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, position, turn);
    }

    double frameSeconds;
    platform::Host host;
    core::ConsoleConfigReader reader{core::DataPath("Configs")};
    core::Container project;
    match::SampleMatch match{Project(), {.HasLocalPlayer = true}, AddViews};
    core::EntityId self;
    core::EntityId enemy;
};

} // namespace battle
