#pragma once

#include "core/math/Vectors.h"

namespace core {

namespace Vector3Utility {

/// The angle between two vectors counts as 0 if the product of their lengths is smaller than this.
inline constexpr float kEpsilonNormalSqrt = 1e-15f;

/// Returns the unsigned angle between two vectors in degrees; 0 if one of them is zero.
float Angle(const Vector3& from, const Vector3& to);
/// Like `Angle`, but negative for turns in the negative direction about the axis.
float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis);
/// Projects the vector onto a plane through the origin. Returns it unchanged if the normal is zero.
Vector3 ProjectOnPlane(const Vector3& vector, const Vector3& planeNormal);
/// Shortens the vector to `maxLength` if it is longer.
Vector3 ClampMagnitude(const Vector3& vector, float maxLength);

} // namespace Vector3Utility

namespace Vector2Utility {

float Angle(Vector2 from, Vector2 to);
Vector2 ClampMagnitude(Vector2 vector, float maxLength);

} // namespace Vector2Utility
} // namespace core
