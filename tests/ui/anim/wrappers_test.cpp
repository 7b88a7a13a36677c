/*
 * Drives the Lua wrappers of the tweens and sprite animations the way a dialog script would. The
 * fixture publishes a sprite and its parent as script globals and defines Play and PlayAll, which
 * start the tweens and count their callbacks per kind. The tests then run frames and compare the
 * values seen by the script with those on the sprite.
 */
#include "ui/scriptstage.h"

#include "engine/widgets/controls/uislider.h"
#include "ui/anim/frames/uichangespriteanim.h"
#include "ui/dialog/object/zodlgstellet.h"

namespace
{

/// Scripts have a sprite as the dialog object `cousin`, and its parent as `parent`.
struct AnimWrappers : ScriptStage
{
    // Members are initialised before this body runs, so the sprite already exists here. Play sets
    // the callback before starting the tween. Kinds that take their goal through a method get it
    // after Play returns, which works because no frame has passed by then.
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
    // The UISlider tween needs a slider on the node to write to, so it is added before PlayAll.
    const auto* const slider = sprite->GetNode()->Add<engine::UISlider>();
    Lua("PlayAll()");
    Frames(40);
    // A count of exactly 1 catches both a missing and a repeated callback, and the assertion's
    // message names the kind that failed.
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
    // Two frames leave the 0.1 s tweens unfinished when their node is destroyed.
    Frames(2);
    engine::DestroyNow(sprite->GetNode());
    // Counted after the destruction, so the comparison covers only the later frames and the
    // script's calls on the dead wrappers. These must return defaults, such as a duration of 0,
    // without logging.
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
    // The base wrapper is null until the sprite animation's wrapper has been made for the same
    // node, so the first assertion has to come before it.
    Lua(R"(assert(ZoDialog.ZoDlgFrameAnimationBase(parent, cousin).IsNull)
           local animation = ZoDialog.ZoDlgChangeSpriteAnim(parent, cousin)
           animation.animSpriteNames = {"framed", "plain"}
           animation:Reset()
           assert(animation.animSpriteNames[2] == "plain" and not ZoDialog.ZoDlgFrameAnimationBase(parent, cousin).IsNull))");
    // The script sets no interval: the first name must still show after 30 frames and the second
    // after 56.
    Frames(30);
    EXPECT_EQ(sprite->spriteName(), "framed");
    Frames(26);
    EXPECT_EQ(sprite->spriteName(), "plain");
}

} // namespace
