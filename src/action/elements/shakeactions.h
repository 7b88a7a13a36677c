#pragma once

#include "action/elements/zoactionbase.h"

/// Shakes the camera, but only when the play request asks for it. The camera has one shake for all: the last element to
/// start sets it and ends it.
class ZoCameraShakeAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool CanPlay() override;

private:
    static inline const ZoCameraShakeAction* sShaking = nullptr;
};

/// Shakes the character. The shake runs its course, unless it loops: then the stop of the action ends it.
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

    /// Turns the character by so many degrees from where it faces; 0 turns it back.
    void SetShakeAngle(float angle);

private:
    std::uint32_t mFrameCount = 0; // updates since it fired
};
