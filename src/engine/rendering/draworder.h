#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace engine
{

struct DrawCall;

/// The order in which a camera draws its pieces: by queue, then by the renderer's sorting order. Opaque pieces then go
/// by material, those that show where others hide them first. Transparent ones go from far to near, and at the same
/// distance by their nodes' places in the tree.
class DrawOrder
{
public:
    struct Item
    {
        std::uint64_t key;
        std::uint32_t piece; // its number, in the order of adding
        bool isOpaque;
    };

    void Clear() { mItems.clear(); }
    void Add(const DrawCall& piece, float distance);
    /// Sorts the pieces, which have to be the ones that were added.
    void Sort(std::span<const DrawCall> pieces);

    std::span<const Item> Opaque() const { return std::span(mItems).first(mOpaqueCount); }
    std::span<const Item> Transparent() const { return std::span(mItems).subspan(mOpaqueCount); }

private:
    void SortByKey();
    void SortByByte(int shift);

    std::vector<Item> mItems, mSorted;
    std::size_t mOpaqueCount = 0;
};

} // namespace engine
