#pragma once

#include "core/math/Vectors.h"

namespace core {

/// A transform with scale, for row vectors: `point * matrix`. `a * b` applies a first. Rows 0 to 2 are the axes, row 3
/// is the translation.
struct Matrix4 {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    Vector3 Row(int row) const { return {m[row][0], m[row][1], m[row][2]}; }
    void SetRow(int row, const Vector3& value);

    Vector3 Origin() const { return Row(3); }
    void SetOrigin(const Vector3& origin) { SetRow(3, origin); }

    /// Rotates and scales a direction, without the translation.
    Vector3 TransformNormal(const Vector3& direction) const;
    /// Returns the inverse transform. The last column must be (0, 0, 0, 1). A scale of zero results in infinities.
    Matrix4 Inverse() const;

    friend Matrix4 operator*(const Matrix4& first, const Matrix4& second);
    friend Vector3 operator*(const Vector3& point, const Matrix4& matrix);
    bool operator==(const Matrix4&) const = default;
};

namespace MatrixUtility {

Matrix4 RotationMatrix(const Quaternion& rotation);
/// Returns the rotation of a matrix whose axes have length 1.
Quaternion RotationOf(const Matrix4& matrix);
Matrix4 RotationYawPitchRollDeg(const Vector3& euler);
/// Creates a matrix that scales first, then rotates, then translates.
Matrix4 Transformation(const Vector3& scaling, const Quaternion& rotation, const Vector3& translation);

/// Returns the Euler angles of a pure rotation, in radians.
Vector3 DecomposeXYZ(const Matrix4& matrix);

Vector3 ExtractTranslationFromMatrix(const Matrix4& matrix);
Quaternion ExtractRotationFromMatrix(const Matrix4& matrix);
Vector3 ExtractScaleFromMatrix(const Matrix4& matrix);
void DecomposeMatrix(const Matrix4& matrix, Vector3& position, Quaternion& rotation, Vector3& scale);

} // namespace MatrixUtility
} // namespace core
