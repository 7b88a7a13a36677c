/*
 * Plays a scripted fight until it has settled, then times its frames against flat loops over as
 * many skins, bones and particles. One Fight, built at the first call of TheFight, serves both
 * benchmarks: it warms the game up, counts allocations, then what is in view, then graphics calls.
 * FightFrame turns these counts into checks and a label, FlatFightFrame into the sizes of its
 * arrays.
 */
#include "allocations.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "flatloops.h"
#include "ratio.h"
#include "samplegame.h"
#include "script/state.h"

#include <cstdio>
#include <set>

using namespace engine;

namespace
{

const Content::Files FILES = {
    {"Assets/Resources/Config/UIRejectConf.xml", "<Root/>"}, // the main screen stays beside the bag
    {"Assets/Resources/AttackAction/Slow.att.json", R"({"Components": [{"AttackType": "FlyEffect",
        "EffectName": "Assets&Resources&Effect&Fireball.prefab", "EmitterBindPoint": "HH_LeftHandWeapon",
        "TargetUseType": "Scene", "FlySpeed": 0.01, "FlyMaxTime": 10000}]})"}};

/// The sample game as fight.lua plays it: 50 characters with actions, 200 effects, 100 projectiles, the main screen and
/// the bag's scrolling list.
struct Fight
{
    // The members' initializers run before this body, so the game already stands with its files
    // when the script starts.
    Fight()
    {
        SampleGame::DrawNothing();
        script::State::Main()->Run("dofile 'benchmarks/fight.lua'");
        // The script raises this flag itself. Frames before that belong to loading and aren't
        // counted among the 900 below.
        SampleGame::RunUntil([] { return script::State::Main()->Globals().Get<bool>("isFighting"); });
        // With time moved by hand, a frame lasts a sixtieth of a second however long it takes to
        // compute, so the 900 frames are 15 seconds of fight.
        Time::ByHand(true);
        for (int frame = 0; frame < 900; ++frame) // until all lists have grown as long as they get
            Frame::Run(FRAME_SECONDS);
        CountAllocations();
        CountWhatIsSeen();
        calls = SampleGame::CountCalls();
    }

    void CountAllocations()
    {
        const auto boundCells = [] { return script::State::Main()->Globals().Get<int>("boundCells"); };
        for (int frame = 0; frame < 600; ++frame)
        {
            const int cellsBefore = boundCells();
            // Taken after the cell count is read, and compared before it is read again, so that
            // allocations of these two script look-ups stay out of the sum. If the count goes from
            // 40 to 41, the whole frame is left out of both totals.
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

    SampleGame game{FILES};
    int skins = 0, bones = 0, systems = 0, particles = 0;
    int quietFrames = 0, allocations = 0; // in them
    SampleGame::Calls calls;
};

const Fight& TheFight()
{
    static const Fight fight;
    return fight;
}

void FightFrame(benchmark::State& state)
{
    const Fight& fight = TheFight();
    // 200 effects and 100 projectiles with three systems each make 900. With fewer in view the
    // time would be that of a smaller fight, so the benchmark ends with an error instead.
    if (fight.skins < 50 || fight.systems < 3 * (200 + 100))
        return state.SkipWithError("not all of the fight is in view");
    // A single allocation in a quiet frame is enough to fail the benchmark.
    if (fight.allocations > 0)
        return state.SkipWithError(
            (std::to_string(fight.allocations) + " allocations in frames that bind no cell").c_str());
    const double milliseconds = SampleGame::MeasureFrames(state);
    char remark[200];
    std::snprintf(remark, sizeof remark,
                  "%.2f ms; %d draw calls among %d graphics calls; no allocation in %d frames that bind no cell",
                  milliseconds, fight.calls.draws, fight.calls.all, fight.quietFrames);
    state.SetLabel(remark);
}

void FlatFightFrame(benchmark::State& state)
{
    const Fight& fight = TheFight();
    // Bones are shared out evenly and the remainder is dropped: 60 skins with 2,430 bones give 40
    // bones each. The maximum keeps the division from meeting a zero when no skin is in view.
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
