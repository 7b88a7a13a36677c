#pragma once

#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/tween/widgettweens.h"
#include "ui/dialog/settings/dlgpanelsetting.h"

/// The parts in the layouts of both update dialogs. Any of them may be missing.
class DlgUpdateBaseSetting : public DlgPanelSetting
{
public:
    /// These nodes are shown while the server is asked, from the download on, and at the end.
    engine::Ref<engine::Node> Connecting, Updating, InitTween;
    engine::Ref<engine::UILabel> LabelCenterNotice, LabelBottomNotice, LabelLocalVersion, LabelServerVersion;
    engine::Ref<engine::UILabel> LabelProgress, LabelDesc, ShowText;
    engine::Ref<engine::UISlider> SliderProgress;
    /// Started at the end.
    engine::Ref<engine::TweenAlpha> LogoAlpha;
    /// The captions of the message box's buttons.
    engine::Ref<engine::UILabel> ButtonNO, ButtonYes, ButtonOK, ButtonCancel, ButtonOKCenter;
    /// The backgrounds.
    engine::Ref<engine::UITexture> ObjPad, ObjPhone, PlayMovieTex;

    // These are only kept.
    engine::Ref<DlgButton> ButtonStart;
    engine::Ref<DlgChildSetting> MessageBox;
    float MinChangeTime = 3, MinUpdateChangeTime = 5;

    DlgUpdateBaseSetting();
    ~DlgUpdateBaseSetting() override;
    void Describe(engine::Fields& f) override;
};

class DlgUpdateBeforeGameSetting : public DlgUpdateBaseSetting
{
};

class DlgUpdateSetting : public DlgUpdateBaseSetting
{
public:
    engine::Ref<engine::UILabel> LabelTotalProgress, LabelProgressDesc, ChannelShowLabel;
    engine::Ref<engine::UISlider> SliderTotalProgress;
    engine::Ref<engine::Node> IosReviewAnim;

    void Describe(engine::Fields& f) override;
};
