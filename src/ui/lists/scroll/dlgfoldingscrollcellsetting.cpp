/*
 * Opens and closes the content under a list header as the header is selected. A selection goes
 * through ChangeFoldState to Open or Close, which start the tweens, turn the fold flag and tell
 * first the list, then the cell's own callback. The end of the tweens, or SkipTween where none
 * plays, leads to OnExtendFinished, which hides a closed content. The steps share that flag, and
 * since a callback may turn it on the way, it is read again after the list has been told.
 */
#include "ui/lists/scroll/dlgfoldingscrollcellsetting.h"

#include "engine/core/fields.h"
#include "engine/widgets/tween/transformtweens.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "engine/widgets/tween/widgettweens.h"
#include "script/hook.h"
#include "ui/dialog/uitypes.h"
#include "ui/lists/scroll/dlgfoldingscrollview.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto foldingCellType =
    engine::Register<DlgFoldingScrollCellSetting>("DlgFoldingScrollCellSetting").Base<DlgScrollCellSetting>();
const auto foldingFitCellType =
    engine::Register<DlgFoldingFitContentScrollCellSetting>("DlgFoldingFitContentScrollCellSetting")
        .Base<DlgFoldingScrollCellSetting>();

// OnInit gives this group to the content's tweeners and PlayExtendTween plays it, so both have to
// use the same number.
constexpr int FOLDING_GROUP = static_cast<int>(UIDefaultTweenID::FOLDING_VIEW);

} // namespace

void DlgFoldingScrollCellSetting::SetFoldingTime(float foldingTime)
{
    HOOK_VOID(this, foldingTime);
    mFoldingTime = foldingTime;
    // The tweeners are null until OnInit has found them.
    for (engine::UITweener* tweener : {mTweenAlpha.Get(), mTweenScale.Get()})
        if (tweener)
            tweener->duration = mFoldingTime;
}

void DlgFoldingScrollCellSetting::SetOnExtendCallback(const OnEctendDelegate& callback)
{
    HOOK_VOID(this, callback);
    mOnExtendDelegate = callback;
}

void DlgFoldingScrollCellSetting::OnSelected(bool isSelected)
{
    HOOK_OVER_VOID(DlgScrollCellSetting::OnSelected(isSelected), this, isSelected);
    // Holds a reference across the callbacks below, as members are still used after them.
    const engine::Ref<DlgFoldingScrollCellSetting> keep = this;
    DlgScrollCellSetting::OnSelected(isSelected);
    ChangeFoldState(isSelected);
}

void DlgFoldingScrollCellSetting::ChangeFoldState(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    const engine::Ref<DlgFoldingScrollCellSetting> keep = this;
    // A closed cell that is deselected stays closed. In all other cases the state turns: an open
    // cell closes whether it is deselected or selected once more.
    if (!_enableFolding || (mIsFolding && !isSelected))
        return;
    if (mIsFolding)
        Open();
    else
        Close();
    if (!IsShowInHierarchy()) // where no tween plays
        SkipTween();
}

void DlgFoldingScrollCellSetting::Open()
{
    PlayExtendTween(true);
    mIsFolding = false;
    if (const engine::Ref view = dynamic_cast<DlgFoldingScrollView*>(ParentView()))
    {
        view->NotifyStartExtend(true);
        if (mIsFolding) // the callback has closed it again
            return;
        if (view && view->_scrollToCellOnExtend && !view->IsRefreshing())
            view->DelayScrollToCell(Index(), true);
    }
    OnExtend(true);
}

void DlgFoldingScrollCellSetting::Close()
{
    PlayExtendTween(false);
    const engine::Ref view = dynamic_cast<DlgFoldingScrollView*>(ParentView());
    // Asked while this cell still counts as open: NeedResetToEnd wants at least one open cell, so
    // after the flag is set the closing of the only open group would get no scroll.
    if (view && !view->IsRefreshing() && view->NeedResetToEnd(Index()))
        view->DelayScrollToEnd();
    mIsFolding = true; // before any callback, which would else close it again and again
    if (view)
        view->NotifyStartExtend(false);
    // If the callback has opened the cell again, Open has already reported true, and a late false
    // would contradict it.
    if (mIsFolding)
        OnExtend(false);
}

void DlgFoldingScrollCellSetting::OnExtend(bool isExtend)
{
    HOOK_VOID(this, isExtend);
    // Until OnExtendFinished sets this, the list takes the group for moving and gives it a plain
    // update instead of a refresh.
    mIsFoldingFinish = false;
    ProcessAllDefaultTween();
    if (isExtend)
        ShowTweenObj(true);
    mOnExtendDelegate(isExtend);
}

void DlgFoldingScrollCellSetting::OnExtendFinished(bool isExtend)
{
    HOOK_VOID(this, isExtend);
    mIsFoldingFinish = true;
    // The content goes only at the end, so that it can be seen shrinking.
    if (!isExtend)
        ShowTweenObj(false);
}

void DlgFoldingScrollCellSetting::PlayExtendTween(bool isForward)
{
    HOOK_VOID(this, isForward);
    // Closing needs the content active too, since it may have been hidden before.
    ShowTweenObj(true);
    if (_tweenTrans)
        ZoUITools::PlayTween(GetNode(), FOLDING_GROUP, isForward,
                             {this, &DlgFoldingScrollCellSetting::PlayTweenCallback}, false, false);
}

void DlgFoldingScrollCellSetting::SkipTween()
{
    for (const auto& tweener : {mTweenAlpha, mTweenScale})
        if (tweener)
        {
            // Stopped first, so that it doesn't move the content on. The tween runs from closed to
            // open, so a closed cell takes its beginning and an open one its end.
            tweener->Enable(false);
            tweener->ForceResetToBeginning(mIsFolding, true);
        }
    OnExtendFinished(!mIsFolding);
}

// Hooks itself to the first tweener that still runs and is called again when that ends, so the
// fold is finished only when neither runs.
void DlgFoldingScrollCellSetting::PlayTweenCallback()
{
    HOOK_VOID(this);
    // A tween that a script plays on the cell itself, such as that of an arrow, ends the play but not these.
    for (const auto& tweener : {mTweenAlpha, mTweenScale})
        if (tweener && tweener->IsEnabled())
            return tweener->onFinished.Add({this, &DlgFoldingScrollCellSetting::PlayTweenCallback}, true);
    // Goes by the state at this moment, not by the one that started the play, as the cell may have
    // been turned back meanwhile.
    OnExtendFinished(!mIsFolding);
}

void DlgFoldingScrollCellSetting::ShowTweenObj(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (_tweenTrans)
        _tweenTrans->GetNode()->Activate(isShow);
}

void DlgFoldingScrollCellSetting::Renew()
{
    DlgScrollCellSetting::Renew();
    // Set directly, so a reused cell closes without any fold callback.
    mIsFolding = true;
    SkipTween();
}

void DlgFoldingScrollCellSetting::OnInit()
{
    HOOK_OVER_VOID(DlgScrollCellSetting::OnInit(), this);
    DlgScrollCellSetting::OnInit();
    if (auto* const play = Get<engine::UIPlayTween>())
    {
        // Without a trigger of its own the component leaves the start to PlayExtendTween.
        play->trigger = engine::UIPlayTween::Trigger::None;
        play->playDirection = engine::UIPlayTween::Direction::Forward;
    }
    if (!_tweenTrans)
        return;
    mTweenAlpha = _tweenTrans->Get<engine::TweenAlpha>();
    mTweenScale = _tweenTrans->Get<engine::TweenScale>();
    for (engine::UITweener* tweener : {mTweenAlpha.Get(), mTweenScale.Get()})
        if (tweener)
            tweener->tweenGroup = FOLDING_GROUP;
    if (mIsFolding) // a cell hears of its selection before this
        ShowTweenObj(false);
}

void DlgFoldingScrollCellSetting::OnRelease()
{
    HOOK_OVER_VOID(DlgScrollCellSetting::OnRelease(), this);
    DlgScrollCellSetting::OnRelease();
    mOnExtendDelegate = nullptr;
}

void DlgFoldingScrollCellSetting::Dead()
{
    mOnExtendDelegate = nullptr;
    mTweenAlpha = mTweenScale = nullptr;
    DlgScrollCellSetting::Dead();
}

void DlgFoldingScrollCellSetting::Describe(engine::Fields& f)
{
    DlgScrollCellSetting::Describe(f);
    f("_tweenTrans", _tweenTrans);
    f("_enableFolding", _enableFolding);
}
