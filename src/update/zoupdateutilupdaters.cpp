// What scripts ask of the updaters through ZoUpdateUtil.
#include "update/zoupdateutil.h"

#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "resources/zoresourceman.h"
#include "update/versions/zoupdateversionman.h"
#include "update/zoupdate.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateregion.h"

std::string ZoUpdateUtil::GetLocalVersionString()
{
    HOOK();
    // The lambda runs once, on the first call, so a version installed later in the same run does
    // not show here. The text around the version is looked up on each call and follows the current
    // texts.
    static const VersionInfo msLocalVersionInfo = []
    {
        const auto version = engine::Make<ZoUpdateVersion>();
        version->LoadFromFileForCheck(UPDATE_LOCAL_VERSION_FILE());
        VersionInfo info;
        info.InitWithAssetVersionAndDefaultGameID(*version, Platform::GameID);
        return info;
    }();
    return msLocalVersionInfo.GetVersionString(GetText("LOCAL_VERSION").value_or("{0}"));
}

engine::RenderTexture* ZoUpdateUtil::GetUpdateRenderTexture()
{
    HOOK();
    // Only a ZoUpdateRegionKalmire has such a texture. The cast gives null for any other region
    // and also for no region, so callers must expect null.
    const auto* const region = dynamic_cast<ZoUpdateRegionKalmire*>(ZoUpdate::Get()->GetRegion());
    return region ? region->GetRenderTexture() : nullptr;
}

void ZoUpdateUtil::StartUpdateInGameDownload()
{
    HOOK_VOID();
    ZoUpdateInGame::Get()->StartUpdate();
    ZoUpdateInGame::Get()->SetAutoUpdateOnSetNoWifiAskState(true);
}

void ZoUpdateUtil::EndUpdateInGameDownload()
{
    HOOK_VOID();
    ZoUpdateInGame::Get()->EndUpdate();
}

std::string ZoUpdateUtil::GetBundleName(const std::string& assetName)
{
    HOOK(assetName);
    return ZoEngineRoot::ResMgr()->GetBundleName(assetName);
}

bool ZoUpdateUtil::DownloadBundleSyncByAssetName(const std::string& assetName)
{
    HOOK(assetName);
    // This goes through ZoEngineUtil, whereas the asynchronous download goes through the in-game
    // updater. Both want the name of the bundle, not of the asset.
    return ZoEngineUtil::DownloadBundleInRunningSynchronous(GetBundleName(assetName));
}

void ZoUpdateUtil::DownloadBundleAsyncByAssetName(const std::string& assetName,
                                                  const engine::Callback<void(bool)>& callback)
{
    HOOK_VOID(assetName, callback);
    ZoUpdateInGame::Get()->DownloadBundleInRunningAsynchronous(GetBundleName(assetName), callback);
}

std::int32_t ZoUpdateUtil::GetUpdateInGameBundleSize(const std::string& assetName)
{
    HOOK(assetName);
    return ZoUpdateInGame::Get()->GetAddToUpdateInGameBundleSize(GetBundleName(assetName));
}

bool ZoUpdateUtil::IsAssetNeedDownload(const std::string& assetName)
{
    HOOK(assetName);
    const engine::Ref<ZoUpdateInGame> updater = ZoUpdateInGame::Get();
    // Once the whole download is finished nothing can be outstanding, so the bundle name is not
    // even looked up. Before that, a bundle counts only if it was left for later and has not
    // arrived yet.
    if (updater->IsDownloadFinished())
        return false;
    const std::string bundle = GetBundleName(assetName);
    return updater->IsAddToUpdateInGameBundle(bundle) && !updater->IsBundleAlreadyDownload(bundle);
}

float ZoUpdateUtil::GetUpdateInGameAlreadyDownloadSize()
{
    HOOK();
    // A float holds every whole number only up to 16,777,216, so larger byte counts are rounded:
    // 100,000,001 becomes 100,000,000. That does for a progress bar, but not for comparing exact
    // sizes.
    return static_cast<float>(ZoUpdateInGame::Get()->GetUpdateAlreadyDownloadSize());
}

float ZoUpdateUtil::GetUpdateInGameTotalSize()
{
    HOOK();
    return static_cast<float>(ZoUpdateInGame::Get()->GetUpdateTotalSize());
}

void ZoUpdateUtil::SetInGameUpdateDownloadSpeed(std::int32_t uploadmax, std::int32_t downloadmax)
{
    HOOK_VOID(uploadmax, downloadmax);
    ZoUpdateInGame::Get()->SetSpeedLimit(uploadmax, downloadmax);
}
