#include "app/game/Game.h"
#include "core/modes/GameModeEvents.h"
#include "debugging/DebugInstaller.h"
#include "debugging/DebugPanelsController.h"
#include "debugging/cheats/Cheats.h"
#include "match/Timers.h"
#include "players/character/Character.h"

#include <gtest/gtest.h>

namespace app {

namespace {

using debugging::DebugPanelsController;

/// A tester with a mouse, over the whole game.
struct Tester {
    explicit Tester(std::optional<core::EGameMode> mode)
        : game({.mode = mode,
                .map = mode ? "Arena" : "",
                .seed = 1,
                .isSample = mode.has_value(),
                .matchTools = {debugging::InstallDebugging({debugging::EDebugType::EnabledAlways})},
                .menuTools = {debugging::InstallMenuDebugging({debugging::EDebugType::EnabledAlways})}}) {
        if (mode) {
            game.StartMatch();
        }
        Play(120);
    }

    void Play(int frames) {
        for (int i = 0; i < frames; ++i) {
            game.Host().Advance(1.0 / 60);
            game.Host().Input().BeginFrame();
        }
    }
    void Press(std::string_view caption) {
        const auto place = Tools().Screen().LastFrame().Find(caption);
        ASSERT_TRUE(place) << caption;
        platform::Input& input = game.Host().Input();
        input.MoveMouse(*place, {});
        Play(1);
        input.SetKey(platform::Key::MouseLeft, true);
        Play(1);
        input.SetKey(platform::Key::MouseLeft, false);
        Play(2);
    }
    template <class T>
    T& Get() {
        return game.Match().Get<T>();
    }
    DebugPanelsController& Tools() { return Get<DebugPanelsController>(); }
    std::string Open() {
        const auto name = [](const debugging::IDebugPanel* panel) { return panel ? panel->Name() : "-"; };
        return name(Tools().First()) + " " + name(Tools().Second());
    }
    players::Character& Self() {
        return players::GetCharacter(Get<core::EntitiesContext>(), Get<battle::ILocalPlayerProvider>().EntityId());
    }

    Game game;
};

} // namespace

TEST(DebugPanels, OpenSideBySideAndStayOnTheBar) {
    Tester tester(core::EGameMode::Deathmatch);
    const struct {
        const char* pressed;
        const char* open;
    } steps[] = {{"Bots", "Bots -"},
                 {"Cheats", "Bots Cheats"},
                 {"Cheats", "Bots -"},
                 {"Cheats", "Bots Cheats"},
                 {"Bots", "Cheats -"},
                 {DebugPanelsController::CloseCaption, "- -"},
                 {DebugPanelsController::CloseCaption, "- -"}, // to choose what the bar has
                 {"Physics", "- -"},
                 {DebugPanelsController::CloseCaption, "- -"},
                 {"Physics", "Physics -"},
                 {"Bots", "Physics Bots"},
                 {"Cheats", "Bots Cheats"}};
    for (const auto& step : steps) {
        tester.Press(step.pressed);
        EXPECT_EQ(tester.Open(), step.open) << step.pressed;
    }
    EXPECT_EQ(tester.Get<storage::IDataService>().GetString(DebugPanelsController::MAIN_KEY), "Bots,Cheats,Physics");

    tester.game.Host().Input().SetKey(platform::Key::F3, true);
    tester.Play(2);
    EXPECT_FALSE(tester.Tools().Screen().IsRunning());
    EXPECT_FALSE(tester.game.Host().Input().IsPointerShown()) << "the game has its mouse again";
    tester.Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(core::EGameMode::Gunfight);
    tester.Play(240);
    EXPECT_EQ(tester.Tools().Bar().size(), 3u) << "kept from match to match";
}

TEST(DebugPanels, CheatActsAtOnce) {
    Tester tester(core::EGameMode::Deathmatch);
    tester.Press("Cheats");
    tester.Press("God Mode");
    tester.Press("Invisible for bots");
    tester.Play(10);
    EXPECT_TRUE(tester.Get<debugging::PlayerCheatsDataSettingsProvider>().GetData().IsInvulnerable);
    EXPECT_EQ(tester.Self().Health, tester.Self().CurrentModel.HealthMaximum);
    tester.Press("Send damage");
    tester.Play(10);
    EXPECT_LT(tester.Self().Health, tester.Self().CurrentModel.HealthMaximum) << "also who is invulnerable";
    tester.Press("Full Health");
    EXPECT_EQ(tester.Self().Health, tester.Self().CurrentModel.HealthMaximum);
    tester.Press("Set time to");
    EXPECT_NEAR(tester.Get<match::ITimer>().CurrentTime(), 3, 0.2);

    const core::EPlayerTeam team = tester.Self().Team;
    tester.Press("Kill 'em All");
    tester.Play(3);
    for (const players::Character& character : tester.Get<core::EntitiesContext>().Values<players::Character>()) {
        EXPECT_TRUE(character.Team == team || IsDead(character));
    }
}

TEST(DebugPanels, BringBotsAndPressTheirButtons) {
    Tester tester(core::EGameMode::Deathmatch);
    const size_t before = tester.Get<core::EntitiesContext>().Count<players::Player>();
    tester.Press("Bots");
    tester.Press("Spawn (SP)");
    tester.Press("Spawn (Near)");
    EXPECT_EQ(tester.Get<core::EntitiesContext>().Count<players::Player>(), before + 2);
    const core::EntityId bot = tester.Get<debugging::DebugPlayersController>().GetSelectedPlayer();
    EXPECT_FALSE(bot.IsNull());
    tester.Press("Set Fat");
    tester.Play(10);
    EXPECT_GT(players::GetCharacter(tester.Get<core::EntitiesContext>(), bot).CurrentModel.HealthMaximum, 1000);
}

// Whatever the mode: before anybody has appeared, in the fight and after its end.
TEST(DebugPanels, AllCanBeLookedAtInEachMode) {
    using enum core::EGameMode;
    for (const core::EGameMode mode : {Deathmatch, SoloDeathmatch, Domination, Gunfight}) {
        Tester tester(mode);
        for (debugging::IDebugPanel& panel : tester.game.Match().All<debugging::IDebugPanel>()) {
            debugging::GuiScreen& screen = debugging::GuiScreen::Create(tester.game.Host());
            EXPECT_NO_THROW(screen.Draw(0.1f, [&](debugging::Gui& gui) {
                const auto window = gui.Window("Test", {0, 0}, {400, 400});
                panel.OnGui(gui);
            })) << panel.Name();
            screen.Object().Destroy();
        }
    }
}

} // namespace app
