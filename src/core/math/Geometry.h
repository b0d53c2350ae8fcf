#pragma once

#include "core/math/Matrix4.h"

namespace core {

/// The direction is kept as given, of any length.
struct Ray {
    Vector3 Origin;
    Vector3 Direction;

    Vector3 GetPoint(float distance) const { return Origin + Direction * distance; }
};

/// All points p with Normal · p + D = 0.
struct Plane {
    Vector3 Normal;
    float D = 0;

    void Normalize();
};

namespace PlaneUtility {

/// Whether the point lies on the side that the normal points to, and not on the plane itself.
bool GetSide(const Plane& plane, const Vector3& point);

/// The sides of what a view-projection matrix shows, whose depth runs from 0 to w; their normals point inwards.
void GetPlanesFromMatrix(const Matrix4& matrix, Plane& near, Plane& far, Plane& left, Plane& right, Plane& top,
                         Plane& bottom);

} // namespace PlaneUtility
} // namespace core
