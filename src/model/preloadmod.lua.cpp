/*
 * Offers PreLoadMod to scripts: the settings to fill in, the calls that load and release the
 * character, and the means to learn that loading is over. The static object at the end registers
 * the class.
 */
#include "model/preloadmod.h"
#include "entity/zoactorentity.h"
#include "script/class.h"

namespace
{

void DescribePreLoadMod(script::Members<PreLoadMod>& c)
{
    c.Field("ModPath", &PreLoadMod::ModPath);
    c.Field("isHostPlayer", &PreLoadMod::isHostPlayer);
    c.Field("isHostHighMod", &PreLoadMod::isHostHighMod);
    c.Field("isModOverride", &PreLoadMod::isModOverride);
    c.Field("isHideInit", &PreLoadMod::isHideInit);
    c.Field("isLoaded", &PreLoadMod::isLoaded);
    // Has to be set before LoadModel, since a load with sync may call it before LoadModel returns.
    c.Field("modelLoaded", &PreLoadMod::modelLoaded);
    c.Operation("SetHostPlayerInfo", &PreLoadMod::SetHostPlayerInfo);
    c.Operation("LoadModel", &PreLoadMod::LoadModel);
    c.Operation("LoadModelForEditor", &PreLoadMod::LoadModelForEditor);
    c.Operation("ResetTransform", &PreLoadMod::ResetTransform);
    c.Operation("DestroyModel", &PreLoadMod::DestroyModel);
    c.Operation("GetEntity", &PreLoadMod::GetEntity);
}
const script::Class<PreLoadMod> preLoadModOffered("PreLoadMod", DescribePreLoadMod);

} // namespace
