#pragma once

#include "engine/core/math.h"

#include <span>

namespace engine
{
class Fields;
}

/// One mirror or axis swap.
enum class MIRROR_TYPE
{
    MIRROR_AXIS_X = 0,
    MIRROR_AXIS_Y = 1,
    MIRROR_AXIS_Z = 2,
    MIRROR_AXIS_XY = 3,
    MIRROR_AXIS_YZ = 4,
    MIRROR_AXIS_XZ = 5,
    MIRROR_AXIS_NUM = 6
};

void Mirror(engine::vec3& v, MIRROR_TYPE kind);

/// The points p with dot(normal, p) = distance. What the normal points to is outside.
class HalfSpace
{
public:
    HalfSpace() = default;
    HalfSpace(const engine::vec3& normal, float dist) : mNormal(normal), mD(dist) {}
    /// See Set.
    HalfSpace(const engine::vec3& p1, const engine::vec3& p2, const engine::vec3& p3) { Set(p1, p2, p3); }

    const engine::vec3& Normal() const { return mNormal; }
    void Normal(const engine::vec3& value) { mNormal = value; }
    float Dist() const { return mD; }
    void Dist(float value) { mD = value; }

    void Reset() { *this = HalfSpace(); }
    /// Through three points that run counter-clockwise around the normal; points on one line give a zero normal.
    void Set(const engine::vec3& p1, const engine::vec3& p2, const engine::vec3& p3);
    void SetNV(const engine::vec3& normal, const engine::vec3& v);
    void Transform(const engine::mat4& matrix);
    void MirrorTransform(MIRROR_TYPE kind) { Mirror(mNormal, kind); }
    void Translate(float delta) { mD += delta; }
    void Inverse();

    float Dist2Plane(const engine::vec3& point) const { return glm::dot(mNormal, point) - mD; }
    // Exactly one of them holds for any point.
    bool Inside(const engine::vec3& point) const { return Dist2Plane(point) < -sDistThresh; }
    bool Outside(const engine::vec3& point) const { return Dist2Plane(point) > sDistThresh; }
    bool OnPlane(const engine::vec3& point) const { return !Inside(point) && !Outside(point); }
    engine::vec3 GetPorjectPos(const engine::vec3& point) const { return point - mNormal * Dist2Plane(point); }

    /// 0: both ends on one side; 1, 2, 3: the first end, the second, both lie on the plane; 4: crossed at `inter`,
    /// which is zero otherwise.
    int IntersectLineSeg(const engine::vec3& p1, const engine::vec3& p2, engine::vec3& inter) const;

    /// Fits a plane to points. False when one stands out of it further than allowed.
    static bool BestFitPlane(std::span<const engine::vec3> points, HalfSpace& plane, float maxDistErr);

    /// Half the thickness that the side tests give every plane.
    static float DistThresh() { return sDistThresh; }
    static void SetDistThresh(float value) { sDistThresh = value; }

    void Describe(engine::Fields& f);

private:
    static inline float sDistThresh = 0.00001f;

    engine::vec3 mNormal{0, 1, 0};
    float mD = 0;
};

/// Where three planes meet. False when two are parallel or all share a line.
bool CommonPoint(const HalfSpace& a, const HalfSpace& b, const HalfSpace& c, engine::vec3& point);
