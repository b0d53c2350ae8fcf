#pragma once

#include "core/math/Vectors.h"

namespace core {

namespace Vector3Utility {

/// Below this product of lengths two vectors have no angle between them.
inline constexpr float kEpsilonNormalSqrt = 1e-15f;

/// The angle between two ways, unsigned, in degrees; 0 when one of them is zero.
float Angle(const Vector3& from, const Vector3& to);
/// `Angle` with the sign of the turn about the axis; positive when there is no turn.
float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis);
/// The part of the vector that lies in the plane; the vector itself when the normal is zero.
Vector3 ProjectOnPlane(const Vector3& vector, const Vector3& planeNormal);
/// Shortens a vector to the length when it is longer.
Vector3 ClampMagnitude(const Vector3& vector, float maxLength);

} // namespace Vector3Utility

namespace Vector2Utility {

float Angle(Vector2 from, Vector2 to);
Vector2 ClampMagnitude(Vector2 vector, float maxLength);

} // namespace Vector2Utility
} // namespace core
