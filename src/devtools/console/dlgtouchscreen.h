#pragma once

#include "ui/dialog/panel/zodlgpanel.h"

namespace engine
{
class Camera;
}

class DlgTouchScreenSetting : public DlgPanelSetting
{
public:
    engine::Ref<engine::Node> Offset; // moves to the touch
    engine::Ref<engine::Node> PadObj, PhoneObj, TouchShowCamObj;
    float ShowTime = 0; // how long the mark shows, in seconds of game time

    void Describe(engine::Fields& f) override;
};

/// The mark that shows where the screen was touched last. It has a camera of its own, which draws it over everything.
class DlgTouchScreen : public ZoDlgResourcePanel
{
public:
    /// The only one. It is there from the first touch until the root of all dialogs is destroyed.
    static inline engine::Ref<DlgTouchScreen> DlgInstance;

    engine::Ref<ZoDlgStellet> Offset, PadObj, PhoneObj, TouchShowCamObj;

    DlgTouchScreen();
    ~DlgTouchScreen() override;

    /// Shows the mark at a position in pixels of the screen.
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
