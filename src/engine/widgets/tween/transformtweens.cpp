#include "engine/widgets/tween/transformtweens.h"

#include "engine/widgets/uirect.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto detourType = Register<Detour>("Detour").Base<Component>();
const auto positionTweenType = Register<TweenPosition>("TweenPosition").Base<UITweener>();
const auto rotationTweenType = Register<TweenRotation>("TweenRotation").Base<UITweener>();
const auto scaleTweenType = Register<TweenScale>("TweenScale").Base<UITweener>();
const auto transformTweenType = Register<TweenTransform>("TweenTransform").Base<UITweener>();

} // namespace

void Detour::Way(const vec3& way)
{
    const vec3 place = Place();
    mWay = way;
    Lead(place);
}

void Detour::Suspend(bool isSuspended)
{
    const vec3 place = Place();
    mIsSuspended = isSuspended;
    if (mWay != vec3(0))
        Lead(place);
}

void Detour::Restart()
{
    mWay = vec3(0);
    mIsSuspended = false;
    mPlace = mHere = GetTransform().LocalPosition();
}

vec3 Detour::Place() const
{
    const vec3 here = GetTransform().LocalPosition();
    return here == mHere ? mPlace : here; // else somebody has given it another one
}

void Detour::Lead(const vec3& place)
{
    mPlace = place;
    TweenPosition::Place(*GetNode(), mIsSuspended ? place : place + mWay, false);
    mHere = GetTransform().LocalPosition();
}

void Detour::Describe(Fields& f)
{
    f("mWay", mWay);
    f("mPlace", mPlace);
    f("mHere", mHere);
}

Detour* TweenPosition::GetDetour() const
{
    return GetNode() && !worldSpace ? GetNode()->Get<Detour>() : nullptr;
}

vec3 TweenPosition::value() const
{
    HOOK(this);
    if (const Detour* const detour = GetDetour())
        return detour->Way();
    return !GetNode() ? vec3(0) : worldSpace ? GetTransform().Position() : GetTransform().LocalPosition();
}

void TweenPosition::value(const vec3& position)
{
    HOOK_VOID(this, position);
    if (Detour* const detour = GetDetour())
        detour->Way(position);
    else if (GetNode())
        Place(*GetNode(), position, worldSpace);
}

void TweenPosition::TakeCurrentValue(bool asStart)
{
    if (!asStart && GetDetour())
        to = vec3(0);
    else
        ValueTweener::TakeCurrentValue(asStart);
}

void TweenPosition::Place(Node& node, const vec3& position, bool worldSpace)
{
    Transform& transform = node.GetTransform();
    if (worldSpace)
        return transform.Position(position);
    UIRect* const rect = node.Get<UIRect>();
    if (!rect || !rect->isAnchored())
        return transform.LocalPosition(position);
    const vec3 way = position - transform.LocalPosition();
    rect->MoveRect(way.x, way.y);
}

vec3 TweenPosition::Destination(const Node& node)
{
    for (const TweenPosition* const slide : node.GetAll<TweenPosition>())
        if (slide->IsEnabled() && slide->style == Style::Once && !slide->worldSpace)
            return node.GetTransform().LocalPosition() + (slide->IsPlayForward() ? slide->to : slide->from) -
                   slide->value();
    return node.GetTransform().LocalPosition();
}

void TweenPosition::SetDurationAndTargetPosInPlaying(float newDuration, const vec3& target)
{
    HOOK_VOID(this, newDuration, target);
    SetDurationInPlaying(newDuration, 0);
    from = value();
    to = target;
    FinishIfInstant();
}

void TweenPosition::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(glm::mix(from, to, factor));
}

void TweenPosition::Describe(Fields& f)
{
    ValueTweener::Describe(f);
    f("worldSpace", worldSpace);
}

vec3 TweenRotation::value() const
{
    HOOK(this);
    return GetNode() ? GetTransform().LocalEuler() : vec3(0);
}

void TweenRotation::value(const vec3& degrees)
{
    HOOK_VOID(this, degrees);
    if (GetNode())
        GetTransform().LocalEuler(degrees);
}

void TweenRotation::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(glm::mix(from, to, factor));
}

vec3 TweenScale::value() const
{
    HOOK(this);
    return GetNode() ? GetTransform().LocalScale() : vec3(1);
}

void TweenScale::value(const vec3& scale)
{
    HOOK_VOID(this, scale);
    if (GetNode())
        GetTransform().LocalScale(scale);
}

void TweenScale::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(glm::mix(from, to, factor));
}

TweenTransform* TweenTransform::Begin(Node& node, float duration, Transform* from, Transform* to)
{
    HOOK(node, duration, from, to);
    TweenTransform* const tween = UITweener::Begin<TweenTransform>(node, duration);
    tween->from = from;
    tween->to = to;
    tween->mOwnStart.reset();
    tween->FinishIfInstant();
    return tween;
}

TweenTransform::Pose TweenTransform::PoseOf(const Transform& transform)
{
    return {transform.Position(), transform.Rotation(), transform.LocalScale()};
}

void TweenTransform::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    if (!to)
        return;
    Transform& own = GetTransform();
    if (!mOwnStart)
        mOwnStart = PoseOf(own);
    const Pose start = from ? PoseOf(*from) : *mOwnStart, end = PoseOf(*to);
    own.Position(glm::mix(start.position, end.position, factor));
    own.Rotation(Slerp(start.rotation, end.rotation, factor));
    own.LocalScale(glm::mix(start.scale, end.scale, factor));
}

void TweenTransform::Describe(Fields& f)
{
    UITweener::Describe(f);
    f("from", from);
    f("to", to);
}

} // namespace engine
