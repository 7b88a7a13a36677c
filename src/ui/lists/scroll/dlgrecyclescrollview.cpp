/*
 * Shows a long list with few cell objects, which a grid hands on to the items that come into view.
 * mCellCount counts the items and GetCellCount the objects. Removed indices are remembered, so an
 * item's index, its place among those left and its object are different numbers, which ItemAt,
 * PlaceOf and RealIndexToObjIndex convert. AddCell and RemoveItem bring a new count to the grid
 * through TakeCount. Changes and jumps set mMayHaveGaps, and _LateUpdate then closes the gaps and
 * pulls a stray view back.
 */
#include "ui/lists/scroll/dlgrecyclescrollview.h"

#include "engine/core/fields.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/lists/grids/dlggridrecycle.h"

#include <climits>

namespace
{

const auto recycleViewType = engine::Register<DlgRecycleScrollView>("DlgRecycleScrollView").Base<DlgScrollView>();

// Bounds the loop in _LateUpdate, whose callbacks could ask for another pass each time; what is
// left waits for the next frame.
constexpr int MOST_SETTLING_PASSES = 4; // in a frame

void WarnOfFewCellsOnly()
{
    ZoLogMan::LogWarning("Error : Only use for cell not full fill view, other invoke could cause terrible error !");
}

// Multiplies in 64 bits and clamps: 3 lines of 4 give 12, a negative number of lines gives 0, and
// 1000000 lines of 5000 give INT_MAX instead of overflowing.
int CellsInLines(std::int64_t lines, int cellsPerLine)
{
    return static_cast<int>(std::clamp<std::int64_t>(lines * cellsPerLine, 0, INT_MAX));
}

} // namespace

// Setting up

void DlgRecycleScrollView::Init(int cellCount, const DelegateCellEvent& createCellCallback,
                                const DelegateCellEvent& selectCellCallback)
{
    HOOK_OVER_VOID(DlgScrollView::Init(cellCount, createCellCallback, selectCellCallback), this, cellCount,
                   createCellCallback, selectCellCallback);
    // Fetched early, because NotifyClipMoves does nothing without a panel.
    if (!mScrollViewPanel && _scrollView)
        mScrollViewPanel = _scrollView->panel();
    NotifyClipMoves(false); // the old cells don't follow the view back to its start
    mIsInited = false;
    DlgScrollView::Init(cellCount, createCellCallback, selectCellCallback);
    NotifyClipMoves(true);
}

void DlgRecycleScrollView::OnInit()
{
    HOOK_OVER_VOID(DlgScrollView::OnInit(), this);
    DlgScrollView::OnInit();
    if (DlgGridRecycle* const grid = RecycleGrid())
    {
        // Through this callback the grid reports an object that gets another item. The lower limit
        // is fixed here, the upper one follows the count in TakeCount.
        grid->onInitializeItem = {this, &DlgRecycleScrollView::OnInitializeItem};
        grid->minIndex = 0;
        grid->cullContent = false;
    }
    TakeCount();
    ForgetRemovals();
    mArranged = 0;
}

bool DlgRecycleScrollView::CheckResourceReference()
{
    HOOK_OVER(DlgScrollView::CheckResourceReference(), this);
    if (!DlgScrollView::CheckResourceReference())
        return false;
    if (!_scrollBound)
        return Refuse("_scrollBound == null");
    InitScrollBound();
    return true;
}

void DlgRecycleScrollView::InitScrollBound()
{
    HOOK_VOID(this);
    if (!_scrollBound || !_scrollView)
        return;
    ZoDraxTools::SetChildIdentity(_scrollView->GetNode(), _scrollBound->GetNode());
    // The widget stands for the length of the whole list, so it must not be measured as content
    // itself.
    engine::WivelMath::MarkAsContentIgnore(_scrollBound->GetNode(), engine::WivelMath::ContentIgnoreMark::IgnoreSelf);
    _scrollBound->pivot(engine::UIWidget::Pivot::TopLeft);
    // The upper left corner of the first cell: a centre at (50, -50) and a size of 100 by 100 give
    // (0, 0). From there the widget grows right and down.
    _scrollBound->GetTransform().LocalPosition({_firstCellPos + _cellSize * engine::vec2(-0.5f, 0.5f), 0});
    _scrollView->boundWidget = _scrollBound;
}

void DlgRecycleScrollView::ChangeScrollbarShowType()
{
    HOOK_OVER_VOID(DlgScrollView::ChangeScrollbarShowType(), this);
    DlgScrollView::ChangeScrollbarShowType();
    if (_scrollBound)
        _scrollBound->GetNode()->Activate(_scrollBarType != ScrollBarShowType::NotDisplay);
}

DlgGridRecycle* DlgRecycleScrollView::RecycleGrid() const
{
    return dynamic_cast<DlgGridRecycle*>(_uiGridBase.Get());
}

void DlgRecycleScrollView::NotifyClipMoves(bool isOn)
{
    if (mScrollViewPanel)
        mScrollViewPanel->callOnMoveWhenClipRegionChangeThisTime = isOn;
}

// Counts

int DlgRecycleScrollView::GetLogicCellCount() const
{
    HOOK_OVER(DlgScrollView::GetLogicCellCount(), this);
    return mCellCount;
}

void DlgRecycleScrollView::SetLogicCellCount(int count)
{
    HOOK_VOID(this, count);
    SetCellCount(count);
}

int DlgRecycleScrollView::GetCanShowCellCount() const
{
    HOOK(this);
    return std::min(CellsInLines(GetCanShowCellPerRow(), CellsPerLine()), mCellCount);
}

int DlgRecycleScrollView::GetCreateCellCount() const
{
    HOOK_OVER(DlgScrollView::GetCreateCellCount(), this);
    // One line more than fits, since a scrolled view may cut a line at both edges. With 5 lines of
    // 2 and 100 items that is 12; a customCreateRow of 8 raises it to 16, and it does so even if
    // there are fewer items.
    return std::max(std::min(CellsInLines(GetCanShowCellPerRow() + 1, CellsPerLine()), mCellCount),
                    CellsInLines(customCreateRow, CellsPerLine()));
}

void DlgRecycleScrollView::TakeCount()
{
    ChangeCellCountPerRow();
    HandleScrollBarBounds();
    DlgGridRecycle* const grid = RecycleGrid();
    if (!grid)
        return;
    // An empty list gives -1, which lies below the grid's minIndex of 0, so no item is left to
    // show.
    const int last = std::max(mCellCount, 0) - 1;
    mMayHaveGaps = true;
    grid->maxIndex = last;
    grid->maxPerLine = CellsPerLine();
    grid->canShowAllCell = GetCanShowCellCount() >= mCellCount;
}

void DlgRecycleScrollView::HandleScrollBarBounds()
{
    HOOK_VOID(this);
    if (!_scrollBound || _scrollBarType == ScrollBarShowType::NotDisplay)
        return;
    // Both axes start with the cells per line, then the list's own axis gets the lines. For 20
    // items in a vertical list with 2 per line and cells of 100 by 80 that is 2 by 10 cells, or
    // 200 by 800.
    engine::vec2 cells(static_cast<float>(CellsPerLine()));
    cells[Axis()] = mCellList.empty() ? 0 : static_cast<float>(LineCount());
    const engine::vec2 size = cells * glm::roundEven(_cellSize);
    const glm::ivec2 before(_scrollBound->width(), _scrollBound->height());
    _scrollBound->SetDimensions(engine::Rounded(size.x), engine::Rounded(size.y));
    // Tick comes here each frame, so the bounds are dropped only if the size has really changed.
    if (_scrollView && before != glm::ivec2(_scrollBound->width(), _scrollBound->height()))
        _scrollView->InvalidateBounds();
}

engine::Box DlgRecycleScrollView::MeasureContent(const engine::Transform& view) const
{
    // Only items with an object can be measured, so the lines before and behind them are added by
    // count. With 100 lines of 100 and objects at places 20 to 29, 2000 are added before and 7000
    // behind.
    const engine::Box cells = DlgScrollView::MeasureContent(view);
    if (mCellList.empty() || mCellCount <= 0)
        return cells;
    int first = INT_MAX, last = 0;
    for (const engine::Ref<DlgCellSetting>& cell : mCellList)
        if (const int place = cell ? PlaceOf(cell->Index()) : 0; cell)
            first = std::min(first, place), last = std::max(last, place);
    const float before = _cellSize[Axis()] * static_cast<float>(first / CellsPerLine());
    const float behind = _cellSize[Axis()] * static_cast<float>(LineCount() - 1 - last / CellsPerLine());
    engine::vec3 minimum = cells.Minimum(), maximum = cells.Maximum();
    // A vertical list runs downwards, so what comes before lies at the maximum; in a horizontal
    // one it lies at the minimum.
    minimum[Axis()] -= Axis() ? behind : before;
    maximum[Axis()] += Axis() ? before : behind;
    return engine::Box::FromCorners(minimum, maximum);
}

// Changes between updates

DlgCellSetting* DlgRecycleScrollView::AddCell()
{
    HOOK_OVER(DlgScrollView::AddCell(), this);
    WarnOfFewCellsOnly();
    // At INT_MAX another item would overflow the count.
    if (!mHasCellList || mCellCount == INT_MAX)
        return nullptr;
    const engine::Ref<DlgRecycleScrollView> keep = this;
    if (mCellList.empty() && mCellCount > 0 && !IsCalledUpdateWhenInactive()) // cleared
    {
        mCellCount = 0;
        ForgetRemovals();
    }
    const int place = mCellCount++;
    // Asked after the count has grown. With 5 items, 5 objects and room for 12, the sixth item
    // gets a new object; with 30 items on 12 objects, the existing ones are only refreshed.
    const bool needsObject = GetCellCount() == place && GetCreateCellCount() > place;
    TakeCount();
    if (needsObject)
        return DlgScrollView::AddCell();
    RefreshInView();
    return GetCell(RealIndexToObjIndex(ItemAt(place)));
}

void DlgRecycleScrollView::RemoveCell(int index)
{
    HOOK_OVER_VOID(DlgScrollView::RemoveCell(index), this, index);
    // Indices aren't renumbered after a removal, so a valid one may reach the count: if item 1 of
    // 5 is removed, the last is still 4 while the count is 4.
    if (index >= 0 && mCellCount > 0 && (index < mCellCount || (HasItem(index) && IsCellExist(index))))
        RemoveItem(index);
}

void DlgRecycleScrollView::RemoveCell(DlgCellSetting* cell)
{
    HOOK_OVER_VOID(DlgScrollView::RemoveCell(cell), this, cell);
    WarnOfFewCellsOnly();
    // The index of a cell from another list would name a different item here, hence the test of
    // the parent.
    if (cell && cell->ParentView() == this && HasItem(cell->Index()))
        RemoveItem(cell->Index());
}

void DlgRecycleScrollView::RemoveItem(int index)
{
    const engine::Ref<DlgRecycleScrollView> keep = this;
    // True while each item has an object of its own, so that the object goes with the item. It
    // must be worked out before the count drops.
    const bool hasOwnObject = mCellCount == GetCellCount() && mCellCount <= GetCreateCellCount();
    if (hasOwnObject && !IsCellExist(index)) // removed before: the item that has its place now
        index = ItemAt(index);
    // The object is looked up before the removal is noted, since that shifts the places behind it.
    const int position = RealIndexToObjIndex(index);
    // Keeps the list sorted and free of duplicates: 4 goes into {2, 5} as {2, 4, 5}, and a second
    // 4 is not inserted.
    if (const auto slot = std::ranges::lower_bound(mRemoveIndexList, index);
        slot == mRemoveIndexList.end() || *slot != index)
        mRemoveIndexList.insert(slot, index);
    --mCellCount;
    TakeCount();
    if (hasOwnObject && position >= 0)
        DlgScrollView::RemoveCell(position);
    else
        RefreshInView();
}

void DlgRecycleScrollView::MoveFirstCellToEnd()
{
    HOOK_OVER_VOID(DlgScrollView::MoveFirstCellToEnd(), this);
    ZoLogMan::LogWarning("Error : Don't invoke this, Recycle shuold not support this function !!! Gross error invoke "
                         "could cause terrible error !");
}

void DlgRecycleScrollView::UnSelectCell(int index)
{
    HOOK_OVER_VOID(DlgScrollView::UnSelectCell(index), this, index);
    const engine::Ref<DlgRecycleScrollView> keep = this;
    // -1 stands for the selected item.
    const int item = index == -1 ? CurSelectIndex() : index;
    const engine::Ref<DlgCellSetting> cell = GetCell(RealIndexToObjIndex(item));
    if (!cell)
        return;
    cell->Selected(false);
    // Compared after the call, because a callback of the cell may have selected another item.
    if (item == CurSelectIndex())
        CurSelectIndex(-1);
}

// Scrolling

void DlgRecycleScrollView::ScrollToCell(int index, bool withAnim)
{
    HOOK_OVER_VOID(DlgScrollView::ScrollToCell(index, withAnim), this, index, withAnim);
    const engine::Ref<DlgRecycleScrollView> keep = this;
    if (withAnim && IsAstray())
        Settle(); // a glide begins within the list, which may have become shorter
    if (HasItem(index))
        DlgScrollView::ScrollToCell(ItemAt(PlaceOf(index)), withAnim); // for a removed item, the next one
}

void DlgRecycleScrollView::SelectAndScrollToCell(int index, bool withAnim, bool invokeCallback)
{
    HOOK_OVER_VOID(DlgScrollView::SelectAndScrollToCell(index, withAnim, invokeCallback), this, index, withAnim,
                   invokeCallback);
    if (!mHasCellList || !HasItem(index))
        return ZoLogMan::LogError(
            {"_cellList == null || nIndex < 0 || nIndex >= logicCellCount , index = ", std::to_string(index)});
    const engine::Ref<DlgRecycleScrollView> keep = this;
    ScrollToCell(index, withAnim);
    // Only an item with a cell can be selected, and the scroll may have to wait.
    if (IsCalledUpdateWhenInactive())
        mIsUpdateOnly = false; // the update places the cells by this scroll
    else
        HandleIndex(index, true, true);
    SelectCell(index, invokeCallback, true);
}

int DlgRecycleScrollView::HandleIndex(int index, bool withAnim, bool refresh)
{
    HOOK_OVER(DlgScrollView::HandleIndex(index, withAnim, refresh), this, index, withAnim, refresh);
    // A glide needs only an object to aim at, so objects are moved just for an item without one. A
    // jump always sets them around the item's place.
    if (refresh && (!withAnim || !IsCellExist(index)))
        RefreshOutsideCells(PlaceOf(index));
    return RealIndexToObjIndex(index);
}

void DlgRecycleScrollView::CenterOnCell(engine::Transform* target, const engine::vec3& worldPos, bool withAnim)
{
    HOOK_OVER_VOID(DlgScrollView::CenterOnCell(target, worldPos, withAnim), this, target, worldPos, withAnim);
    if (withAnim)
        return DlgScrollView::CenterOnCell(target, worldPos, true);
    const engine::Ref<engine::UIScrollView> view = _scrollView;
    if (!view || !target || !mScrollViewPanel)
        return;
    const engine::Transform& panel = view->GetTransform();
    // The distance in the panel's own space. The two flags count as 1 or 0, so an axis that can't
    // move adds nothing.
    const engine::vec3 away = (panel.ToLocal(target->Position()) - panel.ToLocal(worldPos)) *
                              engine::vec3(view->canMoveHorizontally(), view->canMoveVertically(), 0);
    // A running glide or the rest of a swing would carry the view away from the target again.
    view->DisableSpring();
    view->currentMomentum = engine::vec3(0);
    view->InvalidateBounds();
    mMayHaveGaps = true;
    NotifyClipMoves(false); // the objects stand around the target already
    view->MoveRelative(-away);
    NotifyClipMoves(true);
}

void DlgRecycleScrollView::OnCenterFinished()
{
    HOOK_OVER_VOID(DlgScrollView::OnCenterFinished(), this);
}

float DlgRecycleScrollView::ScrollRange() const
{
    // The length that lies outside the view: 100 lines of 100 in a view of 600 give 9400. A list
    // shorter than its view gives 0.
    return CellsIn(1) > 0 ? std::max(_cellSize[Axis()] * LineCount() - _viewSize[Axis()], 0.0f) : 0;
}

void DlgRecycleScrollView::SetToPos(float pos)
{
    HOOK_OVER_VOID(DlgScrollView::SetToPos(pos), this, pos);
    const engine::Ref<engine::UIScrollView> view = _scrollView;
    const float share = engine::Fraction(pos);
    // Both ends, and a list in which every item has an object, are left to the base.
    if (share == 0 || share == 1 || mCellCount <= GetCellCount() || !view)
        return DlgScrollView::SetToPos(pos);
    // As GetProgress measures it: the scroll view also counts a badge that stands out above the first cell, but only
    // while that is there.
    const float way = share * ScrollRange();
    engine::vec3 place = view->GetTransform().LocalPosition();
    // To scroll on, the panel moves up in a vertical list and left in a horizontal one. A share of
    // 0.5 of 9400 puts it 4700 from its start.
    place[Axis()] = Axis() ? mPos0Y + way : mPos0X - way;
    view->DisableSpring();
    view->currentMomentum = engine::vec3(0);
    engine::UIScrollView::MovePanelTo(*view->GetNode(), place);
}

float DlgRecycleScrollView::GetProgress() const
{
    HOOK_OVER(DlgScrollView::GetProgress(), this);
    // Written as a negation so that a range that is not a number ends here too, before the
    // division.
    if (!_scrollView || !mScrollViewPanel || !(ScrollRange() > 0))
        return 0;
    const engine::vec3& place = _scrollView->GetTransform().LocalPosition();
    // The inverse of SetToPos, measured from the same starting place.
    return (Axis() ? place.y - mPos0Y : mPos0X - place.x) / ScrollRange();
}

// Each frame

void DlgRecycleScrollView::Tick()
{
    HOOK_OVER_VOID(DlgScrollView::Tick(), this);
    DlgScrollView::Tick();
    HandleScrollBarBounds();
}

/// This does not run sooner, since whoever sends the objects ahead to a far item still needs its cell, to aim at or to
/// select.
void DlgRecycleScrollView::_LateUpdate()
{
    HOOK_OVER_VOID(DlgScrollView::_LateUpdate(), this);
    DlgScrollView::_LateUpdate();
    // The callbacks of one pass may scroll or shorten the list again.
    for (int pass = 0; pass < MOST_SETTLING_PASSES && (mMayHaveGaps || IsAstray()); ++pass)
        Settle();
}

bool DlgRecycleScrollView::IsAstray() const
{
    const DlgGridRecycle* const grid = RecycleGrid();
    // Astray means at rest outside the list with no way back. A view that is being held, or whose
    // glide still ends inside the list, is left alone.
    return grid && _scrollView && !_scrollView->IsHeld() && !_scrollView->RestsWithinBounds(!Axis(), Axis()) &&
           HasArea() && grid->IsViewPastEnd() && grid->IsViewPastEnd(_scrollView->WayToGoal()[Axis()]);
}

void DlgRecycleScrollView::Settle()
{
    const engine::Ref<DlgGridRecycle> grid = mScrollViewPanel ? RecycleGrid() : nullptr;
    const DlgGridBase::SlideHold hold(grid);
    // The mark is cleared before the gaps are closed, so that a callback which sets it meanwhile
    // is not lost.
    if (std::exchange(mMayHaveGaps, false) && grid)
        grid->CloseGaps();
    // With new gaps the end of the list isn't certain yet, so pulling back is left to a later
    // pass.
    if (!mMayHaveGaps && IsAstray())
    {
        _scrollView->DisableSpring(); // it would lead past the end again
        if (RestrictWithinBounds(true, !Axis(), Axis()))
            UpdateViewBackground();
    }
    mMayHaveGaps |= mBindingNow > 0; // a cell that is just being filled may get another height
}

void DlgRecycleScrollView::Describe(engine::Fields& f)
{
    DlgScrollView::Describe(f);
    f("_scrollBound", _scrollBound);
    f("customCreateRow", customCreateRow);
}
