#pragma once

#include "ui/dialog/panel/zodlgpanel.h"

class ZoDlgInput;
class ZoDlgLabel;
class ZoProfilerToolDrax;
namespace engine
{
class UIInput;
class UILabel;
} // namespace engine

class DlgProfilerSetting : public DlgPanelSetting
{
public:
    engine::Ref<DlgButton> AverageFPSBtn;
    engine::Ref<engine::UIInput> LowFPSInput;
    engine::Ref<DlgButton> TestMemoryNoGCBtn, TestMemoryAutoGCBtn, TestMemoryStop, CopyTestResultBtn;
    engine::Ref<engine::UILabel> TestMsg, FPSMsg, LowFpsWarning;

    DlgProfilerSetting();
    ~DlgProfilerSetting() override;

    void Describe(engine::Fields& f) override;
};

/// The dialog of ZoProfilerToolDrax, which measures while the dialog is open. Scripts open it with
/// ZoMainFrame::ActivityProfilerTool.
class DlgProfiler : public ZoDlgResourcePanel
{
public:
    // These are all null when the layout has another kind of setting.
    engine::Ref<ZoDlgButton> AverageFPSBtn;
    engine::Ref<ZoDlgInput> LowFPSInput;
    engine::Ref<ZoDlgButton> TestMemoryNoGCBtn, TestMemoryAutoGCBtn, TestMemoryStop;
    engine::Ref<ZoDlgLabel> FPSMsg, TestMsg, LowFpsWarning;
    engine::Ref<ZoDlgButton> CopyTestResultBtn;

    DlgProfiler();
    ~DlgProfiler() override;

    DlgProfilerSetting* mSetting() const { return Wrapped<DlgProfilerSetting>(); }

    /// Starts the test of the frame rate, or stops it. Both need a number in the field LowFPSInput.
    void OnAverageFPSBtnClick();
    void OnTestMemoryNoGCBtnClick();
    void OnTestMemoryAutoGCBtnClick();
    void OnTestMemoryStopClick();
    void OnCopyTestResultBtnClick();
    /// Plays the warning of a slow frame, unless it is playing.
    void PlayWarningTween();

    void OnCreate() override;
    void Update() override;
    void OnInit() override;
    void Close() override;

private:
    /// Hides them while the frame rate is tested.
    void ShowMemoryButtons();

    static constexpr int mWarningTweenID = 3;

    engine::Ref<ZoProfilerToolDrax> mProfilerTool;
};
