/*
 * Runs a matchmaking queue, a match room and a full game in one process, and checks what players
 * keep when they lose the connection, restart or leave. The queue answers a search with the port
 * of a line in front of the room, so a test can cut the match off while the queue still answers.
 * Until advances server and game together in real time, whereas Pass advances the server alone.
 * Tests enter or start loading a match, disturb it, and then look at the game's stored state, its
 * windows and the number of searches.
 */
#include "app/Device.h"
#include "bots/AiController.h"
#include "core/mediation/EngineEvents.h"
#include "debugging/DebugInstaller.h"
#include "inventory/ItemsConst.h"
#include "match/DebugCommandHandler.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"
#include "menu/MainWindow.h"
#include "menu/connection/ReconnectWindow.h"
#include "menu/results/LocalPlayerStats.h"
#include "meta/levels/Levels.h"
#include "meta/results/GameResult.h"
#include "meta/trade/Inventory.h"
#include "net/LossyLink.h"
#include "net/session/ReconnectTicket.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerSignalBus.h"
#include "server/FakeClient.h"
#include "server/room/MatchRoom.h"
#include "shell/scenes/GameModeExitMediator.h"
#include "weapons/Consumables.h"

#include <gmock/gmock.h>

// Players who lose the connection to an online match keep their place in it, and are rewarded for it only once.

namespace app {

namespace {

using Clock = std::chrono::steady_clock;

constexpr float LongAfterLeaving = 8; // seconds; players who leave on purpose are replaced by a bot after five

/// A server's queue with one match, and a player's game, which can be closed and restarted.
class OnlineEvening {
public:
    OnlineEvening() {
        _queue.Connected.Subscribe(_lifetime, [this](const std::shared_ptr<net::Session>& session) {
            // The session stores the handlers below. If they owned it in turn, the two would keep
            // each other alive.
            const std::weak_ptr<net::Session> caller = session;
            session->AddMessageHandler<net::FindMatchDtoC2S>(
                _lifetime, [this, caller](const net::FindMatchDtoC2S& request) {
                    ++searches;
                    requestedMode = request.RoomMode;
                    // The room has to expect a player before one connects, as in AddFriend.
                    _room.TryToAdd();
                    // Names the port of the line rather than that of the room, so that Unplug
                    // affects the match's traffic.
                    caller.lock()->SendReliableMessageOrdered(net::MatchFoundDtoS2C{"127.0.0.1", line.Port(), RoomId});
                });
            session->AddMessageHandler<net::PlayerReconnectMessageC2S>(
                _lifetime, [this, caller](const net::PlayerReconnectMessageC2S&) {
                    // Answers questions about reconnecting only when a test wants the match to
                    // appear silent. Otherwise the request gets no reply from here.
                    if (isHostSilent) {
                        caller.lock()->SendReliableMessageOrdered(
                            net::PlayerReconnectMessageS2C{.GameState = net::GameRoomState::Silent});
                    }
                });
        });
    }

    void StartGame() {
        // The new game is built before the assignment destroys an old one, and stored data can't
        // be open twice. Tests that restart the game therefore reset the pointer first.
        game = std::make_unique<Game>(
            GameSettings{.language = "English",
                         .online = {.Request = net::MatchRequest{.Address = "127.0.0.1",
                                                                 .Port = _queue.Port(),
                                                                 .GameMode = game::EGameMode::Deathmatch}},
                         .keepsSettings = true,
                         .projectTools = {debugging::InstallProjectDebugging(true)},
                         // Covers debug panels that only exist in online matches.
                         .matchTools = {debugging::InstallDebugging(true)}});
    }

    /// Starts the game, which joins the match, and returns the player's id there.
    core::EntityId EnterMatch() {
        StartGame();
        if (!Until([this] { return Is(match::EGameplayState::GameProcess); })) {
            // Throws because gtest's ASSERT macros need a function that returns void.
            throw core::Error("The match hasn't begun.");
        }
        return Self();
    }

    /// Starts the game, and runs it until it is loading the match's map. If the connection is lost, the game only tries
    /// once to reconnect before it asks the player.
    void BeginLoading() {
        StartGame();
        // The network settings are in the global container, so this has to exist before they can
        // be changed.
        Until([this] { return game->Containers(); });
        Project<game::NetworkSettings>().ReconnectAttempts = 2;
        // The match's scene must exist while engine events are still blocked, which is how the
        // test knows that loading is under way. If loading were already over, the tests that build
        // on this moment would check something else.
        if (!Until([this] { return Find<match::IGameplayFsm>(); }) ||
            !Project<core::IEngineEventBlocker>().IsEngineEventsBlocked()) {
            throw core::Error("The match isn't loading.");
        }
    }

    // Advances server and game until the condition holds, and returns false after a minute. The
    // condition is tested before the first step, so nothing moves if it already holds.
    template <class F>
    bool Until(F condition) {
        constexpr std::chrono::seconds Patience(60);
        const Clock::time_point end = Clock::now() + Patience;
        // Sleeps until 16 ms after the start of the previous step: a step that took 5 ms is
        // followed by a wait of 11 ms, and one that took 20 ms by none.
        for (Clock::time_point last = Clock::now(); !condition(); std::this_thread::sleep_until(last + Frame)) {
            const Clock::time_point now = Clock::now();
            if (now > end) {
                return false;
            }
            // The exchange returns the time of the previous step and stores the new one, so the
            // step covers the time that really passed. After a delay of 40 ms, it is 0.04.
            const float seconds = std::chrono::duration<float>(now - std::exchange(last, now)).count();
            Step(seconds);
            // The server carries on while the game is closed.
            if (game) {
                game->Host().Advance(seconds);
                game->Host().Input().BeginFrame();
            }
        }
        return true;
    }
    /// Runs the server's match for a while.
    void Pass(float seconds) {
        // Match time is simulated in fixed frames, with a pause of about a millisecond between
        // them. An open game stands still meanwhile, and catches up on messages in the next Until.
        for (float passed = 0; passed < seconds; passed += match::StandaloneMatch::FrameSeconds) {
            Step(match::StandaloneMatch::FrameSeconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    template <class T>
    T* Find() {
        // Searches the current scene, and returns null while the game is starting or between
        // scenes. Conditions for Until can therefore call it at any time while there is a game.
        // What it returns belongs to that scene, so tests call it again after each change.
        auto* containers = game->Containers();
        return containers && containers->SceneContainer() ? containers->SceneContainer()->Find<T>() : nullptr;
    }
    template <class Window>
    bool IsOpen() {
        const auto* window = Find<Window>();
        return window && window->IsOpened();
    }
    bool Is(match::EGameplayState state) {
        // False rather than an error where there is no match, as in the menu.
        const auto* match = Find<match::IGameplayFsm>();
        return match && match->CurrentState() == state;
    }
    template <class T>
    T& Project() {
        // Needs a game whose global container exists, as it is used without a check.
        return game->Containers()->GlobalContainer().Get<T>();
    }
    int32_t Cores() { return Project<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores); }
    int32_t Exp() { return Project<meta::IPlayerLevelController>().Data().Exp; }
    // The game stores a ticket for its place in a match. One with a proof means that the play
    // button can lead back there.
    bool HasPlace() { return !Project<net::StoredTicket>().Get().Proof.empty(); }
    // Needs the match's scene, as the result of Find is used without a check. The id may still be
    // null while the match loads.
    core::EntityId Self() { return Find<players::ILocalPlayerProvider>()->EntityId(); }
    server::OnlineMatch& Match() { return *_room.Match(); }
    void CloseRoom() { _room.Close("The server is shutting down"); }
    /// Waits until everyone can be hurt, and stops the bots, which would otherwise kill some enemies first.
    void AwaitVulnerableEnemies() {
        constexpr float Seconds = 5;
        Match().Get<bots::IAiController>().SetLocalIsEnabled(false);
        Pass(Seconds);
    }
    /// Brings another player into the running match, which would otherwise end when the first one leaves.
    void AddFriend() {
        _room.TryToAdd();
        // Joins the room directly, so the friend stays connected when a test unplugs the line.
        _friend.Join(_room.Port(), RoomId);
    }

private:
    static constexpr int32_t RoomId = 77;
    static constexpr std::chrono::milliseconds Frame{16};

    // Common to Until and Pass, so that messages and the match advance by the same time in both.
    void Step(float seconds) {
        _scheduler.Advance(seconds);
        _room.Update(seconds);
    }

    // The order of these members matters: the transport uses the scheduler, the queue and the room
    // use the transport, and the line needs the room's port. They are destroyed in reverse, so the
    // game goes before the server it talks to.
    core::Scheduler _scheduler;
    net::Transport _transport{_scheduler};
    // Port 0 lets the system pick a free one, which StartGame then asks for.
    net::Server _queue{_transport,
                       {.application = game::NetworkSettings().MatchMakingApplication, .port = 0, .maxConnections = 9}};
    // The match lasts so long that it doesn't run out during a test. Tests that need the end set
    // the timer themselves.
    server::MatchRoom _room{
        _transport,
        {.id = RoomId,
         .match = {.GameMode = game::EGameMode::Deathmatch, .Scene = game::EScene::DeathmatchDay, .Duration = 1000}}};
    FakeClient _friend{_transport, "Ben"};

public:
    LossyLink line{_room.Port(), {}};
    int searches = 0;                  // number of requests for a match
    net::GameRoomMode requestedMode{}; // in the latest request
    bool isHostSilent = false;         // whether the queue can't reach the match either
    std::unique_ptr<Game> game;

private:
    // Declared last and so destroyed first, which ends the subscriptions before the things their
    // handlers use.
    core::Lifetime _lifetime;
};

} // namespace

// Interrupts one match twice, first by cutting the line and then by closing the game. Rewards are
// earned before each interruption and must be paid together, once, when the match ends.
TEST(LostConnection, DoesNotCostThePlayerTheirPlaceOrReward) {
    using enum match::EGameplayState;
    const Device device;
    OnlineEvening evening;
    const core::EntityId self = evening.EnterMatch();
    const int32_t cores = evening.Cores();
    const int32_t exp = evening.Exp();
    const meta::TradeItemId battery(inventory::ItemsConst::Battery.ToText());
    // Comes from the global container, so the reference is still good in the menu after the
    // match's scene is gone. It must not be used once the game is reset.
    auto& stock = evening.Project<meta::IInventory>();
    stock.Set(battery, 3);
    // Acts as if one of the three batteries had been used. Used items are deducted on the way back
    // to the menu, leaving two, although the rewards have to wait for the end of the match.
    auto& consumable = *evening.Find<core::EntitiesContext>()->Get<weapons::Consumable>(self);
    consumable.ConsumableId = inventory::ItemsConst::Battery;
    consumable.UsedCount = 1;
    // Called once before the line is cut and once after the return, so the final result should
    // hold two combos and two keys.
    const auto earn = [&] {
        evening.Find<meta::IExperienceController>()->ApplySourceExperience(
            {meta::ESourceExperienceType::KillsCombo, 6});
        evening.Find<players::IPlayerBus>()->Fire(
            inventory::ItemLootPickUpSignal{.PlayerId = self,
                                            .ItemId = inventory::ItemsConst::GoldKeyItemId,
                                            .Type = inventory::EItemType::Currency,
                                            .Amount = 1});
    };
    earn();

    evening.line.Unplug();
    ASSERT_TRUE(evening.Until([&] { return evening.IsOpen<menu::ConnectionLostPresenter>(); }));
    evening.Find<menu::ConnectionLostPresenter>()->view.exit.OnClick();
    ASSERT_TRUE(evening.Until([&] { return evening.IsOpen<menu::MainWindowPresenter>(); }));
    // Nothing is paid yet, because the match goes on and the player can return to it.
    EXPECT_EQ(evening.Cores(), cores);
    EXPECT_EQ(evening.Exp(), exp);
    EXPECT_EQ(stock.GetAmount(battery), 2);
    EXPECT_TRUE(evening.HasPlace());

    evening.line.PlugIn();
    evening.Find<menu::MainWindowPresenter>()->view.battle.play.OnClick();
    ASSERT_TRUE(evening.Until([&] { return evening.Is(GameProcess); }));
    EXPECT_EQ(evening.Self(), self);
    earn();

    // Closes the game without leaving the match. The server then runs for eight seconds, longer
    // than it waits before it replaces someone who left on purpose.
    evening.game.reset();
    evening.Pass(LongAfterLeaving);
    EXPECT_EQ(evening.EnterMatch(), self);

    // Set on the server, whose clock decides when the match ends.
    evening.Match().Get<match::ITimer>().SetTime(0.1f);
    ASSERT_TRUE(evening.Until([&] { return evening.Is(GameOver); }));
    EXPECT_GT(evening.Cores(), cores);
    const meta::GameResultModel& result = *evening.Find<meta::IGameResult>()->Get();
    // One key from before the connection was lost and one from after it. A single key would mean
    // that the first part was forgotten, and three that something was counted twice.
    EXPECT_EQ(result.PickedUp, (std::vector<meta::BattleReward>{{meta::ECurrencyType::GoldKey, 2}}));
    EXPECT_EQ(result.ExpModels.front().Amount, 3) << "two combos, and another one at the end of each match with combos";
    EXPECT_FALSE(evening.HasPlace());
    EXPECT_EQ(evening.searches, 1) << "the play button returned to the same match each time";
}

TEST(OnlineResult, PaysTheBonusForTheKillThatEndsTheMatch) {
    using enum match::EGameplayState;
    const Device device;
    OnlineEvening evening;
    const core::EntityId self = evening.EnterMatch();
    evening.AwaitVulnerableEnemies();
    // The command runs on the server, so the game learns of the kills over the network as in a
    // real match.
    match::DebugCommandHandler(evening.Match().Container()).Do(match::KillEnemiesCommand{self});
    // Leaves a thousandth of a second, so the match ends straight after the kills, and their bonus
    // has to make it into the result all the same.
    evening.Match().Get<match::ITimer>().SetTime(0.001f);
    ASSERT_TRUE(evening.Until([&] { return evening.Is(GameOver); }));
    const std::vector<meta::ResultExpModel> paid = evening.Find<meta::IGameResult>()->Get()->ExpModels;
    EXPECT_TRUE(std::ranges::any_of(paid, [](const meta::ResultExpModel& model) {
        return model.ExperienceModel.ExperienceType == meta::ESourceExperienceType::InstantlyKilled;
    }));
}

TEST(OnlineResult, IncludesStatsFromBeforeARestart) {
    const Device device;
    OnlineEvening evening;
    const core::EntityId self = evening.EnterMatch();
    evening.AwaitVulnerableEnemies();
    match::DebugCommandHandler(evening.Match().Container()).Do(match::KillEnemiesCommand{self});
    // Looks the stats up on each call, since the game that holds them is replaced below.
    const auto stats = [&] { return evening.Find<menu::LocalPlayerStats>()->Get(); };
    const int32_t enemies = evening.Match().Get<match::ICommonSettingsHelper>().TeamSize();
    // Waits until the game has heard of all the kills. Closing it earlier would leave some of them
    // out of the comparison.
    ASSERT_TRUE(evening.Until([&] { return stats().BestSeries == enemies; }));
    // A copy, which outlasts the game that is closed next.
    const menu::LocalPlayerStats::Summary before = stats();

    evening.game.reset();
    evening.EnterMatch();
    evening.Match().Get<match::ITimer>().SetTime(0.1f);
    ASSERT_TRUE(evening.Until([&] { return evening.Is(match::EGameplayState::GameOver); }));
    EXPECT_EQ(stats().BestSeries, enemies);
    // The player may still do damage after the restart, so the values may grow but not shrink.
    EXPECT_GE(stats().Damage, before.Damage);
    EXPECT_GE(stats().FarthestKill, before.FarthestKill);
    const float health = evening.Match().Get<players::ICharacterModelDatabase>().First().HealthMaximum;
    // Makes sure there was something to keep. Killing four enemies with 100 health each, for
    // example, takes at least 400 damage.
    EXPECT_GE(before.Damage, static_cast<float>(enemies) * health);
}

TEST(OnlineResult, OmitsStatsFromBeforeThePlayerLeft) {
    const Device device;
    OnlineEvening evening;
    const core::EntityId self = evening.EnterMatch();
    evening.AddFriend();
    evening.AwaitVulnerableEnemies();
    match::DebugCommandHandler(evening.Match().Container()).Do(match::KillEnemiesCommand{self});
    const auto stats = [&] { return evening.Find<menu::LocalPlayerStats>()->Get(); };
    const int32_t enemies = evening.Match().Get<match::ICommonSettingsHelper>().TeamSize();
    // Also waits for the load screen to go, so that the player leaves a match that is fully on
    // screen.
    ASSERT_TRUE(evening.Until(
        [&] { return stats().BestSeries == enemies && !evening.Project<shell::ILoadScreenPresenter>().IsShown(); }));

    // Leaves on purpose with the line intact, so the server is told. This gives up the earlier
    // stats, unlike closing the game in the test above.
    evening.Find<shell::IGameModeExitMediator>()->Exit();
    ASSERT_TRUE(evening.Until([&] { return evening.IsOpen<menu::MainWindowPresenter>(); }));
    // Long enough for a bot to take the place, which the player then gets back by pressing play.
    evening.Pass(LongAfterLeaving);
    evening.Find<menu::MainWindowPresenter>()->view.battle.play.OnClick();
    ASSERT_TRUE(evening.Until([&] { return evening.Is(match::EGameplayState::GameProcess); }));
    ASSERT_EQ(evening.Self(), self) << "the player replaces the bot that took over";
    EXPECT_EQ(evening.requestedMode, net::GameRoomMode::Unknown) << "the choice was for the first match only";
    EXPECT_EQ(stats().BestSeries, 0);
    EXPECT_EQ(stats().Damage, 0);
    EXPECT_TRUE(evening.Find<meta::IExperienceController>()->GetExpModels().empty());
}

TEST(LostConnection, KeepsThePlaceOfPlayersWhoLeaveBeforeItIsNoticed) {
    using enum match::EGameplayState;
    // Long enough to play on without a connection, but short enough that the game hasn't noticed
    // the loss. The check for the window below confirms this.
    constexpr std::chrono::milliseconds BeforeTimeout(1500);
    const Device device;
    OnlineEvening evening;
    const core::EntityId self = evening.EnterMatch();

    evening.line.Unplug();
    const Clock::time_point leave = Clock::now() + BeforeTimeout;
    // The condition is nothing but time, so server and game both run on until then.
    ASSERT_TRUE(evening.Until([&] { return Clock::now() > leave; }));
    EXPECT_FALSE(evening.IsOpen<menu::ConnectionLostPresenter>());
    evening.Find<shell::IGameModeExitMediator>()->Exit();
    ASSERT_TRUE(evening.Until([&] { return evening.IsOpen<menu::MainWindowPresenter>(); }));
    // Uses the same exit as a player who leaves on purpose, but as the server couldn't be told,
    // the ticket must be kept.
    EXPECT_TRUE(evening.HasPlace());

    evening.line.PlugIn();
    // If the game had told the server that the player left, a bot would have taken the place by now.
    evening.Pass(LongAfterLeaving);
    evening.Find<menu::MainWindowPresenter>()->view.battle.play.OnClick();
    ASSERT_TRUE(evening.Until([&] { return evening.Is(GameProcess); }));
    EXPECT_EQ(evening.Self(), self);
}

TEST(LostConnection, LeadsToAnotherSearchWithoutAResultIfTheMatchEndsBeforeItBegins) {
    // The match ends while the map loads, once the player has an id in it, or after the game was
    // closed and started again.
    enum class EMoment { Loading, Loaded, Restarted };
    for (const EMoment moment : {EMoment::Loading, EMoment::Loaded, EMoment::Restarted}) {
        SCOPED_TRACE(static_cast<int>(moment));
        // Created anew in each round, so experience and rounds start from zero and can be compared
        // with zero below.
        const Device device;
        OnlineEvening evening;
        evening.BeginLoading();
        const int32_t cores = evening.Cores();
        evening.AddFriend(); // who never finishes loading, so the match doesn't begin
        if (moment == EMoment::Restarted) {
            evening.game.reset();
            evening.StartGame();
        }
        if (moment != EMoment::Loading) {
            ASSERT_TRUE(evening.Until([&] {
                // The provider is absent until the scene exists, and its id is null until the
                // server has assigned one.
                const auto* self = evening.Find<players::ILocalPlayerProvider>();
                return self && !self->EntityId().IsNull();
            }));
        }
        evening.CloseRoom();
        // The first search was made by BeginLoading. The second has to happen by itself, as no
        // button is pressed.
        EXPECT_TRUE(evening.Until([&] { return evening.searches == 2; }));
        EXPECT_EQ(evening.requestedMode, net::GameRoomMode::Deathmatch) << "the player's choice is still valid";
        EXPECT_EQ(evening.Cores(), cores);
        EXPECT_EQ(evening.Exp(), 0);
        EXPECT_EQ(storage::GetPlayerRounds(evening.Project<storage::IStatistics>()), 0);
    }
}

TEST(LostConnection, TellsPlayersWhatHappensIfTheyLeaveASilentMatch) {
    using enum match::EGameplayState;
    // Leaving a silent match that has begun ends it with a result and a reward. Leaving one that
    // hasn't begun leads to another search and pays nothing.
    for (const bool hasBegun : {false, true}) {
        SCOPED_TRACE(hasBegun);
        const Device device;
        OnlineEvening evening;
        evening.BeginLoading();
        const int32_t cores = evening.Cores();
        if (!hasBegun) {
            evening.AddFriend(); // who never finishes loading, so the match doesn't begin
        }
        ASSERT_TRUE(evening.Until([&] {
            // A match that has begun is recognised by the load screen being gone. The other one
            // can't begin without the friend, so it is enough that the player has an id.
            return hasBegun ? !evening.Project<shell::ILoadScreenPresenter>().IsShown() : !evening.Self().IsNull();
        }));
        // Set before the line is cut, so that the game's first question to the queue already gets
        // this answer.
        evening.isHostSilent = true;
        evening.line.Unplug();
        ASSERT_TRUE(evening.Until([&] { return evening.IsOpen<menu::ReconnectWindowPresenter>(); }));
        const auto& view = evening.Find<menu::ReconnectWindowPresenter>()->view;
        EXPECT_THAT(view.leaveHint.Get(),
                    testing::HasSubstr(hasBegun ? "your score so far counts" : "you'll get another match"));
        view.exit.OnClick();
        EXPECT_TRUE(evening.Until([&] { return hasBegun ? evening.Is(GameOver) : evening.searches == 2; }));
        // Compares two booleans, so it checks both that a match which had begun pays and that the
        // other one doesn't.
        EXPECT_EQ(evening.Cores() > cores, hasBegun);
    }
}

TEST(LostConnection, ShowsItsWindowsAboveTheLoadScreen) {
    const Device device;
    OnlineEvening evening;
    evening.BeginLoading();
    evening.line.Unplug();
    // A window can be open and yet lie under the load screen, where its buttons can't be pressed.
    // Each wait below therefore needs both.
    const auto canPress = [&](const platform::Button& button) {
        return evening.game->Host().Interface().IsReachable(button);
    };
    EXPECT_TRUE(evening.Until([&] {
        return evening.IsOpen<menu::ConnectionLostPresenter>() &&
               canPress(evening.Find<menu::ConnectionLostPresenter>()->view.exit);
    }));
    // Follows when the attempt to reconnect has failed. This one is an ASSERT, because the window
    // is used below without a check for null.
    ASSERT_TRUE(evening.Until([&] {
        return evening.IsOpen<menu::ReconnectWindowPresenter>() &&
               canPress(evening.Find<menu::ReconnectWindowPresenter>()->view.retry);
    }));
    // The line has to work again before the retry, which should then lead into the match that was
    // loading.
    evening.line.PlugIn();
    evening.Find<menu::ReconnectWindowPresenter>()->view.retry.OnClick();
    EXPECT_TRUE(evening.Until([&] { return evening.Is(match::EGameplayState::GameProcess); }));
}

} // namespace app
