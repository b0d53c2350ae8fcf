/*
 * Creates, compares and interpolates rotations stored as quaternions. Euler angles and look
 * directions are read or built by way of a matrix, while the interpolations work on the four
 * components directly. Since q and -q are the same rotation, `Angle`, `Slerp` and `Lerp` have to
 * handle the sign of the dot product. Inputs are expected to have length 1.
 */
#include "core/math/QuaternionUtility.h"

#include "core/math/Angles.h"
#include "core/math/Matrix4.h"

#include <algorithm>

namespace core::QuaternionUtility {

static float Dot(const Quaternion& a, const Quaternion& b) {
    return a.x() * b.x() + a.y() * b.y() + a.z() * b.z() + a.w() * b.w();
}

/// Unlike btVector3::normalized, returns NaN for a zero vector in every kind of build.
static Vector3 Normalized(const Vector3& vector) {
    return vector * (1 / vector.length());
}

Quaternion RotationYawPitchRollDeg(const Vector3& euler) {
    const float halfPitch = euler.x() * RadiansPerDegree * 0.5f;
    const float halfYaw = euler.y() * RadiansPerDegree * 0.5f;
    const float halfRoll = euler.z() * RadiansPerDegree * 0.5f;
    const float sp = trig::Sin(halfPitch), cp = trig::Cos(halfPitch);
    const float sy = trig::Sin(halfYaw), cy = trig::Cos(halfYaw);
    const float sr = trig::Sin(halfRoll), cr = trig::Cos(halfRoll);
    // This is the product of the three single rotations, written out. With yaw 90 alone, it gives
    // (0, 0.707, 0, 0.707).
    return {cy * sp * cr + sy * cp * sr, sy * cp * cr - cy * sp * sr, cy * cp * sr - sy * sp * cr,
            cy * cp * cr + sy * sp * sr};
}

Vector3 GetYawPitchRoll(const Quaternion& rotation) {
    return MatrixUtility::DecomposeXYZ(MatrixUtility::RotationMatrix(rotation));
}

Vector3 GetYawPitchRollDeg(const Quaternion& rotation) {
    return NormalizeAngles(GetYawPitchRoll(rotation) * DegreesPerRadian);
}

static float NormalizeAngle(float angle) {
    if (angle >= 0 && angle <= 360) {
        return angle;
    }
    // fmod is exact, like subtracting whole turns one by one, but also works for huge angles.
    const float rest = std::fmod(angle, 360.0f);
    if (angle > 0) {
        // Positive whole turns end at 360 and negative ones at 0: 720 gives 360, -360 gives 0, and
        // -90 gives 270.
        return rest == 0 ? 360 : rest;
    }
    return rest == 0 ? 0 : rest + 360;
}

Vector3 NormalizeAngles(const Vector3& angles) {
    return {NormalizeAngle(angles.x()), NormalizeAngle(angles.y()), NormalizeAngle(angles.z())};
}

Quaternion LookRotation(const Vector3& forward, const Vector3& up) {
    const Vector3 front = Normalized(forward);
    // If `up` is parallel to `forward`, the cross product is zero and the result NaN; a zero
    // `forward` also ends in NaN.
    const Vector3 right = Normalized(up.cross(front));
    Matrix4 matrix;
    matrix.SetRow(0, right);
    // Already has length 1, because both factors do and are perpendicular. It replaces `up`, which
    // may be tilted.
    matrix.SetRow(1, front.cross(right));
    matrix.SetRow(2, front);
    return MatrixUtility::RotationOf(matrix);
}

Quaternion RotationAxis(const Vector3& axis, float angle) {
    const Vector3 unit = Normalized(axis);
    // Quaternions hold the sine and cosine of half the angle.
    const float half = angle * 0.5f;
    const float sine = trig::Sin(half);
    return {unit.x() * sine, unit.y() * sine, unit.z() * sine, trig::Cos(half)};
}

Quaternion RotationAxisDeg(const Vector3& axis, float degrees) {
    return RotationAxis(axis, degrees * RadiansPerDegree);
}

bool IsEqualUsingDot(float dot) {
    // Corresponds to a difference of about 0.16 degrees.
    return dot > 0.999999f;
}

float Angle(const Quaternion& a, const Quaternion& b) {
    const float dot = Dot(a, b);
    // The absolute value measures the shorter way, so the result stays within 180 degrees. The
    // limit of 1 keeps rounding errors out of the arc cosine.
    return IsEqualUsingDot(dot) ? 0 : 2 * trig::Acos(std::min(std::abs(dot), 1.0f)) * DegreesPerRadian;
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t) {
    const float dot = Dot(from, to);
    const float sign = static_cast<float>((dot > 0) - (dot < 0));
    float fromWeight = 1 - t;
    // A negative dot product means that `to` is stored with the opposite sign; flipping its weight
    // takes the shorter way.
    float toWeight = t * sign;
    // For nearly equal rotations the sine below approaches zero, so the linear weights stay.
    // Otherwise, a dot product of 0.5 at t = 0.5 gives both weights 0.577.
    if (std::abs(dot) <= 0.999999f) {
        const float angle = trig::Acos(std::abs(dot));
        const float scale = 1 / trig::Sin(angle);
        fromWeight = trig::Sin((1 - t) * angle) * scale;
        toWeight = trig::Sin(t * angle) * scale * sign;
    }
    return {fromWeight * from.x() + toWeight * to.x(), fromWeight * from.y() + toWeight * to.y(),
            fromWeight * from.z() + toWeight * to.z(), fromWeight * from.w() + toWeight * to.w()};
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegreesDelta) {
    const float angle = Angle(from, to);
    // An angle of 0 can't be divided by. The limit of 1 prevents overshooting: 30 of 90 degrees
    // gives t = 1/3.
    return angle == 0 ? to : Slerp(from, to, std::min(1.0f, maxDegreesDelta / angle));
}

Quaternion Lerp(const Quaternion& from, const Quaternion& to, float fraction) {
    const btQuaternion nearTo = from.dot(to) < 0 ? -to : btQuaternion(to);
    // A linear blend of two unit quaternions is shorter than 1, so it is normalized again.
    return (from * (1 - fraction) + nearTo * fraction).normalized();
}

Vector3 Rotate(const Quaternion& rotation, const Vector3& vector) {
    return quatRotate(rotation, vector);
}

} // namespace core::QuaternionUtility
