/*
 * Keeps the list of fetched files with their digests and stores it as text: a line with two
 * versions, a line with the count, then lines "path:digest". mLstAssetItem holds the items in
 * order, and mDictAssetIdx maps a path to its position there. The lookups go through the index, so
 * code that moves items in the list has to call BuildIndex afterwards. LoadProgress reads all
 * lines first and makes the index at the end.
 */
#include "update/versions/zoupdateprogress.h"

#include "diagnostics/zologman.h"
#include "foundation/config/commonutility.h"
#include "foundation/files/zotextfile.h"

using engine::Ref;

bool ZoUpdateProgress::LoadProgress(const std::string& filepath)
{
    HOOK(this, filepath);
    Clear();
    const auto file = engine::Make<ZoTextFile>();
    try
    {
        // ReadLines fills only the list, so no item can be found until BuildIndex has run.
        if (file->OpenRead(filepath) && ReadLines(*file))
            return BuildIndex();
        Clear();
        return false;
    }
    catch (const std::exception&)
    {
        return false;
    }
}

bool ZoUpdateProgress::ReadLines(ZoTextFile& file)
{
    const auto number = [](std::string_view text)
    { return CommonUtility::ChangeType<std::int32_t>(std::string(text)); };
    const std::string head = file.ReadLine().value_or("");
    const std::vector<std::string_view> versions = engine::Split(head, ' ');
    if (versions.size() != 2)
        return false;
    VerFrom = number(versions[0]);
    VerTo = number(versions[1]);
    std::optional<std::string> line;
    // Reading stops at the count or at the end of the file, whichever comes first. With a count of
    // 3 and two lines left, two items are read and the result is still true. An empty line also
    // uses up one of the count.
    for (std::int32_t left = number(file.ReadLine().value_or("")); left > 0 && (line = file.ReadLine()); --left)
    {
        if (line->empty())
            continue;
        const std::vector<std::string_view> fields = engine::Split(*line, ':');
        if (fields.size() != 2)
            return false;
        Append(fields[0], fields[1]);
    }
    return true;
}

bool ZoUpdateProgress::SaveProgress(const std::string& filepath) const
{
    HOOK(this, filepath);
    // The whole text is put together in memory, so that Store gets it in a single call. For
    // versions 3 and 5 with two items it starts with "3 5" and then "2".
    std::string text(engine::ByteOrderMark(engine::Encoding::UTF8));
    text += engine::Format("{0} {1}\n{2}\n", {VerFrom, VerTo, LoadedCount()});
    for (const Ref<ZoAssetItem>& item : mLstAssetItem)
        text.append(item->AssetPath).append(":").append(item->MD5).append("\n");
    try
    {
        engine::File::Store(filepath, text);
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

void ZoUpdateProgress::AddItem(const std::string& assetpath, const std::string& md5)
{
    HOOK_VOID(this, assetpath, md5);
    if (assetpath.empty())
        return;
    // The size of the list is the position that Append is about to fill: with three items the new
    // path gets 3. A known path keeps its position and only gets the new digest, so the list has
    // no second entry for it.
    if (const auto [entry, isNew] = mDictAssetIdx.emplace(assetpath, mLstAssetItem.size()); isNew)
        Append(assetpath, md5);
    else
        mLstAssetItem[entry->second]->MD5 = md5;
}

bool ZoUpdateProgress::RemoveItems(const std::function<bool(const ZoAssetItem&)>& isToGo)
{
    // The function works on a copy of the list, so nothing has changed if it throws or if no item
    // matches. Only references are copied; the items are shared.
    AssetItems kept = mLstAssetItem;
    if (!std::erase_if(kept, [&](const Ref<ZoAssetItem>& item) { return isToGo(*item); }))
        return false;
    mLstAssetItem = std::move(kept);
    // Removing an item moves the later ones: without the first of three, the others are at 0 and
    // 1, while the old index still says 1 and 2.
    BuildIndex();
    return true;
}

void ZoUpdateProgress::Append(std::string_view assetpath, std::string_view md5)
{
    const Ref<ZoAssetItem>& item = mLstAssetItem.emplace_back(engine::Make<ZoAssetItem>());
    item->AssetPath = assetpath;
    item->MD5 = md5;
}

bool ZoUpdateProgress::BuildIndex()
{
    mDictAssetIdx.clear();
    // emplace keeps the first entry and reports that the second was not added, which is how a
    // repeated path is noticed.
    for (std::size_t i = 0; i < mLstAssetItem.size(); ++i)
        if (!mDictAssetIdx.emplace(mLstAssetItem[i]->AssetPath, i).second)
            return false;
    return true;
}

void ZoUpdateProgress::Reset()
{
    HOOK_VOID(this);
    Clear();
}

void ZoUpdateProgress::Clear()
{
    HOOK_VOID(this);
    VerFrom = VerTo = 0;
    mLstAssetItem.clear();
    mDictAssetIdx.clear();
}

ZoAssetItem* ZoUpdateProgress::FindItem(const std::string& assetpath) const
{
    HOOK(this, assetpath);
    const auto entry = mDictAssetIdx.find(assetpath);
    // The item belongs to the list, so the pointer must not be used after Clear or after
    // RemoveItems has removed it.
    return entry == mDictAssetIdx.end() ? nullptr : mLstAssetItem[entry->second].Get();
}

bool ZoUpdateProgress::IsAssetUpdated(const std::string& assetpath, const std::string& md5) const
{
    HOOK(this, assetpath, md5);
    const ZoAssetItem* const item = FindItem(assetpath);
    // The digest has to match too: a file that was fetched with another digest does not count as
    // updated.
    return item && item->MD5 == md5;
}

bool ZoUpdateProgress::IsContainsBundle(const std::string& bundlename) const
{
    HOOK(this, bundlename);
    return FindItem(bundlename) != nullptr;
}
