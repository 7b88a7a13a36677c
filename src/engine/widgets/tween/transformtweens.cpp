/*
 * Turns the factor of a UITweener into a node's position, rotation or scale. The base class's
 * Sample calls OnUpdate, which mixes both ends and writes the result through the value setter;
 * TweenTransform mixes whole poses instead. The getters also supply the present value when a
 * tweener takes an end from it. Without a node they give a neutral value, and the setters do
 * nothing.
 */
#include "engine/widgets/tween/transformtweens.h"

#include "engine/widgets/uirect.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto positionTweenType = Register<TweenPosition>("TweenPosition").Base<UITweener>();
const auto rotationTweenType = Register<TweenRotation>("TweenRotation").Base<UITweener>();
const auto scaleTweenType = Register<TweenScale>("TweenScale").Base<UITweener>();
const auto transformTweenType = Register<TweenTransform>("TweenTransform").Base<UITweener>();

} // namespace

vec3 TweenPosition::value() const
{
    HOOK(this);
    return !GetNode() ? vec3(0) : worldSpace ? GetTransform().Position() : GetTransform().LocalPosition();
}

void TweenPosition::value(const vec3& position)
{
    HOOK_VOID(this, position);
    if (GetNode())
        Place(*GetNode(), position, worldSpace);
}

// The order of the cases matters: a seated transform goes through ShowAt even for a world
// position, which is first made local to the parent. An anchored UIRect is shifted by the
// difference, so from local x 10 to 25 MoveRect gets 15.
void TweenPosition::Place(Node& node, const vec3& position, bool worldSpace)
{
    Transform& transform = node.GetTransform();
    if (transform.IsSeated())
        return transform.ShowAt(worldSpace && transform.Parent() ? transform.Parent()->ToLocal(position) : position);
    if (worldSpace)
        return transform.Position(position);
    UIRect* const rect = node.Get<UIRect>();
    if (!rect || !rect->isAnchored())
        return transform.LocalPosition(position);
    const vec3 way = position - transform.LocalPosition();
    rect->MoveRect(way.x, way.y);
}

// The first enabled slide that runs once in local space decides. Loops have no resting place, and
// the ends of a world-space slide aren't local positions, so both are passed over.
vec3 TweenPosition::Destination(const Node& node)
{
    for (const TweenPosition* const slide : node.GetAll<TweenPosition>())
        if (slide->IsEnabled() && slide->style == Style::Once && !slide->worldSpace)
            return slide->IsPlayForward() ? slide->to : slide->from;
    return node.GetTransform().LocalPosition();
}

void TweenPosition::SetDurationAndTargetPosInPlaying(float newDuration, const vec3& target)
{
    HOOK_VOID(this, newDuration, target);
    SetDurationInPlaying(newDuration, 0);
    // Read from the node, so the new slide starts without a jump. FinishIfInstant must come last
    // because it samples both ends.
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
    // The angles are mixed as plain numbers, not along the shorter arc: 350 to 10 at factor 0.5
    // gives 180, not 0.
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
    // Noted once, until Begin clears it, because later calls would read a pose that this tween has
    // already changed. The poses of from and to are read at each call. Position and rotation are
    // in world space, scale is local, and they are written back likewise.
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
