/*
 * Gives access to packaged files, the update and the bundle recorder, mostly by handing calls to
 * the classes that do the work. Emptying a folder is done here, with checks that keep it away from
 * links and root folders. Its errors are logged and not reported to the caller.
 */
#include "frame/zoengineutil.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "foundation/ciphers/zosignature.h"
#include "frame/zoengineroot.h"
#include "resources/zorecordbundle.h"
#include "resources/zowwwutil.h"
#include "script/hook.h"
#include "update/downloads/zoluadownload.h"
#include "update/versions/zoupdateversionman.h"
#include "update/zoruntimecheckupdateman.h"
#include "update/zoupdateingame.h"

#include <filesystem>

std::string ZoEngineUtil::GetStreamingAssetsPath()
{
    HOOK();
    return ZoWWWUtil::GetStreamAssetsPathForLoadFromFile();
}

std::string ZoEngineUtil::LoadFileFromStreamingAssets(const std::string& filename)
{
    HOOK(filename);
    return ZoLuaDownLoad::LoadFromStreamingAssets(filename);
}

bool ZoEngineUtil::SignatureVerifyFile(const std::string& filepathname)
{
    HOOK(filepathname);
    return ZoSignature::VerifyFile(filepathname);
}

// Empties a folder but keeps the folder itself, calling itself for each subfolder. It returns
// normally even after an error, so the folder may be left partly emptied with only the log to
// tell.
void ZoEngineUtil::DeleteTargetDirContent(const std::string& path)
{
    HOOK_VOID(path);
    namespace fs = std::filesystem;
    ZoLogMan::LogError({"DeleteTargetDirContent, path = ", path});
    try
    {
        if (path.empty() || !fs::is_directory(path))
            return;
        // A trailing slash or dot makes the system look through a link to its target, which would
        // hide the link from this test. So "/data/link/." is cut to "/data/link" first.
        if (fs::is_symlink(path.substr(0, path.find_last_not_of("/.") + 1)))
            throw std::invalid_argument("a link");
        // Resolves relative parts and "..", so the root test below sees the real folder: "/tmp/.."
        // becomes "/" and is refused.
        const fs::path folder = fs::canonical(path);
        if (folder == folder.root_path())
            throw std::invalid_argument("a root folder");
        for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        {
            // is_directory follows links, so the second test is needed to keep the recursion from
            // emptying a folder elsewhere.
            if (entry.is_directory() && !entry.is_symlink())
                DeleteTargetDirContent(entry.path());
            // A folder can be removed only when empty, which is why its content goes first. If
            // that failed, this call throws and the remaining entries stay.
            fs::remove(entry); // a link goes, not what it leads to
        }
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"DeleteTargetDirContent, path = ", path, " : ", exception.what()});
    }
}

// The update

std::string ZoEngineUtil::GetVersionFromLocal()
{
    HOOK();
    const engine::Ref<ZoUpdateVersion> version = ZoUpdateVersionMan::GetVersionFromLocal();
    // Joins the three parts with dots, so 1, 2 and 35 give "1.2.35". No local version gives an
    // empty string.
    return version
               ? engine::Format("{0}.{1}.{2}", {version->GameVersion, version->BranchVersion, version->ResourceVersion})
               : "";
}

void ZoEngineUtil::CheckUpdate(const engine::Callback<void(bool, bool)>& action)
{
    HOOK_VOID(action);
    ZoEngineRoot::RuntimeCheckUpdateMan()->StartCheckUpdate(action);
}

bool ZoEngineUtil::DownloadBundleInRunningSynchronous(const std::string& bundlepathname)
{
    HOOK(bundlepathname);
    return ZoUpdateInGame::Get()->DownloadBundleInRunningSynchronous(bundlepathname);
}

// Recording which bundles are used

void ZoEngineUtil::StartRecordBundle()
{
    HOOK_VOID();
    ZoRecordBundle::Get().StartRecordBundle();
}

void ZoEngineUtil::StopRecordBundle()
{
    HOOK_VOID();
    ZoRecordBundle::Get().StopRecordBundle();
}

std::string ZoEngineUtil::GetRecordBundleStr()
{
    HOOK();
    return ZoRecordBundle::Get().GetSizeStr();
}
