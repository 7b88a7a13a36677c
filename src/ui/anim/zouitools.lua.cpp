/*
 * Offers a part of ZoUITools to scripts. The constant at the end hands Describe to the script
 * layer during static initialization, and Describe ties each script name to a static field or
 * function.
 */
#include "ui/anim/zouitools.h"

#include "engine/core/node.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoUITools>& c)
{
    c.Field("IsLoadUITexture", &ZoUITools::IsLoadUITexture);
    c.Field("ConstTextures", &ZoUITools::ConstTextures);
    c.Operation("CanLoadAsset", &ZoUITools::CanLoadAsset);
    c.Operation("GetAsset", &ZoUITools::GetAsset);
    // The name is overloaded, so the parameter types have to choose. Scripts get the form without
    // an AssetHold.
    c.Operation("GetUIAsset", script::pick<const std::string&, const AssetCallback&>(&ZoUITools::GetUIAsset));
    c.Operation("GetHierarchy", &ZoUITools::GetHierarchy);
    c.Operation("LogException", &ZoUITools::LogException);
}
const script::Class<ZoUITools> offeredUITools("ZoUITools", Describe);

} // namespace
