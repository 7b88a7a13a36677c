#include "resources/zobundleloadingman.h"

#include "frame/zoengineroot.h"
#include "resources/zocompressedassetman.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

using engine::Ref;

void ZoBundleLoadingMan::AddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode)
{
    HOOK_VOID(this, bundle, assetMan, priority, mode);
    for (const Ref<ZoBundle>& needed : bundle.GetDependencyBundles())
        Add(*needed, ZoEngineRoot::ResMgr()->DLCMan().CompressedAssetMan(), priority, LOAD_ASYNC::ASYNC);
    Add(bundle, assetMan, priority, mode);
}

void ZoBundleLoadingMan::Add(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode)
{
    if (!bundle.IsLoaded() && !bundle.Loading)
        Wait(engine::Make<ZoBundleLoading>(bundle, assetMan, priority, mode));
}

void ZoBundleLoadingMan::LoadSynchronous(ZoBundle& bundle, ZoAssetMan& assetMan)
{
    HOOK_VOID(this, bundle, assetMan);
    if (bundle.IsLoaded())
        return;
    Add(bundle, assetMan, LOADPRIORITY::HIGHEST, LOAD_ASYNC::SYNC);
    const Ref<ZoBundleLoading> record = bundle.Loading;
    std::erase(mLstWaiting, record);
    record->LoadSynchronous();
}

void ZoBundleLoadingMan::Tick()
{
    HOOK_VOID(this);
    UpdateLoading();
    if (!CanBegin())
        return;
    SortLoader();
    for (const Record& record : Records(mLstWaiting)) // which changes when a load ends here
        if (!record->CanDestroy() && record->BeginLoad())
        {
            std::erase(mLstWaiting, record);
            mLstLoading.push_back(record);
            return;
        }
}

void ZoBundleLoadingMan::Release()
{
    HOOK_VOID(this);
    DropAll(mLstWaiting);
    DropAll(mLstLoading);
}
