#include "ui/anim/animstage.h"

#include "engine/widgets/controls/uislider.h"
#include "ui/anim/frames/uichangespriteanim.h"
#include "ui/anim/tools/uiwidgettofullscreen.h"
#include "ui/anim/zouitools.h"
#include "ui/dialog/object/zodlgstellet.h"

#include "engine/services/standinhost.h"

namespace
{

/// Scripts have a sprite as the dialog object `cousin`, and its parent as `parent`.
struct AnimWrappers : AnimStage
{
    AnimWrappers()
    {
        const auto parent = MakeWrapper<ZoDlgStellet>(nullptr, &panel->GetTransform());
        script::State::Main()->Global("parent", parent);
        script::State::Main()->Global("cousin", MakeWrapper<ZoDlgStellet>(parent, &sprite->GetTransform()));
        Lua(R"(ends, tweens = {}, {}
               function Play(kind, from, to)
                   local tween = ZoDialog["ZoDlgTween" .. kind](parent, cousin)
                   if from then tween.from, tween.to = from, to end
                   tween.duration = 0.1
                   tween:SetOnFinishedCallback(function() ends[kind] = (ends[kind] or 0) + 1 end)
                   tween:PlayForward()
                   tweens[kind] = tween
                   return tween
               end
               function PlayAll()
                   Play("Alpha", 1, 0.5) Play("Width", 10, 30) Play("Height", 10, 40) Play("FillAmount", 0, 0.25)
                   Play("UISlider", 0, 0.75) Play("Scale", vec3(1, 1, 1), vec3(2, 2, 2))
                   Play("Rotation"):SetToFloat3(0, 0, 90) Play("Position"):SetToFloat3(5, 6, 0)
                   Play("Bezier"):SetToFloat3(5, 6, 0) Play("Transform"):SetTo(nil)
                   Play("Shader"):UpdateShaderParam(3, 0, 1) Play("FinishEffect"):SetEffectPath("")
                   Play("FinishSound"):SetSoundName("")
               end)");
    }

    Ref<engine::UISprite> sprite = Sprite();
};

TEST_F(AnimWrappers, EveryKindOfTweenRunsToItsEndAndCallsBackOnce)
{
    const auto* const slider = sprite->GetNode()->Add<engine::UISlider>();
    Lua("PlayAll()");
    Frames(40);
    Lua(R"(for kind, tween in pairs(tweens) do assert(ends[kind] == 1 and not tween.enabled, kind) end
           assert(tweens.Alpha.value == 0.5 and tweens.Scale.value.x == 2)
           assert(table.concat({tweens.Bezier:GetToFloat3(0, 0, 0)}, " ") == "5 6 0"))");
    EXPECT_EQ(sprite->localSize(), vec2(30, 40));
    EXPECT_EQ(sprite->fillAmount(), 0.25f);
    EXPECT_EQ(slider->value(), 0.75f);
    EXPECT_EQ(PlaceOf(sprite), vec2(5, 6));
    EXPECT_NEAR(sprite->GetTransform().LocalEuler().z, 90, 0.01f);
}

TEST_F(AnimWrappers, TweensWhoseNodeEndsHalfWayStopQuietlyAndReadTheirDefaults)
{
    Lua("PlayAll()");
    Frames(2);
    engine::DestroyNow(sprite->GetNode());
    const std::size_t lines = log.Lines().size();
    Frames(20);
    Lua(R"(assert(next(ends) == nil)
           for _, tween in pairs(tweens) do tween:Play(false) assert(tween.duration == 0 and not tween.enabled) end
           assert(tweens.Position.to.x == 1 and tweens.Position:GetToFloat3(7, 7, 7) == 0)
           assert(tweens.Width.value == 1 and tweens.UISlider.value == 0 and tweens.Transform.from == nil))");
    EXPECT_EQ(log.Lines().size(), lines);
}

TEST_F(AnimWrappers, AScriptGivesASpriteItsFrames)
{
    Lua(R"(assert(ZoDialog.ZoDlgFrameAnimationBase(parent, cousin).IsNull)
           local animation = ZoDialog.ZoDlgChangeSpriteAnim(parent, cousin)
           animation.animSpriteNames = {"framed", "plain"}
           animation:Reset()
           assert(animation.animSpriteNames[2] == "plain" and not ZoDialog.ZoDlgFrameAnimationBase(parent, cousin).IsNull))");
    Frames(30);
    EXPECT_EQ(sprite->spriteName(), "framed");
    Frames(26);
    EXPECT_EQ(sprite->spriteName(), "plain");
}

using FullScreenWidgets = AnimStage;

TEST_F(FullScreenWidgets, GrowInTheirShapeUntilTheyCoverTheScreen)
{
    engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
    engine::Screen::Resize(2400, 1080);
    ZoUITools::InitScreenWidthAndHeight();
    const std::pair<glm::ivec2, vec2> cases[] = {{{200, 100}, {2400, 1200}},
                                                 {{200, 90}, {2400, 1080}},
                                                 {{400, 100}, {4320, 1080}},
                                                 {{3000, 2000}, {3000, 2000}}};
    for (const auto& [size, wanted] : cases)
    {
        engine::UISprite* const widget = Sprite();
        widget->SetDimensions(size.x, size.y);
        widget->GetNode()->Add<UIWidgetToFullScreenForPad>();
        Frames(2);
        EXPECT_EQ(widget->localSize(), wanted);
    }
    engine::HostActivity::Current(nullptr);
}

} // namespace
