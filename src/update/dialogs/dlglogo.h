#pragma once

#include "ui/dialog/panel/zodlgpanel.h"
#include "update/dialogs/msgboxtypes.h"

class DlgLogoMsgBox;
class ZoDlgSprite;
namespace engine
{
class UISprite;
}

class DlgLogoSetting : public DlgPanelSetting
{
public:
    engine::Ref<engine::UITexture> logoTex;
    engine::Ref<engine::UISprite> bgSprite;

    DlgLogoSetting();
    ~DlgLogoSetting() override;
    void Describe(engine::Fields& f) override;
};

/// The first dialog of the game. It shows the logo and then the health notice, each for as long as the platform's
/// settings say. After that it tells the main frame in every frame that it has finished.
class DlgLogo : public ZoDlgResourcePanel
{
public:
    static constexpr char LAYOUT[] = "Assets/Resources/Update/DlgLogo";

    enum class LOGO_STATE
    {
        LOGO = 1,
        HEALTHY_GAME = 2
    };

    DlgLogo();
    ~DlgLogo() override;

    void OnCreate() override;
    void Update() override;
    void OnInit() override;
    void OnLogoFinished();

    // These need a message box, which no edition has.
    void ShowMessage(const std::string& title, const std::string& content, MsgBoxTypes::MB_STYLE style,
                     const MsgBoxTypes::DelegateMsgBox& callback, const std::any& emotion);
    void ShowSdkInitErrMsgBox() {}
    bool IsSdkInitErrShow() const;
    void OnClickSDKInitErr(MsgBoxTypes::MB_BUTTON, const std::any&, const std::any&, const std::any&);

private:
    void PutUpPicture();
    void EndPicture();

    static constexpr char logoPath[] = "Update/ZoLogoCommon_UNCOMPRESS";
    static constexpr char healthyGamePath[] = "Update/Notice";

    engine::Ref<ZoDlgTexture> logoTex;
    engine::Ref<ZoDlgSprite> bgSprite;
    engine::Ref<DlgLogoMsgBox> MessageBox;
    LOGO_STATE curState = LOGO_STATE::LOGO;
    float curTime = 0; // how long the picture has been shown, in seconds
};
