#pragma once

#include "engine/core/math.h"

#include <array>

/// Nine floats, stored row by row. Vector * matrix and matrix * vector give the same result here: the sum of the rows,
/// each multiplied by one component of the vector.
class Matrix3x3
{
public:
    Matrix3x3() = default; // zero
    explicit Matrix3x3(const std::array<float, 9>& elements) : m(elements) {}

    static Matrix3x3 Identity() { return Matrix3x3({1, 0, 0, 0, 1, 0, 0, 0, 1}); }

    // An element with an index outside 0 to 8 reads as 0 and cannot be written.
    float Get(int index) const { return index >= 0 && index < 9 ? m[index] : 0; }
    void Set(int index, float value);
    float& operator()(int row, int col) { return m[3 * row + col]; }
    float operator()(int row, int col) const { return m[3 * row + col]; }

    engine::vec3 GetRow(int row) const { return {Get(3 * row), Get(3 * row + 1), Get(3 * row + 2)}; }
    engine::vec3 GetColumn(int col) const { return {Get(col), Get(col + 3), Get(col + 6)}; }

    void Transpose();
    void Clear() { m = {}; }
    bool operator==(const Matrix3x3&) const = default;

private:
    std::array<float, 9> m{};
};

Matrix3x3 operator*(const Matrix3x3& a, const Matrix3x3& b);
engine::vec3 operator*(const engine::vec3& v, const Matrix3x3& matrix);
engine::vec3 operator*(const Matrix3x3& matrix, const engine::vec3& v);
