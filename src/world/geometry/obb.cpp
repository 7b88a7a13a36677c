/*
 * Fits boxes at any angle around points, other boxes or an axis-aligned box. For points, the
 * covariance matrix goes through an eigenvector search, whose rows become the axes; projecting the
 * points onto them gives the centre and half sizes. Corners and GetVertices read the scaled axes,
 * which CompleteExtAxis derives, while IsPointIn reads the unit axes and half sizes directly.
 */
#include "world/geometry/obb.h"

#include "world/geometry/aabb.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::vec3;

void OBB::Build(const AABB& box)
{
    Center = box.Center();
    Extents = box.Extents();
    XAxis = {1, 0, 0};
    YAxis = {0, 1, 0};
    ZAxis = {0, 0, 1};
    CompleteExtAxis();
}

void OBB::Build(std::span<const vec3> points)
{
    *this = OBB();
    if (points.empty())
        return;
    const Matrix3x3 orientation = GetOBBOrientation(points);
    std::array<vec3*, 3> axes{&XAxis, &YAxis, &ZAxis};
    for (int i = 0; i < 3; ++i)
    {
        const vec3 row = orientation.GetRow(i);
        // Starts from a real point, since a start at 0 would stretch the box to the origin.
        float least = glm::dot(points[0], row), most = least;
        for (const vec3& point : points)
        {
            least = std::min(least, glm::dot(point, row));
            most = std::max(most, glm::dot(point, row));
        }
        // The rows are perpendicular, so the centre is the sum of the middles along each.
        // Projections from 2 to 6 add 4 times the row and give a half size of 2.
        Center += row * ((least + most) / 2);
        Extents[i] = (most - least) / 2;
        *axes[i] = engine::Normalised(row);
    }
    CompleteExtAxis();
}

void OBB::Build(const OBB& obb1, const OBB& obb2)
{
    // Both sets of corners are copied before Build resets this box, so obb1 or obb2 may be this
    // box itself.
    std::array<vec3, 16> corners;
    std::ranges::copy(obb1.Corners(), corners.begin());
    std::ranges::copy(obb2.Corners(), corners.begin() + 8);
    Build(corners);
}

void OBB::CompleteExtAxis()
{
    ExtX = XAxis * Extents.x;
    ExtY = YAxis * Extents.y;
    ExtZ = ZAxis * Extents.z;
}

bool OBB::IsPointIn(const vec3& point) const
{
    const vec3 offset = point - Center;
    return std::abs(glm::dot(offset, XAxis)) <= Extents.x && std::abs(glm::dot(offset, YAxis)) <= Extents.y &&
           std::abs(glm::dot(offset, ZAxis)) <= Extents.z;
}

std::array<vec3, 8> OBB::Corners() const
{
    const vec3 upper = Center + ExtY, lower = Center - ExtY;
    // The index lists in GetVertices rely on this order: corner i + 4 lies below corner i.
    return {upper - ExtX + ExtZ, upper + ExtX + ExtZ, upper + ExtX - ExtZ, upper - ExtX - ExtZ,
            lower - ExtX + ExtZ, lower + ExtX + ExtZ, lower + ExtX - ExtZ, lower - ExtX - ExtZ};
}

void OBB::GetVertices(std::vector<vec3>* vertices, std::vector<std::int16_t>* indices, bool wire) const
{
    // Two triangles for each face, counter-clockwise seen from outside when the axes are
    // right-handed.
    static constexpr std::int16_t TRIANGLES[] = {0, 1, 3, 3, 1, 2, 2, 1, 6, 6, 1, 5, 5, 1, 4, 4, 1, 0,
                                                 0, 3, 4, 4, 3, 7, 3, 2, 7, 7, 2, 6, 7, 6, 4, 4, 6, 5};
    static constexpr std::int16_t EDGES[] = {0, 1, 1, 2, 2, 3, 3, 0, 0, 4, 1, 5, 2, 6, 3, 7, 4, 5, 5, 6, 6, 7, 7, 4};
    if (vertices)
    {
        const std::array<vec3, 8> corners = Corners();
        vertices->assign(corners.begin(), corners.end());
    }
    if (indices && wire)
        indices->assign(std::begin(EDGES), std::end(EDGES));
    else if (indices)
        indices->assign(std::begin(TRIANGLES), std::end(TRIANGLES));
}

Matrix3x3 OBB::GetOBBOrientation(std::span<const vec3> points)
{
    Matrix3x3 vectors;
    vec3 values;
    if (!points.empty())
        GetEigenVectors(vectors, values, GetConvarianceMatrix(points));
    return vectors;
}

Matrix3x3 OBB::GetConvarianceMatrix(std::span<const vec3> points)
{
    Matrix3x3 matrix;
    if (points.empty())
        return matrix;
    const double count = static_cast<double>(points.size());
    for (int i = 0; i < 3; ++i)
        for (int j = i; j < 3; ++j)
        {
            double a = 0, b = 0, product = 0;
            for (const vec3& point : points)
            {
                a += point[i];
                b += point[j];
                product += static_cast<double>(point[i]) * point[j];
            }
            // The mean product minus the product of the means. For the values 1 and 3 on one axis:
            // (10 - 4 * 4 / 2) / 2 = 1.
            matrix(i, j) = matrix(j, i) = static_cast<float>(product - a * b / count) / static_cast<float>(count);
        }
    return matrix;
}

namespace
{

void Rotate(Matrix3x3& a, float sine, float tau, int i, int j, int k, int l)
{
    // With tau = sine / (1 + cosine) this equals cosine * g - sine * h and cosine * h + sine * g,
    // but loses less to rounding.
    const float g = a(i, j), h = a(k, l);
    a(i, j) = g - sine * (h + g * tau);
    a(k, l) = h + sine * (g - h * tau);
}

bool IsNegligible(float small, float large)
{
    // True when adding small to large changes nothing in float precision.
    return std::abs(large) + small == std::abs(large);
}

} // namespace

void OBB::GetEigenVectors(Matrix3x3& vout, vec3& dout, Matrix3x3 a)
{
    // Jacobi's method: turn in one plane after the other until only the diagonal is left.
    vout = Matrix3x3::Identity();
    dout = {a(0, 0), a(1, 1), a(2, 2)};
    vec3 before = dout;
    for (int sweep = 0; sweep < 50; ++sweep)
    {
        // Only the elements above the diagonal are read and kept up to date; the matrix is
        // symmetric.
        const float sum = std::abs(a(0, 1)) + std::abs(a(0, 2)) + std::abs(a(1, 2));
        if (sum == 0)
            break;
        // The first three sweeps skip small elements and spend their turns on the large ones.
        const float threshold = sweep < 3 ? 0.2f * sum / 9 : 0;
        vec3 change(0);
        for (const auto& [p, q] : {std::pair(0, 1), std::pair(0, 2), std::pair(1, 2)})
        {
            const float small = 100 * std::abs(a(p, q));
            if (sweep > 3 && IsNegligible(small, dout[p]) && IsNegligible(small, dout[q]))
                a(p, q) = 0;
            if (std::abs(a(p, q)) <= threshold)
                continue;

            const float difference = dout[q] - dout[p];
            float tangent = a(p, q) / difference;
            // Unless the difference dwarfs the element, this takes the smaller of two possible
            // angles, at most 45 degrees. For equal diagonal values 2 and 2 with 1 beside them,
            // theta is 0 and the tangent 1, which moves the values to 1 and 3.
            if (!IsNegligible(small, difference))
            {
                const float theta = 0.5f * difference / a(p, q);
                tangent = std::copysign(1 / (std::abs(theta) + std::sqrt(1 + theta * theta)), theta);
            }
            const float cosine = 1 / std::sqrt(1 + tangent * tangent), sine = tangent * cosine;
            const float tau = sine / (1 + cosine), shift = tangent * a(p, q);
            change[p] -= shift;
            change[q] += shift;
            dout[p] -= shift;
            dout[q] += shift;
            a(p, q) = 0;
            // The three indices add up to 3. Ordering each pair with min and max keeps the access
            // above the diagonal.
            const int other = 3 - p - q;
            Rotate(a, sine, tau, std::min(other, p), std::max(other, p), std::min(other, q), std::max(other, q));
            for (int row = 0; row < 3; ++row)
                Rotate(vout, sine, tau, row, p, row, q);
        }
        before += change; // sums up with less error than the steps
        dout = before;
    }
    // The turns were collected in columns; callers expect the vectors as rows, with row i
    // belonging to dout[i].
    vout.Transpose();
}
