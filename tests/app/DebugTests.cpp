/*
 * Drives the debugging panels the way a user with a mouse does: a caption is found in the last
 * drawn frame, clicked at its place, and frames are played so that the game can react. Each test
 * builds a Tester, whose constructor starts a match, and then checks the open panels, the services
 * behind the buttons or the entities they change. Because a click relies on what was drawn last, a
 * frame showing the caption must have been played, and a panel must be open before its buttons are
 * pressed.
 */
#include "app/game/Game.h"
#include "debugging/DebugInstaller.h"
#include "debugging/DebugPanelsController.h"
#include "debugging/cheats/Cheats.h"
#include "game/modes/GameModeEvents.h"
#include "inventory/ItemsConst.h"
#include "match/Timers.h"
#include "physics/PhysTransform.h"
#include "players/auras/CharacterAuras.h"
#include "players/character/Character.h"
#include "weapons/Consumables.h"

#include <gtest/gtest.h>

namespace app {

namespace {

using debugging::DebugPanelsController;

/// A tester with a mouse, over the whole game.
struct Tester {
    // The default of 120 frames gives the match two seconds to get going. With 0, the match is
    // started but no frame is played, so nothing has been drawn yet and Press can't find a
    // caption.
    explicit Tester(game::EGameMode mode, int frames = 120)
        : game({.mode = mode,
                .map = "Arena",
                .seed = 1,
                .isSample = true,
                .matchTools = {debugging::InstallDebugging({debugging::EDebugType::EnabledAlways})},
                .menuTools = {debugging::InstallMenuDebugging({debugging::EDebugType::EnabledAlways})}}) {
        game.StartMatch();
        Play(frames);
    }

    // Each frame lasts 1/60 s, so 90 frames are 1.5 seconds. BeginFrame comes after Advance, so
    // that input set before the call still reaches the first frame.
    void Play(int frames) {
        for (int i = 0; i < frames; ++i) {
            game.Host().Advance(1.0 / 60);
            game.Host().Input().BeginFrame();
        }
    }
    // Hovering, pressing and releasing get frames of their own, so the interface sees them as
    // separate events. The two frames after the release let the click take effect and be drawn
    // before the next lookup. If the caption is missing, ASSERT_TRUE leaves only this method, and
    // the calling test goes on.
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
    // Asks for the match anew on each call. Tests that switch the mode call it again afterwards
    // instead of keeping a reference from the earlier match.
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
    Tester tester(game::EGameMode::Deathmatch);
    // The rows build on each other. Two panels fit side by side: with "Physics Bots" open,
    // pressing Cheats drops the older one and gives "Bots Cheats". Pressing an open panel closes
    // it, and the second one moves up. The close button closes both, but with none open it starts
    // or ends the choice of panels for the bar, during which a press on Physics opens nothing.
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
    // Physics comes last because it was added during the choice above.
    EXPECT_EQ(tester.Get<storage::IDataService>().GetString(DebugPanelsController::MAIN_KEY), "Bots,Cheats,Physics");

    tester.game.Host().Input().SetKey(platform::Key::F3, true);
    tester.Play(2);
    EXPECT_FALSE(tester.Tools().Screen().IsRunning());
    EXPECT_FALSE(tester.game.Host().Input().IsPointerShown()) << "the game has its mouse again";
    tester.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Gunfight);
    tester.Play(240);
    EXPECT_EQ(tester.Tools().Bar().size(), 3u) << "kept from match to match";
}

TEST(DebugPanels, CheatActsAtOnce) {
    Tester tester(game::EGameMode::Deathmatch);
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

    tester.Press("God Mode");
    tester.Play(2);
    // Put straight into the character's queue, the damage is only dealt in the frames that follow.
    // It kills only if God Mode has really ended.
    tester.Self().DamageReceived.push_back({.DamageType = inventory::EDamageType::NonBlocking, .Amount = 9999});
    tester.Play(3);
    ASSERT_TRUE(IsDead(tester.Self()));
    // On and off again while there is no living body to protect. The loop then waits up to 1200
    // frames, or 20 seconds, for the respawn, after which no leftover of the first press may show
    // up as an aura.
    tester.Press("God Mode");
    tester.Press("God Mode");
    for (int frame = 0; frame < 1200 && IsDead(tester.Self()); ++frame) {
        tester.Play(1);
    }
    tester.Play(3);
    ASSERT_FALSE(IsDead(tester.Self()));
    EXPECT_FALSE(tester.Get<players::IAuraApplicator>().HasAura<players::GodModeAura>(
        tester.Get<battle::ILocalPlayerProvider>().EntityId()))
        << "switched off again while dead";
    tester.Press("Set time to");
    // The timer keeps running during the two frames after the click, about 0.03 s, which the
    // tolerance covers.
    EXPECT_NEAR(tester.Get<match::ITimer>().CurrentTime(), 3, 0.2);

    const game::EPlayerTeam team = tester.Self().Team;
    tester.Press("Kill 'em All");
    tester.Play(3);
    for (const players::Character& character : tester.Get<core::EntitiesContext>().Values<players::Character>()) {
        // Teammates may be alive or dead here, as only the other teams have to be dead.
        EXPECT_TRUE(character.Team == team || IsDead(character));
    }
}

TEST(DebugPanels, BringBotsAndPressTheirButtons) {
    Tester tester(game::EGameMode::Deathmatch);
    const size_t before = tester.Get<core::EntitiesContext>().Count<players::Player>();
    tester.Press("Bots");
    tester.Press("Spawn (SP)");
    tester.Press("Spawn (Near)");
    EXPECT_EQ(tester.Get<core::EntitiesContext>().Count<players::Player>(), before + 2);
    // Spawning also selects a bot, and the buttons pressed below act on the selected one.
    const core::EntityId bot = tester.Get<debugging::DebugPlayersController>().GetSelectedPlayer();
    EXPECT_FALSE(bot.IsNull());
    tester.Press("Set Fat");
    tester.Play(10);
    auto& entities = tester.Get<core::EntitiesContext>();
    players::Character& character = players::GetCharacter(entities, bot);
    EXPECT_GT(character.CurrentModel.HealthMaximum, 1000);

    tester.Press("Movement");
    tester.Play(90);
    // Measured only after 1.5 seconds, so that a movement already under way doesn't count.
    const core::Vector3 place = entities.Get<physics::PhysTransform>(bot)->Position();
    tester.Play(120);
    EXPECT_LT(place.distance(entities.Get<physics::PhysTransform>(bot)->Position()), 0.5f) << "held in its place";

    tester.Press("AI enabled (for all)"); // nobody else hurts it, or uses what it has
    tester.Play(240);
    const auto& consumable = *entities.Get<weapons::Consumable>(bot);
    // A copy, whereas `consumable` is a reference that shows later changes. The item to test is
    // the one the bot doesn't own, since otherwise neither the swap nor the return could be
    // noticed: a bot with a grenade gets the battery.
    const inventory::ItemId own = consumable.ConsumableId;
    const inventory::ItemId& test =
        own == inventory::ItemsConst::Grenade ? inventory::ItemsConst::Battery : inventory::ItemsConst::Grenade;
    tester.Press(test == inventory::ItemsConst::Grenade ? "Use Grenade" : "Use Battery");
    EXPECT_EQ(consumable.ConsumableId, test);
    // Far more than the health that "Set Fat" has given, so one hit is enough.
    character.DamageReceived.push_back({.DamageType = inventory::EDamageType::NonBlocking, .Amount = 99999});
    tester.Play(3);
    ASSERT_TRUE(IsDead(character));
    EXPECT_EQ(consumable.ConsumableId, own) << "also who dies over it gets the own one back";
}

TEST(DebugPanels, AllFitOnTheBarAndDoNotDisturbEachOther) {
    Tester tester(game::EGameMode::Deathmatch);
    platform::Input& input = tester.game.Host().Input();
    const auto placeOf = [&](std::string_view caption) { return *tester.Tools().Screen().LastFrame().Find(caption); };
    tester.Press(DebugPanelsController::CloseCaption);
    // With the choice open, a press on a panel that is already on the bar would take it off, so
    // those are skipped.
    for (const debugging::IDebugPanel& panel : tester.game.Match().All<debugging::IDebugPanel>()) {
        if (std::ranges::find(tester.Tools().Bar(), &panel) == tester.Tools().Bar().end()) {
            tester.Press(panel.Name());
        }
    }
    tester.Press(DebugPanelsController::CloseCaption);
    tester.Press("Entities");
    tester.Press("Cheats");
    ASSERT_EQ(tester.Open(), "Entities Cheats");

    // Done by hand instead of with Press, because the new entity has to arrive between pressing
    // and releasing the button. It adds to the Entities panel while the mouse is held on its
    // neighbour.
    input.MoveMouse(placeOf("God Mode"), {});
    tester.Play(1);
    input.SetKey(platform::Key::MouseLeft, true);
    tester.Play(1);
    tester.Get<core::EntitiesContext>().Add(core::EntityId(987654), std::make_shared<int>());
    tester.Play(1);
    input.SetKey(platform::Key::MouseLeft, false);
    tester.Play(2);
    EXPECT_TRUE(tester.Get<debugging::PlayerCheatsDataSettingsProvider>().GetData().IsInvulnerable)
        << "a click counts, though the other panel has grown meanwhile";

    // If the last button starts within the width of the screen, those before it do too.
    const std::string last = tester.Tools().Bar().back()->Name();
    EXPECT_LT(placeOf(last).x, tester.game.Host().Interface().Screen().x);
}

TEST(DebugPanels, LeaveNothingBehindAndServeTheMenu) {
    Tester tester(game::EGameMode::Deathmatch);
    tester.Press("Bots");
    platform::DebugLines& lines = tester.game.Host().Lines();
    // Something left over on purpose, which the switch to the menu has to clear.
    lines.AddLine({}, {1, 1, 1}, {1, 1, 1}, 1000);
    tester.Get<game::IGameModeSwitcher>().SwitchForLocalForced(game::EGameMode::Menu2D, game::EScene::Menu2D);
    tester.Play(300);
    EXPECT_TRUE(lines.Lines().empty());
    EXPECT_TRUE(lines.Labels().empty());
    // The menu has a bar of its own, so Console is first added to it and then opened. The last
    // press turns "Show" into "Hide", which proves that buttons work here as well.
    for (const char* pressed :
         {DebugPanelsController::CloseCaption, "Console", DebugPanelsController::CloseCaption, "Console", "Show"}) {
        tester.Press(pressed);
    }
    EXPECT_EQ(tester.Open(), "Console -");
    EXPECT_TRUE(tester.Tools().Screen().LastFrame().Find("Hide"));
}

// Whatever the mode: before anybody has appeared, in the fight and after its end.
TEST(DebugPanels, AllCanBeLookedAtInEachMode) {
    using enum game::EGameMode;
    for (const game::EGameMode mode : {Deathmatch, SoloDeathmatch, Domination, Gunfight}) {
        Tester tester(mode, 0);
        // Draws each panel once on a screen of its own, whether or not it is on the bar, and
        // destroys that screen before the next panel gets its turn.
        const auto lookAtAll = [&](const char* when) {
            for (debugging::IDebugPanel& panel : tester.game.Match().All<debugging::IDebugPanel>()) {
                debugging::GuiScreen& screen = debugging::GuiScreen::Create(tester.game.Host());
                EXPECT_NO_THROW(screen.Draw(0.1f,
                                            [&](debugging::Gui& gui) {
                                                // Has to stay a named variable: it lives until the
                                                // lambda returns, so the panel draws inside the
                                                // window.
                                                const auto window = gui.Window("Test", {0, 0}, {400, 400});
                                                panel.OnGui(gui);
                                            }))
                    << panel.Name() << when;
                screen.Object().Destroy();
            }
        };
        lookAtAll(" before anybody has appeared");
        tester.Play(120);
        tester.Press("Bots");
        tester.Press("Spawn (SP)");
        lookAtAll(" in the fight");
        // The match ends after 0.1 s, and the 400 frames, nearly seven seconds, reach well past
        // that.
        tester.Get<match::ITimer>().SetTime(0.1f);
        tester.Play(400);
        lookAtAll(" after the end");
    }
}

} // namespace app
