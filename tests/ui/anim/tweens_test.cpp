/*
 * Checks tweeners and timed changers by the values they write to nodes, labels, sprites and
 * materials. Tweeners are mostly sampled directly at a chosen factor, which needs no frames.
 * Changers are started from Lua or CreateUIChange and run through their delay and duration. Both
 * must cope with a missing or destroyed target and report their end once.
 */
#include "ui/scriptstage.h"

#include "ui/anim/changers/uichanges.h"
#include "ui/anim/tweens/lighttweens.h"
#include "ui/anim/tweens/tweenbezier.h"
#include "ui/anim/tweens/tweenshader.h"
#include "ui/anim/tweens/valuetweens.h"

namespace
{

using OwnTweeners = ScriptStage;
using TimedChangers = ScriptStage;

TEST_F(OwnTweeners, FollowACurveAndStayOnIt)
{
    auto* const tween = Add<TweenBezier>();
    tween->point1 = {0, 1, 0};
    tween->point2 = {1, 1, 0};
    tween->to = {1, 0, 0};
    tween->Sample(0.5f, false);
    // Halfway along a cubic curve the four points weigh 1/8, 3/8, 3/8 and 1/8, so y is 3/8 + 3/8 =
    // 0.75.
    EXPECT_EQ(tween->value(), vec3(0.5f, 0.75f, 0));
    // This animation curve overshoots to 1.3 at its end, yet the position must stop at the end
    // point.
    tween->animationCurve.keys = {{0, -0.2f}, {1, 1.3f}};
    tween->Sample(1, false);
    EXPECT_EQ(tween->value(), tween->to);

    tween->Sample(0, false);
    tween->SetDurationAndTargetPosInPlaying(0, {5, 5, 5});
    EXPECT_EQ(tween->value(), vec3(1, 0, 0)); // the old end
    EXPECT_FALSE(tween->IsEnabled());
    // Begin has to reuse the tweener already on the node, and a duration of 0 puts the node at the
    // target without a frame.
    EXPECT_EQ(TweenBezier::Begin(*tween->GetNode(), 0, {2, 3, 0}, true), tween);
    EXPECT_AT(tween->GetTransform().Position(), 2, 3);
}

TEST_F(OwnTweeners, WriteTheirValuesAndDoWithoutTheirWidget)
{
    engine::UILabel* const label = Label("text");
    // Half of -5.9 is -2.95, which is cut toward zero to -2 where rounding would give -3.
    TweenUILabelSpacing::Begin(*label->GetNode(), 1, -5.9f)->Sample(0.5f, false);
    EXPECT_EQ(label->spacingX(), -2);

    engine::UISprite* const sprite = Sprite();
    TweenFillAmount::Begin(*sprite->GetNode(), 0, 0.25f);
    EXPECT_EQ(sprite->fillAmount(), 0.25f);
    sprite->lightColor(engine::WHITE);
    TweenLightMoveColor::Begin(*sprite->GetNode(), 1, {1, 0, 0, 0})->Sample(0.5f, false);
    EXPECT_EQ(sprite->lightColor(), (engine::Color{1, 0.5f, 0.5f, 0.5f}));

    auto* const tween = Add<TweenShader>();
    tween->MeshRender = Add<engine::MeshRenderer>();
    const auto shared = engine::Make<engine::Material>(shader);
    tween->MeshRender->SharedMaterial(shared);
    tween->ShaderParamLst = {{.paramName = "_Glow"}};
    // The list has one entry, so -1 and 1 lie outside it and must be ignored.
    for (const int index : {-1, 0, 1})
        tween->UpdateShaderParam(index, 0, 1);
    tween->value(1.2f);
    // The value goes to the renderer's own material. Writing to the shared one would change every
    // renderer that uses it.
    EXPECT_EQ(tween->MeshRender->Material()->Float("_Glow"), 1.2f);
    EXPECT_EQ(shared->Float("_Glow"), 0);

    // The node has no widget, so the tweeners begin from fallback values and have nothing to write
    // to, but they still run to the end and call back.
    engine::Node& bare = *NodeAt({});
    EXPECT_EQ(TweenLightMoveProcess::Begin(bare, 0.1f, 1)->from, 5);
    EXPECT_EQ(TweenUISlider::Begin(bare, 0.1f, 1)->from, 0);
    TweenMoveConvexProcess::Begin(bare, 0.1f, 1)->SetOnFinished(Noting("convex"));
    TweenUILabelSpacing::Begin(bare, 0.1f, 1);
    Frames(20);
    EXPECT_EQ(Heard(), "convex");
}

TEST_F(TimedChangers, CountMoveAndCallBackOnceForAScript)
{
    engine::UILabel* const label = Label("");
    Offer("node", label->GetNode());
    Lua(R"(ends = 0
           local function Ended() ends = ends + 1 end
           BrascUtil.UILabelTweenNumber(0, 10, "253{0}adf", node, 0.4, 0.1, true, Ended)
           BrascUtil.StelletTweenPos(vec3(1, 2, 0), vec3(9, 9, 0), true, node, 0.4, 0, false, Ended))");
    // The starting number is shown at once, while the 0.1 s delay still runs.
    EXPECT_EQ(label->text(), "2530adf");
    // These frames cover the delay and about half of the 0.4 s, so the count from 0 to 10 stands
    // at 5.
    Frames(1 + 5 + 11);
    EXPECT_EQ(label->text(), "2535adf");
    EXPECT_EQ(label->Get<UIChangeLabelNumber>()->GetCurrentNumber(), 5);
    Frames(30);
    EXPECT_EQ(label->text(), "25310adf");
    EXPECT_EQ(PlaceOf(label), vec2(1, 2)); // it went backward
    Lua("assert(ends == 2)");

    // Only %d is filled in, so %s survives as text. The -0.5 is cut to 0 and shows no minus sign.
    Lua("BrascUtil.UILabelTweenNumber(-0.5, 0, '%s %d', node, 1, 0, true, nil)");
    EXPECT_EQ(label->text(), "%s 0");
    // 123456792 is a multiple of 8, the spacing of floats at that size, so even a float holds it
    // exactly.
    Lua("BrascUtil.UILabelTweenNumber(123456792, 0, '%d', node, 1, 0, true, nil)");
    EXPECT_EQ(label->text(), "123456792");
}

TEST_F(TimedChangers, EveryWayBeginsAtItsOwnStartWhileItWaits)
{
    engine::Node* const node = NodeAt({5, 5});
    Offer("node", node);
    Lua("BrascUtil.StelletTweenPos(vec3(0, 0, 0), vec3(9, 0, 0), true, node, 0.1, 0.5, true, nil)");
    EXPECT_EQ(vec2(node->GetTransform().LocalPosition()), vec2(0, 0));
    Frames(40);
    Lua("BrascUtil.StelletTweenPos(vec3(8, 0, 0), vec3(9, 9, 0), true, node, 0.1, 0.5, true, nil)");
    // Still inside the 0.5 s delay, so the node must wait at the new start and not at the end of
    // the earlier move.
    Frames(10);
    EXPECT_EQ(vec2(node->GetTransform().LocalPosition()), vec2(8, 0));
}

TEST_F(TimedChangers, LeaveAloneWhatIsNotTheirTarget)
{
    engine::Node* const owner = NodeAt({7, 7});
    engine::UISprite *first = Sprite(), *second = Sprite();
    // The changer sits on the owner but moves another node, so the owner must keep its place.
    UIChangeBase::CreateUIChange<UIChangePosition>(owner, first->GetNode(), 0.1f, 0, true, {});
    EXPECT_EQ(vec2(owner->GetTransform().LocalPosition()), vec2(7, 7));

    // Both fades use the same owner with different targets. The second must not bring the first
    // sprite back, and the late StartToChange must not cause another callback.
    for (engine::UISprite* faded : {first, second})
    {
        auto* fade =
            UIChangeBase::CreateUIChange<UIChangeAlpha>(owner, faded->GetNode(), 0.1f, 0, true, Noting("gone"));
        fade->from = 1;
        fade->to = 0;
        Frames(10);
        fade->StartToChange(); // too late: it has stopped
    }
    EXPECT_LT(first->alpha() + second->alpha(), 1e-5f);
    EXPECT_EQ(Heard(), "gone gone");

    UIChangeBase::CreateUIChange<UIChangeScale>(owner, second->GetNode(), 0.1f, 0, true, {});
    Frames(2);
    // The target goes while the change is under way; the changer has to notice this and stop
    // without logging.
    engine::DestroyNow(second->GetNode());
    Frames(10);
    EXPECT_TRUE(log.Lines().empty());
}

} // namespace
