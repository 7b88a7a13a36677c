#pragma once

#include "ui/dialog/panel/zodlgpanel.h"

namespace engine
{
class Camera;
}

class DlgTouchScreenSetting : public DlgPanelSetting
{
public:
    engine::Ref<engine::Node> Offset; // goes to the touch
    engine::Ref<engine::Node> PadObj, PhoneObj, TouchShowCamObj;
    float ShowTime = 0; // seconds of game time

    void Describe(engine::Fields& f) override;
};

/// The one mark that shows where the screen was last touched. A camera of its own draws it over everything.
class DlgTouchScreen : public ZoDlgResourcePanel
{
public:
    /// From the first touch until the UI root goes.
    static inline engine::Ref<DlgTouchScreen> DlgInstance;

    engine::Ref<ZoDlgStellet> Offset, PadObj, PhoneObj, TouchShowCamObj;

    DlgTouchScreen();
    ~DlgTouchScreen() override;

    /// Pixels of the screen.
    static void ShowTouchPos(const vec3& screenPos);
    void SetPos(const vec3& screenPos);
    void ShowPadObj(bool isPhone);
    engine::Camera* TouchShowCam() const;
    DlgTouchScreenSetting* mSetting() const { return Wrapped<DlgTouchScreenSetting>(); }

    void OnCreate() override;
    void Update() override;
    void ResetCameraLayer() override;
    void OnRelease() override;

private:
    bool IsBeginTick = false;
    float TotalShowTime = 0, CurShowTime = 0;
    engine::Ref<engine::Camera> mTouchShowCam;
};
