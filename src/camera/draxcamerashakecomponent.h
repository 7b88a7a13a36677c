#pragma once

#include "camera/loopingshake.h"

/// Shakes the node that it stands on: that of the dialogs' camera. Disabling it cuts the shake off.
class DraxCameraShakeComponent : public engine::Component
{
public:
    void BeginShake(const ZoShakeParam& param);
    void ClearShake();
    /// The component's own switch, apart from the engine's.

    void EachFrame();
    void Disabled();
    void Destroyed();

private:
    LoopingShake mShake;
    bool mIsShaking = false;
};
