/*
 * Queues bundle loads and decides when each begins. A load goes from the preparing list to the
 * waiting one in AddLoader, and from there to the running one in Tick, while the bundle's Loading
 * shows that it is taken. LoadSynchronous and SetBundleLoaded end a load out of turn, so they
 * first remove it from where Tick could begin it.
 */
#include "resources/zobundleloadingman.h"

#include "diagnostics/zologman.h"
#include "frame/zoengineroot.h"
#include "resources/zocompressedassetman.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

using engine::Ref;

void ZoBundleLoadingMan::PrepareAddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority,
                                          LOAD_ASYNC mode)
{
    HOOK_VOID(this, bundle, assetMan, priority, mode);
    if (bundle.IsLoaded() || bundle.Loading)
        return;
    const Record record = mLstPreparing.emplace_back(engine::Make<ZoBundleLoading>(bundle, assetMan, priority, mode));
    assetMan.AddLoadingBundle(bundle, *record);
    if (bundle.Loading != record.Get()) // a hot fix has refused it
        std::erase(mLstPreparing, record);
}

void ZoBundleLoadingMan::AddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode)
{
    HOOK_VOID(this, bundle, assetMan, priority, mode);
    PrepareAddLoader(bundle, assetMan, priority, mode);
    // Something is erased only if the load was still being prepared. For a bundle that is already
    // waiting or running the count is 0, so it is not queued twice and keeps its earlier priority.
    if (const Record record = bundle.Loading; std::erase(mLstPreparing, record) > 0)
        Wait(record);
}

ZoBundleLoading* ZoBundleLoadingMan::GetLoadingInMan(const std::string& name) const
{
    HOOK(this, name);
    return ZoEngineRoot::ResMgr()->DLCMan().CompressedAssetMan().GetBundleLoading(name);
}

void ZoBundleLoadingMan::CheckBundleLoadingFinished(const std::string& name) const
{
    HOOK_VOID(this, name);
    // The reference keeps the load alive through Update, which may end it and detach it from its
    // bundle.
    const Record record = GetLoadingInMan(name);
    if (!record || !record->IsAssetbundleLoaded())
        return;
    ZoLogMan::LogError({"CheckBundleLoadingFinished bundleLoading, bundleName = ", name});
    record->Update();
}

void ZoBundleLoadingMan::LoadSynchronous(ZoBundle& bundle, ZoAssetMan& assetMan)
{
    HOOK_VOID(this, bundle, assetMan);
    if (bundle.IsLoaded())
        return;
    AddLoader(bundle, assetMan, LOADPRIORITY::HIGHEST, LOAD_ASYNC::SYNC);
    // Held here because ending the load clears bundle.Loading, while the record is still needed
    // below.
    const Ref<ZoBundleLoading> record = bundle.Loading;
    if (!record) // a hot fix has refused it
        return;
    std::erase(mLstWaiting, record);
    CheckBundleLoadingFinished(bundle.BundleName);
    // The check above may have ended the load with what the engine had ready. Loading again would
    // end it twice.
    if (!record->IsFinished())
        record->LoadSynchronous();
}

void ZoBundleLoadingMan::SetBundleLoaded(const std::string& name, const Ref<engine::Bundle>& loaded)
{
    HOOK_VOID(this, name, loaded);
    const Record record = GetLoadingInMan(name);
    if (!record)
        return;
    std::erase(mLstPreparing, record);
    std::erase(mLstWaiting, record);
    record->TriggerCallbackSuccess(loaded);
}

void ZoBundleLoadingMan::Tick()
{
    HOOK_VOID(this);
    UpdateLoading();
    if (!CanBegin())
        return;
    SortLoader();
    // A load that cannot start yet stays in the list and the next one is tried. If A is being
    // downloaded and B and C are ready, B begins now and C has to wait for a later tick.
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
    DropAll(mLstPreparing);
    DropAll(mLstWaiting);
    DropAll(mLstLoading);
}
