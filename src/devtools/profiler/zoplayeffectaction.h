#pragma once

#include "engine/core/node.h"

/// One run of the effect profiler: shows some copies of an effect for as long as the effect lasts.
class ZoPlayEffectAction : public engine::Counted
{
public:
    using OnFinish = engine::Callback<void()>;

    ZoPlayEffectAction(int num, engine::Node* effect, engine::Node* parent, OnFinish onFinish);

    int Num() const { return mNum; }
    engine::Node* Effect() const { return mEffect; }
    /// The name of the copies and of the result of this run: "Sparks_Num_3".
    std::string Key() const;

    /// Starts the run and gives the copies, which the caller must destroy.
    std::vector<engine::Ref<engine::Node>> Play();
    void Tick();

private:
    OnFinish mOnFinish;
    int mNum;
    engine::Ref<engine::Node> mEffect, mParent;
    float mLifeTime = 0, mTimer = 0;
    bool mFlag = false; // it plays
};
