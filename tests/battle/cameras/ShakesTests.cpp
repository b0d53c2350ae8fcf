/*
 * Plays camera shakes from two small items and measures how far they move or turn an empty view.
 * One item shifts the view sideways by noise, the other tilts it by a curve. The clock is advanced
 * by hand to end a shake, while the time for the noise is passed in separately.
 */
#include "battle/cameras/Shakes.h"
#include "core/LogCapture.h"

#include <gtest/gtest.h>

namespace battle {

namespace {

// A curve with a single key has the same value at every time, so results don't depend on when they
// are read.
core::CustomCurve Always(float value) {
    return core::CustomCurve({{0, value, 0, 0}});
}

struct Hand {
    static ShakeCameraItemsDatabaseAssets Items() {
        ShakeCameraItemsDatabaseAssets items;
        items.Noise.push_back({game::ShakeId("Blast"), 1, Always(1), {.Frequency = 1, .X = 2, .Y = 0, .Z = 0}, {}});
        items.Curves.push_back({game::ShakeId("Nod"), 1, Always(1), {}, {.X = Always(10), .Y = {}, .Z = {}}});
        items.Curves.back().Position = {{}, {}, {}};
        return items;
    }

    // The noise is 0 at whole numbers. With a frequency of 1, a time of 0.5 falls between two of
    // them and gives a shift that can be measured.
    platform::RigView Look(float noiseTime = 0.5f) {
        platform::RigView view;
        shakes.Shift(view, noiseTime);
        return view;
    }
    float Sideways() { return Look().position.x(); }

    ShakeCameraItemsDatabaseAssets items = Items();
    core::HostClock clock;
    RigShakeCameraController shakes{items, clock};
};

} // namespace

TEST(Shakes, FadeWithDistanceAndAddUp) {
    Hand hand;
    // With false as the last argument the number acts as a distance: 1 leaves nothing of the shake
    // and 0 leaves all of it.
    hand.shakes.Shake(game::ShakeId("Blast"), 1, false);
    EXPECT_EQ(hand.Sideways(), 0);
    hand.shakes.Shake(game::ShakeId("Blast"), 0, false);
    const float alone = hand.Sideways();
    EXPECT_GT(std::abs(alone), 0.1f);
    hand.shakes.Shake(game::ShakeId("Blast"), 0, false);
    EXPECT_FLOAT_EQ(hand.Sideways(), 2 * alone);
    EXPECT_EQ(hand.Look(3).position.x(), 0) << "noise is 0 at whole numbers";
    hand.clock.Advance(1.1);
    EXPECT_EQ(hand.Sideways(), 0) << "the shake is over";
}

TEST(Shakes, ScaleCurvesByTheMultiplier) {
    Hand hand;
    const auto pitchAfter = [&](float multiplier) {
        hand.shakes.Shake(game::ShakeId("Nod"), multiplier, true);
        // A tilt of 10 degrees lowers the forward vector to y = -0.174, and the arcsine of 0.174
        // gives the 10 degrees back.
        const core::Vector3 forward = quatRotate(hand.Look().rotation, btVector3(0, 0, 1));
        // Lets this shake run out, as shakes add up and the next measurement would include it.
        hand.clock.Advance(2);
        return std::asin(-forward.y()) * 180 / SIMD_PI;
    };
    EXPECT_NEAR(pitchAfter(0), 0, 0.01f);
    EXPECT_NEAR(pitchAfter(1), 10, 0.01f);
    EXPECT_NEAR(pitchAfter(2), 20, 0.01f);
}

TEST(Shakes, LogAnErrorForUnknownIds) {
    Hand hand;
    LogCapture log;
    hand.shakes.Shake(game::ShakeId("Earthquake"), 0, true);
    EXPECT_EQ(log.Take().size(), 1);
    EXPECT_EQ(hand.Sideways(), 0);
}

} // namespace battle
