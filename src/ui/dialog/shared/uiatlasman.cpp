/*
 * Loads atlas prefabs on demand and keeps them behind holds, so that a later request for the same
 * path is answered without loading. The common atlas has a fixed slot, while language atlases are
 * kept by their resolved path. A failed load leaves nothing behind, so the next request tries
 * again.
 */
#include "ui/dialog/shared/uiatlasman.h"

#include "engine/core/node.h"
#include "engine/services/text.h"
#include "foundation/zolanguage.h"
#include "script/hook.h"
#include "ui/tools/zouitools.h"

UIAtlasMan& UIAtlasMan::Instance()
{
    static auto* const msInstance = new UIAtlasMan; // it outlives all that asks for it
    return *msInstance;
}

engine::UIAtlas* UIAtlasMan::Loaded::Get(const std::string& path)
{
    if (atlas)
        return atlas;
    const engine::Ref<engine::Node> layout = ZoUITools::GetPrefab(hold, path);
    atlas = layout ? layout->Get<engine::UIAtlas>() : nullptr;
    if (!atlas)
        hold.Release();
    return atlas;
}

engine::UIAtlas* UIAtlasMan::GetMainAltas()
{
    HOOK(this);
    static const std::string path = engine::Format(ALTAS_PATH, {"Common"});
    return mMainAtlases.Get(path);
}

engine::UIAtlas* UIAtlasMan::GetLanguageAtlas(const std::string& atlasName)
{
    HOOK(this, atlasName);
    // "Atlas_Bag" becomes "Bag_Language", since the path's pattern adds "Atlas_" itself. A name
    // without an underscore is kept whole, as npos + 1 is 0.
    const std::string name = atlasName.substr(atlasName.find('_') + 1) + "_Language";
    const std::string path = ZoLanguage::GetPathByCurLanguage(engine::Format(ALTAS_LANGUAGE_PATH, {name}),
                                                              ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_ALTAS);
    engine::UIAtlas* const atlas = mCachedLanguageNameAtlasDic[path].Get(path);
    if (!atlas)
        mCachedLanguageNameAtlasDic.erase(path);
    return atlas;
}

void UIAtlasMan::ClearCache()
{
    HOOK_VOID(this);
    mMainAtlases = {};
    mCachedLanguageNameAtlasDic.clear();
}
