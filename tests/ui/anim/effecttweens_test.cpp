/*
 * Plays tweeners that show a loaded effect below their node, and checks when it is visible and
 * that its asset is given back. Each test opens a dialog through OpenWith, drives the tweener by
 * hand or by frames, and finishes with ExpectAllGivenBack.
 */
#include "ui/dialog/dialoggame.h"

#include "engine/rendering/renderers/renderer.h"
#include "ui/anim/tweens/effecttweens.h"

namespace
{

/// A dialog whose node "Holder" carries one effect tweener.
class EffectTweeners : public DialogGame
{
protected:
    engine::UITweener& OpenWith(const std::string& kind, Json fields)
    {
        fields["effectPath"] = "Glow.prefab";
        files[GLOW] = Part("Glow", Json::array({Of("MeshRenderer")})).dump();
        AddDialog("DlgBag", Json::object(), {Part("Holder", Json::array({Of(kind, fields)}))});
        Begin();
        holder = Open("DlgBag")->Find("Holder")->GetNode();
        return *holder->Get<engine::UITweener>();
    }
    bool IsShown() const { return !holder->GetAllBelow<engine::Renderer>().empty(); }
    // The pool is cleared only after the dialog has closed and a step has passed; the count of
    // zero is expected after all three.
    void ExpectAllGivenBack()
    {
        UI().CloseDialog("DlgBag", true);
        Step();
        UI().ClearEffectPool();
        EXPECT_EQ(References(GLOW), 0);
        EXPECT_EQ(Complaints(), 0);
    }

    static constexpr char GLOW[] = "Effect/UI/Prefabs/Glow.prefab";
    engine::Ref<engine::Node> holder;
};

TEST_F(EffectTweeners, ALoopShowsItsEffectAtTheEndOfEachCycle)
{
    engine::UITweener& loop =
        OpenWith("TweenLoopEffect", {{"effectStartTime", 0.5}, {"effectShowTime", 2}, {"duration", 5}});
    ASSERT_TRUE(RunUntil([&] { return !holder->GetAllBelow<engine::Renderer>(true).empty(); }));
    // The start and show times add up to 0.5 + 2 = 2.5, which replaces the 5 given in the layout.
    EXPECT_EQ(loop.duration, 2.5f);
    EXPECT_EQ(loop.style, engine::UITweener::Style::Loop);
    std::string shown;
    // The effect appears between 0.79 and 0.81 of the cycle. Going from 0.99 to 0.01 must hide it
    // again.
    for (const float factor : {0.0f, 0.79f, 0.81f, 0.99f, 0.01f, 0.5f, 0.9f})
    {
        loop.Sample(factor, false);
        shown += IsShown() ? '*' : '.';
    }
    EXPECT_EQ(shown, "..**..*");
    ExpectAllGivenBack();
}

TEST_F(EffectTweeners, TheMirroredKindMakesItsEffectBackwardAndRemovesItForward)
{
    engine::UITweener& tween =
        OpenWith("TweenFinishDestroyEffect", {{"duration", 0.1}, {"tweenGroup", 7}, {"enabled", false}});
    // The second round shows that the effect can be made again after its removal.
    for (int round = 0; round < 2; ++round)
    {
        tween.Play(false);
        Step(10);
        ASSERT_TRUE(RunUntil([&] { return IsShown(); }));
        tween.Play(true);
        Step(10);
        EXPECT_FALSE(IsShown());
    }
    ExpectAllGivenBack();
}

} // namespace
