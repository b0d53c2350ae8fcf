#include "app/Earnings.h"
#include "app/MatchPlan.h"
#include "app/ShownGame.h"
#include "bots/HeadlessMatch.h"
#include "core/random/RandomProvider.h"
#include "debugging/view/Viewer.h"
#include "physics/PhysEngine.h"
#include "physics/StateHash.h"
#include "platform/DriverLeaks.h"
#include "platform/drawing/Bitmap.h"

#include <gtest/gtest.h>

/// Covers everything from the stored map to an image, without a display.
TEST(ShownGame, DrawsTheArenaOffscreen) {
    const DriverLeaks ignored;
    const std::string file = testing::TempDir() + "fracas-arena.png";
    std::filesystem::remove(file);
    core::SeedProcess(1);
    app::RunShown(
        {.game = {.mode = game::EGameMode::Deathmatch,
                  .map = "Arena",
                  .matchTools = {debugging::InstallViewer({.view = debugging::EView::Shoulder, .player = 7})}},
         .isOffscreen = true,
         .showsPhysics = true,
         .seconds = 2.5f,
         .screenshot = file});

    const std::vector<uint8_t> pixels = platform::Bitmap::LoadPng(file).pixels;

    // A red body, the blue armour in the HUD and the yellow outlines of the colliders must all be visible.
    const auto sees = [&](auto isColor) {
        int count = 0;
        for (size_t i = 0; i < pixels.size(); i += 3) {
            count += isColor(pixels[i], pixels[i + 1], pixels[i + 2]);
        }
        return count > 100;
    };
    EXPECT_TRUE(sees([](int r, int g, int b) { return b > 120 && b > 2 * r && b > g + 40; }));
    EXPECT_TRUE(sees([](int r, int g, int b) { return r > 120 && r > 2 * g && r > 2 * b; }));
    EXPECT_TRUE(sees([](int r, int g, int b) { return r > 150 && g > 120 && b < 90; }));
}

/// A match that runs in the terminal can be watched in a window by using the same seed.
TEST(ShownGame, PlaysTheSameMatchAsWithoutAWindow) {
    constexpr auto Mode = game::EGameMode::Domination;
    constexpr int32_t Seed = 3;
    constexpr int Frames = 3300; // enough for the player to die, and for others to pass the body
    core::SeedProcess(Seed);
    bots::HeadlessMatch headless(app::PlanMatch({.mode = Mode, .seed = Seed}), {.HasLocalPlayer = true},
                                 [](core::Container& container) { app::AddEarningPlayer(container); });
    app::Game shown({.mode = Mode, .seed = Seed, .isSample = true});
    shown.StartMatch();
    const auto state = [](core::Container& match) {
        return physics::StateHash(match.Get<physics::PhysEngine>().World());
    };
    for (int frame = 0; frame < Frames; ++frame) {
        ASSERT_EQ(state(headless.Container()), state(shown.Match())) << frame;
        headless.Frame();
        shown.Host().Advance(1.0f / headless.FramesPerSecond);
    }
}
