#include "resources/zobundleinfomap.h"

#include "diagnostics/zologman.h"
#include "engine/core/folders.h"
#include "engine/core/itemat.h"
#include "foundation/config/commonutility.h"
#include "foundation/files/saveinonestep.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zobundlecoder.h"
#include "resources/zowwwutil.h"

using engine::Ref;

namespace
{

constexpr engine::Encoding ENCODING = engine::Encoding::UTF16LE;

/// Reads the records in the order of the file; null stands for one that is left out.
template <class Read>
std::vector<Ref<ZoBundle>> ReadBundles(std::int32_t count, Read read)
{
    std::vector<Ref<ZoBundle>> records;
    for (; count > 0; --count)
    {
        const Ref<ZoBundle> bundle = engine::Make<ZoBundle>();
        records.push_back(read(*bundle) ? bundle : nullptr);
    }
    return records;
}

template <class T>
T ReadNumber(ZoTextFile& file)
{
    return CommonUtility::ChangeType<T>(file.ReadLine().value());
}

} // namespace

// Reading

bool ZoBundleInfoMap::LoadDLCFileFromPersist()
{
    HOOK(this);
    const std::string path =
        ZoWWWUtil::GetBundleFilePathForLoadFromFile(ZoBundleCoder::FileName(BUNDLE_INFO_NAME), false, true);
    return !path.empty() && LoadFromPath(path, true);
}

bool ZoBundleInfoMap::LoadFromPath(const std::string& path, bool binary)
{
    HOOK(this, path, binary);
    return Load(path, binary);
}

bool ZoBundleInfoMap::LoadFromBytes(std::span<const std::byte> bytes, bool binary)
{
    HOOK(this, bytes, binary);
    return Load(bytes, binary);
}

template <class Source>
bool ZoBundleInfoMap::Load(const Source& source, bool binary)
{
    if (binary)
    {
        const auto held = engine::Make<ZoBinaryFile>(ENCODING); // a hook may keep it
        ZoBinaryFile& file = *held;
        return file.OpenRead(source) && LoadBinary(file);
    }
    const auto file = engine::Make<ZoTextFile>(ENCODING);
    return file->OpenRead(source) && LoadText(*file);
}

bool ZoBundleInfoMap::LoadBinary(ZoBinaryFile& file)
{
    HOOK(this, file);
    const auto readBundle = [&](ZoBundle& bundle) { return bundle.LoadBundleInfo(file); };
    return Replace(
        [&]
        {
            Version = file.Reader()->ReadUInt32();
            return ReadBundles(file.Reader()->ReadInt32(), readBundle);
        });
}

bool ZoBundleInfoMap::LoadText(ZoTextFile& file)
{
    HOOK(this, file);
    const auto readBundle = [&](ZoBundle& bundle) { return bundle.LoadText(file); };
    return Replace(
        [&]
        {
            Version = ReadNumber<std::uint32_t>(file);
            return ReadBundles(ReadNumber<std::int32_t>(file), readBundle);
        });
}

template <class Read>
bool ZoBundleInfoMap::Replace(Read readBundles)
{
    Clear();
    try
    {
        const Bundles records = readBundles();
        mLstBundle.reserve(records.size());
        for (const Ref<ZoBundle>& bundle : records)
            if (bundle)
                AddBundle(bundle);
        FindDependencies(records);
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        Clear();
        return false;
    }
}

void ZoBundleInfoMap::FindDependencies(const Bundles& records)
{
    for (const Ref<ZoBundle>& bundle : mLstBundle)
    {
        Bundles needed;
        for (const std::int32_t index : bundle->GetDependencyBundleIndexes())
            if (index >= 0 && static_cast<std::size_t>(index) < records.size() && records[index])
                needed.push_back(records[index]);
        bundle->SetDependencyBundles(std::move(needed));
    }
}

void ZoBundleInfoMap::AddBundle(Ref<ZoBundle> bundle)
{
    HOOK_VOID(this, bundle);
    for (const std::string& path : bundle->GetAssetsLst())
    {
        const auto [entry, isNew] = mDicAssetName.try_emplace(path, bundle);
        if (isNew)
            continue;
        ZoLogMan::LogError({"add asset in bundle error: ", path, " bundlename:", bundle->BundleName});
        ZoLogMan::LogError({"asset already in bundle ", entry->second->BundleName});
    }
    mLstBundle.push_back(std::move(bundle));
}

void ZoBundleInfoMap::Clear()
{
    mDicAssetName.clear();
    for (const Ref<ZoBundle>& bundle : mLstBundle)
        bundle->SetDependencyBundles({}); // which may form rings
    mLstBundle.clear();
    Version = 0;
}

void ZoBundleInfoMap::Release()
{
    HOOK_VOID(this);
    for (const Ref<ZoBundle>& bundle : mLstBundle)
        bundle->Release();
    Clear();
}

// Writing

bool ZoBundleInfoMap::SaveDLCFile()
{
    HOOK(this);
    engine::Folders::Create(ZoEngineFileUtil::UPDATE_DIRECTORY());
    return SaveToPath(ZoEngineFileUtil::UPDATE_DIRECTORY() + BUNDLE_INFO_NAME, Version, true);
}

bool ZoBundleInfoMap::SaveToPath(const std::string& path, std::uint32_t version, bool binary)
{
    HOOK(this, path, version, binary);
    return SaveInOneStep(path, [&](const std::string& beside)
                         { return binary ? SaveBinary(beside, version) : SaveText(beside, version); });
}

bool ZoBundleInfoMap::SaveBinary(const std::string& path, std::uint32_t version)
{
    HOOK(this, path, version);
    const auto held = engine::Make<ZoBinaryFile>(ENCODING); // a hook may keep it
    ZoBinaryFile& file = *held;
    if (!file.OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE))
        return false;
    file.Writer()->Write(version);
    file.Writer()->Write(static_cast<std::int32_t>(mLstBundle.size()));
    const bool saved = std::all_of(mLstBundle.begin(), mLstBundle.end(),
                                   [&](const Ref<ZoBundle>& bundle) { return bundle->Save(file, *this); });
    file.Close();
    return saved;
}

bool ZoBundleInfoMap::SaveText(const std::string& path, std::uint32_t version)
{
    HOOK(this, path, version);
    const auto file = engine::Make<ZoTextFile>(ENCODING);
    if (!file->OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE))
        return false;
    file->WriteLine(std::to_string(version));
    file->WriteLine(std::to_string(mLstBundle.size()));
    const bool saved = std::all_of(mLstBundle.begin(), mLstBundle.end(),
                                   [&](const Ref<ZoBundle>& bundle) { return bundle->SaveText(*file, *this); });
    file->Close();
    return saved;
}

// Questions

ZoBundle* ZoBundleInfoMap::GetBundleByAssetName(const std::string& path) const
{
    HOOK(this, path);
    const auto found = mDicAssetName.find(path);
    return found == mDicAssetName.end() ? nullptr : found->second.Get();
}

std::int32_t ZoBundleInfoMap::GetIndexByBundleName(const std::string& name) const
{
    HOOK(this, name);
    const auto found = std::find_if(mLstBundle.begin(), mLstBundle.end(),
                                    [&](const Ref<ZoBundle>& bundle) { return bundle->BundleName == name; });
    return found == mLstBundle.end() ? -1 : static_cast<std::int32_t>(found - mLstBundle.begin());
}

ZoBundle* ZoBundleInfoMap::GetBundleByBundleName(const std::string& name) const
{
    HOOK(this, name);
    return GetBundleByIndex(GetIndexByBundleName(name));
}

std::vector<std::string> ZoBundleInfoMap::GetLoadedBundleLst() const
{
    HOOK(this);
    std::vector<std::string> names;
    for (const Ref<ZoBundle>& bundle : mLstBundle)
        if (bundle->LoadCount > 0)
            names.push_back(bundle->BundleName);
    return names;
}

bool ZoBundleInfoMap::Equal(const ZoBundleInfoMap& other) const
{
    HOOK(this, other);
    return std::equal(mLstBundle.begin(), mLstBundle.end(), other.mLstBundle.begin(), other.mLstBundle.end(),
                      [](const Ref<ZoBundle>& one, const Ref<ZoBundle>& two) { return one->Equal(*two); });
}

bool ZoBundleInfoMap::HasAsset(const std::string& path) const
{
    HOOK(this, path);
    return mDicAssetName.contains(path);
}

bool ZoBundleInfoMap::LoadDLCFileFromStreaming()
{
    HOOK(this);
    const std::string path = ZoEngineFileUtil::BUNDLE_STREAMING_DIRECTORY() + BUNDLE_INFO_NAME;
    return ZoEngineFileUtil::FileExists(path) && LoadFromPath(path, true);
}

std::string ZoBundleInfoMap::GetBundleName(const std::string& path) const
{
    HOOK(this, path);
    const ZoBundle* bundle = GetBundleByAssetName(path);
    return bundle ? bundle->BundleName : "";
}

ZoBundle* ZoBundleInfoMap::GetBundleByIndex(std::int32_t index) const
{
    HOOK(this, index);
    return engine::ItemAt(mLstBundle, index);
}

std::int32_t ZoBundleInfoMap::GetCount() const
{
    HOOK(this);
    return static_cast<std::int32_t>(mLstBundle.size());
}

ZoBundle* ZoBundleInfoMap::RegisterBundleName(const std::string& path, const std::string& bundleName)
{
    HOOK(this, path, bundleName);
    if (!GetBundleByBundleName(bundleName))
        AddBundle(engine::Make<ZoBundle>(bundleName));
    ZoBundle* bundle = GetBundleByBundleName(bundleName);
    return bundle && bundle->AddFile(path) ? bundle : nullptr;
}

void ZoBundleInfoMap::RemoveBundle(const ZoBundle* bundle)
{
    HOOK_VOID(this, bundle);
    std::erase(mLstBundle, bundle);
}

bool ZoBundleInfoMap::SaveLoadedBundleLst(const std::string& size) const
{
    HOOK(this, size);
    const auto file = engine::Make<ZoTextFile>();
    if (!file->OpenWrite(ZoEngineRoot::PersistentDataPath() + "/bundle.txt", OPEN_MODE::OPEN_WRITE_CREATE))
        return false;
    file->WriteLine(size);
    for (const Ref<ZoBundle>& bundle : mLstBundle)
        bundle->SaveLoadedBundleInfo(file);
    file->Close();
    return true;
}

bool ZoBundleInfoMap::IsAtlasDialogRes(const std::string& bundleName)
{
    HOOK(bundleName);
    const auto has = [&](const char* part) { return bundleName.find(part) != std::string::npos; };
    return has("interface") && (has("atlas") || has("dialog"));
}
