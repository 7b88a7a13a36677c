/*
 * Dresses, arms, mounts and recycles characters through a game fixture and compares what they show
 * with what was asked for. A test writes its models, skins and prefabs first, calls Start, loads
 * actors, makes requests and then ticks, because a request on an asynchronous actor is answered
 * some frames later. The results are read back from the merged renderer, the node tree, the
 * reference counts of the assets and the events collected in heard. Many tests also release an
 * actor and ask for the same model again, to see what the pool hands to the next owner.
 */
#include "effects/material/zomaterialman.h"
#include "model/assets/zoweaponeffectconfig.h"
#include "model/elementeffectinfo.h"
#include "model/modelgame.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zomodelbonedef.h"

#include <gmock/gmock.h>

namespace
{

// The helpers hold no state of their own: each reads the actor anew, so a result is as of the
// moment of the call and has to be asked for again after a Tick.
class ModelOutfit : public ModelGame
{
protected:
    static constexpr engine::Color RED{1, 0, 0, 1};

    /// "body body head": the material of each sub-mesh.
    static std::string Worn(const Actor& actor)
    {
        // Names are cut to four letters, so "skeleton" would read "skel" and the skin "caped"
        // reads "cape". A skin with two sub-meshes appears twice.
        std::vector<std::string> names;
        for (const engine::Material* material : RendererOf(actor).SharedMaterials())
            names.push_back(material ? material->Name().substr(0, 4) : "none");
        // These two checks run with each call, so a test that compares names also proves that the
        // merged lists fit together. They need a mesh: an actor whose last skin is gone has none,
        // and must be tested through Mesh() instead.
        EXPECT_EQ(RendererOf(actor).Mesh()->SubMeshCount(), std::ssize(names));
        EXPECT_EQ(RendererOf(actor).Mesh()->BindPoses().size(), RendererOf(actor).Bones().size());
        return engine::Join(names, " ");
    }
    static engine::Color Tint(const Actor& actor, int subMesh = 0)
    {
        // Reads the material that the renderer really uses. A dye written to a material shared
        // between actors would therefore show on the other actor too.
        return RendererOf(actor).SharedMaterials().at(subMesh)->Color("_tintColor1");
    }
    static bool Wear(const Actor& actor, const std::string& skin, SkinModelType slot = SkinModelType::Body)
    {
        // The result tells whether the request was accepted, not whether the skin is on: it is
        // false for a skin already worn in that slot and for a file that isn't there.
        return actor->Model()->SetModelSkin(Path(skin + ".prefab"), slot);
    }
    static bool DyeBody(const Actor& actor)
    {
        return actor->FashionDyeing(engine::Make<FashionDyeingInfo>(SkinModelType::Body, 1, RED, RED));
    }
    /// Loaded at once; what it is given later takes frames.
    Actor Hero(const std::string& model = "hero")
    {
        // The order matters: the first load must be complete before the actor is made
        // asynchronous, and heard is emptied last so that it holds just what the test itself
        // causes.
        const Actor actor = Load(model);
        actor->AsyncType = LOAD_ASYNC::ASYNC;
        heard.clear();
        return actor;
    }
    static std::string Held(const Actor& actor)
    {
        // The names are joined without a separator, so a weapon left behind by a replacement shows
        // up as "swordstaff" and an empty hand as "".
        const engine::Node* hand = actor->Stellet()->Find("HH_RightHandWeapon");
        std::string names;
        for (const engine::Node* child : hand->Children())
            names += child->Name();
        return names;
    }
};

TEST_F(ModelOutfit, SkinsBecomeOneMeshWhateverTheirListsLack)
{
    // Two skins whose lists don't match in length. In the result "thin" fills two sub-meshes, the
    // second with no material ("none"), while "wide" still fills one.
    AddSkin("thin", 2, {"Bip001"}, 1, 2);
    AddSkin("wide", 1, {"Bip001", "Spine", "Head"}, 3, 2);
    AddModel("odd", {{"Skins", {Skin("Body", "thin"), Skin("All", "wide"), Skin("Head", "head")}}});
    Start();
    const Actor hero = Hero();
    EXPECT_EQ(Worn(hero), "body body head");
    // The bones of all skins stand in one list, here 8 long. The last vertex must thus refer to
    // index 7 of that list, not to a position among the bones of its own skin.
    EXPECT_EQ(RendererOf(hero).Bones().size(), 8u);
    EXPECT_EQ(RendererOf(hero).Bones()[6]->Name(), "Spine");
    EXPECT_EQ(RendererOf(hero).Mesh()->BoneWeights().back().bones[0], 7);

    const Actor odd = Hero("odd");
    EXPECT_EQ(Worn(odd), "thin none wide head");
    EXPECT_EQ(RendererOf(odd).Bones().back()->Name(), "Head");
}

TEST_F(ModelOutfit, AMergeNeverFillsTheMeshOfAnAsset)
{
    Start();
    const Actor pet = Hero("pet");
    // With a single skin the renderer shows the mesh of the asset itself, hence the name "coat".
    // As soon as a second skin comes, the merge needs a mesh of its own.
    const engine::Ref<engine::Mesh> ofAsset = RendererOf(pet).Mesh();
    EXPECT_EQ(ofAsset->Name(), "coat");
    Wear(pet, "head", SkinModelType::Head);
    Tick(3);
    EXPECT_EQ(Worn(pet), "coat head");
    pet->Model()->RemoveSkin(SkinModelType::Head);
    Tick();
    // First that the mesh still exists, as clearing away the merged one must not take it along;
    // then that it has its one sub-mesh. A merge into it would have left two.
    ASSERT_TRUE(ofAsset);
    EXPECT_EQ(ofAsset->SubMeshCount(), 1);
}

TEST_F(ModelOutfit, ACharactersBoxIsRoundWhatItsSkinsShow)
{
    Json coat = Json::parse(files["coat.prefab"]);
    // The first three numbers are the centre and the last three the half size, so the highest
    // corner is (0+1, 5+2, 0+1) = (1, 7, 1).
    coat["components"][0]["localBounds"] = {0, 5, 0, 1, 2, 1};
    files["coat.prefab"] = coat.dump();
    Start();
    const Actor pet = Hero("pet");
    EXPECT_EQ(RendererOf(pet).LocalBounds().Maximum(), engine::vec3(1, 7, 1));
    // A second skin forces a merge. The box of the merged mesh must still reach the coat's corner
    // instead of falling back to a default.
    Wear(pet, "head", SkinModelType::Head);
    Tick(3);
    EXPECT_EQ(RendererOf(pet).LocalBounds().Maximum(), engine::vec3(1, 7, 1));
}

TEST_F(ModelOutfit, ADyeOutlastsMergesButNotItsSkinOrItsOwner)
{
    Start();
    const Actor hero = Hero(), other = Hero();
    // Dyes the second colour first, so that the next call, which is for the first colour, can be
    // seen to leave it alone.
    hero->FashionDyeing(engine::Make<FashionDyeingInfo>(SkinModelType::Body, 2, engine::WHITE, RED));
    EXPECT_TRUE(DyeBody(hero)); // the first colour alone
    Wear(hero, "mask", SkinModelType::Head);
    Tick(3);
    EXPECT_EQ(Worn(hero), "body body mask");
    // The body fills sub-meshes 0 and 1 and the mask is number 2. The dye must be on the body's
    // second part as well, but neither on the mask nor on the other hero, who wears the same skin.
    EXPECT_EQ(Tint(hero, 1), RED);
    EXPECT_EQ(RendererOf(hero).SharedMaterials()[1]->Color("_tintColor2"), RED);
    EXPECT_EQ(Tint(hero, 2), engine::WHITE);
    EXPECT_EQ(Tint(other), engine::WHITE);

    // Taking the dyed skin off ends the dye. When "body" is asked for again, a dye given before it
    // arrives has to wait for it and be applied then.
    Wear(hero, "coat");
    Tick(3);
    EXPECT_EQ(Tint(hero), engine::WHITE);
    Wear(hero, "body");
    EXPECT_TRUE(DyeBody(hero)); // while it is on its way
    Tick(3);
    EXPECT_EQ(Tint(hero), RED);

    DyeBody(other);
    Pool().ReleaseActorEntity(other);
    // The pool must return the very same actor; with a fresh one the white tint below would prove
    // nothing.
    ASSERT_EQ(Hero(), other);
    EXPECT_EQ(Tint(other), engine::WHITE);
}

TEST_F(ModelOutfit, AUsedActorGetsItsOwnSkinsBack)
{
    // Two skins share the Body slot here, so a reset that remembers one skin for each slot would
    // lose the coat.
    AddModel("layered", {{"Skins", {Skin("Body", "body"), Skin("Body", "coat"), Skin("Head", "head")}},
                         {"Attachments", {Attachment("sword.prefab")}}});
    Start();
    const Actor actor = Hero("layered");
    // Changes each kind of thing that has to be undone: a replaced slot, a slot that was empty, a
    // removed skin, a replaced default weapon and an attachment under a new name.
    Wear(actor, "mask");
    Wear(actor, "coat", SkinModelType::Hair);
    actor->Model()->RemoveSkin(SkinModelType::Head);
    Equip(actor, "staff.prefab");
    actor->Model()->EquipAttacher("Back", Path("staff.prefab"), "HH_Back", "CC_Weapon");
    Tick(3);
    Pool().ReleaseActorEntity(actor);
    ASSERT_EQ(Hero("layered"), actor);
    Tick(3);
    EXPECT_EQ(Worn(actor), "body body coat head");
    EXPECT_EQ(Held(actor), "sword");
    EXPECT_FALSE(actor->Model()->GetModelAttacher("Back"));
}

TEST_F(ModelOutfit, WhoeverTakesOneSkinOffKeepsTheOthers)
{
    Start();
    const Actor hero = Hero();
    Wear(hero, "coat"); // on its way
    // A model that can't be loaded must neither cancel the coat that is on its way nor stop the
    // removal after it.
    hero->LoadModel(Path("missing.mod.bytes"));
    hero->RemoveSkin(SkinModelType::Head);
    // Checked without a Tick: a removal shows at once, while the body stays until the coat is
    // there to replace it.
    EXPECT_EQ(Worn(hero), "body body");
    Tick(3);
    EXPECT_EQ(Worn(hero), "coat");
    Wear(hero, "mask", SkinModelType::Head);
    Tick(3);
    EXPECT_EQ(Worn(hero), "coat mask");
    hero->RemoveSkin(SkinModelType::Head);
    hero->RemoveSkin(SkinModelType::Body);
    // With both slots empty there is no mesh at all, so Worn can't be used here.
    EXPECT_FALSE(RendererOf(hero).Mesh());
}

TEST_F(ModelOutfit, ARequestThatFailsLeavesWhatIsThereAndStopsNoOther)
{
    AddSkin("foreign", 1, {"Wing"});
    Start();
    const Actor hero = Hero();
    DyeBody(hero);
    Equip(hero, "sword.prefab");
    Tick(3);
    // Three ways to fail: a file that is no prefab, a skin that needs the bone "Wing", and a path
    // with nothing behind it. None may disturb the dye, the weapon or the skins already there.
    for (const std::string file : {"note.txt", "foreign.prefab", "missing.prefab"})
    {
        SCOPED_TRACE(file);
        hero->SetModelSkin(Path(file), SkinModelType::Body);
        hero->SetModelSkin(Path(file), SkinModelType::Hair); // where there was none
        // The foreign prefab is wrong because of its bone, which says nothing about holding it in
        // a hand, so the weapon request uses the missing file instead.
        Equip(hero, file == "note.txt" ? file : "missing.prefab");
        Tick(3);
        EXPECT_EQ(hero->GetCurModelSkin(SkinModelType::Body), Path("body.prefab"));
        EXPECT_EQ(hero->GetCurModelSkin(SkinModelType::Hair), "");
        // Both skins are put on in turn, so a slot blocked by the failure would show, and each
        // round ends with "head" as it began.
        for (const char* const head : {"mask", "head"})
        {
            Wear(hero, head, SkinModelType::Head);
            Tick(3);
            EXPECT_EQ(Worn(hero), "body body " + std::string(head));
        }
        EXPECT_EQ(Tint(hero), RED);
        EXPECT_EQ(Held(hero), "sword");
        EXPECT_FALSE(hero->LoadingFailed());
    }
    // The same for a weapon with a model of its own, whose node is called "skeleton".
    Equip(hero, "pet.mod.bytes");
    Tick(5);
    Equip(hero, "missing.prefab");
    Tick(3);
    EXPECT_EQ(Held(hero), "skeleton");
}

TEST_F(ModelOutfit, ARiderOutlivesHisMount)
{
    Start();
    const Actor rider = Hero("pet");
    // Four ways to lose the mount: it goes back to the pool, it changes its model, another
    // attachment takes the name "Rider", or it is destroyed. The rider belongs to the test, so
    // none of them may release him.
    for (const auto& end :
         std::initializer_list<std::function<void(const Actor&)>>{
             [](const Actor& mount) { Pool().ReleaseActorEntity(mount); },
             [](const Actor& mount) { mount->LoadModel(Path("pet.mod.bytes")); },
             [](const Actor& mount)
             { mount->Model()->EquipAttacher("Rider", Path("staff.prefab"), "HH_Back", "CC_Weapon"); },
             [](const Actor& mount) { mount->Destroy(); }})
    {
        const Actor mount = Load("hero");
        ASSERT_TRUE(mount->Model()->AddEntityAttacher("Rider", rider, "HH_Back", "CC_Weapon"));
        // The layer is set after mounting so that it can reach the rider, and has to be taken off
        // him again when he is free.
        mount->Layer(14);
        Tick();
        end(mount);
        Tick(5);
        // Clears the pool's leftovers, so that a rider wrongly sent there together with his mount
        // would not pass as alive.
        Pool().CleaningUpMemory(true);
        ASSERT_TRUE(rider->InUse && rider->IsLoaded() && rider->Stellet() && !rider->Parent());
        EXPECT_EQ(rider->Stellet()->Layer(), rider->Layer()) << "cameras may not show the mount's layer";
    }
}

TEST_F(ModelOutfit, WhoeverIsCarriedStaysThereWhenHeGetsAnotherModel)
{
    Start();
    const Actor mount = Load("hero"), rider = Load("pet"), passenger = Load("pet");
    ASSERT_TRUE(mount->Model()->AddEntityAttacher("Rider", rider, "HH_Back", "CC_Weapon"));
    // The rider hangs by an attachment and the passenger by a plain parent, so both ways of being
    // carried are covered.
    passenger->Parent(mount->Transform());
    passenger->Position({2, 1, 0});
    // Far from the origin on purpose: a new model placed at the origin would miss by more than 500
    // units, against a tolerance of 0.001.
    mount->Position({500, 0, 300});
    for (const Actor& carried : {rider, passenger})
    {
        const engine::vec3 place = carried->Position();
        carried->LoadModel(Path("hero.mod.bytes"));
        EXPECT_LT(glm::distance(carried->Position(), place), 1e-3f);
    }
}

TEST_F(ModelOutfit, TheLastWishWinsAndAFailedOneCanBeTriedAgain)
{
    Start();
    const Actor hero = Hero();
    // Refused because the hero wears it already. The requests that follow overtake each other in
    // one slot before any of them has been answered.
    EXPECT_FALSE(Wear(hero, "body"));
    Wear(hero, "mask");
    Wear(hero, "coat");
    Equip(hero, "pet.mod.bytes");
    Equip(hero, "sword.prefab");
    Equip(hero, "staff.prefab");
    Tick(10);
    EXPECT_EQ(Worn(hero), "coat head");
    EXPECT_EQ(Held(hero), "staff");
    // The overtaken loads and the replaced skin must give back their assets even though nobody
    // waits for them any more. The sum is 0 when each of the three is.
    EXPECT_EQ(References("mask.prefab") + References("body.prefab") + References("sword.prefab"), 0);
    EXPECT_EQ(References("staff.prefab"), 1);

    heard.clear();
    for (int attempt = 1; attempt <= 2; ++attempt)
    {
        EXPECT_FALSE(Wear(hero, "missing"));
        EXPECT_FALSE(Equip(hero, "missing.prefab"));
        // The count grows with each attempt, so a failure isn't remembered in a way that would
        // silence the next try. No event is raised for it either.
        EXPECT_EQ(log.Count("Load skin error"), attempt);
    }
    EXPECT_TRUE(heard.empty());
    hero->Model()->RemoveAttacher("RightHand");
    // Checked without a Tick: removing the attachment gives the asset back at once.
    EXPECT_EQ(References("staff.prefab"), 0);
}

TEST_F(ModelOutfit, TheChildPointMeetsTheParentPoint)
{
    Start();
    const Actor hero = Hero();
    Equip(hero, "sword.prefab");
    Tick(3);
    // This refers to the sword's own transform, so it must not be used once the staff has replaced
    // the sword. The last line therefore asks for the attachment again.
    const engine::Transform& sword = hero->Model()->GetModelAttacher("RightHand")->GetTransform();
    EXPECT_LT(glm::distance(sword.Position(), {5, 1, 0}), 1e-4);
    EXPECT_LT(glm::distance(hero->Model()->GetAttachTransform("CC_Weapon", "", false)->Position(), {5, 0, 0}), 1e-4);
    EXPECT_THAT(heard, testing::ElementsAre("attach"));

    const auto putOnTheBack = [&]
    { hero->Model()->ChangeAttacherHangPoint("RightHand", "HH_Back", "CC_Weapon", ATTACH_FOLLOW_TYPE::NONE); };
    putOnTheBack();
    EXPECT_LT(glm::distance(sword.Position(), {0, 1, -1}), 1e-4);
    Equip(hero, "staff.prefab");
    // The new hang point must be kept for the request under way as well, or the staff would arrive
    // in the hand it was first meant for.
    putOnTheBack(); // the sword is there already, and the staff on its way to the hand
    Tick(3);
    EXPECT_EQ(hero->Model()->GetModelAttacher("RightHand")->GetTransform().Parent()->Name(), "HH_Back");
}

TEST_F(ModelOutfit, AnActorTakesThePlaceOfWhateverHangsThere)
{
    Start();
    const Actor hero = Hero(), first = Hero("pet"), second = Hero("pet");
    const auto hang = [](const Actor& carrier, const Actor& load)
    { return carrier->Model()->AddEntityAttacher("RightHand", load, "HH_RightHandWeapon", "CC_Weapon"); };

    Equip(hero, "sword.prefab");
    Tick(3);
    EXPECT_TRUE(hang(hero, first));
    // Three refusals: the actor hangs there already, the carrier would hang on its own load and
    // close a circle, and an actor would carry itself.
    EXPECT_FALSE(hang(hero, first));
    EXPECT_FALSE(hang(first, hero));
    EXPECT_FALSE(hang(hero, hero));
    EXPECT_TRUE(hang(hero, second));
    Tick();
    EXPECT_EQ(Held(hero), "skeleton");
    EXPECT_EQ(References("sword.prefab"), 0);
    // Whoever is pushed out by another actor stays in use and merely loses the parent, because the
    // test took him from the pool and has to return him.
    EXPECT_TRUE(first->InUse && !first->Parent());

    hero->Model()->DettachEntityHanger("RightHand");
    EXPECT_TRUE(second->InUse && !second->Parent());
    Equip(hero, "pet.mod.bytes");
    Tick(10);
    // This actor was loaded by the attachment itself, so unlike first and second it has no other
    // owner and is released when it is displaced.
    const Actor weapon = hero->Model()->GetModelAttacherEntity("RightHand");
    EXPECT_EQ(Held(hero), "skeleton");
    hang(hero, first);
    EXPECT_FALSE(weapon->InUse);
}

TEST_F(ModelOutfit, AnActorHangsInOnePlaceAndOnlyForItsPresentOwner)
{
    Start();
    const Actor first = Hero(), second = Hero(), rider = Hero("pet");
    const std::size_t bones = first->GetTransforms()->size();
    // Hangs one rider on two mounts in turn. The second takes him over, and the first must forget
    // him, or it could still move or release him later.
    for (const Actor& mount : {first, second})
        mount->Model()->AddEntityAttacher("Rider", rider, "HH_Back", "CC_Weapon");
    EXPECT_FALSE(first->Model()->GetModelAttacherEntity("Rider"));
    EXPECT_EQ(second->GetTransforms()->size(), bones) << "the rider's bones are not the mount's";

    // The rider is released while he hangs and then lent anew. The mount's old claim has to end
    // there: neither its next tick nor its own release may touch him.
    Pool().ReleaseActorEntity(rider);
    ASSERT_EQ(Hero("pet"), rider);
    rider->Parent(nullptr);
    Tick();
    EXPECT_FALSE(rider->Parent());
    Pool().ReleaseActorEntity(second);
    Pool().CleaningUpMemory(true);
    EXPECT_TRUE(rider->InUse && rider->IsLoaded());
}

TEST_F(ModelOutfit, TheNextOwnerSeesTheCharacterThatItAskedFor)
{
    Start();
    const Actor hero = Hero();
    Wear(hero, "mask", SkinModelType::Hair);
    Tick(3);
    // Released straight after this, with nothing worn. The next owner must get the skins of the
    // model, not the empty slots.
    hero->RemoveSkin(SkinModelType::Hair); // which clears all slots
    Pool().ReleaseActorEntity(hero);
    ASSERT_EQ(Hero(), hero);
    Tick(3);
    ASSERT_TRUE(RendererOf(hero).Mesh());
    EXPECT_EQ(Worn(hero), "body body head");

    // Now the actor goes back with another model than it was made with, and whoever asks for a
    // hero must still get one.
    hero->LoadModel(Path("pet.mod.bytes"));
    Tick(10);
    Pool().ReleaseActorEntity(hero);
    EXPECT_EQ(Worn(Hero()), "body body head");
}

TEST_F(ModelOutfit, ADefaultWeaponComesToTheNextOwnerWithoutTheLooksOfTheLast)
{
    AddModel("armed", {{"Attachments", {Attachment("pet.mod.bytes")}}});
    Start();
    const Actor actor = Load("armed");
    // Asks for the weapon each time, since the one that hangs there after the reload may be
    // another actor.
    const auto tint = [&] { return Tint(actor->Model()->GetModelAttacherEntity("RightHand")); };
    const engine::Color plain = tint();
    actor->Model()->KeepMaterialValue("_tintColor1", engine::vec4(1, 0, 0, 1));
    ASSERT_EQ(tint(), RED);
    actor->AsyncType = LOAD_ASYNC::ASYNC; // which says nothing of the next request
    Pool().ReleaseActorEntity(actor);
    ASSERT_EQ(Load("armed"), actor);
    // No Tick comes before this, so the weapon is in the hand only if the new request was carried
    // out at once, despite the asynchronous setting left by the last owner.
    EXPECT_EQ(Held(actor), "skeleton");
    EXPECT_EQ(tint(), plain);
}

TEST_F(ModelOutfit, WhatHangsOnAnActorGrowsWithItWheneverItComes)
{
    files["torch.prefab"] = R"({"name": "torch", "children": [{"name": "CC_Weapon", "position": [0, 1, 0]}],
        "components": [{"type": "ZoWeaponEffectConfig", "EffectPath": "Assets&Resources&staff.prefab"}]})";
    AddModel("angel", {{"Skins", {Skin("All", "coat")}}, {"Node", {{"NodeName", "Halo"}}}});
    Start();
    // Four cases: the angel grows itself or sits on a mount that grows, to double size or to
    // nothing. Size 0 matters because a scale can't be recovered by dividing by it.
    for (const bool rides : {false, true})
        for (const float size : {2, 0})
        {
            const Actor angel = Load("angel", LOAD_ASYNC::ASYNC), mount = Load("hero");
            if (rides)
                mount->Model()->AddEntityAttacher("Rider", angel, "HH_Back", "Bip001");
            const Actor growing = rides ? mount : angel;
            growing->Scale(engine::vec3(size));
            Tick(10);
            // The torch comes while the size is changed, and the size goes back to 1 afterwards.
            // Whatever had taken the momentary size into its own scale would be wrong from then
            // on.
            ASSERT_TRUE(Equip(angel, "torch.prefab"));
            Tick(10);
            growing->Scale(engine::vec3(1));
            engine::Node& torch = *angel->Stellet()->Find("HH_RightHandWeapon/torch");
            // The torch's hang point is at (0, 1, 0), so its root must sit at (0, -1, 0) for the
            // two points to meet, whatever the size was on arrival.
            EXPECT_LT(glm::distance(torch.GetTransform().LocalPosition(), {0, -1, 0}), 1e-4);
            // The hang point is child 0 and the effect that was loaded for the torch is child 1.
            ASSERT_EQ(torch.ChildCount(), 2);
            for (engine::Node* const node : {&torch, torch.Child(1), angel->Stellet()->Find("Halo")})
                EXPECT_TRUE(engine::Near(node->GetTransform().Scale(), engine::vec3(1))) << node->Name();
        }
}

TEST_F(ModelOutfit, ALoadEndsWhenThePartThatItWaitsForIsTakenOff)
{
    AddModel("armed", {{"Skins", {Skin("All", "coat")}}, {"Attachments", {Attachment("pet.mod.bytes")}}});
    Start();
    Pool().ReleaseActorEntity(Load("pet")); // a used weapon answers in its pool's next tick
    heard.clear();
    const Actor armed = Load("armed", LOAD_ASYNC::ASYNC);
    // Stops at the first event, the skin, with the weapon still to come. The limit of 10 keeps a
    // failing test from running forever.
    for (int i = 0; i < 10 && heard.empty(); ++i)
        Man().Tick();
    ASSERT_FALSE(armed->IsLoaded());
    armed->RemoveDefaultAttacher();
    Tick(10);
    // Removing the awaited weapon has to finish the load, as no answer from it will do so.
    // "attach" is missing because nothing was attached.
    EXPECT_THAT(heard, testing::ElementsAre("skin", "loaded"));
}

TEST_F(ModelOutfit, AWeaponWithItsOwnModelIsHiddenToo)
{
    AddModel("armed", {{"Skins", {Skin("All", "coat")}}, {"Attachments", {Attachment("pet.mod.bytes")}}});
    Start();
    const Actor armed = Load("armed", LOAD_ASYNC::ASYNC);
    Tick(30);
    const auto shown = [&] { return armed->Stellet()->GetAllBelow<engine::Renderer>(false).size(); };
    const std::size_t withWeapon = shown();
    armed->Model()->SetAttachVisible(false);
    Tick(1);
    EXPECT_LT(shown(), withWeapon);
}

TEST_F(ModelOutfit, TheWeaponOfABodyWithoutSkinsComesBackToo)
{
    AddModel("turret", {{"Attachments", {Attachment("sword.prefab")}}});
    Start();
    const Actor turret = Hero("turret");
    Tick(5);
    // This body has no skin to hide, so the weapon alone shows whether hiding and showing are
    // passed on to attachments.
    for (const bool isShown : {false, true})
    {
        turret->Model()->HideBody(ZoEntityModel::LOOK, !isShown);
        EXPECT_EQ(turret->Stellet()->Find("HH_RightHandWeapon")->Child(0)->IsActive(), isShown);
    }
    // Hides the attachments in two ways and then shows the body. No hidden state may remain that
    // would catch the staff when it arrives.
    turret->Model()->SetAttachVisible(false);
    turret->Model()->HideBody(ZoEntityModel::LOOK);
    turret->Model()->ShowBody();
    turret->Model()->EquipAttacher("Wing", Path("staff.prefab"), "HH_Back", "CC_Weapon");
    Tick(5);
    EXPECT_TRUE(turret->Stellet()->Find("HH_Back")->Child(0)->IsActive()) << "one that comes later";
}

TEST_F(ModelOutfit, WhatCameWithASkinGoesWithIt)
{
    AddSkin("caped", 1, {"Bip001", "Spine"}, -1, -1,
            {{"type", "ZoModelSkinAttachConfig"}, {"ListAttachData", {Attachment("staff.prefab")}}});
    Start();
    const Actor hero = Hero();
    Wear(hero, "caped");
    Tick(5);
    EXPECT_EQ(Held(hero), "staff");
    for (const bool isShown : {false, true})
    {
        hero->Model()->SetRendererVisible(isShown);
        EXPECT_EQ(hero->Stellet()->Find("HH_RightHandWeapon")->Child(0)->IsActive(), isShown);
    }
    // The effect belongs to the actor, so it must survive the loss of the staff, neither dropped
    // nor entered twice.
    hero->SetElementInfo(engine::Make<ElementEffectInfo>());
    Wear(hero, "coat");
    Tick(5);
    EXPECT_EQ(hero->ElementInfoLst.size(), 1u) << "it burns on a weapon, or on the body";
    EXPECT_EQ(Held(hero), "");

    Wear(hero, "caped");
    // Stops in the frame in which the skin is on. Its staff is a separate load that starts later,
    // and must be given up and its asset returned when the skin goes.
    RunUntil([&] { return Worn(hero).starts_with("cape"); });
    hero->Model()->RemoveSkin(SkinModelType::Body); // while the staff is on its way
    Tick(5);
    EXPECT_EQ(Held(hero), "");
    EXPECT_EQ(References("staff.prefab"), 0);
}

TEST_F(ModelOutfit, ASkinsEffectPlaysForAsLongAsItIsWorn)
{
    files["aura.prefab"] = R"({"name": "aura", "components": [{"type": "ZoEffectSetting", "LifeTime": 0}]})";
    AddSkin("holy", 1, {"Bip001", "Spine"}, -1, -1,
            {{"type", "ZoModelSkinAttachRoleEffectConfig"},
             {"ListAttachRoleEffectData",
              {{{"EffectName", Path("aura.prefab")}, {"BindPoint", "HH_Back"}, {"LocalPosition", {0, 2, 0}}}}}});
    AddModel("saint", {{"Skins", {Skin("All", "holy")}}});
    Start();
    const Actor saint = Load("saint", LOAD_ASYNC::ASYNC);
    const auto auras = [&]
    {
        // Twenty ticks leave time for the effect to load, and for one that wrongly ends by itself
        // to disappear.
        Tick(20);
        return saint->Stellet()->Find("HH_Back")->ChildCount();
    };
    ASSERT_EQ(auras(), 1);
    EXPECT_EQ(saint->Stellet()->Find("HH_Back")->Child(0)->GetTransform().LocalPosition(), engine::vec3(0, 2, 0));
    Pool().ReleaseActorEntity(saint);
    ASSERT_EQ(Hero("saint"), saint);
    // Exactly one again: the effect must neither be lost with the old owner nor be added to one
    // that stayed.
    EXPECT_EQ(auras(), 1);
    saint->RemoveSkin(SkinModelType::All);
    EXPECT_EQ(auras(), 0);
}

TEST_F(ModelOutfit, AnAttachmentCirclesItsOwner)
{
    Start();
    const Actor hero = Hero();
    hero->Position({10, 0, 20});
    Equip(hero, "sword.prefab");
    Tick(3);
    ZoModelAttachImplement* const sword = hero->Model()->GetAttachImplementByHangerName("RightHand");
    ZoTrickSurroundMove mover(sword);
    mover.Begin(hero);
    mover.TickSurroundFollow(0.5f);
    // Relative to the hero this is (-0.69089, 0.87, 0.15058), whose horizontal length is √0.5,
    // about 0.7071. The second position below lies on the same circle.
    EXPECT_LT(glm::distance(sword->GetTransform()->Position(), {9.30911f, 0.87f, 20.15058f}), 2e-4);
    // Without the reset the next step would go on from the first half second instead of starting
    // over.
    mover.Reset();
    mover.Begin(hero);
    mover.TickSurroundFollow(0.1f);
    EXPECT_LT(glm::distance(sword->GetTransform()->Position(), {10.45389f, 0.952f, 19.4578f}), 2e-4);

    hero->Model()->ChangeAttacherHangPoint("RightHand", "HH_Back", "CC_Weapon", ATTACH_FOLLOW_TYPE::FLOAT);
    Tick();
    // Relative to the hero this is (0, 2, -1), one unit higher than where the same sword hangs on
    // the back without following.
    EXPECT_LT(glm::distance(sword->GetTransform()->Position(), {10, 2, 19}), 1e-4);

    hero->Position({100, 0, 0});
    hero->Model()->ChangeAttacherHangPoint("RightHand", "CC_Stand", "CC_Weapon", ATTACH_FOLLOW_TYPE::SURROUND);
    // The hero has just moved about 90 units, and there is no Tick in between, so the change of
    // hang point must itself place the sword.
    EXPECT_LT(glm::distance(sword->GetTransform()->Position(), {100, 1, 0}), 1) << "at once, as it may be drawn now";
}

TEST_F(ModelOutfit, AnAttachmentThatHasCircledHangsStillAgain)
{
    AddModel("knight", {{"Skins", {Skin("All", "body")}}, {"Attachments", {Attachment("sword.prefab")}}});
    Start();
    const auto place = [](const Actor& knight)
    {
        // Local positions are compared, since circling and floating write to the transform and an
        // offset left there would show as soon as the sword hangs still.
        Tick(5);
        return knight->Model()->GetAttachImplementByHangerName("RightHand")->GetTransform()->LocalPosition();
    };
    const auto follow = [](const Actor& knight, const char* point, ATTACH_FOLLOW_TYPE type)
    { knight->Model()->ChangeAttacherHangPoint("RightHand", point, "CC_Weapon", type); };

    const Actor knight = Hero("knight");
    const engine::vec3 inHand = place(knight);
    follow(knight, "CC_Stand", ATTACH_FOLLOW_TYPE::SURROUND);
    EXPECT_GT(glm::distance(place(knight), inHand), 0.1f);
    follow(knight, "HH_RightHandWeapon", ATTACH_FOLLOW_TYPE::NONE);
    EXPECT_TRUE(engine::Near(place(knight), inHand));

    // Here the actor is released while the sword is still moving, so the reset has to come from
    // the pool's reuse and not from a change of the hang point.
    for (const auto& [point, type] :
         {std::pair{"CC_Stand", ATTACH_FOLLOW_TYPE::SURROUND}, {"HH_Back", ATTACH_FOLLOW_TYPE::FLOAT}})
    {
        follow(knight, point, type);
        EXPECT_GT(glm::distance(place(knight), inHand), 0.1f);
        Pool().ReleaseActorEntity(knight);
        ASSERT_EQ(Hero("knight"), knight);
        EXPECT_TRUE(engine::Near(place(knight), inHand)) << "at the next owner, " << point;
    }
}

TEST_F(ModelOutfit, AWeaponWithAModelOfItsOwnCirclesAndFloatsToo)
{
    Start();
    const Actor hero = Hero();
    Equip(hero, "pet.mod.bytes");
    Tick(5);
    const auto follow = [&](const char* point, ATTACH_FOLLOW_TYPE type)
    {
        hero->Model()->ChangeAttacherHangPoint("RightHand", point, "CC_Weapon", type);
        Tick(3);
        return hero->Model()->GetModelAttacherEntity("RightHand")->Position();
    };
    const engine::vec3 circling = follow("CC_Stand", ATTACH_FOLLOW_TYPE::SURROUND);
    // The hero stands at the origin, so x and z alone give the radius, 0.7071 as for the sword,
    // wherever on the circle the weapon is by now.
    EXPECT_NEAR(std::hypot(circling.x, circling.z), 0.7071f, 1e-3f);
    const Actor copy = Hero();
    // The copy must take over the way the weapon follows, not just the weapon.
    copy->CopyEntityModelAndEffect(hero, true);
    Tick(5);
    const engine::vec3 copied = copy->Model()->GetModelAttacherEntity("RightHand")->Position();
    EXPECT_NEAR(std::hypot(copied.x, copied.z), 0.7071f, 1e-3f);
    EXPECT_LT(glm::distance(follow("HH_Back", ATTACH_FOLLOW_TYPE::FLOAT), {0, 2, -1}), 1e-4);
}

TEST_F(ModelOutfit, AWeaponInItsPlaceSetsAHungActorFree)
{
    Start();
    const Actor hero = Load("hero"), pet = Load("pet");
    // The last file doesn't exist. A failed request leaves a weapon where it is, but an actor hung
    // in that place is set free all the same.
    for (const char* file : {"sword.prefab", "pet.mod.bytes", "lost.prefab"})
    {
        hero->Model()->AddEntityAttacher("RightHand", pet, "HH_Back", "CC_Weapon");
        EXPECT_TRUE(pet->Parent());
        Equip(hero, file);
        Tick(3);
        EXPECT_TRUE(pet->InUse && !pet->Parent()) << file;
        EXPECT_NE(hero->GetModelAttacherEntity(BONE_DEFINE_ID::RightHandHanger), pet.Get()) << file;
    }
}

TEST_F(ModelOutfit, AnActorThatIsStillLoadingTakesItsPlaceWhenItIsThere)
{
    Start();
    const Actor mount = Load("hero"), rider = Load("pet", LOAD_ASYNC::ASYNC);
    ASSERT_FALSE(rider->IsLoaded());
    // Accepted though the rider has no model yet. The wish is kept, and he is hung on the back
    // once he has loaded.
    EXPECT_TRUE(mount->Model()->AddEntityAttacher("Rider", rider, "HH_Back", "CC_Weapon"));
    EXPECT_TRUE(rider->InUse && !mount->LoadingFailed());
    Tick(10);
    ASSERT_TRUE(rider->Parent());
    EXPECT_EQ(rider->Parent()->Name(), "HH_Back");
}

TEST_F(ModelOutfit, APlainThingThatBecomesACharacterLeavesNothingInTheWorld)
{
    Start();
    ZoEntityParam request(Path("sword.prefab"));
    request.AsyncType = LOAD_ASYNC::SYNC;
    const Actor thing = Pool().LoadActorEntity(request);
    // Kept to learn what becomes of the old node: after the change it must be either gone or
    // marked for removal, or it would stay in the scene with no owner.
    const engine::Ref<engine::Node> plain = thing->Stellet();
    thing->LoadModel(Path("hero.mod.bytes"));
    Tick(5);
    ASSERT_TRUE(thing->Stellet());
    EXPECT_NE(thing->Stellet(), plain.Get());
    EXPECT_TRUE(!plain || plain->IsMarked());
}

TEST_F(ModelOutfit, AWeaponWithoutBonesIsAsGoodAsNewForItsNextOwner)
{
    // The length is given because the data contains zero bytes, at the first of which a plain C
    // string would end.
    files["paint.tga"] = std::string("\0\0\2\0\0\0\0\0\0\0\0\0\1\0\1\0\x18\0abc", 21);
    files["flag.prefab"] = R"({"name": "flag", "children": [{"name": "CC_Weapon"}], "components": [
        {"type": "MeshRenderer", "materials": [{"asset": "Assets/Resources/body.mat"}]},
        {"type": "ZoTextureConfig", "TextureArray": [
            {"MaterialName": "body", "TextureName": "_MainTex", "TexturePathName": "Assets&Resources&paint.tga"}]}]})";
    AddModel("flag", {{"Skeleton", {{"Name", Path("flag.prefab")}}}});
    AddModel("bearer", {{"Skins", {Skin("Body", "body")}}, {"Attachments", {Attachment("flag.mod.bytes")}}});
    Start();
    const auto expectRim = [](const Actor& actor, float rim)
    {
        // The flag is found by its MeshRenderer since it has no bones. The renderer must be on and
        // have its texture, so a flag returned to the pool before these arrived would be noticed.
        const auto* const mesh = actor->Stellet()->GetBelow<engine::MeshRenderer>(true);
        ASSERT_TRUE(mesh);
        EXPECT_TRUE(mesh->IsEnabled());
        EXPECT_TRUE(mesh->SharedMaterial()->MainTexture());
        EXPECT_EQ(mesh->SharedMaterial()->Float("_WRimWidth"), rim);
    };
    const Actor flag = Load("flag");
    Actor bearer = Load("bearer");
    Tick(5);
    // In both rounds the next bearer must find rim 0 again. The separate flag also has to stay at
    // 0 while the bearer's has 7, which shows that they don't share a changed material.
    for (const bool isDropped : {false, true})
    {
        bearer->Model()->KeepMaterialValue("_WRimWidth", 7.0f);
        expectRim(bearer, 7);
        expectRim(flag, 0);
        Pool().ReleaseActorEntity(bearer);
        if (isDropped)
            Pool().CleaningUpMemory(false); // the weapon goes back to the pool by itself
        bearer = Load("bearer");
        Tick(5);
        expectRim(bearer, 0);
    }

    const Actor pet = Load("pet");
    pet->Fade(100000, true, true, true, false); // the textures that come meanwhile don't go with it
    Equip(pet, "flag.prefab");
    Tick(5);
    // Ending the fade must not bring back the materials as they were before the texture arrived.
    pet->StopAllMaterialChanges();
    expectRim(pet, 0);

    ZoEntityParam plain = Request("flag");
    // The same prefab again, this time asked for directly instead of through a model, so the fade
    // is on the actor's own node.
    plain.PathName = Path("flag.prefab");
    const Actor pole = Pool().LoadActorEntity(plain);
    pole->Fade(100000, true, true, true, false);
    Tick(5);
    EXPECT_GE(pole->Stellet()->Get<engine::MeshRenderer>()->SharedMaterial()->Queue(), 2900) << "it fades";
    pole->StopAllMaterialChanges();
    expectRim(pole, 0);
}

TEST_F(ModelOutfit, ALookOutlivesAChangeOfTheModelAndOfItsSkin)
{
    AddSkin("fur", 1, {"Bip001", "Spine"});
    Start();
    const Actor pet = Hero("pet");
    pet->Fade(100000, true, true, true, false);
    // Loads the same model anew while the fade runs, and after that the skin changes too. The fade
    // must pass on to each new set of materials.
    pet->LoadModel(Path("pet.mod.bytes"));
    Tick(5);
    Wear(pet, "fur", SkinModelType::All);
    Tick(5);
    EXPECT_TRUE(pet->MaterialMan()->IsMaterialActive(ZoMaterialType::Fade));
    pet->StopAllMaterialChanges();
    // Ending the fade must give back the materials of the fur, not those of the coat it began
    // with.
    EXPECT_EQ(Worn(pet), "fur");
}

TEST_F(ModelOutfit, WhoIsStillTakingHisOwnShapeAgainIsNotLent)
{
    Start();
    const Actor bewitched = Load("hero", LOAD_ASYNC::ASYNC);
    // Takes the pet's shape and then his own again. There is no Tick after the last request, so he
    // is released in the middle of it.
    for (const char* const shape : {"pet.mod.bytes", "hero.mod.bytes"})
    {
        Tick(5);
        bewitched->LoadModel(Path(shape));
    }
    Pool().ReleaseActorEntity(bewitched);
    const Actor next = Hero();
    // An actor whose load is still running would be a bad loan: its late answer could disturb what
    // the new owner puts on.
    EXPECT_TRUE(Equip(next, "sword.prefab"));
    Tick(5);
    EXPECT_EQ(Held(next), "sword");
}

TEST_F(ModelOutfit, WhoIsDisguisedBeforeHisOwnModelHasBegunToLoadStaysSo)
{
    Start();
    ZoEntityParam request = Request("hero", LOAD_ASYNC::ASYNC);
    request.LoadType = ZoENTITY_LOAD_TYPE::WAITING;
    const Actor spy = Pool().LoadActorEntity(request);
    spy->LoadModel(Path("pet.mod.bytes"));
    Pool().Update(0.2f); // the turn of his own model comes before the other one is there
    Tick(5);
    EXPECT_EQ(Worn(spy), "coat");
}

TEST_F(ModelOutfit, ComponentsOnAssetsGiveBackWhatTheyLoad)
{
    files["glowing.prefab"] = R"({"name": "glowing", "components": [
        {"type": "MeshRenderer", "materials": [{"asset": "Assets/Resources/body.mat"}, {"asset": "Assets/Resources/head.mat"}]},
        {"type": "ZoWeaponEffectConfig", "EffectPath": "Assets&Resources&staff.prefab"},
        {"type": "ZoTextureConfig", "TextureArray": [
            {"MaterialName": "body", "TextureName": "_MainTex", "TexturePathName": "Assets&Resources&note.txt"},
            {"MaterialName": "head", "TextureName": "_MainTex", "TexturePathName": "Assets&Resources&note.txt"}]}]})";
    Start();
    AssetHold asset;
    // One frame destroys the node while its loads are under way, five after they have ended. Both
    // must leave no reference behind.
    for (const int frames : {1, 5})
    {
        const auto node = engine::Clone(engine::Cast<engine::Node>(asset.Load(Path("glowing.prefab"))));
        for (int i = 0; i < frames; ++i)
        {
            // The first frame runs the engine alone, without the fixture's Tick, so after it the
            // renderer is still off and the effect hasn't come.
            if (i == 0)
                engine::Frame::Run(0.02);
            else
                Tick();
        }
        EXPECT_EQ(node->Get<engine::MeshRenderer>()->IsEnabled(), frames > 1);
        EXPECT_EQ(node->ChildCount(), frames > 1);
        // Two materials name the same file, and yet it is held once, already while it is loading.
        EXPECT_EQ(References("note.txt"), 1);
        engine::DestroyNow(node);
        Tick(2);
        EXPECT_EQ(References("note.txt") + References("staff.prefab"), 0);
    }
}

} // namespace
