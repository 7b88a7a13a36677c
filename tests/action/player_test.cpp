/*
 * Plays actions on a loaded character and checks what becomes of them: which action a layer runs,
 * which one owns the animation, what waits in a queue and what is left after a stop or a release.
 * The fixture starts every test from the same action list; a test then asks for actions through
 * the actor or straight through its player and moves time on with Pass, Tick or Update. Results
 * are read from the player's bars and channels, from the motion on an animator layer and from
 * whether the actor is hidden. Lua hooks and the editor's calls drive the same machinery in some
 * tests.
 */
#include "action/actiongame.h"
#include "action/data/zoactionanimationdata.h"
#include "action/data/zoactionmandata.h"
#include "script/hotfix.h"

#include <gmock/gmock.h>

#include <random>

namespace action_player
{

using testing::ElementsAre;

// Order and numbers matter here. The editor test clones entry 2, which is A, and expects spark at
// index 7, so a new action belongs at the end. Several actions share the clip cast, which lets a
// test notice when one that ends stops the animation of another. The action nowhere has no layer
// on purpose, so that queueing it must fail.
const char* const ACTIONS = R"([
    {"ActName": "run", "mLayer": "MOVE_LAYER", "mLifeTime": 2, "IsLoop": true,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "run", "AnimTime": 1}]},
    {"ActName": "walk", "mLayer": "MOVE_LAYER", "mLifeTime": 4, "IsLoop": true,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "walk"}]},
    {"ActName": "A", "mLayer": "SKILL_LAYER", "mLifeTime": 1, "mLifeTimeOnMove": 0.25,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "cast"}]},
    {"ActName": "B", "mLayer": "SKILL_LAYER", "mLifeTime": 2,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "cast", "TriggerTime": 1},
                  {"ActionType": "Visible", "TriggerTime": 1, "mEndTime": 9}]},
    {"ActName": "C", "mLayer": "SKILL_LAYER", "mLifeTime": 1,
     "Elements": [{"ActionType": "Visible", "mEndTime": 9}, {"ActionType": "EntityShake", "Loop": true},
                  {"ActionType": "AnimationQueue", "Animation": "cast"}]},
    {"ActName": "die", "mLayer": "DEATH_LAYER", "IsLoop": true},
    {"ActName": "aura", "mLayer": "MULTI_PLAY_LAYER", "IsLoop": true, "mLifeTime": 0,
     "Elements": [{"ActionType": "Visible", "mEndTime": 1e9}]},
    {"ActName": "spark", "mLayer": "MULTI_PLAY_LAYER", "mLifeTime": 0.5},
    {"ActName": "nowhere"},
    {"ActName": "dash", "mLayer": "INSTANT_SKILL_LAYER", "mLifeTime": 2,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "cast"}]},
    {"ActName": "point", "mLayer": "SKILL_LAYER", "mLifeTime": 1,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "cast", "MixLayer": 3}]},
    {"ActName": "combo", "mLayer": "SKILL_LAYER", "mLifeTime": 4,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "walk"},
                  {"ActionType": "AnimationQueue", "Animation": "run", "TriggerTime": 0.5}]},
    {"ActName": "glow", "mLayer": "BUFF_LAYER", "IsLoop": true},
    {"ActName": "fall", "mLayer": "DISPLACE_CONTROL_LAYER", "mLifeTime": 0,
     "Elements": [{"ActionType": "AnimationQueue", "Animation": "cast"}]}])";

struct ActionPlayer : ActionGame
{
    void SetUp() override { Start(ACTIONS); }

    bool Queue(const std::string& name) const { return actor->QueueAction(Wish(name)); }
    // Dereferences without a check, so the actor must still have its player. Where a script may
    // have taken it away, the random test holds a Ref and tests that instead.
    ZoLogicActionBarMan& Player() const { return *actor->ActionMan(); }
};

TEST_F(ActionPlayer, TheClockGoesByRatioAndTotalTimeAndSkipsNothingInAHitch)
{
    ZoActionParam slow = Wish("A");
    // The total time is in milliseconds: A lives 1 second, and 1000 / 2000 gives the ratio 0.5,
    // which the motion takes over as its speed.
    slow.playTatalTime = 2000;
    ASSERT_TRUE(actor->PlayAction(slow));
    EXPECT_FLOAT_EQ(BarOf("A").SpeedRatio, 0.5f);
    EXPECT_FLOAT_EQ(Motion(ZoAnimatorLayer::SkillLayer).GetSpeed(), 0.5f);

    EXPECT_TRUE(actor->ResetActionAnimSpeed(Hash("A"), 1));
    EXPECT_EQ(Motion(ZoAnimatorLayer::SkillLayer).GetSpeed(), 1);
    // A step of 0.8 counts as a hitch and moves the clock by only 0.033, while the step of 0.5
    // counts in full: 0.033 + 0.5 = 0.533. Without that limit one long frame could jump over
    // elements of the action.
    Player().Update(0.8f);
    Player().Update(0.5f);
    EXPECT_FLOAT_EQ(BarOf("A").LocalTime, 0.533f);
    Player().PauseAction(true);
    // Time that passes during a pause is lost to the action. Had this step counted, A would stand
    // at 1.033, past its life of 1, and the next check would fail.
    Player().Update(0.5f);
    Player().PauseAction(false);
    EXPECT_TRUE(Plays("A"));
    Player().Update(0.5f);
    EXPECT_FALSE(Plays("A"));
    EXPECT_FALSE(Motion(ZoAnimatorLayer::SkillLayer).IsPlaying());

    ZoActionParam late = Wish("run");
    // 0.99 of a life of 2 is 1.98. With 0.05 more the looping run passes its end and keeps the
    // remainder, 2.03 - 2 = 0.03, instead of starting again from 0.
    late.cliptimeInNormalize = 0.99f;
    actor->PlayAction(late);
    Player().Update(0.05f);
    EXPECT_NEAR(BarOf("run").LocalTime, 0.03f, 1e-5f);

    ZoActionParam wild = Wish("B");
    // Comparisons with NaN are false, so a clock that took this value over would never reach its
    // end. The action has to finish within its 2 seconds regardless.
    wild.cliptimeInNormalize = NAN;
    actor->PlayAction(wild);
    Pass(2);
    EXPECT_FALSE(Plays("B"));
}

TEST_F(ActionPlayer, AnActionWithOneTimeLastsItAlsoOnTheMove)
{
    Play("run");
    // While run plays on the move layer, an action may have a shorter life, as A has with 0.25.
    // combo names only mLifeTime 4, so after 3.5 seconds it must still be there.
    Play("combo");
    Pass(3.5);
    EXPECT_TRUE(Plays("combo"));
}

TEST_F(ActionPlayer, ALateStartPassesOverAllButTheAnimation)
{
    ZoActionParam param = Wish("B");
    // 0.75 of B's life of 2 is 1.5, which lies behind both trigger times of 1. The hiding is
    // passed over, but the animation still starts, and at the matching place in its course.
    param.cliptimeInNormalize = 0.75f;
    actor->PlayAction(param);
    EXPECT_FALSE(IsHidden());
    EXPECT_TRUE(Motion(ZoAnimatorLayer::SkillLayer).IsPlaying());
    Tick(1, 0);
    EXPECT_NEAR(Motion(ZoAnimatorLayer::SkillLayer).NormalizedTime(), 0.75f, 0.05f);

    // Now the start is exactly 1.0, equal to the trigger time, and an element on that edge still
    // begins. The restart flag is needed because B is already playing.
    param.cliptimeInNormalize = 0.5f;
    param.restart = true;
    actor->PlayAction(param);
    EXPECT_TRUE(IsHidden());
}

TEST_F(ActionPlayer, AHitReactionRestartsByTheKindOfCharacter)
{
    ZoActionParam hit = Wish("A");
    // A hit may cut short the same action when it is already playing. A player allows that after
    // 0.1 seconds, a monster refuses at 0.1 but allows it at 0.2, and a boss refuses both times.
    hit.restart = hit.playhitattack = true;
    for (const auto& [type, early, later] : {std::tuple(ENTITY_TYPE::PLAYER, true, true),
                                             {ENTITY_TYPE::MONSTER, false, true},
                                             {ENTITY_TYPE::BOSS_MONSTER, false, false}})
    {
        actor->EntityType = type;
        // Clears what the round before left playing. Otherwise the first hit on a monster or a
        // boss would count as a restart and could be refused.
        actor->StopAllChannelAction(true);
        ASSERT_TRUE(actor->PlayAction(hit));
        // Without the restart flag a request for the action that already plays is refused for
        // every kind of character.
        EXPECT_FALSE(Play("A"));
        Player().Update(0.1f);
        EXPECT_EQ(actor->PlayAction(hit), early);
        Player().Update(0.1f);
        EXPECT_EQ(actor->PlayAction(hit), later);
    }
}

TEST_F(ActionPlayer, ASuccessorGoesOnWhereTheActionThatItNamesStood)
{
    // The place is carried over as a share of the life, not in seconds: run stands at 1.25 of 2,
    // which is 0.625, and 0.625 of walk's 4 is 2.5. If the named action is not the one that was
    // playing, walk starts at 0.
    for (const auto& [last, start] : {std::pair("run", 2.5f), {"A", 0}, {"", 0}})
    {
        Play("run");
        Pass(1.25);
        ZoActionParam walk = Wish("walk");
        walk.lastactNameHashCode = Hash(last);
        actor->PlayAction(walk);
        EXPECT_FLOAT_EQ(BarOf("walk").LocalTime, start);
        EXPECT_EQ(Motion(ZoAnimatorLayer::RunLayer).GetActiveClipName(), Path("walk.anim"));
    }
}

TEST_F(ActionPlayer, ThreeActionsWaitInTheQueueAndFollowWithoutAGap)
{
    EXPECT_TRUE(Queue("C")); // nothing is shown yet, so it plays
    // A frame without any time is enough for C to count as shown; from then on further requests
    // wait instead of replacing it.
    Tick(1, 0);
    EXPECT_TRUE(Queue("A"));
    // Only a repeat of the request directly before it is refused. A may enter again once B stands
    // between, which fills the queue with A, B, A.
    EXPECT_FALSE(Queue("A"));
    EXPECT_TRUE(Queue("B") && Queue("A"));
    // The three places are taken. The log count below stays at 1, which shows that this refusal is
    // not the one for a repeated action.
    EXPECT_FALSE(Queue("C"));
    // Queueing needs a channel that plays one action at a time: spark runs side by side with
    // others, nowhere has no layer and unknown is no action at all.
    EXPECT_FALSE(Queue("spark") || Queue("nowhere") || Queue("unknown"));
    EXPECT_EQ(log.Count("Do not queue the same action more than once! channel: SKILL_LAYER"), 1);
    EXPECT_EQ(log.Count("QueueAction no action of name: unknown entity:" + Path("actor.mod.bytes")), 1);

    Lua("local text, lines = actor:GetActionInfo() "
        "assert(lines == 1 and text == 'layer: 技能层级(SKILL_LAYER), cur action: C queue action: A queue action: B "
        "queue action: A\\n', text) "
        "assert(actor:GetActiveActionInfo() == '技能层级-C loop=False') "
        "assert(ZoEngine.ZoEngineUtil.GetActionLiftTime(actor, 'B') == 2 and not Play(actor, 'C', false, false))");
    Pass(1);
    EXPECT_TRUE(Plays("A"));
    // The next in the queue takes over within the stop itself, without waiting for an update, so
    // there is no frame in which the layer is empty.
    actor->StopActionByName("A");
    EXPECT_TRUE(Plays("B"));
    actor->StopChannelAction(Layer::SKILL_LAYER, true); // it does not loop; the queue goes anyway
    EXPECT_TRUE(Plays("B"));
    EXPECT_TRUE(Channel(Layer::SKILL_LAYER).QueuedActs.empty());
}

TEST_F(ActionPlayer, AVariantIsFoundAgainUnderItsOwnName)
{
    ZoActionParam variant = Wish("B");
    // The request names B but plays with A's data, so it ends after A's life of 1 and not after
    // B's 2. The player must still recognise it as the same request, or the second call in the
    // loop would restart it.
    variant.specactNameHashCode = Hash("A");
    for (int i = 0; i < 1000; ++i)
    {
        ASSERT_TRUE(actor->PlayAction(variant));
        ASSERT_FALSE(actor->PlayAction(variant));
        ASSERT_TRUE(Motion(ZoAnimatorLayer::SkillLayer).IsPlaying());
        // Two halves and not one whole second, because a long step would be cut down as a hitch
        // and the action would not end.
        Player().Update(0.5f);
        Player().Update(0.5f);
    }
    // After 1000 rounds a single finished bar remains, so bars are used again. A bar filed under
    // the wrong name would be missed each time and the number would grow.
    EXPECT_EQ(Channel(Layer::SKILL_LAYER).FinishedCount(), 1u);

    // A variant that does not exist falls back to the action itself.
    variant.specactNameHashCode = Hash("unknown");
    EXPECT_TRUE(actor->PlayAction(variant) && Plays("B"));
}

TEST_F(ActionPlayer, TheHighestLayerIsCurrentAndTheOneBelowGetsItsAnimationWhenItEnds)
{
    Play("A");
    // run is accepted and has its bar, but A on the higher layer stays current, so the legs get no
    // animation yet.
    Play("run");
    EXPECT_EQ(Player().CurActiveAct, &BarOf("A"));
    EXPECT_FALSE(Motion(ZoAnimatorLayer::RunLayer).IsPlaying());

    // Records the order of the notices: first false for A, which ends, then true for run, which
    // becomes current.
    Lua("heard = '' hotfix('ZoLogicActionBar.OnActionActived', 2, function(_, on) heard = heard .. tostring(on) end)");
    Pass(0.25); // its life on the move
    Lua("assert(heard == 'falsetrue', heard)");
    EXPECT_EQ(Player().CurActiveAct, &BarOf("run"));
    EXPECT_TRUE(Motion(ZoAnimatorLayer::RunLayer).IsPlaying());
    // This is the time of the clip, AnimTime 1, and not the life of the action, which is 2.
    EXPECT_EQ(actor->LoopActionClipTime("run"), 1);

    Play("die");
    actor->StopChannelExceptDeath();
    EXPECT_TRUE(Plays("die") && !Plays("run"));

    // The switch is a static toggle, so it has to be flipped back for the tests that follow. While
    // it is on, a request still succeeds but shows no animation.
    ZoEngineUtil::ChangeDebugNoAction();
    EXPECT_TRUE(Play("A"));
    ZoEngineUtil::ChangeDebugNoAction();
    EXPECT_FALSE(Motion(ZoAnimatorLayer::SkillLayer).IsPlaying());
}

TEST_F(ActionPlayer, AnActionThatEndsLeavesTheCurrentOneItsAnimation)
{
    const auto isCast = [&] { return Motion(ZoAnimatorLayer::SkillLayer).IsPlaying(); };
    Play("A");
    Pass(0.5);
    // Both actions use cast on the same animator layer. A ends at 1.0, when dash has run for 0.5,
    // and its end must not stop a motion that now belongs to dash. dash then ends at 0.75 + 1.25 =
    // 2.
    Play("dash");
    Pass(0.75);
    EXPECT_TRUE(!Plays("A") && Plays("dash") && isCast());
    Pass(1.25);
    EXPECT_FALSE(Plays("dash") || isCast());

    Play("A");
    Tick(1, 0);
    Queue("B");
    actor->StopChannelAction(Layer::SKILL_LAYER, true); // only the queue
    EXPECT_TRUE(Plays("A") && isCast());
}

TEST_F(ActionPlayer, ARunGoesOnBelowAnActionThatLeavesItTheLegs)
{
    const auto runs = [&] { return Motion(ZoAnimatorLayer::RunLayer).IsPlaying(); };
    const ZoAnimatorMotion& arms = Motion(ZoAnimatorLayer::MixUpLayer);
    // glow has no animation of its own, so it must not keep run from getting one after A has
    // ended.
    Play("glow");
    Play("A");
    Play("run");
    EXPECT_FALSE(runs());
    Pass(0.5);
    EXPECT_TRUE(!Plays("A") && runs());

    // The clip of point goes to the mix layer and leaves the legs free, so both motions play at
    // once.
    Play("point");
    actor->ResetActionAnimSpeed(Hash("point"), 0.5f);
    EXPECT_TRUE(arms.IsPlaying() && arms.GetSpeed() == 0.5f);
    actor->Visible(false);
    Pass(0.25);
    actor->Visible(true);
    Tick(1, 0);
    EXPECT_TRUE(arms.IsPlaying() && runs());
    // At half speed the life of 1 takes 2 seconds, so point is surely over by now while run goes
    // on.
    Pass(2);
    EXPECT_TRUE(!arms.IsPlaying() && runs());

    actor->StopAllChannelAction(true);
    // The same pair in the opposite order: run also gets its animation when it starts below an
    // action that is already playing.
    Play("point");
    Play("run");
    EXPECT_TRUE(arms.IsPlaying() && runs());
}

TEST_F(ActionPlayer, ACharacterThatWasOutOfSightGoesOnAsItWas)
{
    const auto leaveAndReturn = [&]
    {
        // Out of sight the bars go on while the motions do not, so on return the player has to put
        // back what the bars stand for. The frame after it gives it the chance.
        actor->Visible(false);
        Pass(0.25);
        actor->Visible(true);
        Tick(1, 0);
    };
    Play("C");
    Play("glow");
    leaveAndReturn();
    EXPECT_TRUE(IsHidden());
    Play("combo");
    // combo changes from walk to run at 0.5. After 1 second the later clip must come back, not the
    // first one in the list.
    Pass(1);
    leaveAndReturn();
    EXPECT_EQ(Motion(ZoAnimatorLayer::RunLayer).GetActiveClipName(), Path("run.anim"));
    Play("fall");
    // fall has a life of 0 and does not loop, yet it does not end. Its clip has run out by now and
    // must come back at its end, not play from the start again.
    Pass(4);
    leaveAndReturn();
    EXPECT_TRUE(Motion(ZoAnimatorLayer::SkillLayer).IsPlaying());
    EXPECT_GE(Motion(ZoAnimatorLayer::SkillLayer).NormalizedTime(), 1);

    const auto stage = engine::Node::New("stage");
    actor->Parent(&stage->GetTransform());
    // Switching a parent off and on leaves the model in its bind pose, although the actor itself
    // was never told to hide. One frame has to repair that.
    stage->Activate(false);
    stage->Activate(true);
    EXPECT_TRUE(actor->IsInBindPose());
    Tick(1, 0);
    EXPECT_FALSE(actor->IsInBindPose());

    stage->Activate(false);
    // Here the actor has an update while the parent is off, so it must notice the change by
    // another way than in the case above.
    actor->Update(0);
    stage->Activate(true); // by a script, in the middle of the frame
    Tick(1, 0);
    EXPECT_FALSE(actor->IsInBindPose());
}

TEST_F(ActionPlayer, BarsSideBySideEndByThemselvesOrWithTheirOwner)
{
    // On this layer even the same action may play twice at once, and stopping all channels leaves
    // the three bars alone.
    EXPECT_TRUE(Play("spark") && Play("spark") && Play("aura"));
    actor->StopAllChannelAction(true);
    EXPECT_EQ(Player().MultiPlayChannel().Playing().size(), 3u);
    Pass(0.5);
    EXPECT_EQ(Player().MultiPlayChannel().Playing().size(), 1u);
    EXPECT_TRUE(IsHidden());

    // The pool keeps the object, so the pointer stays usable and loading returns the same actor.
    // Nothing of its former life, neither the bar of aura nor the hiding, may come back with it.
    Pool().ReleaseActorEntity(actor);
    EXPECT_FALSE(Play("aura"));
    ASSERT_EQ(Load("actor"), actor);
    EXPECT_TRUE(Player().MultiPlayChannel().Playing().empty());
    EXPECT_FALSE(IsHidden());
}

TEST_F(ActionPlayer, TheLastRequestToThePlayerWaitsUntilTheActorHasLoaded)
{
    actor->ResStatus = ResStatus::WAIT;
    // The actor refuses while its resources are loading, but the player itself accepts. It
    // remembers one request, so B takes the place of A and does not wait behind it.
    EXPECT_FALSE(Play("A"));
    EXPECT_TRUE(Player().PlayAction(Wish("A")) && Player().PlayAction(Wish("B")));
    EXPECT_FALSE(Plays("B"));
    actor->ResStatus = ResStatus::OK;
    actor->NotifyEntityLoaded(true);
    Tick();
    EXPECT_TRUE(Plays("B"));
    EXPECT_EQ(Channel(Layer::SKILL_LAYER).FinishedCount(), 1u);
}

TEST_F(ActionPlayer, AnActionThatReplacesItselfFromInsideLeavesTheOtherOnePlaying)
{
    for (const int when : {1, 2})
    {
        // Visible is the first element of C, so the hook replaces C while C is still starting its
        // elements. The rest of that start must not run on: it would hide the actor or take the
        // animation from A. The flag keeps the hook to one replacement.
        Lua("once = true hotfix('ZoHideAction.BeginAction', " + std::to_string(when) +
            ", function() if once then once = false Play(actor, 'A', true, false) end end)");
        Play("C");
        EXPECT_TRUE(Plays("A") && !Plays("C"));
        EXPECT_FALSE(IsHidden());
        EXPECT_TRUE(Motion(ZoAnimatorLayer::SkillLayer).IsPlaying());
    }
}

TEST_F(ActionPlayer, WhateverScriptsAskFromWhereverNothingStaysBehind)
{
    // A call at the top acts one time in 8, a nested one in 40, and at most three levels deep, so
    // hooks that call back into the player cannot recurse without end. Of 40 draws 26 play
    // something, 11 stop something and 3 release the actor.
    Lua(R"(names = {'run', 'walk', 'A', 'B', 'C', 'die', 'aura', 'spark'}
        depth = 0
        function Meddle()
            if depth > 2 or math.random(depth == 0 and 8 or 40) > 1 then return end
            depth = depth + 1
            local name, draw = names[math.random(#names)], math.random(40)
            if draw <= 26 then Play(actor, name, draw % 2 == 0, draw > 18)
            elseif draw <= 32 then actor:StopActionByName(name)
            elseif draw <= 35 then actor:StopChannelAction(ZoACTIONLAYER.SKILL_LAYER, draw == 33)
            elseif draw <= 37 then actor:StopAllChannelAction(draw == 36)
            else
                ZoEngine.ZoEngineUtil.ReleaseActorEntity(actor)
                if draw == 40 then ZoEngine.ZoEngineUtil.CleanUpUnusedEntity() end
            end
            depth = depth - 1
        end)");
    std::vector<std::string> operations;
    std::ranges::copy_if(script::HotFix::Operations(), std::back_inserter(operations),
                         [](const std::string& name)
                         {
                             return name.starts_with("ZoActionBase.") || name.starts_with("ZoLogicActionBar") ||
                                    name.find("Action.") != name.npos;
                         });
    // Taken now, because a script may release the actor and its player before the records are
    // checked.
    const auto actions = Player().ActionManData;
    const script::Function meddle = script::State::Main()->Globals().GetFunction("Meddle");

    for (std::uint32_t seed = 0; seed < 1000; ++seed)
    {
        // Both generators get the seed, so the number printed with a failure is enough to repeat
        // that round.
        std::mt19937 random(seed);
        Lua("math.randomseed(" + std::to_string(seed) + ")");
        for (int i = 0; i < 25; ++i)
            script::HotFix::Set(operations[random() % operations.size()], 1 + static_cast<int>(random() % 2), meddle);
        // Up to 6 seconds in steps of 0.3, enough for actions to end by themselves. The loop stops
        // early once a script has released the actor.
        for (int frame = 0; frame < 20 && actor->InUse; ++frame)
        {
            Lua("for i = 1, 8 do Meddle() end");
            Tick(1, 0.3);
        }
        // Holds the player beyond the release, so that its channels can be examined afterwards.
        const engine::Ref player = actor->ActionMan();
        // The hooks are still set, so scripts also interfere with the release. They are cleared
        // only after it, before anything is checked or loaded again.
        Pool().ReleaseActorEntity(actor);
        script::HotFix::Clear();

        if (player)
        {
            ASSERT_FALSE(player->CurActiveAct || !player->MultiPlayChannel().Playing().empty()) << seed;
            for (const auto& channel : player->GetActionChannelMap())
                ASSERT_FALSE(channel && (channel->ActiveAct || channel->CacheAct || !channel->QueuedActs.empty()))
                    << seed;
        }
        if (seed % 4 == 3)
        {
            // Once the pools and the collected Lua objects have let go, the list must be the only
            // holder. A higher count is a reference that some bar or hook never gave back.
            Pool().ReleaseInfo();
            Lua("collectgarbage() collectgarbage()"); // what the hooks were given
            for (const auto& action : actions->ActionList)
            {
                ASSERT_EQ(action->Holders(), 1) << seed << action->ActName();
                for (const auto& record : action->LstData)
                    ASSERT_EQ(record->Holders(), 1) << seed << action->ActName();
            }
        }
        actor = Load("actor");
        actor->SetParent(nullptr);
        // The pool may have been emptied, so this can be another object than before, and the
        // scripts must not go on using the old one.
        script::State::Main()->Globals().Set("actor", actor);
        Tick(2);
        ASSERT_FALSE(IsHidden()) << seed;
    }
}

TEST_F(ActionPlayer, TheEditorSearchesEditsAndHoldsAnActionStill)
{
    EXPECT_FALSE(Player().PlayActionForEditor("A", actor));
    ZoEngineRoot::SetEditor(true);
    // The search trims the text and ignores case. Only spark contains "ar"; aura does not.
    Player().SetSearchText(" aR ");
    Player().DoSearch();
    EXPECT_THAT(Player().GetActionNameListByFilter(), ElementsAre("spark"));
    EXPECT_EQ(Player().GetSearchIndexToRealIndex(0), 7);
    EXPECT_EQ(Player().GetSearchIndexToRealIndex(1), -1);

    // The clone takes the name with one suffix, so the action added next finds both names in use
    // and gets the suffix twice.
    Player().SetUniName(Player().CloneData(2), "A");
    ZoEntityActionData* const added = Player().AddAction(ZoActionParam(), true);
    Player().SetUniName(added, "A");
    EXPECT_EQ(added->ActName(), "A(重复)(重复)");
    added->GetActionData<ZoActionAnimationData>()->Animation("cast");
    EXPECT_THAT(added->GetAnimLayers(), ElementsAre(ZoAnimatorLayer::SkillLayer));
    Player().SetActionData(added);
    added->ActionBar()->DelActionData(1);
    // An index outside the list is logged and removes nothing.
    EXPECT_EQ(log.Count("DelActionData error: 1"), 1);
    EXPECT_EQ(added->GetDataCount(), 1);
    added->ActionBar()->DelActionData(0);
    EXPECT_EQ(added->GetDataCount(), 0);
    Player().Sort(false);
    // Sorted downwards, so walk with its w comes first.
    EXPECT_EQ(Player().GetActionInListByIndex(0)->ActName(), "walk");

    ZoLogicActionBar* const bar = Player().PlayActionForEditor("A", actor);
    // Setting the time by hand also holds it: 2 seconds change nothing until SetEnable lets the
    // clock go on from 0.5 to the end at 1.
    ASSERT_TRUE(bar && bar->SetActionLocalTime(0.5f));
    Pass(2);
    EXPECT_EQ(BarOf("A").LocalTime, 0.5f);
    bar->SetEnable();
    Pass(0.5);
    EXPECT_FALSE(Plays("A"));
    ZoEngineRoot::SetEditor(false);
}

} // namespace action_player
