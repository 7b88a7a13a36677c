/*
 * Checks that UIResConfig loads the resources named in its entries and gives them back. The
 * fixture packs an atlas under an English and a Chinese path and starts in English; the tests fill
 * RefArray, load, and then read reference counts, component fields and the log.
 */
#include "resources/packedgame.h"
#include "widgets/stage.h"

#include "foundation/zolanguage.h"
#include "resources/zoasset.h"
#include "ui/toolkit/uiresconfig.h"

#include <gtest/gtest.h>

namespace engine
{
namespace
{

struct LayoutResources : PackedGame, Stage, testing::Test
{
    static constexpr char ENGLISH[] = "Atlas/Menu_Language/Language_EN/Menu.prefab";
    static constexpr char CHINESE[] = "Atlas/Menu_Language/Language_ZH_CN/Menu.prefab";

    LayoutResources()
    {
        const std::string anAtlas = R"({"components": [{"type": "UIAtlas"}]})";
        Start({{"ui.bundle", {{{ENGLISH, anAtlas}, {CHINESE, anAtlas}}}}});
        ZoLanguage::SetCurLanguage("EN");
    }
    ~LayoutResources() override { ZoLanguage::SetCurLanguage(languageBefore); }

    static int References(const std::string& name)
    {
        const ZoAsset* asset = Assets().GetLoadedAsset(Path(name));
        return asset ? asset->GetReference() : 0;
    }

    // Read before the constructor's body switches to EN, so that the destructor can restore this
    // global setting for other tests.
    std::string languageBefore = ZoLanguage::GetCurLanguage();
    Ref<Node> layout = Make<Node>("Menu");
    UIResConfig* config = layout->Add<UIResConfig>();
};

TEST_F(LayoutResources, EachCloneGivesBackWhatWasLoadedWhateverTheLanguageIsByThen)
{
    config->RefArray.resize(2);
    config->RefArray[0].sprite = layout->Add<UISprite>();
    // The Chinese path leads to the English atlas while the language is EN. The second entry has
    // no component to give an atlas to.
    config->RefArray[0].altlasPath = config->RefArray[1].altlasPath = Path(CHINESE); // the second one loads nothing
    UIResConfig::LoadAllRefrence(layout);
    UIResConfig::LoadAllRefrence(layout);
    EXPECT_EQ(References(ENGLISH), 1);

    const Ref<Node> first = Clone(layout), second = Clone(layout);
    AssetHold somebodyElses;
    somebodyElses.Load(Path(CHINESE));
    // A release that worked out the path anew would now drop the Chinese atlas, which
    // somebodyElses holds, and leave the English one loaded.
    ZoLanguage::SetCurLanguage("ZH_CN");
    DestroyNow(layout);
    DestroyNow(first);
    EXPECT_EQ(References(ENGLISH), 1);
    EXPECT_TRUE(second->Get<UISprite>()->atlas());

    DestroyNow(second->Get<UIResConfig>());
    EXPECT_FALSE(second->Get<UISprite>()->atlas());
    EXPECT_EQ(References(ENGLISH), 0);
    EXPECT_EQ(References(CHINESE), 1);
}

TEST_F(LayoutResources, WhatIsMissingIsLoggedAndTheRestIsLoaded)
{
    UIResConfig::UIResRef& entry = config->RefArray.emplace_back();
    entry.label = layout->Add<UILabel>();
    entry.label->trueTypeFont(font);
    entry.sprite = layout->Add<UISprite>();
    entry.richLabel = layout->Add<DlgRichLabel>();
    // The missing font comes before a good atlas, which must be loaded all the same. The label
    // loses the font it had.
    entry.fontPath = "no font";
    entry.altlasPath = Path(ENGLISH);
    entry.materialPath = "no material";
    config->LoadRefrence();
    EXPECT_EQ(log.Count("load font error : fontpath: no font, label : Menu"), 1);
    EXPECT_EQ(log.Count(", gameobj:Menu matpath: no material"), 1);
    EXPECT_TRUE(!entry.label->trueTypeFont() && entry.sprite->atlas() && entry.richLabel->atlas);
}

} // namespace
} // namespace engine
