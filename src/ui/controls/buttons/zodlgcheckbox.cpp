/*
 * Defines the script-facing check box wrapper, which adds the checked state and its callback to
 * ZoDlgButton by forwarding to a DlgCheckBox component.
 */
#include "ui/controls/buttons/zodlgcheckbox.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
// The second template argument repeats the C++ base class, so the two must be changed together.
const auto checkBoxWrappers =
    WrapperClass<ZoDlgCheckBox, ZoDlgButton>("ZoDialog.ZoDlgCheckBox").OfSetting<DlgCheckBox>("DlgCheckBox");
} // namespace

// Without a component IsChecked answers false, the same as for an unchecked box.
FORWARD(ZoDlgCheckBox, mCheckBox, SetChecked, (bool isChecked, bool invokeCallback), isChecked, invokeCallback)
FORWARD_QUERY(ZoDlgCheckBox, mCheckBox, bool, IsChecked, false)
FORWARD(ZoDlgCheckBox, mCheckBox, SetOnCheckCallback, (const DlgCheckBox::DelegateCheckBox& callback), callback)
