/*
 * Loads key and value texts and looks them up, either from a parsed text file or from a database.
 * Each load starts with Clear. Text sources go through Read, which enters all pairs at once, while
 * in database mode LoadData just settles the path and GetString fetches a row at its first lookup
 * and keeps it. mDictStrings holds the values and mOrder the keys in order of entry; Enter adds to
 * both, so they stay in step. LoadDataFromStreamingAssets gets its result in OnLoaded.
 */
#include "foundation/config/stringsmap.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/config/stringsmapreader.h"
#include "foundation/config/zosqlitehelper.h"
#include "foundation/contentassets.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

using engine::Ref;
using engine::Replace;
using engine::TextAsset;

void StringsMap::Clear()
{
    mOrder.clear();
    mDictStrings.clear();
    mIsLoadedFromStreamingAssets = false;
}

bool StringsMap::LoadData(const std::string& pathName)
{
    Clear();
    const std::string path =
        ZoLanguage::GetPathByCurLanguage(pathName, ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_CONFIG_TXT);
    mIsUseDB = ZoEngineRoot::LoadFromBundle();
    if (mIsUseDB)
    {
        mDBPath = GetDBFilePathByAssetPath(path);
        // No row is read yet; true means that the database file is there.
        if (engine::File::Exists(mDBPath))
            return true;
        ZoLogMan::LogError({"LoadData Load Data Error : db not exits ", mDBPath});
        return false;
    }
    const Ref<TextAsset> asset = LoadContent<TextAsset>(path);
    if (asset)
        Read(asset->Text(), path);
    // True means that the asset was found, not that it held any pairs.
    return static_cast<bool>(asset);
}

bool StringsMap::LoadDataFromResource(const std::string& resourcePath)
{
    Clear();
    const Ref<TextAsset> asset = engine::Resources::Load<TextAsset>(resourcePath);
    if (asset)
        Read(asset->Text(), resourcePath);
    return static_cast<bool>(asset);
}

bool StringsMap::LoadDataFromStreamingAssetsSynchronous(const std::string& filePath)
{
    Clear();
    const std::string content = ZoResourceMan::GetAssetFromStreamingAssetsSynchronous(filePath);
    // An empty file can't be told from a missing one here, so both count as failure.
    if (content.empty())
        return false;
    Read(content, filePath);
    mIsLoadedFromStreamingAssets = true;
    return true;
}

void StringsMap::LoadDataFromStreamingAssets(const std::string& filePath)
{
    Clear();
    // The map is filled in OnLoaded, once the manager hands over the file. Without a manager the
    // request is dropped silently.
    if (ZoResourceMan* resources = ZoEngineRoot::ResMgr())
        resources->GetAssetFromStreamingAssets(filePath, {this, &StringsMap::OnLoaded}, WWWLOAD_TYPE::BYTES, false);
}

void StringsMap::OnLoaded(const std::string& filePath, const Ref<engine::Object>& file)
{
    if (!file)
        return;
    if (const auto text = engine::Cast<TextAsset>(file))
        Read(text->Text(), filePath);
    mIsLoadedFromStreamingAssets = true;
    // The entries are strings of their own, so the file can be given back as soon as it is parsed.
    CommonUtility::ReleaseAssetFromStreamingWWW(filePath, {}, true);
}

void StringsMap::Read(std::string_view text, const std::string& path)
{
    // Clears again because Add may have entered pairs between an asynchronous request and its
    // arrival; these are dropped.
    mOrder.clear();
    mDictStrings.clear();
    for (auto& [key, value] : StringsMapReader(engine::AsBytes(text)).ReadStr2StrDict(path))
        Enter(std::move(key), std::move(value));
}

const std::string* StringsMap::Enter(std::string key, std::string value)
{
    // emplace leaves an existing entry alone, so the first of two equal keys wins. The second
    // gives null and isn't added to mOrder, which would otherwise list the key twice.
    const auto [entry, isNew] = mDictStrings.emplace(std::move(key), std::move(value));
    if (isNew)
        mOrder.push_back(entry->first);
    return isNew ? &entry->second : nullptr;
}

// Pairs come in order of entry. In database mode these are just the rows looked up so far and
// those given to Add, not the whole table.
std::vector<std::pair<std::string, std::string>> StringsMap::GetDicStrs() const
{
    std::vector<std::pair<std::string, std::string>> pairs;
    for (const std::string& key : mOrder)
        pairs.emplace_back(key, mDictStrings.at(key));
    return pairs;
}

const std::string* StringsMap::GetString(const std::string& key)
{
    const auto entry = mDictStrings.find(key);
    if (entry != mDictStrings.end())
        return &entry->second;
    // An unknown key gives null in text mode, but a pointer to an empty text in database mode.
    return mIsUseDB ? Fetch(key) : nullptr;
}

const std::string* StringsMap::Fetch(const std::string& key)
{
    // Static, because its address is handed out and must outlast the call.
    static const std::string NOTHING;
    std::optional<std::string> value = ZoSqLiteHelper(mDBPath, true).SelectData(key, "Sheet1");
    // A row that was found is kept for later lookups. A missing one is not, so asking for it again
    // queries the database again.
    return value ? Enter(key, std::move(*value)) : &NOTHING;
}

void StringsMap::Add(const std::string& key, const std::string& value)
{
    if (!Enter(key, value))
        ZoLogMan::LogError({"the key is there already\n key == ", key, ", value == ", value});
}

bool StringsMap::SaveFileToPath(const std::string& filePath)
{
    try
    {
        std::string text(engine::ByteOrderMark(engine::Encoding::UTF8));
        // A line break inside a value is written as a backslash and an "n", so each value stays on
        // its key's line.
        for (const auto& [key, value] : GetDicStrs())
            text += key + "=" + Replace(value, "\n", "\\n") + "\n";
        // A bare file name has no folder part, and then there is nothing to create.
        if (const std::string folder = ZoEngineFileUtil::GetDirectoryName(filePath); !folder.empty())
            engine::Folders::Create(folder);
        engine::File::Replace(filePath, text);
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        ZoLogMan::LogErrorInEitorPack(error.what());
        return false;
    }
}

std::string StringsMap::GetDBFilePathByAssetPath(const std::string& pathName)
{
    std::string path = pathName;
    // Each replacement works on the result of the one before, so the roots are exchanged before
    // '&' turns into '/'. Both extensions end up as DBExt.
    for (const auto& [from, to] : {std::pair(ZoEngineFileUtil::CONFIG_PATH_ROOT, ZoEngineFileUtil::DB_CONFIG_PATH_ROOT),
                                   std::pair(ZoEngineFileUtil::msResourcesPath, ""), std::pair("&", "/"),
                                   std::pair(ZoEngineFileUtil::DBBytesExt, ZoEngineFileUtil::DBExt),
                                   std::pair(ZoEngineFileUtil::TxtExt, ZoEngineFileUtil::DBExt)})
        path = Replace(path, from, to);
    // The check comes after the replacements, since they turn '&' into separators and so decide
    // where the path leads. A refused path gives an empty string.
    if (ZoEngineFileUtil::IsPathInside(path))
        return ZoEngineFileUtil::GetDBDirPath() + path;
    ZoLogMan::LogError({"this path leads out of the database folder : ", pathName});
    return {};
}
