/*
 * Normalizes planes, tests points against them and extracts a frustum's planes from a matrix.
 */
#include "core/math/Geometry.h"

namespace core {

void Plane::Normalize() {
    const float scale = 1 / Normal.length();
    Normal *= scale;
    // D is scaled with the normal to keep the same points: normal (0, 0, 2) with D -6 becomes (0,
    // 0, 1) with -3.
    D *= scale;
}

bool PlaneUtility::GetSide(const Plane& plane, const Vector3& point) {
    return plane.D + plane.Normal.dot(point) > 0;
}

void PlaneUtility::GetPlanesFromMatrix(const Matrix4& matrix, Plane& near, Plane& far, Plane& left, Plane& right,
                                       Plane& top, Plane& bottom) {
    // Returns the plane given by the matrix's last column times `last`, plus another column times `sign`.
    const auto plane = [&](float last, int column, float sign) {
        const auto part = [&](int row) { return last * matrix.m[row][3] + sign * matrix.m[row][column]; };
        Plane side{{part(0), part(1), part(2)}, part(3)};
        side.Normalize();
        return side;
    };
    // A visible point has 0 <= z <= w, -w <= x <= w and -w <= y <= w after the transform; each
    // plane is one of these conditions.
    near = plane(0, 2, 1);
    far = plane(1, 2, -1);
    left = plane(1, 0, 1);
    right = plane(1, 0, -1);
    top = plane(1, 1, -1);
    bottom = plane(1, 1, 1);
}

} // namespace core
