#include "update/dialogs/dlgupdatemsgbox.h"

#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

const auto updateMsgBoxSettingType =
    engine::Register<DlgUpdateMsgBoxSetting>("DlgUpdateMsgBoxSetting").Base<DlgMsgBoxBaseSetting>();
const auto updateMsgBoxClass =
    WrapperClass<DlgUpdateMsgBox, DlgMsgBoxBase>("DlgUpdateMsgBox").OfSetting<DlgUpdateMsgBoxSetting>();

} // namespace

void DlgUpdateMsgBox::AnswerAndHide(MB_BUTTON button)
{
    const engine::Ref<DlgUpdateMsgBox> keep = this;
    Answer(button);
    Hide();
}
