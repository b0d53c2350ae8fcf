/*
 * Checks the conventions of the math helpers with values that can be worked out by hand. Vectors
 * are rows multiplied from the left, so matrices apply from left to right, and a positive yaw
 * turns +z towards +x. Other tests cover angles between vectors, planes of a view frustum, curves
 * and a moving average. Many cases are borders where a plain formula would give NaN, such as zero
 * vectors or a sine just above one.
 */
#include "core/math/CustomCurve.h"
#include "core/math/FloatExtension.h"
#include "core/math/Geometry.h"
#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "core/math/WeightedTimedMovingAverage.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

using namespace core;

constexpr float Infinity = std::numeric_limits<float>::infinity();

void ExpectNear(const btVector3& actual, const btVector3& expected, float tolerance = 1e-3f) {
    for (int i = 0; i < 3; ++i) {
        EXPECT_NEAR(actual[i], expected[i], tolerance) << "component " << i;
    }
}

TEST(Rotations, PositiveYawTurnsToTheRight) {
    const Quaternion yaw = QuaternionUtility::RotationYawPitchRollDeg({0, 90, 0});
    ExpectNear(QuaternionUtility::Rotate(yaw, {0, 0, 1}), {1, 0, 0});
    ExpectNear(Vector3(0, 0, 1) * MatrixUtility::RotationMatrix(yaw), {1, 0, 0});
    // The direction is five units long on purpose: LookRotation must not need a unit vector.
    ExpectNear(QuaternionUtility::Rotate(QuaternionUtility::LookRotation({5, 0, 0}), {0, 0, 1}), {1, 0, 0});
}

TEST(Rotations, EulerAnglesSurviveConversionToQuaternions) {
    for (const Vector3 euler : {Vector3(0, 90, 0), Vector3(330, 0, 0), Vector3(20, 200, 310), Vector3(90, 0, 0)}) {
        // When looking almost straight up or down, asin turns tiny rounding errors into larger ones.
        ExpectNear(QuaternionUtility::GetYawPitchRollDeg(QuaternionUtility::RotationYawPitchRollDeg(euler)), euler,
                   0.05f);
    }
    Matrix4 beyondOne = MatrixUtility::RotationYawPitchRollDeg({90, 0, 0});
    // Rounding can push this element just past -1, where asin returns NaN. The expected result is
    // a quarter turn all the same.
    beyondOne.m[2][1] = -1.0000001f;
    ExpectNear(MatrixUtility::DecomposeXYZ(beyondOne), {SIMD_HALF_PI, 0, 0});
}

TEST(Rotations, NormalizeAnglesWrapsHugeAnglesAndReturnsNanForInfiniteOnes) {
    // Multiples are removed but 360 itself stays 360 and doesn't become 0: -30 gives 330, and 730
    // gives 10.
    EXPECT_EQ(QuaternionUtility::NormalizeAngles({360, -30, 730}), Vector3(360, 330, 10));
    // Subtracting 360 from 1e30 leaves a float unchanged, so wrapping by repeated subtraction
    // would never end. Here it matters that the call returns.
    EXPECT_EQ(QuaternionUtility::NormalizeAngles({720, -720, 1e30f}).x(), 360);
    EXPECT_TRUE(std::isnan(QuaternionUtility::NormalizeAngles({-Infinity, 0, 0}).x()));
}

TEST(Rotations, RotateTowardsTurnsByAtMostTheGivenAngle) {
    const Quaternion start;
    const Quaternion right = QuaternionUtility::RotationAxisDeg({0, 2, 0}, 90);
    EXPECT_EQ(QuaternionUtility::Angle(right, right), 0);
    // A quaternion and its negative describe the same rotation, so the angle between them is zero
    // and not 360.
    EXPECT_NEAR(QuaternionUtility::Angle(right, -right), 0, 0.1);
    EXPECT_NEAR(QuaternionUtility::Angle(start, right), 90, 1e-3);
    const Quaternion third = QuaternionUtility::RotateTowards(start, right, 30);
    ExpectNear(QuaternionUtility::GetYawPitchRollDeg(third), {0, 30, 0});
    // A limit of 500 exceeds the 90 degrees that are left, so the turn stops at the target instead
    // of going past it.
    EXPECT_NEAR(QuaternionUtility::Angle(QuaternionUtility::RotateTowards(start, right, 500), right), 0, 0.1);
    EXPECT_EQ(QuaternionUtility::RotateTowards(right, right, 7), right);
}

TEST(Rotations, SurviveConversionToMatrices) {
    // At half turns w is zero, and a conversion that divides by it would fail. The three axes
    // cover the cases in which x, y or z is the largest component.
    for (const Vector3 euler : {Vector3(10, 20, 30), Vector3(180, 0, 0), Vector3(0, 180, 0), Vector3(0, 0, 180)}) {
        const Quaternion rotation = QuaternionUtility::RotationYawPitchRollDeg(euler);
        const Quaternion back = MatrixUtility::RotationOf(MatrixUtility::RotationMatrix(rotation));
        // The way back may yield the negated quaternion, hence the absolute value.
        EXPECT_NEAR(std::abs(back.dot(rotation)), 1, 1e-5);
    }
}

TEST(Matrices, ScaleThenRotateThenTranslate) {
    const Quaternion yaw = QuaternionUtility::RotationYawPitchRollDeg({0, 90, 0});
    const Matrix4 world = MatrixUtility::Transformation({1, 2, 3}, yaw, {10, 0, 0});
    // Scaling gives (0, 2, 3), the yaw turns that to (3, 2, 0), and the translation adds 10 to x.
    // Another order would give another point.
    ExpectNear(Vector3(0, 1, 1) * world, {13, 2, 0});

    Vector3 position, scale;
    Quaternion rotation;
    MatrixUtility::DecomposeMatrix(world, position, rotation, scale);
    ExpectNear(position, {10, 0, 0});
    ExpectNear(scale, {1, 2, 3});
    EXPECT_NEAR(QuaternionUtility::Angle(rotation, yaw), 0, 0.1);

    const Matrix4 parent = MatrixUtility::Transformation({2, 2, 2}, yaw, {1, 2, 3});
    // Going into the space of the parent and back must cancel out.
    ExpectNear(Vector3(4, 5, 6) * (world * parent.Inverse() * parent), Vector3(4, 5, 6) * world);
}

TEST(Planes, FrustumPlanesPointInwards) {
    // A view frustum along +z: it extends 45 degrees to each side, with the near plane at 1 and the far plane at 10.
    Matrix4 view;
    // A point gets the depth (z - 1) * 10 / 9 and is then divided by w, which is z. That makes 0
    // at z = 1 and 1 at z = 10.
    view.m[2][2] = 10.0f / 9;
    view.m[2][3] = 1;
    view.m[3][2] = -10.0f / 9;
    view.m[3][3] = 0;
    Plane planes[6];
    PlaneUtility::GetPlanesFromMatrix(view, planes[0], planes[1], planes[2], planes[3], planes[4], planes[5]);
    // Point j lies outside plane j and inside the other five, in the order near, far, left, right,
    // top, bottom. A swapped or flipped plane therefore fails at once.
    const Vector3 outside[] = {{0, 0, 0.9f}, {0, 0, 10.1f}, {-6, 0, 5}, {6, 0, 5}, {0, 6, 5}, {0, -6, 5}};
    for (int i = 0; i < 6; ++i) {
        for (int j = 0; j < 6; ++j) {
            EXPECT_EQ(PlaneUtility::GetSide(planes[i], outside[j]), i != j) << i << " " << j;
        }
        EXPECT_NEAR(planes[i].Normal.length(), 1, 1e-5);
    }
}

TEST(Vectors, MeasureAnglesAndClampLengths) {
    EXPECT_EQ(Vector3Utility::Angle({}, {1, 0, 0}), 0);
    EXPECT_NEAR(Vector3Utility::SignedAngle({0, 0, 1}, {1, 0, 0}, {0, 1, 0}), 90, 1e-3);
    EXPECT_NEAR(Vector3Utility::SignedAngle({1, 0, 0}, {0, 0, 1}, {0, 1, 0}), -90, 1e-3);
    // For opposite vectors both signs would fit; the positive one is returned.
    EXPECT_NEAR(Vector3Utility::SignedAngle({1, 0, 0}, {-1, 0, 0}, {0, 1, 0}), 180, 1e-3);
    EXPECT_NEAR(Vector2Utility::Angle({1, 0}, {0, 3}), 90, 1e-3);
    // The length is 5, so the vector is scaled by 2 / 5. A vector exactly at the limit, as below,
    // comes back unchanged.
    ExpectNear(Vector3Utility::ClampMagnitude({3, 4, 0}, 2), {1.2f, 1.6f, 0});
    EXPECT_EQ(Vector3Utility::ClampMagnitude({3, 4, 0}, 5), Vector3(3, 4, 0));
    EXPECT_NEAR(Vector2Utility::ClampMagnitude({3, 4}, 2).Length(), 2, 1e-5);
    ExpectNear(Vector3Utility::ProjectOnPlane({1, 2, 3}, {0, 5, 0}), {1, 0, 3});
    // A zero normal defines no plane, so the vector is returned as it is instead of being divided
    // by zero.
    EXPECT_EQ(Vector3Utility::ProjectOnPlane({1, 2, 3}, {}), Vector3(1, 2, 3));
    // Exactly 0.001 counts neither as zero nor as not zero, so the two functions aren't opposites
    // at this border.
    EXPECT_FALSE(FloatExtension::IsZero(0.001f) || FloatExtension::NotZero(0.001f));
}

TEST(Curves, PassThroughTheirKeysAndWrap) {
    using Curve = CustomCurve;
    using Mode = Curve::WrapMode;
    // With all slopes at 1 the value equals the time from 0 to 2, so a result shows directly which
    // time the wrapping arrived at.
    const auto line = [](Mode post) { return Curve({{0, 0, 1, 1}, {1, 1, 1, 1}, {2, 2, 1, 1}}, Mode::Clamp, post); };
    // The ease follows 3t² - 2t³, which is 0.1875 - 0.03125 = 0.15625 at a quarter. A loop of
    // length 2 maps 2.5 to 0.5, while ping-pong runs backwards from 2 and reaches 1 at time 3. An
    // infinite tangent makes a step: the value stays at 5 until the next key.
    const struct {
        const char* what;
        Curve curve;
        float time, value;
    } cases[] = {
        {"single key, far before it", Curve({{3, 7}}), -100, 7},
        {"ease, before the first key", Curve::EaseInOut(0, 0, 1, 1), -1, 0},
        {"ease, halfway", Curve::EaseInOut(0, 0, 1, 1), 0.5f, 0.5f},
        {"ease, after a quarter", Curve::EaseInOut(0, 0, 1, 1), 0.25f, 0.15625f},
        {"ease, after the last key", Curve::EaseInOut(0, 0, 1, 1), 2, 1},
        {"loop, at the end", line(Mode::Loop), 2, 0},
        {"loop, second round", line(Mode::Loop), 2.5f, 0.5f},
        {"ping-pong, on the way back", line(Mode::PingPong), 3, 1},
        {"ping-pong, back at the start", line(Mode::PingPong), 4, 0},
        {"infinite tangent", Curve({{0, 5, 0, Infinity}, {1, 9}}), 0.99f, 5},
        {"on an inner key", Curve({{0, 4}, {1, 3}, {2, 8}, {3, 6}}), 1, 3},
        {"clamped at the last key", Curve({{0, 4}, {1, 3}, {2, 8}, {3, 6}}), 3, 6},
    };
    for (const auto& row : cases) {
        EXPECT_FLOAT_EQ(row.curve.Evaluate(row.time), row.value) << row.what;
    }
}

// A clock that moves when the test changes Seconds, so the elapsed times are exact.
struct HandClock final : ITimeStampProvider {
    float Seconds = 10;

    int32_t TimeStamp() const override { return 0; }
    float FixedTimeStep() const override { return 0; }
    float Time() const override { return Seconds; }
    void Start() override {}
    void Stop() override {}
    void Reset() override {}
};

TEST(MovingAverage, WeightsSamplesByTheTimeSinceThePreviousOne) {
    HandClock clock;
    WeightedTimedMovingAverage average(clock);
    average.Update(8);
    // The first sample has no predecessor and thus no duration, so it carries no weight.
    EXPECT_EQ(average.Value(), 0);
    clock.Seconds += 0.25f;
    average.Update(8);
    // A quarter of a second moves the average a quarter of the way from 0 to 8. After 5 seconds
    // the weight is limited to 1, so the average reaches 8 without overshooting.
    EXPECT_EQ(average.Value(), 2);
    clock.Seconds += 5;
    average.Update(8);
    EXPECT_EQ(average.Value(), 8);

    clock.Seconds += 0.5f;
    average.UpdatePerSecond(2); // 2 in half a second, which is a rate of 4 per second
    // Half a second moves it halfway from 8 to the rate of 4.
    EXPECT_EQ(average.Value(), 6);
    // No time has passed since the last sample, so a rate would mean dividing by zero. The average
    // must stay as it was.
    average.UpdatePerSecond(100);
    EXPECT_EQ(average.Value(), 6);
}

} // namespace
