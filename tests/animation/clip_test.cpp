/*
 * Plays short clips on a node through ClipPlayer, Armature and CrowdPlayer and checks the pose
 * they leave. The fixture holds a node with a player; its tests add clips, run frames of a fixed
 * length and compare x with the place the clip should have reached. The sliding clips last one
 * second, so a frame of 0.25 s is a quarter of the way.
 */
#include "animation/controllers.h"
#include "engine/animation/armature.h"
#include "engine/animation/clipplayer.h"
#include "engine/animation/crowdplayer.h"
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "engine/rendering/light.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace
{

class PlayingClips : public testing::Test
{
protected:
    PlayingClips() { Frame::Run(0); } // the first one takes no time
    // The time scale is global, so a test that stops time would leave it stopped for the next one.
    ~PlayingClips() override
    {
        Time::Scale(1);
        Frame::End();
    }
    float X() const { return node->GetTransform().LocalPosition().x; }

    Ref<Node> node = Node::New("Door");
    Ref<ClipPlayer> player = node->Add<ClipPlayer>();
};

TEST_F(PlayingClips, OneAtATimeAndTheLastPoseStays)
{
    player->Add(SlideClip("open", "", 0, 4), "Door/open");
    player->Add(SlideClip("shut", "", 4, 0), "shut");
    EXPECT_FALSE(player->Play("slam"));
    EXPECT_FALSE(player->Play());
    EXPECT_TRUE(player->Play("Door/open"));
    Frame::Run(0.25);
    // Playing a clip that already plays doesn't start it again: two frames make 0.5 s, and half of
    // the way from 0 to 4 is 2.
    player->Play("Door/open");
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(X(), 2);
    player->Play("shut");
    EXPECT_FALSE(player->IsPlaying("Door/open"));
    for (int i = 0; i < 5; ++i)
        Frame::Run(0.25);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(X(), 0);
    player->Play("shut");
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(X(), 3);
    player->Stop("shut");
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(X(), 3);
    EXPECT_EQ(player->NormalisedTime("shut"), 0);
}

TEST_F(PlayingClips, ByHandWhileTimeStands)
{
    player->DefaultClip(SlideClip("open", "", 0, 4));
    Time::Scale(0);
    ASSERT_TRUE(player->Play());
    player->NormalisedTime("open", 0.75f);
    player->Sample();
    EXPECT_FLOAT_EQ(X(), 3);
    node->Activate(false);
    EXPECT_FALSE(player->Play());
    // Activating the node starts the default clip from its beginning, and as time stands, x stays
    // 0.
    node->Activate(true);
    Frame::Run(0.25);
    EXPECT_TRUE(player->IsPlaying("open"));
    EXPECT_EQ(X(), 0);
    DestroyNow(player->DefaultClip());
    Frame::Run(0.25);
    EXPECT_FALSE(player->IsPlaying() || player->Find("open"));
}

TEST_F(PlayingClips, StepsTurnsAndFields)
{
    const Light* light = node->Add<Light>();
    // Two position keys share 0.5 s, so x jumps from 1 to 5 there. A negated quaternion is the
    // same rotation, but a blend that ignored the sign would be half a turn away in the middle.
    // The field has no times: its two values span the whole second, so green is 0.5 halfway. The
    // track of a node that doesn't exist must not disturb the others.
    const std::vector<Track> tracks{
        {"", Channel::Position, {0, 0.5f, 0.5f}, {vec4(1), vec4(1), vec4(5)}},
        {"", Channel::Rotation, {0, 1}, {AsKey(FromEuler({0, -10, 0})), -AsKey(FromEuler({0, 10, 0}))}},
        {"", Channel::Field, {}, {vec4(1), vec4(0)}, "Light", "color.g"},
        {"Nobody", Channel::Euler, {}, {vec4(0), vec4(720)}}};
    player->Add(Make<Clip>("all", 0.0f, tracks), "all");
    player->Play("all");
    Frame::Run(0.25);
    EXPECT_EQ(X(), 1);
    Frame::Run(0.25);
    EXPECT_EQ(X(), 5);
    EXPECT_TRUE(Near(node->GetTransform().LocalRotation(), IDENTITY));
    EXPECT_EQ(light->color, (Color{1, 0.5f, 1, 1}));
}

TEST_F(PlayingClips, AFigurePlaysWheneverItIsShownFromItsPartsOwnPlaces)
{
    const Ref<Node> hat = Node::New("Hat"), arm = Node::New("Arm");
    hat->Parent(node), arm->Parent(node);
    hat->GetTransform().LocalPosition({0, 7, 0});
    const auto at = [](const Node& part) { return part.GetTransform().LocalPosition(); };
    player->Add(SlideClip("breathe", "Arm", 0, 4, 1, true), "breathe");
    player->Add(SlideClip("greet", "Hat", 5, 9), "greet");
    node->Activate(false);
    Armature* const figure = node->Add<Armature>();
    figure->animationName = "breathe";
    EXPECT_FALSE(figure->Play());
    node->Activate(true);
    Frame::Run(0.25);
    EXPECT_EQ(at(*arm).x, 1);

    // A new clip starts from the parts' own places, so the arm is back at 0 while the hat is at 5
    // + 4 * 0.25 = 6.
    EXPECT_TRUE(figure->Play("greet"));
    Frame::Run(0.25);
    EXPECT_EQ(std::pair(at(*arm), at(*hat).x), std::pair(vec3(0), 6.0f));
    const Ref<Node> twin = Clone(node);
    EXPECT_EQ(at(*twin->Find("Hat")), vec3(0, 7, 0)) << "a copy of one that plays has its pose for good";
    EXPECT_FALSE(figure->Play("sing"));
    EXPECT_EQ(figure->Playing(), "greet");
    for (int frame = 0; frame < 3; ++frame)
        Frame::Run(0.3);
    EXPECT_EQ(figure->Playing(), "");

    node->Activate(false), node->Activate(true);
    EXPECT_EQ(std::pair(figure->Playing(), at(*hat)), std::pair(std::string("breathe"), vec3(0, 7, 0)));
    Time::Scale(0);
    Frame::Run(0.25);
    EXPECT_EQ(at(*arm).x, 0);
}

TEST(Clips, RefuseKeysThatDontFit)
{
    for (const Track& track : std::vector<Track>{{"A", Channel::Position, {}, {}},
                                                 {"A", Channel::Position, {0, 1}, {vec4(0)}},
                                                 {"A", Channel::Position, {1, 0}, {vec4(0), vec4(0)}},
                                                 {"A", Channel::Scale, {0}, {vec4(NAN)}}})
        EXPECT_THROW(Clip("bad", 1, {track}), std::runtime_error);
}

TEST_F(PlayingClips, TheCrowdPlayerFadesByName)
{
    CrowdPlayer* crowd = node->Add<CrowdPlayer>();
    crowd->clips = {SlideClip("walk", "", 0, 4, 1, true), SlideClip("eat", "", 10, 10)};
    crowd->Speed(2);
    crowd->CrossFade("walk", 0.3f);
    // Neither an empty nor an unknown name interrupts the walk. At double speed 0.25 s reach its
    // middle, x = 2, in full weight, since there is nothing to fade from.
    crowd->CrossFade("", 0);
    crowd->CrossFade("fly", 0);
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(X(), 2);
    crowd->Speed(0);
    // The fade goes on at speed 0: halfway through it, the walk held at 2 and the other clip at 10
    // blend to 6.
    crowd->CrossFade("eat", 0.5f);
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(X(), 6);
    crowd->Stop();
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(X(), 6);
}

} // namespace
