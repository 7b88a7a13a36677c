/*
 * Turns an item into a line of the version file and back, and decides whether an installed item
 * has to be fetched again. Load passes a line to ReadFields, which checks the form before it fills
 * the item; Save writes the five-field form. CanUpdate compares the items themselves first, then
 * looks at the stored file, and only then asks the lists of the application's package.
 */
#include "update/versions/zoassetitem.h"

#include "diagnostics/zologman.h"
#include "foundation/config/commonutility.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "resources/zobundlecoder.h"
#include "resources/zowwwutil.h"
#include "update/versions/zoupdateversion.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateutil.h"

namespace
{

/// The fields of a line, which are separated by ':' or by " : ".
std::vector<std::string_view> SplitItemLine(std::string_view line)
{
    // The fields are views into the caller's line, so that text has to outlive them. Load keeps it
    // in a local string while ReadFields copies the values.
    std::vector<std::string_view> fields;
    fields.reserve(5);
    for (std::size_t colon; (colon = line.find(':')) != line.npos;)
    {
        // blank is 1 when the colon has a blank on both sides. For "a : 5" the colon is at 2, the
        // field is the first 2 - 1 = 1 character, "a", and 2 + 1 + 1 = 4 characters are removed,
        // which leaves "5". The test for colon > 0 comes first because colon - 1 would wrap around
        // at 0 and substr would throw.
        const std::size_t blank = colon > 0 && line.substr(colon - 1).starts_with(ContentLayout::WideColon);
        fields.push_back(line.substr(0, colon - blank));
        line.remove_prefix(colon + 1 + blank);
    }
    fields.push_back(line);
    return fields;
}

} // namespace

bool ZoAssetItem::Load(ZoTextFile& file)
{
    HOOK(this, file);
    try
    {
        const std::optional<std::string> line = file.ReadLine();
        return !line || line->empty() || ReadFields(*line);
    }
    catch (const std::exception& error)
    {
        // A size that is no number throws out of ReadFields and ends here. AssetPath is already
        // set by then, so a path alone does not show that the item was read.
        ZoLogMan::LogException(error);
        return false;
    }
}

bool ZoAssetItem::ReadFields(std::string_view line)
{
    const std::vector<std::string_view> fields = SplitItemLine(line);
    // Three fields are path, size and digest; five add language and version code.
    // "Config.bundle:12:ab" therefore gets LAN_COMMON and ERROR_VERSION_CODE below, while a line
    // with four fields is refused.
    if (fields.size() != 3 && fields.size() != 5)
    {
        ZoLogMan::LogError({"ZoAssetItem Load Error!!! item split count = ", fields.size()});
        return false;
    }
    AssetPath = fields[0];
    // Paths are used below an update folder, so a name that leads out of it ends the reading
    // before the other values are set. An empty path skips this test.
    if (!AssetPath.empty() && !ZoEngineFileUtil::IsPathInside(AssetPath))
    {
        ZoLogMan::LogError({"this name leads out of its folder : ", AssetPath});
        return false;
    }
    Size = CommonUtility::ChangeType<std::int32_t>(std::string(fields[1]));
    MD5 = fields[2];
    CurrentLanguage = fields.size() == 5 ? fields[3] : ZoLanguage::LAN_COMMON;
    VersionCode = fields.size() == 5 ? fields[4] : ContentLayout::ERROR_VERSION_CODE;
    return true;
}

bool ZoAssetItem::Save(ZoTextFile& file) const
{
    HOOK(this, file);
    try
    {
        // An item that was read from three fields is written with five, since the two defaults
        // have become ordinary values.
        file.WriteLine(AssetPath + ':' + std::to_string(Size) + ':' + MD5 + ':' + CurrentLanguage + ':' + VersionCode);
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

bool ZoAssetItem::CanUpdate(const ZoAssetItem* otherItem) const
{
    HOOK(this, otherItem);
    if (!otherItem)
        return false;
    // The digests in the lists are compared before any file is looked at. From here on both items
    // name the same content, and the question is just whether the device still has it.
    if (!IsTheSameLanguage(otherItem->CurrentLanguage) || IsMD5Diff(otherItem))
        return true;
    const std::string name = otherItem->GetResourcesPath();
    // A stored file is judged by its size alone, without computing a digest. If there is none, the
    // package's list is asked: with digest B in both items but A in the package, the patched file
    // is gone and has to be fetched.
    if (const std::string stored = ZoWWWUtil::GetBundleFilePathForLoadFromFile(name, false, true); !stored.empty())
        return !otherItem->HasSizeOf(stored);
    // The package's own copy cannot stand in for a patched file that got lost.
    if (const ZoAssetItem* own = ZoVersionInResources::Whole().FindItem(name); own && own->IsMD5Diff(otherItem))
        return true;
    // While a small package is still downloading, a missing file is normal and gives false here.
    // Otherwise a file has to be fetched when the package's list does not name it either.
    const bool hasAll = !ZoUpdateUtil::IsSmallPackage() || ZoUpdateInGame::Get()->IsDownloadFinished();
    return hasAll && !ZoVersionInResources::IsAssetExist(name);
}

bool ZoAssetItem::CanUpdateInGame() const
{
    HOOK(this);
    return false;
}

bool ZoAssetItem::IsTheSameLanguage(const std::string& curLanguage) const
{
    HOOK(this, curLanguage);
    return CurrentLanguage == curLanguage || IsRequiredLanguage();
}

bool ZoAssetItem::IsRequiredLanguage() const
{
    HOOK(this);
    return CurrentLanguage == ZoLanguage::LAN_COMMON || CurrentLanguage == ZoLanguage::LAN_DEFAULT();
}

bool ZoAssetItem::IsMD5Diff(const ZoAssetItem* item) const
{
    HOOK(this, item);
    return !item || item->MD5 != MD5;
}

bool ZoAssetItem::HasSizeOf(const std::string& file) const
{
    HOOK(this, file);
    // A length of 0 does not prove that the file is there, so an item with size 0 also needs the
    // test for existence.
    return ZoEngineFileUtil::GetFileLength(file) == Size && (Size != 0 || ZoEngineFileUtil::FileExists(file));
}

bool ZoAssetItem::UpdateInfoFromBundleItem(const ZoAssetItem* item)
{
    HOOK(this, item);
    if (!item || item->AssetPath != AssetPath)
        return false;
    EncodeBundleName = GetResourcesPath();
    Size = item->Size;
    MD5 = item->MD5;
    CurrentLanguage = item->CurrentLanguage;
    VersionCode = item->VersionCode;
    return true;
}

void ZoAssetItem::MergeItem(const ZoAssetItem* item)
{
    HOOK_VOID(this, item);
    // IsMD5Diff is true for null, so item is not dereferenced then. Two empty digests would look
    // equal, hence the test of MD5. With "ab" in both items and code "7" in the other, this item
    // takes "7"; with ERROR_VERSION_CODE there it keeps its own.
    if (!IsMD5Diff(item) && !MD5.empty() && item->VersionCode != ContentLayout::ERROR_VERSION_CODE)
        VersionCode = item->VersionCode;
}

std::string ZoAssetItem::GetResourcesPath() const
{
    HOOK(this);
    return ZoBundleCoder::FileName(AssetPath);
}
