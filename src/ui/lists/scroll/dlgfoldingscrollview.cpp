/*
 * Keeps dragging, scrolling and layout of a list in step with the groups that open and close in
 * it. A cell reports to NotifyStartExtend, which blocks dragging and starts the steps that end the
 * fold; scrolls to a group or to the end wait in the same way, as the lengths are final only after
 * the folding time. Two counters are shared: mFillings tells a waiting scroll that the list has
 * been filled anew, and mRefreshes tells the cells that they are turned only for a refresh. Which
 * groups are open is asked of the cells each time.
 */
#include "ui/lists/scroll/dlgfoldingscrollview.h"

#include "engine/core/fields.h"
#include "engine/core/unscaledseconds.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/zodraxtools.h"
#include "foundation/scopedcount.h"
#include "script/hooksteps.h"
#include "ui/lists/scroll/dlgfoldingscrollcellsetting.h"

namespace
{

const auto foldingViewType = engine::Register<DlgFoldingScrollView>("DlgFoldingScrollView").Base<DlgScrollView>();
const auto foldingFitViewType =
    engine::Register<DlgFoldingFitContentScrollView>("DlgFoldingFitContentScrollView").Base<DlgFoldingScrollView>();

// A null cell gives null here and false in IsOpenCell, so callers can pass on the result of
// GetCell untested.
DlgFoldingScrollCellSetting* AsFoldingCell(DlgCellSetting* cell)
{
    return dynamic_cast<DlgFoldingScrollCellSetting*>(cell);
}

bool IsOpenCell(DlgCellSetting* cell)
{
    return AsFoldingCell(cell) && !AsFoldingCell(cell)->IsFolding();
}

} // namespace

// Folding

void DlgFoldingScrollView::SetOnStartExtendCallback(const OnStartExtendDelegate& callback)
{
    HOOK_VOID(this, callback);
    if (callback)
        mOnStartExtendCallback = callback;
}

void DlgFoldingScrollView::NotifyStartExtend(bool isExtend)
{
    HOOK_VOID(this, isExtend);
    // A hidden list leaves dragging as it is, since the steps that restore it are started below.
    // The callback isn't called either.
    if (!IsShowInHierarchy())
        return;
    // A refresh ends with the group in place at once, so it has no movement to protect from a
    // drag.
    if (_scrollView && !IsRefreshing())
        _scrollView->enableDrag = false;
    Start(DelayFinishExtend(isExtend));
    mOnStartExtendCallback(isExtend);
}

// The hook stays in this plain function and the waits are in FinishExtendLater; the two delayed
// scrolls below are split in the same way.
engine::Steps DlgFoldingScrollView::DelayFinishExtend(bool isExtend)
{
    HOOK(this, isExtend);
    return FinishExtendLater(isExtend);
}

engine::Steps DlgFoldingScrollView::FinishExtendLater(bool isExtend)
{
    // Unscaled, so a game that is paused or slowed by its time scale doesn't leave the list
    // blocked.
    co_await engine::UnscaledSeconds(_foldingTime);
    OnExtendFinished(isExtend);
    // Goes back to the configured setting, not simply to true: a list that was never meant to be
    // dragged stays fixed.
    EnableDrag(_enableDrag);
    co_await engine::NextFrame(); // until then the cells may still be on their way
    PullBack(false);              // a long group that has closed above may have taken all out of view
}

void DlgFoldingScrollView::OnExtendFinished(bool isExtend)
{
    HOOK_VOID(this, isExtend);
    ForEachCell(
        [](DlgCellSetting& cell, int)
        {
            if (AsFoldingCell(&cell))
                cell.ProcessAllDefaultTween();
        });
}

bool DlgFoldingScrollView::ExistUnfoldingCell() const
{
    HOOK(this);
    return std::ranges::any_of(mCellList, IsOpenCell);
}

bool DlgFoldingScrollView::IsLastCellUnfolding() const
{
    HOOK(this);
    return IsOpenCell(GetCell(LastItem()));
}

// Scrolling

void DlgFoldingScrollView::SelectAndScrollToCell(int index, bool withAnim, bool invokeCallback)
{
    HOOK_OVER_VOID(DlgScrollView::SelectAndScrollToCell(index, withAnim, invokeCallback), this, index, withAnim,
                   invokeCallback);
    // While an update waits for the list to be shown, the limit is the item count, as the cells
    // may not be there yet.
    if (index < 0 || index >= (IsCalledUpdateWhenInactive() ? mCellCount : GetCellCount()))
        return ZoLogMan::LogError(
            {"_cellList == null || nIndex < 0 || nIndex >= _cellList.Count , index = ", std::to_string(index)});
    const engine::Ref<DlgFoldingScrollView> keep = this;
    // Selecting comes first because it may open the group, and the scroll has to find it in its
    // new state.
    SelectCell(index, invokeCallback, true);
    DelayScrollToCell(index, withAnim);
}

void DlgFoldingScrollView::DelayScrollToCell(int index, bool withAnim)
{
    HOOK_VOID(this, index, withAnim);
    // Noted before the test for visibility: a hidden list starts nothing here, and Enabled takes
    // the index up later.
    mAwaitedGroup = index;
    if (IsShowInHierarchy())
        Start(DelayScrollToIndex(index, withAnim, _foldingTime));
}

engine::Steps DlgFoldingScrollView::DelayScrollToIndex(int index, bool withAnim, float delayTime)
{
    HOOK(this, index, withAnim, delayTime);
    return ScrollToIndexLater(index, withAnim, delayTime);
}

engine::Steps DlgFoldingScrollView::ScrollToIndexLater(int index, bool withAnim, float delayTime)
{
    // Compared after the waits. If the count was 3 at the start and is 4 then, the index belongs
    // to a former filling and the scroll is dropped.
    const unsigned filling = mFillings;
    co_await engine::UnscaledSeconds(delayTime);
    // One more frame, so that the last tween step has reached the layout before anything is
    // measured.
    co_await engine::NextFrame();
    // If group 2 opens and then group 5, the wait for 2 ends with 5 noted here, and 5 must stay
    // for its own scroll.
    if (mAwaitedGroup == index) // else another one has opened since
        mAwaitedGroup = -1;
    if (filling != mFillings || index >= GetCellCount()) // it was filled anew, or has got shorter
        co_return;
    const engine::Ref<DlgFoldingScrollView> keep = this;
    if (IsOpenCell(GetCell(index)) && HasArea() && !IsGroupInView(*GetCell(index)))
        AlignCell(index, false, withAnim); // also in the last page, where a scroll to the cell looks at its header only
    else
        ScrollToCell(index, withAnim);
}

/// Whether a group is in view with its content, and will still be when the list has glided to its goal.
bool DlgFoldingScrollView::IsGroupInView(DlgCellSetting& group)
{
    // The box is taken relative to the scroll view and then moved by the way that a running glide
    // still has to go; without that, a group passing through would count as in view.
    const engine::Box box =
        engine::WivelMath::CalculateRelativeWidgetBounds(&_scrollView->GetTransform(), &group.GetTransform());
    const engine::vec2 way = _scrollView->WayToGoal();
    const engine::vec2 outside = mScrollViewPanel->CalculateConstrainOffset(engine::vec2(box.Minimum()) + way,
                                                                            engine::vec2(box.Maximum()) + way);
    // The offset is how far the box would have to move to lie within the view. Less than one unit
    // is taken as rounding and starts no scroll.
    return std::abs(outside[Axis()]) < 1;
}

/// An open group may be shorter than the layout says, or above the view, so the list goes no further than to its end.
void DlgFoldingScrollView::CenterOnCell(engine::Transform* target, const engine::vec3& worldPos, bool withAnim)
{
    HOOK_OVER_VOID(DlgScrollView::CenterOnCell(target, worldPos, withAnim), this, target, worldPos, withAnim);
    DlgScrollView::CenterOnCell(target, worldPos, withAnim);
    // The flag is turned round because PullBack is told whether to move at once.
    PullBack(!withAnim);
}

void DlgFoldingScrollView::DelayScrollToEnd()
{
    HOOK_VOID(this);
    if (IsShowInHierarchy())
        Start(DelayScrollToBottom(_foldingTime));
}

engine::Steps DlgFoldingScrollView::DelayScrollToBottom(float delayTime)
{
    HOOK(this, delayTime);
    return ScrollToBottomLater(delayTime);
}

engine::Steps DlgFoldingScrollView::ScrollToBottomLater(float delayTime)
{
    const unsigned filling = mFillings;
    co_await engine::UnscaledSeconds(delayTime);
    co_await engine::NextFrame();
    if (filling != mFillings)
        co_return;
    // With 8 places and 5 that fit, the last item goes to the end edge; with 4 places nothing
    // overflows, and the first item goes to the start edge.
    const bool overflows = PlaceCount() > mCellMaxPerRow;
    SpringTo(ObjectTransform(overflows ? LastItem() : ItemAt(0)), EdgePlace(overflows), true);
}

bool DlgFoldingScrollView::NeedResetToEnd(int index) const
{
    HOOK(this, index);
    // With 10 places and 4 that fit, places 6 to 9 are the last page. The subtraction is done in
    // 64 bits, so it can't overflow.
    return ExistUnfoldingCell() && PlaceOf(index) >= std::int64_t{PlaceCount()} - mCellMaxPerRow;
}

/// A refresh selects the selected group again, which turns it twice: its script hears that, but no player sees it.
void DlgFoldingScrollView::_UpdateView()
{
    HOOK_OVER_VOID(DlgScrollView::_UpdateView(), this);
    const auto* const group = AsFoldingCell(GetCell(CurSelectIndex()));
    // Only a settled group that stays selected in an update in place is refreshed. A new filling,
    // another selection, a cell that doesn't fold or a fold still under way takes the plain
    // update.
    if (!mIsUpdateOnly || mDefaultSelectedIndex != CurSelectIndex() || !group || !group->IsFoldingFinished())
        return DlgScrollView::_UpdateView();
    const engine::Ref<DlgFoldingScrollView> keep = this;
    // While this lives, IsRefreshing is true, so the cells that turn during the update neither
    // block dragging nor start a scroll.
    const ScopedCount refresh(mRefreshes);
    DlgScrollView::_UpdateView();
    // Looked up again, as the update may have changed which cell has the selected index.
    if (auto* const refreshed = AsFoldingCell(GetCell(CurSelectIndex())))
        refreshed->SkipTween();
    Reposition(); // the group may have got longer or shorter
    PullBack(true);
}

/// A list that is filled anew begins at its start, and has closed what was open.
void DlgFoldingScrollView::_UpdateCells()
{
    HOOK_OVER_VOID(DlgScrollView::_UpdateCells(), this);
    if (mDefaultSelectedIndex != CurSelectIndex())
        CurSelectIndex(-1); // no group opens by itself in the place of the selected one
    DlgScrollView::_UpdateCells();
    // An update in place doesn't count as a filling, so it leaves waiting scrolls alone.
    if (!mIsUpdateOnly)
        ++mFillings, mAwaitedGroup = -1;
}

/// What was open is closed at once, since the list is laid out, and may be scrolled, before a tween could end.
void DlgFoldingScrollView::UpdateCell(DlgCellSetting* cell, int index)
{
    HOOK_OVER_VOID(DlgScrollView::UpdateCell(cell, index), this, cell, index);
    // Read before the base's update, which may close the cell.
    const bool wasOpen = IsOpenCell(cell);
    DlgScrollView::UpdateCell(cell, index);
    if (wasOpen && !mIsUpdateOnly && !IsOpenCell(cell))
        AsFoldingCell(cell)->SkipTween();
}

// Measures

int DlgFoldingScrollView::GetMaxPerRow() const
{
    HOOK_OVER(DlgScrollView::GetMaxPerRow(), this);
    // The extra length of an open group takes room from the other lines, so fewer of them fit.
    return ExistUnfoldingCell() ? mCellMaxPerRowExtend : DlgScrollView::GetMaxPerRow();
}

void DlgFoldingScrollView::ChangeCellMaxPerRow()
{
    HOOK_OVER_VOID(DlgScrollView::ChangeCellMaxPerRow(), this);
    DlgScrollView::ChangeCellMaxPerRow();
    // A view of 600 with an extra length of 200 and cells of 90 has 400 left, about 4.4 cells, so
    // 4 lines. If the extra length takes the whole view, the former value stays.
    if (const float room = _viewSize[Axis()] - mLocalExtendSize; room > 0)
        mCellMaxPerRowExtend = engine::Rounded(std::trunc(CellsIn(room)));
}

void DlgFoldingScrollView::GetCellPos(engine::vec2& first, engine::vec2& last) const
{
    HOOK_OVER_VOID(DlgScrollView::GetCellPos(first, last), this, first, last);
    DlgScrollView::GetCellPos(first, last);
    // Makes room for the content behind the last header: its place moves up in a vertical list and
    // left in a horizontal one, by the extra length in world units.
    if (IsLastCellUnfolding())
        last[Axis()] += (IsHorizontal() ? -mLocalExtendSize : mLocalExtendSize) * WorldUnits()[Axis()];
}

void DlgFoldingScrollView::CalcuExtendSize()
{
    HOOK_VOID(this);
    // The distance from the end of the closed first cell to its end when open. In a vertical list
    // with the centre at -50, a height of 100 and the open end at -300, it is -50 - 50 + 300 =
    // 200.
    if (_sourceCellObj)
        mLocalExtendSize = IsHorizontal() ? _foldingCellEndPos.x - (_firstCellPos.x + _cellSize.x / 2)
                                          : _firstCellPos.y - _cellSize.y / 2 - _foldingCellEndPos.y;
}

// Life

void DlgFoldingScrollView::InitSorceCell()
{
    HOOK_OVER_VOID(DlgScrollView::InitSorceCell(), this);
    CalcuExtendSize();
    DlgScrollView::InitSorceCell();
    auto* const cell = ZoDraxTools::GetComponent<DlgFoldingScrollCellSetting>(_sourceCellObj, true);
    if (!cell)
        return;
    if (!cell->_tweenTrans)
        cell->_tweenTrans = ZoDraxTools::GetComponentInChildrenByName<engine::Transform>(_sourceCellObj, "Tween", true);
    // Flat along the list's axis only, which is the closed state that the tween grows from.
    if (cell->_tweenTrans)
        cell->_tweenTrans->LocalScale(IsHorizontal() ? engine::vec3(0, 1, 1) : engine::vec3(1, 0, 1));
    // Comes after _tweenTrans is set, since the cell takes its tweeners from there.
    cell->Init();
}

void DlgFoldingScrollView::ChangeView()
{
    HOOK_OVER_VOID(DlgScrollView::ChangeView(), this);
    DlgScrollView::ChangeView();
    ChangeFoldingTime();
}

void DlgFoldingScrollView::ChangeFoldingTime()
{
    HOOK_VOID(this);
    // This reaches the source cell only, not the cells that are already in the list.
    if (DlgFoldingScrollCellSetting* const cell = AsFoldingCell(mSourceCell))
        cell->SetFoldingTime(_foldingTime);
}

void DlgFoldingScrollView::OnInit()
{
    HOOK_OVER_VOID(DlgScrollView::OnInit(), this);
    DlgScrollView::OnInit();
    // Selecting the selected header again has to get through, as that is how an open group is
    // closed by its own header.
    NotSelectIfIndexSame(false);
}

void DlgFoldingScrollView::OnRelease()
{
    HOOK_OVER_VOID(DlgScrollView::OnRelease(), this);
    DlgScrollView::OnRelease();
    mOnStartExtendCallback = nullptr;
    mAwaitedGroup = -1;
    ForEachCell( // a cached dialog opens with closed groups
        [](DlgCellSetting& cell, int)
        {
            // The flag goes first, because SkipTween places the content by it. Neither step calls
            // a fold callback.
            if (auto* const group = AsFoldingCell(&cell); group && !group->IsFolding())
                group->IsFolding(true), group->SkipTween();
        });
}

void DlgFoldingScrollView::Enabled()
{
    HOOK_OVER_VOID(DlgScrollView::Enabled(), this);
    if (mAwaitedGroup >= 0)
        DelayScrollToCell(mAwaitedGroup, true); // first: an update that fills the list anew drops it
    DlgScrollView::Enabled();
}

void DlgFoldingScrollView::Disabled()
{
    HOOK_OVER_VOID(DlgScrollView::Disabled(), this);
    DlgScrollView::Disabled();
    // Hiding may cut a fold short before its own steps restore dragging, so it is done here too.
    EnableDrag(_enableDrag);
}

void DlgFoldingScrollView::Dead()
{
    mOnStartExtendCallback = nullptr;
    DlgScrollView::Dead();
}

void DlgFoldingScrollView::Describe(engine::Fields& f)
{
    DlgScrollView::Describe(f);
    f("_foldingTime", _foldingTime);
    f("_scrollToCellOnExtend", _scrollToCellOnExtend);
    f("_foldingCellEndPos", _foldingCellEndPos);
}
