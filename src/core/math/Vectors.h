#pragma once

#include <LinearMath/btQuaternion.h>
#include <LinearMath/btVector3.h>

#include <cmath>

// Coordinates are left-handed: +x is right, +y up, +z forward. Euler angles are stored in a Vector3 as X pitch, Y yaw,
// Z roll. Functions ending in Deg use degrees; their counterparts without this ending use radians.

namespace core {

/// The physics engine's vector, but zero by default.
class Vector3 : public btVector3 {
public:
    Vector3() : btVector3(0, 0, 0) {}
    Vector3(float x, float y, float z) : btVector3(x, y, z) {}
    Vector3(const btVector3& other) : btVector3(other) {}
};

/// The physics engine's quaternion, but with no rotation by default.
class Quaternion : public btQuaternion {
public:
    Quaternion() : btQuaternion(0, 0, 0, 1) {}
    Quaternion(float x, float y, float z, float w) : btQuaternion(x, y, z, w) {}
    Quaternion(const btQuaternion& other) : btQuaternion(other) {}
};

struct Vector2 {
    float x = 0;
    float y = 0;

    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vector2 operator*(Vector2 a, float scale) { return {a.x * scale, a.y * scale}; }
    float Dot(Vector2 other) const { return x * other.x + y * other.y; }
    float Length() const { return std::sqrt(Dot(*this)); }
    bool operator==(const Vector2&) const = default;
};

} // namespace core
