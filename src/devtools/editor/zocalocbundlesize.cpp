/*
 * Adds up the sizes of the loaded bundles about once a second and shows the total on the screen. A
 * pass empties the lists, takes the names of the loaded bundles from the resource manager and
 * their sizes from the version file, joins the two into records and writes the result to a text
 * file. Enable creates the lists that a pass works on and Disable removes them, so their presence
 * is what switches the passes on. The remaining methods build a list of names from a file and copy
 * files.
 */
#include "devtools/editor/zocalocbundlesize.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/core/time.h"
#include "engine/services/text.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

using engine::Folders;

namespace
{

const auto bundleSizeType = engine::Register<ZoCalocBundleSize>("ZoCalocBundleSize").Base<engine::Component>();

constexpr float PASS_INTERVAL = 1; // seconds

std::string UpdateVersionFile()
{
    return ZoEngineFileUtil::UPDATE_DIRECTORY() + "version.txt";
}

/// The path from "Assets" on; the whole path when it has no "Assets".
std::string FromAssetsOn(const std::string& path)
{
    const std::size_t assets = path.find("Assets");
    return assets == path.npos ? path : path.substr(assets);
}

} // namespace

std::int32_t ZoSelectInfos::GetGameId() const
{
    HOOK(this);
    // Platform 3 and version 2 give 3 + 1400 + 1 = 1404. The ids stay distinct as long as
    // PlatformIndex lies between 0 and 699.
    return PlatformIndex + VersionIndex * 700 + 1;
}

// Its life

ZoCalocBundleSize::ZoCalocBundleSize()
{
    mGuiStyle.isBold = true;
    mGuiStyle.fontSize = 22;
}

ZoCalocBundleSize* ZoCalocBundleSize::GetInstance()
{
    HOOK();
    if (!instance)
        instance = engine::Make<ZoCalocBundleSize>();
    return instance;
}

void ZoCalocBundleSize::Enable()
{
    HOOK_VOID(this);
    mLists = Lists();
    mSizeCount = 0;
}

void ZoCalocBundleSize::Disable()
{
    HOOK_VOID(this);
    mLists.reset();
    mSizeCount = 0;
}

void ZoCalocBundleSize::ResetInfos()
{
    HOOK_VOID(this);
    // Lists are replaced only where there are some. Creating them here would switch on a component
    // that has been disabled.
    if (mLists)
        mLists = Lists();
    mSizeCount = 0;
}

void ZoCalocBundleSize::EachFrame()
{
    HOOK_VOID(this);
    const auto now = [] { return static_cast<float>(engine::Time::Real()); };
    // Zero means that the clock has not started, so the first pass comes more than a second after
    // the first frame.
    if (mTickTime == 0)
        mTickTime = now();
    if (now() - mTickTime <= PASS_INTERVAL)
        return;
    StartCheckSize();
    // The time is read again after the pass, so a slow pass is still followed by a full interval.
    mTickTime = now();
}

void ZoCalocBundleSize::Gui()
{
    HOOK_VOID(this);
    engine::Gui::Label({0, 0, 300, 100}, mSizeStr, &mGuiStyle); // wide enough for the unit
}

// A pass

void ZoCalocBundleSize::StartCheckSize()
{
    HOOK_VOID(this);
    if (!mLists || !ZoEngineRoot::ResMgr() || !ZoEngineRoot::ResMgr()->IsGameDataInit())
        return;
    ResetInfos();
    LoadVersion();
    mLists.value().mCheckLst = ZoEngineRoot::ResMgr()->DLCMan().BundleMap().GetLoadedBundleLst();
    // Without any listed size the pass ends here. The text of the last full pass then stays on the
    // screen, and the file keeps its content.
    if (!CheckInitInfo())
        return;
    CalocLoadedLst();
    mSizeCount = GetSizeCount();
    mSizeStr = "资源总大小：" + FormatSize(mSizeCount);
    SaveLoadedBundle();
    SaveVersion();
}

void ZoCalocBundleSize::LoadVersion()
{
    HOOK_VOID(this);
    // A failure is logged but does not end the pass, because the sizes are read from the file
    // separately.
    if (const std::string path = UpdateVersionFile(); !mAssetversion->LoadFromFile(path))
        ZoLogMan::LogErrorInEitorPack({"LoadVersion LoadVersion error false : ", path});
}

bool ZoCalocBundleSize::CheckInitInfo()
{
    HOOK(this);
    return InitBundleSizeFromVersion(UpdateVersionFile());
}

bool ZoCalocBundleSize::InitBundleSizeFromVersion(const std::string& path)
{
    HOOK(this, path);
    if (!mLists || !engine::File::Exists(path))
        return false;
    const std::string content = ZoEngineFileUtil::ReadText(path);
    for (const std::string_view line : engine::Split(content, '\n'))
    {
        // A line "a/b.bundle:2048:x" gives the path "a/b.bundle" and the size 2048, and later
        // fields are ignored. Lines with fewer than two fields or without a readable number are
        // skipped.
        const std::vector<std::string_view> fields = engine::Split(line, ':');
        if (const auto size = fields.size() < 2 ? std::nullopt : engine::Read<std::int64_t>(fields[1]))
            mLists->mBundleInfo.emplace(FormatFilePath(std::string(fields[0])), *size);
    }
    return !mLists->mBundleInfo.empty();
}

void ZoCalocBundleSize::CalocLoadedLst()
{
    HOOK_VOID(this);
    // For a name that occurs twice, GetFileBundleInfo returns the record that is already in
    // mCheckInfos. The count then finds it, so the bundle is not added to the total again.
    for (std::size_t i = 0; mLists && i < mLists->mCheckLst.size(); ++i)
        if (auto info = GetFileBundleInfo(mLists->mCheckLst[i]);
            info && std::ranges::count(mLists->mCheckInfos, info) == 0)
            mLists->mCheckInfos.push_back(std::move(info));
}

engine::Ref<ZoCkeckFileInfo> ZoCalocBundleSize::GetFileBundleInfo(const std::string& name) const
{
    HOOK(this, name);
    const auto info = engine::Make<ZoCkeckFileInfo>();
    info->BundleName = name;
    if (!mLists)
        return info;
    for (const engine::Ref<ZoCkeckFileInfo>& measured : mLists->mCheckInfos)
        if (measured->BundleName == name)
            return measured;
    // A name that is not listed keeps the size the new record was made with.
    if (const auto listed = mLists->mBundleInfo.find(name); !name.empty() && listed != mLists->mBundleInfo.end())
        info->BundleSize = listed->second;
    return info;
}

std::int64_t ZoCalocBundleSize::GetSizeCount() const
{
    HOOK(this);
    std::uint64_t total = 0; // the sizes of a damaged file may overflow it
    if (mLists)
        for (const engine::Ref<ZoCkeckFileInfo>& info : mLists->mCheckInfos)
            total += info->Selected ? static_cast<std::uint64_t>(info->BundleSize) : 0;
    // Unsigned sums wrap round, whereas a signed overflow would be undefined. A total beyond the
    // signed range comes out negative here, which FormatSize shows as an unknown size.
    return static_cast<std::int64_t>(total);
}

void ZoCalocBundleSize::SaveLoadedBundle() const
{
    HOOK_VOID(this);
    const auto file = engine::Make<ZoTextFile>();
    if (!mLists || !file->Open(ZoEngineRoot::PersistentDataPath() + "/bundle.txt", OPEN_MODE::OPEN_WRITE_CREATE))
        return;
    file->WriteLine(mSizeStr);
    // This counts all records, while the total in the line before covers just the selected ones.
    file->WriteLine("使用bundle总数量：" + engine::Text(mLists->mCheckInfos.size()));
    for (const engine::Ref<ZoCkeckFileInfo>& info : std::vector(mLists->mCheckInfos))
        file->WriteLine(info->BundleName + "--" + FormatSize(info->BundleSize));
    file->Close();
}

void ZoCalocBundleSize::SaveVersion()
{
    HOOK_VOID(this);
}

std::string ZoCalocBundleSize::FormatSize(std::int64_t bytes)
{
    HOOK(bytes);
    if (bytes < 0)
        return "未知大小";
    // The division drops the rest, so 1535 bytes count as 1 KB. Exactly 1048576 bytes are 1024 KB
    // and stay in KB, as 1 is not more than 1; 1572864 bytes become 1.5 MB.
    const auto kilobytes = static_cast<float>(bytes / 1024);
    const float megabytes = kilobytes / 1024;
    return megabytes > 1 ? engine::Fixed(megabytes, 2) + " MB" : engine::Fixed(kilobytes, 1) + " KB";
}

std::string ZoCalocBundleSize::FormatFilePath(const std::string& text)
{
    HOOK(text);
    std::string path = text;
    // Text is split at '\n' alone, so a line with a Windows ending still carries its '\r'. Left
    // in, it would keep a path from matching the same path from elsewhere.
    std::erase_if(path, [](char character) { return character == '\r' || character == '\n'; });
    std::ranges::replace(path, '\\', '/');
    return path;
}

// Check lists

std::vector<std::string> ZoCalocBundleSize::CheckNameStandard(const std::string& name)
{
    HOOK(name);
    if (name.ends_with(".meta"))
        return {};
    if (!name.ends_with("/*"))
        return {FromAssetsOn(name)};

    std::string folder = name;
    if (name.find("Assets") != name.npos)
    {
        const std::string project = engine::Replace(engine::Application::DataFolder(), "Assets", "");
        folder = project + (project.ends_with('/') ? "" : "/") + FromAssetsOn(name);
    }
    folder = engine::Replace(folder, "/*", "");
    // For a folder that does not exist, the pattern itself is returned, so the entry stays visible
    // in the list.
    if (!Folders::Exists(folder))
        return {name};
    std::vector<std::string> names;
    for (const std::string& file : Folders::Files(folder))
        if (!file.ends_with(".meta"))
            names.push_back(FromAssetsOn(file));
    return names;
}

bool ZoCalocBundleSize::InitCheckListFromFile(const std::string& path)
{
    HOOK(this, path);
    if (!mLists || !engine::File::Exists(path))
        return false;
    const std::string content = ZoEngineFileUtil::ReadText(path);
    // Names are formatted again after the expansion, because the paths of a folder's files have
    // not been through it yet. An empty line yields an empty name, which is dropped, as are names
    // already in the list. The names last until the next pass, which replaces the lists.
    for (const std::string_view line : engine::Split(content, '\n'))
        for (const std::string& named : CheckNameStandard(FormatFilePath(std::string(line))))
            if (std::string name = FormatFilePath(named);
                !name.empty() && std::ranges::count(mLists->mCheckLst, name) == 0)
                mLists->mCheckLst.push_back(std::move(name));
    // Names that were in the list before the call count too, so true does not prove that this file
    // added one.
    return !mLists->mCheckLst.empty();
}

// The try block spans the whole body, so a standard exception from joining the paths, creating the
// folder or copying is logged and turned into false.
bool ZoCalocBundleSize::CopyFileToLocal(const std::string& remoteFolder, const std::string& localFolder,
                                        const std::string& name)
try
{
    HOOK(remoteFolder, localFolder, name);
    const std::string from = Folders::Join(remoteFolder, name), to = Folders::Join(localFolder, name);
    // The folder is created first, as the copy needs a place to go.
    Folders::Create(localFolder);
    engine::File::Copy(from, to);
    return true;
}
catch (const std::exception& exception)
{
    engine::Console::Error(std::string("Copy file error: ") + exception.what());
    return false;
}

void ZoCalocBundleSize::SelectCheckListFile()
{
    HOOK_VOID(this);
}

void ZoCalocBundleSize::SelectRepCheckListFile()
{
    HOOK_VOID(this);
}

bool ZoCalocBundleSize::GetFileFromRemote()
{
    HOOK(this);
    return true;
}
