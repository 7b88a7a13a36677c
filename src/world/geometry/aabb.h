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

/// An upright box that keeps both its corners and its centre with the half sizes. Each operation writes one of the two
/// pairs; the Complete operations bring the other in line. Stored as centre and half sizes.
class AABB
{
public:
    AABB() = default; // empty: takes on the first thing merged into it
    AABB(const engine::vec3& mins, const engine::vec3& maxs);

    const engine::vec3& Center() const { return mCenter; }
    const engine::vec3& Extents() const { return mExtents; }
    const engine::vec3& Mins() const { return mMins; }
    const engine::vec3& Maxs() const { return mMaxs; }
    void Center(const engine::vec3& value) { mCenter = value; }
    void Extents(const engine::vec3& value) { mExtents = value; }

    void CompleteMinsMaxs();
    void CompleteCenterExts();

    /// Empties the corners; centre and half sizes stay.
    void Clear();
    void Reset(const AABB& other) { *this = other; }
    /// Moves every face outwards.
    void Extend(float ext);
    /// Grows the corners only.
    void AddVertex(const engine::vec3& v);
    void Merge(const AABB& sub) { Merge(sub.mMins, sub.mMaxs); }
    void Merge(const engine::vec3& mins, const engine::vec3& maxs);
    void Build(std::span<const engine::vec3> points);
    void Build(const OBB& box);

    // Faces count as inside.
    bool IsPointIn(const engine::vec3& v, float offset = 0) const;
    bool IsAABBIn(const AABB* other) const;

    /// See OBB::GetVertices.
    void GetVertices(std::vector<engine::vec3>* vertices, std::vector<std::int16_t>* indices, bool wire) const;

    static void ExpandAABB(engine::vec3& mins, engine::vec3& maxs, const AABB& sub);
    static void ExpandAABB(engine::vec3& mins, engine::vec3& maxs, const OBB& sub);

    /// What a convex hull's box stands off from its vertices.
    static float Epsilon() { return sEpsilon; }
    static void Epsilon(float value) { sEpsilon = value; }

    void Describe(engine::Fields& f);

private:
    static constexpr float EMPTY = 999999;
    static inline float sEpsilon = 0.0001f;

    engine::vec3 mCenter{0}, mExtents{0};
    engine::vec3 mMins{EMPTY}, mMaxs{-EMPTY};
};
