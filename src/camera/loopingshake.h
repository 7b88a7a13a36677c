#pragma once

#include "camera/zoshakealgorithmnew.h"

#include <optional>

/// A shake of a node, which its owner may let loop. It borrows the algorithm from the pool.
class LoopingShake
{
public:
    /// Starts a shake. The node is only taken over at the first call after Clear; false when there is none then.
    bool Begin(engine::Node* node, const ZoShakeParam& param);
    /// Shakes on by one frame. False once the shake is over.
    bool Step(float deltaTime);
    /// The shake that the owner must then begin; nothing unless it loops.
    std::optional<ZoShakeParam> NextRound() const;
    /// Puts the node back to its place and gives the algorithm back to the pool.
    void Clear();
    /// See ZoShakeAlgorithmNew.
    engine::vec3 Offset() const { return mShake ? mShake->Offset() : engine::vec3(0); }
    void ShakeHere();

private:
    engine::Ref<ZoShakeAlgorithmNew> mShake;
    ZoShakeParam _LastParam;
};
