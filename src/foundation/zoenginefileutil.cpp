/*
 * Builds the folder paths of a run, converts between file paths and asset paths, and wraps the
 * basic file operations. The conversions work on text alone and don't check that a path exists:
 * they unify the separators, then search, cut or replace. The folder getters join a fixed tail to
 * a root at each call and keep nothing. Some file operations catch exceptions, log them and return
 * a failure value, while others let them reach the caller, so the two kinds can't be swapped
 * without a look at the callers.
 */
#include "foundation/zoenginefileutil.h"

#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/zosysutil.h"
#include "frame/brascutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "script/hook.h"

#include <algorithm>
#include <filesystem>

using engine::File;
using engine::Folders;
using engine::Replace;

namespace
{

std::string WithSlashes(std::string path, char separator)
{
    // Only the given separator changes: with '&', "a&b\c" becomes "a/b\c".
    std::replace(path.begin(), path.end(), separator, '/');
    return path;
}

/// "a/b.c" gives "a/b".
std::string WithoutExtension(const std::string& path)
{
    // Without a dot, rfind gives npos and substr keeps the whole text.
    return path.substr(0, path.rfind('.'));
}

/// The path from "Assets" on, with '&' between its parts. It is empty, which is logged, without that folder.
std::string InAssets(const std::string& path, const char* beforePath = "check: ")
{
    // An empty path gives an empty result without a log entry, unlike a path that lacks the
    // folder.
    if (path.empty())
        return {};
    const std::size_t start = path.find(ZoEngineFileUtil::ASSETS_PATH);
    if (start == std::string::npos)
    {
        ZoLogMan::LogError({"Path is not contains Assets folder! please ", beforePath, path});
        return {};
    }
    std::string name = path.substr(start);
    // Both kinds of slash become '&', so "C:/proj/Assets\Model/a.fbx" ends up as
    // "Assets&Model&a.fbx".
    std::replace_if(
        name.begin(), name.end(), [](char c) { return c == '/' || c == '\\'; }, '&');
    return name;
}

/// A folder of the compiled scripts that this machine runs.
std::string ScriptBytesFolder(const char* below)
{
    const std::string root =
        ZoEngineUtil::Is64BitMachine() ? ContentLayout::LUA_BYTES_PATH_ROOT_64 : ContentLayout::LUA_BYTES_PATH_ROOT_32;
    // The result is an asset path, hence the '&' instead of '/'.
    return root + "&" + below;
}

} // namespace

std::string ZoEngineFileUtil::Persistent(const char* below)
{
    // Nothing is put between the two parts, so `below` has to bring its own leading '/'.
    return ZoEngineRoot::PersistentDataPath() + below;
}

std::string ZoEngineFileUtil::Data(const char* below)
{
    return engine::Application::DataFolder() + below;
}

std::string ZoEngineFileUtil::BUNDLE_STREAMING_DIRECTORY()
{
    HOOK();
    return engine::Application::StreamingAssetsFolder() + "/";
}

std::string ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY()
{
    HOOK();
    return Persistent("/");
}

std::string ZoEngineFileUtil::UPDATE_DIRECTORY()
{
    HOOK();
    return Persistent("/Update/");
}

std::string ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY()
{
    HOOK();
    return Persistent("/UpdateInGame/");
}

std::string ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY()
{
    HOOK();
    return Persistent("/UpdateBeforeGame/");
}

std::string ZoEngineFileUtil::RECORD_BUNDLE_DIRECTORY()
{
    HOOK();
    return Persistent("/RecordFile/");
}

std::string ZoEngineFileUtil::RECORD_EFFECT_DIRECTORY()
{
    HOOK();
    return Persistent("/RecordEffect/");
}

std::string ZoEngineFileUtil::TEXTURE_SHARE_DIRECTORY()
{
    HOOK();
    return Persistent("/TextureShare/");
}

std::string ZoEngineFileUtil::DB_DIRECTORY()
{
    HOOK();
    return Persistent("/DB/");
}

std::string ZoEngineFileUtil::LUA_GAME_VERSION()
{
    HOOK();
    return Data("/Corvane/Lua/Game/ZoLuaVersion.lua");
}

std::string ZoEngineFileUtil::NAME32_FILE_PATH_IN_RES()
{
    HOOK();
    return Data("/Resources/ServerList/name.txt");
}

std::string ZoEngineFileUtil::NAME32_FILE_PATH_IN_STREAM()
{
    HOOK();
    return Data("/StreamingAssets/ServerList/name.txt");
}

std::string ZoEngineFileUtil::SRC_DB_DATA_PATH()
{
    HOOK();
    return Data("/Resources/Data_DB");
}

std::string ZoEngineFileUtil::DATA_DB_PATH()
{
    HOOK();
    return Persistent("/Data_DB_Copy/Data_DBBytes");
}

std::string ZoEngineFileUtil::PACKAGE_INFO_FILE_PATH()
{
    HOOK();
    return Data("/Resources/Package/PackageInfo.txt");
}

std::string ZoEngineFileUtil::GetPathByName(const std::string& pathName, bool fullPath)
{
    HOOK(pathName, fullPath);
    if (pathName.empty())
        return pathName;
    // "Assets&Model&a.fbx" becomes "Assets/Model/a.fbx". The full form is resolved against the
    // current working directory, and "." and ".." are folded as text.
    const std::string path = WithSlashes(pathName, '&');
    return fullPath ? std::filesystem::absolute(path).lexically_normal().string() : path;
}

std::string ZoEngineFileUtil::GetResourcesLoadPathByName(const std::string& pathName)
{
    HOOK(pathName);
    if (pathName.empty())
        return {};
    const std::string path = WithSlashes(pathName, '&');
    const std::size_t resources = path.find(msResourcesName);
    if (resources == std::string::npos)
    {
        // This case returns the path with '/' and with its extension, not an empty text as the
        // case below does.
        ZoLogMan::LogError({"Path is not contains Resources folder! please check : ", pathName});
        return path;
    }
    // The array size counts the terminator, which stands in for the separator. In
    // "Assets/Resources/Config/cs_client_conf.txt" the name is found at 7, 7 + 10 gives 17, and
    // the rest without its extension is "Config/cs_client_conf".
    const std::size_t start = resources + std::size(msResourcesName); // the name and the separator behind it
    // Catches a path that ends with the folder or its separator. Beyond the end, substr would
    // throw.
    if (start >= path.size())
    {
        ZoLogMan::LogError({"asset is not an Resources path ! please check : ", path});
        return {};
    }
    return WithoutExtension(path.substr(start));
}

std::string ZoEngineFileUtil::GetFileDirByPathName(const std::string& pathName)
{
    HOOK(pathName);
    // GetDirectoryName doesn't know '&', so the separators must be converted first.
    // "Assets&Model&a.fbx" gives "Assets/Model".
    return GetDirectoryName(WithSlashes(pathName, '&'));
}

std::string ZoEngineFileUtil::GetFileNameByPathName(const std::string& pathName)
{
    HOOK(pathName);
    // Without a separator the search gives npos, and npos + 1 wraps to 0, so the whole text comes
    // back.
    return pathName.substr(pathName.find_last_of("/&") + 1);
}

std::string ZoEngineFileUtil::GetFileNameWithoutExtentByPathName(const std::string& pathName)
{
    HOOK(pathName);
    const std::string name = GetFileNameByPathName(pathName);
    // Equal sizes show that no folder was cut off.
    return name.size() == pathName.size() ? name : WithoutExtension(name);
}

std::string ZoEngineFileUtil::GetScenePathByPathName(const std::string& pathName)
{
    HOOK(pathName);
    // The extension is taken out by text replacement, so a path without it only gets its
    // separators changed.
    return Replace(WithSlashes(pathName, '&'), VarneExt, "");
}

std::string ZoEngineFileUtil::GetClipNameByCompleteName(const std::string& name)
{
    HOOK(name);
    // For other names the clip is what follows the last '&', or the whole name if there is none.
    if (!IsEndWithFbxOrMax(name))
        return name.substr(name.rfind('&') + 1);
    const std::size_t at = name.rfind('@'), dot = name.rfind('.');
    return at == std::string::npos ? name : name.substr(at + 1, dot - at - 1);
}

std::string ZoEngineFileUtil::GetLowPathName(const std::string& pathName)
{
    HOOK(pathName);
    if (pathName.empty())
        return {};
    const std::size_t dot = pathName.rfind('.');
    // The suffix goes between name and extension, so both must be there. Otherwise the path is
    // logged and returned unchanged.
    if (dot == 0 || dot == std::string::npos)
    {
        ZoLogMan::LogException({"出现严重错误！ 策划配置的特效路径不对，路径为： ", pathName});
        return pathName;
    }
    // For "Effect&fx.png" the dot is at 9, and the suffix goes in right before it.
    return std::string(pathName).insert(dot, PATH_LOW);
}

std::string ZoEngineFileUtil::GetModelDebugMod(const std::string& path)
{
    HOOK(path);
    // Covers both separator forms: "Assets/Resources/Model/a.fbx" gives
    // "Assets/Resources/Model/_DEBUG_Mod/a.fbx". Pass a path through only once, since a second
    // call would insert the folder again.
    return Replace(Replace(path, "Assets&Resources&Model", "Assets&Resources&Model&_DEBUG_Mod"),
                   "Assets/Resources/Model", "Assets/Resources/Model/_DEBUG_Mod");
}

std::string ZoEngineFileUtil::GetPathNameByPath(const std::string& path)
{
    HOOK(path);
    return InAssets(path);
}

std::string ZoEngineFileUtil::GetReplaceNameToPathName(const std::string& path)
{
    HOOK(path);
    return InAssets(path);
}

std::string ZoEngineFileUtil::GetPathNameInAssets(const std::string& path)
{
    HOOK(path);
    const std::string name = InAssets(path, "check : ");
    // InAssets has already logged a path that lacks the folder.
    if (name.empty())
        return {};
    // The array size is 7 here, six letters and one for the separator. "Assets&" alone is
    // therefore refused, while "Assets&a.txt" is cut at 7 and gives "a".
    if (name.size() <= std::size(ASSETS_PATH)) // the folder and the separator behind it
    {
        ZoLogMan::LogError({"asset is not in Assets folder! please check : ", path});
        return {};
    }
    return WithoutExtension(name.substr(std::size(ASSETS_PATH)));
}

std::string ZoEngineFileUtil::GetVarnePathFromFullPath(const std::string& path)
{
    HOOK(path);
    const std::string plain = WithSlashes(path, '\\');
    const std::size_t start = plain.find(ASSETS_PATH);
    // Unlike the conversions to an asset path, this keeps '/' as separator, and a path without the
    // folder comes back whole without a log entry.
    return start == std::string::npos ? plain : plain.substr(start);
}

std::string ZoEngineFileUtil::GetFullPathByVarnePath(const std::string& path)
{
    HOOK(path);
    // If the data folder is "C:/proj/Assets", taking out the name leaves "C:/proj/", so
    // "Assets/a.png" becomes "C:/proj/Assets/a.png". The path must therefore start with the folder
    // itself.
    return Replace(engine::Application::DataFolder(), ASSETS_PATH, "") + path;
}

std::string ZoEngineFileUtil::GetSVNPathByPath(const std::string& path)
{
    HOOK(path);
    return WithSlashes(path, '\\');
}

std::string ZoEngineFileUtil::GetDirectoryName(const std::string& path)
{
    HOOK(path);
    const std::string plain = WithSlashes(path, '\\');
    const std::size_t last = plain.rfind('/');
    // "a/b.c" gives "a". For "/a" the last slash is at 0, and the maximum with 1 keeps the root
    // "/". A lone "/" has size 1, so it gives the empty text, as does a path without a separator.
    return last == std::string::npos ? "" : plain.substr(0, std::max<std::size_t>(last, plain.size() > 1));
}

std::string ZoEngineFileUtil::GetRelativeNameByPath(const std::string& name, const std::string& prefix)
{
    HOOK(name, prefix);
    // An empty search text would match at every position, so it doesn't reach Replace.
    return prefix.empty() ? name : Replace(name, prefix, "");
}

bool ZoEngineFileUtil::IsEndWithFbxOrMax(const std::string& name)
{
    HOOK(name);
    // Lower case first, so "HERO.FBX" passes as well.
    const std::string lower = engine::ToLower(name);
    return lower.ends_with(FbxExt) || lower.ends_with(MaxExt);
}

bool ZoEngineFileUtil::IsBundleOrAssetNameLegal(const std::string& path)
{
    HOOK(path);
    // The marker counts anywhere in the path, in a folder name as well as in the file name.
    return path.find(msDebug) == std::string::npos;
}

bool ZoEngineFileUtil::IsUpdatePath(const std::string& path)
{
    HOOK(path);
    // Expects a path from the project root with '/'. An asset path with '&' or an absolute path
    // doesn't match.
    return path.starts_with("Assets/Resources/Update");
}

bool ZoEngineFileUtil::BundleNameEquals(const std::string& a, const std::string& b)
{
    HOOK(a, b);
    // Case doesn't matter for bundle names, but it does for asset names in AssetNameEquals, so the
    // two tests aren't interchangeable.
    return engine::EqualsIgnoringCase(a, b);
}

bool ZoEngineFileUtil::AssetNameEquals(const std::string& a, const std::string& b)
{
    HOOK(a, b);
    return a == b;
}

std::string ZoEngineFileUtil::GetBrascBytesPath()
{
    HOOK();
    return ScriptBytesFolder(LUA_BRASC_SUB_DIR);
}

std::string ZoEngineFileUtil::GetCustomLuaBytesPath()
{
    HOOK();
    return ScriptBytesFolder(LUA_CUSTOM_LUA_SUB_DIR);
}

std::string ZoEngineFileUtil::GetDBDirPath()
{
    HOOK();
    const ZoMainFrame* frame = ZoMainFrame::Get();
    // The start time comes from the frame, so without one the common folder is used. On the
    // desktop the answer therefore changes once the frame exists; with a start time of 1700 it
    // ends in "/DB_1700/".
    if (!frame || BrascUtil::GetPlatform() != static_cast<int>(VarnePlatform::VARNE_STANDALONE))
        return DB_DIRECTORY();
    // Several may run on one desktop.
    return Persistent("/DB_") + std::to_string(frame->GemeStartTime()) + "/";
}

std::string ZoEngineFileUtil::GetUpdateLocalLanguageVersionFile(const std::string& language)
{
    HOOK(language);
    return UPDATE_DIRECTORY() + language + "_version.txt";
}

std::string ZoEngineFileUtil::GetCurrentLanguageByFileName(const std::string& bundleName,
                                                           const std::vector<std::string>& languages)
{
    HOOK(bundleName, languages);
    // The order of the list decides: with "ZH" before "ZH_CN", a bundle of the second would be
    // taken for the first. Only the search text is lowered, so the bundle name must already be in
    // lower case.
    for (const std::string& language : languages)
        if (bundleName.find(engine::ToLower(MULTI_LANGUAGE_PATH + language)) != std::string::npos)
            return language;
    return "COMMON";
}

std::string ZoEngineFileUtil::ParseSize(std::int64_t bytes)
{
    HOOK(bytes);
    const float kilobytes = static_cast<float>(bytes) / 1024;
    // 524288 bytes are 512 kilobytes and give "512k"; 1572864 are 1536 and give "1.5m". Exactly
    // one megabyte still counts in kilobytes, as "1024k".
    return bytes <= 1024 * 1024 ? engine::Text(kilobytes) + "k" : engine::Text(kilobytes / 1024) + "m";
}

bool ZoEngineFileUtil::IsPathInside(const std::string& relativePath)
{
    HOOK(relativePath);
    // Goes through the parts one by one, and each must be a plain name. An empty part refuses the
    // empty text, a leading or trailing separator and a doubled one; ".." is refused even where
    // the path would come back inside, as in "a/../b".
    for (std::string_view rest = relativePath;;)
    {
        // Either slash ends a part. With neither left, both searches give npos and the part is the
        // whole rest.
        const std::string_view part = rest.substr(0, std::min(rest.find('/'), rest.find('\\')));
        if (part.empty() || part == "." || part == ".." || part.find(':') != part.npos || part.find('\0') != part.npos)
            return false;
        // Equal sizes mean that no separator follows, so this was the last part.
        if (part.size() == rest.size())
            return true;
        // The part is shorter than the rest here, so there is a separator to skip. For "a/" this
        // leaves an empty rest, which the next round refuses.
        rest.remove_prefix(part.size() + 1);
    }
}

bool ZoEngineFileUtil::FileExists(const std::string& path)
{
    HOOK(path);
    return File::Exists(path);
}

std::string ZoEngineFileUtil::ReadText(const std::string& path)
{
    HOOK(path);
    return File::Exists(path) ? engine::DecodeFile(engine::AsBytes(File::ReadAll(path))) : "";
}

void ZoEngineFileUtil::SaveText(const std::string& text, const std::string& path)
{
    HOOK_VOID(text, path);
    File::Replace(path, text);
}

bool ZoEngineFileUtil::DeleteFile(const std::string& path)
{
    HOOK(path);
    try
    {
        // An empty path isn't passed on and counts as success.
        if (!path.empty())
            File::Delete(path);
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

bool ZoEngineFileUtil::DeleteFileSafety(const std::string& path)
{
    HOOK(path);
    if (!File::Exists(path))
        return false;
    File::Delete(path);
    return true;
}

bool ZoEngineFileUtil::SetFileAttributes(const std::string& path)
{
    HOOK(path);
    // False doesn't tell a missing file from one that was already writable.
    if (!File::Exists(path) || !File::IsReadOnly(path))
        return false;
    File::ReadOnly(path, false);
    return true;
}

void ZoEngineFileUtil::SetFileReadOnly(const std::string& path, bool readOnly)
{
    HOOK_VOID(path, readOnly);
    File::ReadOnly(path, readOnly);
}

bool ZoEngineFileUtil::IsFileReadOnly(const std::string& path)
{
    HOOK(path);
    return File::IsReadOnly(path);
}

bool ZoEngineFileUtil::CopyFile(const std::string& source, const std::string& destination, std::string& message)
{
    HOOK(source, destination, message);
    try
    {
        const std::string folder = GetDirectoryName(destination);
        // A destination without a folder part is refused. `message` stays as it was, so a false
        // result doesn't always come with a text.
        if (folder.empty())
            return false;
        // Both names may lead to the same file, through ".." or a link, and then there is nothing
        // to copy. The weak form is needed because the destination may not exist yet.
        if (std::filesystem::weakly_canonical(Folders::Resolve(source)) ==
            std::filesystem::weakly_canonical(Folders::Resolve(destination)))
            return File::Exists(source);
        // The copy needs its folder, so this comes first.
        Folders::Create(folder);
        File::Copy(source, destination);
        return true;
    }
    catch (const std::exception& error)
    {
        message = error.what();
        ZoLogMan::LogException(error);
        return false;
    }
}

std::int64_t ZoEngineFileUtil::GetFileLength(const std::string& path)
{
    HOOK(path);
    // With an error code the call reports instead of throwing. Each failure gives 0, the same as
    // an empty file.
    std::error_code missing;
    const auto length = std::filesystem::file_size(Folders::Resolve(path), missing);
    return missing ? 0 : static_cast<std::int64_t>(length);
}

std::string ZoEngineFileUtil::GetFileMD5(const std::string& path)
{
    HOOK(path);
    try
    {
        if (!File::Exists(path))
            return {};
        // This changes the file on disk: a read-only one stays writable after its digest is taken.
        SetFileAttributes(path);
        File file(path, File::Mode::Read);
        return ZoSysUtil::GetMD5Str(file);
    }
    catch (const std::exception& error)
    {
        // A failed read gives the same empty text as a missing file; only the log tells them
        // apart.
        ZoLogMan::LogException(error);
        return {};
    }
}

std::vector<std::string> ZoEngineFileUtil::GetFilesFunc(const std::string& folder, const std::string& pattern,
                                                        bool withSubfolders)
{
    HOOK(folder, pattern, withSubfolders);
    return Folders::Files(folder, pattern, withSubfolders);
}

std::optional<std::vector<std::string>> ZoEngineFileUtil::GetAllFileInPath(const std::string& folder)
{
    HOOK(folder);
    // No value means no such folder; an existing folder without files gives an empty list.
    if (folder.empty() || !Folders::Exists(folder))
        return std::nullopt;
    // Each level makes its own folder absolute, so the files come back with full paths even for a
    // relative start.
    std::vector<std::string> files = Folders::Files(std::filesystem::absolute(Folders::Resolve(folder)).string());
    for (const std::string& subfolder : Folders::Subfolders(folder))
    {
        // A subfolder that has vanished since it was listed adds nothing and doesn't end the walk.
        const std::vector<std::string> below = GetAllFileInPath(subfolder).value_or(std::vector<std::string>());
        files.insert(files.end(), below.begin(), below.end());
    }
    return files;
}

engine::Bytes ZoEngineFileUtil::ConvertStringToBytes(const std::string& text, engine::Encoding encoding)
{
    HOOK(text, encoding);
    engine::Bytes bytes = Encode(text, encoding);
    // Counts the encoded bytes, not the characters, and goes in front in the machine's byte order.
    // Three encoded bytes give seven in all, beginning with 3, 0, 0, 0 on a little-endian machine.
    const auto count = static_cast<std::int32_t>(bytes.size());
    const auto prefix = std::as_bytes(std::span(&count, 1));
    bytes.insert(bytes.begin(), prefix.begin(), prefix.end());
    return bytes;
}

engine::Bytes ZoEngineFileUtil::ConvertBoolToBytes(bool value)
{
    HOOK(value);
    return {static_cast<std::byte>(value)};
}

bool ZoEngineFileUtil::ConvertBytesToBool(std::span<const std::byte> bytes)
{
    HOOK(bytes);
    // Only the first byte counts; no bytes at all mean false.
    return !bytes.empty() && bytes.front() != std::byte{0};
}
