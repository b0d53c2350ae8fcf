#pragma once

#include "core/math/Matrix4.h"

namespace core {

/// A ray. Its direction can have any length.
struct Ray {
    Vector3 Origin;
    Vector3 Direction;

    Vector3 GetPoint(float distance) const { return Origin + Direction * distance; }
};

/// A plane: all points p with Normal · p + D = 0.
struct Plane {
    Vector3 Normal;
    float D = 0;

    void Normalize();
};

namespace PlaneUtility {

/// Whether the point is in front of the plane, on the side that its normal points to. False for points on the plane.
bool GetSide(const Plane& plane, const Vector3& point);

/// Extracts the frustum's planes from a view-projection matrix with a depth range of 0 to w. Their normals point
/// inwards.
void GetPlanesFromMatrix(const Matrix4& matrix, Plane& near, Plane& far, Plane& left, Plane& right, Plane& top,
                         Plane& bottom);

} // namespace PlaneUtility
} // namespace core
