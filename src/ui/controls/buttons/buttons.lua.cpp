/*
 * Makes the button, check box and custom state wrappers known to scripts, together with the
 * enumerations and callback types that their methods use. Each wrapper has a Describe that lists
 * its constructors and operations, and a constant that passes it on under the class's script name.
 * All of this happens during static initialization, so nothing here has to be called.
 */
#include "ui/controls/buttons/zodlgcheckbox.h"
#include "ui/controls/buttons/zodlgcustomstate.h"

#include "script/class.h"
#include "ui/dialog/object/offerwrapper.h"

namespace
{

void Describe(script::Members<ZoDlgButton>& c)
{
    // What is common to the wrappers is offered by this helper, and each Describe here starts with
    // it.
    OfferWrapperConstructors(c);
    c.Operation("SetOnClickCallback", &ZoDlgButton::SetOnClickCallback);
    c.Operation("SetOnDoubleClickCallback", &ZoDlgButton::SetOnDoubleClickCallback);
    // A script may leave out the data. The lock callback then receives an empty value.
    c.Operation("SetOnClickLockCallback", &ZoDlgButton::SetOnClickLockCallback, script::Default(script::Value()));
    c.Operation("SetOnPressDownCallback", &ZoDlgButton::SetOnPressDownCallback);
    c.Operation("SetOnPressUpCallback", &ZoDlgButton::SetOnPressUpCallback);
    c.Operation("SetOnPressUpDetailCallback", &ZoDlgButton::SetOnPressUpDetailCallback);
    c.Operation("SetOnLongPressCallback", &ZoDlgButton::SetOnLongPressCallback);
    c.Operation("SetKeepPressTickCallback", &ZoDlgButton::SetKeepPressTickCallback);
    c.Operation("SetOnDragOutSelfCallback", &ZoDlgButton::SetOnDragOutSelfCallback);
    c.Operation("SetOnDragOverSelfCallback", &ZoDlgButton::SetOnDragOverSelfCallback);
    c.Operation("SimulateClick", &ZoDlgButton::SimulateClick);
    c.Operation("SimulatePressDown", &ZoDlgButton::SimulatePressDown);
    c.Operation("SimulatePressUp", &ZoDlgButton::SimulatePressUp);
    // SetEnable() without an argument enables, so a script has to pass false to disable.
    c.Operation("SetEnable", &ZoDlgButton::SetEnable, script::Default(true));
    c.Operation("IsEnable", &ZoDlgButton::IsEnable);
    c.Operation("LockClick", &ZoDlgButton::LockClick);
    c.Operation("UnlockClick", &ZoDlgButton::UnlockClick);
    c.Operation("SetGray", &ZoDlgButton::SetGray);
    c.Operation("IsGray", &ZoDlgButton::IsGray);
    c.Operation("SetHighlight", &ZoDlgButton::SetHighlight);
    c.Operation("IsHighlight", &ZoDlgButton::IsHighlight);
    // Only the type has a default. Whether the point shows must be said.
    c.Operation("ShowRedPoint", &ZoDlgButton::ShowRedPoint, script::Default(DlgButton::RedPointType::Red));
    c.Operation("GetRedPointType", &ZoDlgButton::GetRedPointType);
    c.Operation("IsRedPointNodeShow", &ZoDlgButton::IsRedPointNodeShow);
    c.Operation("ShowSurroundEffect", &ZoDlgButton::ShowSurroundEffect);
    c.Operation("SetCustomState", &ZoDlgButton::SetCustomState);
    c.Operation("GetCustomState", &ZoDlgButton::GetCustomState);
}
// Describe is overloaded in this namespace, and the class given to script::Class selects the one
// whose Members match. The string is the name that scripts use, so it has to stay when the C++
// class is renamed.
const script::Class<ZoDlgButton> offeredButton("ZoDialog.ZoDlgButton", Describe);

void Describe(script::Members<ZoDlgCheckBox>& c)
{
    OfferWrapperConstructors(c);
    // As with SetEnable, no argument means true.
    c.Operation("SetChecked", &ZoDlgCheckBox::SetChecked, script::Default(true));
    c.Operation("IsChecked", &ZoDlgCheckBox::IsChecked);
    c.Operation("SetOnCheckCallback", &ZoDlgCheckBox::SetOnCheckCallback);
}
const script::Class<ZoDlgCheckBox> offeredCheckBox("ZoDialog.ZoDlgCheckBox", Describe);

void Describe(script::Members<ZoDlgCustomState>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetCustomState", &ZoDlgCustomState::SetCustomState);
    c.Operation("GetCustomState", &ZoDlgCustomState::GetCustomState);
}
const script::Class<ZoDlgCustomState> offeredCustomState("ZoDialog.ZoDlgCustomState", Describe);

// These names belong to DlgButton and not to its wrapper, since the types are nested in the
// control.
const script::Enumeration<DlgButton::LockType> offeredLockType("DlgButton.LockType");
const script::Enumeration<DlgButton::RedPointType> offeredRedPointType("DlgButton.RedPointType");
const script::Enumeration<DlgButton::CustomChangesState> offeredCustomChangesState("DlgButton.CustomChangesState");
// The callback types are entered by name alone. The string is not checked against the C++ type.
const script::CallbackName offeredButtonButtonDelegate("DlgButton.ButtonDelegate");
const script::CallbackName offeredButtonButtonDetailDelegate("DlgButton.ButtonDetailDelegate");
const script::CallbackName offeredButtonButtonLockDelegate("DlgButton.ButtonLockDelegate");
const script::CallbackName offeredCheckBoxDelegateCheckBox("DlgCheckBox.DelegateCheckBox");

} // namespace
