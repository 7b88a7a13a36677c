/*
 * Runs whole frames against a device that records draw calls and command lists, and compares the
 * record with the expected order. The tests set up cameras and cubes through the fixture's
 * helpers, run a frame and mostly turn the record into a short text, so that one comparison checks
 * both what was drawn and in which order. Pipeline, render state and device are reached through
 * static calls and outlive a test, so the fixture's destructor resets them.
 */
#include "engine/core/frame.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/renderstate.h"
#include "rendering/keepingdevice.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace
{

/// Frames on a device that keeps what it is told to draw.
struct KeptFrames : testing::Test
{
    KeptFrames() : device(KeepingDevice::Start()) {}
    // Without this, state would leak into the next test. The beginCamera handler matters most: one
    // test adds a lambda that captures its locals by reference, and those are dead once the test
    // body ends.
    ~KeptFrames() override
    {
        Frame::End();
        Pipeline::beginCamera.Clear();
        Pipeline::Current(std::make_unique<Pipeline>());
        RenderState::Reset();
        Device::Current(nullptr);
    }

    static Ref<Camera> NewCamera(const char* name, float depth)
    {
        const Ref<Camera> camera = Node::New(name)->Add<Camera>();
        camera->depth = depth;
        return camera;
    }
    // Name and queue go to the cube's shared material, and the material's name is what Drawn
    // prints, so the tests count on each cube having a material of its own.
    static Ref<Node> NewThing(const char* name, const vec3& position, int queue, int layer = 0)
    {
        const Ref<Node> node = NewCube();
        node->Name(name);
        node->Layer(layer);
        node->GetTransform().Position(position);
        node->Get<MeshRenderer>()->SharedMaterial()->Name(name);
        node->Get<MeshRenderer>()->SharedMaterial()->Queue(queue);
        return node;
    }
    /// "camera:material" of each call, in order.
    std::string Drawn()
    {
        // Dropping the earlier record first makes the text cover this one frame only.
        device.Forget();
        Frame::Run(0.1);
        std::string text;
        for (const KeepingDevice::Call& call : device.Calls())
            text += call.camera->Name() + ":" + call.material->Name() + " ";
        return text;
    }

    KeepingDevice& device;
};

// The queue decides first, so "widget" (3001) comes last although it stands between "far" and
// "near". Within 3000, sortingOrder -1 puts "first" ahead though it is nearest, then 9 goes before
// 5. "behind" at z -4 is out of the camera's view and is missing from the text.
TEST_F(KeptFrames, DrawByQueueThenSortingOrderThenDistance)
{
    NewCamera("c", 0);
    NewThing("near", {0, 0, 5}, 3000);
    NewThing("far", {0, 0, 9}, 3000);
    NewThing("widget", {0, 0, 7}, 3001);
    NewThing("first", {0, 0, 3}, 3000)->Get<MeshRenderer>()->sortingOrder = -1;
    NewThing("solid", {0, 0, 4}, 2000);
    NewThing("behind", {0, 0, -4}, 2000);
    const Ref<Node> same = NewThing("sameB", {0, 0, 5}, 3000);
    EXPECT_EQ(Drawn(), "c:solid c:first c:far c:near c:sameB c:widget ");
    // "near" and "sameB" tie on queue, sorting order and distance, so moving one in the tree is
    // all that can swap them.
    same->SiblingIndex(0);
    EXPECT_EQ(Drawn(), "c:solid c:first c:far c:sameB c:near c:widget ") << "equals stand in the order of the tree";
}

TEST_F(KeptFrames, DrawFirstWhatShowsThroughWallsSoThatOthersCoverIt)
{
    NewCamera("c", 0);
    const std::string code = "[vertex]\n;\n[fragment]\n;\n";
    const Ref<Shader> shader =
        Shader::Parse("name Figure\n[pass Base]\n" + code + "[pass Behind]\ndepth read greater\n" + code);
    for (const char* name : {"hero", "friend"})
        NewThing(name, {0, 0, 5}, 2400)->Get<MeshRenderer>()->SharedMaterial()->Shader(shader);
    // Both figures share queue, distance and shader. "hero" was made first, so "friend" can lead
    // only because it alone still has its "Behind" pass; the second half swaps the roles.
    Material* const hero = Node::FindInWorld("hero")->Get<MeshRenderer>()->SharedMaterial();
    hero->Pass("Behind", false);
    EXPECT_TRUE(Drawn().starts_with("c:friend "));
    Node::FindInWorld("friend")->Get<MeshRenderer>()->SharedMaterial()->Pass("Behind", false);
    hero->Pass("Behind", true);
    EXPECT_TRUE(Drawn().starts_with("c:hero "));
}

TEST_F(KeptFrames, DrawNeighboursAmongParticlesOfOneMaterialAtOnce)
{
    Frame::Run(0.1); // a program's first frame takes no time, and would bear no sparks
    NewCamera("c", 0);
    const Ref<Material> material = Make<Material>();
    material->Queue(3000);
    const auto newSpark = [&](float distance, const vec3& scale)
    {
        const Ref<Node> node = Node::New();
        node->GetTransform().Position({0, 0, distance});
        node->GetTransform().Euler({0, 180, 0});
        node->GetTransform().LocalScale(scale);
        ParticleSystem* system = node->Add<ParticleSystem>();
        // No steady rate and a single burst leave one spark, and zero speed and radius keep it at
        // the node's position, so its vertices show the node's distance.
        system->rate = 0;
        system->bursts = {{0, 1}};
        system->speed = {0, 0};
        system->shape.radius = 0;
        ParticleRenderer* renderer = node->Add<ParticleRenderer>();
        renderer->SharedMaterial(material);
        return renderer;
    };
    /// The distance and width of each spark, with a bar after each call.
    const auto drawn = [&]
    {
        device.Forget();
        Frame::Run(0.1);
        std::string text;
        for (const KeepingDevice::Call& call : device.Calls())
        {
            const SubMesh& part = call.mesh->SubMesh(call.subMesh);
            // Each spark is a quad of six indices, whose first and third give the left and right
            // corners. Calls with another material skip the loop and leave just their bar.
            for (int i = part.start; call.material == material && i < part.start + part.count; i += 6)
            {
                const vec3 &left = call.mesh->Vertices()[call.mesh->Indices()[i]],
                           &right = call.mesh->Vertices()[call.mesh->Indices()[i + 2]];
                text += std::to_string(std::lround(left.z)) + ":" + std::to_string(std::lround(right.x - left.x)) + " ";
            }
            text += "| ";
        }
        return text;
    };
    newSpark(5, vec3(1));
    newSpark(9, vec3(1));
    const Ref<ParticleRenderer> middle = newSpark(7, vec3(3));
    EXPECT_EQ(drawn(), "9:1 7:3 5:1 | ");
    EXPECT_EQ(drawn(), "9:1 7:3 5:1 | ") << "nothing is left of the frame before";

    // At distance 6 the glass sorts between 7 and 5. Sparks 9 and 7 still share a call, but 5
    // needs its own, or it would be drawn before the glass.
    const Ref<Node> glass = NewThing("glass", {0, 0, 6}, 3000);
    EXPECT_EQ(drawn(), "9:1 7:3 | | 5:1 | ") << "what stands between them still does";
    DestroyNow(glass);
    PropertyBlock block;
    block.Set("_Color", WHITE);
    middle->Block(block);
    EXPECT_EQ(drawn(), "9:1 | 7:3 | 5:1 | ") << "it has values of its own";
    // The empty block takes the values away again, so the mirrored scale is the only thing left
    // that can split the calls. The expected 0:-1 instead of 7:3 shows vertices in the spark's own
    // space, with position and scale not yet applied.
    middle->Block({});
    middle->GetTransform().LocalScale({-3, 3, 3});
    EXPECT_EQ(drawn(), "9:1 | 0:-1 | 5:1 | ") << "a mirrored one is placed by the device, which turns its front";
}

TEST_F(KeptFrames, DrawCamerasWithTargetsFirstThenByDepthAndOverlaysOnTop)
{
    NewThing("t", {0, 0, 5}, 2000, 3);
    const Ref<Camera> late = NewCamera("late", 1), early = NewCamera("early", -1), texture = NewCamera("texture", 9);
    const Ref<Camera> ui = NewCamera("ui", -5), unlisted = NewCamera("unlisted", 0), blind = NewCamera("blind", 0);
    // A target puts this camera first despite its depth of 9. "ui" has the lowest depth but
    // follows "late", whose overlay it is; "unlisted" is an overlay in no list and draws nothing.
    texture->Target(Make<RenderTexture>());
    late->PipelineData()->overlays = {ui};
    unlisted->PipelineData()->kind = CameraKind::Overlay;
    // Clears the bit of layer 3, the layer of the only thing there is.
    blind->cullingMask = ~(1u << 3);
    EXPECT_EQ(Drawn(), "texture:t early:t late:t ui:t ");

    DestroyNow(texture->Target());
    ui->Enable(false);
    EXPECT_EQ(Drawn(), "early:t late:t ") << "a camera that lost its target draws nothing";
}

TEST_F(KeptFrames, ACameraCanBeMadeDrawnAndDestroyedFromTheBeginCameraEvent)
{
    NewThing("t", {0, 0, 5}, 2000);
    NewCamera("main", 0);
    const Ref<Camera> doomed = NewCamera("doomed", 1);
    Pipeline::beginCamera += [&](RenderContext&, Camera& camera)
    {
        // Rendering the mirror raises this event again, and without this return each mirror would
        // make another one without end.
        if (camera.Name() == "mirror")
            return;
        // "doomed" has depth 1 and would be drawn after "main", so it is destroyed while its turn
        // is still to come. The two calls expected below are the mirror's and main's.
        Destroy(doomed->GetNode());
        const Ref<Camera> mirror = NewCamera("mirror", 0);
        mirror->Target(Make<RenderTexture>());
        // The matrix negates x and is applied to world points before the camera's own view, which
        // mirrors the scene across the plane x = 0.
        mirror->WorldToCamera(camera.WorldToCamera() * glm::mat4(glm::mat3(-1, 0, 0, 0, 1, 0, 0, 0, 1)));
        mirror->Render();
        EXPECT_EQ(Camera::Current(), nullptr);
        DestroyNow(mirror->GetNode());
    };
    device.Forget();
    Frame::Run(0.1);
    ASSERT_EQ(device.Calls().size(), 2u);
    EXPECT_FALSE(device.Calls()[0].camera) << "the mirror is gone";
    EXPECT_EQ(device.Calls()[1].camera->Name(), "main");
    Frame::Run(0.1);
    EXPECT_EQ(Object::CountLiving<Camera>(), 1);
}

TEST_F(KeptFrames, ACameraCanBeDrawnWhileAnotherOneIs)
{
    struct Water : Component
    {
        void AboutToBeDrawn()
        {
            ++asked;
            // Rendering the reflection draws the water too and asks again, so this check ends the
            // recursion. One frame therefore asks twice: once for "main" and once for
            // "reflection".
            if (Camera::Current() != reflection)
                reflection->Render();
        }
        Ref<Camera> reflection;
        int asked = 0;
    };
    const Ref<Camera> reflection = NewCamera("reflection", 0);
    // Disabled, it is not drawn by the frame itself, only by the explicit Render call.
    reflection->Enable(false);
    NewCamera("main", 0);
    Water* water = NewThing("water", {0, 0, 5}, 2000)->Add<Water>();
    water->reflection = reflection;
    EXPECT_EQ(Drawn(), "reflection:water main:water ");
    EXPECT_EQ(water->asked, 2);
}

TEST_F(KeptFrames, FeaturesAddPassesAtTheirPoint)
{
    // Feature and pass in one object: it queues itself, and only for cameras with post-processing.
    struct Effect : RenderFeature, RenderPass
    {
        void Create() override { point = PassPoint::AfterOpaque; }
        void AddRenderPasses(PassQueue& queue, const FrameData& frame) override
        {
            if (frame.hasPostProcessing)
                queue.Add(*this);
        }
        void Execute(RenderContext& context, const FrameData& frame) override
        {
            CommandList& list = CommandList::Take("Effect");
            list.Allocate("Half", {frame.target.width / 2, frame.target.height / 2});
            list.Draw(frame.color, "Half", *material);
            list.Copy("Half", frame.color);
            list.Release("Half");
            // The list is given back only after the context has executed it.
            context.Execute(list);
            CommandList::GiveBack(list);
        }
        Ref<Material> material = Make<Material>(Shader::Find("Copy"));
    };
    const Ref<Effect> effect = Make<Effect>();
    effect->Name("effect");
    Pipeline::Current()->Add(effect);
    NewThing("solid", {0, 0, 5}, 2000);
    NewThing("glass", {0, 0, 5}, 3000);
    const Ref<Camera> camera = NewCamera("c", 0);

    const auto lists = [&]
    {
        device.Forget();
        Frame::Run(0.1);
        std::string names;
        for (const KeepingDevice::List& list : device.Lists())
            names += list.name + std::to_string(list.calls.size()) + " ";
        return names;
    };
    EXPECT_EQ(lists(), "Frame0 Camera2 ");
    camera->PipelineData()->postProcessing = true;
    // The pass splits the camera's list after the opaque things: "solid" before it, "glass" after
    // it. Effect counts 0 because its work is recorded as steps, not as calls.
    EXPECT_EQ(lists(), "Frame0 Camera1 Effect0 Camera1 ");
    using Step = CommandList::Step;
    // Refers into the device's record, so it must be read before lists() runs again and forgets
    // it.
    const std::vector<Step>& steps = device.Lists()[2].steps;
    ASSERT_EQ(steps.size(), 4u);
    EXPECT_EQ(steps[0].info.width, 960);
    EXPECT_EQ(steps[1].kind, Step::BLEND);
    EXPECT_EQ(steps[1].material, effect->material);
    EXPECT_EQ(steps[2].destination, steps[1].source);
    EXPECT_TRUE(Pipeline::Current()->Activate("effect", false));
    EXPECT_EQ(lists(), "Frame0 Camera2 ");
}

TEST_F(KeptFrames, NeedNoPipelineAndLeaveNothingBehind)
{
    NewThing("t", {0, 0, 5}, 2000);
    const Ref<Camera> camera = NewCamera("c", 0);
    Pipeline::Current(nullptr);
    camera->TakeAwayPipelineData();
    EXPECT_EQ(Drawn(), "c:t ");
    // Counted after a first frame, so that objects made once and kept do not look like a leak.
    const int before = Object::CountLiving();
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(Drawn(), "c:t ");
    EXPECT_EQ(Object::CountLiving(), before);
}

} // namespace
