#pragma once

#include "engine/services/encoding.h"
#include "foundation/contentlayout.h"

#include <array>
#include <optional>

/// Where things live: the folders of the run, the layout of the content, and the rules between the kinds of paths. An
/// asset path names a file of the packed content with '&' between its parts:
/// "Assets&Resources&Config&cs_client_conf.txt".
class ZoEngineFileUtil : public ContentLayout
{
public:
    // Folders, each with '/' at its end.
    static std::string PERSISTENT_DATA_DIRECTORY();
    static std::string UPDATE_DIRECTORY();
    static std::string UPDATE_INGAME_DIRECTORY();
    static std::string UPDATE_BEFOREGAME_DIRECTORY();
    static std::string BUNDLE_STREAMING_DIRECTORY();
    static std::string RECORD_BUNDLE_DIRECTORY();
    static std::string RECORD_EFFECT_DIRECTORY();
    static std::string TEXTURE_SHARE_DIRECTORY();
    static std::string DB_DIRECTORY();
    // Files and folders.
    static std::string LUA_GAME_VERSION();
    static std::string NAME32_FILE_PATH_IN_RES();
    static std::string NAME32_FILE_PATH_IN_STREAM();
    static std::string SRC_DB_DATA_PATH();
    static std::string DATA_DB_PATH();
    static std::string PACKAGE_INFO_FILE_PATH();
    static constexpr char DATA_DB_COPY_NAME[] = "Data_DBBytes";
    static constexpr char DATA_DB_ORI_NAME[] = "Data_DB";
    static constexpr char PACKAGE_INFO_FILE_PATH_IN_RES[] = "Package/PackageInfo";
    static constexpr std::array MULTI_LANGUAGE_DATA_DB_PATHS{"data_base", "skills", "task"};
    static constexpr std::string_view msPathTrim{"\\/"}, CharTrim{"\0 \t\r\n", 5};

    // From an asset path.
    static std::string GetPathByName(const std::string& pathName, bool fullPath = false);
    /// What the engine's built-in resources call it: "Config/cs_client_conf".
    static std::string GetResourcesLoadPathByName(const std::string& pathName);
    static std::string GetFileDirByPathName(const std::string& pathName);
    /// What follows the last '/' or '&'.
    static std::string GetFileNameByPathName(const std::string& pathName);
    /// A path without a folder keeps its extension.
    static std::string GetFileNameWithoutExtentByPathName(const std::string& pathName);
    static std::string GetScenePathByPathName(const std::string& pathName);
    static std::string GetClipNameByCompleteName(const std::string& name);
    /// The low-quality variant: "Effect&fx_Low.png".
    static std::string GetLowPathName(const std::string& pathName);
    static std::string GetModelDebugMod(const std::string& path);

    // To an asset path; what doesn't lie below "Assets" is logged and gives the empty text.
    static std::string GetPathNameByPath(const std::string& path);
    static std::string GetReplaceNameToPathName(const std::string& path);
    /// Below "Assets", without extension.
    static std::string GetPathNameInAssets(const std::string& path);

    // Between file paths.
    static std::string GetVarnePathFromFullPath(const std::string& path);
    static std::string GetFullPathByVarnePath(const std::string& path);
    static std::string GetSVNPathByPath(const std::string& path);
    static std::string GetDirectoryName(const std::string& path);
    static std::string GetRelativeNameByPath(const std::string& name, const std::string& prefix);

    static bool IsEndWithFbxOrMax(const std::string& name);
    static bool IsBundleOrAssetNameLegal(const std::string& path);
    static bool IsUpdatePath(const std::string& path);
    static bool BundleNameEquals(const std::string& a, const std::string& b);
    static bool AssetNameEquals(const std::string& a, const std::string& b);

    static std::string GetBrascBytesPath();
    static std::string GetCustomLuaBytesPath();
    /// Where the databases of the key=value tables are written and read.
    static std::string GetDBDirPath();
    static std::string GetUpdateLocalLanguageVersionFile(const std::string& language);
    /// The first of the codes that the bundle's name holds in lower case, else "COMMON".
    static std::string GetCurrentLanguageByFileName(const std::string& bundleName,
                                                    const std::vector<std::string>& languages);
    /// "512k", "1.5m"
    static std::string ParseSize(std::int64_t bytes);

    /// For a name that comes from outside: whether it stays below the folder that it gets joined to.
    static bool IsPathInside(const std::string& relativePath);

    static bool FileExists(const std::string& path);
    /// The empty text for a missing file.
    static std::string ReadText(const std::string& path);
    static void SaveText(const std::string& text, const std::string& path);
    /// False, with a log line, for a file that cannot be deleted; a missing one is as good as deleted.
    static bool DeleteFile(const std::string& path);
    /// False for a missing file; throws for one that cannot be deleted.
    static bool DeleteFileSafety(const std::string& path);
    /// Makes a read-only file writable; true when it was one.
    static bool SetFileAttributes(const std::string& path);
    static void SetFileReadOnly(const std::string& path, bool readOnly);
    static bool IsFileReadOnly(const std::string& path);
    /// In one step: the destination is the old file or the whole new one. An error also goes into the message.
    static bool CopyFile(const std::string& source, const std::string& destination, std::string& message);
    static std::int64_t GetFileLength(const std::string& path);
    /// The empty text for a missing file.
    static std::string GetFileMD5(const std::string& path);
    static std::vector<std::string> GetFilesFunc(const std::string& folder, const std::string& pattern,
                                                 bool withSubfolders);
    /// The folder's files, then those of each subfolder in turn; none for a missing folder.
    static std::optional<std::vector<std::string>> GetAllFileInPath(const std::string& folder);

    /// Behind four bytes of byte count.
    static engine::Bytes ConvertStringToBytes(const std::string& text, engine::Encoding encoding);
    static engine::Bytes ConvertBoolToBytes(bool value);
    static bool ConvertBytesToBool(std::span<const std::byte> bytes);

private:
    static std::string Persistent(const char* below);
    static std::string Data(const char* below);
};
