/*
 * Reads the map of the bundles and then starts the pretreatment that loads what the start needs.
 * InitDLCMan takes the map from the persistent copy or, when that cannot be read, from the
 * streaming assets; both ways end in SetMapLoaded. Tick has to be called regularly, since it
 * drives the map's load, the pretreatment and both managers, while InitialSuccess and
 * InitialFailed tell how it went. Requests for assets go on to the compressed asset manager, those
 * for scenes to the scene manager, and look-ups of bundles to the map.
 */
#include "resources/zodlcman.h"

#include "diagnostics/zodebugtime.h"
#include "diagnostics/zologman.h"
#include "engine/input/input.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"
#include "resources/zoasset.h"
#include "resources/zobundlecoder.h"
#include "resources/zowwwloading.h"

// The managers and the pretreatment are declared after mBundleMap, so the map exists before them
// and is destroyed after them.
ZoDLCMan::ZoDLCMan() : mCompressedAssetMan(*this), mCompressedSceneAssetMan(*this), mPretreatment(*this) {}

ZoDLCMan::~ZoDLCMan() = default;

// Works once: every way past the state check moves mState away from BEGIN, so a later call returns
// at once, even after a failure.
void ZoDLCMan::InitDLCMan()
{
    HOOK_VOID(this);
    if (mState != BUNDLE_FILE_LOAD_STATE::BEGIN)
        return;
    HasInitialized = mBundleMap.LoadDLCFileFromPersist();
    ZoDebugTime::Mark("load dlc file bundle map", DebugTimeGroupType::GameInit);
    if (HasInitialized)
        return SetMapLoaded(true);
    // Set before BeginLoad, so that LOADING cannot overwrite the outcome that OnLoadDLCFile
    // writes.
    mState = BUNDLE_FILE_LOAD_STATE::LOADING;
    ZoWWWLoadParam param{.Name = ZoBundleInfoMap::BUNDLE_INFO_NAME,
                         .EncodeBundlePathName = ZoBundleCoder::FileName(ZoBundleInfoMap::BUNDLE_INFO_NAME),
                         .FromStreamingAssets = true}; // a newer copy would have been read
    param.AddCallBack({this, &ZoDLCMan::OnLoadDLCFile});
    mFileDownLoading = engine::Make<ZoWWWLoading>();
    mFileDownLoading->SetParam(std::move(param));
    mFileDownLoading->BeginLoad();
}

void ZoDLCMan::OnLoadDLCFile(ZoWWWLoading& loading)
{
    HOOK_VOID(this, loading);
    // The result of the parsing decides the state, so a file that arrives but cannot be read as a
    // map also ends in FAILED.
    if (loading.IsValid())
        return SetMapLoaded(mBundleMap.LoadFromBytes(engine::AsBytes(loading.WWWLoad()->Text()), true));
    ZoLogMan::LogError({"load bundle ", loading.Param().Name, " error: ", loading.WWWLoad()->Error(),
                        ", url: ", loading.WWWLoad()->Address()});
    SetMapLoaded(false);
}

void ZoDLCMan::SetMapLoaded(bool succeeded)
{
    HOOK_VOID(this, succeeded);
    mState = succeeded ? BUNDLE_FILE_LOAD_STATE::FINISHED : BUNDLE_FILE_LOAD_STATE::FAILED;
    if (succeeded)
        InitGameData();
}

bool ZoDLCMan::InitialSuccess() const
{
    // A finished map is not enough, because the pretreatment begins only then. Until it ends, both
    // this and InitialFailed can be false, which means that the start is still going on.
    HOOK(this);
    return mState == BUNDLE_FILE_LOAD_STATE::FINISHED && mPretreatment.IsAssetFinished();
}

bool ZoDLCMan::InitialFailed() const
{
    HOOK(this);
    return mState == BUNDLE_FILE_LOAD_STATE::FAILED || mPretreatment.IsError();
}

void ZoDLCMan::Tick()
{
    HOOK_VOID(this);
    if (mFileDownLoading)
    {
        mFileDownLoading->Update();
        // The loader is let go here and not in OnLoadDLCFile, which is still using it as its
        // argument.
        if (mFileDownLoading->CanDestroy())
            mFileDownLoading = nullptr;
    }
    mPretreatment.Tick();
    mCompressedAssetMan.Tick();
    mCompressedSceneAssetMan.Tick();
    if (engine::Input::KeyWentUp(engine::Key('p'))) // for developers: what stays loaded
    {
        // The list is written last, so that it shows what is left after the other two steps.
        OnLeaveScene();
        ZoAsset::UnLoadUnUsedAssets();
        SaveLoadedAssets();
    }
}

void ZoDLCMan::OnLeaveScene()
{
    HOOK_VOID(this);
    mCompressedAssetMan.OnLeaveScene();
}

void ZoDLCMan::Release()
{
    // The map goes last, after the managers that work with its bundles.
    HOOK_VOID(this);
    HasInitialized = false;
    mFileDownLoading = nullptr;
    mPretreatment.Release();
    mCompressedAssetMan.Release();
    mCompressedSceneAssetMan.Release();
    mBundleMap.Release();
}

void ZoDLCMan::SaveLoadedAssets() const
{
    HOOK_VOID(this);
    const auto file = engine::Make<ZoTextFile>();
    if (!file->OpenWrite(ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY() + "AssetInfo.txt", OPEN_MODE::OPEN_WRITE_CREATE))
        return;
    mCompressedAssetMan.SaveLoadedAssets(*file);
    file->Close();
}

ZoCompressedAssetMan* ZoDLCMan::GetAssetMan(const std::string& path)
{
    HOOK(this, path);
    // Callers check for null, so an empty path gives false, null or no action instead of an error.
    return path.empty() ? nullptr : &mCompressedAssetMan;
}

bool ZoDLCMan::GetAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                        ASSET_STAY_TYPE stayType, LOAD_ASYNC mode)
{
    HOOK(this, path, callback, priority, stayType, mode);
    ZoCompressedAssetMan* const man = GetAssetMan(path);
    // The manager takes the stay type before the priority, the other way round than this method.
    return man && man->GetAsset(path, callback, stayType, priority, mode);
}

engine::Ref<engine::Object> ZoDLCMan::LoadAssetSynchronous(const std::string& path, ASSET_STAY_TYPE stayType)
{
    HOOK(this, path, stayType);
    ZoCompressedAssetMan* const man = GetAssetMan(path);
    return man ? man->LoadAssetSynchronous(path, stayType) : nullptr;
}

void ZoDLCMan::ReleaseAsset(const std::string& path, bool releaseImm)
{
    HOOK_VOID(this, path, releaseImm);
    if (ZoCompressedAssetMan* const man = GetAssetMan(path))
        man->ReleaseAssetReference(path, releaseImm);
}

bool ZoDLCMan::ReleaseAssetCallback(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    ZoCompressedAssetMan* const man = GetAssetMan(path);
    return man && man->ReleaseAssetCallback(path, callback);
}

bool ZoDLCMan::GetScene(const std::string& path, const engine::Callback<void()>& callback)
{
    HOOK(this, path, callback);
    return mCompressedSceneAssetMan.GetScene(path, callback);
}

bool ZoDLCMan::OnSceneLevelLoaded()
{
    HOOK(this);
    return mCompressedSceneAssetMan.OnSceneLevelLoaded();
}

bool ZoDLCMan::HasAsset(const std::string& path) const
{
    HOOK(this, path);
    return mBundleMap.HasAsset(path);
}

bool ZoDLCMan::HasAssetInLoadedDic(const std::string& path) const
{
    HOOK(this, path);
    return mCompressedAssetMan.HasAssetInLoadedDic(path) || mCompressedSceneAssetMan.HasAssetInLoadedDic(path);
}

ZoBundle* ZoDLCMan::GetBundleByAssetName(const std::string& path) const
{
    HOOK(this, path);
    return mBundleMap.GetBundleByAssetName(path);
}

ZoBundle* ZoDLCMan::GetBundleByBundleName(const std::string& name) const
{
    HOOK(this, name);
    return mBundleMap.GetBundleByBundleName(name);
}

void ZoDLCMan::PreloadBundle(const std::string& name)
{
    HOOK_VOID(this, name);
}

std::string ZoDLCMan::GetDebugStayAssetInfo() const
{
    HOOK(this);
    // Each title but the first begins a new line. With a single staying asset "a", from
    // "Data.bundle", the text is "Data: a", followed by four lines that hold only their titles.
    constexpr std::pair<const char*, const char*> GROUPS[] = {{"Data:", "Data.bundle"},
                                                              {"\nConfig:", "Config.bundle"},
                                                              {"\nmale:", "Model&Player&base&male.bundle"},
                                                              {"\nfemale:", "Model&Player&base&female.bundle"},
                                                              {"\ninterface:", "Interface.bundle"}};
    std::string text;
    for (const auto& [title, bundle] : GROUPS)
    {
        text += title;
        for (const engine::Ref<ZoAsset>& asset : mCompressedAssetMan.GetStayAssetLst())
            if (asset->GetBundleName() == bundle)
                text += " " + asset->AssetName();
    }
    return text;
}

bool ZoDLCMan::InitGameData()
{
    HOOK(this);
    ZoDebugTime::Mark("init game data", DebugTimeGroupType::GameInit);
    ZoLogMan::LogError("___InitGameData____");
    InitBundleCount = 1;
    mPretreatment.BeginPretreatment();
    // True says only that the loading has begun; InitialSuccess tells when it is done.
    return true;
}
