/*
 * Compares the version file in the update folder with the one in the application, and replaces the
 * first when CanFileCopyByVersion allows it. PrepareVersionFile loads the stored file and asks the
 * resource manager for the other; OnLoadVersionFile receives the answer, may call CopyFile, and
 * ends with Release. Until then Update has to be called regularly, so that a lost request is made
 * again. Release leads to FINISHED after success and failure alike, so IsFinished does not tell
 * whether a file was copied.
 */
#include "update/versions/zodlcfileman.h"

#include "diagnostics/zologman.h"
#include "engine/assets/textasset.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "update/updatefolders.h"
#include "update/versions/zoupdateprogress.h"
#include "update/versions/zoupdateversion.h"
#include "update/zoupdateutil.h"

using engine::Ref;

namespace
{

Ref<ZoVersionBase> MakeVersionToPrepare(bool ingame)
{
    if (ingame)
        return engine::Make<ZoInGameVersion>();
    return engine::Make<ZoUpdateVersion>();
}

} // namespace

ZoDLCFileMan::ZoDLCFileMan(bool ingame)
    : mStreamVersion(MakeVersionToPrepare(ingame)), mPersistVersion(MakeVersionToPrepare(ingame))
{
}

bool ZoDLCFileMan::PrepareVersionFile(const std::string& filedir, const std::string& filename)
{
    HOOK(this, filedir, filename);
    mFileDir = filedir;
    mFileName = filename;
    // The result is not used, so a missing stored file does not stop the check.
    mPersistVersion->LoadFromFileForCheck(filedir + filename);
    // The state has to be set before the request: if that fails at once, Release sets FINISHED,
    // which a later assignment would overwrite with LOADING.
    mState = DLCFILE_STATE::LOADING;
    AskForShippedFile();
    return true;
}

void ZoDLCFileMan::AskForShippedFile()
{
    ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    if (!resources)
        return Release();
    // The watch is kept so that Update can notice the end of this manager and Release can return
    // the request to it. Release also clears mFileName, so the request gets its own copy of the
    // name.
    mAsked = resources->GetWatch();
    if (!resources->GetAssetFromStreamingAssets(std::string(mFileName), {this, &ZoDLCFileMan::OnLoadVersionFile},
                                                WWWLOAD_TYPE::BYTES, false))
        Release();
}

/// Asks for the version file again when the engine's root was replaced, since the request has ended with the old one.
void ZoDLCFileMan::Update()
{
    HOOK_VOID(this);
    // mAsked is set in the LOADING state, because a missing manager leads to Release, which leaves
    // that state.
    if (mState == DLCFILE_STATE::LOADING && !mAsked->object)
        AskForShippedFile();
}

bool ZoDLCFileMan::IsFinished() const
{
    HOOK(this);
    return mState == DLCFILE_STATE::FINISHED;
}

void ZoDLCFileMan::OnLoadVersionFile(const std::string& name, const Ref<engine::Object>& data)
{
    HOOK_VOID(this, name, data);
    // This depends on the data alone, even if it turns out to be no text asset, because Release
    // has to give back whatever has arrived.
    mHoldsFile = data != nullptr;
    const auto file = engine::Cast<engine::TextAsset>(data);
    const bool isLoaded = file && mStreamVersion->LoadFromBytes(engine::AsBytes(file->Text()));
    if (isLoaded && mPersistVersion->CanFileCopyByVersion(*mStreamVersion))
        CopyFile();
    if (!file)
        ZoLogMan::LogError({"ZoDLCFileMan.OnLoadVersionFile load version file error data is null! ", name});
    else if (!isLoaded)
        ZoLogMan::LogError({"ZoDLCFileMan.LoadVersionFromBytes load version file error load is error! ", name});
    Release();
}

void ZoDLCFileMan::CopyFile()
{
    HOOK_VOID(this);
    mPersistVersion->Clear();
    // The folder is emptied before the new version file is saved, as CleanFile would delete that
    // file too. If cleaning throws, the error is logged there and the file is still saved.
    CleanFile();
    if (mFileDir.empty())
        return;
    ZoLogMan::LogMsg({"ZoDLCFileMan::  CopyFile  ", mFileDir, mFileName});
    mStreamVersion->Save(mFileDir + mFileName, true);
}

void ZoDLCFileMan::CleanFile()
{
    HOOK_VOID(this);
    if (mFileDir.empty())
        return;
    try
    {
        engine::Folders::Create(mFileDir);
        if (engine::File::IsReadOnly(mFileDir))
            engine::File::ReadOnly(mFileDir, false);
        // This has to come before the loop: the lists that name the files in subfolders lie
        // directly in the folder, and the loop deletes them.
        DeleteListedFiles();
        for (const std::string& file : engine::Folders::Files(mFileDir))
            engine::File::Delete(file);
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
    }
}

/// Deletes the files that the old lists name. Other files in subfolders belong to scripts and have to stay.
void ZoDLCFileMan::DeleteListedFiles() const
{
    // CopyFile has already cleared mPersistVersion, so the installed list is read from the disk
    // again.
    const auto installed = engine::Make<ZoUpdateVersion>();
    installed->LoadFromFile(mFileDir + mFileName);
    AssetItems items = installed->LstAssetItem();
    // These two lists can name files that the installed version file does not have. A file may be
    // in several lists, so DeleteFile can be called more than once for it.
    for (const char* list : {ZoUpdateUtil::PROGRESS_FILE_NAME, ZoUpdateUtil::PENDING_FILE_NAME})
    {
        const auto touched = engine::Make<ZoUpdateProgress>();
        touched->LoadProgress(mFileDir + list);
        items.insert(items.end(), touched->Items().begin(), touched->Items().end());
    }
    for (const Ref<ZoAssetItem>& item : items)
        UpdateFolders::DeleteFile(mFileDir, *item);
}

void ZoDLCFileMan::Release()
{
    HOOK_VOID(this);
    // Holds a reference until the method ends, so that the members stay usable even if giving back
    // the request drops the last other one.
    const Ref<ZoDLCFileMan> keep = this;
    mStreamVersion->Clear();
    mPersistVersion->Clear();
    mState = DLCFILE_STATE::FINISHED;
    // A file that has arrived is given back; otherwise the callback is withdrawn. If the manager
    // is gone, there is nothing to return. Both calls need mFileName, which is why the names are
    // cleared afterwards.
    if (auto* const resources = static_cast<ZoResourceMan*>(mAsked ? mAsked->object : nullptr); resources && mHoldsFile)
        resources->ReleaseAssetForWWW(mFileName);
    else if (resources)
        resources->ReleaseAssetCallbackForWWW(mFileName, {this, &ZoDLCFileMan::OnLoadVersionFile});
    mAsked = nullptr;
    mHoldsFile = false;
    mFileDir.clear();
    mFileName.clear();
}
