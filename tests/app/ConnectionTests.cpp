/*
 * Runs the complete game against a local test server and unplugs that server to see how the menu
 * and a match react. Player owns both and advances the game frame by frame until a condition
 * holds. A test first waits for the menu or a match, then changes the network or the settings, and
 * then waits for the visible result. Restarting replaces the game's containers, so references into
 * them are valid only until the next restart.
 */
#include "app/game/Game.h"
#include "battle/hud/MainWindow.h"
#include "inventory/items/ItemDatabases.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"
#include "menu/MainWindow.h"
#include "menu/connection/ConnectionScreens.h"
#include "menu/settings/BattleSettingsWindow.h"
#include "shell/connection/BattleServerConnectionController.h"
#include "shell/web/TestServer.h"

#include <gtest/gtest.h>

// The whole game on a bad network.

namespace app {

namespace {

// Used as a timeout that no test reaches by playing frames, since it amounts to more than eleven
// days.
constexpr float Never = 1e6f; // seconds

// The server has its answers before the first frame runs, because the game may ask for them as
// soon as it has loaded.
struct Player {
    Player() {
        server.Set("/fracas.ver", {.body = "1"});
        server.Set("/", {.headers = "Date: Thu, 24 Dec 2026 18:00:00 GMT\r\n"});
        Until([&] { return game.Containers() != nullptr; });
    }

    // Looked up on each call, because the game recreates these objects when it restarts.
    core::Container& Project() { return game.Containers()->GlobalContainer(); }
    shell::ServerTimeoutsConfig& Settings() { return Project().Get<shell::ServerTimeoutsConfig>(); }
    menu::DisconnectedScreenPresenter& Screen() { return Project().Get<menu::DisconnectedScreenPresenter>(); }

    // Moves the game by 0.02 seconds, whatever the real time. An empty EU_CDN marks settings that
    // have just been created, at the start or after a restart, and only then are the values below
    // filled in. Changes that a test makes later therefore stay until the next restart. With a
    // period of 0.1 seconds, a check of the connection is due about every five frames.
    void Frame() {
        game.Host().Advance(0.02);
        game.Host().Input().BeginFrame();
        if (game.Containers() && Settings().EU_CDN.empty()) {
            Settings().EU_CDN = Settings().CurrentLink = server.Address();
            Settings().TimeServers = {server.Address()};
            Settings().PeriodicalTimeout = Settings().BattlePeriodicalTimeout = 0.1f;
            // Keeps an outage from ending a match until a test sets a shorter time.
            Settings().BattleRestartTimeout = Never;
        }
    }
    template <class Condition>
    bool Until(Condition condition) {
        return RunUntil([&] { Frame(); }, condition);
    }
    bool SeesScreen() {
        return Until([&] { return game.Containers() && Screen().Shown() != nullptr; });
    }
    /// Waits for the menu. Returns whether it is ready.
    bool SeesMenu() {
        // Each part guards the next one: the scene may not exist yet, or may be one without a main
        // window. A menu behind the connection screen doesn't count as ready.
        return Until([&] {
            core::Container* scene = game.Containers() ? game.Containers()->SceneContainer() : nullptr;
            return scene && !Screen().Shown() && scene->Find<menu::MainWindowPresenter>() &&
                   scene->Get<menu::MainWindowPresenter>().IsOpened();
        });
    }
    /// Starts a match from the menu. Returns whether it has begun.
    bool Plays() {
        // Needs a loaded project, so call it only after SeesMenu has returned true.
        Project().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Deathmatch);
        return Until([&] {
            core::Container* match = game.Containers()->SceneContainer();
            return match && match->Find<match::IGameplayFsm>() &&
                   match->Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameProcess;
        });
    }
    /// Returns whether the clock of the match is running.
    bool IsMatchRunning() {
        // Plays ten frames, or 0.2 seconds, to find out. The call therefore moves the game on,
        // including its checks of the connection.
        const auto& timer = game.Match().Get<match::ITimer>();
        const float before = timer.CurrentTime();
        for (int frame = 0; frame < 10; ++frame) {
            Frame();
        }
        return timer.CurrentTime() != before;
    }

    // Declared before the game, so that it is destroyed after it and stays available while the
    // game shuts down.
    TestServer server;
    Game game{app::GameSettings()};
};

} // namespace

TEST(Connection, LossBlocksTheMenuUntilTheNetworkIsBack) {
    Player player;
    player.server.Unplug();
    ASSERT_TRUE(player.SeesScreen());
    player.Screen().Shown()->restart.OnClick();
    ASSERT_TRUE(player.SeesScreen()) << "the network is still down";
    player.server.PlugIn();
    player.Screen().Shown()->restart.OnClick();
    ASSERT_TRUE(player.SeesMenu());
    // Counted after the first recovery, so that the second outage shows whether another restart
    // asks again.
    const int versionsAsked = player.server.RequestCount("/fracas.ver");

    player.server.Unplug();
    ASSERT_TRUE(player.SeesScreen());
    player.server.PlugIn();
    player.Screen().Shown()->restart.OnClick();
    ASSERT_TRUE(player.SeesMenu());
    EXPECT_EQ(player.server.RequestCount("/fracas.ver"), versionsAsked) << "the answer is kept across restarts";
}

TEST(Connection, LossPausesAMatchAndEndsItAfterALongOutage) {
    Player player;
    ASSERT_TRUE(player.SeesMenu());
    ASSERT_TRUE(player.Plays());
    EXPECT_TRUE(player.IsMatchRunning());

    // These references belong to the current match. They can be used up to the restart at the end
    // of the test, but not after it.
    auto& window = player.game.Match().Get<battle::MainWindowPresenter>();
    const auto isWaiting = [&] { return window.view.noConnection.Object().IsSelfActive(); };
    player.server.Unplug();
    ASSERT_TRUE(player.Until(isWaiting));
    EXPECT_FALSE(player.IsMatchRunning());
    auto& windows = player.game.Match().Get<shell::WindowsController>();
    windows.Window<menu::BattleSettingsWindowPresenter>().Open();
    windows.Back();
    EXPECT_FALSE(player.IsMatchRunning()) << "closing the pause menu doesn't restore the network";

    // The match now has two reasons to pause, the outage and the open window. It may continue only
    // when both are gone, whichever ends first.
    windows.Window<menu::BattleSettingsWindowPresenter>().Open();
    player.server.PlugIn();
    ASSERT_TRUE(player.Until([&] { return !isWaiting(); }));
    EXPECT_FALSE(player.IsMatchRunning()) << "the player's own pause continues";
    windows.Back();
    EXPECT_TRUE(player.IsMatchRunning());

    player.server.Unplug();
    ASSERT_TRUE(player.Until(isWaiting));
    // Shortened only now, because with a short timeout from the start the earlier outage could
    // have ended the match before the pause was checked.
    player.Settings().BattleRestartTimeout = 1;
    ASSERT_TRUE(player.SeesScreen());
    EXPECT_FALSE(player.game.Host().Input().IsMouseCaptured());
    player.Frame();
    EXPECT_TRUE(windows.WindowIsOnTop<battle::MainWindowPresenter>()) << "no menu opens behind the screen";
    player.server.PlugIn();
    player.Screen().Shown()->restart.OnClick();
    EXPECT_TRUE(player.SeesMenu());
}

TEST(Connection, CountsAsLostAfterALongTimeInTheBackgroundIfAServerIsSet) {
    Player player;
    ASSERT_TRUE(player.SeesMenu());
    ASSERT_TRUE(player.Plays());
    // Plays no frames, so the screen has to appear as a result of these calls alone.
    const auto disconnectFor = [&](double seconds) {
        platform::Host& host = player.game.Host();
        host.SetHidden(true);
        host.Advance(seconds);
        host.SetHidden(false);
    };
    // With a server set, 14 seconds are tolerated and 16 are not, so the limit lies between them.
    // Without a server, even 100 seconds have no effect.
    disconnectFor(14);
    EXPECT_FALSE(player.Screen().Shown());
    // Empties the setting and keeps the address, which is put back for the last check.
    const std::string address = std::exchange(player.Settings().CurrentLink, {});
    disconnectFor(100);
    EXPECT_FALSE(player.Screen().Shown());
    player.Settings().CurrentLink = address;
    disconnectFor(16);
    EXPECT_TRUE(player.Screen().Shown());
}

TEST(Connection, LossIsIgnoredInOnlineMatchesAndTheTutorial) {
    // Stands in for the game's own provider, so that one local match can be presented to the
    // watchdog as a network match too.
    struct Kind final : core::Implements<game::IGameplayTypeProvider> {
        game::EGameplayType GameplayType() const override { return type; }
        game::EGameplayType type = game::EGameplayType::Local;
    } kind;
    Player player;
    ASSERT_TRUE(player.SeesMenu());
    ASSERT_TRUE(player.Plays());
    core::Container& match = player.game.Match();
    // Creates a new watchdog each time, so that no waiting time carries over from the previous
    // case.
    const auto givesUp = [&](game::EGameplayType type, game::EGameMode mode) {
        kind.type = type;
        shell::BattleServerConnectionController watchdog(
            match.Get<shell::IServerAvailabilityProvider>(), player.Settings(), kind, match.Get<shell::MatchPause>(),
            match.All<shell::IConnectionStatePanelPresenter>(), player.Screen(), match.Get<reports::IAnalytics>());
        watchdog.OnGameStart({mode});
        // Twice the timeout passes in a single update, so a watchdog that is active has to give up
        // at once.
        watchdog.Update(2 * Never);
        return player.Screen().Shown() != nullptr;
    };
    EXPECT_FALSE(givesUp(game::EGameplayType::Network, game::EGameMode::Deathmatch));
    EXPECT_FALSE(givesUp(game::EGameplayType::Local, game::EGameMode::Tutorial));
    // Has to come last: the screen stays open, and would make any later call return true.
    EXPECT_TRUE(givesUp(game::EGameplayType::Local, game::EGameMode::Deathmatch));
}

// The settings are requested with the device id in two places, and the server answers only that
// exact path. Both the id and the link have to be set before the menu is awaited, because the item
// table is loaded on the way there.
TEST(Connection, LoadsTheItemTableOfThePlayersTestGroup) {
    Player player;
    player.Project().Get<storage::IDataService>().SetString("DeviceId", "1a");
    player.server.Set("/settings?user=User-dev-id-1a&device=1a&bundle=fracas",
                      {.body = R"({"InventoryModelId": "Deadly"})"});
    player.Settings().RemoteConfig = player.server.Address() + "/settings";
    ASSERT_TRUE(player.SeesMenu());
    EXPECT_EQ(player.Project().Get<inventory::InventoryDatabase>().ModelId, "Deadly");
    // The id is set through a static function and so doesn't end with this game. Without the
    // reset, later tests in the same process could get the Deadly table.
    inventory::InventoryDatabase::SetModelId("");
}

} // namespace app
