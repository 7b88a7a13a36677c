#pragma once

#include "engine/core/counted.h"
#include "world/aabb.h"
#include "world/cdbrush.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

/// Finds the brushes that a sweep can reach. It copies what it needs of them side by side, so that queries touch little
/// memory and never a brush that has changed or gone.
class ZoCollisionTree
{
public:
    using Brushes = std::vector<engine::Ref<CDBrush>>;

    ZoCollisionTree() = default;
    explicit ZoCollisionTree(const Brushes& brushs) { Build(brushs); }

    /// A node with fewer brushes, or that narrow, is not split.
    void Build(const Brushes& brushs, int minbrushinnode = 16, float minnodesize = 16);
    void AddCDBrush(const Brushes& brushs);
    void RemoveCDBrush(const Brushes& brushs);
    void Release();

    const ::AABB& AABB() const { return mBound; }

    /// The nearest hit of all brushes; of equal ones the first.
    bool BrushTrace(BrushTraceInfo& info) const;
    bool PointInBrush(const engine::vec3& p, float offset) const;

private:
    /// Sides and flags of a brush, and its box.
    struct Entry
    {
        engine::vec3 mins, maxs;
        std::uint32_t flags, firstSide, sideCount;
    };
    /// Eight octants: bit 0 of the number is the upper half in x, bit 1 in y, bit 2 in z. The boxes lie axis by axis,
    /// so that one instruction tests several; they are as small as their brushes allow, and inverted without any.
    struct Node
    {
        std::array<std::array<float, 8>, 3> mins, maxs;
        std::array<std::uint32_t, 8> content; // a node, or a leaf with LEAF set
    };
    struct Leaf
    {
        std::uint32_t first, count; // in mInLeaves
    };
    struct Sweep;
    struct Best;

    static constexpr std::uint32_t NONE = ~0u;
    static constexpr std::uint32_t LEAF = 0x80000000;
    static constexpr int MAX_DEPTH = 12;

    std::uint32_t Split(const ::AABB& box, const std::vector<std::uint32_t>& brushes, int depth);
    void OrderByLeaf();
    std::span<const CDSide> SidesOf(const Entry& entry) const
    {
        return {mSides.data() + entry.firstSide, entry.sideCount};
    }
    void TestLeaf(const Leaf& leaf, const Sweep& sweep, BrushTraceInfo& info, Best& best) const;
    bool PointInBrush(std::uint32_t content, const engine::vec3& p, float offset) const;

    int mMinBrushInNode = 16;
    float mMinNodeSize = 16;
    ::AABB mBound;
    std::uint32_t mRoot = LEAF;
    std::vector<Node> mNodes;
    std::vector<Leaf> mLeaves;
    std::vector<std::uint32_t> mInLeaves;
    std::vector<Entry> mEntries;
    std::vector<CDSide> mSides;
    Brushes mBrushes; // one an entry
};
