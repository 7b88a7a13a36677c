#include "engine/rendering/draworder.h"

#include "engine/core/scene.h"
#include "engine/rendering/commandlist.h"
#include "engine/rendering/renderers/renderer.h"

#include <algorithm>
#include <array>
#include <bit>
#include <numeric>

namespace engine
{

namespace
{

/// Turns a float into a whole number that sorts in the same way.
std::uint32_t Sortable(float value)
{
    const auto bits = std::bit_cast<std::uint32_t>(value);
    return bits & 0x80000000 ? ~bits : bits | 0x80000000;
}

int DepthInTree(const Node* node)
{
    int depth = 0;
    for (; node->Parent(); node = node->Parent())
        ++depth;
    return depth;
}

bool StandsBefore(const Node* a, const Node* b)
{
    int depthA = DepthInTree(a), depthB = DepthInTree(b);
    const bool isALess = depthA < depthB;
    for (; depthA > depthB; --depthA)
        a = a->Parent();
    for (; depthB > depthA; --depthB)
        b = b->Parent();
    if (a == b)
        return isALess;
    while (a->Parent() != b->Parent())
    {
        a = a->Parent();
        b = b->Parent();
    }
    if (a->GetScene() != b->GetScene())
        return b->GetScene() == &Scenes::Kept();
    return a->SiblingIndex() < b->SiblingIndex();
}

} // namespace

void DrawOrder::Add(const DrawCall& piece, float distance)
{
    const bool isOpaque = piece.queue <= Shader::LAST_OPAQUE_QUEUE;
    const auto queue = static_cast<std::uint64_t>(std::clamp(piece.queue, 0, 0xffff));
    // What shows through a wall comes before the others of its queue. Who stands before him covers him again.
    const int place = piece.renderer->sortingOrder - (isOpaque && piece.material->ShowsBehind());
    const auto order = static_cast<std::uint64_t>(std::clamp(place, -0x8000, 0x7fff) + 0x8000);
    // Skins last, or a character's weapon would come between its skin and the next one's, which need another program.
    const std::uint32_t last = isOpaque ? static_cast<std::uint32_t>(piece.material->InstanceId()) |
                                              (piece.bones.empty() ? 0 : 0x80000000)
                                        : ~Sortable(distance);
    mItems.push_back({queue << 48 | order << 32 | last, static_cast<std::uint32_t>(mItems.size()), isOpaque});
}

void DrawOrder::Sort(std::span<const DrawCall> pieces)
{
    SortByKey();
    const auto transparent = std::ranges::partition_point(mItems, &Item::isOpaque);
    mOpaqueCount = static_cast<std::size_t>(transparent - mItems.begin());

    const auto byTree = [pieces](const Item& a, const Item& b)
    {
        const Node *nodeA = pieces[a.piece].renderer->GetNode(), *nodeB = pieces[b.piece].renderer->GetNode();
        return nodeA == nodeB ? a.piece < b.piece : StandsBefore(nodeA, nodeB);
    };
    for (auto tie = transparent; tie != mItems.end();)
    {
        const auto end = std::find_if(tie, mItems.end(), [&](const Item& item) { return item.key != tie->key; });
        if (end - tie > 1)
            std::sort(tie, end, byTree);
        tie = end;
    }
}

/// Sorts byte by byte from the lowest, which is several times faster than comparing. Equal keys keep their order.
void DrawOrder::SortByKey()
{
    std::uint64_t differing = 0;
    for (const Item& item : mItems)
        differing |= item.key ^ mItems.front().key;
    for (int shift = 0; shift < 64; shift += 8)
        if (differing >> shift & 0xff)
            SortByByte(shift);
}

void DrawOrder::SortByByte(int shift)
{
    std::array<std::uint32_t, 256> places{};
    for (const Item& item : mItems)
        ++places[item.key >> shift & 0xff];
    std::exclusive_scan(places.begin(), places.end(), places.begin(), 0u);
    mSorted.resize(mItems.size());
    for (const Item& item : mItems)
        mSorted[places[item.key >> shift & 0xff]++] = item;
    std::swap(mItems, mSorted);
}

} // namespace engine
