#include "flatloops.h"
#include "ratio.h"

#include "engine/animation/animator.h"
#include "engine/core/frame.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "engine/rendering/viewmeshes.h"

using namespace engine;

namespace
{

constexpr int CROWD = 200, BONES = 60, KEYS = FlatCrowd::KEYS;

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
                track.times.push_back(static_cast<float>(key) / (KEYS - 1));
                track.values.push_back(track.IsRotation() ? rotation : position);
            }
        }
    const auto clip = Make<Clip>("clip", 1.0f, std::move(tracks));
    clip->isLooping = true;
    return clip;
}

SkinnedMeshRenderer* NewCrowdMember(Node& crowd, Controller* controller, Mesh* mesh)
{
    const Ref<Node> root = Node::New("member");
    root->Parent(&crowd);
    std::vector<Ref<Transform>> bones;
    for (int bone = 0; bone < BONES; ++bone)
    {
        bones.push_back(&Node::New("Bone" + std::to_string(bone))->GetTransform());
        bones.back()->Parent(bone == 0 ? &root->GetTransform() : bones[ParentBone(bone)].Get());
    }
    auto* renderer = root->Add<SkinnedMeshRenderer>();
    renderer->Mesh(mesh);
    renderer->Bones(std::move(bones));
    auto* animator = root->Add<Animator>();
    animator->Controller(controller);
    for (const int layer : {3, 8})
        animator->Play("active", layer, static_cast<float>(crowd.ChildCount()) / CROWD);
    return renderer;
}

void CrowdFrame(benchmark::State& state)
{
    std::vector<Controller::Layer> layers(15, {"layer", {{"stop"}, {"active"}}, {{"", "stop", {{"stop"}}, 0.2f}}});
    layers[3].states[1].clip = CrowdClip(0);
    layers[8].states[1].clip = CrowdClip(BONES / 2);
    const auto controller = Make<Controller>(layers, std::vector<Controller::Parameter>{{"stop"}});
    const auto mesh = Make<Mesh>();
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

const Ratio crowdFrame("a crowd's frame", "one flat loop over arrays", CrowdFrame, FlatCrowdFrame);

} // namespace
