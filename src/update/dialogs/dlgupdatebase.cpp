#include "update/dialogs/dlgupdatebase.h"

#include "foundation/zomultipackage.h"
#include "frame/zoengineutil.h"
#include "resources/zowwwutil.h"
#include "ui/anim/wrappers/zodlgtweenkinds.h"
#include "ui/controls/input/zodlgslider.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/dialog/uimanager.h"
#include "update/dialogs/dlgupdatemsgbox.h"
#include "update/dialogs/dlgupdatesetting.h"
#include "update/dialogs/settingorempty.h"
#include "update/zoupdateutil.h"

namespace
{

const auto updateBaseDialogClass = WrapperClass<DlgUpdateBase, ZoDlgResourcePanel>("Zo.Update.DlgUpdateBase");

void ShowVersion(ZoDlgLabel& label, const VersionInfo& version, const char* formatKey)
{
    label.Show(version.ExistVersionInfo());
    label.text(version.GetVersionString(ZoUpdateUtil::GetText(formatKey).value_or("")));
}

} // namespace

DlgUpdateBase::DlgUpdateBase() = default;
DlgUpdateBase::~DlgUpdateBase() = default;

void DlgUpdateBase::OnCreate()
{
    ZoDlgResourcePanel::OnCreate();
    const auto setting = SettingOrEmpty<DlgUpdateBaseSetting>(*this);
    Connecting = ZoDlgStellet::Of(this, setting->Connecting);
    Updating = ZoDlgStellet::Of(this, setting->Updating);
    InitTween = ZoDlgStellet::Of(this, setting->InitTween);
    LabelCenterNotice = MakeWrapper<ZoDlgLabel>(this, setting->LabelCenterNotice.Get());
    LabelBottomNotice = MakeWrapper<ZoDlgLabel>(this, setting->LabelBottomNotice.Get());
    LabelLocalVersion = MakeWrapper<ZoDlgLabel>(this, setting->LabelLocalVersion.Get());
    LabelServerVersion = MakeWrapper<ZoDlgLabel>(this, setting->LabelServerVersion.Get());
    LabelDesc = MakeWrapper<ZoDlgLabel>(this, setting->LabelDesc.Get());
    LabelProgress = MakeWrapper<ZoDlgLabel>(this, setting->LabelProgress.Get());
    ShowText = MakeWrapper<ZoDlgLabel>(this, setting->ShowText.Get());
    SliderProgress = MakeWrapper<ZoDlgSlider>(this, setting->SliderProgress.Get());
    LogoAlpha = MakeWrapper<ZoDlgTweenAlpha>(this, setting->LogoAlpha.Get());
    ButtonNO = MakeWrapper<ZoDlgLabel>(this, setting->ButtonNO.Get());
    ButtonYes = MakeWrapper<ZoDlgLabel>(this, setting->ButtonYes.Get());
    ButtonOK = MakeWrapper<ZoDlgLabel>(this, setting->ButtonOK.Get());
    ButtonCancel = MakeWrapper<ZoDlgLabel>(this, setting->ButtonCancel.Get());
    ButtonOKCenter = MakeWrapper<ZoDlgLabel>(this, setting->ButtonOKCenter.Get());
    ObjPad = MakeWrapper<ZoDlgTexture>(this, setting->ObjPad.Get());
    ObjPhone = MakeWrapper<ZoDlgTexture>(this, setting->ObjPhone.Get());
    PlayMovieTex = MakeWrapper<ZoDlgTexture>(this, setting->PlayMovieTex.Get());
    MessageBox = GetDlgChild<DlgUpdateMsgBox>();
}

void DlgUpdateBase::OnInit()
{
    ZoDlgResourcePanel::OnInit();
    mBeginInit = mBeginLogoAlpha = false;
    SliderProgress->value(0);
    const bool isPhone = UIManager::Instance().IsPhone();
    ObjPad->Show(!isPhone);
    ObjPhone->Show(isPhone);
}

void DlgUpdateBase::OnRelease()
{
    ZoDlgResourcePanel::OnRelease();
    mSendDic.clear();
    MessageBox = nullptr;
}

float DlgUpdateBase::MinChangeTime() const
{
    return SettingOrEmpty<DlgUpdateBaseSetting>(*this)->MinChangeTime;
}

float DlgUpdateBase::MinUpdateChangeTime() const
{
    return SettingOrEmpty<DlgUpdateBaseSetting>(*this)->MinUpdateChangeTime;
}

void DlgUpdateBase::SetTextureForMultiPackageInReview(const Action& callback)
{
    const std::string path = ZoMultiPackage::Get().GetMultiPackUpdateBg().value_or("");
    // A load that finds nothing never answers, and the update waits for the answer.
    if (ObjPad->IsNull() || path.empty() || ZoWWWUtil::GetBundleFilePathForLoadFromFile(path).empty())
        return callback();
    ObjPhone->LoadTextureFromStreamingAssets(path, {});
    ObjPad->LoadTextureFromStreamingAssets(path, [callback](ZoDlgTexture*) { callback(); });
}

// The steps of a frame

void DlgUpdateBase::SetSessionInfo(const InfoParam& param)
{
    const bool isConnecting = param.Session == UpdateSession::Connecting;
    const bool isOver = param.Session == LastSession();
    Connecting->Show(isConnecting);
    Updating->Show(!isConnecting);
    InitTween->Show(isOver);
    if (isConnecting)
    {
        LabelLocalVersion->Show(ShowsVersionsWhileConnecting());
        LabelServerVersion->Show(ShowsVersionsWhileConnecting());
        return SetCenterNotice(true, &param);
    }
    if (!isOver && param.Session != UpdateSession::DownLoading)
        return SetCenterNotice(false);

    SetUpdatingInfo(param);
    SetCenterNotice(isOver, &param);
    if (isOver && !std::exchange(mBeginLogoAlpha, true))
        LogoAlpha->enabled(true);
    if (isOver && !std::exchange(mBeginInit, true))
        HandOver();
}

void DlgUpdateBase::SetCenterNotice(bool isShow, const InfoParam* param)
{
    if (param)
        LabelCenterNotice->text(param->CenterNotice);
    LabelCenterNotice->Show(isShow);
}

void DlgUpdateBase::SetUpdatingInfo(const InfoParam& param)
{
    const bool isDownloading = param.Session == UpdateSession::DownLoading;
    LabelDesc->text(isDownloading ? ZoUpdateUtil::GetText("UPDATE_UPDATEING").value_or("") : param.ShowText);
    LabelProgress->text(param.TotalSize() != 0 ? ProgressText(param) : "");
    SliderProgress->value(param.DoneShare());
    LabelBottomNotice->text(param.BottomNotice);
    ShowVersion(*LabelLocalVersion, param.LocalVersionInfo, "LOCAL_VERSION");
    ShowVersion(*LabelServerVersion, param.ServerVersionInfo, "SERVER_VERSION");
}

std::string DlgUpdateBase::SizesText(const InfoParam& param)
{
    return ZoUpdateUtil::GetSizeString(param.CurrentSize(), true) + " / " +
           ZoUpdateUtil::GetSizeString(param.TotalSize(), true);
}

void DlgUpdateBase::SetMessageInfo(InfoParam& param)
{
    if (!MessageBox || param.MessageType == UPDATE_MESSAGE_TYPE::UPDATE_NONE)
        return;
    param.MessageType = UPDATE_MESSAGE_TYPE::UPDATE_NONE;
    if (param.ShowMessage)
        ShowMessageBox(param);
    else
        MessageBox->Hide();
}

void DlgUpdateBase::ShowMessageBox(const InfoParam& param)
{
    const engine::Ref<DlgUpdateMsgBox> box = MessageBox;
    ButtonNO->text(param.ButtonNO);
    ButtonYes->text(param.ButtonYes);
    ButtonOK->text(param.ButtonOK);
    ButtonCancel->text(param.ButtonCancel);
    ButtonOKCenter->text(param.ButtonOKCenter);
    box->Init(param.MessageTitle, param.MessageTest, static_cast<DlgUpdateMsgBox::MB_STYLE>(param.MStyle), false,
              param.Delegate, param.Info1);
    box->Show();
}

void DlgUpdateBase::SetBreakDataInfo(InfoParam& param)
{
    if (param.BreakPointKey.empty() || !mSendDic.emplace(param.BreakPointKey, param.BreakPointData).second)
        return;
    ZoEngineUtil::SubmitBIData(std::exchange(param.BreakPointKey, {}), std::exchange(param.BreakPointData, {}), "", "",
                               "", "", "");
}

void DlgUpdateBase::SetShowText(const InfoParam& param)
{
    ShowText->text(param.ShowText);
}
