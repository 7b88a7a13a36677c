/*
 * Sorts brushes into an octree by their boxes and answers sweeps and point queries from it. Build
 * lets Split make the nodes and leaves, then OrderByLeaf renumbers the brushes and copies their
 * boxes, flags and sides into flat arrays that the queries read. BrushTrace walks the nodes
 * nearest first, and TestLeaf shortens the rest of the walk with each nearer hit. Adding or
 * removing brushes builds the whole tree again.
 */
#include "world/zocollisiontree.h"

#include "script/hook.h"
#include "world/brushtraceinfo.h"
#include "world/convexdata.h"
#include "world/zocollisionutil.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using engine::vec3;

namespace
{

bool IsFinite(const vec3& v)
{
    return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z);
}

} // namespace

/// The movement, prepared for boxes: when does it enter one?
struct ZoCollisionTree::Sweep
{
    // The boxes are grown by the extents instead, so the moving box can be treated as a point on a
    // line.
    explicit Sweep(const BrushTraceInfo& info) : start(info.Start), reach(info.Extents + MARGIN)
    {
        for (int axis = 0; axis < 3; ++axis)
        {
            const float delta = info.Delta[axis];
            // An axis without movement gets a huge factor in place of infinity, which times zero
            // would be NaN. Between -1 and 11 a start at 5 gives -6e30 and 6e30, so that axis sets
            // no limit; a start at 20 gives two huge negative values, so the box is never entered.
            inverse[axis] = std::abs(delta) > 1e-30f ? 1 / delta : 1e30f;
            if (delta < 0)
                farOctants |= 1u << axis;
        }
    }

    /// The fraction at which it enters; above 1 when it never does.
    float Enter(const vec3& mins, const vec3& maxs) const
    {
        // Along x, from 0 by 10 with a reach of 1, a box from 4 to 6 is entered at (4 - 1) / 10 =
        // 0.3 and left at 0.7. The latest entry over the axes must not come after the earliest
        // exit.
        const vec3 a = (mins - reach - start) * inverse, b = (maxs + reach - start) * inverse;
        const vec3 in = glm::min(a, b), out = glm::max(a, b);
        const float enter = std::max({in.x, in.y, in.z, 0.0f});
        return enter <= std::min({out.x, out.y, out.z, 1.0f}) ? enter : NEVER;
    }
    /// The same for the octants of a node.
    std::array<float, 8> Enter(const Node& node) const
    {
        std::array<float, 8> enter{}, leave;
        leave.fill(1);
        for (int axis = 0; axis < 3; ++axis)
            for (int i = 0; i < 8; ++i)
            {
                const float a = (node.mins[axis][i] - reach[axis] - start[axis]) * inverse[axis];
                const float b = (node.maxs[axis][i] + reach[axis] - start[axis]) * inverse[axis];
                enter[i] = std::max(enter[i], std::min(a, b));
                leave[i] = std::min(leave[i], std::max(a, b));
            }
        for (int i = 0; i < 8; ++i)
            enter[i] = enter[i] <= leave[i] ? enter[i] : NEVER;
        return enter;
    }

    static constexpr float MARGIN = 0.001f;
    static constexpr float NEVER = 2;

    vec3 start, reach, inverse;
    unsigned farOctants = 0; // those that it comes to later
};

// The nearest hit so far, whose fraction cuts off what lies beyond. NONE is also the largest
// number, so a first hit that only equals the starting fraction still wins the tie in TestLeaf.
struct ZoCollisionTree::Best
{
    BrushHit hit;
    std::uint32_t brush = NONE;
};

void ZoCollisionTree::Build(const Brushes& brushs, int minbrushinnode, float minnodesize)
{
    HOOK_VOID(this, brushs, minbrushinnode, minnodesize);
    Release();
    // Set after Release, which puts the defaults back.
    mMinBrushInNode = minbrushinnode;
    mMinNodeSize = minnodesize;
    for (const engine::Ref<CDBrush>& brush : brushs)
    {
        const ::AABB& box = brush->BoundAABB;
        // A brush left out here is not kept for a later AddCDBrush either.
        if (!IsFinite(box.Mins()) || !IsFinite(box.Maxs()))
            continue;
        mBrushes.push_back(brush);
        mBound.Merge(box);
    }
    std::vector<std::uint32_t> all(mBrushes.size());
    std::iota(all.begin(), all.end(), 0);
    mRoot = Split(mBound, all, 0);
    OrderByLeaf();
}

void ZoCollisionTree::AddCDBrush(const Brushes& brushs)
{
    HOOK_VOID(this, brushs);
    // A copy, because Build empties mBrushes before it reads its argument. A brush that is there
    // already gets a second entry.
    Brushes all = mBrushes;
    all.insert(all.end(), brushs.begin(), brushs.end());
    Build(all, mMinBrushInNode, mMinNodeSize);
}

void ZoCollisionTree::RemoveCDBrush(const Brushes& brushs)
{
    HOOK_VOID(this, brushs);
    Brushes left = mBrushes;
    std::erase_if(left, [&](const auto& brush) { return std::ranges::find(brushs, brush) != brushs.end(); });
    Build(left, mMinBrushInNode, mMinNodeSize);
}

void ZoCollisionTree::Release()
{
    HOOK_VOID(this);
    *this = ZoCollisionTree();
}

/// Gives the node or leaf made for the brushes.
std::uint32_t ZoCollisionTree::Split(const ::AABB& box, const std::vector<std::uint32_t>& brushes, int depth)
{
    // The number holds because no leaf is added between here and makeLeaf; leaf 5 becomes
    // 0x80000005.
    const std::uint32_t asLeaf = static_cast<std::uint32_t>(mLeaves.size()) | LEAF;
    const auto makeLeaf = [&]
    {
        mLeaves.push_back({static_cast<std::uint32_t>(mInLeaves.size()), static_cast<std::uint32_t>(brushes.size())});
        mInLeaves.insert(mInLeaves.end(), brushes.begin(), brushes.end());
        return asLeaf;
    };
    // The floor of 1 makes a leaf of an empty list whatever the minimum. Only the width in x
    // counts: at the default 16 a box 32 wide may be split, but its octants, 16 wide and so below
    // 16.1, may not. The depth limit also bounds the stack in BrushTrace.
    if (static_cast<int>(brushes.size()) < std::max(mMinBrushInNode, 1) || 2 * box.Extents().x < mMinNodeSize + 0.1f ||
        depth == MAX_DEPTH)
        return makeLeaf();

    std::array<::AABB, 8> parts, around;
    std::array<std::vector<std::uint32_t>, 8> inside;
    std::size_t listed = 0;
    const vec3 half = box.Extents() * 0.5f;
    for (unsigned octant = 0; octant < 8; ++octant)
    {
        const vec3 towards(octant & 1 ? 1 : -1, octant & 2 ? 1 : -1, octant & 4 ? 1 : -1);
        const vec3 centre = box.Center() + half * towards;
        parts[octant] = ::AABB(centre - half, centre + half);
        for (std::uint32_t i : brushes)
            if (ZoCollisionUtil::AABBAABBOverlap(mBrushes[i]->BoundAABB, parts[octant]))
            {
                inside[octant].push_back(i);
                around[octant].Merge(mBrushes[i]->BoundAABB);
            }
        listed += inside[octant].size();
    }
    if (listed >= 4 * brushes.size()) // large brushes, each in most octants: a split costs more than it saves
        return makeLeaf();

    const auto node = static_cast<std::uint32_t>(mNodes.size());
    mNodes.emplace_back();
    for (unsigned octant = 0; octant < 8; ++octant)
    {
        // Split may move mNodes as it grows, so the node is looked up by number again afterwards;
        // a reference held across the call would dangle.
        const std::uint32_t content = Split(parts[octant], inside[octant], depth + 1);
        mNodes[node].content[octant] = content;
        const vec3 mins = glm::max(around[octant].Mins(), parts[octant].Mins());
        const vec3 maxs = glm::min(around[octant].Maxs(), parts[octant].Maxs());
        for (int axis = 0; axis < 3; ++axis)
        {
            mNodes[node].mins[axis][octant] = mins[axis];
            mNodes[node].maxs[axis][octant] = maxs[axis];
        }
    }
    return node;
}

/// Numbers the brushes in the order of the leaves: neighbours lie side by side, and of equal hits the first is known
/// by its number.
void ZoCollisionTree::OrderByLeaf()
{
    std::vector<std::uint32_t> places(mBrushes.size(), ~0u);
    Brushes ordered;
    ordered.reserve(mBrushes.size());
    // Leaves that list 2, 0, 2 come to list 0, 1, 0: the first mention gives a brush its number
    // and later ones reuse it.
    for (std::uint32_t& brush : mInLeaves)
    {
        if (places[brush] == ~0u)
        {
            places[brush] = static_cast<std::uint32_t>(ordered.size());
            ordered.push_back(mBrushes[brush]);
        }
        brush = places[brush];
    }
    mBrushes = std::move(ordered);

    mEntries.reserve(mBrushes.size());
    for (const engine::Ref<CDBrush>& brush : mBrushes)
    {
        const std::vector<CDSide>& sides = brush->LstSides;
        mEntries.push_back({brush->BoundAABB.Mins(), brush->BoundAABB.Maxs(), brush->Flags,
                            static_cast<std::uint32_t>(mSides.size()), static_cast<std::uint32_t>(sides.size())});
        mSides.insert(mSides.end(), sides.begin(), sides.end());
    }
}

bool ZoCollisionTree::BrushTrace(BrushTraceInfo& info) const
{
    HOOK(this, info);
    if (mLeaves.empty())
        return false;

    struct Waiting
    {
        std::uint32_t content;
        float enter;
    };
    // A node taken off puts back at most eight, seven more than before. With nodes on at most 12
    // levels that makes 1 + 7 * 12 = 85 waiting, which fits in 92.
    std::array<Waiting, 7 * MAX_DEPTH + 8> waiting;
    std::size_t count = 0;
    waiting[count++] = {mRoot, 0};

    const Sweep sweep(info);
    Best best;
    while (count > 0)
    {
        const Waiting next = waiting[--count];
        // Checked again, since a nearer hit may have come up while this one waited. An equal
        // fraction goes on, because the tie may fall to a lower number.
        if (next.enter > best.hit.Fraction)
            continue;
        if (next.content & LEAF)
        {
            TestLeaf(mLeaves[next.content & ~LEAF], sweep, info, best);
            continue;
        }
        const Node& node = mNodes[next.content];
        const std::array<float, 8> enter = sweep.Enter(node);
        // Moving down in x alone the mask is 1, so the octants are put down as 6, 7, 4, 5, 2, 3,
        // 0, 1, and 1 is taken first.
        for (unsigned i = 8; i-- > 0;) // the nearest is put down last and taken first
            if (const unsigned octant = i ^ sweep.farOctants; enter[octant] <= best.hit.Fraction)
                waiting[count++] = {node.content[octant], enter[octant]};
    }

    // TestLeaf uses the hit part of info for each brush in turn, so the result is put there last,
    // on a miss too.
    static_cast<BrushHit&>(info) = best.hit;
    if (best.brush == NONE)
        return false;
    info.HitObject = mBrushes[best.brush];
    info.HitFlags = mEntries[best.brush].flags;
    return true;
}

void ZoCollisionTree::TestLeaf(const Leaf& leaf, const Sweep& sweep, BrushTraceInfo& info, Best& best) const
{
    for (std::uint32_t i = leaf.first; i < leaf.first + leaf.count; ++i)
    {
        const std::uint32_t brush = mInLeaves[i];
        const Entry& entry = mEntries[brush];
        if (entry.flags & info.ChkFlags || sweep.Enter(entry.mins, entry.maxs) > best.hit.Fraction)
            continue;
        // Clears what the brush before left, so that its result is not taken for this one's.
        static_cast<BrushHit&>(info) = {};
        const std::span<const CDSide> sides = SidesOf(entry);
        if (info.IsPoint ? CDBrush::RayTraceBrush(info, sides) : CDBrush::ClipBrush(info, sides))
        {
            // On a tie the lower number wins, so the result does not hang on the order of the
            // walk.
            if (info.Fraction < best.hit.Fraction || (info.Fraction == best.hit.Fraction && brush < best.brush))
                best.hit = info, best.brush = brush;
        }
        else if (info.StartSolid && best.brush == NONE) // a point that starts inside does not hit, but says so
            best.hit.StartSolid = true, best.hit.AllSolid |= info.AllSolid;
    }
}

bool ZoCollisionTree::PointInBrush(const vec3& p, float offset) const
{
    HOOK(this, p, offset);
    return !mLeaves.empty() && PointInBrush(mRoot, p, offset);
}

bool ZoCollisionTree::PointInBrush(std::uint32_t content, const vec3& p, float offset) const
{
    // Faces count as inside: with an offset of 1 a box from 0 to 10 takes in 11 but not 11.5.
    const auto isNear = [&](const vec3& mins, const vec3& maxs)
    { return glm::all(glm::greaterThanEqual(p, mins - offset)) && glm::all(glm::lessThanEqual(p, maxs + offset)); };
    if (content & LEAF)
    {
        const Leaf& leaf = mLeaves[content & ~LEAF];
        return std::any_of(&mInLeaves[leaf.first], &mInLeaves[leaf.first] + leaf.count,
                           [&](std::uint32_t brush)
                           {
                               const Entry& entry = mEntries[brush];
                               return !(entry.flags & ConvexData::CHFLAG_SKIP_MOVETRACE) &&
                                      isNear(entry.mins, entry.maxs) &&
                                      CDBrush::PointInBrush(p, offset, SidesOf(entry));
                           });
    }
    const Node& node = mNodes[content];
    for (int i = 0; i < 8; ++i)
        if (isNear({node.mins[0][i], node.mins[1][i], node.mins[2][i]},
                   {node.maxs[0][i], node.maxs[1][i], node.maxs[2][i]}) &&
            PointInBrush(node.content[i], p, offset))
            return true;
    return false;
}
