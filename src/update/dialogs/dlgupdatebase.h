#pragma once

#include "ui/dialog/panel/zodlgpanel.h"
#include "update/dialogs/infoparam.h"

class DlgUpdateBaseSetting;
class DlgUpdateMsgBox;
class ZoDlgLabel;
class ZoDlgSlider;
class ZoDlgTweenAlpha;

/// The common part of the dialogs for the start-up update and the update before the game. It shows the record of its
/// updater. When the record has reached its last phase, the dialog leads the client on, once.
class DlgUpdateBase : public ZoDlgResourcePanel
{
public:
    DlgUpdateBase();
    ~DlgUpdateBase() override;

    /// Shows a record, once a frame. That may close the dialog.
    virtual void SetInfoParam(InfoParam* param) = 0;
    /// Shows the background that a store's reviewers see. The callback comes when the picture is there, or at once when
    /// there is none.
    virtual void SetTextureForMultiPackageInReview(const Action& callback);
    bool HasHandedOver() const { return mBeginInit; }
    float MinChangeTime() const;
    float MinUpdateChangeTime() const;

    void OnCreate() override;
    void OnRelease() override;
    void OnInit() override;

protected:
    void SetSessionInfo(const InfoParam& param);
    void SetMessageInfo(InfoParam& param);
    void SetBreakDataInfo(InfoParam& param);
    void SetShowText(const InfoParam& param);

    /// The sizes as a text: "1.0MB / 2.5MB".
    static std::string SizesText(const InfoParam& param);

    engine::Ref<ZoDlgStellet> Updating;
    engine::Ref<ZoDlgLabel> LabelCenterNotice;
    engine::Ref<ZoDlgTexture> PlayMovieTex;

private:
    virtual UpdateSession LastSession() const = 0;
    virtual bool ShowsVersionsWhileConnecting() const = 0;
    /// The text for the progress. It is only asked for while there is something to download.
    virtual std::string ProgressText(const InfoParam& param) const = 0;
    virtual void HandOver() = 0;

    void SetCenterNotice(bool isShow, const InfoParam* param = nullptr);
    void SetUpdatingInfo(const InfoParam& param);
    void ShowMessageBox(const InfoParam& param);

    engine::Ref<ZoDlgStellet> Connecting, InitTween;
    engine::Ref<ZoDlgLabel> LabelBottomNotice, LabelLocalVersion, LabelServerVersion, LabelDesc, LabelProgress,
        ShowText;
    engine::Ref<ZoDlgSlider> SliderProgress;
    engine::Ref<ZoDlgTweenAlpha> LogoAlpha;
    engine::Ref<DlgUpdateMsgBox> MessageBox;
    engine::Ref<ZoDlgLabel> ButtonNO, ButtonYes, ButtonOK, ButtonCancel, ButtonOKCenter;
    engine::Ref<ZoDlgTexture> ObjPad, ObjPhone;
    bool mBeginInit = false, mBeginLogoAlpha = false;
    std::map<std::string, std::string> mSendDic; // the events that are sent to the statistics
};
