/*
 * Turns a script's name into its text, from packed content or from loose files. Which of the two
 * applies is settled once, in the constructor, which also fills the folder list that the packed
 * lookup walks. A loose read tries the base loader first and decrypts a wrapped file when that
 * finds nothing. An empty optional means that the script was not found. Dispose empties the folder
 * list, so packed reads find nothing afterwards.
 */
#include "frame/lualoader.h"

#include "diagnostics/zologman.h"
#include "engine/assets/textasset.h"
#include "foundation/ciphers/zoluaencryptutil.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "resources/zoresourceman.h"

#include <algorithm>
#include <filesystem>

void LuaLoader::CreateInstance()
{
    HOOK_VOID();
    Install(engine::Make<LuaLoader>());
}

LuaLoader::LuaLoader()
{
    beZip = Platform::CurResLoadType == RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE && !PlatformInternal::UseLocalLua;
    AddBytesSearchPath();
}

void LuaLoader::AddBytesSearchPath()
{
    HOOK_VOID(this);
    bytesSearchPaths = {ZoEngineFileUtil::GetCustomLuaBytesPath(), ZoEngineFileUtil::GetBrascBytesPath()};
}

std::optional<std::string> LuaLoader::ReadFile(const std::string& fileName)
{
    HOOK_OVER(Loader::ReadFile(fileName), this, fileName);
    if (beZip && fileName != "emmy_core") // the script debugger is never packed
        return ReadZipFile(fileName);
    if (std::optional<std::string> plain = Loader::ReadFile(fileName))
        return plain;
    const std::string wrapped = FindBytesFile(fileName);
    if (wrapped.empty() || !ZoEngineFileUtil::FileExists(wrapped))
        return {};
    return ZoLuaEncryptUtil::Decrypt(ZoEngineFileUtil::ReadText(wrapped));
}

std::string LuaLoader::FindBytesFile(const std::string& fileName) const
{
    HOOK(this, fileName);
    if (fileName.empty())
        return {};
    const std::string ending = ZoEngineFileUtil::LuaBytesExt;
    const std::string bare =
        fileName.ends_with(ending) ? fileName.substr(0, fileName.size() - ending.size()) : fileName;
    // An absolute path skips the search, and its existence is not checked here; ReadFile does
    // that.
    if (std::filesystem::path(fileName).is_absolute())
        return bare + ending;
    for (std::string path : searchPaths)
    {
        // Needs a '?' in the pattern, since replace throws without one. The loop works on a copy,
        // so searchPaths keeps its patterns.
        path.replace(path.rfind('?'), 1, bare);
        path += ZoEngineFileUtil::BytesExt;
        if (ZoEngineFileUtil::FileExists(path))
            return path;
    }
    return {};
}

std::optional<std::string> LuaLoader::ReadZipFile(const std::string& fileName) const
{
    HOOK(this, fileName);
    ZoResourceMan& resources = *ZoEngineRoot::ResMgr();
    for (const std::string& folder : bytesSearchPaths)
    {
        const std::string path = ProcessFileName(folder, fileName);
        if (!resources.HasAsset(path))
            continue;
        const engine::Ref<engine::Object> asset = resources.GetAsset(path);
        resources.ReleaseAsset(path, true);
        if (const auto text = engine::Cast<engine::TextAsset>(asset))
            return std::string(text->Text());
        // The first folder that has the asset decides: when it is no text, later folders are not
        // tried and the error below is logged.
        break;
    }
    ZoLogMan::LogException({"LuaFileUtil.ReadZipFile file does not exist!!", fileName});
    return {};
}

std::string LuaLoader::ProcessFileName(const std::string& pre, const std::string& fileName)
{
    HOOK(pre, fileName);
    std::string name = pre + fileName;
    std::replace(name.begin(), name.end(), '/', '&');
    // With the folder "Assets&Lua&", "ui/main" gives "Assets&Lua&ui&main" and the long ending.
    // "main.lua" gets the short one, so ".lua" is not doubled.
    return name + (fileName.ends_with(".lua") ? ZoEngineFileUtil::BytesExt : ZoEngineFileUtil::LuaBytesExt);
}

void LuaLoader::Dispose()
{
    HOOK_OVER_VOID(Loader::Dispose(), this);
    Loader::Dispose();
    bytesSearchPaths.clear();
}
