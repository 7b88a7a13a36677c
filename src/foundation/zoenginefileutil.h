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
    /// The name that the engine's built-in resources have for it: "Config/cs_client_conf".
    static std::string GetResourcesLoadPathByName(const std::string& pathName);
    static std::string GetFileDirByPathName(const std::string& pathName);
    /// The name of the file: what follows the last '/' or '&'.
    static std::string GetFileNameByPathName(const std::string& pathName);
    /// The name of the file without its extension. A path without a folder keeps its extension.
    static std::string GetFileNameWithoutExtentByPathName(const std::string& pathName);
    static std::string GetScenePathByPathName(const std::string& pathName);
    static std::string GetClipNameByCompleteName(const std::string& name);
    /// The path of the low-quality variant: "Effect&fx_Low.png".
    static std::string GetLowPathName(const std::string& pathName);
    static std::string GetModelDebugMod(const std::string& path);

    // To an asset path; what doesn't lie below "Assets" is logged and gives the empty text.
    static std::string GetPathNameByPath(const std::string& path);
    static std::string GetReplaceNameToPathName(const std::string& path);
    /// The path below "Assets", without its extension.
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
    /// The language of a bundle: the first of the codes that its name has in lower case, or "COMMON".
    static std::string GetCurrentLanguageByFileName(const std::string& bundleName,
                                                    const std::vector<std::string>& languages);
    /// A size as a text such as "512k" or "1.5m".
    static std::string ParseSize(std::int64_t bytes);

    /// Whether a name that comes from outside stays below the folder to which it gets joined.
    static bool IsPathInside(const std::string& relativePath);

    static bool FileExists(const std::string& path);
    /// The text of a file; empty for a missing one.
    static std::string ReadText(const std::string& path);
    static void SaveText(const std::string& text, const std::string& path);
    /// Deletes a file. False, which is logged, when that fails; a missing file counts as deleted.
    static bool DeleteFile(const std::string& path);
    /// Deletes a file. False for a missing one; it throws when the file cannot be deleted.
    static bool DeleteFileSafety(const std::string& path);
    /// Makes a read-only file writable; true when it was one.
    static bool SetFileAttributes(const std::string& path);
    static void SetFileReadOnly(const std::string& path, bool readOnly);
    static bool IsFileReadOnly(const std::string& path);
    /// Copies a file in one step: the destination is the old file or the whole new one. `message` gets the text of an
    /// error.
    static bool CopyFile(const std::string& source, const std::string& destination, std::string& message);
    static std::int64_t GetFileLength(const std::string& path);
    /// The MD5 digest of a file; empty for a missing one.
    static std::string GetFileMD5(const std::string& path);
    static std::vector<std::string> GetFilesFunc(const std::string& folder, const std::string& pattern,
                                                 bool withSubfolders);
    /// All files of a folder, then those of each subfolder in turn; none for a missing folder.
    static std::optional<std::vector<std::string>> GetAllFileInPath(const std::string& folder);

    /// The bytes of a text, behind four bytes with their number.
    static engine::Bytes ConvertStringToBytes(const std::string& text, engine::Encoding encoding);
    static engine::Bytes ConvertBoolToBytes(bool value);
    static bool ConvertBytesToBool(std::span<const std::byte> bytes);

private:
    static std::string Persistent(const char* below);
    static std::string Data(const char* below);
};
