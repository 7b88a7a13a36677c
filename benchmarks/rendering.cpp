#include "ratio.h"

#include "engine/core/frame.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/culling.h"
#include "engine/rendering/device.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/renderers/renderer.h"

#include <algorithm>

using namespace engine;

namespace
{

constexpr int SIDE = 100; // things in a square, of which a camera in the middle sees some

/// Takes the lists and does nothing, so that only the pipeline's own work counts.
struct IdleDevice : Device
{
    void Run(const CommandList& list) override { benchmark::DoNotOptimize(list.Steps().size()); }
    Picture Read(RenderTexture*, const Rect&) override { return {}; }
    void Compile(const Shader&, const Keywords&, bool) override {}
    void Show() override {}
};

vec3 PlaceOf(int number)
{
    return {2.0f * (number % SIDE - SIDE / 2), 0, 2.0f * (number / SIDE - SIDE / 2)};
}

void DrawFrame(benchmark::State& state)
{
    Device::Current(std::make_unique<IdleDevice>());
    const Ref<Camera> camera = Node::New("camera")->Add<Camera>();
    const Ref<Node> world = Node::New("world");
    std::vector<Ref<Material>> materials;
    for (int i = 0; i < 20; ++i)
        materials.push_back(Make<Material>(Shader::Find("Diffuse")));
    for (int i = 0; i < SIDE * SIDE; ++i)
    {
        const Ref<Node> cube = NewCube();
        cube->Parent(world);
        cube->GetTransform().Position(PlaceOf(i));
        cube->Get<MeshRenderer>()->SharedMaterial(materials[i % materials.size()]);
    }
    for (auto _ : state)
        Pipeline::DrawFrame();
    DestroyNow(world);
    DestroyNow(camera->GetNode());
    Device::Current(nullptr);
}

/// The same without nodes, renderers and materials: boxes in a row, their keys and what a device needs of each.
void PlainLoop(benchmark::State& state)
{
    const Ref<Camera> camera = Node::New("camera")->Add<Camera>();
    const Frustum frustum(camera->Projection() * camera->WorldToCamera());
    std::vector<Box> boxes;
    for (int i = 0; i < SIDE * SIDE; ++i)
        boxes.push_back({PlaceOf(i), vec3(0.5f)});
    std::vector<std::pair<std::uint64_t, int>> order;
    std::vector<DrawCall> calls;
    for (auto _ : state)
    {
        order.clear();
        calls.clear();
        for (int i = 0; i < SIDE * SIDE; ++i)
            if (frustum.Sees(boxes[i]))
                order.emplace_back(i % 20, i);
        std::sort(order.begin(), order.end());
        for (const auto& [key, number] : order)
            calls.emplace_back().subMesh = number;
        benchmark::DoNotOptimize(calls.data());
    }
    DestroyNow(camera->GetNode());
}

const Ratio frame("draw frame of 10,000 things", "plain loop over their boxes", DrawFrame, PlainLoop);

} // namespace
