/*
 * Drives sprites with light effects and shader textures against a small packed bundle and reads
 * back what reaches the material of their draw calls. Widgets are put into a panel, changed, and
 * stepped until they draw; reference counts of the loaded assets then show whether the textures
 * were given back. The widget host, the shader cache and the list of permitted textures are
 * reached through static calls, so what a test sets there has to be cleared again.
 */
#include "resources/packedgame.h"
#include "widgets/stage.h"

#include "engine/rendering/assets/picture.h"
#include "resources/zoasset.h"
#include "ui/controls/widgets/zodlgshadertexture.h"
#include "ui/toolkit/uishaderfinder.h"
#include "ui/toolkit/uishadertexture.h"
#include "ui/toolkit/zowidgethost.h"
#include "ui/tools/zouitools.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace engine;

namespace
{

// Both bases bring a Step of their own, so a call has to say which one it means.
struct SpriteMaterials : PackedGame, Stage, testing::Test
{
    static constexpr char LIGHT[] = "Interface/Dependency/Textures/movelight.tga";

    SpriteMaterials()
    {
        // The three pictures have the same bytes. Tests therefore tell them apart by name, not by
        // content.
        const std::vector<std::uint8_t> bytes = Picture::Filled(101, 51, 0xffffffff).Png();
        const std::string png(bytes.begin(), bytes.end());
        // Every property starts at 0, so a non-zero value on a drawn material shows that it was
        // set at run time.
        const std::string rest = "\ntexture _MainTex\ntexture _LightTex\ntexture _A\ntexture _B\ntexture _C\n"
                                 "vector _LightParam 0 0 0 0\nvector _tintColor 0 0 0 0\nvector _VertTrans 0 0 0 0\n"
                                 "vector PanelToLocalMatrixRow0 0 0 0 0\nfloat _Glow 0\nfloat widgetRatio 0\n"
                                 "keywords _ALPHAMOVE\n[pass Base]\n[vertex]\n;\n[fragment]\n;\n";
        Start({{"ui.bundle",
                {{{"shader/UI/Unlit - Additive UVMove.shader", "name Unlit/Additive UVMove" + rest},
                  {"shader/UI/Unlit - Additive UVMove ZWrite.shader", "name Unlit/Additive UVMove ZWrite" + rest},
                  {"shader/UI/CustomShaders/Glow.shader", "name My/Own/Glow" + rest},
                  {LIGHT, png},
                  {"a.png", png},
                  {"b.png", png}}}}});
        ZoWidgetHost::Install();
    }
    ~SpriteMaterials() override
    {
        // The host and the shader cache would outlast the fixture and leave the next test with
        // objects of a game that is gone.
        WidgetHost::Current(nullptr);
        UIShaderFinder::ClearCache();
    }

    // Zero stands both for an asset that isn't loaded and for one that nobody refers to.
    static int References(const std::string& name)
    {
        const ZoAsset* asset = Assets().GetLoadedAsset(Path(name));
        return asset ? asset->GetReference() : 0;
    }
    /// As a layout has it.
    UIShaderTexture* Loading(const std::vector<std::string>& paths) const
    {
        // Paths and texNames pair up by position: {a, b, a} puts a into _A, b into _B and a into
        // _C.
        const nlohmann::json component{
            {"type", "UIShaderTexture"}, {"width", 200}, {"texNames", {"_A", "_B", "_C"}}, {"texPathValues", paths}};
        const std::string layout = nlohmann::json{{"components", {component}}}.dump();
        const Ref<engine::Bundle> bundle = engine::Bundle::Open(content.WriteBundle("layout", {{"x.prefab", layout}}));
        auto* widget = WivelTools::AddChild(panel->GetNode(), Cast<Node>(bundle->Load("Assets/Resources/x.prefab")))
                           ->Get<UIShaderTexture>();
        bundle->Close();
        // The layout names no shader, so the clone gets it here. Only the last part of the name,
        // Glow, leads to the file CustomShaders/Glow.shader.
        widget->shader(UIShaderFinder::Find("My/Own/Glow"));
        return widget;
    }
    static bool RunUntilDrawn(const UIWidget& widget)
    {
        // Each try steps the stage first. The comma then makes the draw call the result, and a
        // null one asks for another round.
        return RunUntil([&] { return Stage::Step(0), widget.drawCall(); });
    }
};

// The folder follows no single rule. "Unlit/" can turn into the prefix "Unlit - ", yet Transparent
// Colored Alpha 2 lies in CustomShaders without it. Case counts too: UI_mask and UI_Mask end in
// different folders.
TEST(UIShaders, HaveTheirPathsByName)
{
    const std::pair<const char*, const char*> cases[] = {
        {"Unlit/Transparent Colored", "WivelShaders&Unlit - Transparent Colored"},
        {"Hidden/Unlit/Text (TextureClip)", "WivelShaders&Unlit - Text (TextureClip)"},
        {"Hidden/Unlit/Transparent Colored(Top) 2", "Unlit - Transparent Colored(Top) 2"},
        {"Unlit/Additive UVMove 3", "Unlit - Additive UVMove 3"},
        {"Zo/UI/UI_mask", "UI_Mask"},
        {"Zo/UI/UI_Mask", "CustomShaders&UI_Mask"},
        {"Hidden/Unlit/Transparent Colored Alpha 2", "CustomShaders&Transparent Colored Alpha 2"},
        {"Glow", "CustomShaders&Glow"}};
    for (const auto& [name, file] : cases)
        EXPECT_EQ(UIShaderFinder::GetShaderPathByName(name),
                  "Assets&Resources&shader&UI&" + std::string(file) + ".shader");
}

TEST_F(SpriteMaterials, TheLightHasAMaterialOfItsOwnAndGivesItsTextureBack)
{
    using Effect = UIBasicSprite::EffectType;
    UISprite* sprite = Sprite();
    sprite->GetTransform().LocalPosition({30, 0, 0});
    Stage::Step();
    sprite->effectType(Effect::LightMove);
    Stage::Step();
    // The Ref keeps this material alive, so an equal address later can't belong to a new material
    // in reused memory.
    const Ref<Material> light = sprite->material();
    // Fetched anew for each check, since a step may replace the draw call.
    const auto drawn = [&] { return sprite->drawCall()->dynamicMaterial(); };
    EXPECT_EQ(drawn()->MainTexture(), texture.Get());
    EXPECT_EQ(drawn()->Vector("_LightParam"), vec4(0, 0.3f, 0.5f, 0));
    // The corner of a 100 by 100 sprite around its centre is at -50, and 1 / 100 = 0.01 is the
    // factor per unit.
    EXPECT_EQ(drawn()->Vector("_VertTrans"), vec4(-50, -50, 0.01f, 0.01f));
    // The row turns a panel x into the sprite's own x: 30 becomes 1 * 30 - 30 = 0.
    EXPECT_EQ(drawn()->Vector("PanelToLocalMatrixRow0"), vec4(1, 0, 0, -30));
    EXPECT_EQ(References(LIGHT), 1);

    sprite->effectType(Effect::AlphaMove);
    sprite->lightUse01Alpha(true);
    sprite->lightIntensity(2);
    Stage::Step();
    // A change between light effects keeps the material; the keyword and the values change on it.
    EXPECT_EQ(sprite->material(), light.Get());
    EXPECT_TRUE(drawn()->Keyword("_ALPHAMOVE"));
    EXPECT_EQ(drawn()->Vector("_LightParam").w, 1);
    EXPECT_EQ(drawn()->Vector("_tintColor"), vec4(2));

    // A clone that shared the light material would overwrite the effect values of the sprite it
    // came from.
    UISprite* copy = WivelTools::AddChild(panel->GetNode(), sprite->GetNode())->Get<UISprite>();
    Stage::Step();
    EXPECT_NE(copy->material(), light.Get());
    DestroyNow(copy);

    sprite->effectType(Effect::LightMoveZwrite);
    Stage::Step();
    // Reaches the drawn material without a further step, and the former light texture loses its
    // reference at once.
    sprite->moveLightTexPath(Path("a.png"));
    EXPECT_EQ(drawn()->Texture("_LightTex")->Name(), "a");
    EXPECT_EQ(References(LIGHT), 0);
    sprite->effectType(Effect::None);
    Stage::Step();
    EXPECT_EQ(sprite->material(), atlas->spriteMaterial.Get());
    DestroyNow(sprite);
    EXPECT_EQ(References("a.png"), 0);
}

TEST_F(SpriteMaterials, AShaderTextureShowsOnceEveryPathHasAnswered)
{
    // In the second round a.png is loaded already and held by someone else. The widget must still
    // show it and must leave that foreign reference alone.
    for (const int heldBefore : {0, 1})
    {
        if (heldBefore)
            Man().GetAsset(Path("a.png"));
        UIShaderTexture* widget = Loading({Path("a.png"), Path("b.png"), Path("a.png")});
        // There is no material yet. The value is kept and turns up when the widget draws.
        widget->SetParam("_Glow", 3);
        Stage::Step(0);
        EXPECT_FALSE(widget->isVisible());
        EXPECT_EQ(widget->material(), nullptr);
        ASSERT_TRUE(RunUntilDrawn(*widget));

        const Material& drawn = *widget->drawCall()->dynamicMaterial();
        EXPECT_EQ(drawn.Texture("_B")->Name(), "b");
        EXPECT_EQ(drawn.Texture("_C")->Name(), "a");
        EXPECT_EQ(drawn.Float("_Glow"), 3);
        EXPECT_EQ(drawn.Float("widgetRatio"), 2);
        EXPECT_EQ(drawn.Vector("PanelToLocalMatrixRow0"), vec4(1, 0, 0, 0));
        // a.png is listed twice, for _A and _C, but the widget adds only one reference.
        EXPECT_EQ(References("a.png"), heldBefore + 1);

        UIShaderTexture* copy = WivelTools::AddChild(panel->GetNode(), widget->GetNode())->Get<UIShaderTexture>();
        ASSERT_TRUE(RunUntilDrawn(*copy));
        EXPECT_EQ(copy->drawCall()->dynamicMaterial()->Float("_Glow"), 3) << "of a portrait that is dragged";
        DestroyNow(copy);
        DestroyNow(widget);
        EXPECT_EQ(References("a.png"), heldBefore);
        EXPECT_EQ(References("b.png"), 0);
    }

    // Destroyed while its request is under way: an answer that comes later must not leave a
    // reference behind.
    UIShaderTexture* impatient = Loading({Path("b.png")});
    Stage::Step(0);
    DestroyNow(impatient);
    PackedGame::Step(3);
    EXPECT_EQ(References("b.png"), 0);
    // Neither missing.png nor x.png is in the bundle. A failed path has to count as answered, or
    // the widget would wait forever.
    EXPECT_TRUE(RunUntilDrawn(*Loading({Path("missing.png"), "", Path("Interface/AtlasSource/x.png")})));
}

TEST_F(SpriteMaterials, AShaderTextureTakesWhatAScriptLoaded)
{
    UIShaderTexture* widget = Loading({Path("a.png")});
    widget->pivot(UIWidget::Pivot::BottomLeft);
    // Replaces the layout's list. From here on the widget waits for "x", passes over the answer
    // for "y" and ends up with no reference to a.png.
    widget->InitUIShaderTexture({"x"});
    Stage::Step();
    widget->OnTextureValuesLoaded("y", texture);
    EXPECT_EQ(widget->material(), nullptr);
    widget->OnTextureValuesLoaded("x", texture);
    EXPECT_EQ(widget->material()->Float("widgetRatio"), 2) << "a script may use the material at once";
    Stage::Step();
    const Ref<UIDrawCall> call = widget->drawCall();
    ASSERT_TRUE(call);
    EXPECT_EQ(References("a.png"), 0);

    const Ref<Texture> odd = Make<Texture2D>(101, 51);
    widget->mainTexture(odd);
    EXPECT_EQ(call->dynamicMaterial()->MainTexture(), odd.Get());
    widget->SetDimensions(202, 102);
    // An odd texture gives up one column and one row. Across, a texel takes 202 / 101 = 2 units,
    // which leaves 200; upwards 102 / 51 = 2 leaves 100. The pivot puts the lower left corner at
    // 0.
    EXPECT_EQ(widget->drawingDimensions(), vec4(0, 0, 200, 100));
    widget->SetParam("_Glow", 5);
    EXPECT_EQ(call->dynamicMaterial()->Float("_Glow"), 5);
    widget->SetDimensions(100, 200);
    Stage::Step();
    EXPECT_EQ(widget->drawCall()->dynamicMaterial()->Float("widgetRatio"), 0.5f);

    widget->OnTextureRelease();
    Stage::Step();
    EXPECT_EQ(widget->drawCall(), nullptr);
}

TEST_F(SpriteMaterials, AReusedPortraitShowsWhatItGotWhileItWasOff)
{
    UIShaderTexture* widget = Loading({Path("a.png")});
    ASSERT_TRUE(RunUntilDrawn(*widget));
    // Size and parameter change while the node is off, when nothing is drawn. Both have to be
    // taken over once it is on again.
    widget->GetNode()->Activate(false);
    widget->SetDimensions(100, 200);
    widget->SetParam("_Glow", 3);
    widget->GetNode()->Activate(true);
    Stage::Step();
    EXPECT_EQ(widget->drawCall()->dynamicMaterial()->Float("widgetRatio"), 0.5f);
    EXPECT_EQ(widget->drawCall()->dynamicMaterial()->Float("_Glow"), 3);
}

TEST_F(SpriteMaterials, AMaterialFromAScriptKnowsWhereThePortraitIs)
{
    UIShaderTexture* widget = Loading({Path("a.png")});
    widget->GetTransform().LocalPosition({30, 0, 0});
    ASSERT_TRUE(RunUntilDrawn(*widget));
    // The new material starts with a row of zeros, so the -30 below shows that the widget writes
    // its place into it.
    widget->material(Make<Material>(widget->shader()));
    Stage::Step();
    EXPECT_EQ(widget->drawCall()->dynamicMaterial()->Vector("PanelToLocalMatrixRow0"), vec4(1, 0, 0, -30));
}

TEST_F(SpriteMaterials, APortraitHasItsMaskAgainWhenItsPlaceWasEmptyMeanwhile)
{
    UIShaderTexture* widget = Loading({Path("b.png")});
    const auto face = MakeWrapper<ZoDlgShaderTexture>(nullptr, widget);
    for (int guest = 0; guest < 2; ++guest)
    {
        // This loads the portrait, while the mask in _A comes from the layout's own path. The mask
        // is released together with the portrait and has to be fetched again for the next guest.
        face->LoadTexture(Path("a.png"), {});
        ASSERT_TRUE(RunUntilDrawn(*widget));
        EXPECT_EQ(widget->drawCall()->dynamicMaterial()->Texture("_A")->Name(), "b");
        face->ReleaseTexture();
        Stage::Step();
        EXPECT_EQ(widget->drawCall(), nullptr);
        EXPECT_EQ(References("b.png"), 0);
    }
    face->LoadTexture(Path("a.png"), {});
    ASSERT_TRUE(RunUntilDrawn(*widget));
    // The first frame that draws is the one checked, so the widget must not draw with the old mask
    // while the new one loads.
    face->SetTextureValues({{Path("a.png")}}, {});
    ASSERT_TRUE(RunUntilDrawn(*widget));
    EXPECT_EQ(widget->drawCall()->dynamicMaterial()->Texture("_A")->Name(), "a") << "a script may choose another";
}

TEST_F(SpriteMaterials, AMaskedPictureIsSeenAtEachUseOfItsPool)
{
    UIShaderTexture* widget = Loading({Path("b.png")});
    for (int use = 0; use < 2; ++use)
    {
        widget->GetNode()->Activate(true);
        const auto picture = MakeWrapper<ZoDlgShaderTexture>(nullptr, widget);
        ASSERT_TRUE(RunUntilDrawn(*widget)) << use;
        EXPECT_EQ(widget->drawCall()->dynamicMaterial()->Texture("_A")->Name(), "b");
        // The node is off before the picture is released; the reference to the mask has to go all
        // the same.
        widget->GetNode()->Activate(false);
        picture->TryRelease(false);
        EXPECT_EQ(References("b.png"), 0);
    }
}

TEST_F(SpriteMaterials, OnlyListedTexturesLoad)
{
    const std::string listed = Path("Interface/Atlas/Textures/a.png"), other = Path("Interface/Atlas/Textures/b.png");
    // Without a list b.png passes. Once a list is set, the same path is refused below because it
    // has no entry.
    EXPECT_TRUE(ZoUITools::CanLoadAsset(other));
    ZoUITools::ConstTextures = {{"", listed}};
    EXPECT_TRUE(ZoUITools::CanLoadAsset(listed));
    int refusals = 0;
    // The callback gets an empty asset exactly once, before GetUIAsset returns.
    EXPECT_FALSE(
        ZoUITools::GetUIAsset(other, [&](const std::string&, const Ref<Object>& asset) { refusals += !asset; }));
    EXPECT_EQ(refusals, 1);
    // The list is static and would go on refusing textures in later tests.
    ZoUITools::ConstTextures.reset();
}

} // namespace
