/*
 * Declares a button wrapper that can also be checked; it views the component it wraps as a
 * DlgCheckBox.
 */
#pragma once

#include "ui/controls/buttons/dlgcheckbox.h"
#include "ui/controls/buttons/zodlgbutton.h"

class ZoDlgCheckBox : public ZoDlgButton
{
public:
    /* Pass false for invokeCallback to ask the component for a change without the callback. */
    void SetChecked(bool isChecked, bool invokeCallback = true);
    bool IsChecked() const;
    void SetOnCheckCallback(const DlgCheckBox::DelegateCheckBox& callback);

private:
    DlgCheckBox* mCheckBox() const { return Wrapped<DlgCheckBox>(); }
};
