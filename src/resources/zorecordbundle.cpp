#include "resources/zorecordbundle.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "resources/zobundlecoder.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

using Util = ZoEngineFileUtil;

namespace
{

std::string RecordFile(const char* name)
{
    return Util::RECORD_BUNDLE_DIRECTORY() + name;
}

constexpr char SMALL_PACKAGE[] = "smallpackageversion.txt";
constexpr char DIFFERENCE[] = "diffpackageversion.txt";
constexpr char MISSED[] = "temppackageversion.txt";

/// False when the list has it.
bool Enter(ZoVersionBase& list, const std::string& path)
{
    if (list.FindItem(path))
        return false;
    ZoAssetItem item;
    item.AssetPath = path;
    list.AddAssetItem(item);
    return true;
}

} // namespace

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
    mRecordVersion.LoadFromFile(RecordFile(SMALL_PACKAGE));
    mDiffVersion.LoadFromFile(RecordFile(DIFFERENCE));
    mBeginRecord = true;
}

bool ZoRecordBundle::CreateRecordDirectory()
{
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
    bool isDirty = false;
    for (const auto& bundle : ZoEngineRoot::ResMgr()->DLCMan().BundleMap().LstBundle())
        if (bundle->LoadCount > 0 && (!local || local->FindItem(bundle->BundleName)))
            isDirty |= Enter(mRecordVersion, bundle->BundleName);
    isDirty |= Enter(mRecordVersion, ZoBundleInfoMap::BUNDLE_INFO_NAME);
    if (local)
        for (const ZoAssetItem& item : local->LstAssetItem())
            if (MustIncludeInSmallPackage(item.AssetPath))
                isDirty |= Enter(mRecordVersion, item.AssetPath);
    if (!Refresh(mRecordVersion, local))
        return;
    mSizeStr = "资源总大小：" + FormatSize(mRecordVersion.BundleTotalSize);
    if (!isDirty)
        return;
    mRecordVersion.Save(RecordFile(SMALL_PACKAGE));
    UpdateDiffVersion(local);
}

/// The map of the bundles stays in both lists.
void ZoRecordBundle::UpdateDiffVersion(const ZoVersionBase* fullVersion)
{
    HOOK_VOID(this, fullVersion);
    for (const ZoAssetItem& item : fullVersion ? fullVersion->LstAssetItem() : std::vector<ZoAssetItem>())
    {
        if (!mRecordVersion.FindItem(item.AssetPath) || item.AssetPath == ZoBundleInfoMap::BUNDLE_INFO_NAME)
            Enter(mDiffVersion, item.AssetPath);
        else
            mDiffVersion.DeleteAssetItem(item.AssetPath);
    }
    if (Refresh(mDiffVersion, fullVersion))
        mDiffVersion.Save(RecordFile(DIFFERENCE));
}

void ZoRecordBundle::UpdateMissingBundle(const ZoAssetItem& item)
{
    HOOK_VOID(this, item);
    const std::string shipped = Util::BUNDLE_STREAMING_DIRECTORY();
    if (!std::exchange(mBeginFindMissingBundle, true) && CreateRecordDirectory())
    {
        LoadSmallPackageVersion();
        mDiffVersion.LoadFromFile(RecordFile(DIFFERENCE));
        mTempVersion.LoadFromFile(RecordFile(MISSED));
    }
    mRecordVersion.AddAssetItem(item);
    mRecordVersion.RefreshTotalSize();
    mRecordVersion.Save(RecordFile(SMALL_PACKAGE));

    ZoVersionBase full;
    const bool isThere = LoadVersion(full, shipped + Util::VersionName);
    UpdateDiffVersion(isThere ? &full : nullptr);
    if (isThere)
        mTempVersion.UpdateInfoFromOtherVersion(full);
    mTempVersion.AddAssetItem(item);
    mTempVersion.Save(RecordFile(MISSED));
}

const ZoVersionBase* ZoRecordBundle::GetLocalVersion()
{
    HOOK(this);
    if (!mAssetVersion && !LoadVersion(mAssetVersion.emplace(), Util::UPDATE_DIRECTORY() + Util::VersionName))
        mAssetVersion.reset();
    return mAssetVersion ? &*mAssetVersion : nullptr;
}

bool ZoRecordBundle::LoadVersion(ZoVersionBase& version, const std::string& path)
{
    HOOK(version, path);
    if (version.LoadFromFile(path))
        return true;
    ZoLogMan::LogError({"ZoRecordBundle LoadVersion error false : ", path});
    return false;
}

bool ZoRecordBundle::Refresh(ZoVersionBase& list, const ZoVersionBase* version)
{
    HOOK(list, version);
    if (version)
        list.UpdateInfoFromOtherVersion(*version);
    else
        ZoLogMan::LogError("UpdateInfofromVersion error no assetversion");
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
                                        return path.find("language_" + engine::ToLower(language)) != std::string::npos;
                                    });
}

std::string ZoRecordBundle::FormatSize(std::int64_t bytes)
{
    HOOK(bytes);
    if (bytes < 0)
        return "未知大小";
    const std::int64_t kilobytes = bytes / 1024;
    const float megabytes = static_cast<float>(kilobytes) / 1024;
    return megabytes > 1 ? engine::Fixed(megabytes, 2) + " MB" : std::to_string(kilobytes) + ".0 KB";
}

void ZoRecordBundle::StopRecordBundle()
{
    HOOK_VOID(this);
    mBeginRecord = false;
}

bool ZoRecordBundle::LoadSmallPackageVersion()
{
    HOOK(this);
    const std::string shipped = Util::BUNDLE_STREAMING_DIRECTORY() + SMALL_PACKAGE;
    if (mRecordVersion.LoadFromFile(RecordFile(SMALL_PACKAGE)) || mRecordVersion.LoadFromFile(shipped))
        return true;
    ZoLogMan::LogError({"ZoRecordBundle LoadSmallPackageVersion error false : ", shipped});
    return false;
}

void ZoRecordBundle::CopyRecordBundlesToTargetDir() const
{
    HOOK_VOID(this);
    for (const ZoAssetItem& item : mRecordVersion.LstAssetItem())
        CopyBundleToTargetDir(Util::UPDATE_DIRECTORY(), Util::RECORD_BUNDLE_DIRECTORY(),
                              ZoBundleCoder::FileName(item.AssetPath));
}

void ZoRecordBundle::CopyBundleToTargetDir(const std::string& source, const std::string& target,
                                           const std::string& name)
{
    HOOK_VOID(source, target, name);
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
