/*
 * Logs what happens to a node, at error level. The events of the component go straight to
 * ShowDebug, or through a switch for changes of parent and children, while EachFrame and Late let
 * two watchers compare position and rotation with the values they logged last. Both steps share
 * these values, so a change is logged by the step that sees it first, and the tag tells which one
 * that was.
 */
#include "devtools/editor/draxlog.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto draxLogType = engine::Register<DraxLog>("DraxLog").Base<engine::Component>();

} // namespace

// A watcher

void ShowVectorChangeBase::CheckVectorChange(const Transform& transform, std::string_view tag)
{
    HOOK_VOID(this, transform, tag);
    const vec3 current = GetVector(transform);
    // The old value stays when nothing is logged, so slow drift adds up. With a minDiff of 0.1 and
    // steps of 0.04 from 0, the third step reaches 0.12 and is logged. The value starts at zero,
    // so a node that stands elsewhere can be logged at the first check.
    if (!IsShowChangeLog(mVector, current))
        return;
    const vec3 old = std::exchange(mVector, current);
    ZoLogMan::LogError({transform.Name(), " ", GetVectorNameWithLocalOrWorld(),
                        " Changed -----------------------------", tag, "-------------------------------",
                        engine::ToText(old), "-->", engine::ToText(current)});
}

bool ShowVectorChangeBase::IsShowChangeLog(const vec3& old, const vec3& current) const
{
    HOOK(this, old, current);
    if (!showLog)
        return false;
    // An axis that is not checked keeps this start value, which must not decide the result: true
    // has no effect on &&, and false has none on ||.
    bool x = isAnd, y = isAnd, z = isAnd;
    IsXYZChanged(old, current, x, y, z);
    return isAnd ? x && y && z : x || y || z;
}

void ShowVectorChangeBase::IsXYZChanged(const vec3& old, const vec3& current, bool& x, bool& y, bool& z) const
{
    HOOK_VOID(this, old, current, x, y, z);
    if (checkX)
        x = IsChanged(old.x, current.x);
    if (checkY)
        y = IsChanged(old.y, current.y);
    if (checkZ)
        z = IsChanged(old.z, current.z);
}

bool ShowVectorChangeBase::IsChanged(float old, float current) const
{
    HOOK(this, old, current);
    return std::abs(old - current) > minDiff;
}

engine::vec3 ShowVectorChangeBase::GetVector(const Transform& transform) const
{
    HOOK(this, transform);
    return isLocal ? GetLocalVector(transform) : GetWorldVector(transform);
}

std::string ShowVectorChangeBase::GetVectorNameWithLocalOrWorld() const
{
    HOOK(this);
    return (isLocal ? "Local " : "World ") + GetVectorName();
}

void ShowVectorChangeBase::Describe(engine::Fields& f)
{
    f("showLog", showLog);
    f("checkX", checkX);
    f("checkY", checkY);
    f("checkZ", checkZ);
    f("isAnd", isAnd);
    f("isLocal", isLocal);
    f("minDiff", minDiff);
}

// The component

void DraxLog::ShowDebug(std::string_view tag) const
{
    HOOK_VOID(this, tag);
    if (engine::Node* const node = GetNode())
        ZoLogMan::LogError({node->Name(), " --> ", tag, " , ID : ", node->InstanceId(), "\nlocalPosition : ",
                            engine::ToText(target().LocalPosition()), "\n", ZoUITools::GetHierarchy(node, false)});
}

void DraxLog::ShowFamilyChange(std::string_view tag) const
{
    if (showChildParentChangeLog)
        ShowDebug(tag);
}

void DraxLog::CheckTransformLog(std::string_view tag)
{
    HOOK_VOID(this, tag);
    showPositionChange.CheckVectorChange(target(), tag);
    showRotationChange.CheckVectorChange(target(), tag);
}

void DraxLog::Describe(engine::Fields& f)
{
    f("showPositionChange", showPositionChange);
    f("showRotationChange", showRotationChange);
    f("showChildParentChangeLog", showChildParentChangeLog);
}
