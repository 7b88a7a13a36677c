#pragma once

#include "camera/zoshakealgorithmnew.h"

/// The shake of a camera's node: an algorithm from the pool, begun again at its end when the request loops.
class LoopingShake
{
public:
    /// The node counts for the first shake after Clear.
    void Begin(engine::Node* node, const ZoShakeParam& param);
    /// False once it is over.
    bool Step(float deltaTime);
    /// The node goes back to its place, and the algorithm to the pool.
    void Clear();
    bool HasAlgorithm() const { return mShake != nullptr; }

private:
    engine::Ref<ZoShakeAlgorithmNew> mShake;
    ZoShakeParam _LastParam;
};
