/*
 * Implements transforms for row vectors, and their conversion to and from rotations, scales and
 * Euler angles. `Transformation` builds a matrix from its parts, and `DecomposeMatrix` takes it
 * apart again through the three Extract functions. The conversions rely on the rows being the
 * images of the axes, so the signs in `RotationMatrix`, `RotationOf` and `DecomposeXYZ` must
 * change together.
 */
#include "core/math/Matrix4.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

#include <algorithm>

namespace core {

// Leaves the fourth column as it is.
void Matrix4::SetRow(int row, const Vector3& value) {
    m[row][0] = value.x();
    m[row][1] = value.y();
    m[row][2] = value.z();
}

Vector3 Matrix4::TransformNormal(const Vector3& direction) const {
    const auto column = [&](int c) {
        return direction.x() * m[0][c] + direction.y() * m[1][c] + direction.z() * m[2][c];
    };
    return {column(0), column(1), column(2)};
}

Matrix4 Matrix4::Inverse() const {
    const Vector3 x = Row(0);
    const Vector3 y = Row(1);
    const Vector3 z = Row(2);
    // The cross products of the rows, divided by the determinant, are the columns of the inverse.
    // With a scale of 2, y × z is (4, 0, 0) and the determinant 8, which gives 0.5.
    const Vector3 columns[] = {y.cross(z), z.cross(x), x.cross(y)};
    const float determinant = x.dot(columns[0]);
    Matrix4 inverse;
    for (int column = 0; column < 3; ++column) {
        for (int row = 0; row < 3; ++row) {
            inverse.m[row][column] = columns[column][row] / determinant;
        }
    }
    // Needs the finished upper rows, since undoing the translation happens in the inverse's own
    // space: scale 2 with origin (6, 0, 0) gives origin (-3, 0, 0).
    inverse.SetOrigin(-inverse.TransformNormal(Origin()));
    return inverse;
}

Matrix4 operator*(const Matrix4& first, const Matrix4& second) {
    Matrix4 product;
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            product.m[row][column] = first.m[row][0] * second.m[0][column] + first.m[row][1] * second.m[1][column] +
                                     first.m[row][2] * second.m[2][column] + first.m[row][3] * second.m[3][column];
        }
    }
    return product;
}

Vector3 operator*(const Vector3& point, const Matrix4& matrix) {
    // Treats the point as having w = 1 and ignores the last column, so there is no perspective
    // division.
    return matrix.TransformNormal(point) + matrix.Origin();
}

namespace MatrixUtility {

// The quaternion must have length 1, as nothing here normalizes it. A quarter turn about Y makes
// row 2 (1, 0, 0): forward turns to the right.
Matrix4 RotationMatrix(const Quaternion& q) {
    const float xx = q.x() * q.x(), yy = q.y() * q.y(), zz = q.z() * q.z();
    const float xy = q.x() * q.y(), xz = q.x() * q.z(), yz = q.y() * q.z();
    const float xw = q.x() * q.w(), yw = q.y() * q.w(), zw = q.z() * q.w();
    Matrix4 matrix;
    matrix.SetRow(0, {1 - 2 * (yy + zz), 2 * (xy + zw), 2 * (xz - yw)});
    matrix.SetRow(1, {2 * (xy - zw), 1 - 2 * (zz + xx), 2 * (yz + xw)});
    matrix.SetRow(2, {2 * (xz + yw), 2 * (yz - xw), 1 - 2 * (yy + xx)});
    return matrix;
}

Quaternion RotationOf(const Matrix4& matrix) {
    const auto& m = matrix.m;
    const float trace = m[0][0] + m[1][1] + m[2][2];
    // The trace is 4w² - 1, so `root` is 2w and above 1 here. The differences of mirrored elements
    // are 4xw, 4yw and 4zw, and `half` divides them by 4w.
    if (trace > 0) {
        const float root = std::sqrt(trace + 1);
        const float half = 0.5f / root;
        return {(m[1][2] - m[2][1]) * half, (m[2][0] - m[0][2]) * half, (m[0][1] - m[1][0]) * half, root * 0.5f};
    }
    // Near half a turn, w is too small to divide by, so start from the largest of x, y and z.
    int i = m[1][1] > m[0][0] ? 1 : 0;
    i = m[2][2] > m[i][i] ? 2 : i;
    // Going round the axes in cyclic order keeps the sign of w right for each choice of i.
    const int j = (i + 1) % 3;
    const int k = (i + 2) % 3;
    // This is twice the chosen component. Half a turn about Y has the diagonal (-1, 1, -1), so i
    // is 1, `root` 2 and y 1.
    const float root = std::sqrt(1 + m[i][i] - m[j][j] - m[k][k]);
    const float half = 0.5f / root;
    Quaternion rotation;
    rotation[i] = root * 0.5f;
    rotation[j] = (m[i][j] + m[j][i]) * half;
    rotation[k] = (m[i][k] + m[k][i]) * half;
    rotation[3] = (m[j][k] - m[k][j]) * half;
    return rotation;
}

Matrix4 RotationYawPitchRollDeg(const Vector3& euler) {
    return RotationMatrix(QuaternionUtility::RotationYawPitchRollDeg(euler));
}

Matrix4 Transformation(const Vector3& scaling, const Quaternion& rotation, const Vector3& translation) {
    Matrix4 matrix = RotationMatrix(rotation);
    for (int axis = 0; axis < 3; ++axis) {
        // Scaling the rows of the rotation has the same effect as scaling the point before
        // rotating it.
        matrix.SetRow(axis, matrix.Row(axis) * scaling[axis]);
    }
    matrix.SetOrigin(translation);
    return matrix;
}

Vector3 DecomposeXYZ(const Matrix4& matrix) {
    const auto& m = matrix.m;
    // When looking straight up or down, rounding can push the sine beyond 1, where asin is undefined.
    const float x = trig::Asin(std::clamp(-m[2][1], -1.0f, 1.0f));
    // The cosine of the pitch is a factor in all four elements used here, so the angles are only
    // meaningful while it isn't near zero.
    if (trig::Cos(x) > 1e-6f) {
        return {x, trig::Atan2(m[2][0], m[2][2]), trig::Atan2(m[0][1], m[1][1])};
    }
    // Yaw and roll now turn about the same axis, so roll takes both: pitch 90, yaw 30, roll 10
    // degrees come back as 90, 0, -20.
    return {x, 0, trig::Atan2(-m[1][0], m[0][0])};
}

Vector3 ExtractTranslationFromMatrix(const Matrix4& matrix) {
    return matrix.Origin();
}

Quaternion ExtractRotationFromMatrix(const Matrix4& matrix) {
    // `LookRotation` normalizes the axes, which removes the scale. Row 0 is not used, so mirroring
    // along it is lost.
    return QuaternionUtility::LookRotation(matrix.Row(2), matrix.Row(1));
}

Vector3 ExtractScaleFromMatrix(const Matrix4& matrix) {
    const auto length = [&](int row) {
        const auto& r = matrix.m[row];
        // A length has no sign, so a scale of -2 comes back as 2.
        return std::sqrt(r[0] * r[0] + r[1] * r[1] + r[2] * r[2] + r[3] * r[3]);
    };
    return {length(0), length(1), length(2)};
}

void DecomposeMatrix(const Matrix4& matrix, Vector3& position, Quaternion& rotation, Vector3& scale) {
    position = ExtractTranslationFromMatrix(matrix);
    rotation = ExtractRotationFromMatrix(matrix);
    scale = ExtractScaleFromMatrix(matrix);
}

} // namespace MatrixUtility
} // namespace core
