#include "RunUntil.h"
#include "app/menu/MenuGame.h"
#include "inventory/ItemsConst.h"
#include "menu/MessagePopUp.h"
#include "menu/connection/ReconnectWindow.h"
#include "menu/modes/GameModeWindow.h"
#include "menu/online/SearchWindow.h"
#include "menu/saves/RestoreScreen.h"
#include "menu/settings/SettingsWindow.h"
#include "reports/AnalyticsController.h"
#include "reports/ReportCapture.h"
#include "shell/settings/Settings.h"

#include <gmock/gmock.h>

namespace app {

using namespace menu;

namespace {

struct MainMenu : MenuGame {
    MainWindowView& main = View<MainWindowPresenter>();
    shell::WindowsController& windows = Get<shell::WindowsController>();
    game::IGameModeSettingsStorage& choice = Get<game::IGameModeSettingsStorage>();

    game::EGameMode Played() {
        Play(0.2);
        return Get<game::IGameModeSwitcher>().CurrentGameMode();
    }
};

} // namespace

TEST(MainMenu, PlaysTheChosenMode) {
    MainMenu menu;
    menu.choice.SetGameMode(game::EGameMode::Domination, game::EGameSubMode::DominationCore, 0);
    menu.main.battle.play.OnClick();
    EXPECT_EQ(menu.Played(), game::EGameMode::Domination);
}

TEST(MainMenu, ReplacesAModeThatCannotBePlayed) {
    MainMenu menu;
    menu.choice.SetGameMode(game::EGameMode::BattleRoyale, {}, 0); // as another version may have stored it
    menu.windows.Window<SettingsWindowPresenter>().Open();
    menu.windows.Back();
    menu.main.battle.play.OnClick();
    EXPECT_EQ(menu.Played(), game::EGameMode::Deathmatch);
}

TEST(MainMenu, PlaysADifferentSoundForEachKindOfButton) {
    MainMenu menu;
    std::string played;
    core::Lifetime subscriptions;
    menu.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) { played += sound.ClipName + " "; });
    const auto press = [&](const platform::PointerTarget& button) { menu.game.Host().Interface().OnPress(button); };
    press(menu.main.battle.play);
    press(menu.main.battle.mode);
    auto& settings = menu.View<SettingsWindowPresenter>();
    menu.windows.Window<SettingsWindowPresenter>().Open();
    menu.Play(0.5);
    press(settings.close);
    EXPECT_EQ(played, "ClickBig ClickShort Back ");
}

TEST(MainMenu, AsksBeforeItQuits) {
    MainMenu menu;
    auto& message = dynamic_cast<MessagePopUpWindowPresenter&>(menu.Get<IMessagePopUpWindowPresenter>());
    menu.PressKey(platform::Key::Escape);
    EXPECT_TRUE(message.IsOpened());
    EXPECT_EQ(message.view.message.Get(), "") << "no promise to save progress, because this game stores nothing";
    menu.Play(0.5);
    menu.PressKey(platform::Key::Enter);
    EXPECT_FALSE(menu.game.Host().IsQuitting() || message.IsOpened()) << "two key presses must not quit the game";
    menu.main.quit.OnClick();
    message.view.destructive.OnClick();
    EXPECT_TRUE(menu.game.Host().IsQuitting());
}

TEST(MainMenu, ClosesMessagesButNotOnTheSecondHalfOfADoubleClick) {
    MainMenu menu;
    std::string words;
    for (int i = 0; i < 1000; ++i) {
        words += "again and ";
    }
    menu.windows.Window<IMessagePopUpWindowPresenter, MessageInfo>().Open(
        {.Caption = Plain("Read this"), .Message = Plain(words), .ButtonLabel = "Windows/Ok"});
    auto& message = dynamic_cast<MessagePopUpWindowPresenter&>(menu.Get<IMessagePopUpWindowPresenter>());
    menu.Frame();
    menu.Frame();
    menu.Tap(message.view.action);
    EXPECT_TRUE(message.IsOpened()) << "this was the second half of a double click";
    menu.Play(0.5);
    menu.Tap(message.view.action);
    EXPECT_FALSE(message.IsOpened());

    menu.windows.Window<IMessagePopUpWindowPresenter, MessageInfo>().Open(
        {.Caption = Plain("And this"), .Message = Plain("Soon"), .ButtonLabel = "Windows/Ok"});
    menu.Play(0.5);
    menu.Tap(menu.main.loadout);
    EXPECT_FALSE(message.IsOpened()) << "a tap outside the message closes it";
    EXPECT_TRUE(menu.IsOnTop<MainWindowPresenter>());
}

TEST(MainMenu, SelectsAnotherButtonWhenTheSelectedOneDisappears) {
    MainMenu menu;
    menu.Play(0.5);
    menu.PressKey(platform::Key::Down); // selects the play button
    menu.main.battle.play.Object().SetActive(false);
    menu.Frame();
    menu.Frame();
    menu.PressKey(platform::Key::Enter);
    EXPECT_EQ(menu.Played(), game::EGameMode::Menu2D) << "the hidden button isn't pressed";
    EXPECT_TRUE(menu.IsOnTop<GameModeNeonWindowPresenter>());
}

TEST(MainMenu, LetsArrowKeysChangeSettings) {
    MainMenu menu;
    menu.Get<TopPanelNeonPresenter>().view->settings.OnClick();
    menu.Play(0.5);
    SettingsWindowView& view = menu.Get<SettingsWindowPresenter>().view;
    menu.PressKey(platform::Key::Down); // selects the first tab
    menu.PressKey(platform::Key::Down);
    menu.PressKey(platform::Key::Left);
    EXPECT_LT(view.soundVolume.Value(), 1) << "the first row is selected, although its control isn't below the tab";
    for (int row = 1; row < 5; ++row) {
        menu.PressKey(platform::Key::Down);
    }
    menu.PressKey(platform::Key::Left);
    EXPECT_EQ(view.reminders.Selected(), 0);
}

TEST(MainMenu, AppliesSettingsImmediately) {
    MainMenu menu;
    menu.Get<TopPanelNeonPresenter>().view->settings.OnClick();
    SettingsWindowView& view = menu.Get<SettingsWindowPresenter>().view;
    const auto& settings = menu.Get<shell::IGameSettingsProvider>().Data();
    view.soundVolume.SetValue(0.3f);
    view.quality.Select(1);
    view.aimingSensitivity.SetValue(2);
    EXPECT_FLOAT_EQ(menu.Get<shell::IAudioSettingsController>().SoundVolume(), 0.3f);
    EXPECT_EQ(menu.game.Host().Graphics().quality, 1);
    EXPECT_FLOAT_EQ(settings.SensitivitySettings.AimingSensitivity, 2);
    view.reset.OnClick();
    EXPECT_FLOAT_EQ(settings.SensitivitySettings.AimingSensitivity, 0.45f);
    view.indicators.Select(2);
    EXPECT_TRUE(settings.ShowCharacterIndicatorsEnemies && !settings.ShowCharacterIndicatorsTeammates);
    view.shooting.Select(0);
    EXPECT_EQ(settings.ControlsSettings.ShootingKind(), weapons::EWeaponFireMode::Manual);
    const auto& reminders = menu.Get<shell::FileNotifications>().CurrentPlan().Notifications;
    view.reminders.Select(0);
    EXPECT_TRUE(reminders.empty());
    view.reminders.Select(1);
    EXPECT_FALSE(reminders.empty());
    view.close.OnClick();
    EXPECT_TRUE(menu.IsOnTop<MainWindowPresenter>());
}

TEST(MainMenu, SavesOnSigningInAndOffersProgressFromAnotherDevice) {
    struct Question final : core::Implements<shell::IRestoreProgressScreenPresenter> {
        void Show(std::function<void()>) override { isAsked = true; }
        bool isAsked = false;
    };
    MainMenu menu;
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "menu-saved-games";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    const storage::SavedGamesConfig place{folder.string()};
    storage::FolderSavedGames games(place, menu.game.Host().Scheduler());
    auto& lastDate = menu.Get<shell::LastSavedGameDateStorage>();
    shell::CloudSavesService saves(games, menu.Get<shell::PlayerDataController>(), lastDate,
                                   menu.Get<core::IDateTimeProvider>());
    Question question;
    shell::ProgressRestoreController restore(saves, lastDate, question);
    shell::CurrencyChangeSaver saver(saves, menu.Get<meta::IInventory>(), menu.game.Host().Scheduler());
    SettingsWindowPresenter window(menu.Get<shell::CanvasProvider>(), menu.windows, menu.game.Host(),
                                   menu.Get<shell::IGameSettingsProvider>(),
                                   menu.Get<shell::IAudioSettingsController>(), menu.Get<shell::ITranslator>(),
                                   menu.Get<match::ABTestConfig>(), menu.Get<shell::ILocalPlayerProfileStorage>(),
                                   menu.Get<shell::NotificationEventObserver>(), &saves, &restore, &saver);
    const auto caption = [&] { return window.view.signIn.Object().FindInChildren<platform::Text>()->Get(); };
    const auto signIn = [&](const auto& isDone) {
        menu.windows.Open(window);
        menu.Play(0.5);
        EXPECT_EQ(caption(), "Sync saved games");
        menu.Tap(window.view.signIn);
        EXPECT_TRUE(RunUntil([&] { menu.Frame(); }, isDone));
        menu.Frame();
    };
    const std::filesystem::path file = folder / "File1.save";
    signIn([&] { return caption() == "Saved games synced"; });
    EXPECT_TRUE(std::filesystem::exists(file));
    EXPECT_FALSE(window.view.signIn.isInteractable);
    EXPECT_FALSE(question.isAsked);
    std::filesystem::remove_all(folder);
    menu.Get<meta::IInventory>().Add(meta::ECurrencyType::Cores, 5);
    EXPECT_TRUE(RunUntil([&] { menu.Frame(); }, [&] { return caption() == "Sync saved games"; }))
        << "saving has failed";
    std::filesystem::create_directories(folder);
    menu.Play(0.5); // tapping any sooner would count as the second half of a double tap
    menu.Tap(window.view.signIn);
    EXPECT_TRUE(RunUntil([&] { menu.Frame(); }, [&] { return caption() == "Saved games synced"; }));
    menu.windows.Back();

    saves.SignOut();
    lastDate.SetDate({}); // as if another device had saved the game
    const auto written = std::filesystem::last_write_time(file);
    signIn([&] { return question.isAsked; });
    EXPECT_EQ(std::filesystem::last_write_time(file), written)
        << "the player may want the progress from the other device";
    menu.windows.Back();

    ReportCapture reports;
    reports::AnalyticsController analytics(reports, nullptr, menu.game.Host().Clock());
    RestoreProgressScreenPresenter screen(menu.game.Host(), saves, analytics);
    screen.Show({});
    screen.Shown()->cancel.OnClick();
    EXPECT_THAT(reports.Take(), testing::ElementsAre("ui_screen screen=RestoreProgress",
                                                     "ui_button screen=RestoreProgress button=cancel"));
}

TEST(MainMenu, ShowsTheNumberOfLootBoxesAsItChanges) {
    MainMenu menu;
    auto& inventory = menu.Get<meta::IInventory>();
    const auto seen = [&] {
        const platform::SceneObject& counter = menu.main.lootBoxCounter.Object();
        return counter.IsSelfActive() ? counter.FindInChildren<platform::Text>()->Get() : "";
    };
    using enum meta::ECurrencyType;
    for (const auto currency : {BronzeKey, SilverKey, GoldKey, BronzeLootBox, SilverLootBox, GoldLootBox}) {
        inventory.Set(meta::ToTradeItem(currency), 0);
    }
    inventory.Add(Cores, 1); // any change updates the counter
    EXPECT_EQ(seen(), "");
    inventory.Add(GoldLootBox, 99);
    EXPECT_EQ(seen(), "99");
    inventory.Add(GoldLootBox, 1);
    EXPECT_EQ(seen(), "99+");
}

TEST(ReconnectWindow, OffersToReconnectOrToLeaveTheMatch) {
    struct Connection final : core::Implements<game::IReconnectionController> {
        core::Event<bool>& ConnectionStatusChanged() override { return status; }
        core::Event<>& ShowDisconnectedMessage() override { return end; }
        bool IsMatchOver() const override { return false; }
        bool IsMatchSilent() const override { return false; }
        void TestDisconnectCheat() override {}
        bool IsGivenUp() const override { return false; }
        bool IsServerSilent() const override { return false; }
        void TryReconnect() override { wishes += "back "; }
        void Exit() override { wishes += "out"; }
        core::Event<bool> status;
        core::Event<> end;
        std::string wishes;
    };
    MainMenu menu;
    Connection connection;
    ReconnectWindowPresenter window(menu.Get<shell::CanvasProvider>(), connection);
    menu.windows.Open(window);
    menu.Play(0.5);
    menu.Tap(window.view.retry);
    menu.Tap(window.view.exit);
    EXPECT_EQ(connection.wishes, "back out");
    menu.windows.Back();
}

TEST(MainMenu, SearchesForAMatchIfTheGameWasStartedToPlayOnline) {
    GameSettings settings{.language = "English"};
    settings.online.Request = net::MatchRequest{.Address = "127.0.0.1", .Port = 1}; // no server is running there
    MenuGame menu(settings);
    ASSERT_TRUE(menu.IsOnTop<SearchWindowPresenter>());
    const auto& search = menu.View<SearchWindowPresenter>();
    EXPECT_FALSE(search.noArmor.Object().IsSelfActive()) << "new players have no armour to miss";
    menu.Tap(search.cancel);
    menu.Play(1);
    ASSERT_TRUE(menu.IsOnTop<MainWindowPresenter>()) << "the search doesn't start again by itself";
    auto& loadout = menu.Get<meta::ILoadoutSettingsProvider>();
    meta::LoadoutSettingsData withArmor = loadout.Get();
    withArmor.Armor = inventory::ItemsConst::Armor;
    loadout.Set(withArmor);
    // Not a tap, because a window with news may cover the button.
    menu.View<MainWindowPresenter>().battle.play.OnClick();
    EXPECT_TRUE(menu.IsOnTop<SearchWindowPresenter>());
    EXPECT_TRUE(search.noArmor.Object().IsSelfActive());
}

namespace {

/// A queue in which every player waits for a domination match.
struct QueueForDomination {
    QueueForDomination() {
        server.Connected.Subscribe(lifetime, [this](const std::shared_ptr<net::Session>& session) {
            const std::weak_ptr<net::Session> caller = session;
            session->AddMessageHandler<net::FindMatchDtoC2S>(lifetime, [this, caller](const net::FindMatchDtoC2S&) {
                if (refusals > 0) {
                    --refusals;
                    return caller.lock()->SendReliableMessageOrdered(
                        net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "Not now"});
                }
                caller.lock()->SendReliableMessageOrdered(
                    net::MatchMakingPlayerInfoDtoS2C{net::GameRoomMode::Domination, {}, 1, 10});
            });
        });
    }

    core::Scheduler scheduler;
    net::Transport transport{scheduler};
    net::Server server{transport,
                       {.application = game::NetworkSettings().MatchMakingApplication, .port = 0, .maxConnections = 9}};
    int refusals = 0; // how many more requests to refuse
    core::Lifetime lifetime;
};

} // namespace

TEST(MainMenu, KeepsSearchingForAMatchWhileTheSearchWindowIsOpen) {
    QueueForDomination queue;
    queue.refusals = 2;
    GameSettings settings{.language = "English"};
    settings.online.Request = net::MatchRequest{.Address = "127.0.0.1", .Port = queue.server.Port()};
    MenuGame menu(settings);
    const auto& view = menu.View<SearchWindowPresenter>();
    const auto run = [&] {
        queue.scheduler.Advance(0.001f);
        menu.Frame();
    };
    const auto hasFailed = [&] { return view.retry.Object().IsSelfActive(); };
    ASSERT_TRUE(RunUntil(run, hasFailed));
    const std::string failure = view.message.Get();
    EXPECT_TRUE(RunUntil(run, [&] {
        EXPECT_TRUE(!hasFailed() || view.message.Get() == failure) << view.message.Get();
        return !hasFailed();
    }));
    EXPECT_EQ(queue.refusals, 0);
    EXPECT_THAT(view.message.Get(), testing::HasSubstr("Queue position: 1"));
    EXPECT_NE(view.caption.Get(), "No match found");
}

TEST(MainMenu, PromisesAModeOnlyToPlayersWhoChoseIt) {
    QueueForDomination queue;
    for (const auto& [named, words] : {std::pair(game::EGameMode::Domination, "Domination"),
                                       {game::EGameMode::Unknown, "Domination, or whatever the others pick"}}) {
        GameSettings settings{.language = "English"};
        settings.online.Request =
            net::MatchRequest{.Address = "127.0.0.1", .Port = queue.server.Port(), .GameMode = named};
        MenuGame menu(settings);
        const auto& view = menu.View<SearchWindowPresenter>();
        const auto run = [&] {
            queue.scheduler.Advance(0.001f);
            menu.Frame();
        };
        EXPECT_TRUE(RunUntil(run, [&, &words = words] {
            return menu.Get<net::MatchSearch>().QueueStatus() && view.match.Get() == words;
        })) << view.match.Get();
    }
}

} // namespace app
