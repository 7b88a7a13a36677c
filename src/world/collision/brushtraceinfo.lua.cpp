/*
 * Offers BrushTraceInfo to scripts: Describe lists its constructor, fields and operations, and
 * offeredInfo registers that list under the class's name.
 */
#include "world/collision/brushtraceinfo.h"
#include "script/class.h"
#include "script/part.h"

namespace
{

using Info = BrushTraceInfo;

void Describe(script::Members<Info>& c)
{
    c.Constructor<>();
    c.Field("Start", &Info::Start);
    c.Field("Delta", &Info::Delta);
    c.Field("Extents", &Info::Extents);
    // The getter ties the box to its sweep in a Part instead of handing out a bare AABB; the
    // setter replaces the whole box.
    c.Property(
        "Bound",
        [](Info& info) {
            return script::Part<AABB>{info, info.Bound};
        },
        [](Info& info, const AABB& box) { info.Bound = box; });
    c.Field("ChkFlags", &Info::ChkFlags);
    c.Field("Epsilon", &Info::Epsilon);
    c.Field("IsPoint", &Info::IsPoint);
    c.Field("StartSolid", &Info::StartSolid);
    c.Field("AllSolid", &Info::AllSolid);
    c.Field("ClipPlane", &Info::ClipPlane);
    c.Field("ClipPlaneIdx", &Info::ClipPlaneIdx);
    c.Field("Fraction", &Info::Fraction);
    c.Field("HitObject", &Info::HitObject);
    c.Field("HitFlags", &Info::HitFlags);
    c.Operation("Init", &Info::Init);
    c.Operation("HasClipPlane", &Info::HasClipPlane);
    // Out counts the parameters from 1: pos is 1 and goes in, while x, y and z are 2 to 4 and come
    // out.
    c.Operation("GetPorjectPos", &Info::GetPorjectPos, script::Out<2, 3, 4>());
    c.Operation("ClipPlaneNormal", &Info::ClipPlaneNormal, script::Out<1, 2, 3>());
    c.Operation("RayAABBCollision", &Info::RayAABBCollision);
}
const script::Class<Info> offeredInfo("BrushTraceInfo", Describe);

} // namespace
