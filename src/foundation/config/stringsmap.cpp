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
        if (engine::File::Exists(mDBPath))
            return true;
        ZoLogMan::LogError({"LoadData Load Data Error : db not exits ", mDBPath});
        return false;
    }
    const Ref<TextAsset> asset = LoadContent<TextAsset>(path);
    if (asset)
        mDictStrings = StringsMapReader(engine::AsBytes(asset->Text())).ReadStr2StrDict(path);
    return static_cast<bool>(asset);
}

bool StringsMap::LoadDataFromResource(const std::string& resourcePath)
{
    Clear();
    const Ref<TextAsset> asset = engine::Resources::Load<TextAsset>(resourcePath);
    if (asset)
        mDictStrings = StringsMapReader(engine::AsBytes(asset->Text())).ReadStr2StrDict(resourcePath);
    return static_cast<bool>(asset);
}

bool StringsMap::LoadDataFromStreamingAssetsSynchronous(const std::string& filePath)
{
    Clear();
    const std::string content = ZoResourceMan::GetAssetFromStreamingAssetsSynchronous(filePath);
    if (content.empty())
        return false;
    mDictStrings = StringsMapReader(engine::AsBytes(content)).ReadStr2StrDict(filePath);
    mIsLoadedFromStreamingAssets = true;
    return true;
}

void StringsMap::LoadDataFromStreamingAssets(const std::string& filePath)
{
    Clear();
    if (ZoResourceMan* resources = ZoEngineRoot::ResMgr())
        resources->GetAssetFromStreamingAssets(filePath, {this, &StringsMap::OnLoaded}, WWWLOAD_TYPE::BYTES, false);
}

void StringsMap::OnLoaded(const std::string& filePath, const Ref<engine::Object>& file)
{
    if (!file)
        return;
    if (const auto text = engine::Cast<TextAsset>(file))
        mDictStrings = StringsMapReader(engine::AsBytes(text->Text())).ReadStr2StrDict(filePath);
    mIsLoadedFromStreamingAssets = true;
    CommonUtility::ReleaseAssetFromStreamingWWW(filePath, {}, true);
}

const std::string* StringsMap::GetString(const std::string& key)
{
    const auto entry = mDictStrings.find(key);
    if (entry != mDictStrings.end())
        return &entry->second;
    return mIsUseDB ? Fetch(key) : nullptr;
}

const std::string* StringsMap::Fetch(const std::string& key)
{
    static const std::string NOTHING;
    std::optional<std::string> value = ZoSqLiteHelper(mDBPath, true).SelectData(key, "Sheet1");
    return value ? &mDictStrings.emplace(key, std::move(*value)).first->second : &NOTHING;
}

void StringsMap::Add(const std::string& key, const std::string& value)
{
    if (!mDictStrings.emplace(key, value).second)
        ZoLogMan::LogError({"the key is there already\n key == ", key, ", value == ", value});
}

bool StringsMap::SaveFileToPath(const std::string& filePath)
{
    try
    {
        std::string text(engine::ByteOrderMark(engine::Encoding::UTF8));
        for (const auto& [key, value] : mDictStrings)
            text += key + "=" + Replace(value, "\n", "\\n") + "\n";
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
    for (const auto& [from, to] : {std::pair(ZoEngineFileUtil::CONFIG_PATH_ROOT, ZoEngineFileUtil::DB_CONFIG_PATH_ROOT),
                                   std::pair(ZoEngineFileUtil::msResourcesPath, ""), std::pair("&", "/"),
                                   std::pair(ZoEngineFileUtil::DBBytesExt, ZoEngineFileUtil::DBExt),
                                   std::pair(ZoEngineFileUtil::TxtExt, ZoEngineFileUtil::DBExt)})
        path = Replace(path, from, to);
    if (ZoEngineFileUtil::IsPathInside(path))
        return ZoEngineFileUtil::GetDBDirPath() + path;
    ZoLogMan::LogError({"this path leads out of the database folder : ", pathName});
    return {};
}
