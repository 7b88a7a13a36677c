/*
 * Finds the first brush that a swept box or ray hits, and whether a point lies in a brush, by
 * means of an octree stored in flat arrays. Build hands brush indices down through ContentOf and
 * Split until MakeLeaf stores them, and Enter copies their flags and sides. Searches test these
 * copies, so a brush changed later needs a new Build. A content number is an index into mBoxes for
 * a split node, or into mLeaves when the LEAF bit is set. Adding or removing brushes rebuilds the
 * whole tree.
 */
#include "world/collision/zocollisiontree.h"

#include "engine/core/finite.h"
#include "script/hook.h"
#include "world/collision/brushtraceinfo.h"
#include "world/geometry/convexdata.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using engine::vec3;

// The nearest hit so far. While entry is NONE nothing was hit, though hit may already say that the
// sweep starts inside a brush.
struct ZoCollisionTree::Best
{
    BrushHit hit;
    std::uint32_t entry = NONE;
};

void ZoCollisionTree::Build(const Brushes& brushs, int minbrushinnode, float minnodesize)
{
    HOOK_VOID(this, brushs, minbrushinnode, minnodesize);
    Release();
    mMinBrushInNode = minbrushinnode;
    mMinNodeSize = minnodesize;
    // One box with a NaN or infinite corner would spoil mBound and with it the centre of every
    // split, so such brushes are left out.
    for (const engine::Ref<CDBrush>& brush : brushs)
        if (engine::IsFinite(brush->BoundAABB.Mins()) && engine::IsFinite(brush->BoundAABB.Maxs()))
        {
            mBrushes.push_back(brush);
            mBound.Merge(brush->BoundAABB);
        }
    // Tells where Enter put the copy of each brush; NONE means that it has none yet. It must be
    // ready before ContentOf runs.
    mPlaces.assign(mBrushes.size(), NONE);
    std::vector<std::uint32_t> all(mBrushes.size());
    std::iota(all.begin(), all.end(), 0);
    // Without brushes this still makes one empty leaf, so mLeaves is empty only while no tree is
    // built.
    mRoot = ContentOf({mBound, std::move(all)});
}

void ZoCollisionTree::AddCDBrush(const Brushes& brushs)
{
    HOOK_VOID(this, brushs);
    // Build starts with Release, which clears mBrushes, so it must be given a copy.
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

// mRoot and mPlaces keep old values. That does no harm, since searches look at mLeaves first and
// Build assigns both anew.
void ZoCollisionTree::Release()
{
    HOOK_VOID(this);
    mBound = {};
    mBrushes.clear();
    mBoxes.clear();
    mLeaves.clear();
    mEntries.clear();
    mSides.clear();
    mOrder.clear();
}

void ZoCollisionTree::Destroy()
{
    HOOK_VOID(this);
    *this = ZoCollisionTree();
}

std::uint32_t ZoCollisionTree::ContentOf(Node node)
{
    Split(node);
    // Split leaves octants unset when it decides against splitting, and the node then becomes a
    // leaf.
    return node.octants ? *node.octants : MakeLeaf(node.brushes);
}

void ZoCollisionTree::Split(Node& pNode)
{
    HOOK_VOID(this, pNode);
    const ::AABB& box = pNode.box;
    const std::vector<std::uint32_t>& brushes = pNode.brushes;
    // With a least size of 16, a node 64 wide is split into 32 and then 16, which is below 16.1
    // and stays whole. The 1 makes a leaf of a node without brushes even if the minimum is 0.
    if (static_cast<int>(brushes.size()) < std::max(mMinBrushInNode, 1) || 2 * box.Extents().x < mMinNodeSize + 0.1f ||
        pNode.depth == MAX_DEPTH || mBoxes.size() > 8 * mBrushes.size()) // long ones could fill the memory
        return;

    // Extents are half sizes, so half is the half size of one octant.
    const vec3 centre = box.Center(), half = box.Extents() * 0.5f;
    std::array<std::vector<std::uint32_t>, 8> inside;
    std::size_t listed = 0;
    for (std::uint32_t brush : brushes)
    {
        const ::AABB& bound = mBrushes[brush]->BoundAABB;
        // Both tests include the centre plane, so a brush that touches or crosses it is listed on
        // both sides, and one across all three planes in all eight octants.
        const auto lower = glm::lessThanEqual(bound.Mins(), centre),
                   upper = glm::greaterThanEqual(bound.Maxs(), centre);
        // Bit 1 stands for upper x, bit 2 for upper y and bit 4 for upper z: octant 5 is upper x,
        // lower y, upper z.
        for (unsigned octant = 0; octant < 8; ++octant)
            if ((octant & 1 ? upper.x : lower.x) && (octant & 2 ? upper.y : lower.y) &&
                (octant & 4 ? upper.z : lower.z))
                inside[octant].push_back(brush), ++listed;
    }
    // For 20 brushes, 59 listings still split the node and 60 do not.
    if (listed >= 3 * brushes.size()) // most lie in several octants: a split costs more than it saves
        return;

    // The row is kept by index, not by reference, because ContentOf below adds more rows and may
    // move the array.
    const auto octants = static_cast<std::uint32_t>(mBoxes.size());
    mBoxes.emplace_back();
    for (unsigned octant = 0; octant < 8; ++octant)
    {
        if (inside[octant].empty())
            continue;
        const vec3 middle = centre + half * vec3(octant & 1 ? 1 : -1, octant & 2 ? 1 : -1, octant & 4 ? 1 : -1);
        const ::AABB part(middle - half, middle + half);
        // Starts inside out, so that the first brush sets both corners.
        vec3 mins = part.Maxs(), maxs = part.Mins(); // around what the brushes have in it
        for (std::uint32_t brush : inside[octant])
            ::AABB::ExpandAABB(mins, maxs, mBrushes[brush]->BoundAABB);
        const std::uint32_t content = ContentOf({part, std::move(inside[octant]), pNode.depth + 1});
        // The box is cut to the octant, since what sticks out is covered by the other octants that
        // list the brush.
        mBoxes[octants].Set(octant, glm::max(mins, part.Mins()), glm::min(maxs, part.Maxs()), content);
    }
    pNode.octants = octants;
}

std::uint32_t ZoCollisionTree::MakeLeaf(const std::vector<std::uint32_t>& brushes)
{
    // The rows of a leaf lie side by side, so a start and a count describe them: 20 brushes take 3
    // rows, the last with 4 slots unused.
    Leaf leaf{static_cast<std::uint32_t>(mBoxes.size()), 0};
    for (std::size_t i = 0; i < brushes.size(); ++i)
    {
        if (i % 8 == 0)
        {
            mBoxes.emplace_back();
            ++leaf.count;
        }
        const ::AABB& bound = mBrushes[brushes[i]]->BoundAABB;
        mBoxes.back().Set(i % 8, bound.Mins(), bound.Maxs(), Enter(brushes[i]));
    }
    mLeaves.push_back(leaf);
    return static_cast<std::uint32_t>(mLeaves.size() - 1) | LEAF;
}

/// Copies a brush when the first leaf names it.
std::uint32_t ZoCollisionTree::Enter(std::uint32_t brush)
{
    if (mPlaces[brush] == NONE)
    {
        const std::vector<CDSide>& sides = mBrushes[brush]->LstSides;
        // Both this place and the first side are read before the arrays grow, so they name what is
        // added next.
        mPlaces[brush] = static_cast<std::uint32_t>(mEntries.size());
        mEntries.push_back({mBrushes[brush]->Flags, static_cast<std::uint32_t>(mSides.size()),
                            static_cast<std::uint32_t>(sides.size())});
        // Runs in step with mEntries and leads from an entry back to its brush.
        mOrder.push_back(brush);
        mSides.insert(mSides.end(), sides.begin(), sides.end());
    }
    return mPlaces[brush];
}

// The span points into mSides and ends with the next Build or Release.
std::span<const CDSide> ZoCollisionTree::SidesOf(const Entry& entry) const
{
    return {mSides.data() + entry.firstSide, entry.sideCount};
}

bool ZoCollisionTree::BrushTrace(BrushTraceInfo& info) const
{
    HOOK(this, info);
    if (mLeaves.empty() || !engine::IsFinite(info.Start) || !engine::IsFinite(info.Delta) ||
        !engine::IsFinite(info.Extents))
        return false;

    struct Waiting
    {
        std::uint32_t content;
        float enter;
    };
    // Each split node taken off makes room for at most eight more, a gain of seven per level.
    // Starting from one, that is at most 7 * MAX_DEPTH + 1.
    std::array<Waiting, 7 * MAX_DEPTH + 8> waiting;
    std::size_t count = 0;
    waiting[count++] = {mRoot, 0};

    const BoxSweep sweep(info.Start, info.Delta, info.Extents);
    const unsigned backwards = sweep.Backwards();
    Best best;
    while (count > 0)
    {
        const Waiting next = waiting[--count];
        // A nearer hit may have turned up since this was put down. Equal distances are still
        // searched, because TestLeaf settles ties.
        if (next.enter > best.hit.Fraction)
            continue;
        if (next.content & LEAF)
        {
            TestLeaf(mLeaves[next.content & ~LEAF], sweep, info, best);
            continue;
        }
        const EightBoxes& octants = mBoxes[next.content];
        const std::array<float, 8> enter = sweep.Enter(octants);
        // Flipping the bits of the axes along which the sweep runs backwards puts the near side
        // first: if that is x alone, i = 0 means octant 1.
        for (unsigned i = 8; i-- > 0;) // the nearest is put down last and taken first
            if (const unsigned octant = i ^ backwards;
                enter[octant] <= best.hit.Fraction && octants.content[octant] != EightBoxes::UNUSED)
                waiting[count++] = {octants.content[octant], enter[octant]};
    }

    // Copied even without a hit, so that the caller learns of a start inside a brush.
    static_cast<BrushHit&>(info) = best.hit;
    if (best.entry == NONE)
        return false;
    info.HitObject = mBrushes[mOrder[best.entry]];
    info.HitFlags = mEntries[best.entry].flags;
    return true;
}

void ZoCollisionTree::TestLeaf(const Leaf& leaf, const BoxSweep& sweep, BrushTraceInfo& info, Best& best) const
{
    for (const EightBoxes& boxes : std::span(mBoxes).subspan(leaf.first, leaf.count))
    {
        const std::array<float, 8> enter = sweep.Enter(boxes);
        for (int i = 0; i < 8; ++i)
        {
            // UNUSED is tested before the flags because such a slot holds no index into mEntries.
            // A brush with any flag of ChkFlags is skipped.
            if (enter[i] > best.hit.Fraction || boxes.content[i] == EightBoxes::UNUSED ||
                mEntries[boxes.content[i]].flags & info.ChkFlags)
                continue;
            const std::uint32_t entry = boxes.content[i];
            const std::span<const CDSide> sides = SidesOf(mEntries[entry]);
            // The same info serves every brush, so its hit part is cleared before each test.
            static_cast<BrushHit&>(info) = {};
            if (info.IsPoint ? CDBrush::RayTraceBrush(info, sides) : CDBrush::ClipBrush(info, sides))
            {
                // On a tie the lower entry wins, so the result does not depend on the order in
                // which leaves are visited.
                if (info.Fraction < best.hit.Fraction || (info.Fraction == best.hit.Fraction && entry < best.entry))
                    best.hit = info, best.entry = entry;
            }
            else if (info.StartSolid && best.entry == NONE) // a point that starts inside does not hit, but says so
                best.hit.StartSolid = true, best.hit.AllSolid |= info.AllSolid;
        }
    }
}

bool ZoCollisionTree::PointInBrush(const vec3& p, float offset) const
{
    HOOK(this, p, offset);
    return !mLeaves.empty() && PointInBrush(mRoot, p, offset);
}

bool ZoCollisionTree::PointInBrush(std::uint32_t content, const vec3& p, float offset) const
{
    if (!(content & LEAF))
    {
        const EightBoxes& octants = mBoxes[content];
        // Boxes of several octants can be near the point, so the search goes on until one of them
        // gives a brush.
        for (int i = 0; i < 8; ++i)
            if (octants.IsNear(i, p, offset) && PointInBrush(octants.content[i], p, offset))
                return true;
        return false;
    }
    const Leaf& leaf = mLeaves[content & ~LEAF];
    // Brushes flagged CHFLAG_SKIP_MOVETRACE do not count here, whereas BrushTrace goes by the
    // flags of its caller. The box test comes first and spares most of the work on the sides.
    for (const EightBoxes& boxes : std::span(mBoxes).subspan(leaf.first, leaf.count))
        for (int i = 0; i < 8; ++i)
            if (boxes.IsNear(i, p, offset))
                if (const Entry& entry = mEntries[boxes.content[i]];
                    !(entry.flags & ConvexData::CHFLAG_SKIP_MOVETRACE) &&
                    CDBrush::PointInBrush(p, offset, SidesOf(entry)))
                    return true;
    return false;
}
