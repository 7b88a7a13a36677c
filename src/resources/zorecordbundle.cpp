/*
 * Records which bundles the running game loads, and splits the full list of a version into those
 * and the rest. After StartRecordBundle has read the lists of earlier runs, each Update enters
 * what is new and saves both lists, until StopRecordBundle. UpdateMissingBundle is a second way
 * in, which adds one given bundle and also keeps a temporary list. CopyRecordBundlesToTargetDir
 * finally puts the recorded bundles beside the lists.
 */
#include "resources/zorecordbundle.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "platform/platform.h"
#include "resources/zobundlecoder.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "update/versions/zoversionbase.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateutil.h"

using Util = ZoEngineFileUtil;

namespace
{

std::string RecordFile(const char* name)
{
    // Joined without a separator, so the directory has to end with one.
    return Util::RECORD_BUNDLE_DIRECTORY() + name;
}

/// Reads a list. After a failure it is empty: what a damaged file leaves has no index, and would be entered again.
bool ReadList(ZoVersionBase& list, const std::string& path)
{
    const bool isRead = list.LoadFromFile(path);
    if (!isRead)
        list.Clear();
    return isRead;
}

/// Adds a path to the list. False when it is there already.
bool Enter(ZoVersionBase& list, const std::string& path)
{
    if (list.FindItem(path))
        return false;
    const auto item = engine::Make<ZoAssetItem>();
    // Only the path is known here; the other data come later, when Refresh takes them from a
    // version.
    item->AssetPath = path;
    list.AddAssetItem(item);
    return true;
}

} // namespace

ZoRecordBundle::ZoRecordBundle()
    : mRecordVersion(engine::Make<ZoVersionBase>()), mDiffVersion(engine::Make<ZoVersionBase>()),
      mTempVersion(engine::Make<ZoVersionBase>())
{
}

ZoRecordBundle::~ZoRecordBundle() = default;

ZoRecordBundle& ZoRecordBundle::Get()
{
    HOOK_REF();
    if (!mInstance)
        mInstance = std::make_unique<ZoRecordBundle>();
    return *mInstance;
}

void ZoRecordBundle::StartRecordBundle()
{
    HOOK_VOID(this);
    if (!CreateRecordDirectory())
        return;
    // Earlier lists are read first, so that a recording can go on over several runs. If one cannot
    // be read, it starts empty.
    ReadList(*mRecordVersion, RecordFile(ZoUpdateUtil::SmallPackageVersionName));
    ReadList(*mDiffVersion, RecordFile(ZoUpdateUtil::DiffPackageVersionName));
    mBeginRecord = true;
}

bool ZoRecordBundle::CreateRecordDirectory()
{
    // False means only that content does not come from bundles. A folder that cannot be created is
    // logged, and the result is still true.
    HOOK();
    if (Platform::CurResLoadType != RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE)
    {
        ZoLogMan::LogError("StartRecord error : ZoPlatform.Platform.CurResLoadType != "
                           "ZoEngine.RES_LOAD_TYPE.RESLOAD_FROM_BUNDLE");
        return false;
    }
    try
    {
        engine::Folders::Create(Util::RECORD_BUNDLE_DIRECTORY());
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
    }
    return true;
}

void ZoRecordBundle::Update()
{
    HOOK_VOID(this);
    if (mBeginRecord)
        UpdateRecordBundleInfo();
}

std::string ZoRecordBundle::GetSizeStr() const
{
    HOOK(this);
    return mBeginRecord ? mSizeStr : mSizeStr + " (已结束)";
}

void ZoRecordBundle::UpdateRecordBundleInfo()
{
    HOOK_VOID(this);
    const ZoVersionBase* local = GetLocalVersion();
    // Collected with |= and not with ||, which would skip Enter as soon as one entry was new.
    bool isDirty = false;
    // Counts a bundle as used once its LoadCount is above 0. If there is a local version, the
    // bundle must also be listed in it.
    for (const auto& bundle : ZoEngineRoot::ResMgr()->DLCMan().BundleMap().LstBundle())
        if (bundle->LoadCount > 0 && (!local || local->FindItem(bundle->BundleName)))
            isDirty |= Enter(*mRecordVersion, bundle->BundleName);
    isDirty |= Enter(*mRecordVersion, ZoBundleInfoMap::BUNDLE_INFO_NAME);
    // These bundles are entered even if they have not been loaded.
    if (local)
        for (const engine::Ref<ZoAssetItem>& item : local->LstAssetItem())
            if (MustIncludeInSmallPackage(item->AssetPath))
                isDirty |= Enter(*mRecordVersion, item->AssetPath);
    if (!Refresh(*mRecordVersion, local))
        return;
    mSizeStr = "资源总大小：" + FormatSize(mRecordVersion->BundleTotalSize);
    // This runs with every Update, so the files are written only when something new was entered.
    if (!isDirty)
        return;
    mRecordVersion->Save(RecordFile(ZoUpdateUtil::SmallPackageVersionName), true);
    UpdateDiffVersion();
}

/// The map of the bundles stays in both lists.
void ZoRecordBundle::UpdateDiffVersion()
{
    HOOK_VOID(this);
    const engine::Ref<ZoVersionBase> fullVersion =
        ZoUpdateInGame::IsFindingMissingBundleMode ? GetStreamingLocalVersion() : engine::Ref(GetLocalVersion());
    // If the full version holds A, B and the map, and A and the map are recorded, then B and the
    // map are entered and A is deleted, which an earlier run may have left here. Without a full
    // version the loop has nothing to do, and Refresh prevents the saving.
    for (const engine::Ref<ZoAssetItem>& item : fullVersion ? fullVersion->LstAssetItem() : AssetItems())
    {
        if (!mRecordVersion->FindItem(item->AssetPath) || item->AssetPath == ZoBundleInfoMap::BUNDLE_INFO_NAME)
            Enter(*mDiffVersion, item->AssetPath);
        else
            mDiffVersion->DeleteAssetItem(item);
    }
    if (Refresh(*mDiffVersion, fullVersion))
        mDiffVersion->Save(RecordFile(ZoUpdateUtil::DiffPackageVersionName), true);
}

void ZoRecordBundle::UpdateMissingBundle(const engine::Ref<ZoAssetItem>& item)
{
    HOOK_VOID(this, item);
    // The exchange sets the flag whatever CreateRecordDirectory answers, so the lists are read at
    // the first call or not at all. Reading them again would drop what was added since.
    if (!std::exchange(mBeginFindMissingBundle, true) && CreateRecordDirectory())
    {
        LoadSmallPackageVersion();
        ReadList(*mDiffVersion, RecordFile(ZoUpdateUtil::DiffPackageVersionName));
        ReadList(*mTempVersion, RecordFile(ZoUpdateUtil::TempPackageVersionName));
    }
    mRecordVersion->AddAssetItem(engine::Make<ZoAssetItem>(*item)); // copies, since the lists refresh their items
    mRecordVersion->RefreshTotalSize();
    mRecordVersion->Save(RecordFile(ZoUpdateUtil::SmallPackageVersionName), true);

    // Has to come after the item was added to mRecordVersion, against which the rest is worked
    // out.
    UpdateDiffVersion();
    mTempVersion->UpdateInfoFromOtherVersion(GetStreamingLocalVersion());
    // Added after the refresh, so in this call the copy keeps the data it came with.
    mTempVersion->AddAssetItem(engine::Make<ZoAssetItem>(*item));
    mTempVersion->Save(RecordFile(ZoUpdateUtil::TempPackageVersionName), true);
}

ZoVersionBase* ZoRecordBundle::GetLocalVersion()
{
    HOOK(this);
    // A version that was read is kept. A failure is not, so the next call tries the file again.
    if (!mAssetVersion)
        mAssetVersion = LoadVersion(Util::UPDATE_DIRECTORY() + Util::VersionName);
    return mAssetVersion;
}

engine::Ref<ZoVersionBase> ZoRecordBundle::GetStreamingLocalVersion()
{
    HOOK();
    return LoadVersion(Util::BUNDLE_STREAMING_DIRECTORY() + Util::VersionName);
}

engine::Ref<ZoVersionBase> ZoRecordBundle::LoadVersion(const std::string& path)
{
    HOOK(path);
    if (const auto version = engine::Make<ZoVersionBase>(); version->LoadFromFile(path))
        return version;
    ZoLogMan::LogError({"ZoRecordBundle LoadVersion error false : ", path});
    return nullptr;
}

bool ZoRecordBundle::Refresh(ZoVersionBase& list, const ZoVersionBase* version)
{
    HOOK(list, version);
    if (version)
        list.UpdateInfoFromOtherVersion(version);
    else
        ZoLogMan::LogError("UpdateInfofromVersion error no assetversion");
    // Callers take false as a sign not to save the list.
    return version;
}

bool ZoRecordBundle::MustIncludeInSmallPackage(const std::string& path)
{
    HOOK(path);
    if (path.find("luagen") != std::string::npos || path.find("interface&dialog") != std::string::npos)
        return true;
    const auto languages = ZoLanguage::GetMultiLanguagePath();
    return languages && std::any_of(languages->begin(), languages->end(),
                                    [&](const std::string& language) {
                                        // The language is put into lower case but the path is not:
                                        // "EN" matches a path with "language_en", not one with
                                        // "Language_EN".
                                        return path.find("language_" + engine::ToLower(language)) != std::string::npos;
                                    });
}

std::string ZoRecordBundle::FormatSize(std::int64_t bytes)
{
    HOOK(bytes);
    if (bytes < 0)
        return "未知大小";
    // Whole kilobytes are taken first, so 1023 bytes give "0.0 KB". 1572864 bytes are 1536
    // kilobytes and give "1.50 MB". Exactly one megabyte is not above 1 and gives "1024.0 KB".
    const std::int64_t kilobytes = bytes / 1024;
    const float megabytes = static_cast<float>(kilobytes) / 1024;
    return megabytes > 1 ? engine::Fixed(megabytes, 2) + " MB" : std::to_string(kilobytes) + ".0 KB";
}

void ZoRecordBundle::StopRecordBundle()
{
    HOOK_VOID(this);
    // The lists and the size text stay, so the recorded bundles can still be copied afterwards.
    mBeginRecord = false;
}

bool ZoRecordBundle::LoadSmallPackageVersion()
{
    HOOK(this);
    const std::string shipped = Util::BUNDLE_STREAMING_DIRECTORY() + ZoUpdateUtil::SmallPackageVersionName;
    // The recorder's own list goes before the shipped one, which is read only if the first fails.
    // ReadList clears the list after a failure, so nothing of the first attempt is mixed into the
    // second.
    if (ReadList(*mRecordVersion, RecordFile(ZoUpdateUtil::SmallPackageVersionName)) ||
        ReadList(*mRecordVersion, shipped))
        return true;
    ZoLogMan::LogError({"ZoRecordBundle LoadSmallPackageVersion error false : ", shipped});
    return false;
}

void ZoRecordBundle::CopyRecordBundlesToTargetDir() const
{
    HOOK_VOID(this);
    // Bundles lie on the disk under the names that ZoBundleCoder makes, so the listed paths are
    // translated first.
    for (const engine::Ref<ZoAssetItem>& item : mRecordVersion->LstAssetItem())
        CopyBundleToTargetDir(Util::UPDATE_DIRECTORY(), Util::RECORD_BUNDLE_DIRECTORY(),
                              ZoBundleCoder::FileName(item->AssetPath));
}

void ZoRecordBundle::CopyBundleToTargetDir(const std::string& source, const std::string& target,
                                           const std::string& name)
{
    HOOK_VOID(source, target, name);
    // Errors are caught for each file, so one that cannot be copied does not stop the others. A
    // file that is not in the source folder is passed over without a message.
    try
    {
        if (const std::string file = engine::Folders::Join(source, name); engine::File::Exists(file))
            engine::File::Copy(file, engine::Folders::Join(target, name));
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException({name, " CopyBundleToTargetDir error : ", error.what()});
    }
}
