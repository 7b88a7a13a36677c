/*
 * Keeps a plane as a unit normal n and a distance d, so that its points satisfy n · p = d. Set and
 * Transform both end in SetNV, which normalises first and then measures d along the result. The
 * other functions use this form to cut segments, fit a plane to points and find where three planes
 * meet.
 */
#include "world/geometry/halfspace.h"

#include "engine/core/fields.h"
#include "world/geometry/bestfit.h"
#include "world/geometry/matrix.h"

#include <algorithm>
#include <utility>

using engine::mat4;
using engine::vec3;

void Mirror(vec3& v, MIRROR_TYPE kind)
{
    switch (kind)
    {
    case MIRROR_TYPE::MIRROR_AXIS_X:
        v.x = -v.x;
        break;
    case MIRROR_TYPE::MIRROR_AXIS_Y:
        v.y = -v.y;
        break;
    case MIRROR_TYPE::MIRROR_AXIS_Z:
        v.z = -v.z;
        break;
    case MIRROR_TYPE::MIRROR_AXIS_XY:
        std::swap(v.x, v.y);
        break;
    case MIRROR_TYPE::MIRROR_AXIS_YZ:
        std::swap(v.y, v.z);
        break;
    case MIRROR_TYPE::MIRROR_AXIS_XZ:
        std::swap(v.x, v.z);
        break;
    case MIRROR_TYPE::MIRROR_AXIS_NUM:
        break;
    }
}

void HalfSpace::Set(const vec3& p1, const vec3& p2, const vec3& p3)
{
    // The normal points to the side from which p1, p2, p3 run counter-clockwise: (0,0,5), (1,0,5),
    // (0,1,5) give (0,0,1) and distance 5.
    SetNV(glm::cross(p2 - p1, p3 - p1), p1);
}

void HalfSpace::SetNV(const vec3& normal, const vec3& v)
{
    mNormal = engine::Normalised(normal);
    mD = glm::dot(mNormal, v);
}

void HalfSpace::Transform(const mat4& matrix)
{
    // Normals go by the cofactors, which is right for unequal scales too. Taking the scale out first keeps small
    // objects exact.
    const float scale = glm::length(vec3(matrix[0]));
    const vec3 x = vec3(matrix[0]) / scale, y = vec3(matrix[1]) / scale, z = vec3(matrix[2]) / scale;
    // Stretching x by 2 turns the normal direction (1,1,0) into (1,2,0), which is still square to
    // the stretched surface direction (2,-1,0). A mirroring matrix flips the sign of the
    // cofactors, hence the negation below.
    const vec3 normal = glm::cross(y, z) * mNormal.x + glm::cross(z, x) * mNormal.y + glm::cross(x, y) * mNormal.z;
    const bool mirrored = glm::dot(glm::cross(x, y), z) < 0;
    SetNV(mirrored ? -normal : normal, engine::TransformPoint(matrix, mNormal * mD));
}

void HalfSpace::Inverse()
{
    mNormal = -mNormal;
    mD = -mD;
}

int HalfSpace::IntersectLineSeg(const vec3& p1, const vec3& p2, vec3& inter) const
{
    // The answer is 1 or 2 when that end touches the plane, 3 when both do, 4 for a crossing
    // between them and 0 for none. The point stays zero except for 4.
    inter = vec3(0);
    if (const int touching = OnPlane(p1) + 2 * OnPlane(p2))
        return touching;
    if (Outside(p1) == Outside(p2))
        return 0;
    inter = p1 + (p2 - p1) * ((mD - glm::dot(mNormal, p1)) / glm::dot(mNormal, p2 - p1));
    return 4;
}

bool HalfSpace::BestFitPlane(std::span<const vec3> points, HalfSpace& plane, float maxDistErr)
{
    engine::vec4 fitted(0);
    BestFit::ComputeBestFitPlane(points, {}, fitted);
    // The fit has the form n · p + w = 0, so the distance is -w. The plane is set even when the
    // answer is false.
    plane = {vec3(fitted), -fitted.w};
    return std::ranges::all_of(points, [&](const vec3& point) { return plane.Dist2Plane(point) <= maxDistErr; });
}

void HalfSpace::Describe(engine::Fields& f)
{
    f("Normal", mNormal);
    f("Dist", mD);
}

bool CommonPoint(const HalfSpace& a, const HalfSpace& b, const HalfSpace& c, vec3& point)
{
    Matrix normals(3, 3), constants(3, 1), solution;
    for (int row = 0; const HalfSpace* plane : {&a, &b, &c})
    {
        for (int col = 0; col < 3; ++col)
            normals.SetElement(row, col, plane->Normal()[col]);
        constants.SetElement(row++, 0, plane->Dist());
    }
    // Without a solution the caller's point stays as it was.
    if (!LEquations(normals, constants).GetRootsetGauss(solution))
        return false;
    for (int i = 0; i < 3; ++i)
        point[i] = static_cast<float>(solution.GetElement(i, 0));
    return true;
}
