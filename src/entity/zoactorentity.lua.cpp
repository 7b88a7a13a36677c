#include "entity/zoactorentity.h"
#include "script/class.h"
#include "world/collision/zoraytrace.h"

namespace
{

using Actor = ZoActorEntity;

void Describe(script::Members<Actor>& c)
{
    c.Maker(&MakeComponent<Actor>);
    c.Operation("GetMotionAilityFlags", &Actor::GetMotionAilityFlags);
    c.Field("HasShadow", &Actor::HasShadow);
    c.Property("SqrDistForShadow", &Actor::SqrDistForShadow);
    c.Field("HighLightIntensity", &Actor::HighLightIntensity);
    c.Operation("GetAABBInWorld", &Actor::GetAABBInWorld);
    c.Operation("IntersectRay", &Actor::IntersectRay, script::Out<2>());
}
const script::Class<Actor> offeredActor("ZoActorEntity", Describe);

} // namespace
