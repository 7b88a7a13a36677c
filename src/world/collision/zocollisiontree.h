#pragma once

#include "engine/core/counted.h"
#include "world/collision/cdbrush.h"
#include "world/collision/eightboxes.h"
#include "world/geometry/aabb.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

/// An octree that finds the brushes which a sweep can reach. It copies what it needs of them side by side: queries
/// touch little memory, and never a brush that has changed or gone.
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
    /// Keeps its memory for the next map.
    void Release();
    void Destroy();

    /// A node while the tree is built.
    struct Node
    {
        ::AABB box;
        std::vector<std::uint32_t> brushes;
        int depth = 0;
        std::optional<std::uint32_t> octants = {}; // where they are, once it is split
    };
    /// Where that pays.
    void Split(Node& pNode);

    const ::AABB& AABB() const { return mBound; }

    /// The nearest hit of all brushes; of equal ones the first.
    bool BrushTrace(BrushTraceInfo& info) const;
    bool PointInBrush(const engine::vec3& p, float offset) const;

private:
    struct Entry
    {
        std::uint32_t flags, firstSide, sideCount;
    };
    struct Leaf
    {
        std::uint32_t first, count; // of the boxes that hold its brushes
    };
    struct Best;

    static constexpr std::uint32_t NONE = ~0u;
    static constexpr std::uint32_t LEAF = 0x80000000;
    static constexpr int MAX_DEPTH = 12;

    std::uint32_t ContentOf(Node node);
    std::uint32_t MakeLeaf(const std::vector<std::uint32_t>& brushes);
    std::uint32_t Enter(std::uint32_t brush);
    std::span<const CDSide> SidesOf(const Entry& entry) const;
    void TestLeaf(const Leaf& leaf, const BoxSweep& sweep, BrushTraceInfo& info, Best& best) const;
    bool PointInBrush(std::uint32_t content, const engine::vec3& p, float offset) const;

    int mMinBrushInNode = 16;
    float mMinNodeSize = 16;
    ::AABB mBound;
    Brushes mBrushes;

    /// Octants, where bit 0 of the number is the upper half in x, bit 1 in y and bit 2 in z, and the brushes of leaves.
    /// The content of an octant is the place of its own octants, or a leaf with LEAF set.
    std::vector<EightBoxes> mBoxes;
    std::vector<Leaf> mLeaves;
    std::uint32_t mRoot = 0;
    // The brushes in the order in which the leaves name them: neighbours lie side by side.
    std::vector<Entry> mEntries;
    std::vector<CDSide> mSides;
    std::vector<std::uint32_t> mOrder, mPlaces; // entry to brush, brush to entry
};
