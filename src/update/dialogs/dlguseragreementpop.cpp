#include "update/dialogs/dlguseragreementpop.h"

#include "engine/core/application.h"
#include "engine/core/fields.h"
#include "engine/core/preferences.h"
#include "engine/widgets/text/uilabel.h"
#include "platform/sdk/sdkman.h"
#include "script/hook.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "update/dialogs/settingorempty.h"
#include "update/zoupdateutil.h"

namespace
{

const auto agreementSettingType =
    engine::Register<DlgUserAgreementPopSetting>("DlgUserAgreementPopSetting").Base<DlgPanelSetting>();
const auto agreementClass = WrapperClass<DlgUserAgreementPop, ZoDlgResourcePanel>("DlgUserAgreementPop");

} // namespace

DlgUserAgreementPopSetting::DlgUserAgreementPopSetting() = default;
DlgUserAgreementPopSetting::~DlgUserAgreementPopSetting() = default;

void DlgUserAgreementPopSetting::Describe(engine::Fields& f)
{
    DlgPanelSetting::Describe(f);
    f("BtnAccept", BtnAccept);
    f("BtnReject", BtnReject);
}

DlgUserAgreementPop::DlgUserAgreementPop() = default;
DlgUserAgreementPop::~DlgUserAgreementPop() = default;

void DlgUserAgreementPop::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnCreate(), this);
    ZoDlgResourcePanel::OnCreate();
    const auto setting = SettingOrEmpty<DlgUserAgreementPopSetting>(*this);
    _BtnAccept = MakeWrapper<ZoDlgButton>(this, setting->BtnAccept.Get());
    _BtnReject = MakeWrapper<ZoDlgButton>(this, setting->BtnReject.Get());
}

void DlgUserAgreementPop::OnInit()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnInit(), this);
    ZoDlgResourcePanel::OnInit();
    if (_BtnAccept)
        _BtnAccept->SetOnClickCallback({this, &DlgUserAgreementPop::OnClickOK});
    if (_BtnReject)
        _BtnReject->SetOnClickCallback({this, &DlgUserAgreementPop::OnClickCancel});
    for (engine::UILabel* const label : GetStellet()->GetAllBelow<engine::UILabel>(true))
        if (const std::optional<std::string> text = ZoUpdateUtil::GetText(label->text())) // the layout names its key
            label->text(*text);
}

void DlgUserAgreementPop::OnClickOK()
{
    HOOK_VOID(this);
    engine::Preferences::SetInt("FIRST_LOGIN_READ_AGREEMENT", 1);
    engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 1); // the one that the SDK asks for
    if (SDKMan* const sdk = SDKMan::GetInstance())
        sdk->InitSDK();
    Close();
}

void DlgUserAgreementPop::OnClickCancel()
{
    HOOK_VOID(this);
    engine::Application::Quit();
    Close();
}
