/*
 * Keeps the record of one loaded asset: its path, bundle, object, reference count and stay type.
 * SetAssetName comes before SetAsset, which looks at the path's ending to choose a reader.
 * GetAsset and ReleaseAssetReference move the count, CanRelease judges by it, and Release empties
 * the record and tells the bundle.
 */
#include "resources/zoasset.h"

#include "engine/core/enumname.h"
#include "script/hook.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/core/type.h"
#include "foundation/contentlayout.h"
#include "foundation/files/zotextfile.h"
#include "frame/zoengineroot.h"

void ZoAsset::SetAssetName(const std::string& path, ZoBundle* bundle)
{
    HOOK_VOID(this, path, bundle);
    mAssetName = path;
    mBundle = bundle;
    if (bundle)
        bundle->AddLoadedAssetReference(path);
}

const std::string& ZoAsset::GetBundleName() const
{
    HOOK_REF(this);
    static const std::string NONE;
    return mBundle ? mBundle->BundleName : NONE;
}

bool ZoAsset::SetAsset(const engine::Ref<Object>& object)
{
    HOOK(this, object);
    // A null object skips the readers and is stored as it is, with true as the answer. False comes
    // only from a reader that gave nothing.
    if (object && mAssetName.ends_with(ContentLayout::ModExt))
        return SetReadAsset(readModelData, object);
    if (object && mAssetName.ends_with(ContentLayout::AttExt))
        return SetReadAsset(readAttackData, object);
    mAsset = object;
    return true;
}

bool ZoAsset::SetReadAsset(const Reader& read, const engine::Ref<Object>& file)
{
    HOOK(this, read, file);
    mAsset = read(mAssetName, file);
    return static_cast<bool>(mAsset);
}

engine::Ref<engine::Object> ZoAsset::GetAsset(bool addReference)
{
    HOOK(this, addReference);
    mReference += addReference;
    return mAsset;
}

void ZoAsset::ReleaseAssetReference()
{
    HOOK_VOID(this);
    // The count never falls below zero, but a surplus call at zero starts the waiting time anew.
    if (mReference > 0)
        --mReference;
    if (mReference == 0)
        mFreeTime = engine::Time::Real();
}

bool ZoAsset::CanRelease(bool immediately) const
{
    HOOK(this, immediately);
    // If the last reference went at 100 seconds and the delay is 60, the asset can go from 160 on.
    // `immediately` and low memory skip the wait, but neither overrides GAME_LIFE or a remaining
    // reference.
    return mStayType != ASSET_STAY_TYPE::GAME_LIFE && mReference == 0 &&
           (immediately || ZoEngineRoot::IsLowMemoryIphone() ||
            engine::Time::Real() - mFreeTime >= MAX_RELEASE_DELAY_TIME);
}

void ZoAsset::Release()
{
    HOOK_VOID(this);
    // The attack data and the bundle are given back first, since both steps need the path that is
    // cleared below.
    if (mAsset && mAssetName.ends_with(ContentLayout::AttExt))
        releaseAttackData(mAsset);
    if (mBundle)
        mBundle->ReleaseLoadedAssetRefrence(mAssetName);
    mAssetName.clear();
    mBundle = nullptr;
    mAsset = nullptr;
    mReference = 0;
    mStayType = ASSET_STAY_TYPE::USE_LIFE;
    mFreeTime = 0;
}

void ZoAsset::SaveLoadedAssets(ZoTextFile& file) const
{
    HOOK_VOID(this, file);
    if (mAsset)
        file.WriteLine(mAssetName + " ref: " + std::to_string(mReference) + " type: " + engine::EnumName(mStayType) +
                       " bunle: " + GetBundleName());
}

void ZoAsset::UnLoadUnUsedAssets()
{
    HOOK_VOID();
    engine::Assets::UnloadUnused();
}

void ZoAsset::SetStayType(ASSET_STAY_TYPE stayType)
{
    HOOK_VOID(this, stayType);
    // Relies on the enum's order, where a longer stay has the higher value.
    mStayType = std::max(mStayType, stayType);
}

std::int32_t ZoAsset::GetReference() const
{
    HOOK(this);
    return mReference;
}
