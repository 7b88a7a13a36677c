/*
 * Makes the two pool classes usable from scripts: each Describe overload lists the constructor and
 * the operations of one class, and a static Class object passes that list on under the name that
 * scripts use.
 */
#include "entity/pool/zoentitypoolbase.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoEntityPoolBase>& c)
{
    c.Constructor<const std::string&>();
    c.Operation("GetEntityByEntityID", &ZoEntityPoolBase::GetEntityByEntityID);
    c.Operation("GetDebugInfo", &ZoEntityPoolBase::GetDebugInfo);
    c.Operation("SavePool", &ZoEntityPoolBase::SavePool);
}
// Nothing else calls Describe: it is handed over when this object is constructed, and its
// parameter type decides which overload is meant.
const script::Class<ZoEntityPoolBase> offeredPoolBase("ZoEntityPoolBase", Describe);

void Describe(script::Members<ZoActorEntityPool>& c)
{
    c.Constructor<>();
    c.Operation("LoadActorEntity", &ZoActorEntityPool::LoadActorEntity);
    c.Operation("ReleaseActorEntity", &ZoActorEntityPool::ReleaseActorEntity);
    c.Operation("SetMaxRagdollNum", &ZoActorEntityPool::SetMaxRagdollNum);
    c.Operation("RagdollNumAdd", &ZoActorEntityPool::RagdollNumAdd);
    c.Operation("RagdollNumReduce", &ZoActorEntityPool::RagdollNumReduce);
}
const script::Class<ZoActorEntityPool> offeredActorPool("ZoActorEntityPool", Describe);

} // namespace
