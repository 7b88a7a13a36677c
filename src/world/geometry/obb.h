#pragma once

#include "engine/core/math.h"
#include "world/geometry/matrix3x3.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

class AABB;

/// A box that stands at any angle.
class OBB
{
public:
    engine::vec3 Center{0};
    engine::vec3 XAxis{0}, YAxis{0}, ZAxis{0}; // unit
    engine::vec3 ExtX{0}, ExtY{0}, ExtZ{0};    // the axes as long as the half sizes
    engine::vec3 Extents{0};                   // the half sizes

    void Build(const AABB& box);
    /// Around points, along the directions in which they spread.
    void Build(std::span<const engine::vec3> points);
    void Build(const OBB& obb1, const OBB& obb2);
    /// After a change of the axes or half sizes.
    void CompleteExtAxis();

    /// Faces count as inside.
    bool IsPointIn(const engine::vec3& point) const;

    /// Around the upper side, then around the lower one.
    std::array<engine::vec3, 8> Corners() const;
    /// Fills what is given: the corners, and indices for triangles or for the edges.
    void GetVertices(std::vector<engine::vec3>* vertices, std::vector<std::int16_t>* indices, bool wire) const;

    // The directions in which points spread, as the rows of a matrix; zero without points.
    static Matrix3x3 GetOBBOrientation(std::span<const engine::vec3> points);
    static Matrix3x3 GetConvarianceMatrix(std::span<const engine::vec3> points);
    /// Of a symmetric matrix: the eigenvectors as rows, and their eigenvalues.
    static void GetEigenVectors(Matrix3x3& vout, engine::vec3& dout, Matrix3x3 a);
};
