/*
 * Drives an animator over a root with two bones and reads the bones' x to see which clip, or which
 * mix of clips, is shown. Most tests put sliding clips into the override controller under a
 * layer's name, start a state, and let time pass through whole engine frames or through direct
 * updates of the animator. "RunLayer" is the clip of the state "active0" in the run layer, and
 * "RunLayer1" that of "active1". Where a clip slides from 0 to 4 in a second, x is four times the
 * clip's time.
 */
#include "animation/controllers.h"
#include "engine/animation/animator.h"
#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/rendering/device.h"
#include "engine/rendering/renderers/renderer.h"
#include "rendering/keepingdevice.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace
{

constexpr int STANDBY_LAYER = 1, RUN_LAYER = 3;

/// A root with the bones "Hip" and "Hip/Arm", which rest at x = 7 and x = 9.
class Animating : public testing::Test
{
protected:
    Animating()
    {
        Frame::Run(0); // the first one takes no time
        hip->Parent(root);
        arm->Parent(hip);
        // No clip below holds the hip at 7, so a hip at 7 has gone back to its rest pose.
        hip->GetTransform().LocalPosition({7, 0, 0});
        arm->GetTransform().LocalPosition({9, 0, 0});
        clips->Base(CharacterController());
        animator->Controller(clips);
    }
    ~Animating() override { Frame::End(); }

    float Hip() const { return hip->GetTransform().LocalPosition().x; }
    float Arm() const { return arm->GetTransform().LocalPosition().x; }
    static void Frames(int count, double seconds = 0.05)
    {
        while (count-- > 0)
            Frame::Run(seconds);
    }

    Ref<Node> root = Node::New("Root"), hip = Node::New("Hip"), arm = Node::New("Arm");
    Ref<Animator> animator = root->Add<Animator>();
    Ref<OverrideController> clips = Make<OverrideController>();
};

TEST_F(Animating, TimeKeepsCountingWhetherTheClipLoopsOrNot)
{
    // Nine frames of 0.25 s make 2.25 lengths of the clip. Looping, it is a quarter into its third
    // round, at 4 * 0.25 = 1. Otherwise it stays at its end, 4, while the time counts on.
    for (const auto& [loops, place] : {std::pair{true, 1.0f}, {false, 4.0f}})
    {
        clips->Set("RunLayer", SlideClip("run", "Hip", 0, 4, 1, loops));
        animator->Play("active0", RUN_LAYER);
        Frames(9, 0.25);
        EXPECT_NEAR(animator->CurrentState(RUN_LAYER).normalisedTime, 2.25f, 1e-4f);
        EXPECT_NEAR(Hip(), place, 1e-4f);
    }
    animator->Float("RunLayer_Speed", 2);
    // NAN must leave the speed at 2. From a start at 0.25 the update then adds 0.125 * 2, which
    // gives a time of 0.5 and a hip at 2.
    animator->Float("RunLayer_Speed", NAN);
    animator->Play(NameHash("RunLayer.active0"), RUN_LAYER, 0.25f);
    animator->Update(0.125f);
    EXPECT_EQ(animator->CurrentState(RUN_LAYER).speed, 2);
    EXPECT_FLOAT_EQ(Hip(), 2);
}

TEST_F(Animating, NoBoneJumpsWhenAThirdClipCutsIntoAFade)
{
    clips->Set("StandbyLayer", SlideClip("stand", "Hip/Arm", 9, 9));
    animator->Play("active0", STANDBY_LAYER);
    clips->Set("RunLayer", SlideClip("a", "Hip", 0, 0));
    animator->CrossFade("active0", RUN_LAYER, 0);
    Frames(1);
    float hipWas = Hip(), armWas = Arm();
    const auto run = [&](int frames)
    {
        while (frames-- > 0)
        {
            Frames(1, 0.01);
            // std::exchange hands back the last value and stores the present one, so each frame is
            // compared with the one before. The arm's fade from 9 to 2 takes 50 such frames, about
            // 0.14 each, so 0.3 lets a smooth fade through but not a jump.
            ASSERT_NEAR(Hip(), std::exchange(hipWas, Hip()), 0.3f);
            ASSERT_NEAR(Arm(), std::exchange(armWas, Arm()), 0.3f);
        }
    };
    clips->Set("RunLayer1", SlideClip("b", "Hip/Arm", 2, 2));
    animator->CrossFade("active1", RUN_LAYER, 0.5f);
    run(25);
    // Halfway through the fade the old state is still the current one.
    EXPECT_TRUE(animator->CurrentState(RUN_LAYER).Is("active0"));
    clips->Set("RunLayer", SlideClip("c", "Hip", -5, -4));
    animator->CrossFade("active0", RUN_LAYER, 0.5f);
    // When the third clip cuts in, the state that was fading in becomes the current one, though
    // its fade never ended.
    EXPECT_TRUE(animator->CurrentState(RUN_LAYER).Is("active1"));
    // 1.1 s is past both the fade and the end of the slide, so the hip stays at -4. The new clip
    // does not move the arm, which is back at 9.
    run(110);
    EXPECT_FLOAT_EQ(Hip(), -4);
    EXPECT_FLOAT_EQ(Arm(), 9);
}

TEST_F(Animating, AFadeTurnsTheShortWay)
{
    const auto turned = [](float sign) // both signs are the same rotation
    {
        return Make<Clip>("turned", 1.0f,
                          std::vector{Track{"Hip", Channel::Rotation, {0}, {vec4(0, 0.6f, 0, 0.8f) * sign}}});
    };
    clips->Set("RunLayer", turned(1));
    clips->Set("RunLayer1", turned(-1));
    animator->Play("active0", RUN_LAYER);
    Frames(1);
    animator->CrossFade("active1", RUN_LAYER, 0.5f);
    for (int frame = 0; frame < 12; ++frame)
    {
        Frames(1);
        // Mixing the two quaternions as they stand would take y from 0.6 through 0 to -0.6, a
        // visible swing between two equal poses. Twelve frames of 0.05 s cover the whole fade.
        EXPECT_NEAR(std::abs(hip->GetTransform().LocalRotation().y), 0.6f, 0.01f);
    }
}

TEST_F(Animating, TwoFadesBetweenTwoUpdatesStartFromWhatWasShown)
{
    clips->Set("RunLayer", SlideClip("a", "Hip", 1, 1));
    animator->Play("active0", RUN_LAYER);
    animator->Update(0);
    clips->Set("RunLayer1", SlideClip("b", "Hip", 50, 50));
    animator->CrossFade("active1", RUN_LAYER, 1);
    clips->Set("RunLayer", SlideClip("c", "Hip", 11, 11));
    animator->CrossFade("active0", RUN_LAYER, 1);
    animator->Update(0.1f);
    // After a tenth of the fade from 1 to 11 the hip is at 2. The clip at 50 was never shown, and
    // a fade starting from it would be at about 46.
    EXPECT_NEAR(Hip(), 2, 1e-4f);
}

TEST_F(Animating, StopsAreLookedAtInUpdatesOnlyAndEndInTheRestPose)
{
    clips->Set("RunLayer", SlideClip("run", "Hip", 0, 4));
    animator->Bool("RunLayer_Imm", true);
    // Set and cleared between two updates, the bool is never seen, so the clip starts as if
    // nothing had happened, at its middle.
    animator->Bool("RunLayer_Imm", false);
    animator->CrossFade("active0", RUN_LAYER, 0, 0.5f);
    animator->Update(0);
    EXPECT_FLOAT_EQ(Hip(), 2);

    // With a speed of 0 the clip stays at 2, so the movement that follows is only the fade to the
    // rest pose. At 4.5 it is halfway from 2 to 7 after 0.1 s.
    animator->Float("RunLayer_Speed", 0);
    animator->Bool("RunLayer", true);
    animator->Update(0.1f);
    EXPECT_NEAR(Hip(), 4.5f, 1e-4f);
    EXPECT_TRUE(animator->CurrentState(RUN_LAYER).Is("active0"));
    animator->Bool("RunLayer_Imm", true);
    animator->Update(0);
    EXPECT_TRUE(animator->CurrentState(RUN_LAYER).Is("stop"));
    EXPECT_EQ(Hip(), 7);

    // A stop that comes while the state fades in.
    animator->Bool("RunLayer_Imm", false);
    // The bool "RunLayer" is still true from above. It stops the state within 0.25 s, long before
    // its fade of one second is over.
    animator->CrossFade("active0", RUN_LAYER, 1);
    EXPECT_TRUE(animator->CurrentState(RUN_LAYER).Is("active0"));
    Frames(5);
    EXPECT_TRUE(animator->CurrentState(RUN_LAYER).Is("stop"));
}

TEST_F(Animating, HidingLosesStatesButNotClipsOrTheRestPose)
{
    const Ref<Clip> run = SlideClip("run", "Hip", 0, 4);
    clips->Set("RunLayer", run);
    // Hiding must have the same effect whether the animator was enabled or had been disabled
    // before.
    for (const bool isEnabled : {true, false})
    {
        animator->Play("active0", RUN_LAYER);
        animator->Float("RunLayer_Speed", 3);
        animator->Update(0.1f);
        animator->Enable(isEnabled);
        root->Activate(false);
        EXPECT_FALSE(animator->IsInitialised());
        if (!isEnabled)
            Frames(1);
        root->Activate(true);
        animator->Enable(true);
        // The state and the speed of 3 are gone, and the speed is back at its default of 1.
        EXPECT_TRUE(animator->CurrentState(RUN_LAYER).Is("stop"));
        EXPECT_EQ(animator->Float("RunLayer_Speed"), 1);
        Frames(1);
        EXPECT_EQ(Hip(), 7);
    }
    animator->Play("active0", RUN_LAYER, 0.5f);
    animator->Update(0);
    EXPECT_EQ(animator->CurrentClip(RUN_LAYER), run);

    // The twin is cloned while the hip is at 2. That its stop leads to 7 shows that it has the
    // original's rest pose and does not take the place it was cloned in for one.
    const Ref<Node> twin = Clone(root);
    twin->Get<Animator>()->Play("active0", RUN_LAYER);
    twin->Get<Animator>()->Update(0);
    twin->Get<Animator>()->Play("stop", RUN_LAYER);
    twin->Get<Animator>()->Update(0);
    EXPECT_EQ(twin->Find("Hip")->GetTransform().LocalPosition().x, 7);
}

TEST_F(Animating, DisabledItStandsStillAndGoesOnFromThere)
{
    clips->Set("RunLayer", SlideClip("run", "Hip", 0, 4));
    animator->Play("active0", RUN_LAYER);
    Frames(5);
    animator->Enable(false);
    Frames(60);
    // Five frames of 0.05 s were played, and the 60 while disabled added nothing. Five more then
    // lead to 0.5 and a hip at 2.
    EXPECT_NEAR(animator->CurrentState(RUN_LAYER).normalisedTime, 0.25f, 1e-5f);
    animator->Enable(true);
    Frames(5);
    EXPECT_NEAR(Hip(), 2, 1e-4f);
}

TEST_F(Animating, WhatIsMissingOrDestroyedDoesNoHarm)
{
    const Console::Recording console;
    animator->Play("fly", RUN_LAYER);
    animator->CrossFade("active0", 99, 1);
    EXPECT_EQ(console.Count("has no state"), 2);
    EXPECT_EQ(animator->CurrentState(99).nameHash, 0);

    const Ref<Clip> run = SlideClip("run", "Hip", 0, 4);
    clips->Set("RunLayer", run);
    // There is no bone "Hip/Tail", so this track has nothing to move.
    clips->Set("StandbyLayer", SlideClip("wag", "Hip/Tail", 0, 4));
    clips->Set("BaseLayer", SlideClip("wave", "Hip/Arm", 0, 4));
    // Neither a fade of NAN nor a start at INFINITY may reach the bones.
    for (const int layer : {0, STANDBY_LAYER, RUN_LAYER})
        animator->CrossFade("active0", layer, NAN, INFINITY);
    Frames(1);
    // The clip and a bone go while both are in use. The next frame has to leave them out, and the
    // hip returns to rest.
    DestroyNow(run);
    DestroyNow(arm);
    Frames(1);
    EXPECT_EQ(Hip(), 7);
    DestroyNow(clips);
    Frames(1);
    EXPECT_FALSE(animator->Controller());
    EXPECT_EQ(animator->LayerCount(), 0);
}

TEST_F(Animating, MasksExitTimesAndBoolsThatClearThemselves)
{
    const Track hips{"Hip", Channel::Position, {0}, {{1, 0, 0, 0}}}, arms{"Hip/Arm", Channel::Position, {}, {vec4(2)}};
    const auto both = Make<Clip>("both", 1.0f, std::vector{hips, arms});
    // The first transition has no source state and leads to "idle" from any state when "Stop" is
    // set. The second goes from "enter" to "loop" without a fade when the clip has played once.
    const Controller::Layer layer{"Up",
                                  {{"idle"}, {"enter", both}, {"loop", both}},
                                  {{"", "idle", {{"Stop"}}}, {"enter", "loop", {}, 0, 1}},
                                  "Arms"};
    animator->Controller(Make<Controller>(std::vector{layer}, std::vector<Controller::Parameter>{{"Stop", 0, true}},
                                          std::vector<Controller::Mask>{{"Arms", {"Hip/Arm"}}}));
    animator->Bool("Stop", true);
    // This frame uses up "Stop", which clears itself. Were it still set, it would send "enter"
    // back to "idle".
    Frames(1);
    animator->Play("enter");
    Frames(19);
    EXPECT_TRUE(animator->CurrentState(0).Is("Up.enter"));
    // The clip moves both bones, but the mask lets only the arm through. The hip keeps its rest
    // pose.
    EXPECT_EQ(std::pair(Hip(), Arm()), std::pair(7.0f, 2.0f));
    // After 19 frames the time was 0.95, and two more take it past the exit time of 1.
    Frames(2);
    EXPECT_TRUE(animator->CurrentState(0).Is("loop"));
    EXPECT_THROW(Controller({{"Up", {{"idle"}}, {{"idle", "nowhere"}}}}), std::runtime_error);
}

TEST_F(Animating, BehavioursHearOfFadesAndMayDestroyTheAnimator)
{
    struct Diary : StateBehaviour
    {
        void Entered(Animator&, const StateInfo& state, int) override { text += state.Is("a") ? "+a" : "+b"; }
        void Left(Animator& animator, const StateInfo& state, int) override
        {
            text += state.Is("a") ? "-a" : "-b";
            // The node dies while its animator is still calling out, so the animator must not
            // touch itself after this returns.
            DestroyNow(animator.GetNode());
        }
        std::string text;
    };
    const auto diary = Make<Diary>();
    animator->Controller(Make<Controller>(
        std::vector<Controller::Layer>{{"Base", {{"a", nullptr, "", "", {diary}}, {"b", nullptr, "", "", {diary}}}}}));
    animator->CrossFade("b", 0, 0.12f);
    // A fade of 0.12 s is not over after 0.1 s. "b" is entered when the fade begins, but "a" is
    // left only when it ends, in the third frame.
    Frames(2);
    EXPECT_EQ(diary->text, "+a+b");
    Frames(2);
    EXPECT_EQ(diary->text, "+a+b-a");
    EXPECT_FALSE(root);
}

TEST_F(Animating, OffScreenItDoesAsItsCullingSays)
{
    KeepingDevice::Start();
    arm->Add<MeshRenderer>();
    clips->Set("RunLayer", SlideClip("run", "Hip", 0, 1));
    animator->Play("active0", RUN_LAYER);
    Frames(2, 0.1);
    EXPECT_NEAR(Hip(), 0.1f, 1e-5f); // the first pose is always written
    // The time stands at 0.2 by now and stays there while culling is Stop. One frame of
    // AlwaysAnimate then leads to 0.3.
    animator->culling = AnimatorCulling::Stop;
    Frames(3, 0.1);
    animator->culling = AnimatorCulling::AlwaysAnimate;
    Frames(1, 0.1);
    EXPECT_NEAR(Hip(), 0.3f, 1e-5f);
    animator->culling = AnimatorCulling::KeepTime;
    // The time goes on to 0.5 unseen, while the bone is left at 0.3.
    Frames(2, 0.1);
    EXPECT_NEAR(Hip(), 0.3f, 1e-5f);
    animator->Enable(false); // it stands where it has come
    EXPECT_NEAR(Hip(), 0.5f, 1e-5f);
    // Takes the device away again, so that the next test does not find it.
    Device::Current(nullptr);
}

TEST_F(Animating, ComingBackIntoViewItMovesAtOnce)
{
    KeepingDevice::Start();
    const Ref<Mesh> mesh = Make<Mesh>();
    mesh->Vertices({{-1, -1, 0}, {0, 1, 0}, {1, -1, 0}});
    for (const Ref<Node>& node : {root, arm})
    {
        node->Add<MeshFilter>()->Mesh(mesh);
        node->Add<MeshRenderer>()->shadowCasting = node == root ? ShadowCasting::On : ShadowCasting::ShadowsOnly;
    }
    const Ref<Camera> camera = Node::New("Camera")->Add<Camera>();
    camera->GetTransform().Position({0, 0, -10});
    clips->Set("RunLayer", SlideClip("run", "Hip", 0, 1));
    animator->Play("active0", RUN_LAYER);
    Frames(2, 0.01);
    // Turned by half a circle, the camera has the meshes behind it.
    camera->GetTransform().Euler({0, 180, 0});
    Frames(10, 0.01);
    const float unseen = Hip();
    Frames(1, 0.01);
    EXPECT_EQ(Hip(), unseen);
    camera->GetTransform().Euler({0, 0, 0});
    Frames(2, 0.01); // the first one draws it where it stands
    // The time went on out of view: 2 + 10 + 1 + 2 frames of 0.01 s make 0.15.
    EXPECT_NEAR(Hip(), 0.15f, 1e-5f);
    Device::Current(nullptr);
}

} // namespace
