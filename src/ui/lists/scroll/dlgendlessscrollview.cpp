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
    SpringTo(ObjectTransform(index), EdgePlace(false), withAnim);
}

/// The cells stay in order, also in a list that is shorter than the view.
void DlgEndlessScrollView::SetToPos(float pos)
{
    HOOK_OVER_VOID(DlgScrollView::SetToPos(pos), this, pos);
    const engine::Ref<engine::UIPanel> panel = mScrollViewPanel;
    if (panel)
        panel->callOnMoveWhenClipRegionChangeThisTime = false;
    DlgScrollView::SetToPos(pos);
    if (panel)
        panel->callOnMoveWhenClipRegionChangeThisTime = true;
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

/// A layout puts the cells back in one row from the first to the last, wherever the view has gone. This row begins
/// where the round in view did, so that the view goes on showing the same cells, and then closes around it.
void DlgEndlessScrollView::Reposition()
{
    HOOK_OVER_VOID(DlgScrollView::Reposition(), this);
    const engine::Ref<DlgEndlessScrollView> keep = this;
    const DlgGridBase::SlideHold hold(_uiGridBase);
    const auto placeOf = [this](int position)
    { return ObjectTransform(position) ? ObjectTransform(position)->LocalPosition()[Axis()] : 0; };
    // New cells lie on each other, and the only one that is left of others looks the same.
    const bool hasOnlyLost = mIsUpdateOnly && GetCellCount() < mCellsInRound;
    const bool isFilledAnew = !hasOnlyLost && placeOf(0) == placeOf(CellsPerLine());
    DlgScrollView::Reposition();

    const int linesBefore = (std::exchange(mCellsInRound, GetCellCount()) - 1) / CellsPerLine() + 1;
    const float first = placeOf(0), line = placeOf(CellsPerLine()) - first;
    const float start = std::exchange(mRoundStart, first);
    const engine::Ref grid = dynamic_cast<DlgGridEndless*>(_uiGridBase.Get());
    if (!grid)
        return;
    if (!GoesRound())
        return SetToPos(0);
    if (isFilledAnew)
        return;
    if (line != 0 && linesBefore > 0)
    {
        const float linesToMiddle = ((_viewCenter + GetViewCenter() - _firstCellPos)[Axis()] - start) / line;
        mRoundStart = start + std::floor((linesToMiddle + 0.5f) / linesBefore) * linesBefore * line;
        engine::vec3 way(0);
        way[Axis()] = mRoundStart - first;
        ForEachCell([&](DlgCellSetting& cell, int) { cell.SetLocalPos(cell.GetTransform().LocalPosition() + way); });
    }
    grid->OnMove(mScrollViewPanel);
}

void DlgEndlessScrollView::_LateUpdate()
{
    HOOK_OVER_VOID(DlgScrollView::_LateUpdate(), this);
    const engine::Ref<DlgEndlessScrollView> keep = this;
    DlgScrollView::_LateUpdate();
    FinishHiddenSlide();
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
    if (!PutOff([this, index] { ScrollToCell(index); }) && CenterTarget)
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
