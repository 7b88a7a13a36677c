#include "update/updatefolders.h"

#include "diagnostics/logged.h"
#include "engine/core/folders.h"
#include "foundation/zoenginefileutil.h"
#include "update/versions/zoupdateversion.h"
#include "update/zoupdateutil.h"

#include <filesystem>

using engine::Folders;
using engine::Ref;

namespace
{

constexpr char PACKAGE_FILE_NAME[] = "package.txt"; // the head of the package's list

/// Deletes the empty folders above a deleted file. A later version could otherwise never store a file with their names.
void DeleteEmptyFolders(const std::filesystem::path& top, const std::filesystem::path& file)
{
    std::error_code notEmpty;
    for (auto folder = file.parent_path(); folder.has_relative_path(); folder = folder.parent_path())
        if (std::filesystem::is_directory(top / folder, notEmpty))
            std::filesystem::remove(top / folder, notEmpty);
}

/// The version in the first of the files that has one; an empty version when none has.
Ref<ZoUpdateVersion> FirstVersionOf(std::initializer_list<std::string> files)
{
    const auto version = engine::Make<ZoUpdateVersion>();
    for (const std::string& file : files)
        if (version->LoadFromFileForCheck(file) && version->IsVersionFileExist())
            return version;
    version->Clear();
    return version;
}

} // namespace

void UpdateFolders::DeleteFile(const std::string& folder, const ZoAssetItem& item)
{
    HOOK_VOID(folder, item);
    const std::string name = item.GetResourcesPath();
    if (ZoUpdateUtil::IsOwnFile(name))
        return;
    try
    {
        const std::string path = Folders::Join(folder, name);
        ZoEngineFileUtil::DeleteFileSafety(path);
        DeleteEmptyFolders(folder, path.substr(folder.size()));
    }
    catch (const std::exception&)
    {
        ZoLogMan::LogError({"delete file error: ", folder, name});
    }
}

void UpdateFolders::DropFilesOfEarlierPackages()
{
    HOOK_VOID();
    const ZoVersionBase& installed = ZoVersionInResources::Get();
    const std::string note = ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY() + PACKAGE_FILE_NAME;
    const Ref<ZoUpdateVersion> last = FirstVersionOf({note});
    if (!installed.IsVersionFileExist() ||
        (last->GameID == installed.GameID && ZoVersionBase::IsEqual(*last, installed)))
        return;
    Logged(
        [&]
        {
            for (const std::string& folder :
                 {ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY(), ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY()})
                // Clients that wrote no note have left the package's version in the folder.
                if (FirstVersionOf({note, folder + ZoUpdateUtil::DOWNLOAD_FINISH_MARK_FILE_NAME,
                                    folder + ZoUpdateUtil::SmallPackageVersionName})
                        ->CanFileCopyByVersion(installed))
                    Folders::Delete(folder);
            last->UpdateInfoFromOtherVersion(&installed);
            last->Save(note, true);
        });
}
