#pragma once

#include "update/dialogs/dlgmsgboxbase.h"

class DlgUpdateMsgBoxSetting : public DlgMsgBoxBaseSetting
{
};

/// The message box of the update dialogs. Both buttons hide it.
class DlgUpdateMsgBox : public DlgMsgBoxBase
{
public:
    void OnClickOK() override { AnswerAndHide(MB_BUTTON::OK); }
    void OnClickCancel() override { AnswerAndHide(MB_BUTTON::CANCLE); }

private:
    void AnswerAndHide(MB_BUTTON button);
};
