/*
 * Defines the script-facing button wrapper as a thin layer over a DlgButton component. The static
 * object ties the two classes together under a script name, and nearly every member is generated
 * by the forwarding macros: run the hook, fetch the component through mButton(), pass the call on.
 * The two click-lock members are written out by hand because they also report to the wrapper after
 * changing the component. The wrapper keeps no button state here, so each answer comes from the
 * component or, without one, from a fixed fallback.
 */
#include "ui/controls/buttons/zodlgbutton.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
// Constructed during static initialisation for the sake of its side effect; nothing here reads it
// afterwards.
const auto buttonWrappers =
    WrapperClass<ZoDlgButton, ZoDlgViewBase>("ZoDialog.ZoDlgButton").OfSetting<DlgButton>("DlgButton");
} // namespace

// Defaults such as setGray = true stand only in the class declaration, since C++ does not let
// these definitions repeat them. Without a component GetRedPointType answers Red while
// IsRedPointNodeShow answers false, so Red alone does not prove that a point is showing.
FORWARD(ZoDlgButton, mButton, SetOnClickCallback, (const ButtonDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetOnDoubleClickCallback, (const ButtonDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetOnClickLockCallback,
        (const DlgButton::ButtonLockDelegate& callback, const script::Value& data), callback, data)
FORWARD(ZoDlgButton, mButton, SetOnPressDownCallback, (const ButtonDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetOnPressUpCallback, (const ButtonDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetOnPressUpDetailCallback, (const DlgButton::ButtonDetailDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetOnLongPressCallback, (const ButtonDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetKeepPressTickCallback, (const ButtonDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetOnDragOutSelfCallback, (const ButtonDelegate& callback), callback)
FORWARD(ZoDlgButton, mButton, SetOnDragOverSelfCallback, (const ButtonDelegate& callback), callback)

FORWARD(ZoDlgButton, mButton, SimulateClick, ())
FORWARD(ZoDlgButton, mButton, SimulatePressDown, ())
FORWARD(ZoDlgButton, mButton, SimulatePressUp, (bool isOnBtn), isOnBtn)

FORWARD(ZoDlgButton, mButton, SetEnable, (bool isEnable, bool setGray), isEnable, setGray)
FORWARD_QUERY(ZoDlgButton, mButton, bool, IsEnable, false)
FORWARD(ZoDlgButton, mButton, SetGray, (bool isGray), isGray)
FORWARD_QUERY(ZoDlgButton, mButton, bool, IsGray, false)
FORWARD(ZoDlgButton, mButton, SetHighlight, (bool isHighlight), isHighlight)
FORWARD_QUERY(ZoDlgButton, mButton, bool, IsHighlight, false)

FORWARD(ZoDlgButton, mButton, ShowRedPoint, (bool isShow, DlgButton::RedPointType type), isShow, type)
FORWARD_QUERY(ZoDlgButton, mButton, DlgButton::RedPointType, GetRedPointType, DlgButton::RedPointType::Red)
FORWARD_QUERY(ZoDlgButton, mButton, bool, IsRedPointNodeShow, false)
FORWARD(ZoDlgButton, mButton, ShowSurroundEffect, (bool isShow), isShow)
FORWARD(ZoDlgButton, mButton, SetCustomState, (DlgButton::CustomChangesState state), state)
FORWARD_QUERY(ZoDlgButton, mButton, DlgButton::CustomChangesState, GetCustomState, DlgButton::CustomChangesState::None)

void ZoDlgButton::LockClick(DlgButton::LockType lockType)
{
    // Written out, the hook has to be placed by hand; as in the macros it comes first and gets the
    // member's arguments.
    HOOK_VOID(this, lockType);
    if (const engine::Ref button = mButton())
    {
        // The lock comes first, so whoever is notified by the next call already finds it in place.
        // Without a component neither step happens. The Ref keeps the button alive through both
        // calls.
        button->LockClick(lockType);
        OnIsShowChanged(IsShowSelf(), true);
    }
}

void ZoDlgButton::UnlockClick()
{
    // As in LockClick, the hook runs even when there is no component.
    HOOK_VOID(this);
    if (const engine::Ref button = mButton())
    {
        // No lock type is passed, so the component decides which lock ends. It must end before the
        // notification, or the listener would still see the button locked.
        button->UnlockClick();
        OnIsShowChanged(IsShowSelf(), true);
    }
}
