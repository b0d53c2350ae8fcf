#include "core/math/Geometry.h"

namespace core {

void Plane::Normalize() {
    const float scale = 1 / Normal.length();
    Normal *= scale;
    D *= scale;
}

namespace PlaneUtility {

bool GetSide(const Plane& plane, const Vector3& point) {
    return plane.D + plane.Normal.dot(point) > 0;
}

void GetPlanesFromMatrix(const Matrix4& matrix, Plane& near, Plane& far, Plane& left, Plane& right, Plane& top,
                         Plane& bottom) {
    const auto& m = matrix.m;
    // Column 3 times `side`, plus column c times `sign`.
    const auto plane = [&](float side, int c, float sign) {
        const auto part = [&](int row) { return side * m[row][3] + sign * m[row][c]; };
        Plane result{{part(0), part(1), part(2)}, part(3)};
        result.Normalize();
        return result;
    };
    near = plane(0, 2, 1);
    far = plane(1, 2, -1);
    left = plane(1, 0, 1);
    right = plane(1, 0, -1);
    top = plane(1, 1, -1);
    bottom = plane(1, 1, 1);
}

} // namespace PlaneUtility
} // namespace core
