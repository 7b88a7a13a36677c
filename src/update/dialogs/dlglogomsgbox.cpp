/*
 * Puts a hook in front of each thing that the box does, and after it runs the base class's
 * behaviour or, for OK and cancel, the answer. Each method gives the hook the box and its own
 * arguments before it changes any state. Since the base Init calls the virtual ChangeStyle and
 * ChangeEmotion, an Init reaches the hooks of those two as well.
 */
#include "update/dialogs/dlglogomsgbox.h"

#include "script/hook.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

const auto logoMsgBoxSettingType =
    engine::Register<DlgLogoMsgBoxSetting>("DlgLogoMsgBoxSetting").Base<DlgMsgBoxBaseSetting>();
const auto logoMsgBoxClass =
    WrapperClass<DlgLogoMsgBox, DlgMsgBoxBase>("DlgLogoMsgBox").OfSetting<DlgLogoMsgBoxSetting>();

} // namespace

void DlgLogoMsgBox::OnClickOK()
{
    HOOK_VOID(this);
    // Nothing touches the box after the answer, since the callback may have released it.
    Answer(MB_BUTTON::OK);
}

void DlgLogoMsgBox::OnClickCancel()
{
    HOOK_VOID(this);
    // The callback may drop the last other reference to the box, and Close still needs it
    // afterwards.
    const engine::Ref<DlgLogoMsgBox> keep = this;
    Answer(MB_BUTTON::CANCLE);
    Close();
}

// Apart from the hook a background click does nothing: no answer is given and the box stays open.
void DlgLogoMsgBox::OnClickBackground()
{
    HOOK_VOID(this);
}

void DlgLogoMsgBox::Init(const std::string& title, const std::string& text, MB_STYLE style, bool btnPosChange,
                         const DelegateMsgBox& msgBoxCallback, const std::any& info1, const std::any& info2,
                         const std::any& info3)
{
    HOOK_VOID(this, title, text, style, btnPosChange, msgBoxCallback, info1, info2, info3);
    DlgMsgBoxBase::Init(title, text, style, btnPosChange, msgBoxCallback, info1, info2, info3);
}

void DlgLogoMsgBox::ChangeStyle(MB_STYLE style, bool btnPosChange)
{
    HOOK_VOID(this, style, btnPosChange);
    DlgMsgBoxBase::ChangeStyle(style, btnPosChange);
}

void DlgLogoMsgBox::ChangeEmotion(const Emotion& emotion)
{
    HOOK_VOID(this, emotion);
    DlgMsgBoxBase::ChangeEmotion(emotion);
}

void DlgLogoMsgBox::SetPos(const MsgBoxPos& pos)
{
    HOOK_VOID(this, pos);
    DlgMsgBoxBase::SetPos(pos);
}

void DlgLogoMsgBox::OnCreate()
{
    HOOK_OVER_VOID(DlgMsgBoxBase::OnCreate(), this);
    DlgMsgBoxBase::OnCreate();
}

void DlgLogoMsgBox::OnRelease()
{
    HOOK_OVER_VOID(DlgMsgBoxBase::OnRelease(), this);
    DlgMsgBoxBase::OnRelease();
}

void DlgLogoMsgBox::OnInit()
{
    HOOK_OVER_VOID(DlgMsgBoxBase::OnInit(), this);
    DlgMsgBoxBase::OnInit();
}
