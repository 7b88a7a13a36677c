/*
 * Packs the real content and runs two ragdoll figures through it: each is animated, then handed to
 * physics, and must come to rest on the town's ground with its joints intact. The collider gets
 * its shape from one asset and the expected heights come from another through the terrain, so the
 * test also holds the two against each other. All bundles are open before the first load, since
 * references only reach what is open at that time.
 */
#include "assets/content.h"
#include "engine/animation/animator.h"
#include "engine/assets/textasset.h"
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "engine/physics/groundcollider.h"
#include "engine/physics/rigidbody.h"
#include "foundation/files/zobinaryfile.h"
#include "tools/pack/packer.h"
#include "world/terrain/zoterrain.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

// Hands the bones from the animator to physics. The animator goes first, so that it no longer
// poses bones that the bodies move, and each body has gravity and collisions set before it stops
// being kinematic. Every body needs a collider beside it.
void LetFall(Node& figure)
{
    figure.Get<Animator>()->Enable(false);
    for (RigidBody* body : figure.GetAllBelow<RigidBody>())
    {
        body->usesGravity = body->detectsCollisions = true;
        body->angularDrag = 0;
        body->Kinematic(false);
        body->Get<Collider>()->Enable(true);
        body->Get<Collider>()->isTrigger = false;
    }
    // Up and along -z, so that the figure topples instead of sinking down where it stands; the
    // joints pass the push on from the spine.
    figure.Find("Bip001/Bip001 Spine")->Get<RigidBody>()->AddImpulse({0, 10, -20});
}

TEST(SampleFigures, RunAndThenFallOntoTheTownsGroundInOnePiece)
{
    const Content folder;
    ASSERT_TRUE(Packer("content", folder.Path("game")).Pack());
    std::vector<Ref<Bundle>> bundles;
    for (const std::string name : {"Shader", "MapRes", "Model"})
        bundles.push_back(Bundle::Open(folder.Path("game/StreamingAssets/" + name + ".bundle")));
    const auto model = [&](const std::string& path) { return bundles[2]->Load("Assets/Resources/Model/" + path); };
    const auto shape = Cast<GroundShape>(bundles[1]->Load("Assets/Resources/MapRes/town/data/ground.asset"));
    // Done before the collider gets the shape, so that the figures land on the ground itself,
    // whose height is what the checks measure.
    shape->solids.clear();
    Node::New()->Add<GroundCollider>()->shape = shape;
    ZoBinaryFile heights(Encoding::UTF16LE);
    const auto heightMap = Cast<TextAsset>(bundles[1]->Load("Assets/Resources/MapRes/town/data/heightmap.bytes"));
    heights.OpenCopy(std::string(heightMap->Text()));
    ZoTerrain terrain;
    vec3 normal;
    ASSERT_TRUE(terrain.Load(&heights));

    // Longer than a frame of 0.033 s, so some frames have no physics step: the 200 frames make 6.6
    // s, or about 132 steps.
    Time::FixedStep(0.05f);
    for (const auto& [name, place] : {std::pair<std::string, vec3>{"Hero", {-20, 0, 20}}, {"Monster", {20, 0, -12}}})
    {
        const Ref<Node> figure = Clone(Cast<Node>(model(name + "/Ragdoll.prefab")));
        figure->GetTransform().Position({place.x, terrain.GetPosHeight(place, normal), place.z});
        Animator& animator = *figure->Get<Animator>();
        const auto clips = Make<OverrideController>();
        clips->Base(animator.Controller());
        animator.Controller(clips);
        clips->Set("MixUpLayer1", Cast<Clip>(model(name + "/hit.anim")));
        animator.PlayAt("active1", 8, 0.1f);
        // Applies the pose without letting time pass.
        animator.Update(0);
        EXPECT_EQ(animator.LayerCount(), 15);
        EXPECT_FALSE(Near(figure->Find("Bip001/Bip001 Spine")->GetTransform().LocalRotation(), IDENTITY));
        EXPECT_EQ(figure->Find("Bip001/Bip001 L Thigh")->GetTransform().LocalRotation(), IDENTITY) << "it is masked";

        // Where each jointed bone sits in its parent, noted before the fall. Bones may turn in
        // their joints but not leave them.
        std::map<const RigidBody*, vec3> joints;
        for (const Joint* joint : figure->GetAllBelow<Joint>())
            joints[joint->Get<RigidBody>()] = joint->GetTransform().LocalPosition();
        LetFall(*figure);
        for (int frame = 0; frame < 200; ++frame)
            Frame::Run(0.033);
        for (const auto& [body, rest] : joints)
        {
            SCOPED_TRACE(name + " " + body->Name());
            const vec3 at = body->GetTransform().Position();
            // Allows from 0.02 below the ground to 0.82 above it, for bones that lie flat as well
            // as those resting on others.
            EXPECT_NEAR(at.y - terrain.GetPosHeight(at, normal), 0.4f, 0.42f);
            EXPECT_LT(glm::distance(body->GetTransform().LocalPosition(), rest), 0.03f);
            EXPECT_LT(glm::length(body->velocity), 0.1f);
        }
    }
    // The step is shared by all tests in the program, so it doesn't stay at 0.05.
    Time::FixedStep(0.02f);
    Frame::End();
    for (const Ref<Bundle>& bundle : bundles)
        bundle->Close();
}

} // namespace
