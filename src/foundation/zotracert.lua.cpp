#include "foundation/zotracert.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoTraceRt>& c)
{
    c.Constructor<>();
    c.Field("hitPos", &ZoTraceRt::hitPos);
    c.Field("hitNormal", &ZoTraceRt::hitNormal);
    c.Field("hitDist", &ZoTraceRt::hitDist);
    c.Field("hitEntity", &ZoTraceRt::hitEntity);
    c.Field("hitobjectID", &ZoTraceRt::hitobjectID);
    c.Field("hitobjectDist", &ZoTraceRt::hitobjectDist);
    c.Field("hitobjectType", &ZoTraceRt::hitobjectType);
    c.Field("hituv", &ZoTraceRt::hituv);
    c.Field("StartSolid", &ZoTraceRt::StartSolid);
    c.Field("mIndex", &ZoTraceRt::mIndex);
    c.Operation("Reset", &ZoTraceRt::Reset);
    c.Operation("SetTraceRTInfo", &ZoTraceRt::SetTraceRTInfo);
}
const script::Class<ZoTraceRt> offeredTraceRt("ZoTraceRt", Describe);

} // namespace
