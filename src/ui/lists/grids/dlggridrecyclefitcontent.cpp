/*
 * Measures the cells of a recycling grid, so that each can have its own size. In a vertical view
 * the children form a ring: mFirstItem is the item of the topmost child, mFirstChild that child's
 * index, and the others follow downwards in order. Wrapping moves a child from one end of the ring
 * to the other and binds it anew; a layout stacks all children and can shift them back under the
 * view. Both count up mArrangements, by which a running wrap notices that the cells were
 * rearranged meanwhile.
 */
#include "ui/lists/grids/dlggridrecyclefitcontent.h"

#include "script/hook.h"
#include "ui/anim/changers/atrest.h"

namespace
{

const auto recycleFitGridType =
    engine::Register<DlgGridRecycleFitContent>("DlgGridRecycleFitContent").Base<DlgGridRecycle>();

void MoveCellAlong(engine::Transform& cell, int axis, float offset)
{
    engine::vec3 place = cell.LocalPosition();
    place[axis] += offset;
    cell.LocalPosition(place);
}

} // namespace

engine::vec2 DlgGridRecycleFitContent::GetCellSize(const Transform* t) const
{
    HOOK_OVER(DlgGridRecycle::GetCellSize(t), this, t);
    return 2.0f * GetVariableSize(t, false);
}

float DlgGridRecycleFitContent::GetCellHeight(const Transform* t) const
{
    HOOK_OVER(DlgGridRecycle::GetCellHeight(t), this, t);
    return GetCellSize(t).y;
}

float DlgGridRecycleFitContent::GetCellWidth(const Transform* t) const
{
    HOOK_OVER(DlgGridRecycle::GetCellWidth(t), this, t);
    return GetCellSize(t).x;
}

// The ring

bool DlgGridRecycleFitContent::IsRing() const
{
    return HasView() && !mHorizontal && !mChildren.empty() &&
           std::ranges::all_of(mChildren, [](const engine::Ref<Transform>& child) { return !!child; });
}

DlgGridEndless::Span DlgGridRecycleFitContent::SpanOf(int n) const
{
    const Transform* const child = mChildren[ChildAt(n)];
    const engine::Box box = MeasureWidgets(child, false);
    const float place = child->LocalPosition().y;
    return {place + box.Minimum().y, place + box.Maximum().y};
}

// In a vertical grid the child's rank in the ring decides and pos is ignored; a transform that is
// not among the children is left to the base.
int DlgGridRecycleFitContent::GetRealIndex(const vec3& pos, const Transform* item) const
{
    HOOK_OVER(DlgGridRecycle::GetRealIndex(pos, item), this, pos, item);
    if (!mHorizontal)
        for (int n = 0; n < Count(); ++n)
            if (mChildren[ChildAt(n)].Get() == item)
                return mFirstItem + n;
    return DlgGridRecycle::GetRealIndex(pos, item);
}

int DlgGridRecycleFitContent::FirstItemInView() const
{
    if (!IsRing())
        return DlgGridRecycle::FirstItemInView();
    // Stops at the last child, so the result is a bound item even when the whole ring lies above
    // the view.
    int n = 0;
    while (n + 1 < Count() && SpanOf(n).low >= ViewSpan().high)
        ++n;
    return mFirstItem + n;
}

float DlgGridRecycleFitContent::LeadOfView() const
{
    return IsRing() ? SpanOf(FirstItemInView() - mFirstItem).high - ViewSpan().high : 0;
}

bool DlgGridRecycleFitContent::IsViewPastEnd(float way) const
{
    if (!IsRing())
        return DlgGridRecycle::IsViewPastEnd(way);
    return (mFirstItem <= minIndex && SpanOf(0).high + way < ViewSpan().high) ||
           (mFirstItem + Count() > maxIndex && SpanOf(Count() - 1).low + way > ViewSpan().low);
}

// Laying out

void DlgGridRecycleFitContent::ResetChildPositions(int firstChildIndex, bool refresh)
{
    HOOK_OVER_VOID(DlgGridRecycle::ResetChildPositions(firstChildIndex, refresh), this, firstChildIndex, refresh);
    if (firstChildIndex < 0 || mChildren.empty())
        return;
    // Has to be read before the indices change, since it goes by the old order and places. Restack
    // uses it.
    mLead = LeadOfView();
    const int before = firstChildIndex > 0 ? Overflow(firstChildIndex) : 0;
    mFirstItem = firstChildIndex - before;
    // With 4 children and a last item 9, an index of 8 leaves two too many: mFirstItem is 6 and
    // mFirstChild 2. Children 2 and 3 show 6 and 7, children 0 and 1 show 8 and 9.
    mFirstChild = (Count() - before) % Count();
    Stack();
}

void DlgGridRecycleFitContent::Stack()
{
    const engine::Ref<DlgGridRecycleFitContent> keep = this;
    ++mArrangements;
    Children inOrder;
    for (int n = 0; n < Count(); ++n)
        inOrder.push_back(mChildren[ChildAt(n)]);
    RepositionVariableSize(inOrder, vec2(0), false);
    if (mHorizontal && mFirstItem != 0) // there a place does stand for an item
        Shift(mFirstItem * GetCellWidth(inOrder.front()));
}

/// In full, since nothing lays them out again when they have grown.
engine::vec3 DlgGridRecycleFitContent::ScaleOf(const Transform& cell) const
{
    return AtRest::Scale(*cell.GetNode());
}

void DlgGridRecycleFitContent::Shift(float offset)
{
    for (const engine::Ref<Transform>& child : mChildren)
        if (child)
            MoveCellAlong(*child, Axis(), offset);
}

void DlgGridRecycleFitContent::Restack(int item)
{
    if (!IsRing())
        return;
    Stack();
    // Stack takes no account of the view, so the item's top is brought back to mLead above the
    // view's top. An item that is no longer bound is replaced by the nearest one that is.
    if (IsRing())
        Shift(ViewSpan().high + mLead - SpanOf(std::clamp(item - mFirstItem, 0, Count() - 1)).high);
}

void DlgGridRecycleFitContent::CloseGaps()
{
    CacheAllChildren();
    if (!IsRing())
        return DlgGridRecycle::CloseGaps();
    // The lead and the first item in view must both be read before Restack moves the cells.
    mLead = LeadOfView();
    Restack(FirstItemInView());
    WrapContent();
}

// Wrapping

void DlgGridRecycleFitContent::WrapContent()
{
    HOOK_OVER_VOID(DlgGridRecycle::WrapContent(), this);
    const engine::Ref<DlgGridRecycleFitContent> keep = this;
    const std::optional<bool> allWithin =
        mHorizontal ? WrapByBlocks({.isOpenEnded = true, .staysAtLowLimit = true, .knowsNames = false}) : WrapRing();
    if (allWithin)
        FinishWrap(!*allWithin || (canShowAllCell && !mHorizontal));
}

std::optional<bool> DlgGridRecycleFitContent::WrapRing()
{
    if (!IsRing())
        return std::nullopt;
    const unsigned arrangement = ++mArrangements;
    const Span view = ViewSpan();
    bool allWithin = true;
    for (int direction = 0; allWithin;)
    {
        // A cell that is out of view stays while the other side has more to spare, or it would come straight back.
        const Span first = SpanOf(0), last = SpanOf(Count() - 1);
        // Take a view from -300 to 0 and a first cell that ends at 50. If the last cell reaches to
        // -320, 50 is more than the 20 to spare and the first cell goes below; if it reaches to
        // -360, the cell stays.
        const bool toEnd = first.low - view.high > std::max(view.low - last.low, 0.0f);
        const bool toStart = view.low - last.high > std::max(first.high - view.high, 0.0f);
        const int way = toEnd ? 1 : toStart ? -1 : 0;
        const bool isFlat = first.high <= last.low; // without a height, no cell would ever get into view
        if (way == 0 || way == -direction || isFlat)
            break;
        direction = way;
        allWithin = NeedUpdateItem(toEnd ? mFirstItem + Count() : mFirstItem - 1);
        if (allWithin)
            WrapOutermost(toEnd);
        // Binding the cell may have led to another layout or wrap. That one has the say then, and
        // the caller skips FinishWrap.
        if (arrangement != mArrangements || !IsRing())
            return std::nullopt;
    }
    for (int i = 0; cullContent && i < Count(); ++i)
        if (const engine::Ref<Transform> child = mChildren[i])
            Cull(*child, child->LocalPosition().y, GetCellHeight(child), view);
    return HasView() ? std::optional(allWithin) : std::nullopt;
}

void DlgGridRecycleFitContent::WrapOutermost(bool toEnd)
{
    const unsigned arrangement = mArrangements;
    const int index = ChildAt(toEnd ? 0 : Count() - 1);
    const engine::Ref<Transform> child = mChildren[index];
    const float edge = toEnd ? SpanOf(Count() - 1).low : SpanOf(0).high;
    // From mFirstItem 6 and mFirstChild 2 with 4 children, a step to the end leads to 7 and 3, and
    // child 2 is now the last, with item 10. The edge above had to be read by the old indices;
    // UpdateItem below needs the new ones for GetRealIndex to give the new item.
    mFirstItem += toEnd ? 1 : -1;
    mFirstChild = toEnd ? ChildAt(1) : index;
    const auto join = [&]
    {
        FollowTexts(child->GetNode());
        const engine::Box box = MeasureWidgets(child, false);
        const float near = toEnd ? box.Maximum().y : box.Minimum().y;
        // With an edge at -320 and a box that reaches 40 above the cell's place, the cell goes to
        // -360.
        MoveCellAlong(*child, 1, edge - near - child->LocalPosition().y);
    };
    join();
    UpdateItem(child, index, true);
    if (child && arrangement == mArrangements)
        join(); // it may have another height now
}
