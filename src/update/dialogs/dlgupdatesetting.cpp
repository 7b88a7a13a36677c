#include "update/dialogs/dlgupdatesetting.h"

#include "engine/core/fields.h"
#include "ui/controls/buttons/dlgbutton.h"

namespace
{

const auto updateBaseSettingType =
    engine::Register<DlgUpdateBaseSetting>("Zo.Update.DlgUpdateBaseSetting").Base<DlgPanelSetting>();
const auto updateBeforeGameSettingType =
    engine::Register<DlgUpdateBeforeGameSetting>("Zo.Update.DlgUpdateBeforeGameSetting").Base<DlgUpdateBaseSetting>();
const auto updateSettingType =
    engine::Register<DlgUpdateSetting>("Zo.Update.DlgUpdateSetting").Base<DlgUpdateBaseSetting>();

} // namespace

DlgUpdateBaseSetting::DlgUpdateBaseSetting() = default;
DlgUpdateBaseSetting::~DlgUpdateBaseSetting() = default;

void DlgUpdateBaseSetting::Describe(engine::Fields& f)
{
    DlgPanelSetting::Describe(f);
    f("Connecting", Connecting);
    f("LabelCenterNotice", LabelCenterNotice);
    f("LabelBottomNotice", LabelBottomNotice);
    f("LabelLocalVersion", LabelLocalVersion);
    f("LabelServerVersion", LabelServerVersion);
    f("Updating", Updating);
    f("LabelProgress", LabelProgress);
    f("LabelDesc", LabelDesc);
    f("SliderProgress", SliderProgress);
    f("LogoAlpha", LogoAlpha);
    f("ButtonStart", ButtonStart);
    f("InitTween", InitTween);
    f("MessageBox", MessageBox);
    f("ShowText", ShowText);
    f("ButtonNO", ButtonNO);
    f("ButtonYes", ButtonYes);
    f("ButtonOK", ButtonOK);
    f("ButtonCancel", ButtonCancel);
    f("ButtonOKCenter", ButtonOKCenter);
    f("MinChangeTime", MinChangeTime);
    f("MinUpdateChangeTime", MinUpdateChangeTime);
    f("ObjPad", ObjPad);
    f("ObjPhone", ObjPhone);
    f("PlayMovieTex", PlayMovieTex);
}

void DlgUpdateSetting::Describe(engine::Fields& f)
{
    DlgUpdateBaseSetting::Describe(f);
    f("LabelTotalProgress", LabelTotalProgress);
    f("SliderTotalProgress", SliderTotalProgress);
    f("LabelProgressDesc", LabelProgressDesc);
    f("ChannelShowLabel", ChannelShowLabel);
    f("IosReviewAnim", IosReviewAnim);
}
