/*
 * Measures angles between vectors, projects them and limits their length. The 2D and 3D `Angle`
 * share `AngleOf`, which needs only a dot product and squared lengths, so its handling of tiny
 * vectors applies to both.
 */
#include "core/math/VectorUtility.h"

#include "core/math/Angles.h"

#include <algorithm>
#include <limits>

namespace core {

static float AngleOf(float dot, float fromLengthSquared, float toLengthSquared) {
    const float lengths = std::sqrt(fromLengthSquared * toLengthSquared);
    if (lengths < Vector3Utility::kEpsilonNormalSqrt) {
        return 0;
    }
    // Rounding can push the cosine of parallel vectors slightly beyond 1, hence the clamp. (1, 0)
    // and (1, 1) give 1 / 1.414, so 45 degrees.
    return trig::Acos(std::clamp(dot / lengths, -1.0f, 1.0f)) * DegreesPerRadian;
}

namespace Vector3Utility {

float Angle(const Vector3& from, const Vector3& to) {
    return AngleOf(from.dot(to), from.length2(), to.length2());
}

float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis) {
    const float angle = Angle(from, to);
    // The cross product points along the axis for positive turns: from +z to +x about +y is +90. A
    // product of zero counts as positive.
    return axis.dot(from.cross(to)) >= 0 ? angle : -angle;
}

Vector3 ProjectOnPlane(const Vector3& vector, const Vector3& planeNormal) {
    const float square = planeNormal.length2();
    // Only zero is smaller than the smallest denormal, so this guards just the division.
    if (square < std::numeric_limits<float>::denorm_min()) {
        return vector;
    }
    const float dot = vector.dot(planeNormal);
    // Dividing by the squared length allows normals of any length: (1, 2, 3) with normal (0, 2, 0)
    // becomes (1, 0, 3).
    return {vector.x() - planeNormal.x() * dot / square, vector.y() - planeNormal.y() * dot / square,
            vector.z() - planeNormal.z() * dot / square};
}

Vector3 ClampMagnitude(const Vector3& vector, float maxLength) {
    // Comparing squares saves the root for short vectors, and a zero vector never reaches the
    // division.
    if (vector.length2() > maxLength * maxLength) {
        const float length = vector.length();
        return {vector.x() / length * maxLength, vector.y() / length * maxLength, vector.z() / length * maxLength};
    }
    return vector;
}

} // namespace Vector3Utility

namespace Vector2Utility {

float Angle(Vector2 from, Vector2 to) {
    return AngleOf(from.Dot(to), from.Dot(from), to.Dot(to));
}

Vector2 ClampMagnitude(Vector2 vector, float maxLength) {
    if (vector.Dot(vector) > maxLength * maxLength) {
        const float length = vector.Length();
        // (3, 4) with a limit of 2.5 becomes (1.5, 2).
        return {vector.x / length * maxLength, vector.y / length * maxLength};
    }
    return vector;
}

} // namespace Vector2Utility
} // namespace core
