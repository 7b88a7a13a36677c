/*
 * Runs two timed pictures through one texture, driven by Update. curState says which picture is
 * due and curTime how long it has been up, where zero means that it still has to be put up.
 * EndPicture moves from the first to the second by setting both. After the second it leaves them
 * alone, so OnLogoFinished runs in every later Update. The message box methods stand apart from
 * this and touch no box while MessageBox is null.
 */
#include "update/dialogs/dlglogo.h"

#include "engine/assets/resources.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/rendering/assets/texture.h"
#include "foundation/zomultipackage.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "platform/platforminternal.h"
#include "platform/sdk/sdkman.h"
#include "ui/controls/widgets/zodlgsprite.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "update/dialogs/dlglogomsgbox.h"
#include "update/dialogs/settingorempty.h"

namespace
{

const auto logoSettingType = engine::Register<DlgLogoSetting>("DlgLogoSetting").Base<DlgPanelSetting>();
const auto logoClass = WrapperClass<DlgLogo, ZoDlgResourcePanel>("DlgLogo");

} // namespace

DlgLogoSetting::DlgLogoSetting() = default;
DlgLogoSetting::~DlgLogoSetting() = default;

void DlgLogoSetting::Describe(engine::Fields& f)
{
    DlgPanelSetting::Describe(f);
    f("logoTex", logoTex);
    f("bgSprite", bgSprite);
}

DlgLogo::DlgLogo() = default;
DlgLogo::~DlgLogo() = default;

void DlgLogo::OnCreate()
{
    ZoDlgResourcePanel::OnCreate();
    const auto setting = SettingOrEmpty<DlgLogoSetting>(*this);
    logoTex = MakeWrapper<ZoDlgTexture>(this, setting->logoTex.Get());
    bgSprite = MakeWrapper<ZoDlgSprite>(this, setting->bgSprite.Get());
}

void DlgLogo::OnInit()
{
    ZoDlgResourcePanel::OnInit();
    // Opaque black for this channel; elsewhere this method leaves the sprite's colour alone.
    if (ZoEngineUtil::IsOstrevanChannel())
        bgSprite->color({0, 0, 0, 1});
}

void DlgLogo::Update()
{
    ZoDlgResourcePanel::Update();
    const float limit =
        curState == LOGO_STATE::LOGO ? PlatformInternal::ZoLogoShowTime : PlatformInternal::ZoHealthShowTime;
    // With a limit of 2 and frames of 0.5, the picture goes up at 0, and the fifth call finds 2.0
    // and ends it. A limit of 0 skips the picture without loading it.
    if (!(curTime < limit))
        return EndPicture();
    if (curTime == 0)
        PutUpPicture();
    curTime += engine::Time::Frame();
}

void DlgLogo::PutUpPicture()
{
    // This branch returns before mainTexture and Snap below. Without a path it asks for an empty
    // one.
    if (curState == LOGO_STATE::HEALTHY_GAME && ZoEngineUtil::IsMultiPackage())
        return logoTex->LoadTextureFromStreamingAssets(ZoMultiPackage::Get().GetMultiPackHealthyGamePath().value_or(""),
                                                       {});
    logoTex->mainTexture(
        engine::Resources::Load<engine::Texture2D>(curState == LOGO_STATE::LOGO ? logoPath : healthyGamePath));
    logoTex->Snap();
}

void DlgLogo::EndPicture()
{
    if (curState == LOGO_STATE::HEALTHY_GAME)
        return OnLogoFinished();
    curState = LOGO_STATE::HEALTHY_GAME;
    // Zero makes the next Update put up the notice; until then the logo's texture stays in place.
    curTime = 0;
}

void DlgLogo::OnLogoFinished()
{
    if (ZoMainFrame* const frame = ZoMainFrame::Get())
        frame->SetLogoFinished();
}

void DlgLogo::ShowMessage(const std::string& title, const std::string& content, MsgBoxTypes::MB_STYLE style,
                          const MsgBoxTypes::DelegateMsgBox& callback, const std::any& emotion)
{
    if (!MessageBox)
        return;
    MessageBox->Init(title, content, style, false, callback, emotion);
    MessageBox->Show();
}

bool DlgLogo::IsSdkInitErrShow() const
{
    return MessageBox && MessageBox->IsShow();
}

void DlgLogo::OnClickSDKInitErr(MsgBoxTypes::MB_BUTTON, const std::any&, const std::any&, const std::any&)
{
    if (SDKMan* const sdk = SDKMan::GetInstance())
        sdk->InitSDK();
    if (MessageBox)
        MessageBox->Hide();
}
