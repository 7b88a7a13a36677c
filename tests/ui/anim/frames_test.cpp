/*
 * Runs the frame animations for node lists, sprite names, texture sheets and loaded textures. The
 * FrameAnimations tests advance a script stage frame by frame and read what is shown.
 * TextureFrames also packs a real bundle, because its textures load over several steps and their
 * reference counts are what it checks.
 */
#include "resources/packedgame.h"
#include "ui/scriptstage.h"

#include "resources/zoasset.h"
#include "ui/anim/frames/uiactiveuianim.h"
#include "ui/anim/frames/uichangespriteanim.h"
#include "ui/anim/frames/uichangetextureanim.h"
#include "ui/anim/frames/uiframeanimationuv.h"
#include "ui/tools/zouitools.h"

namespace
{

using FrameAnimations = ScriptStage;
using FrameStyle = UIFrameAnimationBase::Style;

TEST_F(FrameAnimations, StepByTheirStyle)
{
    // Each digit is the index of the active node after a step. PingPong over four nodes turns at 3
    // without showing it twice, giving 0, 1, 2, 3, 2, 1, 0, 1. One node stays on 0, and an empty
    // list must simply do nothing.
    const std::tuple<FrameStyle, int, const char*> cases[] = {
        {FrameStyle::Loop, 3, "01201201"},     {FrameStyle::Once, 3, "01222222"}, {FrameStyle::PingPong, 4, "01232101"},
        {FrameStyle::PingPong, 1, "00000000"}, {FrameStyle::Loop, 0, ""},         {FrameStyle::PingPong, 0, ""}};
    for (const auto& [style, count, wanted] : cases)
    {
        auto* const animation = Add<UIActiveUIAnim>();
        animation->_style = style;
        animation->_ainmDeltaTime = 0.03f; // every second frame
        for (int i = 0; i < count; ++i)
            animation->_animStellets.push_back(NodeAt({}));
        std::string shown;
        for (int step = 0; step < 8; ++step)
        {
            Frames(2);
            // Every active node adds its index, so two nodes shown together would lengthen the
            // string and fail the comparison.
            for (std::size_t i = 0; i < animation->_animStellets.size(); ++i)
                shown += animation->_animStellets[i]->IsActive() ? std::to_string(i) : "";
        }
        EXPECT_EQ(shown, wanted);
    }
}

TEST_F(FrameAnimations, ShowTheirFirstFrameAtOnceWhenTheyComeBack)
{
    auto* const animation = Add<UIActiveUIAnim>();
    animation->_style = FrameStyle::Once;
    animation->_animStellets = {NodeAt({}), NodeAt({})};
    // Long enough for Once to reach its last node and rest there. The check after reactivation
    // runs no frame, so the reset must happen during activation itself.
    Frames(100);
    EXPECT_TRUE(animation->_animStellets[1]->IsActive());
    animation->GetNode()->Activate(false);
    animation->GetNode()->Activate(true);
    EXPECT_TRUE(animation->_animStellets[0]->IsActive() && !animation->_animStellets[1]->IsActive());
}

TEST_F(FrameAnimations, NumberedSpritesGoRoundAndAShorterListIsReported)
{
    for (int i = 0; i < 6; ++i)
        atlas->spriteList.push_back({"icon_" + std::to_string(i), 0, 0, 10, 10});
    engine::UISprite* const sprite = Sprite("icon_3");
    ZoUITools::MakeDynamicSprite(sprite, 0);
    auto* const animation = sprite->Get<UIChangeSpriteAnim>();
    // The list begins at the sprite's own number and wraps: from icon_3 up to icon_5, then icon_0
    // to icon_2.
    EXPECT_EQ(engine::Join(animation->_animSpriteNames, " "), "icon_3 icon_4 icon_5 icon_0 icon_1 icon_2");
    Frames(2);
    EXPECT_EQ(sprite->spriteName(), "icon_4");

    // The animation has shown its second name, so its next index is 2. That equals the length of
    // the new list, and must be reported instead of read.
    animation->_animSpriteNames = {"a", "b"};
    Frames();
    EXPECT_EQ(log.Count("ainmIndex == 2,2 : [a, b]"), 1);

    // A name without a number offers no series, so the second call has to stop the running
    // animation, which would otherwise overwrite the name.
    sprite->spriteName("plain");
    ZoUITools::MakeDynamicSprite(sprite, 0);
    Frames(8);
    EXPECT_EQ(sprite->spriteName(), "plain");

    engine::UISprite* const brief = Sprite("icon_3");
    ZoUITools::MakeDynamicSprite(brief, 0);
    brief->spriteName("plain");
    ZoUITools::MakeDynamicSprite(brief, 0); // before the animation's first step
    Frames(4);
    EXPECT_EQ(brief->spriteName(), "plain");
}

TEST_F(FrameAnimations, ASheetMovesItsRenderersTexture)
{
    auto* const renderer = Add<engine::MeshRenderer>();
    renderer->SharedMaterial(engine::Make<engine::Material>(shader));
    renderer->GetNode()->Add<UIFrameAnimationUV>()->_ainmDeltaTime = 0;
    Frames(6);
    // A scale of 0.25 by 0.5 means four columns and two rows. The offset may pass 1: 1.25 is five
    // column widths.
    EXPECT_EQ(renderer->Material()->TextureScale("_MainTex"), vec2(0.25f, 0.5f));
    EXPECT_EQ(renderer->Material()->TextureOffset("_MainTex"), vec2(1.25f, -0.5f));
}

struct TextureFrames : PackedGame, Stage, testing::Test
{
    // Gives one digit per texture in the order of the list, with 0 also standing for an asset that
    // is not loaded. "1001" means that fx_01 and other_1 are held once each.
    static std::string References()
    {
        std::string counts;
        for (const char* name : {"fx_01.png", "fx_2.png", "fx_3.png", "other_1.png"})
        {
            const ZoAsset* const asset = Assets().GetLoadedAsset(Path(name));
            counts += std::to_string(asset ? asset->GetReference() : 0);
        }
        return counts;
    }
    static bool Holds(const std::string& counts)
    {
        // The comma runs a stage step before each comparison, so the animation advances while the
        // loads do.
        return RunUntil([&] { return Stage::Step(), References() == counts; });
    }
};

TEST_F(TextureFrames, GiveBackExactlyWhatTheyTook)
{
    const std::vector<std::uint8_t> bytes = engine::Picture::Filled(2, 2, 0xffffffff).Png();
    const std::string png(bytes.begin(), bytes.end());
    Start({{"ui.bundle", {{{"fx_01.png", png}, {"fx_2.png", png}, {"fx_3.png", png}, {"other_1.png", png}}}}});
    // This separate hold keeps other_1 at one throughout, which shows if the animation gives back
    // a reference it never took.
    AssetHold other;
    other.Load(Path("other_1.png"));
    auto* const widget = Add<engine::UITexture>();
    widget->shader(shader);
    widget->mainTexture(texture);
    Stage::Step();

    EXPECT_TRUE(ZoUITools::MakeDynamicTexture(widget, Path("fx_01.png"), 0));
    // The series is found from fx_01 although its later names have no leading zero.
    EXPECT_TRUE(Holds("1111"));
    ZoUITools::MakeDynamicTexture(widget, Path("other_1.png"), 0);
    // Checked without a step, so the change of series must release the old textures at once.
    EXPECT_EQ(References(), "0001");
    ZoUITools::MakeDynamicTexture(widget, Path("fx_01.png"), 0);
    widget->Get<UIChangeTextureAnim>()->Play(true);
    EXPECT_TRUE(Holds("1001"));
    engine::DestroyNow(widget->GetNode());
    PackedGame::Step(5);
    EXPECT_EQ(References(), "0001");
}

} // namespace
