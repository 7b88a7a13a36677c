/*
 * Times the tick of a loaded flock of 300 against a plain loop that walks as many empty nodes over
 * the same terrain. Both sides call Pasture first, which brings up the engine root and loads the
 * ground, and destroy the root at the end, so each starts with a new one.
 */
#include "engine/core/frame.h"
#include "engine/core/random.h"
#include "entity/flock/zoflock.h"
#include "entity/flock/zosheep.h"
#include "entity/zoactorentity.h"
#include "foundation/files/zobinaryfile.h"
#include "frame/zoengineroot.h"
#include "knight.h"
#include "ratio.h"
#include "scene/zoscene.h"
#include "tools/pack/ground.h"

#include <nlohmann/json.hpp>

namespace
{

constexpr int FLOCK_SIZE = 300;
constexpr float PASTURE = 60, FLOCK_FRAME = 0.016f;

ZoTerrain& Pasture()
{
    PoolWithKnight();
    // Each of the 33 rows has 33 heights. That makes 32 cells a side, two blocks of 16, and at
    // cell size 2 a width of 64, a little more than the pasture's 60.
    const nlohmann::json ground = {{"cellSize", 2},
                                   {"blockSize", 16},
                                   {"heightStep", 0.25},
                                   {"heights", std::vector<std::string>(33, "012345678987654321012345678987654")},
                                   {"solids", nlohmann::json::array()}};
    // Converted once and kept, while the terrain is loaded at every call because the benchmarks
    // destroy the root that holds it.
    static const std::string heights = ConvertGround({"data/ground.json", ground.dump()}).front().text;
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    file->OpenCopy(heights);
    ZoEngineRoot::Scene()->Terrain().Load(file);
    return ZoEngineRoot::Scene()->Terrain();
}

void TickFlock(benchmark::State& state)
{
    Pasture();
    const auto config = engine::Make<ZoFlockConfig>();
    config->modelPath = KNIGHT;
    ZoFlockZoneConfig& zone = *config->zones.emplace_back(engine::Make<ZoFlockZoneConfig>());
    zone.length = zone.width = PASTURE;
    zone.num = FLOCK_SIZE;
    ZoFlockSpeedConfig& speed = *config->speeds.emplace_back(engine::Make<ZoFlockSpeedConfig>());
    // Equal limits leave no spread in speed. At 1 a second a sheep covers FLOCK_FRAME in a tick,
    // the same step as a walker's in MoveInOneLoop.
    speed.minMoveSpeed = speed.maxMoveSpeed = 1;
    config->param.push_back(engine::Make<ZoFlockParamRandomPatrol>());
    const auto flock = engine::Make<ZoFlock>(config, nullptr);
    flock->InitFlock();
    const auto areThere = [&] { return std::ranges::all_of(flock->Sheeps(), &ZoSheep::IsLoaded); };
    // Loading goes on from frame to frame, so the engine and the root are driven by turns until
    // all sheep are there, for 2,000 rounds at most.
    for (int frame = 0; frame < 2000 && !areThere(); ++frame)
    {
        engine::Frame::Run(0.1);
        ZoEngineRoot::Root()->Update(100);
    }
    // After an error the timed loop ends without a round, but the flock and the root are still
    // released below.
    if (!areThere())
        state.SkipWithError("the sheep cannot be loaded");
    for (auto _ : state)
        flock->Tick(FLOCK_FRAME);
    flock->Release();
    ZoEngineRoot::DestroyRoot();
}

void MoveInOneLoop(benchmark::State& state)
{
    using engine::vec3;
    ZoTerrain& terrain = Pasture();
    // Goals lie between -30 and 30 on x and z, at height 0.
    const auto somewhere = []
    { return vec3(engine::Random::Float(-1, 1), 0, engine::Random::Float(-1, 1)) * (PASTURE / 2); };
    struct Walker
    {
        engine::Ref<engine::Node> node;
        vec3 goal;
    };
    std::vector<Walker> walkers;
    for (int i = 0; i < FLOCK_SIZE; ++i)
        walkers.push_back({engine::Make<engine::Node>(), somewhere()});
    for (auto _ : state)
        for (Walker& walker : walkers)
        {
            engine::Transform& own = walker.node->GetTransform();
            // The height is taken out so that the distance to the goal is measured on the flat;
            // the terrain gives it back after the step.
            vec3 place = own.LocalPosition() * vec3(1, 0, 1), normal;
            const float distance = glm::distance(place, walker.goal);
            // A step is 0.016 long: from 2 away, the factor is 0.008. A walker closer than one
            // step picks a new goal instead, which also keeps a zero distance out of the division.
            if (distance > FLOCK_FRAME)
                place += (walker.goal - place) * (FLOCK_FRAME / distance);
            else
                walker.goal = somewhere();
            place.y = terrain.GetPosHeight(place, normal);
            own.LocalPosition(place);
        }
    ZoEngineRoot::DestroyRoot();
}

const Ratio flockFrame("a flock's frame", "its moves in one loop", TickFlock, MoveInOneLoop);

} // namespace
