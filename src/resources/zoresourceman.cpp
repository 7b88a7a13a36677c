/*
 * Routes each request for game content to the manager that serves it. The engine root's load mode
 * picks between packed content in mDLCMan and the application's own resources in mEditAssetMan,
 * while files beside the application go to mWWWMan. Start must run before the parts are used,
 * InitResourceMan then begins reading the packed content, and Tick keeps the loads moving. Release
 * empties the parts but keeps the objects themselves.
 */
#include "resources/zoresourceman.h"

#include "diagnostics/zologman.h"
#include "engine/assets/assets.h"
#include "engine/core/application.h"
#include "engine/services/deviceinfo.h"
#include "entity/zodraxhelperutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "platform/platforminternal.h"
#include "resources/zoassetloadingman.h"
#include "resources/zobundleloadingman.h"
#include "resources/zodlcman.h"
#include "resources/zoeditassetloading.h"
#include "resources/zoeditassetman.h"
#include "resources/zowwwassetman.h"
#include "resources/zowwwloading.h"

using engine::Ref;

// Defined here and not in the header, because unique_ptr needs the complete type of each part to
// destroy it.
ZoResourceMan::ZoResourceMan() = default;
ZoResourceMan::~ZoResourceMan() = default;

// Life

void ZoResourceMan::Start()
{
    HOOK_VOID(this);
    // Comes first, since mWWWMan and mEditAssetMan are constructed from it. It is also the first
    // member declared, so it is destroyed after them.
    mDLCMan = std::make_unique<ZoDLCMan>();
    mWWWMan = std::make_unique<ZoWWWAssetMan>(*mDLCMan);
    mBundleLoadingMan = std::make_unique<ZoBundleLoadingMan>();
    mAssetLoadingMan = std::make_unique<ZoAssetLoadingMan>();
    mWWWLoadingMan = std::make_unique<ZoWWWLoadingMan>();
    mEditLoadingMan = std::make_unique<ZoEditAssetLoadingMan>();
    mEditAssetMan = std::make_unique<ZoEditAssetMan>(*mDLCMan);
}

void ZoResourceMan::Tick()
{
    HOOK_VOID(this);
    // The queues tick before the managers. A web file that arrives in this tick is therefore
    // already handed to mWWWMan when that manager ticks.
    mEditLoadingMan->Tick();
    mAssetLoadingMan->Tick();
    mBundleLoadingMan->Tick();
    mWWWLoadingMan->Tick();
    mDLCMan->Tick();
    mWWWMan->Tick();
    mEditAssetMan->Tick();
}

void ZoResourceMan::Release()
{
    HOOK_VOID(this);
    // Without this reset, InitResourceMan would return true after a restart without reading
    // anything.
    mIsResReady = false;
    // Queues are emptied before the managers, because waiting loads hold callbacks into them.
    // mDLCMan goes last, as other managers are built on it.
    mBundleLoadingMan->Release();
    mAssetLoadingMan->Release();
    mWWWLoadingMan->Release();
    mEditLoadingMan->Release();
    mWWWMan->Release();
    mEditAssetMan->Release();
    mDLCMan->Release();
}

void ZoResourceMan::OnEnterScene()
{
    HOOK_VOID(this);
}

void ZoResourceMan::OnLeaveScene()
{
    HOOK_VOID(this);
    mDLCMan->OnLeaveScene();
    mWWWMan->OnLeaveScene();
}

bool ZoResourceMan::OnSceneLevelLoaded()
{
    HOOK(this);
    // Without bundles every loaded scene is accepted; only mDLCMan compares it with the request.
    return !ZoEngineRoot::LoadFromBundle() || mDLCMan->OnSceneLevelLoaded();
}

void ZoResourceMan::SetLoadingLevelByMemory(std::int32_t level)
{
    HOOK_VOID(this, level);
    // The comparison is strict: MEMORY_LOW itself gets the small limits 10 and 100, and the next
    // level up gets 60 and 300. The limits are static, so a change applies to all assets and
    // cached entities.
    const bool hasRoom = level > static_cast<std::int32_t>(MEMORY_LEVEL::MEMORY_LOW);
    ZoAsset::MAX_RELEASE_DELAY_TIME = hasRoom ? 60 : 10;
    ZoDraxHelperUtil::MAX_ENTITY_CALSS_CACHED = hasRoom ? 300 : 100;
    ZoBundle::MAX_RELEASE_DELAY_TIME = 0;
}

bool ZoResourceMan::InitResourceMan()
{
    HOOK(this);
    // A repeated call succeeds without starting the reading again.
    if (mIsResReady)
        return true;
    if (!ZoEngineRoot::LoadFromBundle())
    {
        ZoLogMan::LogException("ZoEngineRoot.LoadFromBundle == False");
        return false;
    }
    if (PlatformInternal::UseLocalData)
        mEditAssetMan->InitAssetMan();
    // Set before the reading starts, so true means only that it has begun. Poll IsGameDataInit and
    // IsGameDataFailed for the outcome.
    mIsResReady = true;
    mDLCMan->InitDLCMan();
    return true;
}

bool ZoResourceMan::IsGameDataInit() const
{
    HOOK(this);
    // Without bundles this is true at once and IsGameDataFailed is false. With bundles both can be
    // false while reading goes on, so a false here is no failure.
    return !ZoEngineRoot::LoadFromBundle() || mDLCMan->InitialSuccess();
}

bool ZoResourceMan::IsGameDataFailed() const
{
    HOOK(this);
    return ZoEngineRoot::LoadFromBundle() && mDLCMan->InitialFailed();
}

// Assets

Ref<engine::Object> ZoResourceMan::GetAsset(const std::string& path, ASSET_STAY_TYPE stayType)
{
    HOOK(this, path, stayType);
    // The stay type counts only for bundles; the application's own resources get USE_LIFE whatever
    // the caller passes.
    return ZoEngineRoot::LoadFromBundle() ? mDLCMan->LoadAssetSynchronous(path, stayType)
                                          : mEditAssetMan->LoadAssetSynchronous(path, ASSET_STAY_TYPE::USE_LIFE);
}

bool ZoResourceMan::GetAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                             ASSET_STAY_TYPE stayType, LOAD_ASYNC mode)
{
    HOOK(this, path, callback, priority, stayType, mode);
    // The two managers take stay type and priority in opposite order, so keep them apart when
    // changing this call.
    return ZoEngineRoot::LoadFromBundle() ? mDLCMan->GetAsset(path, callback, priority, stayType, mode)
                                          : mEditAssetMan->GetAsset(path, callback, stayType, priority, mode);
}

bool ZoResourceMan::PreloadAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                                 ASSET_STAY_TYPE stayType)
{
    HOOK(this, path, callback, priority, stayType);
    // Without bundles this gives false and the callback is never called, so a caller must not wait
    // for it.
    return ZoEngineRoot::LoadFromBundle() && GetAsset(path, callback, priority, stayType, LOAD_ASYNC::ASYNC);
}

void ZoResourceMan::ReleaseAsset(const std::string& path, bool releaseImm)
{
    HOOK_VOID(this, path, releaseImm);
    mDLCMan->ReleaseAsset(path, releaseImm);
}

bool ZoResourceMan::ReleaseAssetCallback(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    if (path.empty() || !callback)
        return false;
    // A callback may already be on its way to being called. Taking it out there is enough, and the
    // managers are asked only when it was not found.
    if (AssetCallbacks::RemoveFromDelivery(path, callback))
        return true;
    return ZoEngineRoot::LoadFromBundle() ? mDLCMan->ReleaseAssetCallback(path, callback)
                                          : mEditAssetMan->ReleaseAssetCallback(path, callback);
}

bool ZoResourceMan::HasAsset(const std::string& path) const
{
    HOOK(this, path);
    if (ZoEngineRoot::LoadFromResource())
        return mEditAssetMan->HasAsset(path);
    // In the mixed mode the application's resources are asked first, and the bundles only when
    // those lack the asset.
    return (ZoEngineRoot::LoadFromBundleAndRes() && mEditAssetMan->HasAsset(path)) || mDLCMan->HasAsset(path);
}

std::string ZoResourceMan::GetBundleName(const std::string& path) const
{
    HOOK(this, path);
    return mDLCMan->BundleMap().GetBundleName(path);
}

Ref<engine::Object> ZoResourceMan::GetObjectInResources(const std::string& path) const
{
    HOOK(this, path);
    return ZoEngineRoot::IsEditor() ? mEditAssetMan->GetObjectInResources(path) : nullptr;
}

bool ZoResourceMan::GetScene(const std::string& path, const engine::Callback<void()>& callback)
{
    HOOK(this, path, callback);
    if (ZoEngineRoot::LoadFromResource())
        return mEditAssetMan->GetScene(path, callback);
    // The first manager that accepts the scene ends the search, so in the mixed mode one request
    // does not open it from both places.
    return (ZoEngineRoot::LoadFromBundleAndRes() && mEditAssetMan->GetScene(path, callback)) ||
           mDLCMan->GetScene(path, callback);
}

// Files beside the application

bool ZoResourceMan::GetAssetFromStreamingAssets(const std::string& name, const AssetCallback& callback,
                                                WWWLOAD_TYPE type, bool hasEncode)
{
    HOOK(this, name, callback, type, hasEncode);
    return mWWWMan->LoadAssetByWWW(name, callback, type, hasEncode);
}

void ZoResourceMan::ReleaseAssetForWWW(const std::string& name, bool releaseImm)
{
    HOOK_VOID(this, name, releaseImm);
    mWWWMan->ReleaseAssetReference(name, releaseImm);
}

bool ZoResourceMan::ReleaseAssetCallbackForWWW(const std::string& name, const AssetCallback& callback)
{
    HOOK(this, name, callback);
    // Empty names and callbacks are refused before any lookup. There is no check of the load mode,
    // since these files lie outside the bundles.
    return !name.empty() && callback &&
           (AssetCallbacks::RemoveFromDelivery(name, callback) || mWWWMan->ReleaseAssetCallback(name, callback));
}

std::string ZoResourceMan::GetAssetFromStreamingAssetsSynchronous(const std::string& name)
{
    HOOK(name);
    // Needs none of the parts, so it works before Start.
    return ZoEngineUtil::LoadFileFromStreamingAssets(name);
}

// For developers

void ZoResourceMan::GCCollect()
{
    HOOK_VOID(this);
    engine::Assets::Collect();
}

std::string ZoResourceMan::GetDebugInfo() const
{
    HOOK(this);
    // A generic lambda, because the two queues are of different types. With 2 running and 5
    // waiting it gives " bundle loading count: 2 wait count: 5".
    const auto running = [](const char* what, const auto& queue)
    {
        return std::string(" ") + what + " loading count: " + std::to_string(queue.GetDownLoadingCount()) +
               " wait count: " + std::to_string(queue.GetWaitingCount()) + "\n";
    };
    const auto staying = [](const char* where, const ZoAssetMan& man)
    {
        return std::string(" stay bundle count(") + where + "): " + std::to_string(man.GetLoadedBundleCount()) +
               "\n stay asset count(" + where + "): " + std::to_string(man.GetLoadedAssetCount()) + "\n";
    };
    return "Resource: \n" + running("bundle", *mBundleLoadingMan) + running("asset", *mAssetLoadingMan) +
           staying("compressedAsset", mDLCMan->CompressedAssetMan()) +
           staying("compressedScene", mDLCMan->CompressedSceneAssetMan());
}

std::string ZoResourceMan::GetDebugLoadLevelInfo() const
{
    HOOK(this);
    // The closing words depend on IsLowMemoryIphone, not on the memory figure printed before them.
    return "内存：" + std::to_string(engine::DeviceInfo::Current().memory) + " MB" +
           (ZoEngineRoot::IsLowMemoryIphone() ? " 用的是低配机的加载配置！" : " 用的是高配机的加载配置！");
}

void ZoResourceMan::SaveLoadedAssets() const
{
    HOOK_VOID(this);
    mDLCMan->SaveLoadedAssets();
}

void ZoResourceMan::SaveBundleMap()
{
    HOOK_VOID(this);
    mDLCMan->BundleMap().SaveDLCFile();
}

bool ZoResourceMan::GetAssetForLua(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                                   ASSET_STAY_TYPE stayType, LOAD_ASYNC mode)
{
    HOOK(this, path, callback, priority, stayType, mode);
    return GetAsset(path, callback, priority, stayType, mode);
}

void ZoResourceMan::ForgetScene()
{
    HOOK_VOID(this);
    // Only the scene manager for packed content is told, whatever the load mode, so Start must
    // have run.
    mDLCMan->CompressedSceneAssetMan().LeaveScene();
}
