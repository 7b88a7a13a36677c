/*
 * Offers the trace result and the numbers of the entity types to scripts. The two constant objects
 * register them by name, each with a function that lists the members. Scripts can make a trace
 * result themselves, since its constructor is offered too.
 */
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
    // After a Reset the three lists have their full length, filled up with zeros, so the number of
    // objects must be taken from mIndex and not from the length of a list.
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

void ListEntityTypes(script::MemberList& c)
{
    c.Constant("ESENT_NONE", ESENT_TYPE::ESENT_NONE);
    c.Constant("ESENT_TERRAIN", ESENT_TYPE::ESENT_TERRAIN);
    c.Constant("ESENT_SCENEOBJ", ESENT_TYPE::ESENT_SCENEOBJ);
    c.Constant("ESENT_PLAYER", ESENT_TYPE::ESENT_PLAYER);
    c.Constant("ESENT_NPC", ESENT_TYPE::ESENT_NPC);
    c.Constant("ESENT_MATTER", ESENT_TYPE::ESENT_MATTER);
    c.Constant("ESENT_SUBOBJ", ESENT_TYPE::ESENT_SUBOBJ);
}
const script::Constants entityTypes("ESENT_TYPE", ListEntityTypes);

} // namespace
