#include "allocations.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "flatloops.h"
#include "graphicscalls.h"
#include "ratio.h"
#include "samplegame.h"
#include "script/state.h"

#include <cstdio>
#include <ctime>
#include <set>

using namespace engine;

namespace
{

/// Takes the frame's command lists and does nothing with them.
struct IdleDevice : Device
{
    void Run(const CommandList&) override {}
    Picture Read(RenderTexture*, const Rect&) override { return {}; }
    void Compile(const Shader&, const Keywords&, bool) override {}
    void Show() override {}
};

const Content::Files FILES = {
    {"Assets/Resources/Config/UIRejectConf.xml", "<Root/>"}, // the main screen stays beside the bag
    {"Assets/Resources/AttackAction/Slow.att.json", R"({"Components": [{"AttackType": "FlyEffect",
        "EffectName": "Assets&Resources&Effect&Fireball.prefab", "EmitterBindPoint": "HH_LeftHandWeapon",
        "TargetUseType": "Scene", "FlySpeed": 0.01, "FlyMaxTime": 10000}]})"}};

/// The sample game as fight.lua plays it: 50 characters with actions, 200 effects, 100 projectiles, the main screen and
/// the bag's scrolling list.
struct Fight
{
    Fight()
    {
        Device::Current(std::make_unique<IdleDevice>());
        script::State::Main()->Run("dofile 'benchmarks/fight.lua'");
        SampleGame::RunUntil([] { return script::State::Main()->Globals().Get<bool>("isFighting"); });
        Time::ByHand(true);
        for (int frame = 0; frame < 900; ++frame) // until all lists have grown as long as they get
            Frame::Run(FRAME_SECONDS);
        CountAllocations();
        CountWhatIsSeen();
        CountCalls();
    }

    void CountAllocations()
    {
        const auto boundCells = [] { return script::State::Main()->Globals().Get<int>("boundCells"); };
        for (int frame = 0; frame < 600; ++frame)
        {
            const int cellsBefore = boundCells();
            const std::int64_t before = Allocations();
            Frame::Run(FRAME_SECONDS);
            if (const std::int64_t made = Allocations() - before; boundCells() == cellsBefore)
            {
                allocations += static_cast<int>(made);
                ++quietFrames;
            }
        }
    }
    void CountWhatIsSeen()
    {
        std::set<const Transform*> distinctBones; // a merged skin names a bone once for each of its parts
        for (const Renderer* renderer : Renderer::All())
        {
            if (!renderer->IsSeen())
                continue;
            if (const auto* skin = dynamic_cast<const SkinnedMeshRenderer*>(renderer))
            {
                ++skins;
                distinctBones.insert(skin->Bones().begin(), skin->Bones().end());
            }
            if (const auto* system = renderer->GetNode()->Get<ParticleSystem>())
            {
                ++systems;
                particles += static_cast<int>(system->Particles().size());
            }
        }
        bones = static_cast<int>(distinctBones.size());
    }
    /// Those of a frame, as a real device makes them.
    void CountCalls()
    {
        constexpr int FRAMES = 6;
        Display::OpenOffScreen(Screen::Width(), Screen::Height());
        for (int frame = 0; frame < 2 * FRAMES; ++frame)
        {
            if (frame == FRAMES) // all shaders and pictures are there
                graphicsCalls = drawCalls = 0;
            Frame::Run(FRAME_SECONDS);
        }
        callsInFrame = graphicsCalls / FRAMES;
        drawsInFrame = drawCalls / FRAMES;
        Display::Close();
        Device::Current(std::make_unique<IdleDevice>());
    }

    SampleGame game{FILES};
    int skins = 0, bones = 0, systems = 0, particles = 0;
    int quietFrames = 0, allocations = 0; // in them
    int callsInFrame = 0, drawsInFrame = 0;
};

const Fight& TheFight()
{
    static const Fight fight;
    return fight;
}

double ThreadNanoseconds()
{
    timespec now;
    ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e9 + static_cast<double>(now.tv_nsec);
}

void FightFrame(benchmark::State& state)
{
    const Fight& fight = TheFight();
    if (fight.skins < 50 || fight.systems < 3 * (200 + 100))
        return state.SkipWithError("not all of the fight is in view");
    if (fight.allocations > 0)
        return state.SkipWithError(
            (std::to_string(fight.allocations) + " allocations in frames that bind no cell").c_str());
    const double start = ThreadNanoseconds();
    for (auto _ : state)
        Frame::Run(FRAME_SECONDS);
    const double time = (ThreadNanoseconds() - start) / static_cast<double>(state.iterations());
    state.counters[Ratio::OWN_TIME] = time;
    char remark[200];
    std::snprintf(remark, sizeof remark,
                  "%.2f ms; %d draw calls among %d graphics calls; no allocation in %d frames that bind no cell",
                  time / 1e6, fight.drawsInFrame, fight.callsInFrame, fight.quietFrames);
    state.SetLabel(remark);
}

void FlatFightFrame(benchmark::State& state)
{
    const Fight& fight = TheFight();
    FlatCrowd crowd(fight.skins, fight.bones / std::max(fight.skins, 1));
    FlatParticles particles(fight.particles);
    for (auto _ : state)
    {
        crowd.Step();
        particles.Step();
    }
}

const Ratio fightFrame("a fight's frame", "its poses and particles in flat loops", FightFrame, FlatFightFrame);

} // namespace
