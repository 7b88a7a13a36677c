/*
 * Runs the life of a dialog: initialisation, showing, hiding and closing. Show and Recover meet in
 * ActiveShow, Hide and Reject in ActiveHide; the two of a pair differ in whether the owner or the
 * exclusion rules of UIManager asked. Nearly every step can reach a script that shows, hides or
 * closes the same dialog again. The methods therefore hold a reference to themselves, and check
 * mIsShow, mIsClosed and the counter mShows after such steps before they go on.
 */
#include "ui/dialog/panel/zodlgchild.h"

#include "ui/dialog/dlgroot.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/uimanager.h"

namespace
{

const auto childClass = WrapperClass<ZoDlgChild, ZoDlgInitBase>("ZoDialog.ZoDlgChild").OfSetting<DlgChildSetting>();

} // namespace

std::string ZoDlgChild::name() const
{
    HOOK_OVER(ZoDlgObjectBase::name(), this);
    // An empty name is not kept as cached, so the node is asked again next time.
    if (mCachedName.empty())
        mCachedName = ZoDlgObjectBase::name();
    return mCachedName;
}

std::string ZoDlgChild::GetLuaFileName() const
{
    HOOK_OVER(ZoDlgObjectBase::GetLuaFileName(), this);
    return name();
}

DlgChildSetting* ZoDlgChild::mSetting() const
{
    return Wrapped<DlgChildSetting>();
}

bool ZoDlgChild::IsSameSetting(const DlgChildSetting* childSetting) const
{
    HOOK(this, childSetting);
    return IsReferenceSetting(childSetting);
}

bool ZoDlgChild::IsPanel() const
{
    HOOK(this);
    // A panel is entered as its own parent panel, which tells it from a sub-dialog.
    return ParentPanel() == this;
}

bool ZoDlgChild::AllowUIReject() const
{
    HOOK(this);
    const DlgChildSetting* const setting = mSetting();
    return setting && setting->AllowUIReject;
}

void ZoDlgChild::AllowUIReject(bool allow)
{
    HOOK_VOID(this, allow);
    if (DlgChildSetting* const setting = mSetting())
        setting->AllowUIReject = allow;
}

// Initialisation

void ZoDlgChild::InitDialog()
{
    HOOK_VOID(this);
    if (!std::exchange(mIsInited, true))
        ChangeIsShow(false, true);
}

void ZoDlgChild::InitDialogWithPanel(ZoDlgPanel* parentPanel)
{
    HOOK_VOID(this, parentPanel);
    if (std::exchange(mIsInited, true))
        return;
    // The parent must be known before ChangeIsShow, whose notification may need it.
    ParentPanel(parentPanel);
    mIsClosed = false;
    // A panel starts as hidden, whatever its node says, and waits for Show. A sub-dialog takes
    // over the state of its node. Only the flag is set here; the steps of ActiveShow are not run.
    ChangeIsShow(parentPanel != this && IsShowSelf(), true);
}

void ZoDlgChild::Reset()
{
    HOOK_OVER_VOID(ZoDlgInitBase::Reset(), this);
    ZoDlgInitBase::Reset();
    // Clearing mIsInited is what lets the next InitDialog or InitDialogWithPanel count again.
    mIsClosed = mIsInited = false;
    ParentPanel(nullptr);
    ClearChildObjects();
    ChangeIsShow(false, true);
}

// Showing and hiding

bool ZoDlgChild::Show()
{
    HOOK_OVER(ZoDlgObjectBase::Show(), this);
    return ActiveShow(true);
}

bool ZoDlgChild::Recover()
{
    HOOK(this);
    return ActiveShow(false);
}

bool ZoDlgChild::ActiveShow(bool isActiveShow)
{
    HOOK(this, isActiveShow);
    const engine::Ref<ZoDlgChild> keep = this;
    // Recorded even when the dialog is shown already, so an owner's Show turns a recovered dialog
    // into an actively shown one.
    SetIsActiveShow(isActiveShow);
    if (mIsShow)
        return true;
    const bool wasClosed = mIsClosed;
    // Dialogs outside the exclusion rules never ask UIManager. CanShow may hide others to make
    // room, so scripts can run inside this call.
    const bool isAllowed = !AllowUIReject() || UIManager::Instance().CanShow(this, !isActiveShow);
    if (mIsShow || mIsClosed != wasClosed) // by the script of a sub-dialog that the rules have just hidden
        return mIsShow;
    if (!isAllowed)
    {
        RefuseShow(isActiveShow);
        return false;
    }

    // Each of these reaches scripts, which may hide it again.
    ChangeIsShow(true, isActiveShow);
    if (mIsShow)
        ActiveObj(true);
    // Others are rejected only once this dialog really stands; if a script has hidden it by now,
    // they keep their place.
    if (mIsShow && AllowUIReject())
        UIManager::Instance().Reject(this);
    if (mIsShow)
        TryOnPreInit();
    // Still true: the result says that the rules allowed the show, not that the dialog is visible
    // now. The remaining show events are left out.
    if (!mIsShow)
        return true;
    TryOnShow();
    TryOnPostInit();
    // Comes last, so listeners meet a dialog whose own show events have run.
    CallOnShow(this);
    return true;
}

/// A script that hears of one of these steps may clear the way and show it after all.
void ZoDlgChild::RefuseShow(bool isActiveShow)
{
    // A refused request counts as well. A Hide in progress then sees that a script has asked for
    // the dialog, and leaves the mark set below alone.
    ++mShows;
    TryOnPreInit();
    if (mIsShow)
        return;
    // Marks the dialog as hidden by the rules and not by its owner.
    SetIsActiveHide(false);
    ActiveObj(false);
    if (!mIsShow && !IsClosed())
    {
        TryOnPostInit();
        TryOnHide();
    }
    // The flag is false already; the call is for the notification, and leaves mShows unchanged.
    if (!mIsShow && isActiveShow)
        ChangeIsShow(false, true);
}

void ZoDlgChild::Hide()
{
    HOOK_OVER_VOID(ZoDlgObjectBase::Hide(), this);
    const engine::Ref<ZoDlgChild> keep = this;
    // If mShows is 4 here and a script asks for the dialog during the hide, it becomes 5, and the
    // newer request's mark is kept.
    const int shows = mShows;
    SetIsActiveHide(true);
    ActiveHide(true);
    // What its script has opened on hearing of this may have hidden it by the rules, and would bring it back.
    if (shows == mShows)
        SetIsActiveHide(true);
}

void ZoDlgChild::Reject()
{
    HOOK_VOID(this);
    SetIsActiveHide(false);
    ActiveHide(false);
}

void ZoDlgChild::ActiveHide(bool isActiveHide)
{
    HOOK_VOID(this, isActiveHide);
    const engine::Ref<ZoDlgChild> keep = this;
    const int shows = mShows;
    ActiveObj(false);
    // A dialog that was hidden already has its node switched off and nothing more: no event, and
    // no recovery of others.
    if (!mIsShow || shows != mShows)
        return;
    ChangeIsShow(false, isActiveHide);
    if (!mIsShow) // else its script has shown it again
        TryOnHide();
    // Gives the dialogs that this one had pushed aside a chance to return, unless its script has
    // shown it again.
    if (!mIsShow && AllowUIReject())
        UIManager::Instance().RecoverReject(this);
}

bool ZoDlgChild::IsShow() const
{
    HOOK_OVER(ZoDlgObjectBase::IsShow(), this);
    return mIsShow;
}

void ZoDlgChild::ChangeIsShow(bool isShow, bool isActiveShowOrHide)
{
    HOOK_VOID(this, isShow, isActiveShowOrHide);
    // The flag changes before the notification, so a handler that asks IsShow gets the new state.
    mIsShow = isShow;
    mShows += isShow;
    OnIsShowChanged(isShow, isActiveShowOrHide);
}

void ZoDlgChild::SetIsActiveHide(bool isActiveHide)
{
    HOOK_VOID(this, isActiveHide);
    mIsActiveHide = isActiveHide;
}

bool ZoDlgChild::IsActiveHide() const
{
    HOOK(this);
    return mIsActiveHide;
}

void ZoDlgChild::SetIsActiveShow(bool isActiveShow)
{
    HOOK_VOID(this, isActiveShow);
    mIsActiveShow = isActiveShow;
}

bool ZoDlgChild::IsActiveShow() const
{
    HOOK(this);
    return mIsActiveShow;
}

void ZoDlgChild::Close()
{
    HOOK_VOID(this);
    const engine::Ref<ZoDlgChild> keep = this;
    const bool closesWithPanel = ParentPanel() && ParentPanel()->IsClosing();
    // When the whole panel closes, the sub-dialog is not hidden singly, so no hide event or
    // recovery starts from here.
    if (!mIsClosed && !closesWithPanel)
        Hide();
    // Set after Hide, so scripts that hear of the hide still find the dialog open.
    mIsClosed = true;
    TryRelease(false);
    if (closesWithPanel) // the layout may be used again, also when this one was released earlier
        RecoverOnCreateState();
}

bool ZoDlgChild::IsClosed() const
{
    HOOK(this);
    return mIsClosed;
}

// The camera

void ZoDlgChild::SetCameraLayer(DlgCamLayer cameraLayer)
{
    HOOK_VOID(this, cameraLayer);
    if (IsSameCameraLayer(cameraLayer))
        return;
    mCamLayer = cameraLayer;
    DlgRoot::SetViewByCamera(this, cameraLayer);
}

bool ZoDlgChild::IsSameCameraLayer(DlgCamLayer cameraLayer) const
{
    HOOK(this, cameraLayer);
    // The node's actual layer is compared too. If something else has moved the node, setting the
    // same camera layer again still takes effect.
    return cameraLayer == mCamLayer && DlgRoot::IsLayerInCamLayer(GetLayer(), cameraLayer);
}

DlgCamLayer ZoDlgChild::GetCameraLayer() const
{
    HOOK(this);
    return mCamLayer;
}

void ZoDlgChild::ResetCameraLayer()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::ResetCameraLayer);
}

// Events

void ZoDlgChild::OnCreateInternal()
{
    HOOK_OVER_VOID(ZoDlgInitBase::OnCreateInternal(), this);
    ZoDlgInitBase::OnCreateInternal();
    SaveOnCreateState();
}

// Leaves out the base's step, unlike the events around it; ZoDlgResourcePanel calls that step
// directly.
void ZoDlgChild::HandleOnShowInCreate()
{
    HOOK_OVER_VOID(ZoDlgInitBase::HandleOnShowInCreate(), this);
}

void ZoDlgChild::OnInit()
{
    HOOK_OVER_VOID(ZoDlgInitBase::OnInit(), this);
    ZoDlgInitBase::OnInit();
    Tell(&ZoDlgLuaTable::OnInit);
}

void ZoDlgChild::OnPostInit()
{
    HOOK_OVER_VOID(ZoDlgInitBase::OnPostInit(), this);
    ZoDlgInitBase::OnPostInit();
    Tell(&ZoDlgLuaTable::OnPostInit);
}

void ZoDlgChild::HandleOnHideInRelease()
{
    HOOK_OVER_VOID(ZoDlgInitBase::HandleOnHideInRelease(), this);
}

void ZoDlgChild::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgInitBase::OnRelease(), this);
    ZoDlgInitBase::OnRelease();
    RecoverOnCreateState();
}

void ZoDlgChild::SaveOnCreateState()
{
    HOOK_VOID(this);
    mIsShowSelfOnCreate = IsShowSelf();
}

void ZoDlgChild::RecoverOnCreateState()
{
    HOOK_VOID(this);
    // The node is restored only while a cached panel closes. A sub-dialog released on its own
    // keeps its node as it is, which is why Close calls this once more when the panel follows.
    if (const ZoDlgPanel* const panel = ParentPanel();
        panel && panel->IsClosing() && panel->IsPanelUseCache() && !panel->IsGone())
        SetStelletActive(mIsShowSelfOnCreate);
}
