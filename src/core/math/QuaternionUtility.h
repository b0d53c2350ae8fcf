#pragma once

#include "core/math/Vectors.h"

namespace core::QuaternionUtility {

/// Rolls about Z first, then pitches about X, then yaws about Y.
Quaternion RotationYawPitchRollDeg(const Vector3& euler);
/// The Euler angles in radians.
Vector3 GetYawPitchRoll(const Quaternion& rotation);
/// The Euler angles in degrees, each from 0 to 360.
Vector3 GetYawPitchRollDeg(const Quaternion& rotation);
/// Each component in degrees brought to 0 to 360 (360 stays); an infinite one becomes not-a-number.
Vector3 NormalizeAngles(const Vector3& angles);

/// Turns +z to forward and +y as near to up as that allows.
Quaternion LookRotation(const Vector3& forward, const Vector3& up = {0, 1, 0});
Quaternion RotationAxis(const Vector3& axis, float angle);
Quaternion RotationAxisDeg(const Vector3& axis, float degrees);

/// Degrees between two rotations; 0 when they are almost the same.
float Angle(const Quaternion& a, const Quaternion& b);
bool IsEqualUsingDot(float dot);
/// Turns from one rotation towards the other, at most by the given degrees.
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegreesDelta);

/// The shorter way round, in a straight line: for small turns.
Quaternion Lerp(const Quaternion& from, const Quaternion& to, float part);

/// The vector turned by the rotation.
Vector3 Rotate(const Quaternion& rotation, const Vector3& vector);

} // namespace core::QuaternionUtility
