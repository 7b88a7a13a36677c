/*
 * Makes three update types known to the script layer under names that start with "ZoEngine.". The
 * Describe overloads list the members, and a constant at namespace scope hands one overload to
 * script::Class, so the registration runs during static initialisation and no function here has to
 * be called. The strings are the names that scripts use; they are separate from the C++ members,
 * so changing a string affects scripts even if the C++ code still compiles.
 */
#include "foundation/files/zotextfile.h"
#include "script/class.h"
#include "update/versions/zoupdateversion.h"

namespace
{

void Describe(script::Members<ZoAssetItem>& c)
{
    c.Constructor<>();
    // These are the five values that ZoAssetItem::Save writes to a line. EncodeBundleName is not
    // offered, as it is worked out on the device.
    c.Field("AssetPath", &ZoAssetItem::AssetPath);
    c.Field("Size", &ZoAssetItem::Size);
    c.Field("MD5", &ZoAssetItem::MD5);
    c.Field("CurrentLanguage", &ZoAssetItem::CurrentLanguage);
    c.Field("VersionCode", &ZoAssetItem::VersionCode);
}
// The functions share the name Describe; the class in the template argument decides which overload
// is passed.
const script::Class<ZoAssetItem> offeredAssetItem("ZoEngine.ZoAssetItem", Describe);

void Describe(script::Members<ZoVersionBase>& c)
{
    using Version = ZoVersionBase;
    c.Constructor<>();
    c.Operation("Clear", &Version::Clear);
    c.Operation("LoadFromFile", &Version::LoadFromFile);
    c.Operation("LoadFromBytes", &Version::LoadFromBytes);
    c.Operation("LoadFromFileForCheck", &Version::LoadFromFileForCheck);
    c.Operation("FileOpenRead", &Version::FileOpenRead);
    c.Operation("LoadFileHead", &Version::LoadFileHead);
    c.Operation("Save", &Version::Save);
    c.Operation("SaveFileHead", &Version::SaveFileHead);
    c.Operation("FindItem", &Version::FindItem);
    c.Operation("AddAssetItem", &Version::AddAssetItem);
    c.Operation("DeleteAssetItem", &Version::DeleteAssetItem);
    c.Operation("BuildAssetDic", &Version::BuildAssetDic);
    c.Operation("RefreshTotalSize", &Version::RefreshTotalSize);
    c.Operation("MergeVersion", &Version::MergeVersion);
    c.Operation("UpdateInfoFromOtherVersion", &Version::UpdateInfoFromOtherVersion);
    c.Operation("IsDifferent", &Version::IsDifferent);
    c.Operation("IsVersionFileExist", &Version::IsVersionFileExist);
    c.Operation("CanFileCopyByVersion", &Version::CanFileCopyByVersion);
    c.Operation("NeedComputeDifference", &Version::NeedComputeDifference);
    c.Operation("ToString", &Version::ToString);
    c.Operation("IsEqual", &Version::IsEqual);
    c.Operation("IsLarge", &Version::IsLarge);
    c.Operation("IsLess", &Version::IsLess);
    c.Operation("IsLargeAndEqual", &Version::IsLargeAndEqual);
    c.Operation("IsLessAndEqual", &Version::IsLessAndEqual);

    c.Field("GameID", &Version::GameID);
    c.Field("GameVersion", &Version::GameVersion);
    c.Field("BranchVersion", &Version::BranchVersion);
    c.Field("ResourceVersion", &Version::ResourceVersion);
    c.Field("FileVersion", &Version::FileVersion);
    c.Field("ForceUpdate", &Version::ForceUpdate);
    c.Field("BundleTotalSize", &Version::BundleTotalSize);
    c.Field("VersionPath", &Version::VersionPath);
    // LstAssetItem is overloaded, so its plain address would be ambiguous. The first pick takes
    // the overload without parameters, which reads the list, and the second the one that takes an
    // AssetItems.
    c.Property("LstAssetItem", script::pick<>(&Version::LstAssetItem),
               script::pick<AssetItems>(&Version::LstAssetItem));
    c.Property("DictAssetIdx", &Version::DictAssetIdx);
    c.Property("BundleTotalCount", &Version::BundleTotalCount);
}
const script::Class<ZoVersionBase> offeredVersionBase("ZoEngine.ZoVersionBase", Describe);

// Only the two static comparisons are listed, which take both versions as arguments. The inherited
// members are described in the overload for ZoVersionBase.
void Describe(script::Members<ZoUpdateVersion>& c)
{
    c.Constructor<>();
    c.Operation("IsFileCopyLess", &ZoUpdateVersion::IsFileCopyLess);
    c.Operation("IsMultiLarge", &ZoUpdateVersion::IsMultiLarge);
}
const script::Class<ZoUpdateVersion> offeredUpdateVersion("ZoEngine.ZoUpdateVersion", Describe);

} // namespace
