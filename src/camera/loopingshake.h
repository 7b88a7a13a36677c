#pragma once

#include "camera/zoshakealgorithmnew.h"

#include <optional>

/// The shake of a camera's node: an algorithm from the pool, and the request, which may loop.
class LoopingShake
{
public:
    /// The node counts for the first shake after Clear.
    void Begin(engine::Node* node, const ZoShakeParam& param);
    /// False once a round is over.
    bool Step(float deltaTime);
    /// What the owner begins then; none unless the request loops.
    std::optional<ZoShakeParam> NextRound() const;
    /// The node goes back to its place, and the algorithm to the pool.
    void Clear();
    bool HasAlgorithm() const { return mShake != nullptr; }

private:
    engine::Ref<ZoShakeAlgorithmNew> mShake;
    ZoShakeParam _LastParam;
};
