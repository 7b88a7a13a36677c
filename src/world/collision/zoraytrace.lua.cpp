/*
 * Offers ZoRayTrace to scripts, with its constructor, fields and methods under the names given
 * here.
 */
#include "world/collision/zoraytrace.h"
#include "script/class.h"

namespace
{

// The strings are the names that scripts use, so changing one breaks scripts that call it, while a
// renamed C++ member needs only its pointer changed.
void Describe(script::Members<ZoRayTrace>& c)
{
    c.Constructor<>();
    c.Field("ray", &ZoRayTrace::ray);
    c.Field("traceDist", &ZoRayTrace::traceDist);
    c.Field("traceRt", &ZoRayTrace::traceRt);
    c.Operation("HitDist", &ZoRayTrace::HitDist);
    c.Operation("StartSolid", &ZoRayTrace::StartSolid);
    c.Operation("HitPos", &ZoRayTrace::HitPos);
    c.Operation("HitNormal", &ZoRayTrace::HitNormal);
    c.Operation("HitPosX", &ZoRayTrace::HitPosX);
    c.Operation("HitPosY", &ZoRayTrace::HitPosY);
    c.Operation("HitPosZ", &ZoRayTrace::HitPosZ);
    c.Operation("HitNormalX", &ZoRayTrace::HitNormalX);
    c.Operation("HitNormalY", &ZoRayTrace::HitNormalY);
    c.Operation("HitNormalZ", &ZoRayTrace::HitNormalZ);
    c.Operation("SetRayInfo", &ZoRayTrace::SetRayInfo);
    c.Operation("SetRayInfoF", &ZoRayTrace::SetRayInfoF);
    c.Operation("SetTraceRTInfo", &ZoRayTrace::SetTraceRTInfo);
    c.Operation("Reset", &ZoRayTrace::Reset);
}
// At namespace scope, so it is constructed during static initialisation without a call from other
// code.
const script::Class<ZoRayTrace> offeredRayTrace("ZoRayTrace", Describe);

} // namespace
