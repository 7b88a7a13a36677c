/*
 * Moves an attachment tick by tick, either onto the position of a bone or round its owner on a
 * circle. A mover acts only between Begin and Reset. Each tick works out a world position and
 * hands it to Parent->SetAttachPos.
 */
#include "model/parts/attachmovers.h"

#include "entity/zoentity.h"
#include "foundation/zomathutil.h"
#include "model/parts/zomodelattachimplement.h"
#include "script/hook.h"

void ZoFloatMove::Begin(ZoEntity* target)
{
    HOOK_VOID(this, target);
    InUse = true;
}

void ZoFloatMove::Reset()
{
    HOOK_VOID(this);
    InUse = false;
}

void ZoFloatMove::TickFloatFollow(float seconds)
{
    HOOK_VOID(this, seconds);
    if (InUse)
        Parent->SetAttachPos(Parent->GetFloatTargetPos());
}

void ZoTrickSurroundMove::Begin(ZoEntity* target)
{
    HOOK_VOID(this, target);
    InUse = true;
    TargetEntity = target;
}

void ZoTrickSurroundMove::Reset()
{
    HOOK_VOID(this);
    CurState = SURROUNDSTATE::TRICK1;
    StateCnt = BEGIN_STATE_CNT;
    InUse = false;
    TargetEntity = nullptr;
}

void ZoTrickSurroundMove::TickSurroundFollow(float seconds)
{
    HOOK_VOID(this, seconds);
    if (!InUse || !TargetEntity)
        return;
    constexpr float RADIANS_PER_MILLISECOND = 0.002f, BASE_HEIGHT = 1.76f, HEIGHT_CORRECTION = -1.06f;

    Advance(seconds);
    const float degrees = std::fmod(ZoMathUtil::RadianToDegree(StateCnt * RADIANS_PER_MILLISECOND), 360.0f);
    // A turn lasts 3141.594 ms, for 0.002 times that is 6.283 radians. Both branches give about
    // 1.068 m there, so the height does not jump; it swings between about 0.70 m and 1.77 m above
    // the owner's position.
    const float rise = (CurState == SURROUNDSTATE::TRICK1 ? StateCnt : DOUBLE_CLOCKWISE_CNT - StateCnt) * ONE_TICK_TIME;
    engine::vec3 position = TargetEntity->Position() + engine::AngleAxis(degrees, {0, 1, 0}) * ROTATE_VECTOR;
    position.y = (rise + HEIGHT_CORRECTION) + (position.y + BASE_HEIGHT);
    Parent->SetAttachPos(position);
}

void ZoTrickSurroundMove::Advance(float seconds)
{
    // The state is chosen before the new time is added: after a Reset, 5442 with TRICK1 becomes
    // TRICK2 before the height is worked out.
    if (StateCnt >= DOUBLE_CLOCKWISE_CNT)
    {
        StateCnt = std::fmod(StateCnt, DOUBLE_CLOCKWISE_CNT); // after a long pause it is many cycles ahead
        CurState = SURROUNDSTATE::TRICK1;
    }
    else if (StateCnt >= CLOCKWISE_CNT)
        CurState = SURROUNDSTATE::TRICK2;
    StateCnt += seconds * 1000;
}
