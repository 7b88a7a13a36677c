#include "engine/rendering/assets/texture.h"
#include "script/class.h"
#include "update/downloads/zoluadownload.h"

namespace
{

void Describe(script::Members<ZoLuaDownLoad>& c)
{
    using Text = const std::string&;
    using Texts = const std::vector<std::string>&;
    c.Constructor<>();
    c.Operation("DownLoadSynchronous", script::pick<Text, Text, std::int32_t>(&ZoLuaDownLoad::DownLoadSynchronous));
    c.Operation("DownLoadSynchronous", script::pick<Texts, Texts>(&ZoLuaDownLoad::DownLoadSynchronous));
    c.Operation("DownLoadASynchronous", &ZoLuaDownLoad::DownLoadASynchronous);
    c.Operation("SendHttpRequest", &ZoLuaDownLoad::SendHttpRequest);
    c.Operation("ReleaseDownLoad", &ZoLuaDownLoad::ReleaseDownLoad);
    c.Operation("ReleaseAysnDownLoad", &ZoLuaDownLoad::ReleaseAysnDownLoad);
    c.Operation("LoadFromResources", &ZoLuaDownLoad::LoadFromResources);
    c.Operation("GetLoadLocalImage", &ZoLuaDownLoad::GetLoadLocalImage);
    c.Operation("LoadFromStreamingAssets", &ZoLuaDownLoad::LoadFromStreamingAssets);
    c.Property("LOCAL_DIRECTORY", &ZoLuaDownLoad::LOCAL_DIRECTORY);
    c.Property("LOCAL_TEXTURE_DIRECTORY", &ZoLuaDownLoad::LOCAL_TEXTURE_DIRECTORY);
}
const script::Class<ZoLuaDownLoad> offeredLuaDownLoad("ZoLuaDownLoad", Describe);

} // namespace
