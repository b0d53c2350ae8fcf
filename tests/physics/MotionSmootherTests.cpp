#include "core/math/QuaternionUtility.h"
#include "core/random/Random.h"
#include "physics/MotionSmoother.h"
#include "physics/Sprinter.h"

#include <gtest/gtest.h>

namespace physics {

namespace {

/// Conditions under which another player's movement is displayed.
struct Network {
    const char* name;
    double framesPerSecond;
    double placesPerSecond;
    double unevenness; // seconds by which a sample may arrive too early or too late
    double losses;     // share of samples that never arrive
    float wanted;      // largest acceptable change of speed between two frames, as a share of the speed
};

struct Result {
    float maxChange = 0; // largest change of speed between two frames, as a share of the speed
    float maxError = 0;  // largest distance in metres from the player's true position at the moment shown
};

Result Watch(const Network& network) {
    constexpr double Latency = 0.05;
    constexpr double Past = 0.06; // seconds by which the displayed position is older than the latest sample
    core::Random random(1);
    Sprinter runner;
    std::vector<std::pair<double, double>> arrivals; // when each sample arrives, and the moment that it describes
    for (double moment = 0; moment < 12; moment += 1 / network.placesPerSecond) {
        if (random.NextDouble() >= network.losses) {
            arrivals.emplace_back(moment + Latency + (2 * random.NextDouble() - 1) * network.unevenness, moment);
        }
    }
    std::ranges::sort(arrivals);
    ReplicaClock clock;
    MotionSmoother smoother;
    Result result;
    size_t next = 0;
    float previous = 0;
    float step = 0;
    for (double now = Latency + 0.1; now < 12; now += 1 / network.framesPerSecond) {
        for (; next < arrivals.size() && arrivals[next].first <= now; ++next) {
            const double moment = arrivals[next].second;
            clock.OnSample(moment, now);
            smoother.AddSample({moment, {std::round(runner.At(moment) * 32) / 32, 0, 0}, core::Quaternion(0, 0, 0, 1)});
        }
        const auto frame = static_cast<float>(1 / network.framesPerSecond);
        clock.Update(now, frame);
        const float position = smoother.NextPose(clock.Moment(), frame).Position.x();
        const float newStep = position - std::exchange(previous, position);
        const double moment = now - Latency;
        if (Sprinter::IsSteady(moment)) {
            const auto usual = static_cast<float>(Sprinter::Speed / network.framesPerSecond);
            result.maxChange = std::max(result.maxChange, std::abs(newStep - step) / usual);
        }
        step = newStep;
        if (moment > 1) {
            result.maxError = std::max(result.maxError, std::abs(position - runner.At(moment - Past)));
        }
    }
    return result;
}

} // namespace

TEST(MotionSmoother, MovesSmoothlyDespiteRoundedDelayedAndLostSamples) {
    const Network networks[] = {
        {"good network, 60 FPS", 60, 60, 0.0005, 0, 0.05f},   {"good network, 75 FPS", 75, 60, 0.0005, 0, 0.05f},
        {"good network, 144 FPS", 144, 60, 0.0005, 0, 0.05f}, {"good network, 240 FPS", 240, 60, 0.0005, 0, 0.05f},
        {"good network, 20 Hz", 60, 20, 0.0005, 0, 0.05f},    {"bad network, 30 FPS", 30, 60, 0.02, 0.02, 0.2f},
        {"bad network, 60 FPS", 60, 60, 0.02, 0.02, 0.2f},    {"bad network, 144 FPS", 144, 60, 0.02, 0.02, 0.2f},
        {"bad network, 20 Hz", 60, 20, 0.02, 0.02, 0.2f}};
    for (const Network& network : networks) {
        const Result result = Watch(network);
        std::printf("%-22s speed differs by up to %4.1f %%, place by %4.1f cm\n", network.name, 100 * result.maxChange,
                    100 * result.maxError);
        EXPECT_LT(result.maxChange, network.wanted) << network.name;
        EXPECT_LT(result.maxError, 0.5f) << network.name;
    }
}

/// Cameras that follow a player turn with the body.
TEST(MotionSmoother, TurnsSmoothlyDespiteUnevenSamples) {
    constexpr float Speed = 120; // degrees per second
    constexpr int Samples = 60;  // per second
    const auto facing = [](float yaw) { return core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0}); };
    for (const int inputs : {30, 144}) { // per second; a sample contains those that have arrived
        for (const int frames : {30, 60, 144}) {
            MotionSmoother smoother;
            int sample = 0;
            core::Quaternion previous = facing(0);
            float worst = 0;
            for (int frame = 0; frame < 8 * frames; ++frame) { // almost three turns
                const double now = static_cast<double>(frame) / frames;
                for (; sample <= (now + 0.05) * Samples; ++sample) {
                    const int arrived = sample * inputs / Samples;
                    smoother.AddSample({static_cast<double>(sample) / Samples,
                                        {},
                                        facing(Speed * static_cast<float>(arrived) / static_cast<float>(inputs))});
                }
                const core::Quaternion shown = *smoother.NextPose(now, 1.0f / static_cast<float>(frames)).Rotation;
                const float turned = core::QuaternionUtility::Angle(std::exchange(previous, shown), shown);
                if (now > 1) {
                    worst = std::max(worst, std::abs(turned * static_cast<float>(frames) / Speed - 1));
                }
            }
            std::printf("%3d inputs, %3d frames a second: turns up to %2.0f %% too fast or slowly\n", inputs, frames,
                        100 * worst);
            EXPECT_LT(worst, 0.3f);
        }
    }
}

TEST(MotionSmoother, ShowsTeleportsImmediately) {
    const core::Quaternion ahead = core::Quaternion::getIdentity();
    const core::Quaternion right = core::QuaternionUtility::RotationYawPitchRollDeg({0, 90, 0});
    const struct {
        const char* name;
        std::vector<PoseSample> samples;
    } cases[] = {
        {"far", {{1, {30, 0, 0}, right}}},
        {"near", {{1, {6.5f, 0, 0}, right, true}}},
        {"near, reported late", {{1.02, {6.5f, 0, 0}, right}, {1, {6.5f, 0, 0}, right, true}}},
    };
    for (const auto& test : cases) {
        MotionSmoother smoother;
        for (int i = 0; i < 60; ++i) {
            smoother.AddSample({i / 60.0, {0.1f * static_cast<float>(i), 0, 0}, ahead});
            smoother.NextPose(i / 60.0, 1 / 60.0f);
        }
        for (const PoseSample& sample : test.samples) {
            smoother.AddSample(sample);
        }
        const PoseSample shown = smoother.NextPose(1, 1 / 60.0f);
        EXPECT_FLOAT_EQ(shown.Position.x(), test.samples.back().Position.x()) << test.name;
        EXPECT_NEAR(core::QuaternionUtility::Angle(*shown.Rotation, right), 0, 0.1f) << test.name;
    }
}

} // namespace physics
