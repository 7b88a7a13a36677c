/*
 * Tracks who uses a bundle, holds the engine's bundle while it is open, and reads and writes the
 * bundle's description. Uses are kept in three places: assets being loaded, other bundles that
 * need this one, and assets already loaded. The first use enters the bundle's name at its
 * dependencies, and the end of the last one withdraws it and notes the time, from which CanUnLoad
 * decides when the bundle may be closed. Descriptions store dependencies as indexes into the
 * bundle map, so these are worked out anew before each save.
 */
#include "resources/zobundle.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "engine/core/enumname.h"
#include "engine/core/time.h"
#include "engine/core/type.h"
#include "foundation/config/commonutility.h"
#include "foundation/files/zotextfile.h"
#include "foundation/recordfields.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "resources/zoassetman.h"
#include "resources/zobundlecoder.h"
#include "resources/zobundleinfomap.h"
#include "resources/zobundleloadingman.h"
#include "resources/zocompressedassetman.h"
#include "resources/zoresourceman.h"

using engine::Ref;

namespace
{

// Runs during static initialization. Because of the &&, the second enum is entered only when the
// first call yields true. The numbers have to agree with the enums.
const auto enteredBundle = engine::Enumeration::Enter<ASSET_STAY_TYPE>({{"USE_LIFE", 0}, {"GAME_LIFE", 1}}) &&
                           engine::Enumeration::Enter<BUNDLE_STATE>({{"CAN_UNLOAD_PACKAGE", 0},
                                                                     {"CAN_UNLOAD_DB_PACKAGE", 1},
                                                                     {"CAN_UNLOAD_SHADER_PACKAGE", 2},
                                                                     {"CAN_UNLOAD_DEPENDENT_PACKAGE", 3}});

// A missing line is an exception and not an empty string, so LoadText breaks off instead of taking
// a shortened file for a complete one.
std::string NextLine(ZoTextFile& file)
{
    if (std::optional<std::string> line = file.ReadLine())
        return std::move(*line);
    throw EndOfData();
}

} // namespace

// References

void ZoBundle::AddAssetReference(const std::string& path, const void* holder)
{
    HOOK_VOID(this, path, holder);
    // Duplicates are kept: a holder that enters the same path twice has to release it twice. In
    // this file the holder serves only as an identity to compare.
    mLoadingAssetReference.emplace_back(holder, path);
    CheckAddReferenceState();
}

void ZoBundle::ReleaseAssetReference(const std::string& path, const void* holder)
{
    HOOK_VOID(this, path, holder);
    const auto found = std::find(mLoadingAssetReference.begin(), mLoadingAssetReference.end(), std::pair(holder, path));
    // Takes out a single matching entry; an unknown pair is ignored.
    if (found != mLoadingAssetReference.end())
        mLoadingAssetReference.erase(found);
    CheckRemoveReferenceState();
}

void ZoBundle::AddBundleReference(const std::string& bundleName)
{
    HOOK_VOID(this, bundleName);
    mLoadingBundleReference.insert(bundleName);
    CheckAddReferenceState();
}

void ZoBundle::RemoveBundleReference(const std::string& bundleName)
{
    HOOK_VOID(this, bundleName);
    // One removal ends the use by that bundle, however often its name was added.
    mLoadingBundleReference.erase(bundleName);
    CheckRemoveReferenceState();
}

void ZoBundle::AddLoadedAssetReference(const std::string& path)
{
    HOOK_VOID(this, path);
    // Only logged; the reference is entered all the same.
    if (!IsLoaded())
        ZoLogMan::LogError("这是什么情况，请程序查看！");
    // A path counts once. Adding it again is logged and changes nothing, so a single release is
    // enough to end it.
    if (mLoadedAssetsReference.insert(path).second)
        CheckAddReferenceState();
    else
        ZoLogMan::LogError({"这是什么情况，请程序查看! bundle name = ", BundleName, " assetName = ", path});
}

void ZoBundle::ReleaseLoadedAssetRefrence(const std::string& path)
{
    HOOK_VOID(this, path);
    if (!IsLoaded())
        ZoLogMan::LogError("这是什么情况，请程序查看！");
    if (mLoadedAssetsReference.erase(path))
        CheckRemoveReferenceState();
    else
        ZoLogMan::LogError({"这是什么情况，请程序查看！assetName = ", path, " bundleName = ", BundleName});
}

void ZoBundle::AddDependencyBundleReference()
{
    HOOK_VOID(this);
    // The needed bundle may in turn enter itself at its own dependencies, so a use travels down
    // the whole chain. The name is the key for the later removal and must not change in between.
    for (const Ref<ZoBundle>& needed : mDependencyBundles)
        needed->AddBundleReference(BundleName);
}

void ZoBundle::RemoveDependencyBundleReference()
{
    HOOK_VOID(this);
    for (const Ref<ZoBundle>& needed : mDependencyBundles)
        needed->RemoveBundleReference(BundleName);
}

// Passes the use on only when the state changes. If A needs B and B needs C, the first use of A
// enters A at B and B at C, and a second use of A passes nothing on. The state is set before the
// dependencies are told, which ends the recursion should a chain lead back here.
void ZoBundle::CheckAddReferenceState()
{
    HOOK_VOID(this);
    if (std::exchange(mRefState, BUNDLE_REFERENCE_STATE::REFERENCED) != BUNDLE_REFERENCE_STATE::REFERENCED)
        AddDependencyBundleReference();
}

void ZoBundle::CheckRemoveReferenceState()
{
    HOOK_VOID(this);
    // A bundle that is not referenced returns here, so FreeTime is not moved forward and the
    // dependencies are not told twice.
    if (!IsReferenced() || !mLoadingAssetReference.empty() || !mLoadingBundleReference.empty() ||
        !mLoadedAssetsReference.empty())
        return;
    mRefState = BUNDLE_REFERENCE_STATE::FREE;
    // The delay in CanUnLoad counts from this moment. Withdrawing from the dependencies can free
    // them in the same call, if this was their last use.
    FreeTime = engine::Time::Real();
    RemoveDependencyBundleReference();
}

bool ZoBundle::CanUnLoad(bool immediately) const
{
    HOOK(this, immediately);
    // A bundle that has not been used since its last Release is in state NONE, not FREE, and is
    // not offered for closing. With FreeTime 100 and a delay of 30, the answer is true from 130
    // on, or at once when immediately is set.
    return mRefState == BUNDLE_REFERENCE_STATE::FREE && !IsNotUnLoadPackage() &&
           (immediately || engine::Time::Real() - FreeTime >= MAX_RELEASE_DELAY_TIME);
}

// Loading

bool ZoBundle::AreDependenciesLoaded() const
{
    // Looks at direct dependencies only; a bundle without any counts as complete.
    return std::all_of(mDependencyBundles.begin(), mDependencyBundles.end(),
                       [](const Ref<ZoBundle>& needed) { return needed->IsLoaded(); });
}

bool ZoBundle::IsLoading() const
{
    return Loading || std::any_of(mDependencyBundles.begin(), mDependencyBundles.end(),
                                  [](const Ref<ZoBundle>& needed) { return needed->Loading; });
}

bool ZoBundle::SetAssetBundle(const Ref<engine::Bundle>& bundle)
{
    HOOK(this, bundle);
    // On failure the count and the bundle held so far stay as they are.
    if (!bundle)
    {
        ZoLogMan::LogError({"the engine gave no bundle; its file may not fit this program : ", BundleName});
        return false;
    }
    mLoadedBundle = bundle;
    ++LoadCount;
    return true;
}

Ref<engine::Object> ZoBundle::LoadAsset(const std::string& path, ZoAssetMan& assetMan)
{
    HOOK(this, path, assetMan);
    AddAssetReference(path, this); // so that a bundle without a use for it comes free again
    ZoBundleLoadingMan& queue = ZoEngineRoot::ResMgr()->BundleLoadingMan();
    // The dependencies are loaded before the bundle itself, and all of them must be open before an
    // object is taken out.
    for (const Ref<ZoBundle>& needed : mDependencyBundles)
        queue.LoadSynchronous(*needed, assetMan);
    queue.LoadSynchronous(*this, assetMan);
    Ref<engine::Object> object;
    if (IsLoaded() && AreDependenciesLoaded())
        object = mLoadedBundle->Load(ZoEngineFileUtil::GetPathByName(path));
    else
        ZoLogMan::LogError({"LoadAsset asset,bundle is null: ", BundleName, " asset: ", path});
    // Given back on failure as well, or the bundle would stay referenced by itself and never be
    // free.
    ReleaseAssetReference(path, this);
    return object;
}

Ref<engine::AssetRequest> ZoBundle::LoadAssetAsync(const std::string& path)
{
    HOOK(this, path);
    if (!IsLoaded())
    {
        ZoLogMan::LogError({"assetbundle is null: ", BundleName});
        return nullptr;
    }
    Ref<engine::AssetRequest> request = mLoadedBundle->LoadAsync(ZoEngineFileUtil::GetPathByName(path));
    // The entry counts against the limit in CanLoadAsset until RemoveRequest or Release takes it
    // out.
    mLstAssetBundleRequest.push_back(request);
    return request;
}

void ZoBundle::Release()
{
    HOOK_VOID(this);
    // Done while the bundle still has its state and name. Repeating it for a bundle that is
    // already free does no harm, since removing an absent name changes nothing.
    RemoveDependencyBundleReference();
    // Cleared directly and not through the release methods, which would mark the bundle FREE and
    // set FreeTime.
    mLoadingAssetReference.clear();
    mLoadingBundleReference.clear();
    mLoadedAssetsReference.clear();
    mLstAssetBundleRequest.clear();
    Keeper = nullptr;
    mLoadsAll = false;
    // With NONE, CanUnLoad answers false, and the next use enters the bundle at its dependencies
    // again.
    mRefState = BUNDLE_REFERENCE_STATE::NONE;
    // The member is null before Close runs, so the bundle no longer refers to something that is
    // being closed. A bundle that was not open skips this.
    if (const Ref<engine::Bundle> bundle = std::exchange(mLoadedBundle, nullptr))
        bundle->Close();
}

// What the map says

bool ZoBundle::HasAsset(const std::string& path) const
{
    HOOK(this, path);
    return std::find(mAssetsLst.begin(), mAssetsLst.end(), path) != mAssetsLst.end();
}

bool ZoBundle::AddFile(const std::string& path)
{
    HOOK(this, path);
    // Keeps paths unique, in the order in which they were added.
    if (HasAsset(path))
        return false;
    mAssetsLst.push_back(path);
    return true;
}

bool ZoBundle::IsTheSameLanguage(const std::string& language) const
{
    HOOK(this, language);
    // The language compared is that of the bundle: common and default bundles fit whatever
    // language is asked for.
    return CurrentLanguage == ZoLanguage::LAN_COMMON || CurrentLanguage == language ||
           CurrentLanguage == ZoLanguage::LAN_DEFAULT();
}

bool ZoBundle::Equal(const ZoBundle& other) const
{
    HOOK(this, other);
    // Order matters: the assets a, b and b, a are not equal. Dependencies are compared by name, so
    // the two sides may be different objects from different maps.
    return ZoEngineFileUtil::BundleNameEquals(BundleName, other.BundleName) && StayType == other.StayType &&
           BundleState == other.BundleState && mAssetsLst == other.mAssetsLst &&
           std::equal(mDependencyBundles.begin(), mDependencyBundles.end(), other.mDependencyBundles.begin(),
                      other.mDependencyBundles.end(),
                      [](const auto& one, const auto& two) { return one->BundleName == two->BundleName; });
}

void ZoBundle::Describe(engine::Fields& f)
{
    // The order of these calls is the layout of the binary record, so moving or inserting a field
    // makes existing files unreadable.
    f("BundleName", BundleName);
    f("StayType", StayType);
    f("BundleState", BundleState);
    f("CurrentLanguage", CurrentLanguage);
    f("Assets", mAssetsLst);
    // When saving, this is the number to write; when loading, the call below replaces it with the
    // number from the file.
    auto count = static_cast<std::int32_t>(mDependencyBundleIndexes.size());
    f("DependencyCount", count);
    // The number may come from a damaged file. LoadBundleInfo turns this exception into a logged
    // failure.
    if (count < 0)
        throw std::runtime_error("a bundle needs fewer than no bundles");
    f.Items(mDependencyBundleIndexes, count);
}

void ZoBundle::NameFile()
{
    // Derived from BundleName, so it has to run again whenever that name changes.
    EncodeBundleName = ZoBundleCoder::FileName(BundleName);
}

bool ZoBundle::LoadBundleInfo(ZoBinaryFile& file)
{
    HOOK(this, file);
    try
    {
        LoadRecord(&file, *this);
        NameFile();
        // Overrides what the file says: on these devices no bundle keeps GAME_LIFE.
        if (ZoEngineRoot::IsLowMemoryIphone())
            StayType = ASSET_STAY_TYPE::USE_LIFE;
        return true;
    }
    catch (const EndOfData&)
    {
        // Running out of data is left to the caller, while other errors make only this bundle
        // fail. The clause has to stand before the general one to be reached.
        throw;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        ZoLogMan::LogError({" LoadBundleInfo LoadBinary bitem load fail Error ", BundleName});
        return false;
    }
}

bool ZoBundle::LoadText(ZoTextFile& file)
{
    HOOK(this, file);
    // The lines must be read in the order in which SaveText writes them.
    BundleName = NextLine(file);
    NameFile();
    StayType = CommonUtility::ChangeType<ASSET_STAY_TYPE>(NextLine(file));
    BundleState = CommonUtility::ChangeType<BUNDLE_STATE>(NextLine(file));
    CurrentLanguage = NextLine(file);
    // The count is the number of lines to read. A repeated path is read but not added, so the list
    // can end up shorter.
    for (auto count = CommonUtility::ChangeType<std::int32_t>(NextLine(file)); count > 0; --count)
        AddFile(NextLine(file));
    NextLine(file); // "Dependencies:"
    for (auto count = CommonUtility::ChangeType<std::int32_t>(NextLine(file)); count > 0; --count)
    {
        const std::string line = NextLine(file);
        // From "12:common" the part before the colon gives 12; the name after it is not used. A
        // line without a colon is converted whole, because substr then takes everything.
        mDependencyBundleIndexes.push_back(CommonUtility::ChangeType<std::int32_t>(line.substr(0, line.find(':'))));
    }
    return true;
}

bool ZoBundle::FindDependencies(const ZoBundleInfoMap& map)
{
    // Rebuilt from the names, since a bundle's index depends on the map that is being saved. The
    // result runs parallel to mDependencyBundles, which SaveText relies on.
    mDependencyBundleIndexes.clear();
    for (const Ref<ZoBundle>& needed : mDependencyBundles)
    {
        const std::int32_t index = map.GetIndexByBundleName(needed->BundleName);
        if (index < 0)
        {
            ZoLogMan::LogError({"save bundleinfomap dependency bundle error!!! ", needed->BundleName});
            // Indexes found so far stay in the list, so it must not be used after a false.
            return false;
        }
        mDependencyBundleIndexes.push_back(index);
    }
    return true;
}

bool ZoBundle::Save(ZoBinaryFile& file, const ZoBundleInfoMap& map)
{
    HOOK(this, file, map);
    // A single empty path stops the save of the bundle before anything is written.
    if (HasAsset(""))
    {
        ZoLogMan::LogError("save bundleinfomap data ex  changeAssetPathName  null!!!");
        return false;
    }
    try
    {
        // The indexes must be ready before the record is written, and the && writes nothing when
        // one of them is not found.
        return FindDependencies(map) && SaveRecord(&file, *this);
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogErrorInEitorPack({"save bundle error: ", BundleName});
        ZoLogMan::LogException(error);
        return false;
    }
}

bool ZoBundle::SaveText(ZoTextFile& file, const ZoBundleInfoMap& map)
{
    HOOK(this, file, map);
    // Checked before the first line, so a failure does not leave half an entry in the file.
    if (!FindDependencies(map))
        return false;
    file.WriteLine(BundleName);
    file.WriteLine(engine::EnumName(StayType));
    file.WriteLine(engine::EnumName(BundleState));
    file.WriteLine(CurrentLanguage);
    file.WriteLine(std::to_string(mAssetsLst.size()));
    for (const std::string& path : mAssetsLst)
        file.WriteLine(path);
    file.WriteLine("Dependencies:");
    file.WriteLine(std::to_string(mDependencyBundles.size()));
    // Index 3 and the name common give "3:common", from which LoadText takes the 3.
    for (std::size_t i = 0; i < mDependencyBundles.size(); ++i)
        file.WriteLine(std::to_string(mDependencyBundleIndexes[i]) + ":" + mDependencyBundles[i]->BundleName);
    return true;
}

bool ZoBundle::NeedLoadOnInit() const
{
    HOOK(this);
    return IsDBBundle() || BundleState == BUNDLE_STATE::CAN_UNLOAD_SHADER_PACKAGE;
}

bool ZoBundle::NeedLoadAllAssetsOnInit() const
{
    HOOK(this);
    return NeedLoadOnInit();
}

bool ZoBundle::IsDBBundle() const
{
    HOOK(this);
    return BundleState == BUNDLE_STATE::CAN_UNLOAD_DB_PACKAGE;
}

bool ZoBundle::CanLoadAsset() const
{
    HOOK(this);
    // Only asynchronous requests are counted. With a limit of 5, the fifth is still accepted when
    // 4 are open, and the sixth has to wait.
    return mLstAssetBundleRequest.size() < REQUEST_MAX_COUNT;
}

void ZoBundle::RemoveRequest(const engine::AssetRequest* request)
{
    HOOK_VOID(this, request);
    // Needed after each finished request; otherwise the list fills up and CanLoadAsset stays false
    // until Release.
    std::erase(mLstAssetBundleRequest, request);
}

std::vector<std::string> ZoBundle::GetAssetsLst() const
{
    HOOK(this);
    return mAssetsLst;
}

std::vector<engine::Ref<ZoBundle>> ZoBundle::GetDependencyBundles() const
{
    HOOK(this);
    return mDependencyBundles;
}

void ZoBundle::SetDependencyBundles(std::vector<engine::Ref<ZoBundle>> bundles)
{
    HOOK_VOID(this, bundles);
    // Entries made at the previous dependencies are not withdrawn, so the list should be set
    // before the bundle is first used.
    mDependencyBundles = std::move(bundles);
}

std::vector<std::int32_t> ZoBundle::GetDependencyBundleIndexes() const
{
    HOOK(this);
    return mDependencyBundleIndexes;
}

std::string ZoBundle::GetLoadBundleName() const
{
    HOOK(this);
    return EncodeBundleName;
}

void ZoBundle::LoadAllAssets(ZoCompressedAssetMan& assetMan, const AssetCallback& callback)
{
    HOOK_VOID(this, assetMan, callback);
    if (!IsLoaded())
        return;
    // Set before the requests go out, so IsAllAssetsLoaded answers false until each path has
    // arrived.
    mLoadsAll = true;
    // Loops over a copy, so the list may change while the requests are made.
    for (const std::string& path : std::vector(mAssetsLst))
        assetMan.PreloadBundleAssets(path, StayType, *this, callback);
}

bool ZoBundle::IsAllAssetsLoaded() const
{
    HOOK(this);
    // Also true when LoadAllAssets has not been called since the last Release. With assets a and b
    // and only a entered as loaded, it is false, and it turns false again when one of them is
    // released.
    return !mLoadsAll || std::ranges::all_of(mAssetsLst, [this](const std::string& path)
                                             { return mLoadedAssetsReference.contains(path); });
}

int ZoBundle::GetReferenceCount() const
{
    HOOK(this);
    // Counts distinct paths and not holders: two holders of a and one of b give 2. The views point
    // into the list, which does not change during the count.
    std::unordered_set<std::string_view> paths;
    for (const auto& [holder, path] : mLoadingAssetReference)
        paths.insert(path);
    return static_cast<int>(paths.size());
}

std::string ZoBundle::GetAssetPathNameForLoad(const std::string& path) const
{
    HOOK(this, path);
    // An empty result means that the path does not belong to this bundle.
    return HasAsset(path) ? ZoEngineFileUtil::GetPathByName(path) : "";
}

std::string ZoBundle::GetBundlePathName() const
{
    HOOK(this);
    return ZoEngineRoot::PersistentDataPath() + "/" + GetLoadBundleName();
}

bool ZoBundle::CheckBundle() const
{
    HOOK(this);
    return ZoEngineFileUtil::FileExists(GetBundlePathName());
}

bool ZoBundle::IsNotUnLoadPackage() const
{
    HOOK(this);
    // Holds no bundle back, so CanUnLoad is decided by state and time.
    return false;
}

bool ZoBundle::IsAssetExist(const std::string& path)
{
    HOOK(path);
    if (path.empty())
        return false;
    const std::string file = ZoEngineFileUtil::GetPathByName(path, true);
    const bool exists = ZoEngineFileUtil::FileExists(file);
    if (!exists)
        engine::Console::Error(path + "无法加入bundleinfo, 本地资源不存在 : " + file);
    return exists;
}

bool ZoBundle::SaveLoadedBundleInfo(ZoTextFile* file) const
{
    HOOK(this, file);
    if (file && LoadCount > 0)
        file->WriteLine(BundleName + "-" + std::to_string(LoadCount));
    // Tells whether there was a file, not whether a line was written: a bundle that has not been
    // opened yet is skipped and still gives true.
    return file;
}

int ZoBundle::SortByTime(const ZoBundle* left, const ZoBundle* right)
{
    HOOK(left, right);
    // The bundle that became free earlier comes first: 100 against 120 gives -1. A null on either
    // side counts as equal.
    return !left || !right || left->FreeTime == right->FreeTime ? 0 : left->FreeTime < right->FreeTime ? -1 : 1;
}

void ZoBundle::LogCurrentReference() const
{
    HOOK_VOID(this);
    ZoLogMan::LogWarning(std::string(54, '-'));
    // The first number counts distinct paths, the other two count entries.
    ZoLogMan::LogWarning({"bundleName = ", BundleName, "\nmLoadingAssetReference = ", GetReferenceCount(),
                          "\nmLoadingBundleReference = ", mLoadingBundleReference.size(),
                          "\nmLoadedAssetsReference = ", mLoadedAssetsReference.size(), "\n"});
}
