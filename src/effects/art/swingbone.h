#pragma once

#include "engine/core/transform.h"

/// Lets a chain of bones, such as a tail, lag behind its animation. Put on the first bone, it spreads to all below.
class SwingBone : public engine::Component
{
public:
    /// How fast a bone returns to its animated position (`drag`) and rotation (`angelDrag`): a share of the way in a
    /// second.
    float drag = 50, angelDrag = 50;
    bool affectChild = true; // the bones below take these values

    /// Bends this bone, then those below.
    void UpdateBone();

    void First();
    void Enabled();
    void Late();
    void Describe(engine::Fields& f) override;

private:
    void Bend();

    bool mHasStarted = false, mIsRoot = true;
    engine::vec3 mLastPos{0};
    engine::quat mLastRot = engine::IDENTITY;
    std::vector<engine::Ref<SwingBone>> mBones;
};
