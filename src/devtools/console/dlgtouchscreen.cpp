/*
 * Shows a mark where the screen was touched and hides it after a set time. ShowTouchPos makes the
 * dialog when there is none and hands the touch to SetPos, which moves the mark, restarts its
 * tween and sets the clock to zero. Update then adds up the frame times and hides the dialog once
 * the limit is passed. The hidden dialog stays in DlgInstance for the next touch, until OnRelease
 * clears it.
 */
#include "devtools/console/dlgtouchscreen.h"

#include "engine/core/time.h"
#include "engine/rendering/camera.h"
#include "entity/zorenderlayerdef.h"
#include "frame/zoengineroot.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto touchScreenSettingType =
    engine::Register<DlgTouchScreenSetting>("DlgTouchScreenSetting").Base<DlgPanelSetting>();
const auto touchScreenClass = WrapperClass<DlgTouchScreen, ZoDlgResourcePanel>("DlgTouchScreen");

constexpr int MARK_TWEENS = 0;

} // namespace

void DlgTouchScreenSetting::Describe(engine::Fields& f)
{
    DlgPanelSetting::Describe(f);
    f("Offset", Offset);
    f("PadObj", PadObj);
    f("PhoneObj", PhoneObj);
    f("TouchShowCamObj", TouchShowCamObj);
    f("ShowTime", ShowTime);
}

DlgTouchScreen::DlgTouchScreen() = default;
DlgTouchScreen::~DlgTouchScreen() = default;

void DlgTouchScreen::ShowTouchPos(const vec3& screenPos)
{
    HOOK_VOID(screenPos);
    if (!DlgInstance || DlgInstance->IsGone())
    {
        DlgInstance = CreateFromResource<DlgTouchScreen>("Assets/Resources/Update/DlgTouchScreen");
        if (ZoEngineRoot* const root = ZoEngineRoot::Root())
            root->BuildCameraStack();
    }
    // The check is made again because the creation above may have yielded nothing. The local
    // reference keeps the dialog alive during the call.
    if (const engine::Ref<DlgTouchScreen> dialog = DlgInstance; dialog && !dialog->IsGone())
        dialog->SetPos(screenPos);
}

void DlgTouchScreen::SetPos(const vec3& screenPos)
{
    HOOK_VOID(this, screenPos);
    Offset->position(ZoUITools::ScreenToWorldPoint(engine::vec2(screenPos)));
    ResetTween(MARK_TWEENS, true, true);
    Show();
    PlayTween(MARK_TWEENS);
    // A touch during the countdown starts it anew: with a ShowTime of 2 and 1.5 seconds gone, the
    // mark stays for 2 more seconds, not 0.5.
    IsBeginTick = true;
    CurShowTime = 0;
}

void DlgTouchScreen::ShowPadObj(bool isPhone)
{
    HOOK_VOID(this, isPhone);
    PhoneObj->Show(isPhone);
    PadObj->Show(!isPhone);
}

engine::Camera* DlgTouchScreen::TouchShowCam() const
{
    return mTouchShowCam;
}

void DlgTouchScreen::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnCreate(), this);
    ZoDlgResourcePanel::OnCreate();
    const DlgTouchScreenSetting& setting = *engine::Checked(mSetting());
    Offset = ZoDlgStellet::Of(this, setting.Offset);
    PadObj = ZoDlgStellet::Of(this, setting.PadObj);
    PhoneObj = ZoDlgStellet::Of(this, setting.PhoneObj);
    TouchShowCamObj = ZoDlgStellet::Of(this, setting.TouchShowCamObj);
    mTouchShowCam = TouchShowCamObj->GetComponent<engine::Camera>();
    // The mask has the single bit of the layer that ResetCameraLayer gives the dialog. If the two
    // differed, this camera would not draw the mark.
    if (mTouchShowCam)
        mTouchShowCam->cullingMask = 1u << ZoRenderLayerDef::RL_UI_FREE;
    IsBeginTick = false;
    CurShowTime = 0;
    TotalShowTime = setting.ShowTime;
}

void DlgTouchScreen::Update()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::Update(), this);
    ZoDlgResourcePanel::Update();
    // While no countdown runs, the first operand is false and the time is not added.
    if (IsBeginTick && (CurShowTime += engine::Time::Frame()) > TotalShowTime)
    {
        CurShowTime = 0;
        IsBeginTick = false;
        Hide();
    }
}

void DlgTouchScreen::ResetCameraLayer()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::ResetCameraLayer(), this);
    SetLayer(ZoRenderLayerDef::RL_UI_FREE);
}

void DlgTouchScreen::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnRelease(), this);
    ZoDlgResourcePanel::OnRelease();
    // Another dialog that has taken the place meanwhile is left alone.
    if (DlgInstance.Get() == this)
        DlgInstance = nullptr;
}
