#pragma once

#include "core/math/Vectors.h"

namespace core::QuaternionUtility {

/// Returns the rotation that rolls about Z first, then pitches about X, then yaws about Y.
Quaternion RotationYawPitchRollDeg(const Vector3& euler);
/// Returns the Euler angles in radians.
Vector3 GetYawPitchRoll(const Quaternion& rotation);
/// Returns the Euler angles in degrees, each from 0 to 360.
Vector3 GetYawPitchRollDeg(const Quaternion& rotation);
/// Brings each angle into the range 0 to 360 degrees (360 stays 360). Infinite angles become NaN.
Vector3 NormalizeAngles(const Vector3& angles);

/// Returns the rotation that turns +z to `forward` and +y as close to `up` as possible.
Quaternion LookRotation(const Vector3& forward, const Vector3& up = {0, 1, 0});
Quaternion RotationAxis(const Vector3& axis, float angle);
Quaternion RotationAxisDeg(const Vector3& axis, float degrees);

/// Returns the angle between two rotations in degrees; 0 if they are almost equal.
float Angle(const Quaternion& a, const Quaternion& b);
bool IsEqualUsingDot(float dot);
/// Rotates from one rotation towards the other by at most `maxDegreesDelta`.
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegreesDelta);

/// Interpolates at a constant speed, the shorter way round. Invalid for rotations exactly 180 degrees apart.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t);
/// Interpolates linearly, the shorter way round. Accurate for small angles only.
Quaternion Lerp(const Quaternion& from, const Quaternion& to, float fraction);

/// Rotates a vector.
Vector3 Rotate(const Quaternion& rotation, const Vector3& vector);

} // namespace core::QuaternionUtility
