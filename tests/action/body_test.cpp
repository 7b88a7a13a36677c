/*
 * Checks what the elements of actions do to an actor's body and what is left when they end:
 * visibility, bone chains, look, twists and shakes, attachments, camera and clips. A test gives
 * Start or StartWith its actions as JSON, plays and stops them by name, lets time pass and
 * compares the state. Many let two actions overlap, since one that ends must not undo what another
 * still does.
 */
#include "action/actiongame.h"
#include "action/data/camerarecords.h"
#include "action/elements/zocameraanimationaction.h"
#include "attack/zoobjectanimation.h"
#include "camera/zocamera.h"
#include "engine/animation/dynamicbone.h"
#include "engine/animation/look.h"
#include "engine/core/random.h"
#include "entity/components/zoentityshakecomponent.h"
#include "model/parts/zomodelattachimplement.h"

namespace action_body
{

struct ActionElements : ActionGame
{
    engine::DynamicBone& Chain(const std::string& name) const
    {
        return *actor->GetTransform(name)->Get<engine::DynamicBone>();
    }
    ZoModelAttachImplement& Weapon() const { return *actor->Model()->GetAttachImplementByHangerName("RightHand"); }
};

TEST_F(ActionElements, HidingLastsFromItsTimeToItsEndOrTheStop)
{
    StartWith(R"({"ActionType": "Visible", "TriggerTime": 0.5, "mEndTime": 1})");
    std::string shown;
    Play("it");
    // Looks before each step, so the ten marks stand for 0 to 1.125 s. The dots run from 0.5 to 1
    // inclusive: the frame at the end time still hides, the one after it shows.
    for (int i = 0; i < 10; ++i, Pass(0.125))
        shown += IsHidden() ? '.' : '#';
    EXPECT_EQ(shown, "####.....#");

    // Takes the clock to 2.25 s, past the two seconds of "it", so the next Play starts it afresh.
    Pass(1);
    Play("it");
    Pass(0.5);
    actor->Model()->SetRendererVisible(true);
    actor->Model()->CheckAction();
    EXPECT_TRUE(IsHidden());
    actor->Visible(false);
    actor->Visible(true);
    EXPECT_TRUE(IsHidden());
    actor->SetVisibleImmediately(true);
    EXPECT_TRUE(IsHidden());
    actor->StopActionByName("it");
    EXPECT_FALSE(IsHidden());
}

TEST_F(ActionElements, AHideThatEndsLeavesThatOfAnotherAction)
{
    Start(R"([{"ActName": "cloak", "mLayer": "BUFF_LAYER", "mLifeTime": 1, "Elements": [{"ActionType": "Visible"}]},
              {"ActName": "side by side", "mLayer": "MULTI_PLAY_LAYER", "mLifeTime": 1,
               "Elements": [{"ActionType": "Visible"}]},
              {"ActName": "flit", "mLayer": "SKILL_LAYER", "mLifeTime": 1,
               "Elements": [{"ActionType": "Visible", "mEndTime": 0.25}]}])");
    for (const std::string other : {"cloak", "side by side"})
    {
        Play(other);
        Play("flit");
        // The hide of "flit" ended at 0.25 s, while the other lasts 1 s and has to keep him
        // hidden. The further second outlasts both.
        Pass(0.5);
        EXPECT_TRUE(IsHidden()) << other;
        Pass(1);
        EXPECT_FALSE(IsHidden()) << other;
    }
}

TEST_F(ActionElements, AHideOfTheWeaponAloneLeavesTheBodyToAHigherAction)
{
    Start(R"([{"ActName": "cloak", "mLayer": "BUFF_LAYER", "mLifeTime": 1, "Elements": [{"ActionType": "Visible"}]},
              {"ActName": "throw", "mLayer": "SKILL_LAYER", "mLifeTime": 1,
               "Elements": [{"ActionType": "Visible", "mHideSelf": false}]}])");
    Play("cloak");
    Play("throw");
    // "throw" leaves the body alone, so it is "cloak" that hides it; once that stops, the body
    // shows and the weapon stays hidden.
    EXPECT_TRUE(IsHidden());
    actor->StopActionByName("cloak");
    actor->SetVisibleImmediately(true); // which he is already
    Tick();
    EXPECT_FALSE(IsHidden());
    EXPECT_TRUE(Weapon().IsHidden());

    actor->Model()->EquipAttacher("Back", Path("staff.prefab"), "HH_Back", "CC_Weapon");
    Tick(2);
    const engine::Ref<engine::Node> staff = actor->Model()->GetModelAttacher("Back");
    EXPECT_FALSE(staff->IsActive()) << "what he takes meanwhile hides too";
    // Takes "throw" past its one second, and with it the hide of the staff.
    Pass(1);
    EXPECT_TRUE(staff->IsActive());
}

TEST_F(ActionElements, WhatALookHasHiddenStaysSoUntilAHideEnds)
{
    Start(R"([{"ActName": "throw", "mLayer": "SKILL_LAYER", "mLifeTime": 2,
               "Elements": [{"ActionType": "Visible", "mHideSelf": false}]},
              {"ActName": "haunt", "mLayer": "SKILL_LAYER", "mLifeTime": 2,
               "Elements": [{"ActionType": "Visible", "mHideAttach": false}]},
              {"ActName": "higher", "mLayer": "DEATH_LAYER"}])");
    for (const std::string hide : {"throw", "haunt"})
    {
        // "throw" hides the weapon but not the body and "haunt" the reverse, so the look's hide
        // covers the half that the action leaves. Both halves must still be hidden after "higher"
        // has come and gone, and both show when the action itself stops.
        Play(hide);
        actor->Model()->HideBody(ZoEntityModel::LOOK);
        Play("higher");
        actor->StopActionByName("higher");
        EXPECT_TRUE(IsHidden() && Weapon().IsHidden()) << hide;
        actor->StopActionByName(hide);
        EXPECT_FALSE(IsHidden() || Weapon().IsHidden()) << hide;
    }
}

TEST_F(ActionElements, AStopWhileAnActionShowsItselfAgainLeavesNothingBehind)
{
    StartWith(R"({"ActionType": "Visible"},
                 {"ActionType": "EyeMovements", "TriggerTime": 0, "enableParam": true, "mainWeight": 1, "headTilt": 7})");
    for (const std::string step : {"ZoEntityModel.SetAttachVisible", "ZoEyeMovementsAction.OpenEyeMovementControl"})
    {
        Play("it");
        Play("higher");
        // Hooks a function that runs as "it" takes over again from "higher", and stops "it" from
        // inside. The flag lets this happen once, so calls made by the stop itself do not stop it
        // anew. Were the take-over to go on regardless, the hide or the tilt of 7 would stay with
        // no action to end it.
        Lua("local due = true hotfix('" + step +
            "', 2, function() if due then due = false actor:StopActionByName('it') end end)");
        actor->StopActionByName("higher");
        EXPECT_FALSE(Plays("it")) << step;
        EXPECT_FALSE(IsHidden()) << step;
        EXPECT_EQ(actor->Stellet()->Get<engine::LookAnimator>()->headTilt, 0) << step;
    }
}

TEST_F(ActionElements, AnOverflowDoesNotCatchTheClock)
{
    StartWith(R"({"ActionType": "Visible"})", true);
    ZoActionParam wild = Wish("it");
    // Twice -3e38 is beyond the float range of about 3.4e38, and the speed is infinite. Once the
    // speed is 1 again the clock must count from a finite value: 0.5 s later it stands at exactly
    // 0.5, with nothing left of the 0.25 s before. The action loops, so running past its end does
    // not finish it.
    wild.cliptimeInNormalize = -3e38f;
    wild.speedRatio = INFINITY;
    actor->PlayAction(wild);
    Pass(0.25);
    actor->ResetActionAnimSpeed(Hash("it"), 1);
    Pass(0.5);
    EXPECT_EQ(BarOf("it").LocalTime, 0.5f);
}

TEST_F(ActionElements, ANamedChainGetsItsSettingsBackAndAllChainsTheOtherState)
{
    Start(R"([{"ActName": "one", "mLayer": "SKILL_LAYER",
               "Elements": [{"ActionType": "DynamicBone", "BoneName": "Ear", "Damping": 0.7}]},
              {"ActName": "all", "mLayer": "SKILL_LAYER",
               "Elements": [{"ActionType": "DynamicBone", "BoneName": "All_DynBone", "Enable": true}]}])");
    // Set to a value other than the 0 that "one" brings, so that the return to 2 can be seen.
    Chain("Ear").updateMode = 2;
    Play("one");
    EXPECT_TRUE(Chain("Ear").damping == 0.7f && Chain("Ear").updateMode == 0 && !Chain("Ear").IsEnabled());
    EXPECT_TRUE(Chain("Cape").IsEnabled());
    // On the same layer as "one", which it replaces: the chain has damping 0.1 and mode 2 again,
    // and is on.
    Play("all");
    EXPECT_TRUE(Chain("Ear").damping == 0.1f && Chain("Ear").updateMode == 2 && Chain("Ear").IsEnabled());
    // The end of "all" leaves the chains in the opposite of its Enable, although Cape was on
    // before it began.
    actor->StopAllChannelAction(false);
    EXPECT_FALSE(Chain("Ear").IsEnabled() || Chain("Cape").IsEnabled());
}

TEST_F(ActionElements, AChainThatTwoActionsChangeGetsItsOwnSettingsBackAfterBoth)
{
    Start(R"([{"ActName": "a", "mLayer": "SKILL_LAYER",
               "Elements": [{"ActionType": "DynamicBone", "BoneName": "Ear", "Damping": 0.7}]},
              {"ActName": "b", "mLayer": "STRIKE_LAYER",
               "Elements": [{"ActionType": "DynamicBone", "BoneName": "Ear", "Damping": 0.3}]}])");
    // The letters give the order of the stops; "a" begins first both times. Stopping "a" first
    // leaves the 0.3 of "b", stopping "b" first brings back the 0.7 of "a", and after both the
    // chain has its own 0.1.
    for (const std::string order : {"ab", "ba"})
    {
        Play("a");
        Play("b");
        EXPECT_EQ(Chain("Ear").damping, 0.3f);
        actor->StopActionByName(order.substr(0, 1));
        EXPECT_EQ(Chain("Ear").damping, order == "ab" ? 0.3f : 0.7f);
        actor->StopActionByName(order.substr(1));
        EXPECT_EQ(Chain("Ear").damping, 0.1f) << order;
    }
}

TEST_F(ActionElements, AChainSwingsAgainAfterAnActionThatBeganWhileAllWereOff)
{
    Start(R"([{"ActName": "all", "mLayer": "SKILL_LAYER",
               "Elements": [{"ActionType": "DynamicBone", "BoneName": "All_DynBone"}]},
              {"ActName": "one", "mLayer": "STRIKE_LAYER",
               "Elements": [{"ActionType": "DynamicBone", "BoneName": "Ear", "Damping": 0.7}]}])");
    Play("all");
    // Begins when "all" has already turned Ear off. If it simply put back what it found, the chain
    // would stay off after both have stopped.
    Play("one");
    actor->StopActionByName("all");
    actor->StopActionByName("one");
    EXPECT_TRUE(Chain("Ear").IsEnabled());
}

TEST_F(ActionElements, TheLookIsItsWhileItsActionIsCurrent)
{
    StartWith(R"({"ActionType": "EyeMovements", "enableParam": true, "mainWeight": 0.5, "headTilt": 7})");
    const auto* const look = actor->Stellet()->Get<engine::LookAnimator>();
    Play("it");
    EXPECT_EQ(look->headTilt, 0);
    Pass(0.375);
    EXPECT_EQ(look->headTilt, 7);
    // A higher action takes the look away without ending "it", which gets its tilt back when the
    // higher one stops.
    Play("higher");
    EXPECT_EQ(look->headTilt, 0);
    actor->StopActionByName("higher");
    EXPECT_EQ(look->headTilt, 7);
    actor->StopAllChannelAction(true);
    EXPECT_EQ(look->headTilt, 0);
}

TEST_F(ActionElements, ATwistLastsAFrameAndALoopingShakeUntilTheStop)
{
    StartWith(R"({"ActionType": "ChestShake", "TriggerTime": 0.5, "ShakeAngle": 15},
                 {"ActionType": "EntityShake", "TriggerTime": 1, "Loop": true, "MaxTime": 5000, "WeakValue": 0, "Mode": "UpAndDown"})");
    const auto yaw = [&] { return actor->Transform()->Euler().y; };
    actor->SetRotation(engine::FromEuler({0, 90, 0}));
    Play("it");
    // Steps to 0.375, 0.5 and 0.625 s: the twist due at 0.5 turns 90 to 105 for that one frame.
    Pass(0.375);
    EXPECT_NEAR(yaw(), 90, 0.01f);
    Pass(0.125);
    EXPECT_NEAR(yaw(), 105, 0.01f);
    Pass(0.125);
    EXPECT_NEAR(yaw(), 90, 0.01f);

    ZoActionParam again = Wish("it");
    again.restart = true;
    actor->PlayAction(again);
    Pass(0.5);
    // He is turned while the twist is on. The next frame has to give 40, not 25 from taking the 15
    // off, nor the 90 from before.
    actor->SetRotation(engine::FromEuler({0, 40, 0})); // to where it runs now
    Pass(0.125);
    EXPECT_NEAR(yaw(), 40, 0.01f);
    // Now 1.625 s in: the shake that began at 1 still loops, and after the stop the position must
    // be exactly where it was.
    Pass(1);
    EXPECT_TRUE(actor->ShakeComp()->Enable());
    actor->StopActionByName("it");
    EXPECT_FALSE(actor->ShakeComp()->Enable());
    EXPECT_EQ(actor->Position(), engine::vec3(0));
}

/// "a" and "b" begin actions with a twist and "A" and "B" stop them, "." is a frame, "=" faces elsewhere, "+" turns on.
TEST_F(ActionElements, AfterTwistsACharacterFacesAsItWouldWithoutThem)
{
    Start(R"([{"ActName": "a", "mLayer": "SKILL_LAYER", "mLifeTime": 9,
               "Elements": [{"ActionType": "ChestShake", "ShakeAngle": 15}]},
              {"ActName": "b", "mLayer": "STRIKE_LAYER", "mLifeTime": 9,
               "Elements": [{"ActionType": "ChestShake", "ShakeAngle": -20}]}])");
    const auto yaw = [&] { return actor->Transform()->Euler().y; };
    for (const std::string story : {"a.b..", "b.a..", "ab..", "a.a..", "a.bA..", "a.bB..", "abAB", "abBA", "a=..",
                                    "a.=b..", "a.b=..", "a.b.=.", "a+..", "a.+b..", "a.b+..", "a.b=A+.."})
    {
        // What he would face without twists. In "a.b=A+.." it goes from 90 to 40 and then 70,
        // which the final checks expect.
        float facing = 90;
        actor->SetRotation(engine::FromEuler({0, facing, 0}));
        for (const char step : story)
            if (step == '.')
                Pass(0.125);
            else if (step == '=')
                actor->SetRotation(engine::FromEuler({0, facing = 40, 0}));
            else if (step == '+')
            {
                // Turns on from what GetRotation gives, so a twist counted in there would stay in
                // the facing for good.
                actor->SetRotation(engine::FromEuler({0, 30, 0}) * actor->GetRotation());
                facing += 30;
            }
            else if (std::isupper(step))
                actor->StopActionByName(std::string(1, static_cast<char>(std::tolower(step))));
            else
            {
                ZoActionParam wish = Wish(std::string(1, step));
                wish.restart = true;
                ASSERT_TRUE(actor->PlayAction(wish));
                // A twist replaces one still on and is not added to it: in "ab" the second step
                // gives 90 - 20 = 70, not 85.
                EXPECT_NEAR(yaw(), facing + (step == 'a' ? 15 : -20), 0.01f) << story;
            }
        EXPECT_NEAR(yaw(), facing, 0.01f) << story;
        actor->StopAllChannelAction(true);
        EXPECT_NEAR(yaw(), facing, 0.01f) << story;
    }
}

TEST_F(ActionElements, ATwistShowsAlsoOnACharacterWhoIsTurnedInEachFrame)
{
    StartWith(R"({"ActionType": "ChestShake", "ShakeAngle": 15})");
    ASSERT_TRUE(Play("it"));
    // No frame passes between the turns, so each has to show the twist at once, 55 and then 65,
    // while GetRotation keeps to the 40 and 50 that were set.
    for (const float facing : {40, 50})
    {
        actor->SetRotation(engine::FromEuler({0, facing, 0}));
        EXPECT_NEAR(actor->Transform()->Euler().y, facing + 15, 0.01f);
        EXPECT_NEAR(engine::ToEuler(actor->GetRotation()).y, facing, 0.01f);
    }
    Pass(0.25);
    EXPECT_NEAR(actor->Transform()->Euler().y, 50, 0.01f);
}

TEST_F(ActionElements, OnlyTheCurrentActionMovesAnAttachment)
{
    Start(
        R"([{"ActName": "sheathe", "mLayer": "SKILL_LAYER", "Elements": [{"ActionType": "StartOpration", "AttachedNode": "HH_Back"}]},
              {"ActName": "both", "mLayer": "SKILL_LAYER", "Elements": [{"ActionType": "StartOpration"},
                  {"ActionType": "StartOpration", "AttachedNode": "HH_Back"}]},
              {"ActName": "float", "mLayer": "SKILL_LAYER", "Elements": [{"ActionType": "AttachHoming", "TriggerTime": 0.5}]},
              {"ActName": "circle", "mLayer": "SKILL_LAYER", "Elements": [{"ActionType": "AttachSurround"}]},
              {"ActName": "higher", "mLayer": "DEATH_LAYER"}])");
    Play("higher");
    // Plays under "higher", so the weapon stays in the hand until that one stops and "sheathe"
    // becomes current.
    Play("sheathe");
    EXPECT_EQ(Weapon().ParentHangPoint, "HH_RightHandWeapon");
    actor->StopActionByName("higher");
    EXPECT_EQ(Weapon().ParentHangPoint, "HH_Back");
    // Two elements of one action both move the weapon; that the call returns at all is part of the
    // test.
    EXPECT_TRUE(Play("both")); // and comes to an end

    Play("float");
    EXPECT_EQ(Weapon().FollowType, ATTACH_FOLLOW_TYPE::NONE);
    Pass(0.5);
    EXPECT_EQ(Weapon().FollowType, ATTACH_FOLLOW_TYPE::FLOAT);
    Play("circle");
    // Unlike a hide, the move outlasts its action: after the stop the weapon still circles.
    actor->StopAllChannelAction(true);
    EXPECT_EQ(Weapon().FollowType, ATTACH_FOLLOW_TYPE::SURROUND);
    EXPECT_EQ(Weapon().ParentHangPoint, "CC_Stand");
}

TEST_F(ActionElements, AHungActorPlaysAlongAtTheCarriersSpeed)
{
    AddActor("fan", R"([{"ActName": "open", "mLayer": "SKILL_LAYER", "IsLoop": true},
                        {"ActName": "shut", "mLayer": "STANDBY_LAYER", "mLifeTime": 0,
                         "Elements": [{"ActionType": "AnimationQueue", "Animation": "run", "isOpenAtEnd": true}]}])");
    StartWith(R"({"ActionType": "EntityAttachAction", "mLogicBar": "open"},
                 {"ActionType": "EntityAttachAction", "TriggerTime": 1, "mPlayOrStop": false, "mLayer": "STANDBY_LAYER"})");
    Equip(actor, "fan.mod.bytes");
    // The fan has to be loaded and playing its own "shut" before the test can see that stopped.
    ASSERT_TRUE(RunUntil([&] { return Weapon().ChildEntity && Weapon().ChildEntity->IsActionPlaying(Hash("shut")); }));
    const Actor fan = Weapon().ChildEntity;

    Play("it");
    // At double speed 0.5 s of time is 1 s of "it", when the second element stops the standby
    // layer. After 1 s "it" reaches its end, which stops "open" although that loops.
    actor->ResetActionAnimSpeed(Hash("it"), 2);
    ASSERT_TRUE(fan->IsActionPlaying(Hash("open")));
    EXPECT_EQ(fan->ActionMan()->GetAction(Hash("open"))->SpeedRatio, 2);
    Pass(0.5);
    EXPECT_FALSE(fan->IsActionPlaying(Hash("shut")));
    Pass(0.5);
    EXPECT_FALSE(fan->IsActionPlaying(Hash("open")));
}

TEST_F(ActionElements, InTheEditorAClipLeadsTheCameraRoundTheHero)
{
    files["dolly.anim"] = R"({"tracks": [{"channel": "Position", "times": [0, 1], "values": [0, 0, 0,  0, 0, 8]}]})";
    StartWith(R"({"ActionType": "CameraCurve"})");
    const auto camera = engine::Node::New("camera");
    for (engine::Node* other : engine::Node::FindAllWithTag("MainCamera"))
        other->Tag("");
    camera->Tag("MainCamera");
    auto* const data = actor->ActionMan()->GetActionByName("it")->GetActionData<ZoActionCameraAnimationData>();
    data->AniName(Path("dolly.anim"));
    data->RotWithM = true;
    // Facing 90 degrees turns the clip's path of 8 along z into world x, which the checks on x
    // below rely on.
    actor->Transform()->Euler({0, 90, 0});

    Play("it");
    Pass(2);
    EXPECT_EQ(camera->GetTransform().Position(), engine::vec3(0));

    ZoEngineRoot::SetEditor(true);
    ZoCameraAnimationAction::HeroObj(actor->Stellet());
    Play("it");
    Pass(1.75);
    // Put back before the checks, as the setting is static and would reach other tests.
    ZoEngineRoot::SetEditor(false);
    EXPECT_GT(camera->GetTransform().Position().x, 6);
    EXPECT_NEAR(camera->GetTransform().Forward().x, 1, 0.01f);
    EXPECT_FALSE(ZoCameraAnimationAction::RelativeP);
    engine::DestroyNow(camera);
}

TEST_F(ActionElements, ANodeGetsItsClipWhateverOthersWaitFor)
{
    Start("[]");
    const auto one = engine::Node::New("one"), other = engine::Node::New("other");
    EXPECT_TRUE(ZoEngineUtil::PlayAnimByPathName(Path("run.anim"), one, false));
    EXPECT_TRUE(ZoEngineUtil::PlayAnimByPathName(Path("run.anim"), other, false));
    // Takes the place of the clip that "one" still waits for, without touching the wait of "other"
    // for that same clip.
    EXPECT_TRUE(ZoEngineUtil::PlayAnimByPathName(Path("walk.anim"), one, false));
    EXPECT_FALSE(ZoEngineUtil::IsAnimationPlay(other, ""));
    Tick(2);
    EXPECT_TRUE(ZoEngineUtil::IsAnimationPlay(other, "") && ZoEngineUtil::IsAnimationPlay(one, Path("walk.anim")));

    ZoEngineUtil::PlayAnimByPathName(Path("run.anim"), one, false);
    Tick(2);
    EXPECT_EQ(References("run.anim"), 1);
    // A stop gives false for a clip that is already playing, and true below for one that was asked
    // for with no frame since; that one must not start later.
    EXPECT_FALSE(ZoEngineUtil::StopAnimByPathName(Path("run.anim"), one));
    ZoEngineUtil::PlayAnimByPathName(Path("cast.anim"), one, false);
    EXPECT_TRUE(ZoEngineUtil::StopAnimByPathName(Path("cast.anim"), one));
    EXPECT_FALSE(ZoEngineUtil::PlayAnimByPathName(Path("none.anim"), one, false));
    Tick(2);
    EXPECT_FALSE(ZoEngineUtil::IsAnimationPlay(one, ""));

    const engine::Ref<engine::Node> camera = ZoEngineRoot::ZoCamera()->GetMainCameraStellet();
    ZoEngineUtil::PlayAnimByPathName(Path("run.anim"), camera, false);
    Tick(2);
    for (const char* clip : {"run.anim", "walk.anim"}) // one that has played in the last scene, and one that loads
    {
        // "walk" is asked for just before the scene is left, so no frame has passed to start it,
        // while "run" has played. Either must play when asked for again afterwards.
        if (clip == std::string("walk.anim"))
            ZoEngineUtil::PlayAnimByPathName(Path(clip), camera, false);
        ZoEngineRoot::ZoCamera()->OnLeaveScene();
        EXPECT_TRUE(ZoEngineUtil::PlayAnimByPathName(Path(clip), camera, false));
        Tick(2);
        EXPECT_TRUE(ZoEngineUtil::IsAnimationPlay(camera, Path(clip))) << clip;
    }

    // Gives up the clips still held, so that none of the three stays referenced.
    ZoObjectAnimation::Destroy();
    EXPECT_EQ(References("run.anim") + References("walk.anim") + References("cast.anim"), 0);
    engine::DestroyNow(one);
    engine::DestroyNow(other);
}

} // namespace action_body
