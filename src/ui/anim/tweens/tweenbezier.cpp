/*
 * Moves a node along a curve by computing a point from the factor at each update and placing the
 * node there. The worldSpace flag decides for reading and writing alike which kind of position is
 * meant, so from, to and the inner points must all be in that same space.
 */
#include "ui/anim/tweens/tweenbezier.h"

#include "engine/widgets/tween/transformtweens.h"
#include "script/hook.h"
#include "ui/anim/tweens/bezier.h"

namespace
{
const auto bezierTweenType = engine::Register<TweenBezier>("TweenBezier").Base<engine::UITweener>();
} // namespace

TweenBezier* TweenBezier::Begin(engine::Node& node, float duration, const vec3& pos)
{
    HOOK(node, duration, pos);
    return ValueTweener::Begin(node, duration, pos);
}

TweenBezier* TweenBezier::Begin(engine::Node& node, float duration, const vec3& pos, bool worldSpace)
{
    HOOK(node, duration, pos, worldSpace);
    // The flag is set before ValueTweener::Begin runs, so that a reading of value() from then on
    // takes the position in the requested space.
    UITweener::Begin<TweenBezier>(node, duration)->worldSpace = worldSpace;
    return ValueTweener::Begin(node, duration, pos);
}

engine::vec3 TweenBezier::value() const
{
    HOOK(this);
    return !GetNode() ? vec3(0) : worldSpace ? GetTransform().Position() : GetTransform().LocalPosition();
}

void TweenBezier::value(const vec3& position)
{
    HOOK_VOID(this, position);
    if (GetNode())
        engine::TweenPosition::Place(*GetNode(), position, worldSpace);
}

void TweenBezier::SetDurationAndTargetPosInPlaying(float newDuration, const vec3& pos)
{
    HOOK_VOID(this, newDuration, pos);
    SetDurationInPlaying(newDuration, 0);
    // Has to run while from and to are still the old ones, so that a tween without a duration
    // finishes at its old end. The new start is read afterwards, from wherever that left the node.
    FinishIfInstant();
    from = value();
    to = pos;
}

void TweenBezier::SetCurrentValueToStart()
{
    HOOK_VOID(this);
    value(from);
}

void TweenBezier::SetCurrentValueToEnd()
{
    HOOK_VOID(this);
    value(to);
}

void TweenBezier::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    // Without usePoint2 the curve has a single inner point and point2 is ignored. GetPoint limits
    // the factor itself, so 1.2 still gives the end of the curve.
    value(usePoint2 ? Bezier::GetPoint(from, point1, point2, to, factor) : Bezier::GetPoint(from, point1, to, factor));
}

void TweenBezier::Describe(engine::Fields& f)
{
    ValueTweener::Describe(f);
    f("point1", point1);
    f("usePoint2", usePoint2);
    f("point2", point2);
    f("worldSpace", worldSpace);
}
