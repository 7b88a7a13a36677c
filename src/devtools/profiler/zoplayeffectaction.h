#pragma once

#include "engine/core/node.h"

/// One run of the effect profiler: some instances of an effect, for as long as that lives.
class ZoPlayEffectAction : public engine::Counted
{
public:
    using OnFinish = engine::Callback<void()>;

    ZoPlayEffectAction(int num, engine::Node* effect, engine::Node* parent, OnFinish onFinish);

    int Num() const { return mNum; }
    engine::Node* Effect() const { return mEffect; }
    /// Of its instances and of its record: "Sparks_Num_3".
    std::string Key() const;

    /// The caller destroys the instances.
    std::vector<engine::Ref<engine::Node>> Play();
    void Tick();

private:
    OnFinish mOnFinish;
    int mNum;
    engine::Ref<engine::Node> mEffect, mParent;
    float mLifeTime = 0, mTimer = 0;
    bool mFlag = false; // it plays
};
