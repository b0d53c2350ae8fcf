#include "app/game/Game.h"
#include "battle/hud/MainWindow.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"
#include "menu/BattleSettingsWindow.h"
#include "menu/ConnectionScreens.h"
#include "menu/MainWindow.h"
#include "shell/connection/BattleServerConnectionController.h"
#include "shell/web/TestServer.h"

#include <gtest/gtest.h>

// The whole game on a bad network.

namespace app {

namespace {

constexpr float Never = 1e6f; // seconds

struct Player {
    Player() {
        server.Set("/fracas.ver", {.body = "1"});
        server.Set("/", {.headers = "Date: Thu, 24 Dec 2026 18:00:00 GMT\r\n"});
        settings.EU_CDN = settings.CurrentLink = server.Address();
        settings.TimeServers = {server.Address()};
        settings.PeriodicalTimeout = settings.BattlePeriodicalTimeout = 0.1f;
        settings.BattleRestartTimeout = Never;
    }

    void Frame() {
        game.Host().Advance(0.02);
        game.Host().Input().BeginFrame();
    }
    template <class Condition>
    bool Until(Condition condition) {
        return RunUntil([&] { Frame(); }, condition);
    }
    bool SeesScreen() {
        return Until([&] { return screen.Shown() != nullptr; });
    }
    /// The menu is ready to play.
    bool SeesMenu() {
        return Until([&] {
            core::Container* scene = game.Containers()->SceneContainer();
            return !screen.Shown() && scene && scene->Find<menu::MainWindowPresenter>() &&
                   scene->Get<menu::MainWindowPresenter>().IsOpened();
        });
    }
    /// From the menu into a match that has begun.
    bool Plays() {
        project.Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(core::EGameMode::Deathmatch);
        return Until([&] {
            core::Container* match = game.Containers()->SceneContainer();
            return match && match->Find<match::IGameplayFsm>() &&
                   match->Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameProcess;
        });
    }
    /// Whether the clock of the match goes on or stands, for a while.
    bool IsMatchRunning() {
        const auto& timer = game.Match().Get<match::ITimer>();
        const float before = timer.CurrentTime();
        for (int frame = 0; frame < 10; ++frame) {
            Frame();
        }
        return timer.CurrentTime() != before;
    }

    TestServer server;
    Game game{app::GameSettings()};
    core::Container& project =
        (Until([&] { return game.Containers() != nullptr; }), game.Containers()->GlobalContainer());
    shell::ServerTimeoutsConfig& settings = project.Get<shell::ServerTimeoutsConfig>();
    menu::DisconnectedScreenPresenter& screen = project.Get<menu::DisconnectedScreenPresenter>();
};

} // namespace

TEST(Connection, TheMenuWaitsForItAndGoesOn) {
    Player player;
    player.server.Unplug();
    ASSERT_TRUE(player.SeesScreen());
    player.screen.Shown()->restart.OnClick();
    ASSERT_TRUE(player.SeesScreen()) << "it is still gone";
    player.server.PlugIn();
    player.screen.Shown()->restart.OnClick();
    ASSERT_TRUE(player.SeesMenu());

    player.server.Unplug();
    ASSERT_TRUE(player.SeesScreen());
    player.server.PlugIn();
    player.screen.Shown()->restart.OnClick();
    ASSERT_TRUE(player.SeesMenu());
}

TEST(Connection, AMatchWaitsForItAndIsGivenUpInTheEnd) {
    Player player;
    ASSERT_TRUE(player.SeesMenu());
    ASSERT_TRUE(player.Plays());
    EXPECT_TRUE(player.IsMatchRunning());

    auto& window = player.game.Match().Get<battle::MainWindowPresenter>();
    const auto isWaiting = [&] { return window.view.noConnection.Object().IsSelfActive(); };
    player.server.Unplug();
    ASSERT_TRUE(player.Until(isWaiting));
    EXPECT_FALSE(player.IsMatchRunning());
    auto& windows = player.game.Match().Get<shell::WindowsController>();
    windows.Window<menu::BattleSettingsWindowPresenter>().Open();
    windows.Back();
    EXPECT_FALSE(player.IsMatchRunning()) << "the way back from the pause menu brings no network";

    windows.Window<menu::BattleSettingsWindowPresenter>().Open();
    player.server.PlugIn();
    ASSERT_TRUE(player.Until([&] { return !isWaiting(); }));
    EXPECT_FALSE(player.IsMatchRunning()) << "the player's own pause holds";
    windows.Back();
    EXPECT_TRUE(player.IsMatchRunning());

    player.server.Unplug();
    ASSERT_TRUE(player.Until(isWaiting));
    player.settings.BattleRestartTimeout = 1;
    ASSERT_TRUE(player.SeesScreen());
    EXPECT_FALSE(player.game.Host().Input().IsMouseCaptured());
    player.server.PlugIn();
    player.screen.Shown()->restart.OnClick();
    EXPECT_TRUE(player.SeesMenu());
}

TEST(Connection, WhoeverIsAwayForLongHasLostTheMatchUnlessThereIsNothingToWatch) {
    Player player;
    ASSERT_TRUE(player.SeesMenu());
    ASSERT_TRUE(player.Plays());
    const auto beAway = [&](double seconds) {
        platform::Host& host = player.game.Host();
        host.SetPaused(true);
        host.Advance(seconds);
        host.SetPaused(false);
    };
    beAway(14);
    EXPECT_FALSE(player.screen.Shown());
    const std::string address = std::exchange(player.settings.CurrentLink, {});
    beAway(100);
    EXPECT_FALSE(player.screen.Shown());
    player.settings.CurrentLink = address;
    beAway(16);
    EXPECT_TRUE(player.screen.Shown());
}

TEST(Connection, OnlineGamesAndTheTutorialAreLeftAlone) {
    struct Kind final : core::Implements<core::IGameplayTypeProvider> {
        core::EGameplayType GameplayType() const override { return type; }
        core::EGameplayType type = core::EGameplayType::Local;
    } kind;
    Player player;
    ASSERT_TRUE(player.SeesMenu());
    ASSERT_TRUE(player.Plays());
    core::Container& match = player.game.Match();
    const auto givesUp = [&](core::EGameplayType type, core::EGameMode mode) {
        kind.type = type;
        shell::BattleServerConnectionController watchdog(
            match.Get<shell::IServerAvailabilityProvider>(), player.settings, kind, match.Get<shell::MatchPause>(),
            match.All<shell::IConnectionStatePanelPresenter>(), player.screen, match.Get<storage::IAnalytics>());
        watchdog.OnGameStart({mode});
        watchdog.Update(2 * Never);
        return player.screen.Shown() != nullptr;
    };
    EXPECT_FALSE(givesUp(core::EGameplayType::Network, core::EGameMode::Deathmatch));
    EXPECT_FALSE(givesUp(core::EGameplayType::Local, core::EGameMode::Tutorial));
    EXPECT_TRUE(givesUp(core::EGameplayType::Local, core::EGameMode::Deathmatch));
}

} // namespace app
