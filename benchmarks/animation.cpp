/*
 * Compares three kinds of animation work with flat loops over arrays: clips played on skinned
 * characters, heads that turn to a passing viewer, and swinging chains of bones. Each engine
 * benchmark builds a node tree, runs two engine frames to get the frame time going, times only the
 * step in question and destroys the tree afterwards. The flat versions take the same counts, and
 * the engine side borrows their keys and chain sizes, so that both have the same amount to do.
 */
#include "flatloops.h"
#include "ratio.h"

#include "engine/animation/animator.h"
#include "engine/animation/dynamicbone.h"
#include "engine/animation/look.h"
#include "engine/core/frame.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "engine/rendering/viewmeshes.h"

using namespace engine;

namespace
{

constexpr int CROWD = 200, BONES = 60, KEYS = FlatCrowd::KEYS, LOOKING = 50;

// Builds the path from the top down by recursion; a negative ParentBone ends it. If bone 2 hangs
// below 1 and 1 below 0, the result is Bone0/Bone1/Bone2. The names must match those
// NewCrowdMember gives its nodes, because the tracks refer to their bones by this path.
std::string BonePath(int bone)
{
    return (ParentBone(bone) < 0 ? "" : BonePath(ParentBone(bone)) + "/") + "Bone" + std::to_string(bone);
}

/// A second's loop that moves and turns the bones from one on.
Ref<Clip> CrowdClip(int firstBone)
{
    std::vector<Track> tracks;
    for (int bone = firstBone; bone < BONES; ++bone)
        for (const Channel channel : {Channel::Position, Channel::Rotation})
        {
            Track& track = tracks.emplace_back(Track{BonePath(bone), channel, {}, {}});
            for (int key = 0; key < KEYS; ++key)
            {
                const auto [position, rotation] = FlatCrowd::KeyOf(bone, key);
                // The keys lie evenly from 0 to 1 with both ends included, hence KEYS - 1: five
                // keys would lie at 0, 0.25, 0.5, 0.75 and 1.
                track.times.push_back(static_cast<float>(key) / (KEYS - 1));
                track.values.push_back(track.IsRotation() ? rotation : position);
            }
        }
    const auto clip = Make<Clip>("clip", 1.0f, std::move(tracks));
    clip->isLooping = true;
    return clip;
}

// Builds a character below crowd and starts its two clips. The returned renderer belongs to the
// character's node, so the pointer is good until the crowd is destroyed.
SkinnedMeshRenderer* NewCrowdMember(Node& crowd, Controller* controller, Mesh* mesh)
{
    const Ref<Node> root = Node::New("member");
    root->Parent(&crowd);
    std::vector<Ref<Transform>> bones;
    for (int bone = 0; bone < BONES; ++bone)
    {
        bones.push_back(&Node::New("Bone" + std::to_string(bone))->GetTransform());
        // A parent is looked up among the bones made so far, so ParentBone must give a smaller
        // number than the bone's own.
        bones.back()->Parent(bone == 0 ? &root->GetTransform() : bones[ParentBone(bone)].Get());
    }
    auto* renderer = root->Add<SkinnedMeshRenderer>();
    renderer->Mesh(mesh);
    renderer->Bones(std::move(bones));
    auto* animator = root->Add<Animator>();
    animator->Controller(controller);
    // These are the layers that get a clip in CrowdFrame. The start depends on the number of
    // members, this one included: the first of 200 starts at 0.005 and the last at 1, so that they
    // are out of step.
    for (const int layer : {3, 8})
        animator->Play("active", layer, static_cast<float>(crowd.ChildCount()) / CROWD);
    return renderer;
}

void CrowdFrame(benchmark::State& state)
{
    // Two of the fifteen layers get a clip: layer 3 for the whole skeleton and layer 8 for bones
    // 30 to 59, which are thus animated twice. The other thirteen have states without clips.
    std::vector<Controller::Layer> layers(15, {"layer", {{"stop"}, {"active"}}, {{"", "stop", {{"stop"}}, 0.2f}}});
    layers[3].states[1].clip = CrowdClip(0);
    layers[8].states[1].clip = CrowdClip(BONES / 2);
    const auto controller = Make<Controller>(layers, std::vector<Controller::Parameter>{{"stop"}});
    const auto mesh = Make<Mesh>();
    // One vertex is enough, as the work measured is that on the bones. The bind poses have to be
    // as many as the bones.
    mesh->Vertices({vec3(0)});
    mesh->BoneWeights({{}});
    mesh->BindPoses(std::vector(BONES, mat4(1)));

    const Ref<Node> crowd = Node::New("crowd");
    ViewMeshes meshes;
    std::vector<SkinnedMeshRenderer*> renderers;
    for (int i = 0; i < CROWD; ++i)
        renderers.push_back(NewCrowdMember(*crowd, controller, mesh));
    Frame::Run(FRAME_SECONDS);
    Frame::Run(FRAME_SECONDS); // the first one of a run takes no time
    for (auto _ : state)
    {
        // The animators come first, so that Prepare works from this frame's bones. Handing over
        // the pose keeps the compiler from treating it as unused.
        Animated::AdvanceAll();
        for (SkinnedMeshRenderer* renderer : renderers)
        {
            renderer->Prepare(meshes);
            benchmark::DoNotOptimize(renderer->Pose().data());
        }
    }
    DestroyNow(crowd);
}

void FlatCrowdFrame(benchmark::State& state)
{
    FlatCrowd crowd(CROWD, BONES);
    for (auto _ : state)
        crowd.Step();
}

// The local reference ends with the function; the bone lives on as a child of parent, and so the
// plain pointer stays good.
Node* AddBone(Node& parent, const char* name)
{
    const Ref<Node> bone = Make<Node>(name);
    bone->Parent(&parent);
    bone->GetTransform().LocalPosition({0, 0.3f, 0});
    return bone;
}

/// Passes by in front of the heads, like a player who runs through a crowd.
vec3 ViewerAt(int frame)
{
    // Goes from side to side between -3 and 3; there and back takes 2 pi / 0.02, about 314 frames.
    return {3 * std::sin(static_cast<float>(frame) * 0.02f), 1.5f, 6};
}

void LookingHeadsFrame(benchmark::State& state)
{
    const Ref<Node> model = Make<Node>("looking");
    // Each bone sits 0.3 above its parent, which puts the chest at 0.3, the neck at 0.6, the head
    // at 0.9 and the eyes at 1.2.
    Node* const chest = AddBone(*model, "Chest");
    Node* const head = AddBone(*AddBone(*chest, LookAnimator::NECK), LookAnimator::HEAD);
    model->Add<LookAnimator>()->eyes = {&AddBone(*head, "Eye")->GetTransform(), &AddBone(*head, "Eye")->GetTransform()};
    const Ref<Node> crowd = Node::New("crowd"), camera = Node::New("camera");
    camera->Add<Camera>();
    std::vector<Transform*> necks;
    for (int i = 0; i < LOOKING; ++i)
    {
        const Ref<Node> one = Clone(model);
        one->Parent(crowd);
        // The chest's first child is the neck, and the neck's first child, used in the timed loop,
        // is the head.
        necks.push_back(&one->Find("Chest")->Child(0)->GetTransform());
    }
    Frame::Run(FRAME_SECONDS);
    Frame::Run(FRAME_SECONDS); // the first one of a run takes no time
    for (int frame = 0; auto _ : state)
    {
        camera->GetTransform().Position(ViewerAt(++frame));
        camera->GetTransform().LookAt({0, 1.5f, 0});
        for (Transform* const neck : necks) // as the animation does
        {
            // Without this reset a frame would start from the rotations that the last TurnAll left
            // behind.
            neck->LocalRotation(IDENTITY);
            neck->GetNode()->Child(0)->GetTransform().LocalRotation(IDENTITY);
        }
        LookAnimator::TurnAll();
    }
    DestroyNow(crowd);
    DestroyNow(camera);
}

void FlatHeadsFrame(benchmark::State& state)
{
    FlatHeads heads(LOOKING);
    for (int frame = 0; auto _ : state)
        heads.Step(ViewerAt(++frame));
}

const Ratio crowdFrame("a crowd's frame", "one flat loop over arrays", CrowdFrame, FlatCrowdFrame);
const Ratio lookingHeads("looking heads' frame", "one flat loop over arrays", LookingHeadsFrame, FlatHeadsFrame);

constexpr int CHARACTERS = 50, CHAINS = 3;
// The way covered in one frame at 3.5 metres a second.
constexpr float RUN = 3.5f * FRAME_SECONDS; // metres

// Hangs FlatChains::BONES nodes in a row below a new child of the character. The DynamicBone sits
// on the top node, which owns it; chains only collects the pointers.
void AddChain(Node& character, std::vector<DynamicBone*>& chains)
{
    Ref<Node> end = Node::New();
    end->Parent(&character);
    chains.push_back(end->Add<DynamicBone>());
    for (int bone = 0; bone < FlatChains::BONES; ++bone)
    {
        const Ref<Node> below = Node::New();
        below->Parent(end.Get());
        below->GetTransform().LocalPosition({0, -FlatChains::LENGTH, 0});
        // Moves down, so that the next bone hangs from this one. The node above is kept by its own
        // parent.
        end = below;
    }
}

void SwingingBonesFrame(benchmark::State& state)
{
    const Ref<Node> crowd = Node::New("crowd");
    std::vector<DynamicBone*> chains;
    for (int i = 0; i < CHARACTERS; ++i)
    {
        const Ref<Node> character = Node::New();
        character->Parent(crowd.Get());
        for (int chain = 0; chain < CHAINS; ++chain)
            AddChain(*character, chains);
    }
    Frame::Run(FRAME_SECONDS);
    Frame::Run(FRAME_SECONDS);
    float way = 0;
    for (auto _ : state)
    {
        for (const Ref<Node>& character : crowd->Children())
            character->GetTransform().LocalPosition({way, 0, 0});
        // The characters jump back to 0 once they have passed 100, which keeps the coordinates
        // small however long the run is. The chains are updated after the move, so they have to
        // follow it in the same frame.
        way = way < 100 ? way + RUN : 0;
        for (DynamicBone* const chain : chains)
            chain->Late();
    }
    DestroyNow(crowd);
}

void FlatChainsFrame(benchmark::State& state)
{
    FlatChains chains(CHARACTERS * CHAINS);
    // Gets the same RUN along x that the characters cover in a frame.
    for (auto _ : state)
        chains.Step({RUN, 0, 0});
}

const Ratio swingingFrame("swinging bones' frame", "one flat loop over arrays", SwingingBonesFrame, FlatChainsFrame);

} // namespace
