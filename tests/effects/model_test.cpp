/*
 * Puts actors through material looks such as shields, fades and dissolves while they change skins,
 * weapons, models, carriers and users, and checks what their renderers show afterwards. A fixture
 * fills an in-memory set of shaders, textures, prefabs and models, starts the game on it and only
 * then patches the loaded materials. The tests load actors from the pool, apply deeds, let frames
 * pass with Tick and compare. Two text probes carry many of the checks: one gives shader names
 * alone, the other nearly the whole visible state, so that a snapshot from before a deed can be
 * held against one from after it.
 */
#include "effects/effectgame.h"
#include "effects/material/zomaterial.h"
#include "effects/material/zomaterialman.h"
#include "effects/zoeffect.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "model/elementeffectinfo.h"
#include "model/modelgame.h"
#include "model/zomodelbonedef.h"

#include <random>
#include <sstream>

namespace
{

class EffectsOnModels : public ModelGame
{
protected:
    // The order matters: the texts and models are entered first, Start() works on them, and the
    // last loop asks for materials that are loaded by then. A shader, texture or prefab that a new
    // test needs belongs before Start().
    EffectsOnModels()
    {
        // With the marks, the light, the fade and the dissolve that the sample's shaders have.
        files["skin.shader"] =
            engine::Replace(files["skin.shader"], "[pass Base]",
                            "vector _CustomLightDir 0 0 0 0\nfloat _shadowFactor 1\nfloat _alpha 1\nfloat _flash 0\n"
                            "float _DissolveRandFactor 0\n"
                            "[pass CustomOutline]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n[pass Base]");
        // Each look's shader is the patched skin text under another name, so this must follow the
        // replacement above. It also means that a look has the same properties as the skin, and
        // that a test can tell them apart by the shader's name.
        for (const std::string name : {"Shield", "FresnelGasfield", "RedCrystalShield", "Dissolve", "BlendTex"})
            files["shader/Model/Hidden/Model_" + name + ".shader"] =
                engine::Replace(files["skin.shader"], "Test/Skin", name);
        // One pixel is enough, because the tests compare which texture is set and how many
        // references it has, not what it shows.
        for (const std::string path :
             {"fire.tga", "Texture/Flash/Huo.tga", "Model/TexForReflect/dissolvePatternUniform.png",
              "Model/TexForReflect/armorreflect.tga", "Effect/ShareRes/Texture/CommonTexture2/0liuguang025.png",
              "Effect/ShareRes/Texture/CommonTexture5/00wenli31.tga"})
            files[path] = OnePixel();
        // Both effects hold exactly one particle system, so counting the particle systems below an
        // actor counts its burning effects.
        for (const std::string name : {"fire", "frost"})
            files[name + ".prefab"] =
                R"({"components": [{"type": "ZoEffectSetting", "LifeTime": 0, "dynamicSet": [{"node": "Sparks"}]}],
                "children": [{"name": "Sparks", "components": [{"type": "ParticleSystem"}, {"type": "ParticleRenderer"}]}]})";
        // The renderer sits on the child "Blade", not on the root or on "Tip". A test can thus
        // hang an effect on one node and expect the material change on another.
        files["lance.prefab"] =
            R"({"name": "lance", "children": [{"name": "CC_Weapon"}, {"name": "Tip"}, {"name": "Blade",
            "components": [{"type": "MeshRenderer", "materials": [{"asset": "Assets/Resources/body.mat"}]}]}]})";
        // This makes the lance a model of its own, so it can be loaded as an actor and also be
        // equipped as "lance.mod.bytes".
        AddModel("lance", {{"Skeleton", {{"Name", Path("lance.prefab")}}}});
        // The guard's sword is part of his model and comes with its load, whereas the other actors
        // get a weapon through Equip.
        AddModel("guard", {{"Skins", {Skin("Body", "body")}}, {"Attachments", {Attachment("sword.prefab")}}});
        Start();
        for (const std::string skin : {"body", "coat", "head"}) // a material without one gets no new look
            engine::Cast<engine::Material>(Assets().GetLoadedAsset(Path(skin + ".mat"))->GetAsset(false))
                ->MainTexture(engine::Make<engine::Texture2D>());
    }

    /// The shader of each of the actor's materials and its weapon's: "Shield Shield".
    static std::string LooksOf(const Actor& actor)
    {
        // A missing or marked material is written as "none", so it makes the comparison fail
        // instead of being passed over.
        std::vector<std::string> names;
        for (const engine::Renderer* renderer : actor->GetActiveRenderer(true, true))
            for (const engine::Material* material : renderer->SharedMaterials())
                names.push_back(material && !material->IsMarked() ? material->Shader()->Name() : "none");
        // std::unique joins neighbours only: A A B B becomes "A B", but A B A stays as it is. A
        // single name in an expectation therefore says that all the materials have that shader.
        names.erase(std::unique(names.begin(), names.end()), names.end());
        return engine::Join(names, " ");
    }
    /// All that can be seen of its body and its weapons, but their textures.
    static std::string SeenOf(const Actor& actor)
    {
        // Every material must be present here, since the pointer is used without a check.
        // Positions are not written, so two snapshots can be equal although something hangs in
        // another place.
        std::ostringstream seen;
        for (const engine::Renderer* renderer : actor->GetActiveRenderer(true, true))
        {
            // A hidden renderer stays in the text with a mark. Being hidden thus counts as a
            // difference, just as a wrong value does.
            seen << "\n" << renderer->Name() << (renderer->IsActiveAndEnabled() ? "" : " hidden");
            for (const engine::Material* material : renderer->SharedMaterials())
            {
                seen << "\n  " << material->Shader()->Name() << " queue " << material->Queue()
                     << (material->Pass("CustomOutline") ? " outlined" : "");
                for (const engine::PropertyId keyword : material->Keywords().All())
                    seen << " " << keyword.Name();
                // The value is fetched in the initializer, before the kind is tested, so textures
                // are looked up as well but never written. The lookup is dereferenced at once and
                // relies on the material having each property that its shader lists.
                for (const engine::ShaderProperty& property : material->Shader()->Properties())
                    if (const engine::vec4 value = engine::PropertyHolder::AsVector(*material->Find(property.id));
                        property.kind != engine::PropertyKind::Texture)
                        seen << " " << property.id.Name() << " " << value.x << " " << value.y << " " << value.z << " "
                             << value.w;
            }
        }
        return seen.str();
    }
    // The 0.5 passed here is what the tests look for later as _WRimWidth, on the body or on the
    // weapon. The note is part of each call, so it too has references that must be gone in the
    // end.
    static void Enchant(const Actor& actor, ZoMODEL_TYPE part, const std::string& effect,
                        const std::string& texture = "", BONE_DEFINE_ID hanger = BONE_DEFINE_ID::RightHandHanger)
    {
        // An empty name has to stay empty, for it says that there is no effect or no texture. Run
        // through Path it could come out as a path to something.
        const auto path = [](const std::string& name) { return name.empty() ? "" : Path(name); };
        actor->SetElementEffectInfo(part, hanger, false, "", path(effect), path(texture), Path("note.txt"), 0.5f, 1, {},
                                    NAN, 0, 0, engine::WHITE, {});
    }
};

// The look has to reach others in two ways: the pet hangs on the hero before the shield starts,
// while the sword and the coat arrive when it already runs.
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

    // The pet is taken off first, so this shield starts on the hero alone. Hanging it on again
    // must hand over the running look within the call, as no frame passes before the check.
    hero->Model()->DettachEntityHanger("Back");
    hero->Shield({}, 1, {}, 1);
    hero->Model()->AddEntityAttacher("Back", pet, "HH_Back", "CC_Weapon");
    EXPECT_EQ(LooksOf(pet), "Shield");
}

// The hero is not hung on a hanger here but is a child of the ship in the scene. The ship is
// loaded from a plain prefab, and its look must still reach him and leave him again.
TEST_F(EffectsOnModels, APassengerWhoChangesClothesIsStillSeenWhenTheLookOfHisShipEnds)
{
    ZoEntityParam request = Request("hero");
    request.PathName = Path("sword.prefab");
    const Actor hero = Load("hero"), ship = Pool().LoadActorEntity(request);
    hero->Parent(ship->Transform());
    // With 0 the ship's look ends before the new skin has had a frame, with 3 the skin has had
    // time to arrive. The first round puts on the coat and the second the body, so both rounds
    // really change the clothes.
    for (const int framesLater : {0, 3})
    {
        ship->Shield({}, 1, {}, 1);
        EXPECT_EQ(LooksOf(hero), "Shield");
        hero->SetModelSkin(Path(framesLater > 0 ? "body.prefab" : "coat.prefab"), SkinModelType::Body);
        Tick(framesLater);
        ship->StopShield();
        Tick();
        EXPECT_EQ(LooksOf(hero), "Test/Skin");
    }
}

// The crystal starts first and is covered by the shield. A new model brings new renderers: the
// upper look must be put on them at once, and the covered one must still be there when the upper
// one stops.
TEST_F(EffectsOnModels, ACoveredLookOutlivesAChangeOfTheModel)
{
    const Actor hero = Load("hero");
    hero->RedCrystalShield({}, 0, 0, 0, 0);
    hero->Shield({}, 1, {}, 1);
    hero->LoadModel(Path("pet.mod.bytes"));
    Tick(3);
    EXPECT_EQ(LooksOf(hero), "Shield");
    hero->StopShield();
    // Both names appear because the crystal stands next to the skin's own shader instead of taking
    // its place, as the shield does.
    EXPECT_EQ(LooksOf(hero), "Test/Skin RedCrystalShield");
}

// A look that is covered keeps counting its time, and it passes down a chain: the rider hangs on
// the mount, and the late one on the rider.
TEST_F(EffectsOnModels, ALookGoesOnWhereItIsAfterAHigherOneAndOnWhatIsHungLater)
{
    const Actor mount = Load("hero"), rider = Load("pet"), late = Load("pet");
    const auto hang = [](const Actor& carrier, const Actor& hung)
    { carrier->Model()->AddEntityAttacher("Back", hung, "HH_Back", "CC_Weapon"); };
    hang(mount, rider);
    mount->NoMaterialFade(1000, false, true);
    // The fade lasts 1000 ms. Five frames of 0.1 s pass before the highlight and two more under
    // it, 0.7 s together, so alpha must be 1 - 0.7 = 0.3 afterwards. A fade that stood still under
    // the highlight would show 0.5.
    Tick(5, 0.1);
    mount->Highlight(1, HIT_ELEMENT_TYPE::FIRE);
    Tick(2, 0.1);
    mount->MaterialMan()->StopMaterial(ZoMaterialType::HighLight);
    // The late one is hung on when the fade is far along, and must start at its present value and
    // not at the beginning.
    hang(rider, late);
    for (const Actor& actor : {mount, rider, late})
        EXPECT_NEAR(RendererOf(actor).SharedMaterial()->Float("_alpha"), 0.3f, 1e-5);
}

// The factor runs from 0 to 1 while the actor goes away. Half of the 1000 ms are over at the
// check, and no frame passes between the highlight's end and the check, so the value must be
// written when the dissolve comes back to the top.
TEST_F(EffectsOnModels, ADissolveHasItsPatternAtOnceAfterAHigherLook)
{
    const Actor hero = Load("hero");
    hero->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 1000, false, true);
    Tick(3, 0.1);
    hero->Highlight(1, HIT_ELEMENT_TYPE::FIRE);
    Tick(2, 0.1);
    hero->MaterialMan()->StopMaterial(ZoMaterialType::HighLight);
    EXPECT_GT(RendererOf(hero).SharedMaterial()->Float("_DissolveRandFactor"), 0.2f);
}

// The first dissolve has run out and left the renderers off. The second would bring them back over
// time but is stopped before its first frame, so the stop itself has to leave the actor visible.
TEST_F(EffectsOnModels, WhatComesBackIsSeenAlsoWhenThatIsCutShortAtOnce)
{
    const Actor hero = Load("hero");
    hero->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 100, false, true);
    Tick(20);
    ASSERT_FALSE(hero->Model()->IsRendererVisible());
    hero->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 100, true, false);
    hero->StopAllMaterialChanges();
    EXPECT_TRUE(hero->Model()->IsRendererVisible());
}

// The pet hangs on the rider and the rider on the mount. The rider's own highlight covers the
// mount's return for a while, so the return must reach both of them although it was hidden when it
// began.
TEST_F(EffectsOnModels, ARiderWhoIsHitWhileHisMountComesBackIsSeenAgainWithHisPet)
{
    const Actor mount = Load("hero"), rider = Load("pet"), pet = Load("pet");
    rider->Model()->AddEntityAttacher("Back", pet, "HH_Back", "CC_Weapon");
    mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
    // Eight frames are enough for 100 ms, so all three have faded out fully before the highlight
    // starts.
    mount->NoMaterialFade(100, false, true);
    Tick(8);
    rider->Highlight(0.5f, HIT_ELEMENT_TYPE::FIRE);
    mount->NoMaterialFade(100, true, true);
    Tick(40);
    for (const Actor& actor : {rider, pet})
    {
        EXPECT_TRUE(actor->Visible());
        EXPECT_EQ(RendererOf(actor).SharedMaterial()->Float("_alpha"), 1);
    }
}

// The carrier's look lies over the rider's own. Getting off must take away the carrier's and bring
// out the rider's, and must leave the carrier's running on the carrier.
TEST_F(EffectsOnModels, ARiderWhoGetsOffKeepsOnlyHisOwnLook)
{
    const Actor mount = Load("hero"), rider = Load("pet");
    rider->RedCrystalShield({}, 0, 0, 0, 0);
    mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
    mount->Shield({}, 1, {}, 1);
    EXPECT_EQ(LooksOf(rider), "Shield");
    // The mount moves after the rider has been hung on, so the saddle is a place in the world that
    // the rider never had by himself. Getting off must leave him there.
    mount->Position({300, 2, 40});
    const engine::vec3 saddle = rider->Position();
    mount->Model()->DettachEntityHanger("Back");
    EXPECT_TRUE(engine::Near(rider->Position(), saddle)) << "he is somewhere else than his mount";
    EXPECT_EQ(LooksOf(rider), "Test/Skin RedCrystalShield");
    EXPECT_EQ(LooksOf(mount), "Shield");

    // Both are bare again, so the second half starts clean. It ends the ride by giving the mount
    // back to the pool and not by taking the rider off, and this too must free him, even from a
    // look that does not give way to a stop.
    mount->StopShield();
    rider->StopRedCrystalShield();
    mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
    mount->FresnelEffect({}, 3, false, false, {}, {}, 1, false); // which refuses to stop
    EXPECT_EQ(LooksOf(rider), "FresnelGasfield");
    Pool().ReleaseActorEntity(mount);
    EXPECT_EQ(LooksOf(rider), "Test/Skin");
}

// Whatever made a mount vanish, its rider and the rider's pet must be seen once the mount is gone,
// whether the change was half done or complete.
TEST_F(EffectsOnModels, ARiderWhoGetsOffIsSeenAgain)
{
    const Actor rider = Load("hero"), pet = Load("pet");
    // Taken before the pet is hung on. Comparisons with it must take the pet off first.
    const std::string whole = SeenOf(rider);
    rider->Model()->AddEntityAttacher("Back", pet, "HH_Back", "CC_Weapon");
    // One whole ride on a fresh mount: hang on, do the deed, wait, give the mount back, wait
    // again. The number of ticks decides whether the ride ends in the middle of a 100 ms change or
    // after it.
    const auto rides = [&](const std::function<void(ZoActorEntity&)>& deed, int ticks)
    {
        const Actor mount = Load("hero");
        mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
        deed(*mount);
        Tick(ticks);
        Pool().ReleaseActorEntity(mount);
        Tick(8);
    };
    const auto dissolve = [](ZoActorEntity& mount)
    { mount.ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 100, false, true); };
    // Three things have to hold together: the actor's own flag, its renderer and the renderer of
    // the pet that hangs on it. A rider could be back while his pet is still hidden.
    const auto isSeen = [&]
    { return rider->Visible() && RendererOf(rider).IsActiveAndEnabled() && RendererOf(pet).IsActiveAndEnabled(); };

    rides([](ZoActorEntity& mount) { mount.Fade(100, false, true, true, true); }, 8);
    EXPECT_TRUE(isSeen());
    rides([](ZoActorEntity& mount) { mount.NoMaterialFade(100, false, true); }, 8);
    EXPECT_TRUE(isSeen());
    rides(
        [](ZoActorEntity& mount)
        {
            mount.NoMaterialFade(100, false, true);
            Tick(8);
            mount.Fade(100, false, true, true, false); // shows the body once more
        },
        8);
    EXPECT_TRUE(isSeen());
    // One tick ends the ride during the dissolve, eight ticks after it. In the first case a
    // running change has to be broken off, in the second its lasting result has to be undone.
    for (const int ticks : {1, 8})
    {
        rides(dissolve, ticks);
        EXPECT_TRUE(isSeen()) << ticks;
        // Here the rider has a look of his own, while in the next ride the mount has it. The
        // dissolve is taken over by a different actor's look in each case.
        rider->FresnelEffect({}, 3, false, false, {}, {}, 1, true); // which takes the dissolve over
        rides(dissolve, ticks);
        EXPECT_TRUE(isSeen()) << ticks;
        rider->StopFresnelEffect();
        rides(
            [&](ZoActorEntity& mount)
            {
                mount.FresnelEffect({}, 3, false, false, {}, {}, 1, true);
                dissolve(mount);
            },
            ticks);
        EXPECT_TRUE(isSeen()) << ticks;
        // The full comparison goes beyond being visible: no shader, keyword or value may be left
        // over from three rides. The pet is hung on again for the next round.
        rider->Model()->DettachEntityHanger("Back");
        EXPECT_EQ(SeenOf(rider), whole) << ticks;
        rider->Model()->AddEntityAttacher("Back", pet, "HH_Back", "CC_Weapon");
    }

    // The opposite case: a rider who was hidden before the ride by his own flag must not be shown
    // by getting off.
    rider->Visible(false);
    rides([](ZoActorEntity& mount) { mount.Fade(100, false, true, true, true); }, 8);
    EXPECT_FALSE(rider->Visible()) << "his owner has hidden him";
}

// Values that somebody has written into the materials directly count as the rider's own. A
// carrier's look may change them during the ride, but the end of the ride must bring back exactly
// these and not the shader's defaults.
TEST_F(EffectsOnModels, ARiderWhoGetsOffKeepsWhatAScriptHasWrittenIntoHisMaterials)
{
    const engine::Color team{0, 0, 1, 1};
    const Actor mount = Load("hero"), rider = Load("hero"), pet = Load("pet");
    // An alpha of 0.9 is neither faded out nor the default of 1, so a restore to either of these
    // shows up in the snapshot.
    const auto paint = [&](const Actor& actor)
    {
        for (engine::Material* const material : RendererOf(actor).SharedMaterials())
        {
            material->Color("_tintColor1", team);
            material->Float("_alpha", 0.9f);
        }
    };
    paint(rider);
    paint(pet);
    rider->Model()->AddEntityAttacher("Back", pet, "HH_Back", "CC_Weapon");
    // The rider's snapshot is taken with the pet already hanging on him, as it does at each
    // comparison below.
    const std::string ridersOwn = SeenOf(rider), petsOwn = SeenOf(pet);

    const std::function<void()> deeds[] = {[&] { mount->Highlight(0.1f, HIT_ELEMENT_TYPE::FIRE); },
                                           [&] { mount->NoMaterialFade(100, false, true); },
                                           [&] { mount->FresnelGasfield(0.1f); }, [&] { mount->SelfShadow(false); }};
    // The short wait leaves during the change, the long one after it. The comparison follows the
    // getting off directly, so the values must be back without another frame.
    for (const auto& deed : deeds)
        for (const int ticks : {2, 10})
        {
            SCOPED_TRACE(testing::Message() << &deed - deeds << " " << ticks);
            mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
            deed();
            Tick(ticks);
            mount->Model()->DettachEntityHanger("Back");
            EXPECT_EQ(SeenOf(rider), ridersOwn);
            EXPECT_EQ(SeenOf(pet), petsOwn);
        }

    // A newer write beats the remembered value. The rider got on with 0.9, the fade took it away
    // and the write set 0.5, so 0.5 must stay: bringing back 0.9 would undo the script's work.
    mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
    mount->NoMaterialFade(100, false, true);
    Tick(10);
    for (engine::Material* const material : RendererOf(rider).SharedMaterials())
        material->Float("_alpha", 0.5f);
    mount->Model()->DettachEntityHanger("Back");
    EXPECT_EQ(RendererOf(rider).SharedMaterial()->Float("_alpha"), 0.5f) << "a script has written it since";

    // The rider has faded himself out before he gets on, so his value at that moment is that of an
    // unseen actor. He comes back during the ride, and restoring the value from its start would
    // make him vanish again.
    rider->NoMaterialFade(100, false, true);
    Tick(10);
    mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
    mount->NoMaterialFade(100, true, true);
    rider->NoMaterialFade(100, true, true);
    Tick(10);
    mount->Model()->DettachEntityHanger("Back");
    EXPECT_EQ(RendererOf(rider).SharedMaterial()->Float("_alpha"), 1) << "he has come back during the ride";
}

// A hanging actor can be hidden by its carrier's action or by its own flag. Only the first kind
// may end with the ride, so the two must be remembered apart.
TEST_F(EffectsOnModels, ARiderWhoGetsOffAHiddenMountIsSeenUnlessAScriptHasHiddenHim)
{
    const Actor rider = Load("pet"), next = Load("hero");
    const auto hang = [&](const Actor& mount)
    { mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon"); };
    // Three ways to end a ride: taken off, the mount given back to the pool, or hung straight on
    // another carrier that hides nobody.
    const std::function<void(const Actor&)> ends[] = {
        [](const Actor& mount) { mount->Model()->DettachEntityHanger("Back"); },
        [](const Actor& mount) { Pool().ReleaseActorEntity(mount); }, [&](const Actor&) { hang(next); }};
    for (const auto& end : ends)
        for (const int hidden : {0, 1, 2}) // by no script, before the action, during it
        {
            SCOPED_TRACE(testing::Message() << &end - ends << " " << hidden);
            const Actor mount = Load("hero");
            // This also resets the flag that the round before may have left false.
            rider->Visible(hidden != 1);
            hang(mount);
            Tick();
            // The second call finds the rider hidden already. It must not take that for the
            // rider's own wish, or he would stay hidden after getting off.
            mount->Model()->SetAttachVisible(false); // as an action does
            mount->Model()->SetAttachVisible(false);
            Tick();
            EXPECT_FALSE(rider->Stellet()->IsActive());
            // He is out of sight already, so this call changes nothing to be seen, but the wish
            // has to be kept for the end of the ride.
            if (hidden == 2)
                rider->Visible(false);
            end(mount);
            Tick();
            EXPECT_EQ(rider->Stellet()->IsActive(), hidden == 0);
            // One of the endings has given the mount back already, and it must not be given back
            // twice.
            if (mount->InUse)
                Pool().ReleaseActorEntity(mount);
        }

    rider->Visible(false);
    hang(next);
    next->Model()->SetAttachVisible(false);
    next->Model()->SetAttachVisible(true);
    EXPECT_FALSE(rider->Visible()) << "the action's end shows only whom it has hidden";
}

// The sheep hangs on the hero and the bell on the sheep, so hiding and showing have to pass
// through two levels. Three looks, with and without an action, and two ways of coming back make
// twelve cases.
TEST_F(EffectsOnModels, WhoComesBackShowsAllThatHangsOnHimButWhatAnActionHides)
{
    const Actor hero = Load("hero"), sheep = Load("hero"), bell = Load("pet");
    sheep->Model()->AddEntityAttacher("Back", bell, "HH_Back", "CC_Weapon");
    hero->Model()->AddEntityAttacher("Back", sheep, "HH_Back", "CC_Weapon");
    const auto isSeen = [](const Actor& actor) { return RendererOf(actor).IsActiveAndEnabled(); };
    const auto dissolve = [&](bool isBack)
    { hero->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 100, isBack, !isBack); };
    const std::function<void(bool)> looks[] = {[&](bool isBack) { hero->Fade(100, isBack, true, true, !isBack); },
                                               [&](bool isBack) { hero->NoMaterialFade(100, isBack, true); }, dissolve};
    for (const auto& look : looks)
        for (const bool isHidden : {false, true})
            for (const bool byScript : {false, true})
            {
                SCOPED_TRACE(testing::Message() << &look - looks << " " << isHidden << " " << byScript);
                // The action's state is set before the look starts, so the look finds things that
                // are hidden for another reason and must not show them when it ends.
                hero->Model()->SetAttachVisible(!isHidden); // as an action does
                look(false);
                Tick(10);
                EXPECT_FALSE(isSeen(hero) || isSeen(sheep) || isSeen(bell));
                // A look can be ended by its counterpart or by switching the actor off and on.
                // Both must bring back the same things.
                if (byScript)
                {
                    hero->Visible(false);
                    hero->Visible(true);
                }
                else
                    look(true);
                Tick(10);
                EXPECT_TRUE(isSeen(hero));
                EXPECT_EQ(isSeen(sheep), !isHidden);
                EXPECT_EQ(isSeen(bell), !isHidden);
                // Once the action is over nothing else may hold them back. If the look had kept
                // its own mark on them they would stay hidden here. It also readies them for the
                // next case.
                hero->Model()->SetAttachVisible(true);
                Tick();
                EXPECT_TRUE(isSeen(sheep) && isSeen(bell));
            }
}

// A dissolve of the rider's own lasts beyond those of his mount. Neither the mount's return, nor
// an action's end, nor getting off brings him back, but his own flag does.
TEST_F(EffectsOnModels, WhoHasDissolvedStaysAwayWhateverHisMountDoes)
{
    const Actor mount = Load("hero"), rider = Load("pet");
    const auto dissolve = [](const Actor& actor, bool isBack = false)
    {
        actor->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 100, isBack, !isBack);
        Tick(8);
    };
    mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
    dissolve(rider);
    for (const bool isBack : {false, true})
        dissolve(mount, isBack);
    EXPECT_FALSE(rider->Model()->IsRendererVisible());
    for (const bool isShown : {false, true}) // as an action does
        mount->Model()->SetAttachVisible(isShown);
    EXPECT_FALSE(rider->Model()->IsRendererVisible());
    // Now the mount goes first and the rider second, so his dissolve starts while he is already
    // unseen. It must still count as his own when he gets off.
    dissolve(mount);
    dissolve(rider);
    mount->Model()->DettachEntityHanger("Back");
    EXPECT_FALSE(rider->Model()->IsRendererVisible());
    rider->Visible(false);
    rider->Visible(true);
    EXPECT_TRUE(rider->Model()->IsRendererVisible());
}

// The sword has no model whose renderers could be asked, so its node is checked: inactive after
// going away, active after coming back.
TEST_F(EffectsOnModels, AThingWithoutAModelStaysAwayWhenItHasDissolved)
{
    ZoEntityParam request = Request("hero");
    request.PathName = Path("sword.prefab");
    const Actor sword = Pool().LoadActorEntity(request), hero = Load("hero");
    // In the first pass the sword dissolves by itself. It is then hung on the hero, and in the
    // second pass only the hero is told to dissolve.
    for (const Actor& dissolving : {sword, hero})
    {
        for (const bool isBack : {false, true})
        {
            dissolving->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 100, isBack, !isBack);
            Tick(8);
            EXPECT_EQ(sword->Stellet()->IsActive(), isBack);
        }
        hero->Model()->AddEntityAttacher("Back", sword, "HH_Back", "CC_Weapon"); // then it goes with its carrier
    }
}

// Three rides with one chain, the pet on the rider and the rider on the mount. They check that
// faded values, hidden things and wishes are each kept for the one who caused them.
TEST_F(EffectsOnModels, ARiderGetsOffWithWhatHeCarriesAndWhatHeWished)
{
    const Actor mount = Load("hero"), rider = Load("hero"), pet = Load("pet");
    const std::string petsOwn = SeenOf(pet);
    const auto hang = [](const Actor& carrier, const Actor& hung)
    { carrier->Model()->AddEntityAttacher("Back", hung, "HH_Back", "CC_Weapon"); };
    const auto leave = [](const Actor& carrier) { carrier->Model()->DettachEntityHanger("Back"); };
    hang(rider, pet);

    // The pet is faded by the mount and then shown by the rider, while both act on the same
    // materials. The two are taken off one after the other, and only after the second must the pet
    // have its first values back.
    hang(mount, rider);
    mount->NoMaterialFade(100, false, true);
    Tick(8);
    rider->NoMaterialFade(100, true, true);
    Tick(8);
    leave(mount);
    leave(rider);
    EXPECT_EQ(SeenOf(pet), petsOwn) << "two carriers have faded it";

    // The rider asks to be seen while the mount has faded him. His wish covers what he carries
    // too, so the pet must be active once the mount no longer holds it back.
    hang(rider, pet);
    hang(mount, rider);
    mount->NoMaterialFade(100, false, true);
    Tick(8);
    rider->Visible(true);
    leave(mount);
    Tick();
    EXPECT_TRUE(pet->Stellet()->IsActive()) << "only the mount had hidden it";
    // This hiding belongs to the rider and was there before the ride. A ride that begins and ends
    // without any look must leave it alone.
    rider->Model()->SetAttachVisible(false);
    hang(mount, rider);
    leave(mount);
    Tick();
    EXPECT_FALSE(pet->Stellet()->IsActive()) << "the rider's own action hides it";

    // The mount wants the same as the rider, and wants it first. When the mount's wishes go, the
    // rider's equal ones must stay and not be dropped as already fulfilled.
    hang(mount, rider);
    mount->SelfShadow(false);
    mount->ModelDark(true);
    Tick(3);
    rider->SelfShadow(false);
    rider->ModelDark(true);
    leave(mount);
    Tick();
    EXPECT_EQ(RendererOf(rider).SharedMaterial()->Float("_shadowFactor"), 0);
    EXPECT_TRUE(rider->MaterialMan()->IsMaterialActive(ZoMaterialType::Ambient));
}

// The factor is 1 with a shadow and 0 without, so the flag can be compared with it. For last =
// true the expected values are 1 in one frame, then 0 under the shield, then 1 while time stands;
// for false they are the reverse.
TEST_F(EffectsOnModels, TheLastWishForAShadowWins)
{
    const Actor hero = Load("hero");
    const auto shadow = [&] { return RendererOf(hero).SharedMaterial()->Float("_shadowFactor"); };
    for (const bool last : {true, false})
    {
        hero->SelfShadow(!last);
        hero->SelfShadow(last);
        Tick(3);
        EXPECT_EQ(shadow(), last) << "in one frame";

        // Both wishes are made under the shield and the second one is not given a frame before the
        // shield stops. It must still be the one that shows.
        hero->Shield({}, 1, {}, 1);
        hero->SelfShadow(last);
        Tick();
        hero->SelfShadow(!last);
        hero->StopShield();
        Tick(3);
        EXPECT_EQ(shadow(), !last) << "under a look";

        // A step of 0 lets frames pass without time, as in a paused game. A change that waits for
        // time to move on would still show the old value here.
        hero->SelfShadow(!last);
        Tick(2, 0);
        hero->SelfShadow(last);
        Tick(2, 0);
        EXPECT_EQ(shadow(), last) << "while time stands";
        Tick(3);
        EXPECT_EQ(shadow(), last);
    }

    const Actor pet = Load("pet");
    // Both directions are tried with the same two actors, so the result cannot depend on which of
    // them has its turn first in a frame. The carrier's last wish has to reach the rider in each
    // case.
    for (const auto& [mount, rider] : {std::pair(hero, pet), std::pair(pet, hero)}) // whoever is updated first
    {
        mount->Model()->AddEntityAttacher("Back", rider, "HH_Back", "CC_Weapon");
        mount->SelfShadow(true);
        mount->SelfShadow(false);
        Tick(3);
        EXPECT_EQ(RendererOf(rider).SharedMaterial()->Float("_shadowFactor"), 0) << rider->PathName();
        mount->Model()->DettachEntityHanger("Back");
    }
}

// Single cases cannot cover all the orders in which looks and loads may meet, so this draws 200
// rounds of 40 deeds each. After every round the actor must be like one that was never touched.
TEST_F(EffectsOnModels, LooksAndOutfitsInAnyOrderLeaveNothingBehind)
{
    // The seed is fixed, so the test is the same from run to run and a failure can be repeated.
    std::mt19937 chance(19);
    const Actor other = Load("hero");
    const std::string fresh = SeenOf(other);
    Pool().ReleaseActorEntity(other);
    for (int round = 0; round < 200; ++round)
    {
        const Actor hero = Load("hero");
        hero->Parent(nullptr);
        // Loading asynchronously lets skins and weapons arrive some deeds after they were asked
        // for, while looks start and stop in between.
        hero->AsyncType = LOAD_ASYNC::ASYNC;
        // The time is 0, 50 or 100 ms. With 0 the dissolve has no time to run at all, which is an
        // edge case of its own.
        const auto dissolve = [&](bool revert)
        {
            hero->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, chance() % 3 * 50, revert,
                                chance() % 2);
        };
        // A deed is known by its position, from 0 for the fresnel effect to 23 for the last Tick.
        // The plain Tick stands twice so that frames pass more often. New deeds go at the end if
        // older failure texts are to keep their meaning.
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
            [&] { hero->BlendTex(Path("fire.tga"), 2, 0.6f, 0.1f, 0.1f); },
            [&] { hero->StopBlendTex(); },
            [&] { dissolve(false); },
            [&] { dissolve(true); },
            [&] { hero->StopModelDissolve(); },
            [&] { hero->HasOutline(chance() % 2); },
            [&] {
                hero->EnableCustomLightDir({0, 1, 0});
            },
            [&] { hero->SelfShadow(false); },
            [&] { Enchant(hero, ZoMODEL_TYPE::ATTACH, "", "fire.tga"); },
            [&] { hero->Visible(chance() % 2); },
            [&] { Tick(1, 0); },
            [&] { Tick(1, 0.1); },
            [&] { Tick(); },
            [&] { Tick(); }};
        // Collects the numbers of the deeds so far. A failure prints them, and with them the deeds
        // can be done again in the same order.
        std::string done;
        for (int turn = 0; turn < 40; ++turn)
        {
            const std::size_t deed = chance() % std::size(deeds);
            done += " " + std::to_string(deed);
            deeds[deed]();
            // Checked after every single deed and not only at the end of the round: each material
            // in use must agree with the outline flag at once, also under a look or just after a
            // skin has come.
            for (const engine::Renderer* renderer : hero->GetActiveRenderer(true, true))
                for (const engine::Material* material : renderer->SharedMaterials())
                    ASSERT_TRUE(!material || material->Pass("CustomOutline") == hero->HasOutline()) << done;
        }
        SCOPED_TRACE(done);
        // From here the actor is led back to its first outfit and settings by the usual calls. The
        // frames are needed because the skins load asynchronously, and the looks are destroyed
        // last so that anything they leave behind is seen.
        hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger);
        hero->SetModelSkin(Path("body.prefab"), SkinModelType::Body);
        hero->SetModelSkin(Path("head.prefab"), SkinModelType::Head); // without a new skin nothing is merged again
        Tick(3);
        hero->HasOutline(false);
        hero->DisableCustomLightDir();
        hero->SelfShadow(true);
        hero->SetVisibleImmediately(true);
        hero->MaterialMan()->Destroy();
        ASSERT_EQ(SeenOf(hero), fresh) << round;
        ASSERT_TRUE(RendererOf(hero).Mesh()) << round;
        // Merging skins builds the mesh and the list of materials together. If the two numbers
        // differ, a part is drawn with a wrong material or not at all.
        ASSERT_EQ(RendererOf(hero).Mesh()->SubMeshCount(), std::ssize(RendererOf(hero).SharedMaterials())) << round;
        Pool().ReleaseActorEntity(hero);
    }
    // The pool and the helper are emptied before counting, so that what is left cannot be
    // something they merely keep for later use.
    Pool().CleaningUpMemory(true);
    ZoDraxHelperUtil::Destroy();
    EXPECT_EQ(AllReferences(), 5); // one for each shader, which all its users share
}

// Outline, light, shadow and element are not looks but lasting settings. A look puts other
// materials in place, so each setting must be written to those and also to the ones that come
// back.
TEST_F(EffectsOnModels, WhatIsSetUnderALookShowsAndOutlastsIt)
{
    const auto fresnel = [](ZoActorEntity& actor) { actor.FresnelEffect({}, 3, false, false, {}, {}, 1, false); };
    const std::function<void(ZoActorEntity&)> looks[] = {
        [](ZoActorEntity& actor) { actor.Shield({}, 1, {}, 1); },
        [](ZoActorEntity& actor) { actor.Fade(50, true, true, true, false); },
        [](ZoActorEntity& actor) { actor.RedCrystalShield({}, 0, 0, 0, 0); },
        [&](ZoActorEntity& actor)
        {
            fresnel(actor);
            actor.Shield({}, 1, {}, 1);
        }};
    for (const auto& look : looks)
    {
        const Actor hero = Load("hero");
        Equip(hero, "sword.prefab");
        Tick(3);
        // Looks at the first material of each renderer, the weapon's among them. A setting that
        // reached only the body makes it false.
        const auto areAll = [&](bool outlined, float light)
        {
            return std::ranges::all_of(hero->GetActiveRenderer(true, true),
                                       [&](const engine::Renderer* renderer)
                                       {
                                           const engine::Material& material = *renderer->SharedMaterial();
                                           return material.Pass("CustomOutline") == outlined &&
                                                  material.Vector("_CustomLightDir").y == light;
                                       });
        };
        // The outline is set before the look starts and then changed under it, so both the taking
        // over and the later change are checked.
        hero->HasOutline(true);
        look(*hero);
        EXPECT_TRUE(areAll(true, 0));
        hero->HasOutline(false);
        hero->EnableCustomLightDir({0, 1, 0});
        hero->SelfShadow(false);
        Enchant(hero, ZoMODEL_TYPE::ATTACH, "");
        EXPECT_TRUE(areAll(false, 1));
        // Ending the looks must leave the settings as they were last made, and not as they were
        // when the look began.
        hero->MaterialMan()->Destroy();
        EXPECT_TRUE(areAll(false, 1));
        const engine::Renderer* const blade = hero->GetSpecialRender(ZoMODEL_TYPE::ATTACH, "RightHand");
        EXPECT_EQ(blade->SharedMaterial()->Float("_WRimWidth"), 0.5f);

        look(*hero);
        EXPECT_TRUE(areAll(false, 1));
        // The coat arrives under a look and never had any setting of its own, so its materials
        // must get the outline, the light and the shadow's 0 from the actor.
        hero->HasOutline(true);
        hero->SetModelSkin(Path("coat.prefab"), SkinModelType::Body);
        Tick(3);
        hero->MaterialMan()->Destroy();
        EXPECT_TRUE(areAll(true, 1));
        EXPECT_EQ(RendererOf(hero).SharedMaterial()->Float("_shadowFactor"), 0);

        // The pool hands out the same object again. The settings belong to its former user, so the
        // light must be back at zero.
        Pool().ReleaseActorEntity(hero);
        ASSERT_EQ(Load("hero"), hero);
        EXPECT_EQ(RendererOf(hero).SharedMaterial()->Vector("_CustomLightDir"), engine::vec4(0));
        Pool().ReleaseActorEntity(hero);
        Pool().CleaningUpMemory(true);
    }
}

class Bodies : public EffectsOnModels, public testing::WithParamInterface<const char*>
{
};
// The weapon is a plain prefab in one run and a model with an actor of its own in the other.
// Hiding has to work for both kinds.
INSTANTIATE_TEST_SUITE_P(With, Bodies, testing::Values("sword.prefab", "pet.mod.bytes"));

TEST_P(Bodies, AreHiddenAndShownWithWhatTheyCarry)
{
    const Actor hero = Load("hero");
    Equip(hero, GetParam());
    Tick(3);
    const std::string whole = SeenOf(hero);
    const auto dissolve = [&](bool revert)
    {
        hero->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, 100, revert, !revert);
        // The first value is written by the call itself: 0 at the start of going away and 1 at the
        // start of coming back. Otherwise a returning body would be seen whole for a moment.
        EXPECT_EQ(RendererOf(hero).SharedMaterial()->Float("_DissolveRandFactor"), revert); // before any frame
        Tick(8);
    };
    // The node is fetched once and used until the end, which relies on the weapon keeping it when
    // its hang point changes.
    const engine::Node& sword = *hero->GetModelAttacher(BONE_DEFINE_ID::RightHandHanger);
    const auto isGone = [&] { return !RendererOf(hero).IsEnabled() && !sword.IsActive(); };
    dissolve(false);
    // Moving a weapon or taking up a new one while the body is gone must not show it. Both then
    // come back with the body.
    hero->Model()->ChangeAttacherHangPoint("RightHand", "HH_Back", "CC_Weapon", ATTACH_FOLLOW_TYPE::NONE);
    EXPECT_TRUE(isGone());
    hero->Model()->EquipAttacher("LeftHand", Path(GetParam()), "HH_Back", "CC_Weapon");
    Tick(3);
    const engine::Node& another = *hero->GetModelAttacher(BONE_DEFINE_ID::LeftHandHanger);
    EXPECT_FALSE(another.IsActive()) << "it floats in the air";
    dissolve(true);
    EXPECT_TRUE(another.IsActive());
    // The second weapon has to go before the comparison. The first still hangs on the back, but as
    // no positions are compared this makes no difference.
    hero->RemoveAttacher(BONE_DEFINE_ID::LeftHandHanger);
    EXPECT_EQ(SeenOf(hero), whole);

    hero->Fade(100, false, true, true, false);
    Tick(8);
    EXPECT_TRUE(isGone());
    // A fade to nothing is undone by the flag alone, without a fade back, and a dissolve by
    // SetVisibleImmediately further down. In both cases no value of the look may stay in the
    // materials.
    hero->Visible(true);
    Tick();
    EXPECT_EQ(SeenOf(hero), whole);
    dissolve(false);
    hero->SetVisibleImmediately(true);
    Tick();
    EXPECT_EQ(SeenOf(hero), whole);
}

// A dissolve can run inside another look instead of replacing it. When it ends the other look must
// go on without the dissolve's keyword.
TEST_F(EffectsOnModels, ALookGoesOnAfterADissolveThatItTookOver)
{
    const Actor hero = Load("hero");
    const auto dissolve = [&](int milliseconds)
    { hero->ModelDissolve(MODEL_ELEMENT_TYPE::ELEMENT_FIRE, DISSOLVE_TYPE::RANDOM, milliseconds, false, false); };
    const auto goesOn = [&](const char* look) {
        return LooksOf(hero) == look && !hero->IsDissolving &&
               !RendererOf(hero).SharedMaterial()->Keyword("DISSOLVE_ON");
    };
    for (const bool canBeRemoved : {false, true})
    {
        hero->FresnelEffect({}, 3, false, false, {}, {}, 1, canBeRemoved);
        dissolve(10000);
        Tick(3);
        EXPECT_TRUE(hero->IsDissolving && !goesOn("FresnelGasfield"));
        hero->StopModelDissolve();
        EXPECT_TRUE(goesOn("FresnelGasfield"));
        // A dissolve that runs to its end takes a removable look with it, so the skin's shader is
        // left. A look that does not give way stays. A time of 0 must end in the same way as 100
        // ms.
        for (const int time : {0, 100})
        {
            dissolve(time);
            Tick(8);
            EXPECT_TRUE(goesOn(canBeRemoved ? "Test/Skin" : "FresnelGasfield")) << time;
        }
        hero->MaterialMan()->Destroy();
    }

    // The same for a blended texture, and then the reverse order, where the texture is stopped
    // first while the dissolve still runs inside it.
    hero->BlendTex(Path("fire.tga"), 2, 0.6f, 0.5f, 0);
    dissolve(10000);
    hero->StopModelDissolve();
    EXPECT_TRUE(goesOn("BlendTex"));
    dissolve(10000);
    hero->StopBlendTex(); // waits for the dissolve's end
    EXPECT_TRUE(hero->IsDissolving);
    hero->StopModelDissolve();
    Tick();
    EXPECT_TRUE(goesOn("Test/Skin"));
}

// The test keeps its handle after the release, as a script could. Calls through it must have no
// effect, and AddEffect answers with 0 because no effect was made.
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
    // The same call was refused while the actor lay in the pool. It must work now, so the refused
    // one may not have been noted as already done.
    hero->ModelDark(true);
    EXPECT_TRUE(hero->MaterialMan()->IsMaterialActive(ZoMaterialType::Ambient));
}

// This actor is held by one handle alone. If a running look held it as well, the two would keep
// each other and the actor would never go.
TEST_F(EffectsOnModels, ALookDoesNotKeepAnActorThatNoPoolOwns)
{
    Actor actor = MakeComponent<ZoActorEntity>();
    actor->SetStellet(engine::Node::New("Figure"));
    actor->Shield({}, 1, {}, 1);
    const engine::Ref<ZoMaterialMan> looks = actor->MaterialMan();
    ASSERT_TRUE(looks->IsMaterialActive(ZoMaterialType::Shield));
    EXPECT_EQ(actor->Holders(), 1);

    // Dropping the handle ends the actor while its looks live on through their own reference. They
    // have to cope with these calls without an owner.
    actor = nullptr;
    looks->ResetAllMaterial(); // a script may have kept it
    looks->StopAllMaterial();
    EXPECT_FALSE(looks->GetHighestPriorityChannelMat());
}

// The element is asked for while the model still loads, and has to appear when the load is done.
TEST_F(EffectsOnModels, AnElementShowsAfterTheLoadIsCopiedAndGoesWithTheUse)
{
    const Actor hero = Load("hero", LOAD_ASYNC::ASYNC), twin = Load("hero");
    Enchant(hero, ZoMODEL_TYPE::ENTITY, "", "fire.tga");
    ASSERT_TRUE(RunUntil([&] { return hero->IsLoaded(); }));
    // A reference into the hero's renderer, still read after his release. This works because the
    // pool keeps the actor.
    const engine::PropertyBlock& block = RendererOf(hero).Block();
    EXPECT_TRUE(block.Float("_WRimWidth") == 0.5f && block.Texture("_MainTex"));
    // Properties for which no texture was given must be absent from the block, not present and
    // empty.
    EXPECT_FALSE(block.Has("_ChannelTex") || block.Has("_WIlluminate") || hero->ElementInfoLst[0]->Dirty);

    // For the body the hanger makes no difference: three more calls for the other hand leave one
    // entry and one reference to the texture.
    for (int i = 0; i < 3; ++i)
        Enchant(hero, ZoMODEL_TYPE::ENTITY, "", "fire.tga", BONE_DEFINE_ID::LeftHandHanger);
    EXPECT_EQ(hero->ElementInfoLst.size(), 1u);
    EXPECT_EQ(References("fire.tga"), 1);
    twin->CopyEntityModelAndEffect(hero, false);
    EXPECT_EQ(RendererOf(twin).Block().Texture("_MainTex"), block.Texture("_MainTex"));

    // Releasing both actors must clear their blocks and give back what the copy took as well.
    Pool().ReleaseActorEntity(hero);
    Pool().ReleaseActorEntity(twin);
    EXPECT_TRUE(block.IsEmpty() && RendererOf(twin).Block().IsEmpty());
    EXPECT_EQ(References("fire.tga") + References("note.txt"), 0);
}

// An effect that is bound to a weapon belongs to the actor. It goes out when the weapon goes,
// burns again on the next one, and never stays on a weapon that another actor gets.
TEST_F(EffectsOnModels, TheEffectsOfAnActorOutliveItsModelAndItsWeapons)
{
    const Actor hero = Load("hero"), other = Load("hero");
    // Lets five frames pass before counting, so that loads and bindings can finish. The count
    // covers all that is below the actor, his weapon included.
    const auto fires = [](const Actor& actor)
    {
        Tick(5);
        return actor->Stellet()->GetAllBelow<engine::ParticleSystem>().size();
    };
    ZoEffectParam request(Path("fire.prefab"), EffectLV::NORMAL);
    request.AttachHangerName = "RightHand";
    request.IsInAttach = true;
    for (const char* const weapon : {"sword.prefab", "pet.mod.bytes"})
    {
        const std::uint32_t id = hero->AddEffect(request); // before the weapon is there
        Equip(hero, weapon);
        EXPECT_EQ(fires(hero), 1u) << weapon;
        EXPECT_EQ(hero->GetEffectByID(id)->Parent(), &hero->Model()->GetModelAttacher("RightHand")->GetTransform());
        Equip(hero, "staff.prefab");
        EXPECT_EQ(fires(hero), 1u) << weapon;
        EXPECT_EQ(hero->GetEffectByID(id)->Parent()->Name(), "staff");
        Equip(hero, weapon);
        Tick(5);
        // This one is bound to the weapon's node itself and not to a hanger's name. It must find
        // its way to the new weapon all the same.
        ZoEffectParam bound(Path("fire.prefab"), EffectLV::NORMAL);
        bound.BindTransform = &hero->Model()->GetModelAttacher("RightHand")->GetTransform();
        const std::uint32_t boundId = hero->AddEffect(bound);
        // The other actor takes up the same kind of weapon right after this one was given back, so
        // he would get any flames left on it.
        hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger);
        Equip(other, weapon);
        EXPECT_EQ(fires(hero), 0u) << weapon << ": they would burn on at his feet";
        EXPECT_EQ(fires(other), 0u) << "it got the weapon from the pool";
        // Both effects return, the one bound by name and the one bound by node, hence 2.
        Equip(hero, weapon);
        EXPECT_EQ(fires(hero), 2u) << weapon;
        hero->RemoveEffect(id);
        hero->RemoveEffect(boundId);
    }
    const Actor pet = Load("pet");
    const std::uint32_t id = hero->AddEffect(request);
    // A whole actor can be hung on the hanger in place of a weapon. The effect must move onto it
    // and leave it when it is taken off.
    hero->Model()->AddEntityAttacher("RightHand", pet, "HH_Back", "CC_Weapon");
    EXPECT_EQ(fires(pet), 1u);
    hero->Model()->DettachEntityHanger("RightHand");
    EXPECT_EQ(fires(pet), 0u);
    hero->RemoveEffect(id);

    Equip(hero, "sword.prefab");
    // From here the effect takes its shape from the weapon's renderer instead of only hanging on
    // it, so each change of weapon has to give it another renderer.
    request.BindPoint.clear();
    request.RelativeModelType = ZoMODEL_TYPE::ATTACH;
    request.SubRelativeAttacher = "RightHand";
    const std::uint32_t glow = hero->AddEffect(request);
    Equip(hero, "staff.prefab");
    EXPECT_EQ(fires(hero), 1u);
    // A reference to the shape of one particle system that stays in use. The later checks
    // therefore see the changes made to this same effect.
    const engine::EmissionShape& shape =
        hero->GetEffectByID(glow)->Stellet()->GetBelow<engine::ParticleSystem>()->shape;
    EXPECT_EQ(shape.meshRenderer.Get(), hero->GetSpecialRender(ZoMODEL_TYPE::ATTACH, "RightHand"));
    hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger); // with which all elements go
    Equip(hero, "pet.mod.bytes");
    Tick(5);
    EXPECT_TRUE(shape.skinnedMeshRenderer);
    hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger);
    EXPECT_FALSE(shape.skinnedMeshRenderer) << "the weapon is for other actors now";

    Enchant(hero, ZoMODEL_TYPE::ENTITY, "frost.prefab");
    ZoEffectParam bound(Path("fire.prefab"), EffectLV::NORMAL);
    bound.BindTransform = hero->GetBindPoint("Head");
    const std::uint32_t halo = hero->AddEffect(bound);
    hero->AsyncType = LOAD_ASYNC::ASYNC;
    // A new model replaces the nodes to which effects are bound. The frost and the halo must both
    // be carried over, which gives 2, and the halo's parent must be the new model's head.
    hero->LoadModel(Path("pet.mod.bytes"));
    Tick(10);
    EXPECT_EQ(fires(hero), 2u) << "the glow waits for a weapon";
    EXPECT_EQ(hero->GetEffectByID(halo)->Parent(), hero->GetBindPoint("Head"));
    EXPECT_EQ(RendererOf(hero).Block().Float("_WRimWidth"), 0.5f);
}

// An element on a weapon consists of an effect and of values in the weapon's material. Both must
// follow the weapon that is in the hand and end with it.
TEST_F(EffectsOnModels, AnElementsEffectBurnsOnTheWeaponUntilThatGoes)
{
    const Actor hero = Load("hero"), twin = Load("hero");
    // The shape is returned as a copy, so the caller keeps the values of that moment even if the
    // effect changes later.
    const auto shape = [&]
    {
        Tick(3);
        Enchant(hero, ZoMODEL_TYPE::ATTACH, "fire.prefab");
        Tick(2);
        const std::uint32_t id = hero->ElementInfoLst[0]->EffectID;
        return hero->GetEffectByID(id)->Stellet()->GetBelow<engine::ParticleSystem>()->shape;
    };
    Equip(hero, "pet.mod.bytes");
    const Actor pet = hero->GetModelAttacherEntity(BONE_DEFINE_ID::RightHandHanger);
    EXPECT_EQ(shape().skinnedMeshRenderer.Get(), &RendererOf(pet));
    Equip(hero, "sword.prefab");
    const engine::Ref<engine::MeshRenderer> born = shape().meshRenderer;
    const engine::Renderer* blade = hero->GetSpecialRender(ZoMODEL_TYPE::ATTACH, "RightHand");
    EXPECT_EQ(born.Get(), blade);
    const std::uint32_t id = hero->ElementInfoLst[0]->EffectID;
    // Copying with effects must give the twin one effect of his own and leave the hero's blade as
    // it was.
    twin->CopyEntityModelAndEffect(hero, true);
    Tick(5);
    EXPECT_EQ(twin->Stellet()->GetAllBelow<engine::ParticleSystem>().size(), 1u);
    EXPECT_EQ(blade->SharedMaterial()->Float("_WRimWidth"), 0.5f);

    // Asking for the effect that already burns keeps it, with the same number. Another effect
    // replaces it, and the old number is no longer known.
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "fire.prefab");
    EXPECT_EQ(hero->ElementInfoLst[0]->EffectID, id);
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "frost.prefab");
    const std::uint32_t next = hero->ElementInfoLst[0]->EffectID;
    EXPECT_TRUE(!hero->GetEffectByID(id) && hero->GetEffectByID(next));
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "frost.prefab", "fire.tga");
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "frost.prefab");
    EXPECT_EQ(References("fire.tga"), 1) << "the sword still shows it";
    // On weapons the hanger counts, unlike on the body: the left hand gets an entry of its own
    // next to the right one.
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "", "", BONE_DEFINE_ID::LeftHandHanger);
    EXPECT_EQ(hero->ElementInfoLst.size(), 2u);

    hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger);
    EXPECT_TRUE(hero->ElementInfoLst.empty() && !hero->GetEffectByID(next));

    // With slow loads the element is asked for before its weapon is there. Removing the weapon, or
    // a new model that arrives first, must drop the waiting element too.
    hero->AsyncType = LOAD_ASYNC::ASYNC;
    const auto takeUpABurningSword = [&]
    {
        Equip(hero, "sword.prefab");
        Enchant(hero, ZoMODEL_TYPE::ATTACH, "fire.prefab");
    };
    takeUpABurningSword();
    hero->RemoveAttacher(BONE_DEFINE_ID::RightHandHanger);
    EXPECT_TRUE(hero->ElementInfoLst.empty()) << "it was still loading, and would burn on at the feet";
    hero->LoadModel(Path("pet.mod.bytes"));
    takeUpABurningSword();
    Tick(3);
    EXPECT_TRUE(hero->ElementInfoLst.empty()) << "the new model came first";
}

// The guard's weapon comes with his model and the hero's by itself. In both cases the element has
// to wait for it, and a second weapon added later must not draw it away.
TEST_F(EffectsOnModels, AnElementWaitsForItsWeaponAndOutlivesOthers)
{
    const Actor guard = Load("guard", LOAD_ASYNC::ASYNC), hero = Load("hero");
    hero->AsyncType = LOAD_ASYNC::ASYNC;
    Equip(hero, "sword.prefab");
    for (const Actor& actor : {guard, hero})
        Enchant(actor, ZoMODEL_TYPE::ATTACH, "fire.prefab", "fire.tga");
    Tick(8);
    for (const Actor& actor : {guard, hero})
    {
        EXPECT_EQ(actor->GetActiveRenderer(true, true).back()->SharedMaterial()->Float("_WRimWidth"), 0.5f);
        actor->Model()->EquipAttacher("Wing", Path("staff.prefab"), "HH_Back", "CC_Weapon");
        Tick(8);
        ASSERT_EQ(actor->ElementInfoLst.size(), 1u);
        EXPECT_EQ(actor->GetEffectByID(actor->ElementInfoLst[0]->EffectID)->Parent()->Name(), "sword");
    }
    // The two references are the guard's sword and the hero's. The guard's new element has no
    // texture, but his sword keeps the old one until he is released, which leaves 1.
    guard->Model()->RemoveAttacher("Wing"); // with which all elements go
    Enchant(guard, ZoMODEL_TYPE::ATTACH, "fire.prefab");
    EXPECT_EQ(References("fire.tga"), 2) << "its sword still shows the picture";
    Pool().ReleaseActorEntity(guard);
    EXPECT_EQ(References("fire.tga"), 1);

    Equip(hero, "staff.prefab");
    Enchant(hero, ZoMODEL_TYPE::ATTACH, "fire.prefab"); // for the staff, though the sword is still there
    Tick(8);
    ASSERT_EQ(hero->ElementInfoLst.size(), 1u);
    EXPECT_EQ(hero->GetEffectByID(hero->ElementInfoLst[0]->EffectID)->Parent()->Name(), "staff");
    EXPECT_EQ(hero->GetSpecialRender(ZoMODEL_TYPE::ATTACH, "RightHand")->SharedMaterial()->Float("_WRimWidth"), 0.5f);
}

// The fire and the lance are both used once and given back first, so the later requests meet
// things that have been in use.
TEST_F(EffectsOnModels, AnElementGlowsOnTheBladeOfAWeaponThatSomebodyHasUsedBefore)
{
    const Actor hero = Load("hero"), lance = Load("lance");
    const std::uint32_t fire = hero->AddEffect({Path("fire.prefab"), EffectLV::NORMAL});
    Tick(3);
    hero->RemoveEffect(fire);
    Pool().ReleaseActorEntity(lance);
    hero->AsyncType = LOAD_ASYNC::ASYNC;
    Equip(hero, "lance.mod.bytes");
    // The effect is to hang on "Tip", which has no renderer. The width must nevertheless be
    // written to the material of "Blade".
    hero->SetElementEffectInfo(ZoMODEL_TYPE::ATTACH, BONE_DEFINE_ID::RightHandHanger, false, "Tip", Path("fire.prefab"),
                               Path("fire.tga"), Path("note.txt"), 0.5f, 1, {}, NAN, 0, 0, engine::WHITE, {});
    Tick(8);
    const engine::Renderer* const blade = hero->GetSpecialRender(ZoMODEL_TYPE::ATTACH, "RightHand");
    ASSERT_TRUE(blade);
    ASSERT_EQ(blade->Name(), "Blade");
    EXPECT_EQ(blade->SharedMaterial()->Float("_WRimWidth"), 0.5f);
    // The sword loads asynchronously, so the hand still holds the lance at this moment and the
    // lookup must find its blade.
    Equip(hero, "sword.prefab");
    EXPECT_EQ(hero->GetBindPoint("Blade", "RightHand", false), &blade->GetTransform()) << "it is still in the hand";
}

TEST_F(EffectsOnModels, ADyeShowsUnderALookToo)
{
    const Actor hero = Load("hero");
    // Reads the colour from the material that is in use right after the call, with no frame
    // between. Under a look this is the look's material and not the skin's own.
    const auto dye = [&](const engine::Color& color)
    {
        hero->FashionDyeing(engine::Make<FashionDyeingInfo>(SkinModelType::Body, 1, color, color));
        return RendererOf(hero).SharedMaterial()->Color("_tintColor1");
    };
    const engine::Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    hero->Shield({}, 1, {}, 1);
    EXPECT_EQ(dye(red), red);
    EXPECT_EQ(dye(blue), blue);
    EXPECT_EQ(LooksOf(hero), "Shield");
    // The skin's own material was out of use during both dyes. It must come back with the last
    // one, blue, and not with red or its first colour.
    hero->StopShield();
    EXPECT_EQ(RendererOf(hero).SharedMaterial()->Color("_tintColor1"), blue);
}

} // namespace
