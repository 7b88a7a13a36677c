/*
 * Checks the tweens, springs and paths by running counted frames and comparing values with what
 * those frames must add up to. A frame is 0.02 seconds, so a Mover with a duration of 0.2 travels
 * 10 units in each. Most tests build their tweens with Mover, play them, and then read the value,
 * the enabled state and the words noted by finish callbacks. Since Heard empties its string, each
 * check of it covers what happened since the previous one.
 */
#include "input/touchstage.h"

#include "engine/core/console.h"
#include "engine/widgets/tween/pathmove.h"
#include "engine/widgets/tween/springposition.h"
#include "engine/widgets/tween/transformtweens.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "engine/widgets/tween/widgettweens.h"

namespace engine
{
namespace
{

struct Tweens : TouchStage
{
    /// From x 0 to 100, started and at rest.
    TweenPosition* Mover(float duration, int group = 0, const Component* parent = nullptr) const
    {
        auto* tween = Add<TweenPosition>(parent);
        // The tween gets its first frame here, before it is switched off and given its values, so
        // that no start work is left to disturb a later play.
        Frames();
        tween->Enable(false);
        tween->to = {100, 0, 0};
        tween->duration = duration;
        tween->tweenGroup = group;
        tween->ResetToBeginning();
        return tween;
    }
};

TEST_F(Tweens, HandlerListsMayChangeWhileTheyRun)
{
    EventDelegateList list;
    const auto b = Noting("b"), late = Noting("late");
    // The flag makes a handler run once. During the run this one takes out b, which must then not
    // be called, and adds two handlers which must wait for the next run: hence "a c" first, and "c
    // late b" afterwards.
    list.Add([&] { Note("a"), list.Remove(b), list.Add(late), list.Add(b); }, true);
    list.Add(b);
    // Adding the same handler again has no effect, and neither does the null below.
    list.Add(b);
    list.Add(nullptr);
    // A handler that throws must not keep c from running. It is also removed after its single run,
    // so two executions log the error once.
    list.Add([] { throw std::runtime_error("on purpose"); }, true);
    list.Add(Noting("c"));
    const Console::Recording console;
    list.Execute();
    EXPECT_EQ(Heard(), "a c");
    list.Execute();
    EXPECT_EQ(Heard(), "c late b");
    EXPECT_EQ(console.Count("on purpose"), 1);

    ZoObjectPool<EventDelegate> pool;
    const Ref<EventDelegate> one = pool.Get();
    pool.Return(one), pool.Return(one);
    EXPECT_EQ(console.Count("already released to pool"), 1);
    // The second return was refused, so the pool holds the object once: the first Get yields it
    // and the next has to yield another. Were it held twice, two users would share one object.
    EXPECT_TRUE(pool.Get() == one && pool.Get() != one);
}

TEST_F(Tweens, ACloneRunsNamedHandlersOnItsOwnComponents)
{
    TweenPosition* first = Mover(0.1f);
    TweenPosition* second = Mover(1, 0, first);
    first->onFinished.Add(second, "PlayForward");
    first->onFinished.Add(Noting("callback"));
    const Ref<Node> copy = WivelTools::AddChild(panel->GetNode(), first->GetNode());
    copy->Get<UITweener>()->PlayForward();
    // These 0.2 seconds outlast the 0.1 of the copied parent, whose end must start the copied
    // child and not second. The child takes a second and so still runs. The lambda is not carried
    // over to the copy, so nothing is noted.
    Frames(10);
    EXPECT_TRUE(copy->Child(0)->Get<UITweener>()->IsEnabled());
    EXPECT_FALSE(second->IsEnabled());
    EXPECT_EQ(Heard(), "");
}

TEST_F(Tweens, StylesDelayAndDirection)
{
    using enum UITweener::Style;
    // Columns are style, delay, frames, expected x and whether it still runs. Thirteen frames make
    // 130 units: Once stops at 100, Loop wraps to 30, PingPong turns back to 70, and after 23
    // frames it is on its way up again at 30. With a delay of 0.09, five of the ten frames pass in
    // waiting, which leaves 50.
    const std::tuple<UITweener::Style, float, int, float, bool> cases[] = {
        {Once, 0, 5, 50, true},  {Once, 0.09f, 10, 50, true}, {Once, 0, 13, 100, false},
        {Loop, 0, 13, 30, true}, {PingPong, 0, 13, 70, true}, {PingPong, 0, 23, 30, true}};
    for (const auto& [style, delay, frames, x, runs] : cases)
    {
        TweenPosition* tween = Mover(0.2f);
        tween->style = style;
        tween->delay = delay;
        tween->PlayForward();
        Frames(frames);
        EXPECT_NEAR(tween->value().x, x, 0.01f) << frames;
        EXPECT_EQ(tween->IsEnabled(), runs);
        tween->ResetToBeginning();
        EXPECT_EQ(tween->value().x, 0) << frames;
        DestroyNow(tween->GetNode());
    }

    TweenPosition* tween = Mover(0.1f);
    tween->method = UITweener::Method::BounceIn;
    tween->SetOnFinished(
        [&]
        {
            Note(ToText(vec2(tween->value())));
            // Turns round from within its own finish callback. Without the check the end of the
            // way back would start yet another play, and more than two places would be noted.
            if (tween->IsPlayForward())
                tween->Play(false);
        });
    tween->PlayForward();
    Frames(20);
    EXPECT_EQ(Heard(), "(100.00, 0.00) (0.00, 0.00)");
    tween->RestToEnd();
    // The last play went backward, so its end is factor 0.
    EXPECT_EQ(tween->tweenFactor(), 0);
    tween->ForceResetToBeginning(false, true);
    EXPECT_EQ(tween->value().x, 100);
}

TEST_F(Tweens, WhatFollowsAtADistanceKeepsItWheneverItIsShownAgain)
{
    UIWidget* const sign = Add<UIWidget>();
    TweenPosition *first = Mover(1, 0, sign), *second = Mover(1, 0, sign);
    // At 100 units a second, a delay of 0.2 puts the second dot 20 units behind the first.
    second->delay = 0.2f;
    for (TweenPosition* dot : {first, second})
    {
        dot->style = UITweener::Style::Loop;
        dot->PlayForward();
    }
    Frames(5);
    for (int time = 0; time < 3; ++time)
    {
        sign->GetNode()->Activate(false), Frames(5);
        // Fifteen frames are 0.3 seconds, long enough for the second dot to get past its delay.
        sign->GetNode()->Activate(true), Frames(15);
        EXPECT_NEAR(first->value().x - second->value().x, 20, 3) << "a frame is 2";
    }
    sign->GetNode()->Activate(false), second->Enable(false), sign->GetNode()->Activate(true);
    const float before = second->value().x;
    // Five frames are 0.1 seconds, half the delay, so the value may not have moved yet.
    second->PlayForward(), Frames(5);
    EXPECT_EQ(second->value().x, before) << "each play begins with its delay";
}

TEST_F(Tweens, WildDurationsEndOnTheTarget)
{
    TweenPosition* tween = Mover(1);
    // Dividing by these is the danger: 1 / 1e-42f overflows to infinity, and NaN fails every
    // comparison, so a plain test for zero or less lets it through. Each must reach the target
    // within one frame and stop.
    for (const float duration : {0.0f, -1.0f, 1e-42f, NAN})
    {
        tween->SetDurationInPlaying(duration, 0);
        Frames();
        EXPECT_TRUE(tween->value().x == 100 && !tween->IsEnabled()) << duration;
    }
    // No frame follows here: with a duration of zero the new target has to be reached within the
    // call.
    tween->SetDurationAndTargetPosInPlaying(0, {7, 8, 0});
    EXPECT_TRUE(tween->value() == vec3(7, 8, 0) && !tween->IsEnabled());
}

TEST_F(Tweens, EachKindWritesItsValue)
{
    UITexture* widget = Add<UITexture>();
    Node& node = *widget->GetNode();
    TweenAlpha::Begin(node, 0.2f, 0);
    TweenWidth::Begin(node, 0.2f, 200);
    TweenIntensity::Begin(node, 0.2f, 3);
    TweenRotation::Begin(node, 0.2f, {0, 0, 360});
    // The kind of UV change is set on the component before Begin, which then drives the height of
    // the rectangle rather than another part of it.
    node.Add<TweenUV>()->UVTweenType = TweenUV::TweenUVType::Scale_Y;
    TweenUV::Begin(node, 0.2f, 2);
    // Five steps of 0.02 are 0.1 seconds, half of each duration. So every value stands midway:
    // width from 100 to 200 gives 150, and the angle from 0 to 360 gives 180.
    Frames(4); // and the step at the start
    EXPECT_NEAR(widget->alpha(), 0.5f, 1e-4f);
    EXPECT_EQ(widget->width(), 150);
    EXPECT_NEAR(widget->intensity(), 2, 1e-4f);
    EXPECT_NEAR(widget->GetTransform().LocalEuler().z, 180, 0.1f);
    EXPECT_NEAR(widget->uvRect().height, 1.5f, 1e-4f);
    EXPECT_EQ(Add<TweenIntensity>()->value(), 5);

    UISprite* anchored = Sprite();
    anchored->SetAnchor(Sprite()->GetNode());
    Frames();
    TweenPosition::Begin(*anchored->GetNode(), 0.1f, {40, 0, 0});
    // The tween is over after about five frames. The others give the anchor time to pull the
    // sprite back, which it must not do.
    Frames(20);
    EXPECT_AT(PlaceOf(anchored), 40, 0);
}

TEST_F(Tweens, AGroupFinishesOnceWhateverBecomesOfItsMembers)
{
    auto* play = Add<UIPlayTween>();
    play->includeChildren = true;
    // The first two are in the group that gets played, the third is in group -4 and has to stay at
    // rest.
    TweenPosition *quick = Mover(0.1f, 0, play), *slow = Mover(0.4f, 0, play), *other = Mover(1, -4, play);
    play->SetOnFinishedCallback([&] { Note(UIPlayTween::current == play ? "done" : "wrong"); });
    ASSERT_TRUE(play->Play(true, true));
    Frames(10);
    EXPECT_TRUE(Heard().empty() && !quick->IsEnabled() && !other->IsEnabled());
    // Hiding a member that still runs must not leave the group waiting for it: it jumps to its
    // target and counts as finished.
    slow->GetNode()->Activate(false);
    Frames(2);
    EXPECT_EQ(Heard(), "done");
    EXPECT_TRUE(slow->value().x == 100 && !slow->IsEnabled());
    // The slow one is still hidden, yet playing backward has to bring it to 0 and end the group.
    play->Play(false, true), Frames(10);
    EXPECT_EQ(slow->value().x, 0);
    EXPECT_EQ(Heard(), "done");
    slow->GetNode()->Activate(true);

    // Thirty frames are longer than the slowest member needs, so a second "done" after Stop would
    // show up here.
    play->Play(true, true), Frames(), play->Stop(), Frames(30);
    EXPECT_EQ(Heard(), "done");

    // What still runs of one group does not end the next one.
    play->Play(true, true);
    play->tweenGroup = -4;
    play->disableWhenFinished = UIPlayTween::DisableCondition::DisableAfterForward;
    play->Play(true, true);
    // By now, 0.6 seconds in, the first group's 0.4 are over, but the member of group -4 needs a
    // full second. A "done" here would come from the wrong group.
    Frames(30);
    EXPECT_EQ(Heard(), "");
    Frames(30);
    EXPECT_EQ(Heard(), "done");
    EXPECT_FALSE(play->GetNode()->IsActive());

    // The node was switched off by the play before. Play reports false, but the finish callback
    // still comes, so whoever waits for it is not stuck.
    EXPECT_FALSE(play->Play(true));
    EXPECT_EQ(Heard(), "done");
}

TEST_F(Tweens, AGroupThatPlaysOutOfSightIsWhereItWouldBeWhenItComesBack)
{
    TweenPosition* const once = Mover(0.1f);
    TweenPosition* const loop = Mover(0.1f, 0, once);
    loop->style = UITweener::Style::Loop;
    auto* const play = once->GetNode()->Add<UIPlayTween>();
    play->includeChildren = true;
    play->disableWhenFinished = UIPlayTween::DisableCondition::DisableAfterForward;
    play->SetOnFinishedCallback(Noting("done"));
    for (const bool forward : {true, false})
    {
        once->GetNode()->Activate(false);
        EXPECT_FALSE(play->Play(forward, true, false));
        // The callback comes at once, as a hidden node gets no frames in which to finish. It must
        // not come again once the node is back.
        EXPECT_EQ(Heard(), "done");
        once->GetNode()->Activate(true);
        Frames(3);
        EXPECT_EQ(once->GetTransform().LocalPosition().x, forward ? 100 : 0);
        // With a looping member the node stays on even after playing forward. Below, where both
        // members play once, the same setting switches it off.
        EXPECT_TRUE(loop->IsEnabled() && once->GetNode()->IsActive());
        EXPECT_EQ(Heard(), "");
    }

    loop->style = UITweener::Style::Once;
    // Forward comes last because it leaves the node switched off.
    for (const bool forward : {false, true})
    {
        panel->GetNode()->Activate(false);
        play->Play(forward, true, false);
        panel->GetNode()->Activate(true);
        EXPECT_EQ(once->GetNode()->IsActive(), !forward); // or what has faded out would still take touches
    }
}

TEST_F(Tweens, OneThatEndsHoldsUpNoOther)
{
    TweenPosition *const ending = Mover(0.001f), *const next = Mover(1), *const last = Mover(1);
    for (TweenPosition* tween : {ending, next, last})
        tween->PlayForward();
    Frames();
    EXPECT_FALSE(ending->IsEnabled());
    EXPECT_GT(next->tweenFactor(), 0);
    // The first tween drops out while the frame goes through them. If that made the frame skip its
    // neighbour, next would lag one step behind last.
    EXPECT_EQ(next->tweenFactor(), last->tweenFactor());

    TweenPosition* const back = Mover(0.001f); // two that start each other leave the frame its end
    ending->onFinished.Add([=] { back->PlayForward(); });
    back->onFinished.Add([=] { ending->PlayForward(); });
    ending->PlayForward();
    Frames(2);
    // Each ends within a single frame. If a tween started by a callback also ran in that same
    // frame, the two would go on forever and Frames would not return.
    EXPECT_TRUE(ending->IsEnabled() || back->IsEnabled());
}

TEST_F(Tweens, SpringsDoNotDependOnTheFrameRateAndLandExactly)
{
    vec3 coarse(1, 0, 0), fine = coarse, way(0);
    const vec3 step = Spring::Dampen(coarse, 9, 0.1f);
    // Dampen also slows the velocity it is given, so each small step goes on from the last. Ten
    // steps of 0.01 have to cover the same way as one of 0.1.
    for (int i = 0; i < 10; ++i)
        way += Spring::Dampen(fine, 9, 0.01f);
    EXPECT_NEAR(way.x, step.x, 1e-4f);

    for (const auto& [strength, frames] : {std::pair(200000.0f, 1), {8.0f, 48}})
    {
        Node& node = *Sprite()->GetNode();
        SpringPosition* spring = SpringPosition::Begin(node, {333.3f, 0, 0}, strength);
        // For the strong spring this is zero frames. The spring must still be on one frame before
        // its last, and then sit on the target with no remainder, hence the exact comparison.
        Frames(frames - 1);
        EXPECT_TRUE(spring->IsEnabled());
        Frames();
        EXPECT_TRUE(!spring->IsEnabled() && node.GetTransform().LocalPosition().x == 333.3f) << strength;
    }
}

TEST_F(Tweens, APathIsTravelledAtAnEvenSpeedFromWhereTheNodeStands)
{
    const Ref<Node> node = Node::New();
    // From the origin the way is 1 to the first point, 0 to its duplicate and 9 up, 10 in all. Ten
    // frames less the delay of 0.1 are half the duration, so 5 units: 1 across and 4 up. The
    // duplicate must cost no time.
    PathMove::Begin(*node, {{{1, 0, 0}, {1, 0, 0}, {1, 9, 0}}, 0.2f, 0.1f});
    Frames(10);
    EXPECT_AT(node->GetTransform().Position(), 1, 4);
    Frames(6);
    EXPECT_EQ(node->GetTransform().Position(), vec3(1, 9, 0));

    for (int type = 0; type <= static_cast<int>(EaseType::easeInOutElastic); ++type)
        for (float time = 0; time < 1; time += 0.001f)
            ASSERT_NEAR(Ease(EaseType(type), time), Ease(EaseType(type), time + 0.001f), 0.05f) << type << ' ' << time;
}

} // namespace
} // namespace engine
