#pragma once

#include "engine/core/math.h"

#include <span>

namespace engine
{
class Fields;
}

/// Which coordinate changes its sign (X, Y, Z), or which two change places (XY, YZ, XZ).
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

/// A plane: all points p with dot(normal, p) = distance. The side that the normal points to is outside.
class HalfSpace
{
public:
    HalfSpace() = default;
    HalfSpace(const engine::vec3& normal, float dist) : mNormal(normal), mD(dist) {}
    /// Like Set with three points.
    HalfSpace(const engine::vec3& p1, const engine::vec3& p2, const engine::vec3& p3) { Set(p1, p2, p3); }

    const engine::vec3& Normal() const { return mNormal; }
    void Normal(const engine::vec3& value) { mNormal = value; }
    float Dist() const { return mD; }
    void Dist(float value) { mD = value; }

    void Reset() { *this = HalfSpace(); }
    /// Lays the plane through three points that run counter-clockwise around the normal. Points on one line give a zero
    /// normal.
    void Set(const engine::vec3& p1, const engine::vec3& p2, const engine::vec3& p3);
    /// Lays the plane through the point `v`.
    void SetNV(const engine::vec3& normal, const engine::vec3& v);
    void Transform(const engine::mat4& matrix);
    void MirrorTransform(MIRROR_TYPE kind) { Mirror(mNormal, kind); }
    void Translate(float delta) { mD += delta; }
    /// Turns the plane around, so that inside becomes outside.
    void Inverse();

    /// How far a point lies outside; negative inside.
    float Dist2Plane(const engine::vec3& point) const { return glm::dot(mNormal, point) - mD; }
    // For any point exactly one of these three is true.
    bool Inside(const engine::vec3& point) const { return Dist2Plane(point) < -sDistThresh; }
    bool Outside(const engine::vec3& point) const { return Dist2Plane(point) > sDistThresh; }
    bool OnPlane(const engine::vec3& point) const { return !Inside(point) && !Outside(point); }
    /// Moves a point straight onto the plane.
    engine::vec3 GetPorjectPos(const engine::vec3& point) const { return point - mNormal * Dist2Plane(point); }

    /// How a line lies to the plane. 0: both ends are on one side; 1: the first end is on the plane; 2: the second end
    /// is; 3: both are; 4: the plane is crossed at `inter`, which is zero in all other cases.
    int IntersectLineSeg(const engine::vec3& p1, const engine::vec3& p2, engine::vec3& inter) const;

    /// Fits a plane to points. False when a point lies further outside it than allowed.
    static bool BestFitPlane(std::span<const engine::vec3> points, HalfSpace& plane, float maxDistErr);

    /// How far from a plane a point still counts as on it.
    static float DistThresh() { return sDistThresh; }
    static void SetDistThresh(float value) { sDistThresh = value; }

    void Describe(engine::Fields& f);

private:
    static inline float sDistThresh = 0.00001f;

    engine::vec3 mNormal{0, 1, 0};
    float mD = 0;
};

/// Finds the point where three planes meet. False when two are parallel or all three share a line.
bool CommonPoint(const HalfSpace& a, const HalfSpace& b, const HalfSpace& c, engine::vec3& point);
