/*
 * Makes a jagged line by splitting the stretch between two ends again and again at middles pushed
 * aside at random. DrawArc empties the points, CollectLinPos adds them in order from the start,
 * and ShowPoints appends the end.
 */
#include "effects/chain/midpointarc.h"

#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "script/hook.h"

#include <cmath>

engine::vec3 MidPointArc::StartP() const
{
    HOOK(this);
    return NoTarget ? GetTransform().Position() : StartPos;
}

engine::vec3 MidPointArc::EndP() const
{
    HOOK(this);
    return NoTarget ? GetTransform().Position() + GetTransform().Forward() * NoTargetExtendLength : EndPos;
}

void MidPointArc::Describe(engine::Fields& f)
{
    FlickeringArc::Describe(f);
    f("StepLength", StepLength);
    f("StartPos", StartPos);
    f("EndPos", EndPos);
    f("NoTarget", NoTarget);
    f("NoTargetExtendLength", NoTargetExtendLength);
}

void MidPointArc::DrawArc(const engine::vec3& displacement)
{
    const engine::vec3 start = StartP(), end = EndP();
    nPointNum = 0;
    // Otherwise the displacement would never fall below StepLength and the recursion would not
    // end; a straight line is drawn instead.
    if (StepLength > 0 && engine::IsFinite(displacement))
        CollectLinPos(start, end, displacement);
    else
        points[nPointNum++] = start;
    ShowPoints(end);
}

void MidPointArc::CollectLinPos(const engine::vec3& start, const engine::vec3& end, const engine::vec3& displacement)
{
    HOOK_VOID(this, start, end, displacement);
    // When the array is full, the rest of the line runs straight to the end.
    if (nPointNum >= MAX_POINT - 1)
        return;
    // With a displacement of 4 and a StepLength of 1, it splits at 4, 2 and 1 and stops at 0.5,
    // which gives 8 pieces. Each stores just its start, as its end is the start of the next.
    if (glm::all(glm::lessThan(displacement, engine::vec3(StepLength))))
    {
        points[nPointNum++] = start;
        return;
    }
    const engine::vec3 middle = (start + end) / 2.0f + Jitter(displacement);
    CollectLinPos(start, middle, displacement / 2.0f);
    CollectLinPos(middle, end, displacement / 2.0f);
}
