#include "core/random/Random.h"
#include "net/session/Interpolation.h"
#include "net/sync/Conversions.h"
#include "physics/Sprinter.h"

#include <gtest/gtest.h>

namespace net {

namespace {

constexpr int32_t RunnerId = 9;

/// A display with its own clock that shows the applied states.
class Screen final : public IWorldStateApplicator {
public:
    const WorldState& CurrentState() const override { return _current; }
    void ApplyFirstState(const WorldState& state) override { ApplyState(state); }
    void ApplyState(const WorldState& state) override {
        _current = state;
        AddPoseSamples(state);
    }
    void AddPoseSamples(const WorldState& state) override {
        const auto& player = std::get<std::shared_ptr<PlayerStateDto>>(*state.EntitiesState->Find(RunnerId));
        clock.OnSample(state.Timestamp * 0.001, now);
        smoother.AddSample({state.Timestamp * 0.001, ProtocolExtensions::ToClient(*player->Transform->Position)});
    }

    void PlaceRespawned(const TransformDtoS2C&) override {}

    physics::ReplicaClock clock;
    physics::MotionSmoother smoother;
    double now = 0;

private:
    WorldState _current;
};

WorldState StateOf(Sprinter& runner, double moment) {
    WorldState state{.Timestamp = static_cast<int32_t>(moment * 1000)};
    state.EntitiesState.emplace().Set(
        RunnerId,
        std::make_shared<PlayerStateDto>(PlayerStateDto{
            .Transform = PlayerTransformDto{ProtocolExtensions::ToDto(core::Vector3(runner.At(moment), 0, 0)), 90}}));
    return state;
}

struct Faults {
    const char* name;
    double unevenness; // seconds by which a state may arrive too early or too late
    double losses;     // share of lost states
    float wanted;      // largest allowed change in speed between frames at 60 FPS or more, as a share of the speed
};

struct Result {
    float greatestChange = 0; // largest change in speed from frame to frame, as a share of the speed
    float age = 0; // average delay of the displayed position in milliseconds, not counting the network's latency
};

Result Watch(const Faults& faults, game::EWorldStatesApplyType type, double framesPerSecond, double statesPerSecond) {
    constexpr double Latency = 0.05;
    core::Random random(1);
    Sprinter runner;
    std::vector<std::pair<double, double>> states; // when each state arrives, and the moment that it describes
    for (double moment = 0; moment < 12; moment += 1 / statesPerSecond) {
        if (random.NextDouble() >= faults.losses) {
            states.emplace_back(moment + Latency + (2 * random.NextDouble() - 1) * faults.unevenness, moment);
        }
    }
    std::ranges::sort(states);
    Screen screen;
    InterpolationStatesController between;
    const game::NetworkClientSettings settings{.EnableInterpolation = type};
    WorldStatesPlayer player(screen, between, settings);
    Result result;
    size_t next = 0;
    int32_t newest = 0;
    float seen = 0;
    float step = 0;
    float ages = 0;
    float count = 0;
    const auto frame = static_cast<float>(1 / framesPerSecond);
    for (double now = Latency + 0.1; now < 11.9; now += frame) {
        screen.now = now;
        for (; next < states.size() && states[next].first <= now; ++next) {
            const WorldState state = StateOf(runner, states[next].second);
            if (state.Timestamp > newest) {
                newest = state.Timestamp;
                player.Add(state);
            }
        }
        between.Update(frame);
        player.Update();
        screen.clock.Update(now, frame);
        const float place = screen.smoother.NextPose(screen.clock.Moment(), frame).Position.x();
        const float newStep = place - std::exchange(seen, place);
        const double moment = now - Latency;
        if (Sprinter::IsSteady(moment)) {
            result.greatestChange =
                std::max(result.greatestChange, std::abs(newStep - step) / (Sprinter::Speed * frame));
            ages += std::abs(place - runner.At(moment)) / Sprinter::Speed * 1000;
            ++count;
        }
        step = newStep;
    }
    result.age = ages / count;
    return result;
}

} // namespace

/// A runner must move smoothly, whatever method applies the states.
TEST(Evenness, ReplicatedRunnerMovesSmoothly) {
    using enum game::EWorldStatesApplyType;
    for (const Faults& faults :
         {Faults{"good connection", 0.0005, 0, 0.05f}, Faults{"bad connection", 0.02, 0.02, 0.2f}}) {
        for (const double states : {60, 20}) {
            std::printf(
                "%s, %g states a second: by how much the speed differs from frame to frame, and how late it is\n",
                faults.name, states);
            for (const auto type : {WithoutInterpolation, InterpolationBuffer, InterpolationLerp, OldReceived}) {
                std::printf("  %-20s", core::ToText(type).c_str());
                for (const double frames : {30, 60, 75, 144, 240}) {
                    const Result result = Watch(faults, type, frames, states);
                    std::printf("  %3g frames: %4.1f %% %3.0f ms", frames, 100 * result.greatestChange, result.age);
                    EXPECT_LT(result.greatestChange, frames < 60 ? faults.wanted * 1.3f : faults.wanted);
                }
                std::printf("\n");
            }
        }
    }
}

} // namespace net
