#include "effects/effectgame.h"
#include "effects/material/zomaterial.h"
#include "effects/material/zomaterialman.h"
#include "effects/zoeffect.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "model/elementeffectinfo.h"
#include "model/modelgame.h"
#include "model/zomodelbonedef.h"

#include <random>

namespace
{

class EffectsOnModels : public ModelGame
{
protected:
    EffectsOnModels()
    {
        for (const std::string name : {"Shield", "FresnelGasfield", "RedCrystalShield"})
            files["shader/Model/Hidden/Model_" + name + ".shader"] =
                engine::Replace(files["skin.shader"], "Test/Skin", name);
        for (const std::string path : {"fire.tga", "Model/TexForReflect/dissolvePatternUniform.png",
                                       "Effect/ShareRes/Texture/CommonTexture2/0liuguang025.png",
                                       "Effect/ShareRes/Texture/CommonTexture5/00wenli31.tga"})
            files[path] = OnePixel();
        for (const std::string name : {"fire", "frost"})
            files[name + ".prefab"] =
                R"({"components": [{"type": "ZoEffectSetting", "LifeTime": 0, "dynamicSet": [{"node": "Sparks"}]}],
                "children": [{"name": "Sparks", "components": [{"type": "ParticleSystem"}, {"type": "ParticleRenderer"}]}]})";
        Start();
        for (const std::string skin : {"body", "coat", "head"}) // a material without one gets no new look
            engine::Cast<engine::Material>(Assets().GetLoadedAsset(Path(skin + ".mat"))->GetAsset(false))
                ->MainTexture(engine::Make<engine::Texture2D>());
    }

    /// The shader of each of the actor's materials and its weapon's: "Shield Shield".
    static std::string LooksOf(const Actor& actor)
    {
        std::vector<std::string> names;
        for (const engine::Renderer* renderer : actor->GetActiveRenderer(true, true))
            for (const engine::Material* material : renderer->SharedMaterials())
                names.push_back(material && !material->IsMarked() ? material->Shader()->Name() : "none");
        names.erase(std::unique(names.begin(), names.end()), names.end());
        return engine::Join(names, " ");
    }
    static void Enchant(const Actor& actor, ZoMODEL_TYPE part, const std::string& effect,
                        const std::string& texture = "", BONE_DEFINE_ID hanger = BONE_DEFINE_ID::RightHandHanger)
    {
        actor->SetElementEffectInfo(part, hanger, false, "", effect.empty() ? "" : Path(effect), Path(texture),
                                    Path("note.txt"), 0.5f, 1, {}, NAN, 0, 0, engine::WHITE, {});
    }
};

TEST_F(EffectsOnModels, ALookReachesWeaponsHungEntitiesAndNewSkins)
{
    const Actor hero = Load("hero"), pet = Load("pet");
    hero->Model()->AddEntityAttacher("Back", pet, "HH_Back", "CC_Weapon");
    Tick(3);
    hero->Shield({}, 1, {}, 1);
    Equip(hero, "sword.prefab");
    hero->SetModelSkin(Path("coat.prefab"), SkinModelType::Body);
    Tick(3);
    hero->Shield({}, 1, {}, 1); // taking a skin off stops what runs
    EXPECT_EQ(LooksOf(hero), "Shield");
    EXPECT_EQ(LooksOf(pet), "Shield");
    hero->StopShield();
    EXPECT_EQ(LooksOf(hero), "Test/Skin");
    EXPECT_EQ(LooksOf(pet), "Test/Skin");
}

TEST_F(EffectsOnModels, LooksAndOutfitsInAnyOrderLeaveNothingBehind)
{
    std::mt19937 chance(19);
    for (int round = 0; round < 100; ++round)
    {
        const Actor hero = Load("hero");
        hero->AsyncType = LOAD_ASYNC::ASYNC;
        const std::function<void()> deeds[] = {
            [&] { hero->FresnelEffect({}, 3, false, false, {}, {}, 1, chance() % 2); },
            [&] { hero->RedCrystalShield({}, 0, 0, 0, 0); },
            [&] { hero->Shield({}, 1, {}, 1); },
            [&] { hero->Fade(50, true, true, chance() % 2, false); },
            [&] { hero->StopShield(); },
            [&] { hero->StopRedCrystalShield(); },
            [&] { hero->SetModelSkin(Path(chance() % 2 ? "coat.prefab" : "body.prefab"), SkinModelType::Body); },
            [&] { hero->RemoveSkin(SkinModelType::Head); },
            [&] { Equip(hero, chance() % 2 ? "sword.prefab" : "staff.prefab"); },
            [&] { hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger); },
            [&] { Tick(); },
            [&] { Tick(); }};
        std::string done;
        for (int turn = 0; turn < 20; ++turn)
        {
            const std::size_t deed = chance() % std::size(deeds);
            done += " " + std::to_string(deed);
            deeds[deed]();
        }
        SCOPED_TRACE(done);
        hero->SetModelSkin(Path("head.prefab"), SkinModelType::Head); // without a new skin nothing is merged again
        Tick(3);
        hero->MaterialMan()->Destroy();
        ASSERT_EQ(LooksOf(hero), "Test/Skin") << round;
        ASSERT_TRUE(RendererOf(hero).Mesh()) << round;
        ASSERT_EQ(RendererOf(hero).Mesh()->SubMeshCount(), std::ssize(RendererOf(hero).SharedMaterials())) << round;
        Pool().ReleaseActorEntity(hero);
    }
    Pool().CleaningUpMemory(true);
    ZoDraxHelperUtil::Destroy();
    EXPECT_EQ(AllReferences(), 3); // one for each shader, which all its users share
}

TEST_F(EffectsOnModels, AnActorInItsPoolTakesNoneForItsNextUser)
{
    const Actor hero = Load("hero");
    Tick(2);
    Pool().ReleaseActorEntity(hero);
    hero->Shield({}, 1, {}, 1);
    hero->ModelDark(true);
    EXPECT_EQ(hero->AddEffect({Path("fire.prefab"), EffectLV::NORMAL}), 0u);
    Enchant(hero, ZoMODEL_TYPE::ENTITY, "", "fire.tga");
    hero->SetElementInfo(engine::Make<ElementEffectInfo>());
    ASSERT_EQ(Load("hero"), hero);
    EXPECT_TRUE(hero->ElementInfoLst.empty() && RendererOf(hero).Block().IsEmpty());
    EXPECT_EQ(LooksOf(hero), "Test/Skin");
    hero->ModelDark(true);
    EXPECT_TRUE(hero->MaterialMan()->IsMaterialActive(ZoMaterialType::Ambient));
}

TEST_F(EffectsOnModels, ALookDoesNotKeepAnActorThatNoPoolOwns)
{
    Actor actor = MakeComponent<ZoActorEntity>();
    actor->SetStellet(engine::Node::New("Figure"));
    actor->Shield({}, 1, {}, 1);
    const engine::Ref<ZoMaterialMan> looks = actor->MaterialMan();
    ASSERT_TRUE(looks->IsMaterialActive(ZoMaterialType::Shield));
    EXPECT_EQ(actor->Holders(), 1);

    actor = nullptr;
    looks->ResetAllMaterial(); // a script may have kept it
    looks->StopAllMaterial();
    EXPECT_FALSE(looks->GetHighestPriorityChannelMat());
}

TEST_F(EffectsOnModels, AnElementShowsAfterTheLoadIsCopiedAndGoesWithTheUse)
{
    const Actor hero = Load("hero", LOAD_ASYNC::ASYNC), twin = Load("hero");
    Enchant(hero, ZoMODEL_TYPE::ENTITY, "", "fire.tga");
    ASSERT_TRUE(RunUntil([&] { return hero->IsLoaded(); }));
    const engine::PropertyBlock& block = RendererOf(hero).Block();
    EXPECT_TRUE(block.Float("_WRimWidth") == 0.5f && block.Texture("_MainTex"));
    EXPECT_FALSE(block.Has("_ChannelTex") || block.Has("_WIlluminate") || hero->ElementInfoLst[0]->Dirty);

    for (int i = 0; i < 3; ++i)
        Enchant(hero, ZoMODEL_TYPE::ENTITY, "", "fire.tga", BONE_DEFINE_ID::LeftHandHanger);
    EXPECT_EQ(hero->ElementInfoLst.size(), 1u);
    EXPECT_EQ(References("fire.tga"), 1);
    twin->CopyEntityModelAndEffect(hero, false);
    EXPECT_EQ(RendererOf(twin).Block().Texture("_MainTex"), block.Texture("_MainTex"));

    Pool().ReleaseActorEntity(hero);
    Pool().ReleaseActorEntity(twin);
    EXPECT_TRUE(block.IsEmpty() && RendererOf(twin).Block().IsEmpty());
    EXPECT_EQ(References("fire.tga") + References("note.txt"), 0);
}

TEST_F(EffectsOnModels, AnElementsEffectBurnsOnTheWeaponUntilThatGoes)
{
    const Actor hero = Load("hero");
    Equip(hero, "sword.prefab");
    Tick(3);
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "fire.prefab");
    const std::uint32_t id = hero->ElementInfoLst[0]->EffectID;
    Tick(2);
    const engine::Renderer* blade = hero->GetSpecialRender(ZoMODEL_TYPE::ATTACH, "RightHand");
    EXPECT_EQ(hero->GetEffectByID(id)->Stellet()->GetBelow<engine::ParticleSystem>()->shape.meshRenderer.Get(), blade);
    EXPECT_EQ(blade->SharedMaterial()->Float("_WRimWidth"), 0.5f);

    Enchant(hero, ZoMODEL_TYPE::ATTACH, "fire.prefab");
    EXPECT_EQ(hero->ElementInfoLst[0]->EffectID, id);
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "frost.prefab");
    const std::uint32_t next = hero->ElementInfoLst[0]->EffectID;
    EXPECT_TRUE(!hero->GetEffectByID(id) && hero->GetEffectByID(next));
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "", "", BONE_DEFINE_ID::LeftHandHanger);
    EXPECT_EQ(hero->ElementInfoLst.size(), 2u);

    hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger);
    EXPECT_TRUE(hero->ElementInfoLst.empty() && !hero->GetEffectByID(next));
}

} // namespace
