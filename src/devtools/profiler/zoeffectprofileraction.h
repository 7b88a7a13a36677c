#pragma once

#include "devtools/profiler/framedata.h"
#include "engine/core/node.h"

enum class Play_State
{
    Init = 0,
    Begin = 1, // never entered
    Delay = 2,
    Playing = 3,
    Finished = 4
};

/// Shows one copy of an effect after a short delay, and tells when the effect's time is over.
class ZoEffectProfilerAction : public engine::Counted
{
public:
    using OnFinish = engine::Callback<void()>;

    static inline float DELATE_TIME = 0.5f; // seconds

    ZoEffectFrameData FrameData;

    ZoEffectProfilerAction(engine::Node* effect, OnFinish onFinish);

    /// The copy, while it is shown.
    engine::Node* Effect() const { return mEffect; }
    void SetOriEffect(engine::Node* effect);
    bool IsProfilerAction(const std::string& name) const;

    /// Starts. False when there is no effect.
    bool Begin();
    void Tick();
    void Release();

    void SetLastFrameData();
    void SetParticalCount();
    /// Does nothing.
    void CalcFrameData();

private:
    OnFinish mOnFinish;
    engine::Ref<engine::Node> mEffect;
    float mLifeTime = 0, mTimer = 0;
    Play_State mFlag = Play_State::Init;
    engine::Ref<engine::Node> mOriEffect;
    ZoEffectFrameData mLastData;
};
