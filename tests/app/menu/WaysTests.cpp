#include "app/menu/MenuGame.h"
#include "menu/settings/BattleSettingsWindow.h"

// Tests the way from the start of the game into a match and back, with a single input device.

namespace app {

using platform::Key;

namespace {

struct Way : MenuGame {
    game::EGameMode Mode() {
        return game.Containers()->GlobalContainer().Get<game::IGameModeSwitcher>().CurrentGameMode();
    }
    /// Plays until the condition is met, and a little longer. Returns false if that takes too long.
    bool Until(const std::function<bool()>& isThere) {
        constexpr int Most = 1200;
        int frame = 0;
        while (!isThere() && ++frame < Most) {
            Frame();
        }
        Play(3); // until the loading screen has gone
        return frame < Most;
    }
    bool IsInMatch() {
        core::Container* scene = game.Containers()->SceneContainer();
        return Mode() != game::EGameMode::Menu2D && scene && scene->Find<shell::IMatchMenu>() &&
               game.Host().Input().IsMouseCaptured();
    }
};

} // namespace

TEST(WayToAMatchAndBack, WorksWithTheKeyboardOrAGamepadAlone) {
    struct Hands {
        Key accept;
        Key menu;
        Key left;
        Key right;
    };
    for (const Hands& hands : {Hands{Key::Enter, Key::Escape, Key::Left, Key::Right},
                               {Key::PadAccept, Key::PadMenu, Key::PadLeft, Key::PadRight}}) {
        Way way;
        way.PressKey(hands.accept);
        ASSERT_TRUE(way.Until([&] { return way.IsInMatch(); }));
        way.PressKey(hands.menu);
        way.Play(0.5);
        if (hands.left == Key::Left) {
            // The first press only shows the selection, which is already visible with a gamepad.
            way.PressKey(hands.left);
        }
        way.PressKey(hands.left);
        way.PressKey(hands.accept);
        way.Play(0.5);
        way.PressKey(hands.right); // the selection starts on the button for staying in the match
        way.PressKey(hands.accept);
        EXPECT_TRUE(way.Until([&] { return way.IsInMenu(); }));
    }
}

TEST(WayToAMatchAndBack, WorksWithTouchAlone) {
    Way way;
    way.Tap(way.View<menu::MainWindowPresenter>().battle.play);
    ASSERT_TRUE(way.Until([&] { return way.IsInMatch(); }));
    way.Get<shell::WindowsController>().Window<shell::IMatchMenu>().Open();
    way.Play(0.5);
    way.Tap(way.View<menu::BattleSettingsWindowPresenter>().leave);
    way.Play(0.5);
    way.Tap(dynamic_cast<menu::MessagePopUpWindowPresenter&>(way.Get<menu::IMessagePopUpWindowPresenter>())
                .view.destructive);
    EXPECT_TRUE(way.Until([&] { return way.IsInMenu(); }));
}

} // namespace app
