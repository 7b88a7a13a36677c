#pragma once

#include "camera/loopingshake.h"
#include "camera/zocameracomponent.h"

/// Shakes the node of the game's camera below its rig. It is only enabled while a shake runs.
class ZoCameraShakeComponent : public ZoCameraComponent
{
public:
    void BeginShake(const ZoShakeParam& param);
    void ClearShake();
    /// How far the shake has moved the node, along its parent's axes.
    engine::vec3 Offset() const { return mShake.Offset(); }
    /// To be called when the node has been placed: the shake goes on from there.
    void ShakeAgain() { mShake.ShakeHere(); }

    void Update(float seconds) override;
    void OnDisabled() override;
    void OnDestroy() override;

private:
    LoopingShake mShake;
};
