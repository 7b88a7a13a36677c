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

/// Shows and steers ZoProfilerToolDrax, which measures while it is open. Scripts open it with
/// ZoMainFrame::ActivityProfilerTool.
class DlgProfiler : public ZoDlgResourcePanel
{
public:
    // All none for a layout with another setting.
    engine::Ref<ZoDlgButton> AverageFPSBtn;
    engine::Ref<ZoDlgInput> LowFPSInput;
    engine::Ref<ZoDlgButton> TestMemoryNoGCBtn, TestMemoryAutoGCBtn, TestMemoryStop;
    engine::Ref<ZoDlgLabel> FPSMsg, TestMsg, LowFpsWarning;
    engine::Ref<ZoDlgButton> CopyTestResultBtn;

    DlgProfiler();
    ~DlgProfiler() override;

    DlgProfilerSetting* mSetting() const { return Wrapped<DlgProfilerSetting>(); }

    /// Starts and stops the test; both need a number in the field.
    void OnAverageFPSBtnClick();
    void OnTestMemoryNoGCBtnClick();
    void OnTestMemoryAutoGCBtnClick();
    void OnTestMemoryStopClick();
    void OnCopyTestResultBtnClick();
    /// For a slow frame; one that plays goes on.
    void PlayWarningTween();

    void OnCreate() override;
    void Update() override;
    void OnInit() override;
    void Close() override;

private:
    static constexpr int mWarningTweenID = 3;

    engine::Ref<ZoProfilerToolDrax> mProfilerTool;
};
