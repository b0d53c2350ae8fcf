#include "app/game/Scenes.h"

#include "app/game/MatchInstallers.h"
#include "battle/installers/SharedInstaller.h"
#include "battle/map/Map.h"
#include "battle/players/PlayerInstallerView.h"
#include "core/modes/SceneInfo.h"
#include "debugging/DebugInstaller.h"
#include "menu/MenuInstaller.h"
#include "sandbox/SandboxInstallers.h"
#include "shell/installers/MediatorsInstaller.h"
#include "shell/installers/ProjectInstaller.h"
#include "shell/startup/ContainerInitializer.h"
#include "shell/startup/SplashScreenView.h"
#include "storage/DataProviderInstaller.h"
#include "storage/DataServices.h"

namespace app {

namespace {

using platform::Scene;
using shell::Installation;
using shell::Installations;

constexpr const char* Initialization = "Initialization";

template <class T>
inline const Installation run = &core::RawInstaller::Install<T>;

/// What lives as long as the program. Each needs some of what stands before it.
Installations ProjectParts(GameSettings& settings, shell::FirstMatch& firstMatch) {
    Installations parts{
        settings.keepsSettings ? run<storage::DataProviderInstaller>
                               : [](core::Container& project) { project.Bind<storage::MemoryDataService>(); },
        run<shell::ProjectInstaller>, [&](core::Container& project) { project.BindInstance(firstMatch); }};
    if (settings.sight) {
        parts.insert(parts.end(), {run<shell::ScreensInstaller>,
                                   [&](core::Container& project) { project.BindInstance(*settings.sight); },
                                   run<sandbox::ProjectPartsInstaller>, run<PlayedMatchesInstaller>});
    } else {
        parts.push_back(run<WatchedMatchesInstaller>);
    }
    return parts;
}

/// What every match has, besides its logic. The later ones replace some of what the earlier ones bind.
Installations BattleParts(bool isSeen, bool isDebug) {
    if (!isSeen) {
        return {run<shell::MediatorsInstaller>, run<MatchInstaller>};
    }
    Installations parts{run<MatchInstaller>, run<sandbox::MatchPartsInstaller>, run<battle::PlayerInstallerView>,
                        run<battle::SharedInstaller>, run<menu::BattleMenuInstaller>};
    if (isDebug) {
        parts.push_back(run<debugging::RawDebugInstaller>);
    }
    return parts;
}

} // namespace

void RegisterScenes(platform::Host& host, core::IConfigReader& reader, GameSettings& settings,
                    shell::FirstMatch& firstMatch) {
    platform::SceneTree& tree = host.Tree();
    tree.RegisterScene(
        FirstScene, {[&host](Scene& scene) {
            scene.Add(shell::SplashScreenView::ObjectName).Add<shell::SplashScreenView>(host, Initialization);
        }});
    tree.RegisterScene(
        Initialization, {[&](Scene& scene) {
            scene.Add("Context").Add<shell::ContainerSceneContext>(Installations{run<shell::InitializationInstaller>});
            scene.Add(shell::ContainerInitializer::ObjectName)
                .Add<shell::ContainerInitializer>(
                    host, reader, Installations{run<shell::GameSettingsInstaller>, run<shell::SharedDataInstaller>},
                    ProjectParts(settings, firstMatch));
        }});

    const bool isSeen = settings.sight.has_value();
    tree.RegisterScene("Battle", {[isSeen, isDebug = settings.isDebug](Scene& scene) {
                           scene.Add("Context").Add<shell::ContainerSceneContext>(BattleParts(isSeen, isDebug));
                       }});
    tree.RegisterScene("Menu", {[](Scene& scene) {
                           scene.Add("Context").Add<shell::ContainerSceneContext>(
                               Installations{run<shell::MediatorsInstaller>, run<menu::MenuInstaller>});
                       }});
    using core::SceneInfoDatabaseAssets;
    const auto scenes = reader.GetData<SceneInfoDatabaseAssets>(SceneInfoDatabaseAssets::ConfigName);
    for (const core::SceneLoadingInfo& info : scenes.SceneLoadingInfos) {
        tree.RegisterScene(info.SceneWithMap, isSeen && info.Scene != core::EScene::Menu2D
                                                  ? battle::MapSteps(reader, info.SceneWithMap)
                                                  : std::vector<platform::SceneStep>());
    }
}

} // namespace app
