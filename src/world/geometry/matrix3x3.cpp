/*
 * Range-checked writing, transposing and the products of 3 x 3 matrices with each other and with
 * vectors.
 */
#include "world/geometry/matrix3x3.h"

#include <utility>

using engine::vec3;

void Matrix3x3::Set(int index, float value)
{
    if (index >= 0 && index < 9)
        m[index] = value;
}

void Matrix3x3::Transpose()
{
    std::swap(m[1], m[3]);
    std::swap(m[2], m[6]);
    std::swap(m[5], m[7]);
}

Matrix3x3 operator*(const Matrix3x3& a, const Matrix3x3& b)
{
    Matrix3x3 product;
    // Vectors stand on the left, so v * (a * b) applies a first and then b, apart from rounding.
    for (int row = 0; row < 3; ++row)
        for (int col = 0; col < 3; ++col)
            product(row, col) = glm::dot(a.GetRow(row), b.GetColumn(col));
    return product;
}

vec3 operator*(const vec3& v, const Matrix3x3& matrix)
{
    return v.x * matrix.GetRow(0) + v.y * matrix.GetRow(1) + v.z * matrix.GetRow(2);
}

vec3 operator*(const Matrix3x3& matrix, const vec3& v)
{
    return v * matrix;
}
