/*
 * Weighs taking a character from the actor pool and giving it back against cloning a bare node
 * tree and destroying it. PoolWithKnight starts the engine root if none runs and registers the
 * model and its skeleton under their asset names, so that the pool's loads find them. Both sides
 * use the tree that Skeleton builds, one through the pool and the other directly.
 */
#include "engine/animation/animator.h"
#include "engine/assets/textasset.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "knight.h"
#include "ratio.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "tools/pack/modelfile.h"

namespace
{

const std::string MODEL = KNIGHT, SKELETON = "Assets&Resources&Knight.prefab";

/// Sixty bones in six chains.
engine::Ref<engine::Node> Skeleton()
{
    const auto root = engine::Make<engine::Node>("Knight");
    root->Add<engine::Animator>();
    root->Add<engine::SkinnedMeshRenderer>();
    engine::Node* parent = root;
    for (int i = 0; i < 60; ++i)
    {
        const auto bone = engine::Make<engine::Node>("Bone" + std::to_string(i));
        // Bones 0, 10, 20 and so on hang on the root, the others on the bone made just before:
        // bone 9 ends the first chain and bone 10 starts the second.
        bone->Parent(i % 10 == 0 ? root.Get() : parent);
        parent = bone;
    }
    return root;
}

} // namespace

ZoActorEntityPool& PoolWithKnight()
{
    if (!ZoEngineRoot::IsRunning())
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
    // The assets are registered once for each engine root. Callers may destroy the root, and the
    // next call then starts a new one and registers them again.
    if (ZoResourceMan& resources = *ZoEngineRoot::ResMgr(); !resources.HasAsset(MODEL))
    {
        const auto bundle = engine::Make<ZoBundle>("Knight.bundle");
        bundle->AddFile(MODEL);
        bundle->AddFile(SKELETON);
        resources.DLCMan().BundleMap().AddBundle(bundle);
        const std::string file =
            ConvertModelFile({"Knight.mod.json", R"({"Skeleton": {"Name": ")" + SKELETON + "\"}}"}).front().text;
        resources.DLCMan().CompressedAssetMan().AddAsset(
            MODEL, engine::Make<engine::TextAsset>(engine::Make<engine::SharedBytes>(file)));
        resources.DLCMan().CompressedAssetMan().AddAsset(SKELETON, Skeleton());
    }
    return *ZoEngineRoot::ActorEntityPool();
}

namespace
{

void TakeAndGiveBack(benchmark::State& state)
{
    ZoActorEntityPool& pool = PoolWithKnight();
    ZoEntityParam request(MODEL);
    // The loop uses the knight right after the call, so the request has to be a synchronous one.
    request.AsyncType = LOAD_ASYNC::SYNC;
    request.OnLoadResource = [&state](const ZoEntityMessageParam& message)
    {
        if (!message.LoadSuccess)
            state.SkipWithError("the knight cannot be loaded");
    };
    for (auto _ : state)
    {
        const engine::Ref<ZoActorEntity> knight = pool.LoadActorEntity(request);
        knight->Parent(nullptr);
        pool.ReleaseActorEntity(knight);
    }
}

void CloneAndDestroy(benchmark::State& state)
{
    const engine::Ref<engine::Node> skeleton = Skeleton();
    // Each clone goes within its own iteration, so trees don't pile up while the time runs.
    for (auto _ : state)
        engine::DestroyNow(engine::Clone(skeleton));
}

const Ratio fromPool("a character from its pool", "cloning its nodes", TakeAndGiveBack, CloneAndDestroy);

} // namespace
