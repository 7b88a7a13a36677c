#include "platform/platformsettings.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<Platform>& c)
{
    ForEachPlatformSetting([&](const char* name, auto& setting) { c.Field(name, &setting); });
    c.Field("DefaultSDK_GID", &Platform::DefaultSDK_GID);
    c.Field("DefaultSDK_ChannelID", &Platform::DefaultSDK_ChannelID);
}
const script::Class<Platform> offeredPlatform("ZoPlatform.Platform", Describe);

void DescribeInternal(script::Members<PlatformInternal>& c)
{
    ForEachInternalSetting([&](const char* name, auto& setting) { c.Field(name, &setting); });
    c.Field("IsDebugMode", &PlatformInternal::IsDebugMode);
    c.Property(
        "DEBUG_CONFIG_FILE", &PlatformInternal::DEBUG_CONFIG_FILE,
        +[](const std::string& path) { PlatformInternal::DEBUG_CONFIG_FILE() = path; });
}
const script::Class<PlatformInternal> offeredPlatformInternal("ZoPlatform.PlatformInternal", DescribeInternal);

const script::Enumeration<GAME_ID> ids("ZoPlatform.GAME_ID");

} // namespace
