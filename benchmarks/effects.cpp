/*
 * Two comparisons for particle effects. EffectsFrame times whole frames of 200 playing effects,
 * from the pool's update to the prepared meshes, against a flat loop over as many particles.
 * EffectFromPool takes an effect from the pool and returns it, against cloning and destroying the
 * same nodes. SparksGame provides asset and pool for both; it is the first local in its functions,
 * so it is torn down after the others.
 */
#include "effects/zoeffectpool.h"
#include "effects/zoeffectsettingmanager.h"
#include "engine/core/frame.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/viewmeshes.h"
#include "flatloops.h"
#include "frame/zoengineroot.h"
#include "ratio.h"
#include "resources/zobundleinfomap.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

namespace
{

using namespace engine;

// Together 200 * 3 * 30 = 18,000 particles, the number FlatEffectsFrame is given.
constexpr int EFFECTS = 200, SYSTEMS = 3, PARTICLES = 30;
const std::string SPARKS = "Assets&Resources&Effect&Sparks.prefab";

/// Each of its systems has 30 particles once a second has gone by.
Ref<Node> Sparks()
{
    const Ref<Node> root = Make<Node>("Sparks");
    // So long that no effect runs out while it is being measured.
    root->Add<ZoEffectSetting>()->LifeTime = 1e9f;
    for (int i = 0; i < SYSTEMS; ++i)
    {
        const Ref<Node> node = Make<Node>("Part");
        node->Parent(root);
        auto* system = node->Add<ParticleSystem>();
        // With a life of one second the rate is also the number alive: as many die as are born.
        // Whoever changes one of the two changes the load against FlatParticles.
        system->rate = PARTICLES;
        system->life = {1, 1};
        system->gravity = FlatParticles::GRAVITY;
        system->endColor = {1, 0.5f, 0, 0};
        node->Add<ParticleRenderer>();
    }
    return root;
}

/// A game that has the effect's asset loaded.
struct SparksGame
{
    SparksGame()
    {
        if (ownsRoot)
            ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
        ZoDLCMan& content = ZoEngineRoot::ResMgr()->DLCMan();
        if (!ZoEngineRoot::ResMgr()->HasAsset(SPARKS))
        {
            const auto bundle = Make<ZoBundle>("Sparks.bundle");
            bundle->AddFile(SPARKS);
            content.BundleMap().AddBundle(bundle);
        }
        // Asked apart from HasAsset, because a path can be known from a bundle without its asset
        // being loaded.
        if (!content.CompressedAssetMan().GetLoadedAsset(SPARKS))
            content.CompressedAssetMan().AddAsset(SPARKS, Sparks());
        // EffectsFrame reads the effect's node right after adding it, so the load must not be put
        // off to a later frame.
        request.AsyncType = LOAD_ASYNC::SYNC;
    }
    ~SparksGame()
    {
        // The pool is reached through the root and so has to be emptied before the root goes.
        ZoEngineRoot::EffectPool()->ReleaseInfo();
        if (ownsRoot)
            ZoEngineRoot::DestroyRoot();
        SweepMarked();
    }

    // Initialized before the constructor's body, and so it tells whether a root was running before
    // this game started one.
    const bool ownsRoot = !ZoEngineRoot::IsRunning();
    ZoEffectParam request{SPARKS, EffectLV::NORMAL};
};

void EffectsFrame(benchmark::State& state)
{
    const SparksGame game;
    const Ref<Node> eye = Node::New();
    Camera* camera = eye->Add<Camera>();
    camera->Enable(false);
    std::vector<ParticleRenderer*> renderers;
    for (int i = 0; i < EFFECTS; ++i)
    {
        // Each effect is made from a fresh copy, so that the shared request stays as it was.
        const ZoEffect* effect = ZoEffectParam(game.request).AddSceneEffect();
        if (!effect || !effect->Stellet())
            return state.SkipWithError("the effect did not load");
        std::ranges::copy(effect->Stellet()->GetAllBelow<ParticleRenderer>(), std::back_inserter(renderers));
    }

    ViewMeshes meshes;
    // One whole frame, used for the lead-in and the timing alike. The engine frame runs between
    // the pool's two updates, and the renderers have to prepare between Begin and End, after
    // everything has moved.
    const auto frame = [&]
    {
        ZoEngineRoot::EffectPool()->Update(FRAME_SECONDS);
        Frame::Run(FRAME_SECONDS);
        ZoEngineRoot::EffectPool()->LateUpdate();
        meshes.Begin(*camera);
        for (ParticleRenderer* renderer : renderers)
            renderer->Prepare(meshes);
        meshes.End();
    };
    // A lead-in outside the timing, since the systems start empty and need a second to fill up.
    for (int i = 0; i < 90; ++i)
        frame();
    for (auto _ : state)
        frame();
    DestroyNow(eye);
}

void FlatEffectsFrame(benchmark::State& state)
{
    FlatParticles particles(EFFECTS * SYSTEMS * PARTICLES);
    for (auto _ : state)
        particles.Step();
}

void EffectFromPool(benchmark::State& state)
{
    const SparksGame game;
    for (auto _ : state)
    {
        ZoEffectParam request = game.request;
        request.AddSceneEffect();
        // Gives the effect back, so that the next round can take it from the pool again.
        request.Destroy();
    }
}

void ClonedEffect(benchmark::State& state)
{
    const Ref<Node> sparks = Sparks();
    std::int64_t made = 0;
    for (auto _ : state)
    {
        DestroyNow(Clone(sparks));
        // Done in one round out of 64, which spreads its cost thinly and still keeps the manager's
        // list from growing without end.
        if (++made % 64 == 0) // the settings' manager forgets them in its frame
            ZoEffectSettingManager::Instance()->EachFrame();
    }
}

const Ratio effectsFrame("effects' frame", "one flat loop", EffectsFrame, FlatEffectsFrame);
const Ratio effectFromPool("an effect from its pool", "cloning its nodes", EffectFromPool, ClonedEffect);

} // namespace
