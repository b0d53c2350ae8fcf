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

} // namespace core
