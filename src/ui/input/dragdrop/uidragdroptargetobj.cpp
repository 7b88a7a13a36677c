/*
 * Tracks whether a dragged copy hovers over a drop target and passes enter, exit and release on to
 * script callbacks. The base class keeps the hover flag and answers whether a call changed
 * anything; the derived class runs its hover callbacks only on a yes. A release also ends the
 * hover, which clears the flag for the next drag.
 */
#include "ui/input/dragdrop/uidragdroptargetobj.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{

const auto dropTargetType = engine::Register<UIDragDropTargetObj>("UIDragDropTargetObj").Base<engine::Component>();
const auto dropTargetSettingType =
    engine::Register<UIDragDropTargetObjSetting>("UIDragDropTargetObjSetting").Base<UIDragDropTargetObj>();

} // namespace

void UIDragDropTargetObj::OnDragDropRelease()
{
    HOOK_VOID(this);
    OnDragDropHoverExit();
}

bool UIDragDropTargetObj::OnDragDropHoverEnter()
{
    HOOK(this);
    // While `interactable` is off the exchange is skipped, so the flag is not set and a later
    // enter can still count.
    return interactable && !std::exchange(mEnterHover, true);
}

bool UIDragDropTargetObj::OnDragDropHoverExit()
{
    HOOK(this);
    // The exchange comes first here: the flag is cleared even on a target that is switched off.
    return std::exchange(mEnterHover, false) && interactable;
}

void UIDragDropTargetObj::Describe(engine::Fields& f)
{
    f("interactable", interactable);
}

void UIDragDropTargetObjSetting::SetDragReleaseCallback(DragDropTargetReleaseOnCallBack callback)
{
    HOOK_VOID(this, callback);
    mReleaseOnCallBack = std::move(callback);
}

void UIDragDropTargetObjSetting::SetDragHoverEnterCallback(DragDropTargetHoverEnterCallBack callback)
{
    HOOK_VOID(this, callback);
    mHoverEnterCallBack = std::move(callback);
}

void UIDragDropTargetObjSetting::SetDragHoverExitCallback(DragDropTargetHoverExitCallBack callback)
{
    HOOK_VOID(this, callback);
    mHoverExitCallBack = std::move(callback);
}

void UIDragDropTargetObjSetting::SetInteractable(bool value)
{
    HOOK_VOID(this, value);
    interactable = value;
}

void UIDragDropTargetObjSetting::OnDragDropRelease()
{
    HOOK_OVER_VOID(UIDragDropTargetObj::OnDragDropRelease(), this);
    mReleaseOnCallBack();
    // Comes after the release callback, so a script hears of the drop first. The base calls the
    // overridden hover exit, which then runs the exit callback if a hover was on.
    UIDragDropTargetObj::OnDragDropRelease();
}

bool UIDragDropTargetObjSetting::OnDragDropHoverEnter()
{
    HOOK_OVER(UIDragDropTargetObj::OnDragDropHoverEnter(), this);
    if (UIDragDropTargetObj::OnDragDropHoverEnter())
        mHoverEnterCallBack();
    return true;
}

bool UIDragDropTargetObjSetting::OnDragDropHoverExit()
{
    HOOK_OVER(UIDragDropTargetObj::OnDragDropHoverExit(), this);
    if (UIDragDropTargetObj::OnDragDropHoverExit())
        mHoverExitCallBack();
    return true;
}

void UIDragDropTargetObjSetting::Dead()
{
    mReleaseOnCallBack = mHoverEnterCallBack = mHoverExitCallBack = nullptr;
    UIDragDropTargetObj::Dead();
}
