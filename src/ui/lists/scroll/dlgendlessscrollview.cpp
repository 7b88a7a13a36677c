#include "ui/lists/scroll/dlgendlessscrollview.h"

#include "engine/core/fields.h"
#include "engine/widgets/uipanel.h"
#include "script/hook.h"
#include "ui/lists/grids/dlggridendless.h"
#include "ui/toolkit/uicenteronposition.h"

namespace
{

const auto endlessViewType = engine::Register<DlgEndlessScrollView>("DlgEndlessScrollView").Base<DlgScrollView>();
const auto endlessCenterViewType =
    engine::Register<DlgEndlessCenterScrollView>("DlgEndlessCenterScrollView").Base<DlgEndlessScrollView>();

} // namespace

void DlgEndlessScrollView::ScrollToCell(int index, bool withAnim)
{
    HOOK_OVER_VOID(DlgScrollView::ScrollToCell(index, withAnim), this, index, withAnim);
    if (PutOff([this, index] { ScrollToCell(index); }) || GetMaxPerRow() >= mCellCount)
        return;
    const engine::Ref<DlgEndlessScrollView> keep = this;
    FinishAutoAlign(index);
    CloseGaps();
    SpringTo(ObjectTransform(index), EdgePlace(false), withAnim);
}

/// The cells stay in order, or a list that is shorter than the view would begin with another one.
void DlgEndlessScrollView::SetToPos(float pos)
{
    HOOK_OVER_VOID(DlgScrollView::SetToPos(pos), this, pos);
    const engine::Ref<engine::UIPanel> panel = mScrollViewPanel;
    if (panel)
        panel->callOnMoveWhenClipRegionChangeThisTime = false;
    DlgScrollView::SetToPos(pos);
    if (panel)
        panel->callOnMoveWhenClipRegionChangeThisTime = true;
    mMayHaveGaps = pos > 0;
}

/// A shorter round has other places, also for the cells that are left.
void DlgEndlessScrollView::_UpdateCells()
{
    HOOK_OVER_VOID(DlgScrollView::_UpdateCells(), this);
    const engine::Ref<DlgEndlessScrollView> keep = this;
    DlgScrollView::_UpdateCells();
    if (mIsUpdateOnly && GetCellCount() < mCellsInRound)
        Reposition();
}

void DlgEndlessScrollView::Reposition()
{
    HOOK_OVER_VOID(DlgScrollView::Reposition(), this);
    DlgScrollView::Reposition();
    mMayHaveGaps = true;
    mCellsInRound = GetCellCount();
}

void DlgEndlessScrollView::CloseGaps()
{
    auto* const grid = dynamic_cast<DlgGridEndless*>(_uiGridBase.Get());
    if (!std::exchange(mMayHaveGaps, false) || !grid || mCellList.empty())
        return;
    if (GoesRound())
        grid->OnMove(mScrollViewPanel);
    else
        SetToPos(0);
}

void DlgEndlessScrollView::_LateUpdate()
{
    HOOK_OVER_VOID(DlgScrollView::_LateUpdate(), this);
    const engine::Ref<DlgEndlessScrollView> keep = this;
    DlgScrollView::_LateUpdate();
    FinishHiddenSlide();
    CloseGaps();
}

void DlgEndlessScrollView::ChangeView()
{
    HOOK_OVER_VOID(DlgScrollView::ChangeView(), this);
    DlgScrollView::ChangeView();
    _scrollBarType = ScrollBarShowType::NotDisplay;
}

// DlgEndlessCenterScrollView

void DlgEndlessCenterScrollView::ScrollToCell(int index, bool withAnim)
{
    HOOK_OVER_VOID(DlgEndlessScrollView::ScrollToCell(index, withAnim), this, index, withAnim);
    if (PutOff([this, index] { ScrollToCell(index); }) || !CenterTarget)
        return;
    CloseGaps();
    SpringTo(ObjectTransform(index), CenterTarget->Position(), withAnim);
}

void DlgEndlessCenterScrollView::SelectCell(int index, bool invokeCallback, bool isTweenChange)
{
    HOOK_OVER_VOID(DlgEndlessScrollView::SelectCell(index, invokeCallback, isTweenChange), this, index, invokeCallback,
                   isTweenChange);
    const engine::Ref<DlgEndlessCenterScrollView> keep = this;
    const unsigned before = mSelections;
    DlgEndlessScrollView::SelectCell(index, invokeCallback, isTweenChange);
    if (mSelections - before <= 1) // else a callback has selected another one
        ScrollToCell(index, true);
}

void DlgEndlessCenterScrollView::RecenterCell()
{
    HOOK_OVER_VOID(DlgEndlessScrollView::RecenterCell(), this);
    if (mCenterOnPosition && CenterTarget)
        SelectCell(mCenterOnPosition->GetClosestToPos(CenterTarget->Position()), true, false);
}

bool DlgEndlessCenterScrollView::CheckResourceReference()
{
    HOOK_OVER(DlgEndlessScrollView::CheckResourceReference(), this);
    return CenterTarget ? DlgEndlessScrollView::CheckResourceReference() : Refuse("CenterTarget == null");
}

void DlgEndlessCenterScrollView::ChangeView()
{
    HOOK_OVER_VOID(DlgEndlessScrollView::ChangeView(), this);
    DlgEndlessScrollView::ChangeView();
    _autoAlign = true;
}

void DlgEndlessCenterScrollView::Describe(engine::Fields& f)
{
    DlgEndlessScrollView::Describe(f);
    f("CenterTarget", CenterTarget);
}
