#pragma once

#include "camera/loopingshake.h"

/// Shakes the camera of the dialogs: the node that this component stands on. Disabling the component ends the shake.
class DraxCameraShakeComponent : public engine::Component
{
public:
    void BeginShake(const ZoShakeParam& param);
    void ClearShake();

    void EachFrame();
    void Disabled();
    void Destroyed();

private:
    LoopingShake mShake;
    /// Whether a shake runs. The engine's own switch of the component is another one.
    bool mIsShaking = false;
};
