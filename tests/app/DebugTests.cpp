#include "app/game/Game.h"
#include "core/modes/GameModeEvents.h"
#include "debugging/DebugInstaller.h"
#include "debugging/DebugTools.h"

#include <gtest/gtest.h>

namespace app {

// The list of the debug view stands as the installer binds it: the player first, then the drawings, then the panels.
TEST(DebugView, ChoosesByTheArrowKeysWhatIsDrawnInEveryMatch) {
    using platform::Key;
    Game game({.mode = core::EGameMode::Deathmatch,
               .matchTools = {&core::RawInstaller::Install<debugging::RawDebugInstaller>}});
    platform::Host& host = game.Host();
    game.StartMatch();
    const auto play = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            host.Advance(1.0 / 60);
            host.Input().BeginFrame();
        }
    };
    const auto press = [&](Key key) {
        host.Input().SetKey(key, true);
        play(1);
        host.Input().SetKey(key, false);
        play(1);
    };
    play(60);
    const auto& gizmos = game.Match().All<debugging::IDebugGizmo>();
    for (size_t i = 1; i < gizmos.Count(); ++i) {
        EXPECT_FALSE(gizmos[i].Enabled);
    }
    press(Key::Left); // to the last player
    EXPECT_FALSE(game.Match().Get<debugging::DebugPlayersController>().GetSelectedPlayer().IsNull());
    press(Key::Down);
    for (size_t i = 1; i < gizmos.Count(); ++i) {
        press(Key::Down);
        press(Key::Right);
        EXPECT_TRUE(gizmos[i].Enabled && !gizmos[i].DrawAllPlayers) << gizmos[i].Name();
        press(Key::Right);
        EXPECT_TRUE(gizmos[i].DrawAllPlayers) << gizmos[i].Name();
    }
    press(Key::Up);
    press(Key::Left);
    press(Key::Left);
    EXPECT_FALSE(gizmos[gizmos.Count() - 2].Enabled);
    const auto& panels = game.Match().All<debugging::ADebugPanel>();
    press(Key::Down);
    press(Key::Down);
    press(Key::Right);
    EXPECT_TRUE(panels[0].IsOpen);
    play(600);
    EXPECT_FALSE(host.Lines().Lines().empty());

    press(Key::F3);
    EXPECT_EQ(host.Lines().Labels().size(), 0u);
    game.Match().Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(core::EGameMode::Gunfight);
    play(240);
    EXPECT_EQ(game.Match().All<debugging::ADebugPanel>().Count(), 1u) << "no score there for the difficulty";
    EXPECT_GT(host.Lines().Labels().size(), 0u);
}

} // namespace app
