/*
 * Turns the game's settings into lists of installers and registers the scenes that run them. The
 * splash scene gets the name of the initialization scene, where ContainerInitializer receives the
 * installers for the whole program; the battle and menu scenes each get a context with a list of
 * their own. Scenes with maps come from configuration data. The lists are built inside the scenes'
 * steps, so they reflect the settings at that time, not at registration. The order within a list
 * matters, because later entries read or replace what earlier ones have bound.
 */
#include "app/game/Scenes.h"

#include "app/game/MatchInstallers.h"
#include "app/game/OnlinePlay.h"
#include "battle/hud/HudInstaller.h"
#include "battle/input/ControlsSettings.h"
#include "battle/installers/SharedInstaller.h"
#include "battle/map/Map.h"
#include "battle/players/PlayerInstallerView.h"
#include "game/scenes/SceneInfo.h"
#include "menu/MenuInstaller.h"
#include "meta/MetaInstaller.h"
#include "reports/Metrics.h"
#include "shell/external/ExternalData.h"
#include "shell/installers/MediatorsInstaller.h"
#include "shell/installers/ProjectInstaller.h"
#include "shell/language/Translator.h"
#include "shell/notifications/Notifications.h"
#include "shell/notifications/NotificationsInstaller.h"
#include "shell/saves/SavesInstaller.h"
#include "shell/startup/ContainerInitializer.h"
#include "shell/startup/SplashScreenView.h"
#include "storage/DataProviderInstaller.h"
#include "storage/SavedGames.h"
#include "storage/StoredSettings.h"

namespace app {

namespace {

using platform::Scene;
using shell::InstallFunction;
using shell::InstallFunctions;

// Makes an installer class usable as an element of the lists below. Naming it, as in
// run<menu::MenuInstaller>, installs nothing; that happens when the list is carried out.
template <class T>
inline const InstallFunction run = &core::RawInstaller::Install<T>;

/// Returns the installers for everything that lives as long as the program, in dependency order.
InstallFunctions ProjectParts(GameSettings& settings, storage::StoredSettings& memory, shell::FirstMatch& firstMatch) {
    // The lambdas in this list run after the function has returned. They capture nothing but its
    // reference parameters, and thus the caller's objects; a captured local variable would dangle.
    InstallFunctions parts{[&](core::Container& project) {
                               // Gives an empty path if the settings aren't kept, so the reports,
                               // textures and reminders below get no location among the user's
                               // files.
                               const auto file = [&](const char* name) {
                                   return settings.keepsSettings ? storage::UserFile(name) : std::filesystem::path();
                               };
                               if (settings.keepsSettings) {
                                   project.BindInstance(std::make_unique<storage::StoredSettings>(file("store.json")));
                               } else {
                                   // The caller's storage takes the place of store.json. The other
                                   // branch hands over a new object with its ownership, while this
                                   // one stays with the caller.
                                   project.BindInstance(memory);
                               }
                               project.BindInstance(std::make_unique<reports::FileMetricsClient::Settings>(
                                   reports::FileMetricsClient::Settings{file("reports.jsonl")}));
                               project.BindInstance(std::make_unique<shell::ExternalTextureStorage::Settings>(
                                   shell::ExternalTextureStorage::Settings{file("TextureStorage")}));
                               project.BindInstance(std::make_unique<shell::FileNotifications::Settings>(
                                   shell::FileNotifications::Settings{file("reminders.json")}));
                           },
                           run<storage::DataProviderInstaller>,
                           run<shell::ProjectInstaller>,
                           run<meta::MetaInstaller>,
                           [&](core::Container& project) { project.BindInstance(firstMatch); },
                           run<shell::ScreensInstaller>,
                           run<shell::SavesInstaller>,
                           [&](core::Container& project) {
                               // Disables saved games by removing their folder from the configuration. Otherwise, a
                               // game that doesn't keep its settings could still change the real player's synced ones.
                               if (!settings.keepsSettings) {
                                   // Get needs the configuration to be bound already, so this step
                                   // can't move to the front of the list.
                                   project.Get<storage::SavedGamesConfig>().Folder.clear();
                               }
                           },
                           run<shell::NotificationsInstaller>,
                           run<menu::ConnectionScreensInstaller>,
                           run<PlayedMatchesInstaller>,
                           run<OnlinePlayInstaller>,
                           [&](core::Container& project) {
                               project.BindInstance(settings.online);
                               // The request to record applies until a match has been recorded, even if the game
                               // restarts first.
                               if (settings.replays.RecordingEnabled) {
                                   // Takes the host from the settings that are bound so far,
                                   // before the next line binds settings.replays. The value is
                                   // written into the caller's settings, not into a copy.
                                   settings.replays.DownloadHost = project.Get<game::ReplaysSettings>().DownloadHost;
                                   project.BindInstance(settings.replays);
                               }
                               // Fills the record that PlayedMatchesInstaller has bound, instead
                               // of binding a second one. This step must therefore stay behind
                               // that installer.
                               if (settings.replay) {
                                   project.Get<net::GameRecordData>() = *settings.replay;
                               }
                           }};
    if (!settings.language.empty()) {
        parts.push_back([&](core::Container& project) {
            project.BindInstance(std::make_unique<shell::StartLanguage>(shell::StartLanguage{settings.language}));
        });
    }
    // Tools come last, so they find all the bindings above and can replace them.
    parts.insert(parts.end(), settings.projectTools.begin(), settings.projectTools.end());
    return parts;
}

/// Returns the installers for everything that a match needs in addition to its rules and physics: bots, display, sounds
/// and HUD. Later installers replace some bindings of earlier ones.
InstallFunctions BattleParts(const GameSettings& settings) {
    InstallFunctions parts{run<MatchInstaller>, run<battle::PlayerInstallerView>, run<battle::SharedInstaller>,
                           run<battle::HudInstaller>, run<menu::BattleMenuInstaller>};
    if (settings.helpsToAim) {
        // Changes the controls that an installer above has bound, for this match's container. The
        // flag isn't written back to the settings.
        parts.push_back([](core::Container& match) { match.Get<battle::PlayerControlsSettings>().HelpsMouse = true; });
    }
    parts.insert(parts.end(), settings.matchTools.begin(), settings.matchTools.end());
    return parts;
}

} // namespace

void RegisterScenes(platform::Host& host, core::IConfigReader& reader, GameSettings& settings,
                    storage::StoredSettings& memory, shell::FirstMatch& firstMatch) {
    platform::SceneTree& tree = host.Tree();
    // Each step runs after RegisterScenes has returned. Capturing a reference parameter refers to
    // the caller's object, which is why the arguments have to live as long as the scenes.
    tree.RegisterScene(FirstScene, {[&host](Scene& scene) {
                           scene.Add(shell::SplashScreenView::ObjectName)
                               .Add<shell::SplashScreenView>(host, shell::InitializationSceneName);
                       }});
    tree.RegisterScene(shell::InitializationSceneName, {[&](Scene& scene) {
                           scene.Add("Context").Add<shell::ContainerSceneContext>(
                               InstallFunctions{run<shell::InitializationInstaller>});
                           // Two lists are passed on separately: the game's settings and shared
                           // data, and then the parts of the project.
                           scene.Add(shell::ContainerInitializer::ObjectName)
                               .Add<shell::ContainerInitializer>(
                                   host, reader,
                                   InstallFunctions{run<shell::GameSettingsInstaller>, run<shell::SharedDataInstaller>},
                                   ProjectParts(settings, memory, firstMatch));
                       }});

    tree.RegisterScene("Battle", {[&settings](Scene& scene) {
                           scene.Add("Context").Add<shell::ContainerSceneContext>(BattleParts(settings));
                       }});
    tree.RegisterScene("Menu", {[&settings](Scene& scene) {
                           InstallFunctions parts{run<shell::MediatorsInstaller>, run<menu::MenuInstaller>};
                           parts.insert(parts.end(), settings.menuTools.begin(), settings.menuTools.end());
                           scene.Add("Context").Add<shell::ContainerSceneContext>(parts);
                       }});
    using game::SceneInfoDatabaseAssets;
    const auto scenes = reader.GetData<SceneInfoDatabaseAssets>();
    for (const game::SceneLoadingInfo& info : scenes.SceneLoadingInfos) {
        // A scene with EScene::Menu2D is registered too, but with an empty list of steps, since it
        // has no map to build. For the others, MapSteps gets the host's colliders, so the map can
        // be used by physics.
        tree.RegisterScene(info.SceneWithMap, info.Scene != game::EScene::Menu2D
                                                  ? battle::MapSteps(host.Colliders(), reader, info.SceneWithMap)
                                                  : std::vector<platform::SceneStep>());
    }
}

} // namespace app
