/*
 * Checks the effects that exchange or write the materials of an actor: their values over time,
 * which one shows when several are asked for, and that the model gets back what it had. A request
 * goes through SetMaterial or a method of the actor, Step lets it run, and the tests read the
 * renderer's last material. IsAsAtFirst measures a full return: the same material objects, the
 * same mesh and no reference left on the listed textures. The building test drives its effect by
 * hand instead, without the actor's manager.
 */
#include "effects/effectgame.h"
#include "effects/material/kinds/zomaterialblendtex.h"
#include "effects/material/kinds/zomaterialscan.h"
#include "effects/material/kinds/zomaterialscenedissolve.h"
#include "effects/material/zomaterialman.h"
#include "engine/assets/loadrequest.h"
#include "foundation/files/zobinaryfile.h"

#include <random>

namespace
{

using Kind = ZoMaterialType;
using MaterialList = ZoMaterial::Materials;

// Gives the doll a skinned renderer with two parts and packs the shaders and textures the effects
// ask for. The small shaders declare the same properties, so a test can read a value whichever
// shader is shown.
class MaterialEffects : public EffectGame
{
protected:
    static constexpr const char* NUMBERS[] = {
        "_BlendFactor",        "_alpha",      "_BlinkA_Alpha", "_Threshold", "_flash",        "_Progress", "_Process",
        "_DissolveRandFactor", "_GlobalDark", "_shadowFactor", "_BlendPra",  "_FadeProgress", "_Grow",     "_Mode"};
    // Preloaded by the constructor without keeping a reference. IsAsAtFirst can therefore demand a
    // count of 0 for them after an effect.
    const std::vector<std::string> textures = {ModelDissolveParam::DissolveTexture,
                                               RedCrystalShieldParam::MoveTexture,
                                               RedCrystalShieldParam::NoiseTexture,
                                               ZoMaterialDissolveBornParam::BlendTexture,
                                               ZoMaterialBlendTex::TOON_RAMP,
                                               ZoMaterialScan::ScanTexturePath,
                                               HighLightParam::BaiTexPath,
                                               HighLightParam::HuoTexPath,
                                               Path("Ice.tga")};

    MaterialEffects()
    {
        Content::Files files{{"Plain.mat", "{}"}};
        // Asset paths start with the prefix that Path adds and use & between folders; the pack
        // wants neither.
        for (const std::string& path : textures)
            files[engine::Replace(path.substr(Path("").size()), "&", "/")] = OnePixel();
        for (const std::string name :
             {"FresnelGasfield", "RedCrystalShield", "BlendColorTex", "TransparentBlink", "Shield", "BlendTex",
              "InvincibleCulloff", "BlendRGB", "Dissolve", "Scan", "Holographic"}) // the gray one is missing
            files["shader/Model/Hidden/Model_" + name + ".shader"] = ShaderText(name);
        // Left out of the preloaded textures, so that a test can hold its load back.
        files["Late.tga"] = OnePixel();
        files["shader/Effect/Effect_FresnelGasfield.shader"] = ShaderText("Gas");
        // The files must be in the pack before anything is preloaded, and the doll needs the game
        // to be running.
        Start(files);
        for (const std::string& path : textures)
            Preload(path);

        doll = LoadDoll();
        body = doll->Stellet()->Add<engine::SkinnedMeshRenderer>();
        Dress();
    }

    // The numbers start at 7, a value none of the tested effects ends on, so a 7 read later means
    // that nobody wrote to that material.
    static std::string ShaderText(const std::string& name)
    {
        std::string text = "name " + name + "\ncolor _TintColor 0 0 0 0\n";
        for (const std::string number : NUMBERS)
            text += "float " + number + " 7\n";
        for (const std::string texture : {"_MainTex", "_ChannelTex", "_BlendTex", "_MoveTex", "_NoiseTex", "_FlashMap"})
            text += "texture " + texture + "\n";
        return text + "[pass Base]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n";
    }
    /// A new mesh of two parts with new materials, as a change of skins brings.
    void Dress()
    {
        mesh = engine::Mesh::Cube();
        mesh->SubMeshCount(2);
        own = {engine::Make<engine::Material>(shader), engine::Make<engine::Material>(shader)};
        // A texture of its own for each part reveals an effect that mixes the two up when giving
        // them back.
        for (const auto& material : own)
            material->MainTexture(engine::Make<engine::Texture2D>());
        body->Mesh(mesh);
        body->SharedMaterials(own);
    }

    // Kinds read their time from different fields, so the same length is put into the ones used
    // here. That lets one request serve for whichever kind a test picks.
    MaterialParam Request(Kind kind, float seconds) const
    {
        MaterialParam param(doll);
        param.MatType = kind;
        param.TotalTime = param.ModelDissParam.DissolveTime = param.DissolveBornParam.DissolveTime = seconds;
        param.FresnelGasfieldParam.LastTime = param.ScanParam.LastTime = seconds;
        param.BlendTexParam.TransTime = param.HolographicParam.FadeTime = seconds;
        param.BlendTexParam.BlendTex = Path("Ice.tga");
        // Without this a Fresnel would outlast StopAllMaterialChanges and the model would not
        // return to its own materials.
        param.FresnelEffectParam.CanRemoveFresnel = true;
        param.HighLightParam.intensity = 2;
        param.ChangePropParam.propertys = {engine::Make<ZoMaterialProperty>("_shadowFactor", 0, engine::vec4(2))};
        return param;
    }
    // Looks at the last material, which belongs to the second part, or to an added layer while an
    // effect appends materials.
    std::string Shown() const { return body->SharedMaterials().back()->Shader()->Name(); }
    float Number(const char* name) const { return body->SharedMaterials().back()->Float(name); }
    // Compares the objects and not their contents: a copy that looks the same would still fail.
    bool IsAsAtFirst() const
    {
        const auto isHeld = [](const std::string& path) { return References(path) != 0; };
        return body->SharedMaterials() == own && body->Mesh() == mesh && std::ranges::none_of(textures, isHeld);
    }

    // Initialised before the constructor's body runs, which Dress relies on when it makes the
    // first materials.
    const engine::Ref<engine::Shader> shader = engine::Shader::Parse(ShaderText("Own"));
    engine::Ref<ZoActorEntity> doll;
    engine::Ref<engine::SkinnedMeshRenderer> body;
    engine::Ref<engine::Mesh> mesh;
    MaterialList own;
};

TEST_F(MaterialEffects, EachKindWritesItsValuesInTime)
{
    struct Case
    {
        Kind kind;
        const char* property;
        std::vector<float> values; // after each quarter of its time
        float afterwards;          // on the model's own material
    };
    // An afterwards of 7 shows that the effect worked on a material of its own. Other numbers are
    // what it left on the model's material. The Gasfield threshold climbs by 1.5 a quarter, from
    // -2 to 4; the Cartoon fade drops by 0.275 a quarter, from 1 to -0.1.
    const Case cases[] = {{Kind::Fade, "_BlendFactor", {0.75f, 0.5f, 0.25f}, 7},
                          {Kind::NoMaterialFade, "_alpha", {0.75f, 0.5f, 0.25f, 0}, 0},
                          {Kind::FresnelGasfield, "_Threshold", {-0.5f, 1, 2.5f, 4}, 4},
                          {Kind::HighLight, "_flash", {0.5f, 1, 1.5f, 2}, 0},
                          {Kind::DissolveBorn, "_Progress", {0.5f, 1, 1.5f, 2}, 2},
                          {Kind::BlendTex, "_Process", {0.25f, 0.5f, 0.75f, 1}, 0},
                          {Kind::ModelDissolve, "_DissolveRandFactor", {0.25f, 0.5f, 0.75f, 1}, 7},
                          {Kind::Fresnel, "_DissolveRandFactor", {7, 7}, 7},
                          {Kind::Ambient, "_GlobalDark", {1}, 1},
                          {Kind::ChangeProperty, "_shadowFactor", {0.5f, 1, 1.5f, 2}, 2},
                          {Kind::Holographic, "_BlendPra", {0.25f, 0.5f, 0.75f, 1}, 7},
                          {Kind::PBSCartoonHolographicFade, "_FadeProgress", {0.725f, 0.45f}, -0.1f},
                          {Kind::Scan, "_Grow", {0.25f, 0.5f, 0.75f, 1}, 7}};
    for (const Case& c : cases)
    {
        SCOPED_TRACE(c.property);
        // New materials for each case, so that values left by the case before are gone and the
        // numbers stand at 7 again.
        Dress();
        ASSERT_TRUE(doll->SetMaterial(Request(c.kind, 1)));
        for (const float value : c.values)
        {
            Step(1, 0.25);
            EXPECT_NEAR(Number(c.property), value, 1e-5);
        }
        // Another 1.25 s takes even the cases with a single listed value past their time of one
        // second.
        Step(5, 0.25);
        EXPECT_TRUE(IsAsAtFirst());
        EXPECT_NEAR(Number(c.property), c.afterwards, 1e-5);
    }
}

TEST_F(MaterialEffects, WildTimesLeaveOnlyFiniteNumbers)
{
    // A length of 0 invites 0 / 0, and 1e-45f becomes the smallest positive float, by which a
    // division overflows. The negative, undefined and infinite lengths must not reach the shader
    // as such either.
    for (const float seconds : {0.0f, 1e-45f, -1.0f, NAN, INFINITY})
        for (int kind = 0; kind <= 28; ++kind)
        {
            doll->SetMaterial(Request(static_cast<Kind>(kind), seconds));
            // The frame without time comes first, because there both the elapsed time and the
            // length can be 0.
            for (const double step : {0.0, 0.1})
            {
                Step(1, step);
                for (const char* name : NUMBERS)
                    EXPECT_TRUE(std::isfinite(Number(name))) << kind << name;
            }
            // An infinite effect has to be stopped by hand. The other lengths must have ended by
            // themselves after these two frames.
            if (seconds == INFINITY)
                doll->StopAllMaterialChanges();
            EXPECT_TRUE(IsAsAtFirst()) << kind << " " << seconds;
        }
}

TEST_F(MaterialEffects, InAnyOrderTheyLeaveWhatWasThere)
{
    // The fixed seed and the plain remainders give the same sequence in each run, so a failing
    // round can be repeated.
    std::mt19937 chance(19);
    // Counted with the two materials of the first Dress. Later calls replace that pair, so the
    // number must be the same at the end.
    const int materials = engine::Object::CountLiving<engine::Material>();
    for (int round = 0; round < 200; ++round)
    {
        for (int turn = 0; turn < 30; ++turn)
        {
            // One draw in three picks kind 1 outright, the others choose from 0 to 27.
            const auto kind = static_cast<Kind>(chance() % 3 ? chance() % 28 : 1);
            // Lengths from 0 to 0.2 s in steps of one frame, so that effects often end between two
            // requests.
            MaterialParam request = Request(kind, 0.05f * (chance() % 5));
            request.ReStart = chance() % 2;
            request.Continued = chance() % 2;
            request.FresnelEffectParam.CanRemoveFresnel = chance() % 2;
            switch (chance() % 8)
            {
            case 0:
                // The skins change without the doll knowing. The reset that follows is what tells
                // it to take the new materials as its own.
                Dress();
                [[fallthrough]];
            case 1:
                doll->ResetMaterial();
                break;
            case 2:
                doll->MaterialMan()->StopMaterial(kind);
                break;
            case 3:
            case 4:
                Step(1, 0.05);
                break;
            default:
                doll->SetMaterial(request);
            }
            // Tested after each turn, so that a failure shows close to the action that caused it.
            for (const auto& material : body->SharedMaterials())
                ASSERT_TRUE(material && !material->IsMarked()) << round;
        }
        // Giving the doll back has to undo whatever the thirty turns left running, without another
        // frame.
        GiveBack(doll);
        ASSERT_TRUE(IsAsAtFirst()) << round;
        ASSERT_EQ(LoadDoll(), doll);
    }
    // Lets go of the helper's shared materials, and the frame after it carries out the pending
    // destruction. Otherwise they would be counted as leaked.
    ZoDraxHelperUtil::Destroy();
    Step();
    EXPECT_EQ(engine::Object::CountLiving<engine::Material>(), materials);
    EXPECT_EQ(References(Path("shader/Model/Hidden/Model_Shield.shader")), 1); // shared, so no effect gives it back
}

TEST_F(MaterialEffects, TheEndMayHideTheEntity)
{
    MaterialParam param = Request(Kind::ModelDissolve, 1);
    // The flag sits with the fade's parameters but is obeyed by the dissolve too. Nothing may be
    // hidden at 0.5 s, halfway through; by 1.5 s the dissolve is over.
    param.FadeParam.CanHideEntity = true;
    ASSERT_TRUE(doll->SetMaterial(param));
    Step(2, 0.25);
    EXPECT_TRUE(doll->Visible());
    Step(4, 0.25);
    EXPECT_FALSE(doll->Visible());
}

TEST_F(MaterialEffects, TheHighestIsShownAndAWaitingOneKeepsItsTime)
{
    doll->Shield({}, 1, {}, 1);
    // The shield is already running, and a second request for the same kind is turned down.
    EXPECT_FALSE(doll->SetMaterial(Request(Kind::Shield, 1)));
    doll->SetMaterial(Request(Kind::Fresnel, 1));
    // 2.5 s are longer than the Fresnel's one second, but while it waits below the shield its time
    // stands still.
    Step(10, 0.25);
    EXPECT_EQ(Shown(), "Shield");
    doll->StopShield();
    Step(2, 0.25);
    EXPECT_EQ(Shown(), "FresnelGasfield");

    // The Fresnel has used 0.5 s by now. Covered again, it goes on counting, and 0.75 s more take
    // it past its second.
    doll->Shield({}, 1, {}, 1); // once it was shown, it runs out unseen
    Step(3, 0.25);
    EXPECT_FALSE(doll->MaterialMan()->IsMaterialActive(Kind::Fresnel));
}

TEST_F(MaterialEffects, ALookThatIsAskedForBeforeTheSkinsShowsOnThem)
{
    const auto twin = LoadDoll();
    twin->Shield({}, 1, {}, 1);
    Step(2);
    // The twin had no renderer when the shield was asked for. body now points to the new one,
    // since Dress and Shown work on that member.
    body = twin->Stellet()->Add<engine::SkinnedMeshRenderer>();
    Dress();
    twin->ResetMaterial();
    EXPECT_EQ(Shown(), "Shield");
    twin->StopShield();
    EXPECT_TRUE(IsAsAtFirst());
}

TEST_F(MaterialEffects, AFresnelThatCannotBeRemovedStaysUnderAll)
{
    doll->FresnelEffect({}, 3, false, false, {}, {}, 1, false);
    doll->Shield({}, 1, {}, 1);
    doll->ResetMaterial();
    EXPECT_EQ(Shown(), "Shield");
    // The shield goes, but this Fresnel was asked for as one that cannot be removed. Only the
    // return to the pool ends it.
    doll->StopAllMaterialChanges();
    EXPECT_EQ(Shown(), "FresnelGasfield");
    GiveBack(doll);
    EXPECT_TRUE(IsAsAtFirst());
}

TEST_F(MaterialEffects, AddedMaterialsDrawTheSamePartsAgainAndKeepTheirTextures)
{
    const engine::Box bounds{{0, 1, 0}, {5, 5, 5}};
    // Set by hand to something the cube would not have, so bounds taken from an exchanged mesh
    // would be noticed at the end.
    body->LocalBounds(bounds);
    doll->RedCrystalShield({}, 0, 0, 0, 0);
    Step();
    // Applying the look again must replace the added materials and not add another pair, nor take
    // a second reference to the texture.
    doll->ResetMaterial();
    const MaterialList& shown = body->SharedMaterials();
    // Two materials of the model and two added ones. A renderer pairs materials with parts by
    // index, so the mesh needs parts 2 and 3 as repeats of 0 and 1.
    ASSERT_EQ(shown.size(), 4u);
    EXPECT_TRUE(shown[1] == own[1] && shown[3]->MainTexture() == own[1]->MainTexture() &&
                shown[3]->Texture("_MoveTex"));
    ASSERT_EQ(body->Mesh()->SubMeshCount(), 4);
    EXPECT_EQ(body->Mesh()->SubMesh(2).count, mesh->SubMesh(0).count);
    EXPECT_EQ(References(RedCrystalShieldParam::MoveTexture), 1);
    doll->StopRedCrystalShield();
    EXPECT_TRUE(IsAsAtFirst() && body->LocalBounds() == bounds);
}

TEST_F(MaterialEffects, ABlendedTextureShowsOnceItHasLoaded)
{
    // Keeps the texture from arriving for a whole second. The blend must not use that time up, or
    // it would appear half finished.
    engine::LoadRequest::HoldBack(true);
    doll->BlendTex(Path("Late.tga"), 2, 0.6f, 0.5f, 0.5f);
    Step(4, 0.25);
    EXPECT_EQ(Number("_Process"), 0);
    engine::LoadRequest::HoldBack(false);
    // Loads it at once, so the waiting request is answered in the next frame and the following 0.5
    // s can show the blend.
    Preload(Path("Late.tga"));
    Step(2, 0.25);
    EXPECT_GT(Number("_Process"), 1);
}

TEST_F(MaterialEffects, ABlendedTextureBlendsOutOrTakesADissolveOver)
{
    doll->BlendTex(Path("Ice.tga"), 2, 0.6f, 0.5f, 0.5f);
    // A frame without time makes the effect visible while its clock stays at 0. What was never
    // seen would end at once instead of blending out.
    Step(1, 0);
    doll->StopBlendTex();
    Step(1, 0.25);
    // Half of the 0.5 s of blending out has passed. The extra tick below adds the same 0.25 s once
    // more and completes it.
    EXPECT_EQ(Number("_Process"), 0.5f);
    doll->StopBlendTex(); // only ticks it once more
    EXPECT_TRUE(IsAsAtFirst());

    doll->BlendTex(Path("Ice.tga"), 2, 0.6f, 0.5f, 0.5f);
    // The blend is still shown, so it dissolves the model itself, with its own shader and the
    // dissolve's keywords, instead of giving way to another material.
    doll->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::TOP_2_BOTTOM, 1000, false, true);
    doll->StopBlendTex(); // only ticks it once more
    Step(1, 0.25);
    const engine::Material& shown = *body->SharedMaterial();
    EXPECT_TRUE(Shown() == "BlendTex" && shown.Keyword("DISSOLVE_ON") && shown.Keyword("TOP_2_BOTTOM"));
    // The extra tick counted 0.25 s and the step another 0.25 s, which is half of the dissolve's
    // second.
    EXPECT_EQ(Number("_DissolveRandFactor"), 0.5f);
    EXPECT_TRUE(doll->IsDissolving);
    Step(3, 0.25);
    EXPECT_TRUE(IsAsAtFirst() && !doll->IsDissolving && !doll->Visible());

    doll->BlendTex(Path("Ice.tga"), 2, 0.6f, 0.5f, 0.5f);
    Step(1, 0);
    doll->StopBlendTex();
    // Here the texture was already on its way out when the dissolve came. The dissolve must keep
    // its own time, 3 x 0.25 = 0.75, after the blend is gone.
    doll->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::TOP_2_BOTTOM, 1000, false, true);
    Step(3, 0.25);
    EXPECT_EQ(Number("_DissolveRandFactor"), 0.75f); // the texture has blended out by now

    doll->StopAllMaterialChanges();
    Step(3, 0.25);
    // Covers the blend from the start, so there is nothing to fade and stopping has to end it
    // immediately.
    doll->SetHolographicEffect(true, {}, {}, 0);
    doll->BlendTex(Path("Ice.tga"), 2, 0.6f, 0.5f, 0.5f);
    doll->StopBlendTex();
    EXPECT_FALSE(doll->MaterialMan()->IsMaterialActive(Kind::BlendTex)) << "it was never seen";
}

TEST_F(MaterialEffects, WhoThawsCanFreezeAgain)
{
    for (int round = 0; round < 2; ++round)
    {
        doll->BlendTex(Path("Ice.tga"), 2, 0.6f, 0.5f, 0.5f);
        Step(3, 0.25);
        EXPECT_GE(Number("_Process"), 1);
        // No frame passes before the next round asks again, so the new request meets an effect
        // that is still blending out and has to turn it round.
        doll->StopBlendTex();
    }
}

TEST_F(MaterialEffects, AScanThatEndedUnseenLeavesNoTimeToTheNext)
{
    doll->Scan(1, 2);
    doll->SetHolographicEffect(true, {}, {}, 0);
    // Two seconds pass under the hologram. If the scan kept them, the next one would start too far
    // on.
    Step(8, 0.25);
    doll->StopScan();
    doll->StopAllMaterialChanges();

    doll->Scan(1, 2);
    Step(3, 0.25);
    // After 0.75 s the scan is still in its first second of waiting and has written nothing. At 2
    // s it has run for one of its two seconds, so (2 - 1) / 2 = 0.5.
    EXPECT_EQ(Number("_Grow"), 7);
    Step(5, 0.25);
    EXPECT_EQ(Number("_Grow"), 0.5f);
    // Long after its end the scan stays at 1 and keeps its texture, also through a reset; it goes
    // when it is stopped.
    Step(20, 0.25);
    doll->ResetMaterial();
    EXPECT_TRUE(Number("_Grow") == 1 && body->SharedMaterial()->Texture("_BlendTex"));
}

TEST_F(MaterialEffects, WhatIsMissingEndsTheEffect)
{
    doll->BlendTex(Path("Missing.tga"), 2, 0.6f, 0.5f, 0.5f);
    EXPECT_TRUE(IsAsAtFirst());
    EXPECT_EQ(log.Count("Load Blend Texture error! " + Path("Missing.tga")), 1);
    doll->BlendTex(Path("Ice.tga"), 2, 0.6f, 0.5f, 0); // its channel is free at once
    EXPECT_EQ(Shown(), "BlendTex");
    doll->StopBlendTex();

    // The gray shader is not in the pack, so this change has nothing to show and must not occupy a
    // channel.
    doll->ChangeToGray(true, false);
    doll->Highlight(1, HIT_ELEMENT_TYPE::ICE);
    Step();
    EXPECT_TRUE(IsAsAtFirst() && !doll->MaterialMan()->GetHighestPriorityChannelMat());
}

TEST_F(MaterialEffects, ABuildingGetsEachMainTextureBack)
{
    const engine::Ref<engine::Texture> first = own[0]->MainTexture(), second = own[1]->MainTexture();
    MaterialParam request;
    // The target is given as a node and not as an actor, so no manager is involved. The test makes
    // the calls itself, in the order Init, Update, Enable and OnDestroy.
    request.MatObj = doll->Stellet();
    request.TotalTime = 4;
    request.SceneDissParam = {Path("Plain.mat"), Path("Ice.tga")};
    const auto dissolve = engine::Make<ZoMaterialSceneDissolve>();
    // Started twice without being destroyed. The second start must not take the dissolve's own
    // texture for the original, nor hold a second reference to it.
    for (int start = 0; start < 2; ++start)
    {
        ASSERT_TRUE(dissolve->Init(request));
        dissolve->Update(1);
        // One of four seconds has passed and the factor falls from 1, so it is 0.75; the second
        // start counts from the beginning again.
        EXPECT_EQ(Number("_DissolveRandFactor"), 0.75f);
        dissolve->Enable(false);
    }
    EXPECT_TRUE(own[0]->MainTexture() == own[1]->MainTexture() && References(Path("Ice.tga")) == 1);
    dissolve->OnDestroy();
    EXPECT_TRUE(own[0]->MainTexture() == first && own[1]->MainTexture() == second);
    EXPECT_TRUE(IsAsAtFirst() && References(Path("Plain.mat")) == 0);
}

TEST_F(MaterialEffects, AnActorFromThePoolCanBeDarkAgain)
{
    // The second use fails if the actor still takes itself for dark after the pool has reset its
    // material.
    for (int use = 0; use < 2; ++use)
    {
        doll->ModelDark(true);
        Step();
        EXPECT_EQ(Number("_GlobalDark"), 0.8f);
        GiveBack(doll);
        EXPECT_EQ(Number("_GlobalDark"), 1);
        ASSERT_EQ(LoadDoll(), doll);
    }
}

TEST_F(MaterialEffects, AnActorCanBeDarkAgainWhenItsManagerHasEndedThat)
{
    doll->ModelDark(true);
    // Ends the darkness without going through ModelDark, so the actor has to find out that it is
    // no longer dark before the next call can work.
    doll->MaterialMan()->StopMaterial(Kind::Ambient);
    EXPECT_EQ(Number("_GlobalDark"), 1);
    doll->ModelDark(true);
    Step();
    EXPECT_EQ(Number("_GlobalDark"), 0.8f);
}

TEST_F(MaterialEffects, ScriptsUseTheActorOrFillARequest)
{
    // Repeating a highlight with the same element keeps the running material, and another element
    // brings a new one. With materials disabled the request is refused; the same request works
    // after Enable is set again, and it is this one that the steps below play.
    RunScript(doll, R"(
        local man, Type = doll.MaterialMan, ZoMaterialType
        doll:Highlight(1, HIT_ELEMENT_TYPE.NONE)
        local flash = man:GetMaterial(Type.HighLight)
        doll:Highlight(1, 0)
        assert(flash and man:GetMaterial(Type.HighLight) == flash)
        doll:Highlight(1, 2)
        assert(man:GetMaterial(Type.HighLight) ~= flash and not man:CanSetMaterial(Type.HighLight, false))
        doll:Chill()
        assert(not man:IsMaterialActive(Type.CHILL) and not man:GetMaterial(99))
        doll:StopAllMaterialChanges()

        local request, screen = MaterialParam(doll), ScreenDarkParam()
        screen.EffectType, screen.BiggestSize, screen.SmallestSize = 1, 2, 1
        screen.BiggestAlpha, screen.SmallestAlpha = 0.8, 0.2
        request.MatType, request.TotalTime, request.ScreenParam = Type.ScreenDarkening, 1, screen
        ZoEngine.ZoEngineUtil.EnableMaterial(false)
        local started = man:SetMaterial(request)
        ZoMaterialMan.Enable = true
        assert(not started and man:SetMaterial(request))
        assert(ZoMaterialProperty("_a", 2, 1, 2, 3, 4):Clone().value.z == 3)
    )");
    // Half of the one second has passed: the size is midway between 2 and 1, so 1.5, and the alpha
    // midway between 0.8 and 0.2, so 0.5.
    Step(2, 0.25);
    EXPECT_EQ(Number("_Process"), 1.5f);
    EXPECT_FLOAT_EQ(own[0]->Color("_TintColor").a, 0.5f);
}

TEST_F(MaterialEffects, APropertyRecordHasItsLayout)
{
    // The length is given because the record contains zero bytes; without it the string would end
    // at the first one.
    const std::string bytes("\4\0\0\0_\0a\0\1\0\0\0\0\0\x80\x3f\0\0\0\x3f\0\0\0\0\0\0\x80\x3f", 28);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    ASSERT_TRUE(file->OpenRead(content.Write("property.bytes", bytes)));
    const auto property = engine::Make<ZoMaterialProperty>();
    ASSERT_TRUE(property->Load(file, 0));
    EXPECT_TRUE(property->propertyID == "_a" && property->type == 1 && property->value == engine::vec4(1, 0.5f, 0, 1));
}

} // namespace
