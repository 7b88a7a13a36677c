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
    engine::vec3 XAxis{0}, YAxis{0}, ZAxis{0}; // the directions of its edges, with a length of 1
    engine::vec3 ExtX{0}, ExtY{0}, ExtZ{0};    // the same directions, as long as half the sizes
    engine::vec3 Extents{0};                   // half the sizes

    void Build(const AABB& box);
    /// Builds a box around points, turned the way in which they spread.
    void Build(std::span<const engine::vec3> points);
    /// Builds a box around two boxes.
    void Build(const OBB& obb1, const OBB& obb2);
    /// Computes ExtX, ExtY and ExtZ. To be called after a change of the axes or half sizes.
    void CompleteExtAxis();

    /// A point on a face counts as inside.
    bool IsPointIn(const engine::vec3& point) const;

    /// The corners: first around the upper side, then around the lower one.
    std::array<engine::vec3, 8> Corners() const;
    /// Gives the corners, and indices into them: for the edges with `wire`, otherwise for triangles. Either list may be
    /// null.
    void GetVertices(std::vector<engine::vec3>* vertices, std::vector<std::int16_t>* indices, bool wire) const;

    // The directions in which points spread, as the rows of a matrix. Both are zero without points.
    static Matrix3x3 GetOBBOrientation(std::span<const engine::vec3> points);
    static Matrix3x3 GetConvarianceMatrix(std::span<const engine::vec3> points);
    /// Finds the eigenvectors of a symmetric matrix, as rows, and their eigenvalues.
    static void GetEigenVectors(Matrix3x3& vout, engine::vec3& dout, Matrix3x3 a);
};
