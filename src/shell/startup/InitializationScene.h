#pragma once

#include "core/config/IConfigReader.h"
#include "core/installers/Installers.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"
#include "meta/Hints.h"
#include "meta/Stored.h"
#include "meta/levels/Levels.h"
#include "platform/scene/SceneTree.h"
#include "reports/Analytics.h"
#include "shell/scenes/SceneSwitch.h"
#include "shell/settings/RemoteConfig.h"
#include "shell/startup/GameRestart.h"

#include <optional>

namespace shell {

/// The scene that creates the project's container.
inline constexpr const char* InitializationSceneName = "Initialization";

/// How the game begins, e.g. as requested on the command line.
struct FirstMatch {
    std::optional<players::MatchInfo> Match; // nullopt: the game starts with the mode from its settings
    bool TeachesNewPlayers = false; // new players start with the tutorial, unless `Match` or `JoinsOnlineMatch` is set
    bool JoinsOnlineMatch = false;  // the player joins others online; the menu offers the tutorial later
};

/// Removes the splash screen when the project is ready, and starts the first match, the tutorial or the menu.
class InitializationSceneController final : public core::Implements<core::IContainerInitializable> {
public:
    InitializationSceneController(core::Scheduler& scheduler, platform::SceneTree& tree,
                                  game::IGameModeSwitcher& switcher, IMatchStarter& matches,
                                  const match::StartingSceneSettings& start, FirstMatch* firstMatch,
                                  meta::Stored<meta::PlayerTutorialData>& tutorial,
                                  const meta::IPlayerLevelController& level, RemoteConfigProvider* remoteConfig,
                                  const match::ABTestConfig& tests, reports::IAnalytics& analytics,
                                  const core::IConfigReader& records, IGameRestartService& game)
        : _scheduler(scheduler),
          _tree(tree),
          _switcher(switcher),
          _matches(matches),
          _start(start),
          _firstMatch(firstMatch),
          _tutorial(tutorial),
          _level(level),
          _remoteConfig(remoteConfig),
          _tests(tests),
          _analytics(analytics),
          _records(records),
          _game(game) {}

    void InitializeContainer() override { _scheduler.Start(_lifetime, Run()); }

private:
    core::Routine Run();
    void CheckSplashScreen();
    /// Whether this player's test group uses different item tables from those that are loaded.
    bool HasOtherItems() const;
    /// Whether the player still needs the tutorial.
    bool NeedsTutorial() const;

    core::Scheduler& _scheduler;
    platform::SceneTree& _tree;
    game::IGameModeSwitcher& _switcher;
    IMatchStarter& _matches;
    const match::StartingSceneSettings& _start;
    FirstMatch* _firstMatch;
    meta::Stored<meta::PlayerTutorialData>& _tutorial;
    const meta::IPlayerLevelController& _level;
    RemoteConfigProvider* _remoteConfig;
    const match::ABTestConfig& _tests;
    reports::IAnalytics& _analytics;
    const core::IConfigReader& _records;
    IGameRestartService& _game;
    core::Lifetime _lifetime;
};

class InitializationInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override { Container().Bind<InitializationSceneController>().Eager(); }
};

} // namespace shell
