/*
 * Redraws a line at intervals and switches its node off when its time is up. First prepares the
 * line renderer; from then on AfterLate adds up the frame times and calls SetLine when a drawing
 * is due. The derived class fills `points` and `nPointNum` there and finishes with ShowPoints.
 */
#include "effects/chain/flickeringarc.h"

#include "effects/chain/chainparams.h"
#include "engine/core/fields.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "script/hook.h"

void FlickeringArc::Enabled()
{
    HOOK_VOID(this);
    // A node that is switched on again gets its full MaxTime once more.
    totalTime = 0;
}

void FlickeringArc::First()
{
    HOOK_VOID(this);
    mLineRender = PrepareBeamLine(*GetNode(), StartWidth, EndWidth, engine::WHITE, engine::WHITE);
    if (IsAlwaysInWorld())
        mLineRender->IsInWorld(true);
    Restart();
}

void FlickeringArc::Restart()
{
    // MaxTime is cleared too, so a limit has to be set after First and again after a Restart.
    time = totalTime = MaxTime = 0;
    if (!mLineRender)
        return;
    mLineRender->startWidth = StartWidth;
    mLineRender->endWidth = EndWidth;
}

void FlickeringArc::AfterLate()
{
    HOOK_VOID(this);
    time += engine::Time::Frame();
    totalTime += engine::Time::Frame();
    if (time < SegmentTime)
        return;
    // The excess is dropped: with a SegmentTime of 0.1 and frames of 0.04 seconds, a drawing comes
    // every 0.12 seconds. MaxTime is checked at this same point, so the node may go off later than
    // that.
    time = 0;
    if (MaxTime > 0 && totalTime > MaxTime)
        GetNode()->Activate(false);
    if (mLineRender)
        SetLine();
}

void FlickeringArc::Describe(engine::Fields& f)
{
    f("StartWidth", StartWidth);
    f("EndWidth", EndWidth);
    f("SegmentTime", SegmentTime);
    f("MaxTime", MaxTime);
}

engine::vec3 FlickeringArc::Jitter(const engine::vec3& size)
{
    const float x = engine::Random::Float() - 0.5f;
    const float y = engine::Random::Float() * 0.5f;
    const float z = engine::Random::Float() - 0.5f;
    return engine::vec3(x, y, z) * size;
}

void FlickeringArc::ShowPoints(const engine::vec3& last)
{
    mLineRender->PointCount(nPointNum + 1);
    for (int i = 0; i < nPointNum; ++i)
        mLineRender->Point(i, points[i]);
    mLineRender->Point(nPointNum, last);
}
