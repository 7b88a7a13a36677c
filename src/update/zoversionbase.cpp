/*
 * Reads, writes and merges the list of files that make up a content version. Loading takes the
 * JSON head up to its end mark, then as many item lines as the head announces, and then builds an
 * index from path to position in the list. Lookups go through that index, so whatever removes or
 * moves items must rebuild it. Saving writes the same layout back.
 */
#include "update/zoversionbase.h"

#include "diagnostics/commonutility.h"
#include "diagnostics/zologman.h"
#include "foundation/contentlayout.h"
#include "foundation/files/zotextfile.h"
#include "resources/zobundlecoder.h"

#include <nlohmann/json.hpp>

void ZoAssetItem::UpdateInfoFromBundleItem(const ZoAssetItem& other)
{
    HOOK_VOID(this, other);
    Size = other.Size;
    MD5 = other.MD5;
    CurrentLanguage = other.CurrentLanguage;
    VersionCode = other.VersionCode;
    // Worked out from this item's own path, so the other item need not have the name filled in.
    EncodeBundleName = ZoBundleCoder::FileName(AssetPath);
}

// File

bool ZoVersionBase::LoadFromFile(const std::string& path)
{
    HOOK(this, path);
    // Clearing comes before opening, so after a missing file the version is empty rather than
    // still holding the previous content.
    Clear();
    ZoTextFile file;
    if (!file.OpenRead(path))
        return false;
    try
    {
        // The head decides how many lines are read: with a count of 3, anything after the third
        // line is ignored, and without a count no items are read. An empty line uses up one of the
        // count but adds nothing.
        for (std::int32_t count = LoadFileHead(file); count > 0; --count)
            if (const std::optional<std::string> line = file.ReadLine())
                LoadAssetItem(*line);
            else
                break;
        BuildAssetDic();
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException({"version file parse exception: ", path, " ", error.what()});
        // Bad JSON or a malformed item line ends up here. The items read so far are dropped too,
        // so a half-read list cannot pass for a whole one.
        Clear();
        return false;
    }
}

/// Returns the number of lines that follow.
std::int32_t ZoVersionBase::LoadFileHead(ZoTextFile& file)
{
    HOOK(this, file);
    std::string text;
    // Joins the lines up to the end mark, which is itself left out. Losing the line breaks does no
    // harm, as JSON treats them as mere space between tokens.
    for (std::optional<std::string> line;
         (line = file.ReadLine()) && !line->ends_with(ContentLayout::VERSION_FILE_HEAD_END);)
        text += *line;
    const nlohmann::json head = nlohmann::json::parse(text);
    ResourceVersion = head.value("ResourceVersion", 0);
    GameVersion = head.value("GameVersion", 0);
    BranchVersion = head.value("BranchVersion", 0);
    // The flag is a text in the file, not a JSON boolean; a real boolean would make the conversion
    // throw and the load fail.
    ForceUpdate = head.value("ForceUpdate", "") == "True";
    // The game id is the one required entry, since at() throws where value() falls back to a
    // default. The example is cut to "ANDROID_BETA", and the number behind the suffix is not used.
    const std::string id = head.at("GameID").get<std::string>(); // "ANDROID_BETA@20"
    GameID = CommonUtility::ChangeType<GAME_ID>(id.substr(0, id.find(ContentLayout::VERSION_FILE_HEAD_GAME_ID_SUFFIX)));
    BundleTotalSize = head.value("BundleTotalSize", std::int64_t{0});
    return head.value("BundleTotalCount", 0);
}

void ZoVersionBase::LoadAssetItem(const std::string& line)
{
    HOOK_VOID(this, line);
    if (line.empty())
        return;
    const std::vector<std::string_view> parts = engine::Split(line, ':');
    // "Config.bundle:2048:abc" has three parts and keeps the defaults COMMON and -1;
    // "Config.bundle:2048:abc:COMMON:7" sets both. A path with a colon would shift the parts. The
    // exception is caught in LoadFromFile.
    if (parts.size() != 3 && parts.size() != 5)
        throw std::runtime_error("ZoAssetItem Load Error!!! item split count = " + std::to_string(parts.size()));
    const auto part = [&](std::size_t i) { return std::string(engine::Trim(parts[i])); };
    ZoAssetItem item;
    item.AssetPath = part(0);
    item.Size = CommonUtility::ChangeType<std::int32_t>(part(1));
    item.MD5 = part(2);
    if (parts.size() == 5)
    {
        item.CurrentLanguage = part(3);
        item.VersionCode = part(4);
    }
    mLstAssetItem.push_back(std::move(item));
}

bool ZoVersionBase::Save(const std::string& path) const
{
    HOOK(this, path);
    const std::string id = engine::Enumeration::Of(typeid(GAME_ID))->Text(static_cast<std::int32_t>(GameID));
    // The ordered kind of JSON keeps the entries in this order. The count comes from the list
    // itself, but BundleTotalSize is written as it stands, so call RefreshTotalSize first if items
    // have changed.
    const nlohmann::ordered_json head{
        {"GameID", id + ContentLayout::VERSION_FILE_HEAD_GAME_ID_SUFFIX + std::to_string(static_cast<int>(GameID))},
        {"GameVersion", GameVersion},
        {"BranchVersion", BranchVersion},
        {"ResourceVersion", ResourceVersion},
        {"FileVersion", ContentLayout::VERSION_FILE_VERSION},
        {"ForceUpdate", engine::Text(ForceUpdate)},
        {"BundleTotalSize", BundleTotalSize},
        {"BundleTotalCount", mLstAssetItem.size()}};
    try
    {
        ZoTextFile file;
        if (!file.OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE))
        {
            ZoLogMan::LogMsg({"ZoRecordBundle Save:   file.OpenWrite   false ", path});
            return false;
        }
        file.WriteLine(head.dump(4));
        file.WriteLine(ContentLayout::VERSION_FILE_HEAD_END);
        for (const ZoAssetItem& item : mLstAssetItem)
            file.WriteLine(item.AssetPath + ":" + std::to_string(item.Size) + ":" + item.MD5 + ":" +
                           item.CurrentLanguage + ":" + item.VersionCode);
        file.Close();
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

// Items

void ZoVersionBase::BuildAssetDic()
{
    HOOK_VOID(this);
    mDictAssetIdx.clear();
    // Of items with the same path the first one is indexed; later ones stay in the list but
    // FindItem does not reach them.
    for (std::size_t i = 0; i < mLstAssetItem.size(); ++i)
        if (!mDictAssetIdx.emplace(mLstAssetItem[i].AssetPath, i).second)
            ZoLogMan::LogError({"the same key: ", mLstAssetItem[i].AssetPath});
}

const ZoAssetItem* ZoVersionBase::FindItem(const std::string& path) const
{
    HOOK(this, path);
    const auto found = mDictAssetIdx.find(path);
    // The pointer leads into the vector, so it is good only until items are added or removed.
    return found == mDictAssetIdx.end() ? nullptr : &mLstAssetItem[found->second];
}

void ZoVersionBase::AddAssetItem(const ZoAssetItem& item)
{
    HOOK_VOID(this, item);
    // The size before the push is the position the new item will get: with three items listed, the
    // fourth is entered as 3.
    const auto [entry, isNew] = mDictAssetIdx.emplace(item.AssetPath, mLstAssetItem.size());
    if (isNew)
        mLstAssetItem.push_back(item);
    else
        mLstAssetItem[entry->second].UpdateInfoFromBundleItem(item);
}

void ZoVersionBase::DeleteAssetItem(const std::string& path)
{
    HOOK_VOID(this, path);
    // Removing an item moves those behind it forward, so their stored positions are wrong until
    // the index is rebuilt.
    if (std::erase_if(mLstAssetItem, [&](const ZoAssetItem& item) { return item.AssetPath == path; }) > 0)
        BuildAssetDic();
}

void ZoVersionBase::RefreshTotalSize()
{
    HOOK_VOID(this);
    // The sum needs 64 bits: two files of 1,500,000,000 bytes each already exceed a 32-bit
    // integer.
    BundleTotalSize = 0;
    for (const ZoAssetItem& item : mLstAssetItem)
        BundleTotalSize += item.Size;
}

void ZoVersionBase::UpdateInfoFromOtherVersion(const ZoVersionBase& other)
{
    HOOK_VOID(this, other);
    ResourceVersion = other.ResourceVersion;
    GameVersion = other.GameVersion;
    BranchVersion = other.BranchVersion;
    ForceUpdate = other.ForceUpdate;
    GameID = other.GameID;
    // One pass refreshes the items that the other version knows and drops the rest. Nothing is
    // added: with A and B here and B and C there, only B remains.
    std::erase_if(mLstAssetItem,
                  [&](ZoAssetItem& item)
                  {
                      const ZoAssetItem* known = other.FindItem(item.AssetPath);
                      if (known)
                          item.UpdateInfoFromBundleItem(*known);
                      return !known;
                  });
    BuildAssetDic();
    RefreshTotalSize();
}
