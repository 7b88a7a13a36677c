#include "resources/zowwwutil.h"

#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"
#include "update/versions/zoupdateversion.h"

namespace
{

// Logs the name it turns down, so a caller only has to return its empty answer.
bool IsInside(const std::string& name)
{
    if (ZoEngineFileUtil::IsPathInside(name))
        return true;
    ZoLogMan::LogError({"this name leads out of its folder : ", name});
    return false;
}

} // namespace

std::string ZoWWWUtil::GetStreamAssetsPathForLoadFromFile()
{
    HOOK();
    return engine::Application::StreamingAssetsFolder();
}

std::string ZoWWWUtil::GetStreamAssetsPathForWWWLoad()
{
    HOOK();
    return "file:///" + engine::Application::StreamingAssetsFolder();
}

std::string ZoWWWUtil::GetBundleFilePathForLoadFromFile(const std::string& name, bool onlyShipped, bool noShipped)
{
    HOOK(name, onlyShipped, noShipped);
    if (!IsInside(name))
        return {};
    if (onlyShipped)
        return GetStreamAssetsPathForLoadFromFile() + "/" + name;
    // The search ends at the first folder that holds the file, so the order of this list decides
    // which copy wins.
    for (const auto folder : {ZoEngineFileUtil::UPDATE_DIRECTORY, ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY,
                              ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY})
        if (std::string path = folder() + name; ZoEngineFileUtil::FileExists(path))
            return path;
    std::string shipped;
    return !noShipped && IsFileExistsInStreamingAssets(name, shipped) ? shipped : "";
}

bool ZoWWWUtil::GetBundleFilePathForLoadFromUpdate(const std::string& name, std::string& path)
{
    HOOK(name, path);
    // Filled in even when the answer is false, so a caller must look at the result before using
    // the path.
    path = ZoEngineFileUtil::UPDATE_DIRECTORY() + name;
    return IsInside(name) && ZoEngineFileUtil::FileExists(path);
}

bool ZoWWWUtil::IsFileExistsInStreamingAssets(const std::string& name, std::string& path)
{
    HOOK(name, path);
    path = GetStreamAssetsPathForLoadFromFile() + "/" + name;
    return IsInside(name) && ZoVersionInResources::IsAssetExist(name);
}

std::string ZoWWWUtil::GetBundleFilePathForWWWLoad(const std::string& name, bool inStream)
{
    HOOK(name, inStream);
    // Only UPDATE_DIRECTORY is searched here, not the other two update folders.
    if (std::string path; !inStream && GetBundleFilePathForLoadFromUpdate(name, path))
        return "file:///" + path;
    return IsInside(name) ? GetStreamAssetsPathForWWWLoad() + "/" + name : "";
}

engine::Ref<engine::WebRequest> ZoWWWUtil::CreateWWW(const std::string& name, bool inStream)
{
    HOOK(name, inStream);
    const auto request = engine::Make<engine::WebRequest>(GetBundleFilePathForWWWLoad(name, inStream));
    request->Send();
    return request;
}

std::string ZoWWWUtil::GetMovieFilePathForLoadFromFile(const std::string& name)
{
    HOOK(name);
    return GetBundleFilePathForLoadFromFile(name, true);
}
