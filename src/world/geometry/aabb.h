#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine
{
class Fields;
}
class OBB;

/// An upright box. It keeps two descriptions of itself: the corners (Mins, Maxs), and the centre with the half sizes
/// (Extents). Most operations change only one of them; CompleteMinsMaxs and CompleteCenterExts then bring the other one
/// up to date. Files hold centre and half sizes.
class AABB
{
public:
    AABB() = default; // empty: the first thing that is merged into it becomes its extent
    AABB(const engine::vec3& mins, const engine::vec3& maxs);

    const engine::vec3& Center() const { return mCenter; }
    const engine::vec3& Extents() const { return mExtents; }
    const engine::vec3& Mins() const { return mMins; }
    const engine::vec3& Maxs() const { return mMaxs; }
    void Center(const engine::vec3& value) { mCenter = value; }
    void Extents(const engine::vec3& value) { mExtents = value; }

    /// Computes the corners from centre and half sizes.
    void CompleteMinsMaxs();
    /// Computes centre and half sizes from the corners.
    void CompleteCenterExts();

    /// Makes the corners empty; centre and half sizes stay as they are.
    void Clear();
    void Reset(const AABB& other) { *this = other; } // becomes a copy
    /// Moves every face outwards by this much.
    void Extend(float ext);
    /// Moves the corners so that the point lies inside; centre and half sizes stay as they are.
    void AddVertex(const engine::vec3& v);
    /// Grows until the other box lies inside.
    void Merge(const AABB& sub) { Merge(sub.mMins, sub.mMaxs); }
    void Merge(const engine::vec3& mins, const engine::vec3& maxs);
    /// Becomes the smallest box around these points.
    void Build(std::span<const engine::vec3> points);
    void Build(const OBB& box);

    // A point on a face counts as inside.
    bool IsPointIn(const engine::vec3& v, float offset = 0) const; // the offset moves all faces outwards
    bool IsAABBIn(const AABB* other) const;

    /// Like OBB::GetVertices.
    void GetVertices(std::vector<engine::vec3>* vertices, std::vector<std::int16_t>* indices, bool wire) const;

    /// Moves two corners apart until the other box lies between them.
    static void ExpandAABB(engine::vec3& mins, engine::vec3& maxs, const AABB& sub);
    static void ExpandAABB(engine::vec3& mins, engine::vec3& maxs, const OBB& sub);

    /// How far the box of a convex hull stands off from the hull's vertices.
    static float Epsilon() { return sEpsilon; }
    static void Epsilon(float value) { sEpsilon = value; }

    void Describe(engine::Fields& f);

private:
    static constexpr float EMPTY = 999999;
    static inline float sEpsilon = 0.0001f;

    engine::vec3 mCenter{0}, mExtents{0};
    engine::vec3 mMins{EMPTY}, mMaxs{-EMPTY};
};
