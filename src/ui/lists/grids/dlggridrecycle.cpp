/*
 * Lays out recycled cells from any item on, and answers which items the view shows. Children for
 * which no items are left are placed before the first line, ready for scrolling back. The
 * questions about the view rest on turning its edges into item numbers, as if a cell stood there.
 */
#include "ui/lists/grids/dlggridrecycle.h"

#include "script/hook.h"

namespace
{

const auto recycleGridType = engine::Register<DlgGridRecycle>("DlgGridRecycle").Base<DlgGridEndless>();

constexpr float SLIVER = 0.5f; // a cell that shows less is not in view

} // namespace

int DlgGridRecycle::Overflow(int firstChildIndex) const
{
    const std::int64_t count = std::ssize(mChildren);
    // From item 20, 8 children reach item 27; if maxIndex is 24, 3 are left over.
    return static_cast<int>(std::clamp<std::int64_t>(firstChildIndex + count - 1 - maxIndex, 0, count));
}

void DlgGridRecycle::ResetChildPositions(int firstChildIndex, bool refresh)
{
    HOOK_OVER_VOID(DlgGridEndless::ResetChildPositions(firstChildIndex, refresh), this, firstChildIndex, refresh);
    const engine::Ref<DlgGridRecycle> keep = this;
    const unsigned arrangement = ++mArrangements;
    mReposition = false;
    // Before the first item there is no room: spare children then follow the last one.
    const int overflow = firstChildIndex != 0 ? Overflow(firstChildIndex) : 0,
              inRange = static_cast<int>(mChildren.size()) - overflow;
    Slot next{LineOf(firstChildIndex), 0}, nextBefore, largest;
    // The spare children end right before the first line. With 3 per line, 4 of them start two
    // lines earlier at position 2, and fill the next line.
    if (maxPerLine > 0 && overflow > 0)
        nextBefore = {next.line - ((overflow - 1) / maxPerLine + 1), (maxPerLine - overflow % maxPerLine) % maxPerLine};

    ResetBorder();
    for (int i = 0; i < std::ssize(mChildren) && arrangement == mArrangements; ++i)
    {
        Slot& counter = i < inRange ? next : nextBefore;
        // A slot is used up even if its child is gone, so the others keep their places.
        const Slot slot = std::exchange(counter, After(counter));
        // Spare children don't count towards the shift to the pivot.
        if (i < inRange)
            largest = {std::max(largest.line, slot.line), std::max(largest.position, slot.position)};
        const engine::Ref<Transform> child = mChildren[i];
        if (!child)
            continue;
        // The place comes before the update, which derives the item from it.
        Place(*child, SlotPosition(slot, GetCellSize(child), directToLeft && IsHorizontal()));
        if (refresh)
            UpdateItem(child, i, false);
    }
    if (arrangement == mArrangements && GetNode())
        ShiftToPivot(largest);
}

bool DlgGridRecycle::NeedUpdateItem(int realIndex) const
{
    HOOK_OVER(DlgGridEndless::NeedUpdateItem(realIndex), this, realIndex);
    // Equal bounds mean a single item here, not an endless list.
    return realIndex >= minIndex && realIndex <= maxIndex;
}

int DlgGridRecycle::ItemAtEdge(bool atEnd, float way) const
{
    if (!HasView() || mChildren.empty())
        return minIndex;
    const Span view = ViewSpan();
    vec3 place(0);
    // Items run towards higher x but lower y, so the end is the high edge only in a horizontal
    // grid. Half a unit inwards, a cell that merely touches the edge is not counted.
    place[Axis()] = (atEnd == mHorizontal ? view.high - SLIVER : view.low + SLIVER) - way;
    return GetRealIndex(place, mChildren.front());
}

int DlgGridRecycle::FirstItemInView() const
{
    return ItemAtEdge(false);
}

bool DlgGridRecycle::IsViewPastEnd(float way) const
{
    return ItemAtEdge(false, way) < minIndex || ItemAtEdge(true, way) > maxIndex;
}

void DlgGridRecycle::CloseGaps()
{
    CacheAllChildren();
    const std::int64_t first = std::max(ItemAtEdge(false), minIndex);
    // The edge gives the first item of its line, and the rest of the line is in view as well: with
    // 3 per line, 9 stands for 9 to 11.
    const std::int64_t last = std::min<std::int64_t>(std::int64_t{ItemAtEdge(true)} + maxPerLine - 1, maxIndex);
    const auto isInView = [&](const engine::Ref<Transform>& child)
    {
        const int item = GetRealIndex(child->LocalPosition(), child);
        return item >= first && item <= last;
    };
    // Items 3 to 11 need nine cells, so eight or fewer leave a gap. When last is before first,
    // nothing wraps.
    if (std::ranges::count_if(mChildren, isInView) <= last - first)
        WrapContent();
}
