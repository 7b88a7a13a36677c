/*
 * Keeps one table, keyed by widget instance id, of the path each widget waits for and the
 * TextureLoad that asked. Begin replaces whatever entry the widget had, so an earlier load still
 * under way fails in Take when its path differs, and its End leaves the newer entry alone.
 */
#include "ui/controls/widgets/textureload.h"

#include "foundation/config/commonutility.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

std::unordered_map<std::int32_t, TextureLoad::Awaited>& TextureLoad::Latest()
{
    static auto& latest = *new std::unordered_map<std::int32_t, Awaited>; // wrappers may outlive statics
    return latest;
}

std::string TextureLoad::PathOf(const std::string& path)
{
    // "icon_low.png" becomes "icon.png" before the language lookup; a path without that ending
    // goes in as it is.
    const std::string full =
        path.ends_with(LOW_RES_END_MARK) ? path.substr(0, path.size() - LOW_RES_END_MARK.size()) + ".png" : path;
    return ZoLanguage::GetPathByCurLanguage(full, ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_TEXTURE);
}

engine::Ref<engine::Object> TextureLoad::LoadNow(AssetHold& hold, const std::string& path, bool isFromBundle)
{
    if (ZoResourceMan* const resources = ZoEngineRoot::ResMgr(); resources && isFromBundle)
        return resources->HasAsset(path) ? hold.Load(path) : nullptr;
    return CommonUtility::GetAsset(path, isFromBundle);
}

void TextureLoad::Begin(const engine::Object& widget, const std::string& path)
{
    End();
    mWidget = widget.InstanceId();
    Latest()[mWidget] = {path, this};
}

bool TextureLoad::Take(const engine::Object& widget, const std::string& path)
{
    const auto entry = Latest().find(widget.InstanceId());
    if (entry == Latest().end() || entry->second.path != path)
        return false;
    Latest().erase(entry);
    return true;
}

void TextureLoad::End()
{
    // The id is zeroed as it is read, so a second End, such as the destructor's, no longer looks
    // up the old widget.
    const auto entry = Latest().find(std::exchange(mWidget, 0));
    if (entry != Latest().end() && entry->second.by == this)
        Latest().erase(entry);
}
