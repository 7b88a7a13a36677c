/*
 * Measures frame times from the engine's real clock: Start sets the marks, and Update moves them
 * on and works out the rate.
 */
#include "foundation/zorealtime.h"

#include "engine/core/time.h"
#include "script/hook.h"

void ZoRealtime::Start()
{
    HOOK_VOID(this);
    realTime = mLastTimeRec = static_cast<float>(engine::Time::Real());
    mFrameCnt = 0;
}

void ZoRealtime::Update()
{
    HOOK_VOID(this);
    const auto now = static_cast<float>(engine::Time::Real());
    deltaTime = (now - realTime) * engine::Time::Scale();
    realTime = now;
    ++mFrameCnt;
    if (now <= mLastTimeRec + mUpdateInterval)
        return;
    // Divides by the time that really passed, not by the interval: 31 frames in 0.52 s give about
    // 59.6.
    mFPS = static_cast<float>(mFrameCnt) / (now - mLastTimeRec);
    mFrameCnt = 0;
    mLastTimeRec = now;
}
