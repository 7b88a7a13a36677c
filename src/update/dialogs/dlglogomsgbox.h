#pragma once

#include "update/dialogs/dlgmsgboxbase.h"

class DlgLogoMsgBoxSetting : public DlgMsgBoxBaseSetting
{
};

/// The message box of the logo. After OK it stays until its owner hides it, and cancel closes it. Scripts can hook
/// everything that it does.
class DlgLogoMsgBox : public DlgMsgBoxBase
{
public:
    void Init(const std::string& title, const std::string& text, MB_STYLE style, bool btnPosChange,
              const DelegateMsgBox& msgBoxCallback, const std::any& info1 = {}, const std::any& info2 = {},
              const std::any& info3 = {}) override;
    void ChangeStyle(MB_STYLE style, bool btnPosChange) override;
    void ChangeEmotion(const Emotion& emotion) override;
    void SetPos(const MsgBoxPos& pos) override;

    void OnClickOK() override;
    void OnClickCancel() override;
    void OnClickBackground() override;

    void OnCreate() override;
    void OnRelease() override;
    void OnInit() override;
};
