#include "ui/lists/scroll/dlgendlessscrollview.h"

#include "engine/core/fields.h"
#include "engine/widgets/uipanel.h"
#include "script/hook.h"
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
