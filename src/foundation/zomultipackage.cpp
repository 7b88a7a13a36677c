/*
 * Looks up texts in two string tables. The constructor loads the first from a bundled resource and
 * then reads from it the path of the second, so those two steps can't change places. If that path
 * is missing, a warning is logged and the second table stays absent. Lookups answer with a copy of
 * the text or with nothing, and the shared instance is made on the first Get.
 */
#include "foundation/zomultipackage.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

namespace
{

std::optional<std::string> Find(StringsMap& table, const std::string& key)
{
    const std::string* value = table.GetString(key);
    return value ? std::optional(*value) : std::nullopt;
}

} // namespace

ZoMultiPackage& ZoMultiPackage::Get()
{
    HOOK_REF();
    if (!mInstance)
        mInstance = std::make_unique<ZoMultiPackage>();
    return *mInstance;
}

ZoMultiPackage::ZoMultiPackage()
{
    mMultiPack.LoadDataFromResource(MULTI_PACKAGE_CONF);
    LoadTextConfig();
}

void ZoMultiPackage::LoadTextConfig()
{
    HOOK_VOID(this);
    const std::string path = GetMultiPackString("TextConfigPath").value_or("");
    if (path.empty())
    {
        ZoLogMan::LogWarning("ZoMultiPackage:LoadTextConfig GetMultiPackString(TextConfigPath) is null!");
        return;
    }
    // The table is made only once a path is known, so an empty mTextConfig means that none was
    // named.
    mTextConfig.emplace().LoadDataFromStreamingAssetsSynchronous(path);
}

std::string ZoMultiPackage::GetReleaseBgTextPath(const std::string& key)
{
    HOOK(key);
    // Outside a review "BgTexPath" becomes "BgTexPath_Release"; during one it stays, as any other
    // key does at all times.
    return key == "BgTexPath" && !ZoEngineUtil::IsInReview() ? "BgTexPath_Release" : key;
}

std::optional<std::string> ZoMultiPackage::GetMultiPackString(const std::string& key)
{
    HOOK(this, key);
    return Find(mMultiPack, GetReleaseBgTextPath(key));
}

std::optional<std::string> ZoMultiPackage::GetMultiPackConfigString(const std::string& key)
{
    HOOK(this, key);
    // The optional is tested before it is dereferenced; a table that has not loaded answers like a
    // missing key.
    return mTextConfig && mTextConfig->IsLoadedFromStreamingAssets() ? Find(*mTextConfig, key) : std::nullopt;
}

bool ZoMultiPackage::IsMultiPackage()
{
    HOOK(this);
    return mMultiPack.Count() > 0;
}

std::optional<std::string> ZoMultiPackage::GetMultiPackUpdateBg()
{
    HOOK(this);
    return GetMultiPackString("BgTexPath");
}

std::optional<std::string> ZoMultiPackage::GetMultiPackHealthyGamePath()
{
    HOOK(this);
    return GetMultiPackString("HealthyNoticePath");
}

bool ZoMultiPackage::IsAlwaysShowReviewBackground()
{
    HOOK(this);
    // A missing table, a missing key and a text that is no bool all end as false.
    return engine::Read<bool>(GetMultiPackConfigString("IsAlwaysShowReviewBackground").value_or("")).value_or(false);
}
