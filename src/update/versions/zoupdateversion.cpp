/*
 * Compares versions for the updates before and during the game, and keeps the lists of the files
 * in the application's package. The comparisons look at the game id before the version numbers,
 * since numbers of different games say nothing about each other. Get and Whole load their lists at
 * the first call and share them through two static references; IsAssetExist searches the list that
 * Get gives.
 */
#include "update/versions/zoupdateversion.h"

#include "diagnostics/zologman.h"
#include "foundation/contentlayout.h"
#include "foundation/files/zotextfile.h"

bool ZoUpdateVersion::IsFileCopyLess(const ZoVersionBase& first, const ZoVersionBase& second)
{
    HOOK(first, second);
    // The qualified name calls the base class's rule directly, even if the object's own class
    // overrides it.
    return first.ZoVersionBase::CanFileCopyByVersion(second);
}

bool ZoUpdateVersion::IsMultiLarge(const ZoVersionBase& first, const ZoVersionBase& second)
{
    HOOK(first, second);
    if (first.GameID != second.GameID)
    {
        ZoLogMan::LogMsg(
            {"IsMultiLarge: diffgameid~~~~~~ ver1.GameID ", first.GameIDName(), " ver2.GameID: ", second.GameIDName()});
        return false;
    }
    if (!IsLarge(first, second))
        return false;
    // The result is already certain here; the branch only chooses which numbers are logged.
    if (first.GameVersion > second.GameVersion)
        ZoLogMan::LogMsg(
            {"IsMultiLarge: ver1.SepVersion ", first.GameVersion, " ver2.SepVersion: ", second.GameVersion});
    else
        ZoLogMan::LogMsg({"IsMultiLarge: ver1.ResourceVersion ", first.ResourceVersion,
                          " ver2.ResourceVersion: ", second.ResourceVersion});
    return true;
}

bool ZoInGameVersion::NeedComputeDifference(const ZoVersionBase& ver) const
{
    HOOK_OVER(ZoVersionBase::NeedComputeDifference(ver), this, ver);
    if (GameID != ver.GameID)
    {
        ZoLogMan::LogMsg({"NeedComputeDifference: GameID Different~~~~~ ver1.GameID ", GameIDName(),
                          " ver2.GameID: ", ver.GameIDName()});
        return true;
    }
    // Equal numbers do not mean equal content here, so the counts decide. With 40 items in this
    // list and 100 in the other, a difference has to be computed; with 100 in both, it does not.
    if (IsEqual(*this, ver))
    {
        ZoLogMan::LogMsg({"NeedComputeDifference: count ", BundleTotalCount(), " ver.count: ", ver.BundleTotalCount()});
        return BundleTotalCount() != ver.BundleTotalCount();
    }
    // Nothing is to be fetched when this version is later than the other. What remains is an
    // earlier one, which gives true below; the last branch again only chooses the message.
    if (IsLarge(*this, ver))
        return false;
    if (GameVersion == ver.GameVersion && BranchVersion < ver.BranchVersion)
        ZoLogMan::LogMsg(
            {"NeedComputeDifference: BranchVersion ", BranchVersion, " ver.BranchVersion: ", ver.BranchVersion});
    else
        ZoLogMan::LogMsg({"NeedComputeDifference: ver1.ResourceVersion ", ResourceVersion,
                          " ver2.ResourceVersion: ", ver.ResourceVersion});
    return true;
}

engine::Ref<ZoVersionInResources> ZoVersionInResources::msInstance, ZoVersionInResources::msWhole;

ZoVersionInResources& ZoVersionInResources::Get()
{
    HOOK_REF();
    if (!msInstance)
    {
        msInstance = engine::Make<ZoVersionInResources>();
        // Without a small list, both references share the one object from Whole, so the full list
        // is not loaded twice.
        if (!msInstance->LoadFromFile(ContentLayout::SMALL_VERSION_FILE_PATH))
            msInstance = &Whole();
    }
    return *msInstance;
}

ZoVersionInResources& ZoVersionInResources::Whole()
{
    HOOK_REF();
    if (!msWhole)
    {
        msWhole = engine::Make<ZoVersionInResources>();
        // The result is not used. If loading fails, the object stays and is not loaded again until
        // Forget is called.
        msWhole->LoadFromFile(ContentLayout::VERSION_FILE_PATH_IN_RES);
    }
    return *msWhole;
}

bool ZoVersionInResources::IsAssetExist(const std::string& path)
{
    HOOK(path);
    // With a small package, files that are left for later are not in this list and therefore count
    // as absent, although Whole may name them.
    return Get().FindItem(path) != nullptr;
}

bool ZoVersionInResources::FileOpenRead(const std::string& path, ZoTextFile& file)
{
    HOOK_OVER(ZoVersionBase::FileOpenRead(path, file), this, path, file);
    // Opens the path in the application's built-in resources, in place of the base class's way of
    // opening a file.
    return file.OpenReadFromResources(path);
}
