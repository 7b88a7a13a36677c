/*
 * Fits the recycling list to cells of unequal height. Excess compares a cell's measured box with
 * the least height, and the scroll target, the corners and the number of lines that fit are
 * corrected by it. Heights may come late, so a scroll first lets StackCells close the gaps, which
 * also marks the list for another pass at the end of the frame. Progress is read from the measured
 * bounds, while SetToPos first picks an item by its share of the count.
 */
#include "ui/lists/scroll/dlgrecyclefitcontentscrollview.h"

#include "engine/core/fields.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "script/hook.h"

namespace
{
const auto recycleFitViewType =
    engine::Register<DlgRecycleFitContentScrollView>("DlgRecycleFitContentScrollView").Base<DlgRecycleScrollView>();
} // namespace

/// For a scroll that measures before the end of the frame. Cells that are just being shown may get their heights later.
void DlgRecycleFitContentScrollView::StackCells()
{
    if (mMayHaveGaps)
        Settle();
    mMayHaveGaps = true;
}

void DlgRecycleFitContentScrollView::ScrollToCell(int index, bool withAnim)
{
    HOOK_OVER_VOID(DlgRecycleScrollView::ScrollToCell(index, withAnim), this, index, withAnim);
    const engine::Ref<DlgRecycleFitContentScrollView> keep = this;
    // Gaps are closed before the cells for the last page are fetched, and both before the base
    // aims. With 50 items and 6 that fit, places 44 to 49 bring in the item at place 49.
    StackCells();
    // Whether it is in the last page shows only when the last items have their cells.
    if (HasItem(index) && PlaceOf(index) >= std::int64_t{mCellCount} - mCellMaxPerRow)
        HandleIndex(ItemAt(mCellCount - 1), true, true);
    DlgRecycleScrollView::ScrollToCell(index, withAnim);
    if (!withAnim && HasArea())
        StackCells(); // a script may place something beside the cell
}

void DlgRecycleFitContentScrollView::CenterOnCell(engine::Transform* target, const engine::vec3& worldPos,
                                                  bool withAnim)
{
    HOOK_OVER_VOID(DlgRecycleScrollView::CenterOnCell(target, worldPos, withAnim), this, target, worldPos, withAnim);
    // A goal below the middle between the view's two edges means the end, where the cell's lower
    // edge counts; otherwise it is the upper one.
    const bool atEnd = worldPos.y < (EdgePlace(false).y + EdgePlace(true).y) / 2;
    const engine::vec3 excess(0, Excess(target)[atEnd ? 0 : 1] * WorldUnits().y, 0);
    DlgRecycleScrollView::CenterOnCell(target, worldPos - excess, withAnim);
}

float DlgRecycleFitContentScrollView::GetProgress() const
{
    HOOK_OVER(DlgRecycleScrollView::GetProgress(), this);
    if (IsHorizontal() || !_scrollView || !mScrollViewPanel || mCellList.empty())
        return DlgRecycleScrollView::GetProgress();
    const engine::Box list = _scrollView->bounds();
    const engine::vec4 view = mScrollViewPanel->ContentArea();
    // For a list from 0 down to -1000 and a view from -200 to -600, 200 lie before and 400 behind,
    // so the progress is 200 / 600. If nothing is hidden on either side it is 0.
    const float before = list.Maximum().y - view.w, behind = view.y - list.Minimum().y;
    return before + behind > 0 ? before / (before + behind) : 0;
}

int DlgRecycleFitContentScrollView::GetMaxPerRow() const
{
    HOOK_OVER(DlgRecycleScrollView::GetMaxPerRow(), this);
    // Takes cells off the room from the last one upwards. With 500 of room and heights of 100, 250
    // and 200 the rest is 400, 150, then -50, so 2 fit. A last cell taller than the view still
    // counts as 1.
    float room = _viewSize[Axis()];
    for (int lines = 0; lines < std::min({mCellMaxPerRow, mCellCount, GetCellCount()}); ++lines)
    {
        const engine::vec2 excess = Excess(ObjectTransform(RealIndexToObjIndex(ItemAt(mCellCount - 1 - lines))));
        room -= _cellSize[Axis()] + excess[1] - excess[0];
        if (room < 0)
            return std::max(lines, 1);
    }
    return DlgRecycleScrollView::GetMaxPerRow();
}

DlgCellSetting::Corners DlgRecycleFitContentScrollView::CornersOf(const DlgCellSetting& cell) const
{
    DlgCellSetting::Corners corners = cell.GetCorners(false);
    const engine::vec2 excess = Excess(&cell.GetTransform()) * WorldUnits().y;
    // Corners 1 and 2 are the upper ones, so the comparison picks the upper excess for them and
    // the lower for 0 and 3.
    for (int i = 0; i < 4; ++i)
        corners[i].y += excess[i == 1 || i == 2];
    return corners;
}

engine::vec2 DlgRecycleFitContentScrollView::Excess(const engine::Transform* cell) const
{
    if (!_uiGridBase || !cell || IsHorizontal())
        return engine::vec2(0);
    const engine::Box box = _uiGridBase->MeasureWidgets(cell, false);
    // With a least height of 100, a cell that reaches from -90 to 50 around its node gives -40 and
    // 0: it is 40 longer, all of it below.
    return {box.Minimum().y + _cellSize.y / 2, box.Maximum().y - _cellSize.y / 2};
}

void DlgRecycleFitContentScrollView::ChangeView()
{
    HOOK_OVER_VOID(DlgRecycleScrollView::ChangeView(), this);
    DlgRecycleScrollView::ChangeView();
    _rowCount = 1;
    _scrollBarType = ScrollBarShowType::NotDisplay;
    if (_scrollBound) // never sized, it would count as content
        _scrollBound->GetNode()->Activate(false);
}

/// Nobody knows the length of the list: the share counts in items.
void DlgRecycleFitContentScrollView::SetToPos(float pos)
{
    HOOK_OVER_VOID(DlgRecycleScrollView::SetToPos(pos), this, pos);
    const engine::Ref<DlgRecycleFitContentScrollView> keep = this;
    StackCells();
    // With 100 items and 10 cells, a share of 0.5 moves the cells to place 45.
    if (mCellCount > GetCellCount())
        RefreshOutsideCells(engine::Rounded(engine::Fraction(pos) * static_cast<float>(mCellCount - GetCellCount())));
    // Passes over DlgRecycleScrollView's own version, which reckons with cells of equal length.
    DlgScrollView::SetToPos(pos);
}

void DlgRecycleFitContentScrollView::Describe(engine::Fields& f)
{
    DlgRecycleScrollView::Describe(f);
    f("TestRandomBg", TestRandomBg);
}
