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

/// The scene whose objects compose the project.
inline constexpr const char* InitializationSceneName = "Initialization";

/// What whoever started the program wants to play at once.
struct FirstMatch {
    std::optional<players::MatchInfo> Match; // without one the game begins where its settings say
    bool TeachesNewPlayers = false;          // before anything else
    bool HasCompany = false;                 // who don't wait for a lesson: the menu offers it later
};

/// Takes the splash away once the project stands, and leads to the first destination.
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
    /// True when this player's group has other tables of items than those that are read.
    bool HasOtherItems() const;
    /// Whether somebody is here for the first time, or has left in the middle of the lesson.
    bool HasToLearn() const;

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
