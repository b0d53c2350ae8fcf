/*
 * Operates the real main menu as a player would and reads the outcome from GameAround and the
 * host. MainMenu builds the scene, starts the startup controllers and runs a few frames before a
 * test begins. Some tests call OnClick() on a button directly, while those about timing and focus
 * send pointer and key changes through the host's input, which take effect as frames pass.
 */
#include "menu/MainWindow.h"
#include "menu/MenuInstaller.h"
#include "menu/MenuScene.h"
#include "menu/MessagePopUp.h"
#include "menu/SettingsWindow.h"
#include "shell/startup/StartupControllers.h"

#include <gtest/gtest.h>

using namespace menu;

namespace {

struct MainMenu : MenuScene<MenuInstaller> {
    MainMenu() {
        scene.Build();
        scene.Get<shell::IStartupControllersChain>().Start();
        for (int step = 0; step < 5; ++step) {
            Frame();
        }
    }

    // Default member initialisers run after the base constructor and before this constructor's
    // body, so both references are fetched before scene.Build() is called.
    MainWindowView& main = scene.Get<MainWindowPresenter>().view;
    shell::WindowsController& windows = scene.Get<shell::WindowsController>();
};

} // namespace

TEST(MainMenu, PlaysTheChosenMode) {
    MainMenu menu;
    menu.main.modes.Object().FindBelow("GameMode.Domination")->Get<platform::Toggle>().SetOn(true);
    EXPECT_EQ(menu.game.selected, core::EGameMode::Domination);
    menu.main.play.OnClick();
    EXPECT_EQ(menu.game.current, core::EGameMode::Domination);
}

TEST(MainMenu, OffersAnotherModeInPlaceOfOneThatIsNotPlayed) {
    MainMenu menu;
    menu.game.selected = core::EGameMode::BattleRoyale; // as another version may have stored it
    // Opening another window and going back brings the main window up again, and by then it must
    // have replaced the mode it doesn't offer.
    menu.windows.Window<SettingsWindowPresenter>().Open();
    menu.windows.Back();
    menu.main.play.OnClick();
    EXPECT_EQ(menu.game.current, core::EGameMode::Deathmatch);
}

TEST(MainMenu, AsksBeforeItQuits) {
    MainMenu menu;
    auto& message = dynamic_cast<MessagePopUpWindowPresenter&>(menu.scene.Get<IMessagePopUpWindowPresenter>());
    menu.main.quit.OnClick();
    message.view.cancel.OnClick();
    // Cancelling must both close the question and leave the host running.
    EXPECT_FALSE(menu.host.IsQuitting() || message.IsOpened());
    menu.main.quit.OnClick();
    message.view.action.OnClick();
    EXPECT_TRUE(menu.host.IsQuitting());
}

TEST(MainMenu, TakesPressesOnceItStandsAndClosesMessagesOfAnyLength) {
    MainMenu menu;
    std::string words;
    // Makes a message of 1000 * 10 = 10,000 characters, whose button must still be within reach of
    // a tap.
    for (int i = 0; i < 1000; ++i) {
        words += "again and ";
    }
    menu.windows.Window<IMessagePopUpWindowPresenter, MessageInfo>().Open(
        {.Caption = Plain("Read this"), .Message = Plain(words), .ButtonLabel = "Windows/Ok"});
    auto& message = dynamic_cast<MessagePopUpWindowPresenter&>(menu.scene.Get<IMessagePopUpWindowPresenter>());
    menu.Frame();
    menu.Frame();
    const auto& area = message.view.cancel.Area();
    const platform::Vector2 place = area.ToScreen(area.LocalBox().Middle());
    const auto tap = [&] {
        for (const auto kind : {platform::PointerChange::Kind::Down, platform::PointerChange::Kind::Up}) {
            // The pointer counts y from the opposite edge to ToScreen(): on a screen 1000 high,
            // 200 becomes 800.
            menu.host.Input().SetPointer(kind, {0, {place.x, menu.host.Interface().Screen().y - place.y}});
            menu.Frame();
        }
    };
    tap();
    EXPECT_TRUE(message.IsOpened()) << "the second half of a double click";
    // Half a second at 60 frames per second. The same tap in the same place is ignored before this
    // wait and accepted after it.
    for (int frame = 0; frame < 30; ++frame) {
        menu.Frame();
    }
    tap();
    EXPECT_FALSE(message.IsOpened());
}

TEST(MainMenu, KeysGoOnWhereACardHasGone) {
    MainMenu menu;
    const auto strike = [&](platform::Key key) {
        menu.host.Input().SetKey(key, true);
        menu.Frame();
        menu.host.Input().SetKey(key, false);
        menu.Frame();
    };
    for (int frame = 0; frame < 30; ++frame) {
        menu.Frame();
    }
    strike(platform::Key::Down); // shows where one is: at the button that plays
    strike(platform::Key::Up);
    // Takes away the last card after the keys have moved up from the play button, so the next key
    // press needs another place to act.
    menu.main.modes.Object().Children().back()->SetActive(false);
    menu.Frame();
    menu.Frame();
    strike(platform::Key::Enter);
    EXPECT_EQ(menu.game.current, core::EGameMode::Menu2D) << "nobody wanted to play yet";
    // Deathmatch is selected from the start, so a different value proves that Enter chose a card.
    EXPECT_NE(menu.game.selected, core::EGameMode::Deathmatch);
}

TEST(MainMenu, SettingsHoldAtOnceAndAreKeptInTheEnd) {
    MainMenu menu;
    menu.main.settings.OnClick();
    SettingsWindowView& view = menu.scene.Get<SettingsWindowPresenter>().view;
    EXPECT_FLOAT_EQ(view.soundVolume.Value(), 0.8f);
    // Opening the window and filling its controls must not count as a change to be saved.
    EXPECT_EQ(menu.game.saves, 0);
    view.soundVolume.SetValue(0.3f);
    view.quality.Select(1);
    view.aimingSensitivity.SetValue(2);
    EXPECT_FLOAT_EQ(menu.game.sound, 0.3f);
    EXPECT_EQ(menu.host.Graphics().quality, 1);
    EXPECT_FLOAT_EQ(menu.game.settings.SensitivitySettings.AimingSensitivity, 2);
    // Puts back the default of 0.45 in the live settings, without waiting for the window to close.
    view.reset.OnClick();
    EXPECT_FLOAT_EQ(menu.game.settings.SensitivitySettings.AimingSensitivity, 0.45f);
    view.page.back.OnClick();
    EXPECT_GT(menu.game.saves, 0);
    EXPECT_TRUE(menu.windows.WindowIsOnTop<MainWindowPresenter>());
}
