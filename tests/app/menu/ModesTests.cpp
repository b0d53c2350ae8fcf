/*
 * These tests drive the menu in simulated time and check the windows for choosing modes, new
 * content, renaming and daily rewards. Each test builds its own Visitor, whose construction ends
 * with the main window open, so no test depends on another. A test first prepares levels, rounds
 * or configuration through services, then presses controls, lets frames pass and reads presenters
 * or services. Time passes only through Frame, Play, Tap, PressKey and Reopen, so two OnClick
 * calls in a row happen within the same frame.
 */
#include "app/menu/MenuGame.h"
#include "menu/modes/GameModeWindow.h"
#include "menu/modes/NewContent.h"
#include "menu/rewards/DailyRewardWindow.h"
#include "menu/settings/RenamePopUp.h"
#include "storage/Statistics.h"

namespace app {

using namespace menu;
using game::EGameMode;

namespace {

struct Visitor : MenuGame {
    using MenuGame::MenuGame;

    // Initialised after the MenuGame base, whose constructor returns only once the menu is there,
    // so Get finds its scene. The reference belongs to that scene and must not be used once the
    // menu is gone.
    shell::WindowsController& windows = Get<shell::WindowsController>();

    void Reopen() { // reopens the main window
        // Any window would do here: going back from it makes the main window open again, and that
        // is when it looks for new content to show.
        windows.Window<RenamePopUpWindowPresenter>().Open();
        windows.Back();
        Play(0.3);
    }
    GameSubModeItemView& Card(EGameMode mode) {
        const auto modes = match::GameModeHelper::GetOfferedModes();
        // The position among the offered modes serves as the index of the card, so both lists must
        // have the same order. A mode that isn't offered gives the index one past the last mode.
        const auto place = std::ranges::find(modes, mode, &match::PlayableMode::Mode) - modes.begin();
        return *View<GameModeNeonWindowPresenter>().items.at(static_cast<size_t>(place));
    }
};

} // namespace

TEST(Modes, UnlockByLevelAndCanBeSelectedByTappingTheirCards) {
    Visitor visitor;
    // The levels are set before the player advances, so that at level 3 Gunfight is the only mode
    // still locked, whatever the configuration said.
    for (meta::LockedContentModel& row : visitor.Get<meta::LockedContentConfig>().Models) {
        if (IsGameMode(row.ContentType)) {
            row.UnlockLevel = row.ContentType == meta::ELockedContentType::GunfightMode ? 4 : 3;
        }
    }
    visitor.ReachLevel(3);
    visitor.View<MainWindowPresenter>().battle.mode.OnClick();
    ASSERT_TRUE(visitor.IsOnTop<GameModeNeonWindowPresenter>());
    visitor.Play(0.3);
    // Battle Royale unlocks at level 3, which the player has, so this tap must not start the panel
    // about locked content.
    visitor.Tap(visitor.Card(EGameMode::BattleRoyale).button);
    auto& locked = visitor.Get<ContentLockedPanelPresenter>();
    EXPECT_FALSE(locked.view->IsRunning());
    visitor.Tap(visitor.Card(EGameMode::Gunfight).button);
    visitor.Play(0.1);
    ASSERT_TRUE(locked.view->IsRunning());
    EXPECT_EQ(locked.view->lock.Get(), "Reach level 4");
    // Escape closes only the panel; the window with the modes stays on top.
    visitor.PressKey(platform::Key::Escape);
    EXPECT_TRUE(visitor.IsOnTop<GameModeNeonWindowPresenter>() && !locked.view->IsRunning());
    const auto& choice = visitor.Get<game::IGameModeSettingsStorage>();
    // Neither of the two taps so far has changed the stored selection.
    EXPECT_EQ(choice.SelectedGameMode(), EGameMode::Deathmatch);
    visitor.Tap(visitor.Card(EGameMode::Domination).button);
    EXPECT_EQ(choice.SelectedGameMode(), EGameMode::Domination);
    visitor.Frame();
    const auto texts = visitor.View<GameModeNeonWindowPresenter>().window.Object().FindAllInChildren<platform::Text>();
    // The expected text is built from the same rules that the game uses, so the test survives a
    // change of the reward. A reward of 5 for a kill would give "+5".
    const match::CommonSettings& rules = *visitor.Get<match::GameModesConfig>().GetGameSubModeSettings(
        EGameMode::Domination, game::EGameSubMode::DominationCore);
    const std::string perKill = core::Format("+{0}", rules.RewardSettings.Kill);
    EXPECT_TRUE(std::ranges::any_of(texts, [&](const platform::Text* text) { return text->Get() == perKill; }))
        << "Cores per kill";
    // Tapping a card only stores the selection. The current mode changes when play is pressed.
    visitor.View<GameModeNeonWindowPresenter>().battle.play.OnClick();
    EXPECT_EQ(visitor.Get<game::IGameModeSwitcher>().CurrentGameMode(), EGameMode::Domination);
}

TEST(Modes, AreAllUnlockedOnlineAndStaySelectedForOneMatch) {
    GameSettings settings{.language = "English"};
    // The request is present but not due, so the game still goes to its menu. The constructor of
    // Visitor would throw if it didn't.
    settings.online = {.Request = net::MatchRequest{.Address = "127.0.0.1", .Port = 1}, .IsDue = false};
    Visitor newcomer(settings);
    newcomer.View<MainWindowPresenter>().battle.mode.OnClick();
    newcomer.Play(0.3);
    // Turns a missing choice into Unknown, so that the checks below can compare plain modes.
    const auto choice = [&] {
        const auto chosen = newcomer.Get<MatchLauncher>().Choice();
        return chosen ? chosen->Mode : EGameMode::Unknown;
    };
    EXPECT_EQ(choice(), EGameMode::Unknown) << "without a selection, any mode will do";
    // Each tap on the same card toggles it: selected, cleared, selected. The number of taps must
    // stay odd, because the checks after the loop need Gunfight to be selected.
    for (const EGameMode named : {EGameMode::Gunfight, EGameMode::Unknown, EGameMode::Gunfight}) {
        newcomer.Tap(newcomer.Card(EGameMode::Gunfight).button);
        newcomer.Play(0.4); // long enough that the next click doesn't count as a double click
        EXPECT_EQ(choice(), named);
        EXPECT_EQ(newcomer.Card(EGameMode::Gunfight).IsChosen(), named == EGameMode::Gunfight);
    }
    // The start of a match is only reported here; none is played. The other mode has to come
    // first, because a report with the selected mode clears the selection.
    newcomer.Get<OnlineMatchRequest>().OnMatchBegun({.GameMode = EGameMode::Domination});
    EXPECT_EQ(choice(), EGameMode::Gunfight) << "the player has returned to an earlier match";
    newcomer.Get<OnlineMatchRequest>().OnMatchBegun({.GameMode = EGameMode::Gunfight});
    EXPECT_EQ(choice(), EGameMode::Unknown) << "the selection was for that match only";
}

TEST(NewContent, IsShownOnceAndPressingAnItemOpensItsWindow) {
    Visitor visitor;
    // Two rows, unlocked at levels 2 and 3, replace the whole configuration. They fit on one page,
    // and the mode is on the first card.
    visitor.Get<meta::LockedContentConfig>().Models = {{meta::ELockedContentType::SoloDeathmatchMode, "", 2},
                                                       {meta::ELockedContentType::Ability, "Hunt", 3}};
    auto& panel = visitor.Get<NewContentUnlockedPanelPresenter>();
    EXPECT_FALSE(panel.IsOpened()) << "a new player has unlocked nothing yet";
    visitor.ReachLevel(3);
    visitor.Reopen();
    ASSERT_TRUE(panel.IsOpened());
    panel.view->close.OnClick();
    EXPECT_FALSE(panel.IsOpened()) << "all items fit on one page, so the button closes the panel";
    visitor.Reopen();
    EXPECT_FALSE(panel.IsOpened());

    // Sets back the stored level up to which content counts as shown. With 1 stored and the player
    // at level 3, the rows for levels 2 and 3 are new again.
    visitor.Get<storage::IDataService>().SetInt("NewContentPopUpDisplayController.RankLevel", 1);
    visitor.Reopen();
    ASSERT_TRUE(panel.IsOpened());
    visitor.Play(0.5);
    visitor.Tap(*panel.view->cards.front()); // this card shows a mode
    EXPECT_TRUE(visitor.IsOnTop<GameModeNeonWindowPresenter>());
    EXPECT_TRUE(visitor.Card(EGameMode::SoloDeathmatch).IsChosen());
    EXPECT_EQ(visitor.Get<MatchLauncher>().Choice()->Mode, EGameMode::SoloDeathmatch)
        << "the mode that the play button starts";
    // The ability on the second card was not pressed, yet the panel doesn't return for it: leaving
    // through one card finishes the whole page.
    visitor.windows.Back();
    EXPECT_FALSE(panel.IsOpened());

    const meta::LockedContentModel ability{meta::ELockedContentType::Ability, "Shield", 4};
    EXPECT_FALSE(visitor.Get<LockedContentViewDataBuilder>().GetDescription(ability).IsEmpty())
        << "the ability has a description";
}

TEST(NewContent, IsAllShownInPagesOfEight) {
    Visitor visitor;
    auto& panel = visitor.Get<NewContentUnlockedPanelPresenter>();
    auto& content = visitor.Get<meta::NewContent>();
    // The highest level unlocks everything in the unchanged configuration, which must be more than
    // two full pages, so that something is left after two pages are gone.
    visitor.ReachLevel(meta::IPlayerLevelController::LevelLimit);
    const size_t all = content.Get().size();
    ASSERT_GT(all, 2 * NewContentUnlockedPanelView::MaxCards);
    visitor.Reopen();
    panel.view->close.OnClick();
    ASSERT_TRUE(panel.IsOpened()) << "the next page is shown";
    // A page leaves the list when it is left, not when it appears. With 20 entries and 8 cards on
    // a page, 12 remain while the second page is open and 4 after a card on it is pressed.
    EXPECT_EQ(content.Get().size(), all - NewContentUnlockedPanelView::MaxCards);
    panel.view->cards.front()->OnClick(); // opens another window; the remaining cards are shown when the player returns
    EXPECT_FALSE(panel.IsOpened());
    EXPECT_EQ(content.Get().size(), all - 2 * NewContentUnlockedPanelView::MaxCards);
    // The pressed card may have opened any window, so the test goes back until the main window is
    // on top, where the panel opens again with the rest.
    while (!visitor.IsOnTop<MainWindowPresenter>()) {
        visitor.windows.Back();
    }
    visitor.Frame();
    EXPECT_FALSE(visitor.game.Host().Interface().IsReachable(visitor.View<TopPanelNeonPresenter>()->settings))
        << "nothing else can be pressed before the panel is closed";
    for (size_t pages = 0; panel.IsOpened(); ++pages) {
        // Each page removes at least one entry, so there can't be as many pages as entries. The
        // limit makes the test fail instead of running forever if the panel never closes.
        ASSERT_LT(pages, all);
        panel.view->close.OnClick();
    }
    EXPECT_TRUE(content.Get().empty());
}

TEST(Rename, AcceptsOnlyPlainNamesOfReasonableLength) {
    // ValidateNickname returns the text of an error, and an empty text means that the name is
    // accepted. Besides the empty name, the list has one of three letters, one with a space, one
    // with punctuation, one with an umlaut and one of thirteen letters.
    for (const char* wrong : {"", "Ada", "Ada Byron", "Ada!", "Bärbel", "Aaaabbbbccccd"}) {
        EXPECT_FALSE(ValidateNickname(wrong).IsEmpty()) << wrong;
    }
    Visitor visitor;
    int renamed = 0;
    // The window takes a callback for a successful change. It must run once for the accepted name
    // and not at all for the refused one.
    visitor.windows.Window<RenamePopUpWindowPresenter, std::function<void()>>().Open([&] { ++renamed; });
    auto& view = visitor.View<RenamePopUpWindowPresenter>();
    view.input.Set("No!");
    view.rename.OnClick();
    EXPECT_EQ(view.input.Get(), "No!") << "players can correct what they typed";
    EXPECT_TRUE(view.error.Object().IsSelfActive());
    EXPECT_EQ(renamed, 0);
    view.input.Set("Ada1815");
    view.rename.OnClick();
    EXPECT_EQ(renamed, 1);
    // The top panel shows the new name without being reopened.
    EXPECT_EQ(visitor.Get<TopPanelNeonPresenter>().view->playerName.Get(), "Ada1815");
}

TEST(DailyReward, OpensByItselfAndCanBeClaimedOnlyOnce) {
    Visitor visitor;
    auto& popup = visitor.Get<DailyRewardPopupPresenter>();
    visitor.Play(2);
    EXPECT_FALSE(popup.IsOpened()) << "no reward before the first match";
    storage::SetPlayerRounds(visitor.Get<storage::IStatistics>(), 1);
    // One finished round is enough. The popup notices it while the main window stays open and
    // appears within 1.1 seconds.
    visitor.Play(1.1);
    ASSERT_TRUE(popup.IsOpened());
    // The popup that opens by itself offers no way to close it, so the player has to take the
    // reward.
    EXPECT_FALSE(popup.view.close.IsRunning());
    int taken = 0;
    // Declared after the counter, so it is destroyed before the variable that the callback writes
    // to.
    core::Lifetime subscriptions;
    visitor.Get<meta::IDailyRewardController>().OnRewardTaken.Subscribe(subscriptions, [&] { ++taken; });
    // No frame passes between the presses, so the first one must block the others at once.
    for (int press = 0; press < 5; ++press) {
        popup.view.take.OnClick();
    }
    EXPECT_EQ(taken, 1);
    // After the reward is taken, the popup closes by itself, at some time between 2.5 and 3.5
    // seconds.
    visitor.Play(2.5);
    EXPECT_TRUE(popup.IsOpened());
    visitor.Play(1);
    EXPECT_FALSE(popup.IsOpened());

    visitor.Reopen();
    visitor.View<MainWindowPresenter>().dailyReward.OnClick(); // players can also look at the next reward
    visitor.Play(0.3);
    // Now the buttons are the other way round: nothing can be taken, but the popup can be closed,
    // so Escape works too.
    EXPECT_TRUE(popup.IsOpened() && popup.view.close.IsRunning() && !popup.view.take.IsRunning());
    visitor.PressKey(platform::Key::Escape);
    EXPECT_FALSE(popup.IsOpened());
}

TEST(DailyReward, IsClaimedTogetherWithNewContent) {
    Visitor visitor;
    auto& panel = visitor.Get<NewContentUnlockedPanelPresenter>();
    const auto& rewards = visitor.Get<meta::IDailyRewardController>();
    visitor.ReachLevel(2);
    storage::SetPlayerRounds(visitor.Get<storage::IStatistics>(), 1);
    visitor.Reopen();
    // Alone, the popup would open within 1.1 seconds, so 2 seconds show that the panel holds it
    // back.
    visitor.Play(2);
    ASSERT_TRUE(panel.IsOpened() && rewards.RewardIsAvailable());
    EXPECT_FALSE(visitor.Get<DailyRewardPopupPresenter>().IsOpened()) << "one window at a time";
    panel.view->close.OnClick();
    EXPECT_FALSE(rewards.RewardIsAvailable()) << "the reward is claimed together with the new content";
    visitor.Play(2);
    EXPECT_FALSE(visitor.Get<DailyRewardPopupPresenter>().IsOpened());
}

TEST(DailyReward, StopsItsAnimationWhenTheMenuCloses) {
    Visitor visitor;
    storage::SetPlayerRounds(visitor.Get<storage::IStatistics>(), 1);
    visitor.Play(1.3);
    visitor.Tap(visitor.Get<DailyRewardPopupPresenter>().view.take);
    // The scene is switched while the popup is still busy with the reward, which takes at least
    // 2.5 seconds after the tap. The 4 seconds below cover the time in which it would have
    // finished.
    visitor.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(EGameMode::Deathmatch);
    visitor.Play(4); // an animation that continued would access a destroyed menu
    EXPECT_FALSE(visitor.IsInMenu());
}

TEST(DailyReward, DoesNotOpenWhileThePlayerIsLeavingTheMenu) {
    Visitor visitor;
    // Leaving must begin before the reward becomes available. No frame passes until the end of the
    // test, so the menu still exists when its services are fetched below.
    visitor.View<MainWindowPresenter>().battle.play.OnClick();
    storage::SetPlayerRounds(visitor.Get<storage::IStatistics>(), 1);
    visitor.Get<DailyRewardViewAdapter>().Open();
    EXPECT_FALSE(visitor.Get<DailyRewardPopupPresenter>().IsOpened());
}

} // namespace app
