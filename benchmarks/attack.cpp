/*
 * Measures a frame of 500 projectiles run by the attack system against a plain loop that moves and
 * turns 500 nodes. ProjectilesFrame adds a small effect to the resource manager, starts a hundred
 * attacks from one caster, and ticks resources and effects until the projectiles have their nodes.
 * Only the attack manager's update is timed after that. An engine root that was already running is
 * left running.
 */
#include "attack/data/flightrecords.h"
#include "attack/runtime/zoattackactionimplement.h"
#include "attack/zoattackactionman.h"
#include "effects/zoeffectpool.h"
#include "effects/zoeffectsetting.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "ratio.h"
#include "resources/zobundleinfomap.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

namespace
{

using namespace engine;

// A hundred volleys of five, so slow that they never land.
constexpr int VOLLEYS = 100, IN_A_VOLLEY = 5;
// A projectile covers about 0.0000167 in a frame, while its target is some 10,000 away.
constexpr float FLIGHT_FRAME = 1 / 60.0f, FLIGHT_SPEED = 1e-3f;
const std::string BALL = "Assets&Resources&Effect&Ball.prefab";

// The number shifts the target along z, so that the directions differ a little.
vec3 FarTarget(int number)
{
    return {1e4f, 0, static_cast<float>(number)};
}

void AddBallAsset()
{
    // A root that outlives one benchmark run has the asset already. Otherwise the bundle makes the
    // path known, and the node is entered as its loaded asset.
    if (ZoEngineRoot::ResMgr()->HasAsset(BALL))
        return;
    ZoDLCMan& content = ZoEngineRoot::ResMgr()->DLCMan();
    const auto bundle = Make<ZoBundle>("Ball.bundle");
    bundle->AddFile(BALL);
    content.BundleMap().AddBundle(bundle);
    const auto ball = Make<Node>("Ball");
    ball->Add<ZoEffectSetting>()->LifeTime = 0;
    content.CompressedAssetMan().AddAsset(BALL, ball);
}

void ProjectilesFrame(benchmark::State& state)
{
    // Has to be asked before InitRoot, as it decides at the end whether the root is destroyed
    // here.
    const bool ownsRoot = !ZoEngineRoot::IsRunning();
    if (ownsRoot)
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
    AddBallAsset();
    const auto data = Make<ZoAttackActionData>();
    auto& flight = static_cast<ZoAttackFlyData&>(*data->AddComponent(ZoAttackActionType::FlyEffect));
    flight.EffectName = BALL;
    flight.TargetUseType = "Scene";
    flight.FlyCount = IN_A_VOLLEY;
    flight.FlySpeed = FLIGHT_SPEED;
    flight.FlyMaxTime = 1e9f;

    ZoEffectPool& effects = *ZoEngineRoot::EffectPool();
    // A limit of 1,000 leaves room for the 500 effects. The old value is put back at the end,
    // because the pool may belong to a root that goes on running.
    const int limit = std::exchange(effects.TotalMaxCachedCount, 1000);
    const Ref<ZoActorEntity> caster = ZoEngineRoot::ActorEntityPool()->LoadActorEntity(ZoEntityParam(BALL));
    caster->Position(vec3(0));
    ZoAttackActionMan attacks;
    for (int i = 0; i < VOLLEYS; ++i)
    {
        ZoAttackActionParam request("never loaded");
        request.CastEntityID = caster->GUID();
        request.TargetPos = FarTarget(i);
        const auto attack = attacks.PlayAttackAction(request);
        // The data are handed over before Play, so the attack doesn't depend on the name in the
        // request.
        attack->SetData(data);
        attack->Play();
    }
    attacks.Update(FLIGHT_FRAME);
    for (int i = 0; i < 600; ++i) // the effects get their nodes
    {
        ZoEngineRoot::ResMgr()->Tick();
        // Zero seconds let the loading go on without any time passing for the effects.
        effects.Update(0);
    }
    attacks.Update(FLIGHT_FRAME);
    // Expects 100 * 5 = 500 effect nodes. With fewer, the timed loop would have less to do than
    // PlainFlights.
    if (std::ssize(Node::FindAllInWorld<ZoEffectSetting>()) != VOLLEYS * IN_A_VOLLEY)
        state.SkipWithError("the projectiles are not all in flight");
    for (auto _ : state)
        attacks.Update(FLIGHT_FRAME);

    // Taken down from the users to what they use: the attacks, the caster, the pooled effects and
    // then the root, through which the pool was reached.
    attacks.Destroy();
    ZoEngineRoot::ActorEntityPool()->ReleaseActorEntity(caster);
    effects.TotalMaxCachedCount = limit;
    effects.ReleaseInfo();
    if (ownsRoot)
        ZoEngineRoot::DestroyRoot();
    SweepMarked();
}

void PlainFlights(benchmark::State& state)
{
    struct Flight
    {
        Ref<Node> node;
        vec3 position, target;
    };
    std::vector<Flight> flights;
    for (int i = 0; i < VOLLEYS * IN_A_VOLLEY; ++i)
        flights.push_back({Node::New(), vec3(0), FarTarget(i)});
    for (auto _ : state)
        for (Flight& flight : flights)
        {
            const vec3 way = flight.target - flight.position;
            const float distance = glm::length(way);
            // The step is capped at the distance left, so that a flight can't pass its target. The
            // rotation below uses the direction from before the move.
            flight.position += way / distance * std::min(FLIGHT_SPEED * FLIGHT_FRAME, distance);
            flight.node->GetTransform().Position(flight.position);
            flight.node->GetTransform().Rotation(LookRotation(way));
        }
    for (const Flight& flight : flights)
        DestroyNow(flight.node);
}

const Ratio projectilesFrame("projectiles' frame", "one plain loop", ProjectilesFrame, PlainFlights);

} // namespace
