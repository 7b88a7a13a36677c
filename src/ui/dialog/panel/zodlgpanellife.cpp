// Showing, hiding, closing and releasing a panel.
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/widgets/events/uicamerafix.h"
#include "engine/widgets/uianchor.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/object/zodlgbackground.h"
#include "ui/dialog/uimanager.h"

using engine::Ref;

namespace
{

/// Whoever has pressed a button for one question must not answer the next one.
void PreventClicksOn(const engine::Node* layout)
{
    for (const engine::Touch& finger : engine::Input::Touches())
        if (engine::UITouch* const touch = engine::UICamera::TouchOf(finger.index);
            touch && touch->pressed && touch->pressed->IsBelow(layout))
            touch->clickNotification = engine::UITouch::ClickNotification::None;
}

} // namespace

bool ZoDlgPanel::IsShow() const
{
    HOOK_OVER(ZoDlgChild::IsShow(), this);
    return mIsShow && mShowState != UIShowState::PlayHide;
}

bool ZoDlgPanel::IsClosed() const
{
    HOOK_OVER(ZoDlgChild::IsClosed(), this);
    return mIsClosed || mWaitToClose || mIsClosing;
}

bool ZoDlgPanel::IsGone() const
{
    return IsNull() || mStellet->IsMarked();
}

void ZoDlgPanel::ActiveObj(bool isActive, bool showErrorLog)
{
    HOOK_OVER_VOID(ZoDlgChild::ActiveObj(isActive, showErrorLog), this, isActive, showErrorLog);
    // A hidden one comes back the way it went: the cache switch may have changed since.
    DlgRoot* const root = DlgRoot::Existing();
    if (root && (root->IsDlgHidden(*this) || (IsPanelUseCache() && IsShowSelf())))
        root->SetDlgHide(this, !isActive);
    else
        ZoDlgChild::ActiveObj(isActive);
}

// Showing

bool ZoDlgPanel::ActiveShow(bool isActiveShow)
{
    HOOK_OVER(ZoDlgChild::ActiveShow(isActiveShow), this, isActiveShow);
    if (mIsClosed || mIsClosing || IsGone())
        return false;
    const Ref<ZoDlgPanel> keep = this;
    if (mShowState == UIShowState::PlayHide)
        TakeHideBack();
    TryInit();
    if (mIsClosed || !ZoDlgChild::ActiveShow(isActiveShow))
        return false;
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        if (IsShow() && dlg->IsShowInHierarchy())
            dlg->ActiveShow(isActiveShow);
    if (IsShow()) // else a script has hidden or closed it on the way
        PlayOpen(isActiveShow);
    return true;
}

/// Takes back a hide whose tween is still running. The dialog has never left the screen, so no show event follows; but
/// the camera and the focus may have gone to others meanwhile.
void ZoDlgPanel::TakeHideBack()
{
    mShowState = UIShowState::Show;
    KeepPartsTogether(false);
    StopDefaultTweens();
    if (const Ref<ZoDlgBackground> background = mBackground)
        background->EnableTween(false); // the scene stays as dark as it is
    DropPendingClose();
    if (!IsShow()) // a script has heard of it, and thought otherwise
        return;
    if (AllowUIReject()) // while it was going, it neither kept others away nor was kept away
    {
        if (!UIManager::Instance().CanShow(this, false))
            return Reject();
        UIManager::Instance().Reject(this);
        if (!IsShow())
            return;
    }
    if (mSetting()->ChangeLayerOnShow)
        ForceChangeLayer();
    DlgRoot::Instance().SetShowCamera(nullptr, this);
    UIManager::Instance().FocusPanel(this);
}

void ZoDlgPanel::TryInit()
{
    HOOK_VOID(this);
    if (mIsInited)
        return;
    InitDialogWithPanel(this);
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        dlg->InitDialogWithPanel(this);
}

void ZoDlgPanel::PlayOpen(bool isActiveShow)
{
    const bool hasTweens = WithDefaultAnim();
    if (hasTweens && mShowState == UIShowState::PlayOpen)
        return;
    mShowState = UIShowState::Show;
    if (!hasTweens || !isActiveShow)
        return;
    StopDefaultTweens(); // only one runs at a time
    mShowState = UIShowState::PlayOpen;
    engine::UIAnchor::UpdateLatecomers(); // now, since they place themselves once, and the tween will carry them
    if (!IsShow())                        // their events reach scripts
        return;
    HoldLateParts(true);
    mHasOpenTween = mSetting()->TweenSetting.PlayWhenShow && PlayTween(static_cast<int>(UIDefaultTweenID::PANEL), true,
                                                                       {this, &ZoDlgPanel::PanelShowTweenOnFinish});
    if (mHasOpenTween)
        mOpenTweens = GetDefaultTweens();
    else
        PanelShowTweenOnFinish();
}

void ZoDlgPanel::PanelShowTweenOnFinish()
{
    HOOK_VOID(this);
    const bool isOpening = mShowState == UIShowState::PlayOpen;
    if (isOpening || mShowState == UIShowState::Show) // others may have kept it away on its way
        HoldLateParts(false);
    if (!isOpening)
        return;
    mShowState = UIShowState::Show;
    mHasOpenTween = false;
}

/// Keeps what is first shown on the way in its place until the open tween has brought the dialog in.
void ZoDlgPanel::HoldLateParts(bool isHeld)
{
    for (const Ref<engine::UIAnchor>& anchor : mUIAnchors.value_or(Anchors()))
        if (anchor)
            anchor->runOnlyOnce = !isHeld || !anchor->IsEnabled();
}

void ZoDlgPanel::TryOnPreInit()
{
    HOOK_OVER_VOID(ZoDlgChild::TryOnPreInit(), this);
    if (!mIsCalledOnPreInit)
        ForceChangeLayer();
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        dlg->TryOnPreInit();
    ZoDlgChild::TryOnPreInit();
}

void ZoDlgPanel::TryOnPostInit()
{
    HOOK_OVER_VOID(ZoDlgChild::TryOnPostInit(), this);
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        dlg->TryOnPostInit();
    ZoDlgChild::TryOnPostInit();
}

void ZoDlgPanel::OnShow()
{
    HOOK_OVER_VOID(ZoDlgChild::OnShow(), this);
    const Ref<ZoDlgPanel> keep = this;
    const auto isStillShown = [this, hideEvents = mHideEvents]
    { return hideEvents == mHideEvents && !mIsClosed && !IsGone(); };
    ZoDlgChild::OnShow();
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        if (isStillShown() && dlg->IsShow())
            dlg->TryOnShow();
    if (isStillShown() && mSetting()->ChangeLayerOnShow && !mIsFirstShow)
        ForceChangeLayer();
    if (isStillShown()) // the top dialog gets the focus, which may be this one by now
        UIManager::Instance().FocusPanel(this);
    if (!isStillShown())
        return;
    DlgRoot::Instance().SetShowCamera(nullptr, this); // it may have gone off since the dialog got its place
    mIsFirstShow = false;
    RegisterOuterAreaEvent(true);
    EnableBackgroundEffect(true);
    ChangeSceneSoundVolume(true);
}

void ZoDlgPanel::OnPostInit()
{
    HOOK_OVER_VOID(ZoDlgChild::OnPostInit(), this);
    ZoDlgChild::OnPostInit();
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        dlg->TryOnPostInit();
}

// Hiding

void ZoDlgPanel::Hide()
{
    HOOK_OVER_VOID(ZoDlgChild::Hide(), this);
    const Ref<ZoDlgPanel> keep = this;
    SetIsActiveHide(true);
    if (mIsClosing)
        return;
    DropPendingClose();
    if (!mIsShow)
        return;
    if (WithDefaultAnim())
        PlayHide();
    else
        RealHide();
}

void ZoDlgPanel::PlayHide()
{
    HOOK_VOID(this);
    if (mShowState == UIShowState::PlayHide || !WithDefaultAnim())
        return;
    const Ref<ZoDlgPanel> keep = this;
    mShowState = UIShowState::PlayHide;
    if (IsShowBackground())
        msLastLeaving = this;
    mCurHideTime = 0;
    KeepPartsTogether(true);
    // Those that arrive from now on have to be put in place again: the hide tween may carry them off.
    std::erase_if(mOpenTweens, [](const auto& tween) { return !tween || !tween->IsEnabled(); });
    mHasHideTween = mSetting()->TweenSetting.PlayWhenHide;
    if (!mHasHideTween ||
        !PlayTween(static_cast<int>(UIDefaultTweenID::TWEEN_HIDE), true, {this, &ZoDlgPanel::PanelHideTweenOnFinish}))
        PanelHideTweenOnFinish();
}

/// A hide tween that is left alone would go on with the next show, and take the dialog out of sight. What it has done
/// is undone here, since a dialog that the exclusion rules bring back has no open tween to do that. The open tween goes
/// to its end: one that slides a window in to where it stands would find it on its way next time.
void ZoDlgPanel::StopDefaultTweens()
{
    const bool hasLeft = std::exchange(mHasHideTween, false);
    if (hasLeft)
        StopTweensAt(UIDefaultTweenID::TWEEN_HIDE, 0);
    if (std::exchange(mHasOpenTween, false))
        StopTweensAt(UIDefaultTweenID::PANEL, 1);
    for (const Ref<engine::UITweener>& tween : std::exchange(mOpenTweens, {}))
        if (tween && (hasLeft || tween->IsEnabled()))
        {
            tween->Enable(false);
            tween->Sample(1, false);
        }
    HoldLateParts(false);
}

void ZoDlgPanel::StopTweensAt(UIDefaultTweenID id, float factor)
{
    const int group = static_cast<int>(id);
    StopTween(group);
    for (const Ref<engine::UITweener>& tween : GetComponentsInChildren<engine::UITweener>(true, true))
        if (tween && tween->tweenGroup == group)
            tween->Sample(factor, false);
}

void ZoDlgPanel::PanelHideTweenOnFinish()
{
    HOOK_VOID(this);
    if (mShowState != UIShowState::PlayHide)
        return;
    if (mWaitToClose)
        RealClose();
    else
        RealHide();
}

void ZoDlgPanel::RealHide()
{
    HOOK_VOID(this);
    if (mIsClosed)
        return;
    const Ref<ZoDlgPanel> keep = this;
    mShowState = UIShowState::Hide;
    mCurHideTime = 0;
    StopDefaultTweens();
    if (DlgRoot* const root = DlgRoot::Existing(); root && mSetting() && mSetting()->ChangeLayerOnHide)
        root->ChangeLayerOnHideDlg(this);
    ZoDlgChild::Hide();
}

void ZoDlgPanel::OnHide()
{
    HOOK_OVER_VOID(ZoDlgChild::OnHide(), this);
    const Ref<ZoDlgPanel> keep = this;
    ++mHideEvents;
    ZoDlgChild::OnHide();
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        if (dlg->IsShow())
        {
            dlg->ClearOnShowCount(true, true);
            dlg->TryOnHide(); // its own node, which goes off as well, asks for the same event
        }
    const bool wasHiding = mShowState == UIShowState::PlayHide;
    if (!mIsClosed)
        mShowState = UIShowState::Hide;
    UIManager::Instance().FocusPanel(this);
    RegisterOuterAreaEvent(false);
    EnableBackgroundEffect(false);
    ChangeSceneSoundVolume(false);

    // The node was switched off in the middle of the hide tween, whose end would find another state.
    if (mWaitToClose)
        RealClose();
    else if (wasHiding)
        RealHide();
}

void ZoDlgPanel::Update()
{
    HOOK_OVER_VOID(ZoDlgChild::Update(), this);
    ZoDlgChild::Update();
    if (mShowState == UIShowState::PlayHide && mSetting() && mSetting()->TweenSetting.ActiveHideTimeLimit() &&
        (mCurHideTime += engine::Time::UnscaledFrame()) >= mSetting()->TweenSetting.MaxHideTime)
        PanelHideTweenOnFinish();
    if (mIsBeginBackgroundEffectShowDealy &&
        (mCurBackgroundEffectShowDealyTime += engine::Time::UnscaledFrame()) > mTotalBackgroundEffectShowDealyTime)
    {
        mIsBeginBackgroundEffectShowDealy = false;
        RealEnableBackgroundEffect(true);
    }
}

// Closing

void ZoDlgPanel::Close()
{
    HOOK_OVER_VOID(ZoDlgChild::Close(), this);
    const Ref<ZoDlgPanel> keep = this;
    if (!BeginClose())
        return;
    if (mIsShow && WithDefaultAnim() && IsShowInHierarchy())
        PlayHide();
    else
        RealClose();
}

void ZoDlgPanel::CloseImmediately()
{
    HOOK_VOID(this);
    const Ref<ZoDlgPanel> keep = this;
    if (BeginClose())
        RealClose();
}

/// Takes the dialog out of the registry; false when there is nothing more to do now.
bool ZoDlgPanel::BeginClose()
{
    if (IsInCreation())
    {
        mClosesAfterCreation = true;
        return false;
    }
    if (mIsClosed || mIsClosing)
        return false;
    UIManager& manager = UIManager::Instance();
    if (!std::exchange(mWaitToClose, true))
        mWasRegistered = manager.GetDlgPanel(mPanelName) == this;
    manager.RemoveDialogData(mPanelName, this);
    return mWaitToClose; // the scripts have heard of it, and may have answered
}

void ZoDlgPanel::DropPendingClose()
{
    if (!std::exchange(mWaitToClose, false) || !mWasRegistered)
        return;
    if (UIManager& manager = UIManager::Instance(); !manager.GetDlgPanel(mPanelName))
        manager.AddDialogData(mPanelName, this);
}

void ZoDlgPanel::RealClose()
{
    HOOK_VOID(this);
    if (mIsClosed || std::exchange(mIsClosing, true))
        return;
    const Ref<ZoDlgPanel> keep = this;
    mWaitToClose = false;
    // In the late step it has no sub-dialogs any more, and what they kept away would wait for ever.
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        UIManager::Instance().RecoverReject(dlg);
    RealHide();
    mIsClosed = true;
    mShowState = UIShowState::Close;
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        dlg->Close();
    if (KeepsLayout())
        SetDestroy();
    else
        DestroyStellet();
    TryRelease(false);
    mIsClosing = false;
}

bool ZoDlgPanel::KeepsLayout() const
{
    return IsPanelUseCache() && !IsGone() && UIManager::Instance().GetClosedDialog(mPanelName) == this;
}

void ZoDlgPanel::SetDestroy()
{
    HOOK_VOID(this);
    PreventClicksOn(mStellet);
    UIEffectNode::EndAll(mStellet);
    if (DlgRoot* const root = DlgRoot::Existing())
        root->SetDlgDestory(this, true);
}

void ZoDlgPanel::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgChild::OnRelease(), this);
    ZoDlgChild::OnRelease();
    mHandledBgPanels.clear();
    for (Ref<ZoDlgButton>* const button : {&BackButton, &CloseButton})
        if (*button)
            std::exchange(*button, nullptr)->TryRelease(false);
    for (const Ref<ZoDlgChild>& dlg : std::exchange(mDlgs, {}))
        dlg->TryRelease(false);
    for (const Ref<ZoDlgTexture>& texture : std::exchange(mLoadTextures, {}))
        texture->TryRelease(false);
    childWivelObjects.ReleaseAll();
    engine::UICameraFix::RemoveOnScreenResize(this);
    LeaveScreen();
    if (!KeepsLayout())
        ReleaseLayout();
}

void ZoDlgPanel::ReleaseLayout()
{
    if (mBackground)
        std::exchange(mBackground, nullptr)->TryRelease(false);
    mWidgetLayouts.clear();
    mDefaultTweens.reset();
    mUIAnchors.reset();
    mChildSettings.reset();
    mUIPanels.reset();
    mPanel = nullptr;
    mLayout.Release();
}
