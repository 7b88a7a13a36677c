/*
 * Checks how a figure's neck, head and eyes turn to the camera that shows it, by running frames of
 * a set length and reading angles. A figure is built from packed JSON and gets helper nodes on its
 * bones while it is still at rest; then a camera is placed at some yaw around its head. The
 * turning happens in frames, so the tests run some between moving a camera and reading the angles.
 * The time scale and the current device outlive a test, so a test that changes one puts it back.
 */
#include "engine/animation/look.h"

#include "engine/assets/nodetree.h"
#include "engine/assets/packasset.h"
#include "engine/assets/packedfields.h"
#include "engine/core/finite.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/physics/rigidbody.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/renderers/renderer.h"
#include "rendering/keepingdevice.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace
{

/// Its bones have an artist's axes.
constexpr char FIGURE[] = R"({"name": "Figure", "layer": 13, "components": [
    {"type": "LookAnimator", "eyes": [{"node": "Chest/Bip001 Neck/Bip001 Head/Eye"}]}], "children": [
    {"name": "Chest", "position": [0, 1, 0], "euler": [0, 0, 90], "children": [
        {"name": "Bip001 Neck", "position": [0.3, 0, 0], "euler": [0, 90, 0], "children": [
            {"name": "Bip001 Head", "euler": [20, 0, 0], "components": [
                {"type": "RigidBody", "isKinematic": true, "usesGravity": false}, {"type": "SphereCollider"}],
             "children": [{"name": "Eye", "euler": [90, 0, 0]}]}]}]}]})";

/// Shows where a bone points that now points along +z.
Transform& AddNose(Node& bone)
{
    const Ref<Node> nose = Node::New("Nose");
    nose->Parent(&bone);
    // Set after the parenting, so that the nose's local rotation takes up the bone's own axes.
    // From then on its world rotation is just how far the bone has turned since.
    nose->GetTransform().Rotation(IDENTITY);
    return nose->GetTransform();
}

// Degrees from +z towards +x, so a nose along (1, 0, 0) gives 90; how far up or down it points
// doesn't count.
float YawOf(const Transform& nose)
{
    const vec3 way = nose.Forward();
    return glm::degrees(std::atan2(way.x, way.z));
}

Ref<Node> NewFigure()
{
    const std::string content = PackAsset("x.prefab", FIGURE).content;
    PackedReader reader(content);
    const Ref<Node> model = Make<Node>();
    NodeTree::Read(reader, *model);
    return Clone(model);
}

// Members are initialized in the order they stand here: the node before the references into it,
// and the noses while the bones are still at rest, so that a yaw of 0 means unturned. The
// references are good only as long as the node lives.
struct Figure
{
    Ref<Node> node = NewFigure();
    LookAnimator& look = *node->Get<LookAnimator>();
    Node &neck = *node->Find("Chest/Bip001 Neck"), &head = *neck.Find("Bip001 Head"), &eye = *head.Find("Eye");
    const Transform &neckNose = AddNose(neck), &headNose = AddNose(head), &eyeNose = AddNose(eye);
};

class Looking : public testing::Test
{
protected:
    Looking()
    {
        Frame::Run(0); // the first one takes no time
        camera->GetNode()->Tag("MainCamera");
    }
    ~Looking() override { Frame::End(); }

    /// Puts a camera that many degrees to the right of where the figure looks.
    static void Place(Camera& camera, const Figure& figure, float yaw, float distance = 5)
    {
        const vec3 head = figure.head.GetTransform().Position();
        // Yaw 90 and distance 5 give a place 5 along +x from the head. The height is the head's
        // own, so only a turn to the side is asked for.
        camera.GetTransform().Position(head + FromEuler({0, yaw, 0}) * vec3(0, 0, distance));
        camera.GetTransform().LookAt(head);
    }
    static void Run(double seconds, int rate = 60)
    {
        // Rounded, so that a product just below a whole number loses no frame: 0.15 s are 3 frames
        // at a rate of 20 and 21 at 140.
        for (int frame = 0; frame < std::lround(seconds * rate); ++frame)
            Frame::Run(1.0 / rate);
    }

    Ref<Camera> camera = Node::New("Camera")->Add<Camera>();
};

TEST_F(Looking, TurnsNeckAndHeadToThePlayerTheSameAtEveryFrameRate)
{
    for (const vec3 place : {vec3(0), vec3(2000, 0, -500)})
        for (const int rate : {20, 140})
        {
            const Figure figure;
            figure.node->GetTransform().Position(place);
            Place(*camera, figure, -40);
            // Half of the 40 degrees is done by now, in 3 long frames or in 21 short ones. Easing
            // by a fixed share per frame would give two different angles.
            Run(0.15, rate);
            EXPECT_NEAR(YawOf(figure.headNose), -20, 0.5f) << rate;
            Run(2, rate);
            EXPECT_NEAR(YawOf(figure.headNose), -40, 0.1f) << rate;
            // The head hangs on the neck, so its yaw of -40 is the neck's -20 and another -20 of
            // its own.
            EXPECT_NEAR(YawOf(figure.neckNose), -20, 0.1f) << rate;
            EXPECT_TRUE(Near(figure.headNose.Up(), {0, 1, 0}));

            // Straight behind is out of reach, so the figure looks ahead again instead of stopping
            // at its limit.
            Place(*camera, figure, 180);
            Run(2, rate);
            EXPECT_NEAR(YawOf(figure.headNose), 0, 0.1f) << rate;
            DestroyNow(figure.node);
        }
}

TEST_F(Looking, TheEyesGoFirstAndNotTooFar)
{
    const Figure figure;
    Place(*camera, figure, 70);
    float most = 0;
    // The eye's yaw contains the head's, so the difference is the turn within the head.
    const auto eyesAhead = [&] { return YawOf(figure.eyeNose) - YawOf(figure.headNose); };
    Run(0.1);
    EXPECT_GT(eyesAhead(), YawOf(figure.headNose));
    // Single frames, because the largest angle lies somewhere on the way and a longer run would
    // step over it.
    for (int frame = 0; frame < 120; ++frame)
    {
        Run(1.0 / 60);
        most = std::max(most, eyesAhead());
    }
    EXPECT_LE(most, 25.01f);
    // The head has arrived at 70 itself, which leaves the eyes in their middle.
    EXPECT_NEAR(eyesAhead(), 0, 0.1f);
}

TEST_F(Looking, LooksIntoTheCameraThatShowsIt)
{
    const Ref<Camera> other = Node::New("Other")->Add<Camera>();
    const Figure figure;
    const struct
    {
        const char* what;
        float main, other; // degrees
        // For the main camera. The figure is on layer 13, so a mask of 1, which has only bit 0,
        // leaves it out and lets the other camera decide.
        std::uint32_t mask;
        bool isMirror;
        float goal;
    } cases[] = {
        {"the main camera counts", 30, -30, ~0u, false, 30},
        {"a dialog's own camera", 30, -30, 1, false, -30},
        {"a mirror is nobody", 30, -30, 1, true, 0},
        {"out of the head's reach", 80, -30, ~0u, false, 0},
    };
    for (const auto& [what, main, second, mask, isMirror, goal] : cases)
    {
        Place(*camera, figure, main);
        Place(*other, figure, second);
        camera->cullingMask = mask;
        // Undoes the mirror of an earlier case, and has to come before the matrix is read below,
        // which would otherwise be mirrored again.
        other->TakeBackWorldToCamera();
        if (isMirror)
            other->WorldToCamera(Matrix(vec3(0), IDENTITY, {-1, 1, 1}) * other->WorldToCamera());
        Run(3);
        EXPECT_NEAR(YawOf(figure.headNose), goal, 0.1f) << what;
    }

    camera->cullingMask = 1;
    other->TakeBackWorldToCamera();
    other->isOrthographic = true; // its lines of sight are parallel
    // The camera was 5 away, so 2 to the side moves its position by about 22 degrees as seen from
    // the head. The goal stays at -30, as only the camera's direction counts.
    other->GetTransform().Position(other->GetTransform().Position() + other->GetTransform().Right() * 2.0f);
    Run(3);
    EXPECT_NEAR(YawOf(figure.headNose), -30, 0.1f);
}

TEST_F(Looking, AddsToTheAnimationAndLeavesNothingBehind)
{
    const Figure figure;
    Transform& head = figure.head.GetTransform();
    const quat rest = head.LocalRotation();
    Place(*camera, figure, 40);
    Run(2); // nothing animates it, and yet it doesn't go on turning
    EXPECT_NEAR(YawOf(figure.headNose), 40, 0.1f);
    const quat turned = head.LocalRotation();
    // Frames go on while no time passes; the rotation must stay exactly the same, not merely
    // close.
    Time::Scale(0);
    Run(1);
    Time::Scale(1);
    EXPECT_EQ(head.LocalRotation(), turned);

    figure.node->Activate(false);
    // Deactivating takes the turn off at once, without a frame.
    EXPECT_EQ(head.LocalRotation(), rest);
    figure.node->Activate(true);
    Run(1.0 / 60);
    EXPECT_LT(YawOf(figure.headNose), 2) << "the next owner's head starts turned";
    figure.look.weight = 0;
    Run(1.0 / 60);
    EXPECT_EQ(head.LocalRotation(), rest);
}

TEST_F(Looking, NothingTurnsWhatNobodySees)
{
    const Figure figure;
    const quat rest = figure.head.GetTransform().LocalRotation();
    Place(*camera, figure, 40);
    KeepingDevice::Start();
    // The figure's only renderer is off, so with a device running no camera shows the figure.
    figure.node->Add<MeshRenderer>()->Enable(false); // as the client hides a body
    Run(1);
    EXPECT_EQ(figure.head.GetTransform().LocalRotation(), rest);
    Device::Current(nullptr);
}

TEST_F(Looking, LeavesARagdollAlone)
{
    const Figure figure;
    Transform& head = figure.head.GetTransform();
    const quat rest = head.LocalRotation();
    Place(*camera, figure, 40);
    Run(2);
    const quat turned = head.LocalRotation();

    auto& body = *figure.head.Get<RigidBody>();
    body.Kinematic(false);
    // The camera has moved to the other side, so a head still led by the animator would swing away
    // from 40 degrees.
    Place(*camera, figure, -40);
    Run(1);
    EXPECT_TRUE(Near(head.LocalRotation(), turned));
    figure.node->Activate(false); // back to its pool
    body.Kinematic(true);
    head.LocalRotation(turned); // where the client found it
    figure.node->Activate(true);
    // The rotation put back above contains the animator's own turn. Taken for the animated pose,
    // it would stay in the head for good.
    EXPECT_EQ(head.LocalRotation(), rest);
}

TEST_F(Looking, WildValuesStretchNothingAndDoNoLastingHarm)
{
    const Figure figure;
    LookAnimator& look = figure.look;
    constexpr float WILD[] = {0, 1, -1, 0.5f, 1e-30f, 1e9f, -1e30f, INFINITY, -INFINITY, NAN};
    // A fixed seed, so that a round that fails does so again in the next run.
    std::minstd_rand random(7);
    const auto wild = [&] { return WILD[random() % std::size(WILD)]; };
    for (int round = 0; round < 500; ++round)
    {
        for (float* const field : {&look.weight, &look.headTilt, &look.neckTilt, &look.neckHorizontalWeight,
                                   &look.neckVerticalWeight, &look.headSpeedForSwitching, &look.headSpeedForFollowing})
            *field = wild();
        // Every 50th round, beginning with the first, has a wild distance too, which may put the
        // camera into the head or at no valid place.
        Place(*camera, figure, static_cast<float>(random() % 360), round % 50 ? 3 : wild());
        Run(0.3, round % 2 ? 10 : 144);
        // A rotation that is no longer of unit length would stretch the direction; NaN fails the
        // comparison as well.
        for (const Transform* const nose : {&figure.neckNose, &figure.headNose, &figure.eyeNose})
            ASSERT_NEAR(glm::length(nose->Forward()), 1, 1e-3f) << round;
    }
    // The two neck weights keep what the last round gave them. The head must still reach 40,
    // whatever share of it the neck takes.
    look.headTilt = look.neckTilt = 0;
    look.weight = look.headSpeedForSwitching = look.headSpeedForFollowing = 1;
    Place(*camera, figure, 40);
    Run(2);
    EXPECT_NEAR(YawOf(figure.headNose), 40, 0.1f);
}

} // namespace
