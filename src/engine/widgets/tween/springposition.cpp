/*
 * Eases a node toward a target, one spring step a frame, and switches the component off on
 * arrival. Begin finds or adds the component and clears what an earlier run left; EachFrame then
 * reads the position, lets mWay step it and writes it back through Place. A caller who wants the
 * motion to yield to other movers sets lastPlace after Begin, since Begin empties it.
 */
#include "engine/widgets/tween/springposition.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto springPositionType = Register<SpringPosition>("SpringPosition").Base<Component>();

} // namespace

SpringPosition* SpringPosition::Begin(Node& node, const vec3& target, float strength)
{
    HOOK(node, target, strength);
    SpringPosition* spring = node.Get<SpringPosition>();
    if (!spring)
        spring = node.Add<SpringPosition>();
    spring->target = target;
    spring->strength = strength;
    spring->mWay = {};
    spring->lastPlace = {};
    spring->Enable(true);
    return spring;
}

void SpringPosition::Stop(Node& node)
{
    if (SpringPosition* spring = node.Get<SpringPosition>())
        spring->Enable(false);
}

void SpringPosition::Finish(Node& node)
{
    SpringPosition* const spring = node.Get<SpringPosition>();
    if (!spring || !spring->IsEnabled())
        return;
    // An overtaken node stays where the other mover put it; only the spring ends.
    if (!spring->IsOvertaken())
        spring->Place(spring->target);
    spring->Enable(false);
}

bool SpringPosition::IsOvertaken() const
{
    // The comparison is exact and local even with worldSpace on. Place reads the local position
    // back after writing, so rounding inside the transform doesn't count as a foreign move.
    return lastPlace && *lastPlace != GetTransform().LocalPosition();
}

void SpringPosition::Place(const vec3& position)
{
    if (worldSpace)
        GetTransform().Position(position);
    else
        GetTransform().LocalPosition(position);
    if (lastPlace)
        lastPlace = GetTransform().LocalPosition();
}

void SpringPosition::Disabled()
{
    HOOK_VOID(this);
    mWay = {};
}

void SpringPosition::EachFrame()
{
    HOOK_VOID(this);
    if (IsOvertaken())
        return Enable(false);
    vec3 position = worldSpace ? GetTransform().Position() : GetTransform().LocalPosition();
    const bool hasArrived =
        mWay.Step(position, target, strength, ignoreTimeScale ? Time::UnscaledFrame() : Time::Frame());
    Place(position);
    if (hasArrived)
        Enable(false);
}

void SpringPosition::Describe(Fields& f)
{
    f("target", target);
    f("strength", strength);
    f("worldSpace", worldSpace);
    f("ignoreTimeScale", ignoreTimeScale);
}

} // namespace engine
