#pragma once

#include "action/elements/zoactionbase.h"

/// Shakes only when the play request asks for it. Its stop ends whatever shake the camera has.
class ZoCameraShakeAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool CanPlay() override;
};

/// The shake runs its course, unless it loops: then the stop ends it.
class ZoEntityShakeAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;

private:
    bool mHasStartedLoop = false;
};

/// Turns the character aside for a frame.
class ZoChestShakeAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    void Update() override;

    /// From where the character faces; 0 ends that.
    void SetShakeAngle(float angle);

private:
    std::uint32_t mFrameCount = 0; // updates since it fired
};
