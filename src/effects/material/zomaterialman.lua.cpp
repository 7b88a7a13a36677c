/*
 * Makes the material manager usable from scripts through a static object that takes Describe as
 * its list of members.
 */
#include "effects/material/zomaterialman.h"

#include "effects/material/zomaterial.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoMaterialMan>& c)
{
    // A static member, unlike the flag below: a script that switches it off stops new effects on
    // every entity, while running ones go on.
    c.Field("Enable", &ZoMaterialMan::Enable);
    c.Field("MaterialChanged", &ZoMaterialMan::MaterialChanged);
    c.Operation("SetEntity", &ZoMaterialMan::SetEntity);
    c.Operation("CanSetMaterial", &ZoMaterialMan::CanSetMaterial);
    c.Operation("SetMaterial", &ZoMaterialMan::SetMaterial);
    c.Operation("ResetAllMaterial", &ZoMaterialMan::ResetAllMaterial);
    c.Operation("GetMaterial", &ZoMaterialMan::GetMaterial);
    c.Operation("StopMaterial", &ZoMaterialMan::StopMaterial);
    c.Operation("IsMaterialActive", &ZoMaterialMan::IsMaterialActive);
}
const script::Class<ZoMaterialMan> materialMan("ZoMaterialMan", Describe);

} // namespace
