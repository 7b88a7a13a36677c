/*
 * Offers the resource manager and the enumerations that its calls take to scripts. Constants at
 * namespace scope do this during static initialization, so nothing has to call into this code.
 * Describe supplies the operations for the class.
 */
#include "resources/zoresourceman.h"
#include "script/class.h"

namespace
{

using engine::Object;
using engine::Ref;

// Pairs script names with methods. Start, Tick and Release are left out, so the life of the
// manager stays with the engine root.
void Describe(script::Members<ZoResourceMan>& c)
{
    c.Operation("GCCollect", &ZoResourceMan::GCCollect);
    c.Operation("GetObjectInResources", &ZoResourceMan::GetObjectInResources);
    c.Operation("InitResourceMan", &ZoResourceMan::InitResourceMan);
    c.Operation("IsGameDataInit", &ZoResourceMan::IsGameDataInit);
    using Path = const std::string&;
    using Call = const AssetCallback&;
    // GetAsset is overloaded, so its address is ambiguous until the parameter types select one.
    const auto get = script::pick<Path, Call, LOADPRIORITY, ASSET_STAY_TYPE, LOAD_ASYNC>(&ZoResourceMan::GetAsset);
    // Both overloads share one script name: this one returns the asset, the next one takes a
    // callback.
    c.Operation("GetAsset", script::pick<Path, ASSET_STAY_TYPE>(&ZoResourceMan::GetAsset));
    c.Operation("GetAsset", get);
    c.Operation("GetAssetForLua", &ZoResourceMan::GetAssetForLua);
    c.Operation("PreloadAsset", &ZoResourceMan::PreloadAsset);
    c.Operation("GetScene", &ZoResourceMan::GetScene);
    c.Operation("ReleaseAsset", &ZoResourceMan::ReleaseAsset);
    c.Operation("ReleaseAssetCallback", &ZoResourceMan::ReleaseAssetCallback);
    c.Operation("ReleaseAssetForWWW", &ZoResourceMan::ReleaseAssetForWWW);
    c.Operation("ReleaseAssetCallbackForWWW", &ZoResourceMan::ReleaseAssetCallbackForWWW);
    c.Operation("HasAsset", &ZoResourceMan::HasAsset);
    c.Operation("GetDebugInfo", &ZoResourceMan::GetDebugInfo);
    c.Operation("GetDebugLoadLevelInfo", &ZoResourceMan::GetDebugLoadLevelInfo);
    c.Operation("SaveLoadedAssets", &ZoResourceMan::SaveLoadedAssets);
    c.Operation("SaveBundleMap", &ZoResourceMan::SaveBundleMap);
}
const script::Class<ZoResourceMan> offeredResourceMan("ZoResourceMan", Describe);

// Stands above the script enumerations because constants in one source are initialized from top to
// bottom. The numbers are written by hand and must follow the C++ enumerators.
const bool enteredResourceManNames =
    engine::Enumeration::Enter<LOADPRIORITY>({{"LOW", 0}, {"NORMAL", 1}, {"HIGH", 2}, {"HIGHEST", 3}}) &&
    engine::Enumeration::Enter<LOAD_ASYNC>({{"ASYNC", 0}, {"SYNC", 1}});
const script::Enumeration<ASSET_STAY_TYPE> stayTypes("ASSET_STAY_TYPE");
const script::Enumeration<LOADPRIORITY> priorities("LOADPRIORITY");
const script::Enumeration<LOAD_ASYNC> modes("LOAD_ASYNC");

} // namespace
