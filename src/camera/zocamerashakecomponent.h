#pragma once

#include "camera/loopingshake.h"
#include "camera/zocameracomponent.h"

/// Shakes the node of the game's camera below its rig. It is only enabled while a shake runs.
class ZoCameraShakeComponent : public ZoCameraComponent
{
public:
    void BeginShake(const ZoShakeParam& param);
    void ClearShake();

    void Update(float seconds) override;
    void OnDisabled() override;
    void OnDestroy() override;

private:
    LoopingShake mShake;
};
