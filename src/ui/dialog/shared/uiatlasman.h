#pragma once

#include "engine/widgets/sprites/uiatlas.h"
#include "resources/assethold.h"

#include <map>

/// Keeps the common atlas, and the atlases of the current language.
class UIAtlasMan : public engine::Watched
{
public:
    static constexpr char ALTAS_PATH[] = "Assets&Resources&Interface&Atlas&Atlas_{0}&Atlas_{0}.prefab";
    static constexpr char ALTAS_LANGUAGE_PATH[] =
        "Assets&Resources&Interface&Atlas&Atlas_{0}&Language_ZH_CN&Atlas_{0}.prefab";

    static UIAtlasMan& Instance();

    /// The common atlas; null while it cannot be loaded.
    engine::UIAtlas* GetMainAltas();
    /// The current language's atlas that goes with another one: "Atlas_Bag_Language" for "Atlas_Bag".
    engine::UIAtlas* GetLanguageAtlas(const std::string& atlasName);
    void ClearCache();

private:
    struct Loaded
    {
        AssetHold hold;
        engine::Ref<engine::UIAtlas> atlas;

        engine::UIAtlas* Get(const std::string& path);
    };

    Loaded mMainAtlases;
    std::map<std::string, Loaded> mCachedLanguageNameAtlasDic;
};
