// How a version is read and written.
#include "update/versions/zoversionbase.h"

#include "diagnostics/zologman.h"
#include "foundation/config/commonutility.h"
#include "foundation/files/saveinonestep.h"
#include "foundation/files/zotextfile.h"
#include "update/versions/zoversionjson.h"

using engine::Ref;

// Reads a version from a file or from bytes and writes it back. Loading clears the object, reads
// the JSON head up to its end line, then reads as many item lines as the head announces, and
// builds the path index last. The head must come first, since it sets the count that limits the
// item loop. Failures are reported by false, while a list that merely stops early still loads and
// sets a flag. Saving writes the head and the items to a file beside the target, which
// SaveInOneStep then puts in place.
bool ZoVersionBase::LoadFromFile(const std::string& path)
{
    HOOK(this, path);
    Clear();
    const auto file = engine::Make<ZoTextFile>();
    return FileOpenRead(path, *file) && Load(*file);
}

bool ZoVersionBase::LoadFromBytes(std::span<const std::byte> data)
{
    HOOK(this, data);
    Clear();
    const auto file = engine::Make<ZoTextFile>();
    return file->OpenRead(data) && Load(*file);
}

// Leaves the item list empty, so BundleTotalCount() gives 0 whatever the head says. It opens the
// file directly and doesn't go through FileOpenRead.
bool ZoVersionBase::LoadFromFileForCheck(const std::string& path)
{
    HOOK(this, path);
    Clear();
    try
    {
        const auto file = engine::Make<ZoTextFile>();
        return file->OpenRead(path) && LoadFileHead(*file);
    }
    catch (const std::exception&)
    {
        ZoLogMan::LogError({"ZoVersionBase LoadFromFileForCheck Exception!!! file path = ", path});
        return false;
    }
}

bool ZoVersionBase::FileOpenRead(const std::string& path, ZoTextFile& file)
{
    HOOK(this, path, file);
    return file.OpenRead(path);
}

bool ZoVersionBase::Load(ZoTextFile& file)
{
    try
    {
        if (!LoadFileHead(file) || !LoadAssetItem(file))
            return false;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
    // Reached only when everything was read. After a failure the items read so far stay in the
    // list, but FindItem doesn't see them until BuildAssetDic is called.
    BuildAssetDic();
    return true;
}

bool ZoVersionBase::LoadFileHead(ZoTextFile& file)
{
    HOOK(this, file);
    try
    {
        constexpr std::size_t LONGEST_HEAD = 64 << 10; // the time to parse one grows with the square of its keys
        std::string text;
        std::optional<std::string> line;
        // Lines are joined without their breaks, and the end line itself is left out. The limit is
        // tested after each line, so a file without an end line can't fill the memory: 65536
        // characters pass, one more throws.
        while ((line = file.ReadLine()) && !line->ends_with(ContentLayout::VERSION_FILE_HEAD_END))
            if (text += *line; text.size() > LONGEST_HEAD)
                throw std::length_error("the head is too long");
        // Parsed into a separate object, so bad JSON or a missing end line leaves the version's
        // fields untouched.
        const ZoVersionJson head = ZoVersionJson::Read(text);
        if (!line)
            throw std::runtime_error("the head has no end");
        ResourceVersion = head.ResourceVersion;
        GameVersion = head.GameVersion;
        BranchVersion = head.BranchVersion;
        // Only this exact spelling counts; "true" gives false.
        ForceUpdate = head.ForceUpdate == "True";
        // Stays in force if the conversion below throws on an unknown name.
        GameID = GAME_ID::NONE;
        // Only the name before the separator is used: "ANDROID_BETA@20" gives "ANDROID_BETA".
        // Without a separator, find gives npos and the whole text is taken.
        GameID = CommonUtility::ChangeType<GAME_ID>(
            head.GameID.substr(0, head.GameID.find(ContentLayout::VERSION_FILE_HEAD_GAME_ID_SUFFIX)));
        BundleTotalSize = head.BundleTotalSize;
        mBundleTotalCount = head.BundleTotalCount;
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException({"version file parse exception: ", file.FilePath(), " ", error.what()});
        return false;
    }
}

bool ZoVersionBase::LoadAssetItem(ZoTextFile& file)
{
    HOOK(this, file);
    constexpr std::size_t MD5_DIGITS = 32;
    const Ref<TextReader> reader = file.Reader();
    std::int32_t lines = 0;
    for (; lines < mBundleTotalCount && !reader->IsAtEnd(); ++lines)
    {
        auto item = engine::Make<ZoAssetItem>();
        if (!item->Load(file))
            return false;
        // Such a line is left out of the list but still counts towards the number in the head.
        if (item->AssetPath.empty())
            continue;
        // Set anew for each listed item, so the last one decides. A final line without a line end
        // whose MD5 has, say, 20 of 32 digits was cut off; with all 32 it counts as whole. The MD5
        // must be read before the item is moved away below.
        mHasEndedEarly = reader->IsAtEnd() && !reader->EndsWithLineEnd() && item->MD5.size() < MD5_DIGITS;
        mLstAssetItem.push_back(std::move(item));
    }
    // The head announces no items, yet text follows it.
    const bool hasLostItsCount = lines == 0 && !reader->IsAtEnd();
    // With 5 announced and 3 read, the flag is set, but the load still succeeds; callers have to
    // ask HasEndedEarly.
    mHasEndedEarly |= lines < mBundleTotalCount || hasLostItsCount;
    return true;
}

bool ZoVersionBase::Save(const std::string& path, bool buildbundle) const
{
    HOOK(this, path, buildbundle);
    // Gets the path of the file beside the target. Writing stops at the first item that fails, and
    // the false result is handed on to SaveInOneStep.
    const auto write = [&](const std::string& beside)
    {
        const auto file = engine::Make<ZoTextFile>();
        if (!file->OpenWrite(beside, OPEN_MODE::OPEN_WRITE_CREATE))
        {
            ZoLogMan::LogMsg({"ZoRecordBundle Save:   file.OpenWrite   false ", path});
            return false;
        }
        bool isWritten = SaveFileHead(file, buildbundle);
        for (std::size_t i = 0; isWritten && i < mLstAssetItem.size(); ++i)
            isWritten = Ref(mLstAssetItem[i])->Save(*file);
        // Closed after a failure too, and before SaveInOneStep goes on with the file.
        file->Close();
        return isWritten;
    };
    return SaveInOneStep(path, write);
}

// The count comes from the list as it is now and so matches the lines that Save writes. The total
// size is written as stored, so call RefreshTotalSize first if items have changed.
bool ZoVersionBase::SaveFileHead(ZoTextFile* file, bool buildbundle) const
{
    HOOK(this, file, buildbundle);
    if (!file)
        return false;
    const ZoVersionJson head{.GameID = GameIDName() + ContentLayout::VERSION_FILE_HEAD_GAME_ID_SUFFIX +
                                       std::to_string(static_cast<int>(GameID)),
                             .GameVersion = GameVersion,
                             .BranchVersion = BranchVersion,
                             .ResourceVersion = ResourceVersion,
                             .FileVersion = ContentLayout::VERSION_FILE_VERSION,
                             .ForceUpdate = engine::Text(ForceUpdate),
                             .BundleTotalSize = BundleTotalSize,
                             .BundleTotalCount = BundleTotalCount()};
    file->WriteLine(head.Text());
    file->WriteLine(ContentLayout::VERSION_FILE_HEAD_END);
    return true;
}
