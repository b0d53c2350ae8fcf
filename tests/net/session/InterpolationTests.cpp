/*
 * Feeds a controller timestamped states of one player and compares the positions and rotations
 * that come back. The fixture's constructor runs one frame, and its length becomes the frame rate
 * for later interpolation. Tests of the queue then add states, call `Update(0)` and take the
 * results out with `GetCurrentWorldState`, while the others call `Lerp` directly with two states
 * and a step number. At 60 frames per second, states 100 ms apart are 6 steps apart, so step 3
 * lies halfway.
 */
#include "net/session/Interpolation.h"
#include "net/sync/Conversions.h"

#include <gmock/gmock.h>

namespace net {

namespace {

using testing::ElementsAre;

constexpr int32_t Runner = 7;

/// Returns a state in which a player stands at `x` and faces in the given direction.
WorldState StateAt(int32_t timestamp, float x, float degrees = 0) {
    WorldState state{.Timestamp = timestamp};
    state.EntitiesState.emplace().Set(
        Runner, std::make_shared<PlayerStateDto>(PlayerStateDto{
                    .Transform = PlayerTransformDto{ProtocolExtensions::ToDto(core::Vector3(x, 0, 0)), degrees}}));
    return state;
}

const PlayerTransformDto& TransformIn(const WorldState& state) {
    return *std::get<std::shared_ptr<PlayerStateDto>>(*state.EntitiesState->Find(Runner))->Transform;
}

float XIn(const WorldState& state) {
    return ProtocolExtensions::ToClient(*TransformIn(state).Position).x();
}

struct Interpolation : testing::Test {
    /// Runs one frame, from which the controller learns the frame rate.
    explicit Interpolation(float framesPerSecond = 60) { Measure(framesPerSecond); }
    // Builds a new controller, so that no state from an earlier measurement is left over. Tests
    // later pass zero to `Update` to handle added states without time passing.
    void Measure(float framesPerSecond) {
        states = std::make_unique<InterpolationStatesController>();
        states->Update(1 / framesPerSecond);
    }
    // Empties the queue. The loop ends because `GetCurrentWorldState` uses up the state that it
    // returns.
    std::vector<float> Ready() {
        std::vector<float> places;
        while (states->NeedApplyState()) {
            places.push_back(XIn(states->GetCurrentWorldState()));
        }
        return places;
    }

    std::unique_ptr<InterpolationStatesController> states;
};

} // namespace

TEST_F(Interpolation, CreatesOneStatePerFrame) {
    const struct {
        float framesPerSecond;
        int32_t milliseconds;
        size_t count; // states to apply: the older of the two added ones, and those interpolated between them
    } rows[] = {{60, 100, 6}, {60, 17, 1}, {144, 17, 2}, {240, 50, 12}, {30, 17, 1}, {25, 100, 2}, {25, 140, 4}};
    for (const auto& row : rows) {
        SCOPED_TRACE(core::Format("{0} frames, {1} ms", row.framesPerSecond, row.milliseconds));
        Measure(row.framesPerSecond);
        states->AddState(StateAt(1000, 0));
        states->AddState(StateAt(1000 + row.milliseconds, 1));
        states->Update(0);
        const std::vector<float> places = Ready();
        ASSERT_EQ(places.size(), row.count);
        for (size_t i = 0; i < places.size(); ++i) {
            EXPECT_NEAR(places[i], static_cast<float>(i) / static_cast<float>(row.count), 0.001f);
        }
    }
}

TEST_F(Interpolation, IsOneStateBehindAndDropsSurplusStates) {
    for (int32_t i = 0; i < 3; ++i) {
        states->AddState(StateAt(100 * i, static_cast<float>(i)));
    }
    states->Update(0);
    EXPECT_EQ(XIn(states->GetCurrentWorldState()), 0);
    states->AddState(StateAt(300, 3)); // the state at 200 ms was dropped
    states->Update(0);
    EXPECT_EQ(XIn(states->GetCurrentWorldState()), 1) << "the remaining interpolated states before 100 ms are dropped";
    states->Clear();
    states->Update(0);
    EXPECT_FALSE(states->NeedApplyState());
}

// The timestamps are 4,000,000,000 ms apart, which doesn't fit into an int32_t. Such a gap must
// not be filled with interpolated states.
TEST_F(Interpolation, SkipsToTheNewerStateAfterAWrongTimestamp) {
    states->AddState(StateAt(-2'000'000'000, 1));
    states->AddState(StateAt(2'000'000'000, 2));
    states->Update(0);
    EXPECT_THAT(Ready(), ElementsAre(2));
}

// From 350 to 10 degrees, halfway is 360 rather than 180. The result isn't brought back into the
// range below 360.
TEST_F(Interpolation, TurnsTheShorterWayRound) {
    EXPECT_EQ(TransformIn(states->Lerp(StateAt(0, 0, 350), StateAt(100, 1, 10), 3)).Rotation, 360);
    EXPECT_EQ(TransformIn(states->Lerp(StateAt(0, 0, 10), StateAt(100, 1, 350), 3)).Rotation, 0);
}

TEST_F(Interpolation, ExtrapolatesPositionsButNotRotations) {
    // Step 12 of 6 doubles the distance, so the position goes from 1 on to 2, while the rotation
    // stops at the newer state's 30 degrees.
    const WorldState state = states->Lerp(StateAt(0, 0, 0), StateAt(100, 1, 30), 12);
    EXPECT_EQ(XIn(state), 2);
    EXPECT_EQ(TransformIn(state).Rotation, 30);
}

TEST_F(Interpolation, DoesNotMoveRespawnedPlayersAwayFromTheirPlaceOfDeath) {
    // 30 m within 17 ms is too far for running, so even step 0 already yields the new place.
    EXPECT_EQ(XIn(states->Lerp(StateAt(0, 0), StateAt(17, 30), 0)), 30);
    WorldState predicted = StateAt(17, 30);
    // If the newer state has no transform, the result has none either, instead of repeating the
    // older one.
    std::get<std::shared_ptr<PlayerStateDto>>(*predicted.EntitiesState->Find(Runner))->Transform.reset();
    const WorldState state = states->Lerp(StateAt(0, 0), predicted, 0);
    EXPECT_FALSE(std::get<std::shared_ptr<PlayerStateDto>>(*state.EntitiesState->Find(Runner))->Transform);
}

TEST_F(Interpolation, OmitsDisabledValues) {
    states->EnablePosition = false;
    const WorldState state = states->Lerp(StateAt(0, 0, 0), StateAt(100, 1, 30), 3);
    EXPECT_FALSE(TransformIn(state).Position);
    EXPECT_EQ(TransformIn(state).Rotation, 15);
}

} // namespace net
