/*
 * Loads the chain and lightning effects through the pool and checks the points, width and tiling
 * of their lines. The usual path is to load an effect, begin it with its parameters, step the
 * world and then update it. An effect can be begun before its load is done, and a released one may
 * come back for another use, so nothing of the earlier use may show.
 */
#include "effects/chain/zoironchaineffect.h"
#include "effects/chain/zolightningchaincircle.h"
#include "effects/chain/zolightningeffect.h"
#include "effects/chain/zooriginlightningeffect.h"
#include "effects/effectgame.h"
#include "effects/effecthold.h"

namespace
{

class Chains : public EffectGame
{
protected:
    Chains()
    {
        const auto beam = [](const std::string& type) { return R"({"components": [{"type": ")" + type + R"("}]})"; };
        Start({{"Iron.prefab", beam("ZoIronChain")},
               {"Strand.prefab", beam("ZoLightningChain")},
               {"Bolt.prefab", beam("ZoLightningChainByMidPoint")}});
    }

    template <class T>
    static EffectHold<T> Load(const std::string& name, LOAD_ASYNC mode = LOAD_ASYNC::SYNC)
    {
        ZoEntityParam param(Path(name));
        param.AsyncType = mode;
        return ZoEngineRoot::EffectPool()->LoadEffect<T>(param);
    }
    // The prefabs name only the beam component, so the line read here is one that comes with it on
    // the same node.
    static engine::LineRenderer& LineOf(const ZoEffect* effect)
    {
        return *effect->Stellet()->Get<engine::LineRenderer>();
    }
};

TEST_F(Chains, AnIronChainStartsWhenItHasLoadedAndGrowsLinkByLink)
{
    auto chain = Load<ZoIronChainEffect>("Iron.prefab", LOAD_ASYNC::ASYNC);
    ZoChainParam param{.SetpLength = 1, .MoveTime = 0.5f, .EndPos = {10.5f, 0, 0}};
    // Both calls come before the load is done: the start has to be remembered, and the update must
    // do no harm.
    chain->BeginIronChain(param);
    chain->UpdateIronChain(param);
    ASSERT_TRUE(RunUntil([&] { return chain->IsLoaded(); }));
    engine::LineRenderer& line = LineOf(chain.Get());
    EXPECT_EQ(line.PointCount(), 2);
    line.SharedMaterial(engine::Make<engine::Material>(engine::Shader::Find("Diffuse")));

    Step(1, 0.25);
    // A length of 10.5 with links of 1 needs 11 when fully out, and half of it, 5.25, rounds up to
    // 6. No Step lies between the rounds, so it is the update that moves the chain on.
    for (const float links : {6, 6, 11})
    {
        chain->UpdateIronChain(param);
        EXPECT_EQ(line.SharedMaterial()->TextureScale("_MainTex"), engine::vec2(links, 1));
    }
    // A step length of zero cannot divide the distance, so the tiling falls back to 1.
    param.SetpLength = 0;
    chain->UpdateIronChain(param);
    EXPECT_EQ(line.SharedMaterial()->TextureScale("_MainTex").x, 1);
    chain.Release();
    EXPECT_EQ(line.PointCount(), 0);
}

TEST_F(Chains, NoStepLengthMakesMorePointsThanFit)
{
    const auto bolt = Load<ZoLightningEffect>("Bolt.prefab");
    const auto strand = Load<ZoOriginLightningEffect>("Strand.prefab");
    const engine::vec3 end(1000, 0, 0);
    // The bolt halves its displacement until it is below the step: 15 takes four halvings to
    // 0.9375, which gives 16 pieces and 17 points. The strand would need 1000 pieces and is held
    // to 256. Zero, negative and NaN steps leave a straight line of two points.
    const std::tuple<float, int, int> cases[] = {{1, 17, 257}, {0, 2, 2}, {-1, 2, 2}, {NAN, 2, 2}, {1e-30f, 256, 257}};
    for (const auto& [step, ofBolt, ofStrand] : cases)
    {
        const ZoChainParam param{.SetpLength = step, .EndPos = end};
        bolt->BeginLightning({.StepLength = step, .Displacement = 15, .EndPos = end});
        strand->BeginOriginLightningChain(param);
        Step(1, 0.1);
        strand->UpdateOriginLightningChain(param);
        strand->UpdateOriginLightningChain(param);
        EXPECT_EQ(LineOf(bolt.Get()).PointCount(), ofBolt) << step;
        EXPECT_EQ(LineOf(strand.Get()).PointCount(), ofStrand) << step;
        EXPECT_EQ(LineOf(bolt.Get()).Points().back(), end);
    }
}

TEST_F(Chains, EachUseHasItsOwnWidth)
{
    // The second round may get the effects released by the first, so a width of 1 that stuck would
    // show here.
    for (const float width : {1, 3})
    {
        auto chain = Load<ZoIronChainEffect>("Iron.prefab");
        auto strand = Load<ZoOriginLightningEffect>("Strand.prefab");
        auto bolt = Load<ZoLightningEffect>("Bolt.prefab");
        const ZoChainParam param{.StartWidth = width, .SetpLength = 1, .MoveTime = 1, .EndPos = {10, 0, 0}};
        chain->BeginIronChain(param);
        strand->BeginOriginLightningChain(param);
        bolt->BeginLightning({.StartWidth = width, .StepLength = 1});
        Step(1, 0.02);
        const ZoEffect* const effects[] = {chain.Get(), strand.Get(), bolt.Get()};
        for (const ZoEffect* const effect : effects)
            EXPECT_EQ(LineOf(effect).startWidth, width) << effect->PathName();
        strand->UpdateOriginLightningChain(param);
        EXPECT_GT(LineOf(strand.Get()).Points().back().x, 0) << "it is drawn at once";
        chain.Release();
        strand.Release();
        bolt.Release();
    }
}

TEST_F(Chains, OneThatAScriptHasLoadedInAdvanceIsStillAChain)
{
    // Caching in advance names no effect type, yet the later load must still deliver the chain
    // type.
    ZoEngineRoot::EffectPool()->PreCacheEffect(Path("Iron.prefab"), LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE);
    ASSERT_TRUE(RunUntil([] { return ZoEngineRoot::EffectPool()->PoolManObj->ChildCount() > 0; }));
    EXPECT_TRUE(Load<ZoIronChainEffect>("Iron.prefab"));
}

TEST_F(Chains, ACircleIsClosed)
{
    const auto node = engine::Node::New();
    auto* circle = node->Add<ZoLightningChainCircle>();
    circle->Displacement = 0;
    Step();
    const std::vector<engine::vec3>& points = node->Get<engine::LineRenderer>()->Points();
    ASSERT_EQ(points.size(), 21u);
    EXPECT_EQ(points.front(), points.back());
    // The radius is 5 and the first point lies one of twenty parts round, at 18 degrees: 5 * cos
    // 18 = 4.755 and 5 * sin 18 = 1.545. The 21st point repeats it to close the ring.
    EXPECT_LT(glm::distance(points.front(), engine::vec3(4.755f, 0, 1.545f)), 0.001f);
    circle->Segment = 1000;
    Step();
    EXPECT_EQ(points.size(), 257u);
    engine::DestroyNow(node);
}

} // namespace
