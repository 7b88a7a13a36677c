#pragma once

#include "engine/core/counted.h"
#include "world/collision/cdbrush.h"
#include "world/collision/eightboxes.h"
#include "world/geometry/aabb.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

/// An octree that finds the brushes which a sweep can reach. It copies what it needs of them side by side: a search
/// touches little memory, and later changes to a brush do not reach it.
class ZoCollisionTree
{
public:
    using Brushes = std::vector<engine::Ref<CDBrush>>;

    ZoCollisionTree() = default;
    explicit ZoCollisionTree(const Brushes& brushs) { Build(brushs); }

    /// Builds the tree. A node with fewer brushes than the minimum, or narrower than the least size in metres, is not
    /// split.
    void Build(const Brushes& brushs, int minbrushinnode = 16, float minnodesize = 16);
    void AddCDBrush(const Brushes& brushs);
    void RemoveCDBrush(const Brushes& brushs);
    /// Empties the tree and keeps its memory for the next map; Destroy gives the memory back too.
    void Release();
    void Destroy();

    /// A node; only there while the tree is built.
    struct Node
    {
        ::AABB box;
        std::vector<std::uint32_t> brushes;
        int depth = 0;
        std::optional<std::uint32_t> octants = {}; // where its eight octants are, once it is split
    };
    /// Splits a node into eight if that makes searches faster.
    void Split(Node& pNode);

    const ::AABB& AABB() const { return mBound; }

    /// Finds the nearest hit. Of several equally near ones the first brush counts.
    bool BrushTrace(BrushTraceInfo& info) const;
    bool PointInBrush(const engine::vec3& p, float offset) const;

private:
    struct Entry
    {
        std::uint32_t flags, firstSide, sideCount;
    };
    struct Leaf
    {
        std::uint32_t first, count; // the boxes in mBoxes that hold its brushes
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

    /// Either the eight octants of a node or up to eight brushes of a leaf. In an octant's number bit 0 stands for the
    /// upper half in x, bit 1 in y and bit 2 in z. Its content is the index of its own eight octants here, or, with the
    /// bit LEAF set, an index into mLeaves.
    std::vector<EightBoxes> mBoxes;
    std::vector<Leaf> mLeaves;
    std::uint32_t mRoot = 0;
    // The brushes in the order in which the leaves name them: neighbours lie side by side.
    std::vector<Entry> mEntries;
    std::vector<CDSide> mSides;
    std::vector<std::uint32_t> mOrder, mPlaces; // from entry to brush, and from brush to entry
};
