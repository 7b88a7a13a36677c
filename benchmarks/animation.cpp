#include "ratio.h"

#include "engine/animation/animator.h"
#include "engine/core/frame.h"
#include "engine/core/product.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"

using namespace engine;

namespace
{

constexpr int CROWD = 200, BONES = 60, UPPER_BONES = 30, KEYS = 31;
constexpr float FRAME_SECONDS = 1.0f / 60;

/// Chains of six bones, each hanging on the middle of the chain before it.
int ParentBone(int bone)
{
    return bone == 0 ? -1 : bone % 6 == 0 ? bone - 4 : bone - 1;
}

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
                const vec3 wave = glm::sin(vec3(bone, key, bone + key) * 0.2f);
                track.times.push_back(static_cast<float>(key) / (KEYS - 1));
                track.values.push_back(track.IsRotation() ? AsKey(FromEuler(wave * 40.0f)) : vec4(wave, 0));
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
    layers[8].states[1].clip = CrowdClip(BONES - UPPER_BONES);
    const auto controller = Make<Controller>(layers, std::vector<Controller::Parameter>{{"stop"}});
    const auto mesh = Make<Mesh>();
    mesh->Vertices({vec3(0)});
    mesh->BoneWeights({{}});
    mesh->BindPoses(std::vector(BONES, mat4(1)));

    const Ref<Node> crowd = Node::New("crowd");
    const auto camera = Make<Camera>();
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
            renderer->Prepare(*camera);
            benchmark::DoNotOptimize(renderer->Pose().data());
        }
    }
    DestroyNow(crowd);
}

/// The same without nodes, layers and tracks: keys at even times in one array, bones in another.
void FlatCrowdFrame(benchmark::State& state)
{
    struct Local
    {
        vec4 position, rotation;
    };
    std::vector<Local> clips[2]; // key by key
    const int firstBones[] = {0, BONES - UPPER_BONES};
    for (int layer = 0; layer < 2; ++layer)
    {
        const Ref<Clip> clip = CrowdClip(firstBones[layer]);
        for (int key = 0; key < KEYS; ++key)
            for (std::size_t track = 0; track < clip->Tracks().size(); track += 2)
                clips[layer].push_back({clip->Tracks()[track].values[key], clip->Tracks()[track + 1].values[key]});
    }
    std::vector<int> parents;
    for (int bone = 0; bone < BONES; ++bone)
        parents.push_back(ParentBone(bone));
    std::vector<mat4> places(CROWD, mat4(1)), bindPoses(BONES, mat4(1)), world(BONES), results(CROWD * BONES);
    std::vector<Local> pose(BONES);

    float time = 0;
    for (auto _ : state)
    {
        time = glm::fract(time + FRAME_SECONDS);
        for (int member = 0; member < CROWD; ++member)
        {
            const float place = glm::fract(time + static_cast<float>(member) / CROWD) * (KEYS - 1);
            const int key = std::min(static_cast<int>(place), KEYS - 2);
            const float share = place - static_cast<float>(key);
            for (int layer = 0; layer < 2; ++layer)
            {
                const int count = BONES - firstBones[layer];
                const Local *before = &clips[layer][key * count], *after = before + count;
                for (int i = 0; i < count; ++i)
                    pose[firstBones[layer] + i] = {
                        glm::mix(before[i].position, after[i].position, share),
                        glm::normalize(glm::mix(before[i].rotation, after[i].rotation, share))};
            }
            for (int bone = 0; bone < BONES; ++bone)
            {
                mat4 local = glm::mat4_cast(AsRotation(pose[bone].rotation));
                local[3] = vec4(vec3(pose[bone].position), 1);
                world[bone] = Product(bone == 0 ? places[member] : world[parents[bone]], local);
                results[member * BONES + bone] = Product(world[bone], bindPoses[bone]);
            }
        }
        benchmark::DoNotOptimize(results.data());
        benchmark::ClobberMemory();
    }
}

const Ratio crowdFrame("a crowd's frame", "one flat loop over arrays", CrowdFrame, FlatCrowdFrame);

} // namespace
