/*
 * Connects the controls of a dialog with the profiler tool that does the measuring. OnCreate wraps
 * the controls named by the setting, OnInit binds their clicks and switches the tool on, Update
 * copies its texts into the labels, and Close switches it off. The tool is held only between
 * OnInit and Close, so the click handlers test for it before they use it.
 */
#include "devtools/profiler/dlgprofiler.h"

#include "devtools/profiler/zoprofilertooldrax.h"
#include "engine/services/text.h"
#include "frame/zoroot.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/controls/input/zodlginput.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

const auto profilerSettingType = engine::Register<DlgProfilerSetting>("DlgProfilerSetting").Base<DlgPanelSetting>();
const auto profilerClass = WrapperClass<DlgProfiler, ZoDlgResourcePanel>("DlgProfiler");

} // namespace

DlgProfilerSetting::DlgProfilerSetting() = default;
DlgProfilerSetting::~DlgProfilerSetting() = default;

void DlgProfilerSetting::Describe(engine::Fields& f)
{
    DlgPanelSetting::Describe(f);
    f("AverageFPSBtn", AverageFPSBtn);
    f("LowFPSInput", LowFPSInput);
    f("TestMemoryNoGCBtn", TestMemoryNoGCBtn);
    f("TestMemoryAutoGCBtn", TestMemoryAutoGCBtn);
    f("TestMemoryStop", TestMemoryStop);
    f("CopyTestResultBtn", CopyTestResultBtn);
    f("TestMsg", TestMsg);
    f("FPSMsg", FPSMsg);
    f("LowFpsWarning", LowFpsWarning);
}

// Its life

DlgProfiler::DlgProfiler() = default;
// Defined here, where ZoProfilerToolDrax is a complete type; the header only declares it.
DlgProfiler::~DlgProfiler() = default;

void DlgProfiler::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnCreate(), this);
    ZoDlgResourcePanel::OnCreate();
    const engine::Ref<DlgProfilerSetting> setting = mSetting();
    // With another kind of setting the controls stay null. OnInit makes the same test before it
    // touches them.
    if (!setting)
        return;
    AverageFPSBtn = MakeWrapper<ZoDlgButton>(this, setting->AverageFPSBtn.Get());
    TestMemoryNoGCBtn = MakeWrapper<ZoDlgButton>(this, setting->TestMemoryNoGCBtn.Get());
    TestMemoryAutoGCBtn = MakeWrapper<ZoDlgButton>(this, setting->TestMemoryAutoGCBtn.Get());
    TestMemoryStop = MakeWrapper<ZoDlgButton>(this, setting->TestMemoryStop.Get());
    CopyTestResultBtn = MakeWrapper<ZoDlgButton>(this, setting->CopyTestResultBtn.Get());
    LowFPSInput = MakeWrapper<ZoDlgInput>(this, setting->LowFPSInput.Get());
    TestMsg = MakeWrapper<ZoDlgLabel>(this, setting->TestMsg.Get());
    FPSMsg = MakeWrapper<ZoDlgLabel>(this, setting->FPSMsg.Get());
    LowFpsWarning = MakeWrapper<ZoDlgLabel>(this, setting->LowFpsWarning.Get());
}

void DlgProfiler::OnInit()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnInit(), this);
    ZoDlgResourcePanel::OnInit();
    if (!mSetting())
        return;
    AverageFPSBtn->SetOnClickCallback({this, &DlgProfiler::OnAverageFPSBtnClick});
    TestMemoryNoGCBtn->SetOnClickCallback({this, &DlgProfiler::OnTestMemoryNoGCBtnClick});
    TestMemoryAutoGCBtn->SetOnClickCallback({this, &DlgProfiler::OnTestMemoryAutoGCBtnClick});
    TestMemoryStop->SetOnClickCallback({this, &DlgProfiler::OnTestMemoryStopClick});
    CopyTestResultBtn->SetOnClickCallback({this, &DlgProfiler::OnCopyTestResultBtnClick});
    // Must come before ShowMemoryButtons, which asks the tool whether a frame rate test is
    // running.
    mProfilerTool = ZoRoot::EnableProfilerOnGUI(true);
    ShowMemoryButtons(); // a test goes on when the dialog is opened again
    // Stays hidden until PlayWarningTween shows it.
    LowFpsWarning->Hide();
}

void DlgProfiler::Update()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::Update(), this);
    ZoDlgResourcePanel::Update();
    // A tool also means that OnInit got past its test of the setting, so the labels can be used
    // without a test of their own.
    if (!mProfilerTool)
        return;
    FPSMsg->text(mProfilerTool->GetFPSDesc());
    TestMsg->text(mProfilerTool->GetTestResultInfo());
}

void DlgProfiler::Close()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::Close(), this);
    // Emptied before the base class closes, so that an Update or a click from then on finds no
    // tool. The local reference keeps the tool until the end.
    const engine::Ref<ZoProfilerToolDrax> tool = std::exchange(mProfilerTool, nullptr);
    ZoDlgResourcePanel::Close();
    if (tool) // at a second close it may be measuring for a later dialog
        ZoRoot::EnableProfilerOnGUI(false);
}

// Its buttons

void DlgProfiler::OnAverageFPSBtnClick()
{
    HOOK_VOID(this);
    // Without a tool the field is not touched, since it may be null. A missing value is read as
    // empty text.
    const auto threshold = mProfilerTool ? engine::Read<float>(LowFPSInput->value().value_or("")) : std::nullopt;
    if (!threshold)
        return;
    mProfilerTool->TestAverageFPS(*threshold);
    // The click has just started or stopped a test, so the buttons must follow the new state.
    ShowMemoryButtons();
}

void DlgProfiler::ShowMemoryButtons()
{
    // Without a tool the buttons are shown, as they are when no frame rate test runs.
    for (const auto& button : {TestMemoryNoGCBtn, TestMemoryAutoGCBtn, TestMemoryStop})
        button->Show(!mProfilerTool || !mProfilerTool->IsFpsTesting());
}

void DlgProfiler::OnTestMemoryNoGCBtnClick()
{
    HOOK_VOID(this);
    if (mProfilerTool)
        mProfilerTool->TestMemory(TEST_MEMORY_TYPE::TEST_MEMORY_NO_GC);
}

void DlgProfiler::OnTestMemoryAutoGCBtnClick()
{
    HOOK_VOID(this);
    if (mProfilerTool)
        mProfilerTool->TestMemory(TEST_MEMORY_TYPE::TEST_MEMORY_AUTO_GC);
}

void DlgProfiler::OnTestMemoryStopClick()
{
    HOOK_VOID(this);
    // Stopping has no method of its own: it is a request for the test type that means none.
    if (mProfilerTool)
        mProfilerTool->TestMemory(TEST_MEMORY_TYPE::TEST_MEMORY_NONE);
}

void DlgProfiler::OnCopyTestResultBtnClick()
{
    HOOK_VOID(this);
    if (mProfilerTool)
        mProfilerTool->CopyTestResultToSystemClipboard();
}

void DlgProfiler::PlayWarningTween()
{
    HOOK_VOID(this);
    // The label is null when the layout has another kind of setting. A call during the tween is
    // dropped, so slow frames in a row don't start it over.
    if (!LowFpsWarning || LowFpsWarning->IsPlayingTween(mWarningTweenID))
        return;
    LowFpsWarning->Show();
    // The label has to be visible before the tween starts. The callback at the end hides it again,
    // which restores the state that OnInit set.
    LowFpsWarning->PlayTween(mWarningTweenID, true, {LowFpsWarning, &ZoDlgLabel::Hide});
}
