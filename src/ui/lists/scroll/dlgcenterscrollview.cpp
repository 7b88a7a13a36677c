/*
 * Keeps the selected cell of a recycling list on CenterTarget and scales the cells by their
 * distance from the centre. Selecting a cell also scrolls to it, and recentering selects the cell
 * nearest to the target, so both end in the same spring. After each frame's update the view
 * corrects itself if cells have gone or if it is heading past the last one. The cells copy the
 * view's scale settings when they are initialised and then work out their own scale in every Tick.
 */
#include "ui/lists/scroll/dlgcenterscrollview.h"

#include "engine/core/fields.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/toolkit/uicenteronposition.h"

namespace
{

const auto centerViewType = engine::Register<DlgCenterScrollView>("DlgCenterScrollView").Base<DlgRecycleScrollView>();
const auto centerCellType = engine::Register<DlgCenterScrollCell>("DlgCenterScrollCell").Base<DlgScrollCellSetting>();

} // namespace

float DlgCenterScrollView::GetCellNormalMinScale() const
{
    HOOK(this);
    if (minNormalScale != 0)
        return minNormalScale;
    // One cell at the largest scale and the rest at this one fill the same length as unscaled
    // cells: with 5 cells and a maximum of 1.5 it is 3.5 / 4 = 0.875, and 1.5 + 4 * 0.875 = 5. One
    // cell or less would divide by zero or turn the sign, hence the 1.
    const float cells = CellsIn(_viewSize[Axis()]);
    return cells > 1 ? (cells - maxCenterScale) / (cells - 1) : 1;
}

float DlgCenterScrollView::GetViewCenterOffset() const
{
    HOOK(this);
    // A cell takes 0 as a sign not to scale at all, which also keeps Tick from dividing by it.
    return HasAxis() ? _viewSize[Axis()] / 2 : 0;
}

void DlgCenterScrollView::ScrollToCell(int index, bool withAnim)
{
    HOOK_OVER_VOID(DlgRecycleScrollView::ScrollToCell(index, withAnim), this, index, withAnim);
    if (!HasItem(index))
        return;
    const engine::Ref<DlgCenterScrollView> keep = this;
    DlgRecycleScrollView::ScrollToCell(index, withAnim);
    // The object is looked up after the base's scroll, since recycling may have given the item
    // another one.
    if (CenterTarget)
        SpringTo(ObjectTransform(RealIndexToObjIndex(index)), CenterTarget->Position(), withAnim);
}

void DlgCenterScrollView::SelectCell(int index, bool invokeCallback, bool isTweenChange)
{
    HOOK_OVER_VOID(DlgRecycleScrollView::SelectCell(index, invokeCallback, isTweenChange), this, index, invokeCallback,
                   isTweenChange);
    const engine::Ref<DlgCenterScrollView> keep = this;
    if (HasItem(index) && GetCellCount() > 0 && !IsCalledUpdateWhenInactive())
        HandleIndex(index, true, true); // only an item with a cell can be selected
    const unsigned before = mSelections;
    DlgRecycleScrollView::SelectCell(index, invokeCallback, isTweenChange);
    // The count rises by 1 for this selection; 2 or more means a nested one, whose own scroll must
    // not be overridden. If it has not risen, the cell is still brought back to the middle.
    if (mSelections - before <= 1) // else a callback has selected another one
        ScrollToCell(index, true);
}

void DlgCenterScrollView::RecenterCell()
{
    HOOK_OVER_VOID(DlgRecycleScrollView::RecenterCell(), this);
    if (mCenterOnPosition && CenterTarget)
        SelectCell(ObjIndexToRealIndex(mCenterOnPosition->GetClosestToPos(CenterTarget->Position())), true, false);
}

/// When others go, the selected cell stays in the middle. Nothing else leads past the last cell.
void DlgCenterScrollView::_LateUpdate()
{
    HOOK_OVER_VOID(DlgRecycleScrollView::_LateUpdate(), this);
    DlgRecycleScrollView::_LateUpdate();
    if (!_scrollView)
        return;
    _scrollView->restrictWithinPanel = false; // the outermost cells come to the middle too
    // The count is stored before the returns below, so a drop is noticed in one frame and not
    // again.
    const bool hasLostCells = std::exchange(mCountBefore, mCellCount) > mCellCount;
    if (!CenterTarget || _scrollView->IsHeld())
        return;
    const engine::vec3 middle = CenterTarget->Position();
    if (hasLostCells && HasItem(CurSelectIndex()))
        return SpringTo(ObjectTransform(RealIndexToObjIndex(CurSelectIndex())), middle, true);
    engine::Transform* const last = ObjectTransform(RealIndexToObjIndex(LastItem()));
    // The base's test is named outright, because this class's own IsAstray is false as soon as
    // there are cells.
    if (!last || !DlgRecycleScrollView::IsAstray())
        return;
    // Content moves up in a vertical list and left in a horizontal one, so past is positive once
    // the last cell has gone beyond the middle. The rest of the running slide is added: at -20
    // with 80 to go it would end at 60, which is too far for a cell of 100, whose half is 50. The
    // spring is animated only while the cell has not yet passed the middle.
    const float onward = Axis() ? 1 : -1, past = onward * (last->Position() - middle)[Axis()];
    if (past + onward * WayToGoal()[Axis()] <= _cellSize[Axis()] * WorldUnits()[Axis()] / 2)
        return;
    SpringTo(last, middle, past < 0);
    UpdateViewBackground();
}

bool DlgCenterScrollView::CheckResourceReference()
{
    HOOK_OVER(DlgRecycleScrollView::CheckResourceReference(), this);
    return CenterTarget ? DlgRecycleScrollView::CheckResourceReference() : Refuse("CenterTarget == null");
}

void DlgCenterScrollView::InitSorceCell()
{
    HOOK_OVER_VOID(DlgRecycleScrollView::InitSorceCell(), this);
    DlgRecycleScrollView::InitSorceCell();
    if (auto* const cell = dynamic_cast<DlgCenterScrollCell*>(mSourceCell.Get()))
        cell->InitCenterCellScale();
}

void DlgCenterScrollView::ChangeView()
{
    HOOK_OVER_VOID(DlgRecycleScrollView::ChangeView(), this);
    DlgRecycleScrollView::ChangeView();
    // Set after the base call, so that it holds whatever the base chose.
    _autoAlign = true;
}

void DlgCenterScrollView::Describe(engine::Fields& f)
{
    DlgRecycleScrollView::Describe(f);
    f("CenterTarget", CenterTarget);
    f("isAllScale", isAllScale);
    f("maxCenterScale", maxCenterScale);
    f("minNormalScale", minNormalScale);
}

// DlgCenterScrollCell

DlgCenterScrollCell::DlgCenterScrollCell() = default;
DlgCenterScrollCell::~DlgCenterScrollCell() = default;

void DlgCenterScrollCell::SetOnTrigerCenterOffsetCallback(const OnCenterOffsetDelegate& callback)
{
    HOOK_VOID(this, callback);
    mOnTrigerCenterOffsetDelegate = callback;
}

void DlgCenterScrollCell::InitCenterCellScale()
{
    HOOK_VOID(this);
}

void DlgCenterScrollCell::OnInit()
{
    HOOK_OVER_VOID(DlgScrollCellSetting::OnInit(), this);
    DlgScrollCellSetting::OnInit();
    if (!mParentScrollView)
        return;
    if (const auto* const view = dynamic_cast<DlgCenterScrollView*>(mParentScrollView.Get()))
    {
        // These are copies, so a later change to the view reaches the cell only with another
        // OnInit. Under another kind of view mCenterOffset keeps its initial 0, and Tick leaves
        // the scale alone.
        mMaxScale = view->maxCenterScale;
        mMinScale = view->GetCellNormalMinScale();
        mIsAllScale = view->isAllScale;
        mCenterOffset = view->GetViewCenterOffset();
        mIsHorizontal = view->_direction == DlgScrollView::ViewDirection::Horizontal;
    }
    mParentView = ZoDraxTools::FindInParents<engine::UIScrollView>(GetNode(), true);
}

void DlgCenterScrollCell::Tick()
{
    HOOK_OVER_VOID(DlgScrollCellSetting::Tick(), this);
    DlgScrollCellSetting::Tick();
    if (mCenterOffset == 0 || !mParentView || !GetNode())
        return;
    const int axis = mIsHorizontal ? 0 : 1;
    const float place = mParentView->GetTransform().LocalPosition()[axis] + GetTransform().LocalPosition()[axis];
    // With a centre offset of 300, a cell at the origin gets 1, one 150 away gets 0.5 and one 300
    // away gets 0.
    const float nearness = std::abs(mCenterOffset - std::abs(place)) / mCenterOffset;
    mOnTrigerCenterOffsetDelegate(nearness);
    engine::vec3 scale(1);
    scale[axis] = mMinScale + (mMaxScale - mMinScale) * engine::Fraction(nearness);
    if (mIsAllScale)
        scale[1 - axis] = scale[axis];
    // The node is asked for again because the callback may have destroyed it.
    if (GetNode() && scale != GetTransform().LocalScale())
        GetTransform().LocalScale(scale);
}

void DlgCenterScrollCell::Dead()
{
    // Lets go of whatever the callback holds. Without a parent view, a late Tick does nothing
    // beyond the base's.
    mOnTrigerCenterOffsetDelegate = nullptr;
    mParentView = nullptr;
    DlgScrollCellSetting::Dead();
}
