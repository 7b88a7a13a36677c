#include "resources/zodlcman.h"

#include "diagnostics/zodebugtime.h"
#include "diagnostics/zologman.h"
#include "engine/input/input.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"
#include "resources/zoasset.h"
#include "resources/zobundlecoder.h"
#include "resources/zowwwloading.h"

ZoDLCMan::ZoDLCMan() : mCompressedAssetMan(*this), mCompressedSceneAssetMan(*this), mPretreatment(*this) {}

ZoDLCMan::~ZoDLCMan() = default;

void ZoDLCMan::InitDLCMan()
{
    HOOK_VOID(this);
    if (mState != BUNDLE_FILE_LOAD_STATE::BEGIN)
        return;
    const bool isThere = mBundleMap.LoadDLCFileFromPersist();
    ZoDebugTime::GetInstance()->LogTime("load dlc file bundle map", DebugTimeGroupType::GameInit);
    if (isThere)
        return SetMapLoaded(true);
    mState = BUNDLE_FILE_LOAD_STATE::LOADING;
    mFileDownLoading = engine::Make<ZoWWWLoading>();
    mFileDownLoading->SetParam({.Name = ZoBundleInfoMap::BUNDLE_INFO_NAME,
                                .EncodeBundlePathName = ZoBundleCoder::FileName(ZoBundleInfoMap::BUNDLE_INFO_NAME),
                                .FromStreamingAssets = true, // a newer copy would have been read
                                .LoadingCallAction = {this, &ZoDLCMan::OnLoadDLCFile}});
    mFileDownLoading->BeginLoad();
}

void ZoDLCMan::OnLoadDLCFile(ZoWWWLoading& loading)
{
    HOOK_VOID(this, loading);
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
    if (!succeeded)
        return;
    ZoDebugTime::GetInstance()->LogTime("init game data", DebugTimeGroupType::GameInit);
    ZoLogMan::LogError("___InitGameData____");
    mPretreatment.BeginPretreatment();
}

bool ZoDLCMan::InitialSuccess() const
{
    HOOK(this);
    return mState == BUNDLE_FILE_LOAD_STATE::FINISHED && mPretreatment.IsFinished();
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
        if (mFileDownLoading->CanDestroy())
            mFileDownLoading = nullptr;
    }
    mPretreatment.Tick();
    mCompressedAssetMan.Tick();
    mCompressedSceneAssetMan.Tick();
    if (engine::Input::KeyWentUp(engine::Key('p'))) // for developers: what stays loaded
    {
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
    HOOK_VOID(this);
    mFileDownLoading = nullptr;
    mPretreatment.Release();
    mCompressedAssetMan.Release();
    mCompressedSceneAssetMan.Release();
    mBundleMap.Release();
}

void ZoDLCMan::SaveLoadedAssets() const
{
    HOOK_VOID(this);
    ZoTextFile file;
    if (!file.OpenWrite(ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY() + "AssetInfo.txt", OPEN_MODE::OPEN_WRITE_CREATE))
        return;
    mCompressedAssetMan.SaveLoadedAssets(file);
    file.Close();
}
