/*
 * Runs the loading stage before the game: first the bundles marked for it, then the assets of
 * those that want them all, with database assets written out as files. BeginPretreatment selects
 * and queues the bundles, Tick counts them until all are loaded, and OnEachAssetLoaded strikes
 * paths off mAwaited until none is left. mState separates the stages, and once it shows a failure,
 * neither Tick nor an arriving asset can turn it into success.
 */
#include "resources/zobundlepretreatment.h"

#include "diagnostics/zologman.h"
#include "engine/assets/textasset.h"
#include "engine/core/file.h"
#include "engine/core/folderhold.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

#include <optional>

using engine::Ref;

namespace
{

/// Several games may run on one desktop, each with a database folder of its own. This one claims its folder, and
/// deletes those of games that were killed.
void HoldDatabaseFolder()
{
    // Remembers the folder already claimed, so that claiming and clearing up happen once for each
    // folder and not for every database written. The static hold keeps the claim after the
    // function returns.
    static std::string held;
    static std::optional<engine::FolderHold> hold;
    const std::string own = ZoEngineFileUtil::GetDBDirPath();
    if (own == ZoEngineFileUtil::DB_DIRECTORY() || std::exchange(held, own) == own)
        return;
    hold.emplace(own);
    // The name is what follows the last slash: "data/DB_7" gives "DB_7". A folder that another
    // running game holds cannot be claimed here and is left alone.
    for (const std::string& folder : engine::Folders::Subfolders(ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY()))
        if (folder.substr(folder.rfind('/') + 1).starts_with("DB_") && engine::FolderHold(folder))
            engine::Folders::Delete(folder);
}

} // namespace

// Adds to mDepBundles without emptying it, so Release has to come before another run.
void ZoBundlePretreatment::BeginPretreatment()
{
    HOOK_VOID(this);
    mState = BUNDLE_PRETREATMENT_STATE::LOADING_DEPENDENT_BUNDLE;
    const std::string language = ZoLanguage::GetCurLanguage();
    for (const Ref<ZoBundle>& bundle : mParent.BundleMap().LstBundle())
        if (bundle->NeedLoadOnInit() && bundle->IsTheSameLanguage(language))
            mDepBundles.push_back(bundle);
    if (!mDepBundles.empty() && !CheckAllDepBundleExist())
        mState = BUNDLE_PRETREATMENT_STATE::LOADING_FAILED;
    else
        for (const Ref<ZoBundle>& bundle : mDepBundles)
            mParent.CompressedAssetMan().LoadBundleAndDependencies(*bundle, LOADPRIORITY::LOW);
    // Called at once, so that bundles which are loaded already need not wait for the next tick.
    // With no bundles at all, 0 of 0 are loaded and everything finishes within this call.
    Tick();
}

void ZoBundlePretreatment::Tick()
{
    HOOK_VOID(this);
    if (mState != BUNDLE_PRETREATMENT_STATE::LOADING_DEPENDENT_BUNDLE)
        return;
    std::int32_t loaded = 0;
    // Counted anew in each tick. A bundle that is neither loaded nor loading has lost its load and
    // will not arrive by waiting, so the whole stage fails.
    for (const Ref<ZoBundle>& bundle : mDepBundles)
        if (bundle->IsLoaded())
            ++loaded;
        else if (!bundle->IsLoading())
        {
            mState = BUNDLE_PRETREATMENT_STATE::LOADING_FAILED;
            return ZoLogMan::LogMsg({"Pretreatment load depdent bundle error: www is null! ", bundle->BundleName});
        }
    const auto all = static_cast<std::int32_t>(mDepBundles.size());
    // Shows progress only when the count changes: going from 2 to 3 is reported once, and further
    // ticks at 3 are silent.
    if (std::exchange(mLoadedCount, loaded) != loaded)
        showBundles(loaded, all);
    if (loaded == all)
        LoadDependentBundlesAssets();
}

void ZoBundlePretreatment::LoadDependentBundlesAssets()
{
    HOOK_VOID(this);
    mState = BUNDLE_PRETREATMENT_STATE::LOADING_DEPENDENT_ASSETS;
    // All paths are collected before the first asset is requested, because a callback may come
    // while the requests are still being made. Otherwise mAwaited could run empty after the first
    // bundle and end the stage too early. Bundles that list a, b and b, c give a total of 3.
    for (const Ref<ZoBundle>& bundle : mDepBundles)
        if (bundle->NeedLoadAllAssetsOnInit())
            for (const std::string& path : bundle->GetAssetsLst())
                mAwaited.insert(path);
    mAllAssetCount = static_cast<std::int32_t>(mAwaited.size());
    // With nothing to await no callback would come, so the stage has to be ended here.
    if (mAwaited.empty())
        return EndLoadBundles();
    for (const Ref<ZoBundle>& bundle : mDepBundles)
        if (bundle->NeedLoadAllAssetsOnInit())
            bundle->LoadAllAssets(mParent.CompressedAssetMan(), {this, &ZoBundlePretreatment::OnEachAssetLoaded});
}

void ZoBundlePretreatment::OnEachAssetLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    // Struck off even when the asset failed. With 10 assets and 7 still awaited, progress shows 3
    // of 10.
    mAwaited.erase(path);
    showAssets(mAllAssetCount - static_cast<std::int32_t>(mAwaited.size()), mAllAssetCount);
    if (!asset)
    {
        ZoLogMan::LogError({"no load asset  assetname path : ", path});
        mState = BUNDLE_PRETREATMENT_STATE::LOADING_FAILED;
        return;
    }
    // Once its text has been handed on to the file, a database asset is no longer needed in
    // memory, so its reference is given back.
    if (const ZoBundle* bundle = mParent.BundleMap().GetBundleByAssetName(path); bundle && bundle->IsDBBundle())
    {
        GenerateDBFileFromDBBundle(path, asset);
        mParent.CompressedAssetMan().ReleaseAssetReference(path, false);
    }
    // An earlier asset may have failed while this one, the last, succeeds. Without the second test
    // the failure would be overwritten with FINISHED.
    if (!mAwaited.empty() || IsError())
        return;
    ZoEngineRoot::WarmupShadersNeeded();
    EndLoadBundles();
}

void ZoBundlePretreatment::GenerateDBFileFromDBBundle(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    const Ref<engine::TextAsset> content = engine::Cast<engine::TextAsset>(asset);
    if (!content)
        return;
    const std::string name =
        ZoEngineFileUtil::GetPathByName(engine::Replace(path, ZoEngineFileUtil::msResourcesPath, ""));
    // A std::exception from the work on paths and files is logged and goes no further, so one
    // database that cannot be written does not stop the others.
    try
    {
        // The path comes out of a file that was downloaded.
        const std::string file =
            engine::Folders::Join(ZoEngineFileUtil::GetDBDirPath(), name.substr(0, name.rfind('.')));
        if (engine::File::Exists(file) && engine::File::ReadAll(file) == content->Text())
            return; // as at most starts, and reading is much quicker than writing
        engine::Folders::Create(ZoEngineFileUtil::GetDirectoryName(file));
        HoldDatabaseFolder();
        engine::File::Replace(file, content->Text());
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(
            {"DBBundle Write To Persistent Error!!! asset name = ", path, " Error msg:", error.what()});
    }
}

// Paths still in mAwaited mean that it is released before all assets have answered, which is
// logged. The callbacks of those assets are not withdrawn here.
void ZoBundlePretreatment::Release()
{
    HOOK_VOID(this);
    if (!mAwaited.empty())
        ZoLogMan::LogError("预加载的资源有不成功的情况！！！！！！");
    mDepBundles.clear();
    mAwaited.clear();
    mState = BUNDLE_PRETREATMENT_STATE::NONE;
}

bool ZoBundlePretreatment::IsError() const
{
    HOOK(this);
    return mState == BUNDLE_PRETREATMENT_STATE::LOADING_FAILED;
}

bool ZoBundlePretreatment::IsFinished() const
{
    HOOK(this);
    return mState == BUNDLE_PRETREATMENT_STATE::FINISHED;
}

bool ZoBundlePretreatment::IsAssetFinished() const
{
    HOOK(this);
    return IsFinished() && mAwaited.empty();
}

bool ZoBundlePretreatment::CheckAllDepBundleExist() const
{
    HOOK(this);
    return true;
}

void ZoBundlePretreatment::EndLoadBundles()
{
    HOOK_VOID(this);
    mState = BUNDLE_PRETREATMENT_STATE::FINISHED;
    mParent.InitBundleCount = 0;
}
