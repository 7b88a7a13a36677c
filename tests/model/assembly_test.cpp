/*
 * Drives actors through loading, equipping, moving and giving back, in the small packed game that
 * ModelGame builds. A test first adds its own model files and then calls Start, which hands the
 * files over to the game, so additions belong before it. After that the test takes actors from the
 * pool and moves time on with Tick, without which an asynchronous load gets no further. Messages
 * gather as words in heard, which is cleared between loads so that each can be judged alone.
 * Several tests end by counting references or living engine objects, to show that nothing is still
 * held.
 */
#include "effects/art/swingbone.h"
#include "engine/animation/look.h"
#include "model/data/zoeyemovementsparam.h"
#include "model/data/zomodeldata.h"
#include "model/data/zomodelrecords.h"
#include "model/modelgame.h"
#include "model/preloadmod.h"
#include "scene/zoscene.h"
#include "script/state.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoconvexsavetool.h"
#include "world/shapes.h"

#include <gmock/gmock.h>

#include <random>

namespace
{

using testing::ElementsAre;

class ModelAssembly : public ModelGame
{
};

// A load at once has reported by the time Load returns, while an asynchronous one stays silent
// until frames pass. The hero has two skins, yet "skin" is heard once, since they are reported
// together.
TEST_F(ModelAssembly, MergesOnceAndReportsOnce)
{
    Start();
    const Actor atOnce = Load("hero");
    EXPECT_THAT(heard, ElementsAre("skin", "loaded"));
    EXPECT_TRUE(atOnce->IsLoaded());

    heard.clear();
    const Actor later = Load("hero", LOAD_ASYNC::ASYNC);
    EXPECT_TRUE(heard.empty());
    Tick(10);
    EXPECT_THAT(heard, ElementsAre("skin", "loaded"));
    // Both actors share one model record, so the second load does not build another from the same
    // file.
    EXPECT_EQ(later->Model()->ModelData(), atOnce->Model()->ModelData());
    EXPECT_EQ(later->Stellet()->Name(), "skeleton");
    // In the skeleton BJ_Front stands at (0, 1, 1) and BJ_Back at (0, 1, -1). From (0, 0, 9) they
    // are about 8.1 and 10.0 away, so the front one wins.
    EXPECT_EQ(later->Model()->GetNearestBJHangPoint({0, 0, 9})->Name(), "BJ_Front");
    EXPECT_TRUE(later->Model()->GetAnimDataByClipName("run"));
    EXPECT_EQ(log.Count("Error: "), errorsOfStart);
}

// Nine models, each broken in another place, are loaded in both modes. However deep the fault
// lies, the actor must report "failed" once, with no "skin" before it, and hold no asset after it
// is given back.
TEST_F(ModelAssembly, EveryFailureEndsInOneMessage)
{
    // The skeleton has no bone called Wing, so this skin loads but cannot be bound.
    AddSkin("stranger", 1, {"Bip001", "Wing"});
    // The first 40 bytes of a good file, so that reading starts well and then breaks off.
    files["damaged.mod.bytes"] = files["hero.mod.bytes"].substr(0, 40);
    AddModel("no skeleton", {{"Skeleton", {{"Name", Path("missing.prefab")}}}});
    AddModel("text for skeleton", {{"Skeleton", {{"Name", Path("note.txt")}}}});
    AddModel("no skins", {{"Skins", {Skin("Body", "missing"), Skin("Head", "missing too")}}});
    AddModel("unknown bone", {{"Skins", {Skin("Body", "stranger"), Skin("Head", "head")}}});
    AddModel("no attachment", {{"Attachments", {Attachment("missing.prefab")}}});
    AddModel("text for attachment", {{"Attachments", {Attachment("note.txt")}}});
    AddModel("no weapon", {{"Attachments", {Attachment("missing.mod.bytes")}}});
    // This weapon's file exists and can be read, but both of its skins are missing. The failure
    // has to travel from the attached model up to the one that carries it.
    AddModel("damaged weapon", {{"Attachments", {Attachment("no skins.mod.bytes")}}});
    Start();

    for (const char* model : {"damaged", "no skeleton", "text for skeleton", "no skins", "unknown bone",
                              "no attachment", "text for attachment", "no weapon", "damaged weapon"})
        for (const LOAD_ASYNC mode : {LOAD_ASYNC::SYNC, LOAD_ASYNC::ASYNC})
        {
            SCOPED_TRACE(model + std::string(mode == LOAD_ASYNC::SYNC ? ", at once" : ", later"));
            heard.clear();
            const Actor actor = Load(model, mode);
            // The wait ends with the first message; the fifteen frames after it give a second one
            // the time to turn up.
            EXPECT_TRUE(RunUntil([&] { return !heard.empty(); }));
            Tick(15);
            EXPECT_THAT(heard, ElementsAre("failed"));
            EXPECT_TRUE(actor->LoadingFailed());
            Pool().ReleaseActorEntity(actor);
            // Counted in each round, so that a leftover reference is blamed on the model and mode
            // that caused it.
            EXPECT_EQ(AllReferences(), 0);
        }
}

TEST_F(ModelAssembly, ModelsWithoutSkinsCompleteWithTheirSkeleton)
{
    // Even an empty description gets a skeleton from AddModel, so there is something to complete
    // with.
    AddModel("bare", Json::object());
    AddModel("node", {{"Node", {{"NodeName", "Halo"}}}});
    AddModel("collider", {{"Collider", Json::object()}});
    Start();
    for (const char* model : {"bare", "node", "collider"})
    {
        heard.clear();
        const Actor actor = Load(model, LOAD_ASYNC::ASYNC);
        Tick(10);
        EXPECT_THAT(heard, ElementsAre("loaded")) << model;
        EXPECT_TRUE(actor->IsLoaded() && actor->Stellet()) << model;
    }
}

// Bip001 is one unit above the actor's origin and on the axis of the turn. With the actor at x = 3
// the node is therefore at (3, 1, 0), and the turn by 90 degrees must not show in its rotation.
TEST_F(ModelAssembly, TheNodeFollowsTheRootBoneWithoutTurning)
{
    AddModel("node", {{"Node", {{"NodeName", "Halo"}}}});
    Start();
    const Actor actor = Load("node");
    actor->Position({3, 0, 0});
    actor->Rotation(engine::FromEuler({0, 90, 0}));
    Tick();
    const engine::Transform* halo = actor->Model()->GetSkeletonTransform("Halo");
    EXPECT_TRUE(engine::Near(halo->Position(), {3, 1, 0}));
    EXPECT_TRUE(engine::Near(halo->Rotation(), engine::IDENTITY));
}

TEST_F(ModelAssembly, TheColliderMovesWithTheModelAndGoesWithIt)
{
    const auto shape = engine::Make<ZoCollide>();
    // The scene files shapes by this number, and the test later asks for it by the same 7.
    shape->ID = 7;
    shape->AddConvexHullData(shapes::BoxHull({-1, -1, -1}, {1, 1, 1}));
    ASSERT_TRUE(ZoConvexSaveTool::SaveCollide(shape, content.Path("shape")));
    files["box.cov.bytes"] = engine::File::ReadAll(content.Path("shape"));
    AddModel("gate", {{"Collider", {{"Name", Path("sword.prefab")}, {"DynCovName", Path("box.cov.bytes")}}}});
    Start();
    // Asks the scene anew on each call, so a shape that has been removed or replaced is not seen
    // through an old reference.
    const auto placed = []
    { return engine::Cast<ZoCollide>(ZoEngineRoot::Scene()->GetTerrData(7, TERRAINDATA_TYPE::DYN_CONVEX_DATA)); };

    const Actor gate = Load("gate", LOAD_ASYNC::ASYNC);
    for (const float x : {10.0f, 20.0f})
    {
        gate->Position({x, 0, 0});
        Tick(10);
        ASSERT_TRUE(placed());
        // The box reaches from -1 to 1, so with the gate at 10 its lower edge is at 9, and at 20
        // it is at 19.
        EXPECT_NEAR(placed()->GetBound().Mins().x, x - 1, 0.2);
    }
    Pool().ReleaseActorEntity(gate);
    // A released actor stays with the pool for reuse; cleaning up is what makes the pool let go of
    // it, and the collider has to go too.
    Pool().CleaningUpMemory(true);
    EXPECT_FALSE(placed());
    EXPECT_EQ(AllReferences(), 0);
}

// Both gates come from one model file, so this shows that their shapes are separate: moving,
// releasing or removing one must leave the other where it is.
TEST_F(ModelAssembly, EachOfTwoGatesBlocksItsOwnPlaceWhileItIsInUse)
{
    // A box two units wide and a tetrahedron whose top is at height 9. The box alone sets the
    // lowest x and the tetrahedron alone the height, so a bound with both values proves that both
    // solids were made.
    const Json gate = {
        {"Skeleton", {{"Name", Path("skeleton.prefab")}}},
        {"Collider",
         {{"Solids", {{{"size", {2, 2, 2}}}, {{"points", {{0, 0, 0}, {0, 0, 1}, {0, 9, 0}, {1, 0, 0}}}}}}}}};
    // The converter can return more files than the model itself. Each is stored without the
    // resource folder in front, which is the form that the keys of files have.
    for (const ContentFile& file : ConvertModelFile({"Assets/Resources/gate.mod.json", gate.dump()}))
        files[engine::Replace(file.path, "Assets/Resources/", "")] = file.text;
    Start();
    ZoScene& scene = *ZoEngineRoot::Scene();
    // True when a single shape starts one unit before x and rises above height. At x = 10 that
    // means a lower edge within 0.1 of 9; a height of 0 accepts a shape of either solid.
    const auto blocks = [&](float x, float height)
    {
        const ZoTerrDataDict& shapes = *scene.GetTerrDataDict(TERRAINDATA_TYPE::DYN_CONVEX_DATA);
        return std::ranges::any_of(shapes,
                                   [&](const auto& one)
                                   {
                                       const AABB bound = engine::Cast<ZoCollide>(one.second)->GetBound();
                                       return std::abs(bound.Mins().x - (x - 1)) < 0.1 && bound.Maxs().y > height;
                                   });
    };
    const auto take = [&](float x)
    {
        const Actor taken = Load("gate");
        taken->Position({x, 0, 0});
        Tick(5);
        return taken;
    };

    const Actor first = take(10), second = take(20);
    EXPECT_TRUE(blocks(10, 8.9f) && blocks(20, 8.9f));
    second->Position({25, 0, 0});
    Tick(5);
    EXPECT_TRUE(blocks(10, 8.9f) && !blocks(20, 0) && blocks(25, 8.9f));
    first->Position({15, 0, 0});
    Pool().ReleaseActorEntity(second);
    Tick(5);
    EXPECT_TRUE(blocks(15, 8.9f) && !blocks(10, 0) && !blocks(25, 0));
    // The pool hands out the actor that was just given back, so the check after it covers a reused
    // gate, which has to block again at its new place.
    ASSERT_EQ(take(20), second);
    EXPECT_TRUE(blocks(15, 8.9f) && blocks(20, 8.9f));
    scene.UnLoadScene(false, 0);
    EXPECT_TRUE(blocks(15, 8.9f)) << "an actor that outlives the map still blocks";

    scene.RemoveTerrData(TERRAINDATA_TYPE::DYN_CONVEX_DATA, 1); // a script opens the way
    // Further frames update the gate at 15, and they must not put back what was taken out.
    Tick(5);
    EXPECT_FALSE(blocks(15, 0));
    EXPECT_TRUE(blocks(20, 0));

    const auto own = engine::Make<ZoDynCollideData>(); // the script's
    // Takes a number that is already in use by the gate at 20. Adding the script's shape under it
    // must not cost the gate its own.
    own->ID = scene.GetTerrDataDict(TERRAINDATA_TYPE::DYN_CONVEX_DATA)->begin()->first;
    scene.AddTerrData(own);
    EXPECT_TRUE(blocks(20, 0));
}

// The hero is dropped before its load has finished. Only one pair of messages may arrive for the
// two requests, and the hero's file must not stay referenced.
TEST_F(ModelAssembly, ASecondModelTakesThePlaceOfOneThatIsOnItsWay)
{
    Start();
    const Actor actor = Load("hero", LOAD_ASYNC::ASYNC);
    actor->LoadModel(Path("pet.mod.bytes"));
    Tick(10);
    EXPECT_THAT(heard, ElementsAre("skin", "loaded"));
    EXPECT_EQ(References("hero.mod.bytes"), 0);
    EXPECT_EQ(log.Count("Error: "), errorsOfStart);
}

// The model has a skeleton, two skins and a sword. Leaving out the removable head and the sword
// gives two parts, and the actor must also refuse a weapon offered later.
TEST_F(ModelAssembly, AnActorMayGoWithoutAttachmentsAndRemovableParts)
{
    Json head = Skin("Head", "head");
    head["IsRemovable"] = true;
    AddModel("rich", {{"Skins", {Skin("All", "body"), head}}, {"Attachments", {Attachment("sword.prefab")}}});
    Start();
    ZoEntityParam param = Request("rich");
    param.SkipAttach = param.SkipRemovableComponents = true;
    // The second round asks again after the actor was given back, so the flags have to hold for a
    // reused actor as well.
    for (int use = 0; use < 2; ++use)
    {
        const Actor actor = Pool().LoadActorEntity(param);
        EXPECT_TRUE(actor->IsLoaded());
        EXPECT_FALSE(Equip(actor, "staff.prefab"));
        EXPECT_EQ(actor->Model()->Implements().size(), 2u);
        Pool().ReleaseActorEntity(actor);
    }
}

TEST_F(ModelAssembly, TheLookFadesInAndAResetBringsBackTheModelsOwnValues)
{
    AddModel("looker", {{"Look", {{"enableParam", true}, {"mainWeight", 0.8}, {"headTilt", 5}}}});
    Start();
    const Actor actor = Load("looker");
    const auto& look = *actor->Stellet()->Get<engine::LookAnimator>();
    EXPECT_EQ(look.weight, 0);

    // Unlike the model's own 0.8 and 5, so each value shows where it came from. The weight of 0.1
    // must not outlive the reset: the fade below ends at 0.8.
    const auto ofAction = engine::Make<ZoEyeMovementsParam>();
    ofAction->enableParam = true;
    ofAction->mainWeight = 0.1f;
    ofAction->headTilt = 9;
    actor->Model()->SetEyeMovementsParam(ofAction);
    EXPECT_EQ(look.headTilt, 9);
    actor->Model()->ResetEyeMovementsParam();
    EXPECT_EQ(look.headTilt, 5);

    actor->Model()->OpenEyeMovementControl(true, false);
    Tick(5, 0.05);
    // Five frames of 0.05 seconds make 0.25 seconds and bring half of 0.8, so the whole fade takes
    // half a second.
    EXPECT_NEAR(look.weight, 0.4f, 0.001);
    Tick(6, 0.05);
    // By now 0.55 seconds have passed, more than the fade needs, and the weight stops at exactly
    // 0.8.
    EXPECT_EQ(look.weight, 0.8f);
}

TEST_F(ModelAssembly, ATailLagsUntilTheActorIsGivenBack)
{
    Start();
    const Actor actor = Load("hero");
    const engine::Transform& tip = *actor->Model()->GetSkeletonTransform("Tip");
    actor->Model()->AddSwingBone();
    Tick(3);
    actor->Rotation(engine::FromEuler({0, 30, 0}));
    Tick();
    actor->Rotation(engine::FromEuler({0, 90, 0}));
    Tick();
    // The tip has no rotation of its own, so in a stiff tail it would turn exactly as the actor
    // does.
    EXPECT_FALSE(engine::Near(tip.Rotation(), actor->Rotation()));
    Pool().ReleaseActorEntity(actor);
    EXPECT_EQ(engine::Object::CountLiving<SwingBone>(), 0); // or they would be in the next owner's tail
}

// Goes through a first load from a script, a repeated one, a failed one and the destruction of the
// place, all with one PreLoadMod. The callback has to come once for each of the first three.
TEST_F(ModelAssembly, ScriptsPreloadACutScenesCharacters)
{
    Start();
    const Actor host = Load("hero");
    const auto place = engine::Node::New("place");
    // This child has to be gone once the character is there, which the child count below checks.
    engine::Node::New("placeholder")->Parent(place);
    PreLoadMod& preload = *place->Add<PreLoadMod>();

    script::State& lua = script::State::Create();
    lua.Start();
    // The script asserts in the same call that no character is there yet, so loading must not
    // finish inside LoadModel. It counts callbacks in a global that the test reads through Calls.
    lua.Run(R"(
        calls = 0
        function Preload(preload, host)
            local red = Color(1, 0, 0, 1)
            preload.isHostPlayer = true
            preload.modelLoaded = function() calls = calls + 1 end
            preload:SetHostPlayerInfo("Assets&Resources&hero.mod.bytes", host, "Assets&Resources&coat.prefab",
                                      "Assets&Resources&head.prefab", 1, red, red, 0, red, red)
            preload:LoadModel(false, true)
            assert(preload:GetEntity() == nil)
        end
        function Calls() return calls end)");
    const auto calls = [&] { return lua.Globals().GetFunction("Calls").Call<int>(); };
    lua.Globals().GetFunction("Preload").Call<void>(&preload, host);
    Tick(15);
    const Actor shown = preload.GetEntity();
    ASSERT_TRUE(shown);
    EXPECT_EQ(calls(), 1);
    EXPECT_EQ(place->ChildCount(), 0);
    EXPECT_EQ(RendererOf(shown).SharedMaterial()->Color("_tintColor1"), (engine::Color{1, 0, 0, 1}));

    preload.LoadModel(false, true); // the second time the model is there at once
    Tick();
    EXPECT_EQ(calls(), 2);
    EXPECT_TRUE(preload.GetEntity()->IsResLoaded(ZoMODEL_TYPE::SKIN));

    preload.isHostPlayer = false;
    preload.ModPath = Path("missing.mod.bytes");
    preload.LoadModel(false, true);
    // The former character goes back to the pool as soon as the next load begins, before a frame
    // has passed.
    EXPECT_FALSE(shown->InUse);
    Tick(15);
    EXPECT_EQ(calls(), 3);
    // A failed load also counts as finished: the callback comes and isLoaded is true, but there is
    // no character.
    EXPECT_TRUE(preload.isLoaded && !preload.GetEntity());

    // A character that is destroyed with its place is of no use to the next one who asks.
    preload.ModPath = Path("pet.mod.bytes");
    preload.LoadModel(true, true);
    preload.ResetTransform();
    engine::DestroyNow(place);
    EXPECT_TRUE(Load("pet")->Stellet());
    // The component that held a script function as its callback went with the place above, before
    // the state is closed.
    script::State::Close();
}

TEST_F(ModelAssembly, TheEditorChangesAModelAndBuildsItAnew)
{
    Start();
    ZoEngineRoot::SetEditor(true);
    // Taken before the load, so that the last check can tell whether the rebuilt model left nodes
    // of the old one behind.
    const int nodes = engine::Object::CountLiving<engine::Node>();
    const Actor actor = Load("pet");
    ZoEntityModel& model = *actor->Model();
    static_cast<ZoNodeData*>(model.AddModelCompData(ZoMODEL_TYPE::NODE))->NodeName = "Halo";
    model.DelModelCompData(1); // the skin
    // Skeleton, skin and the new node made three records. Without the skin the last number is 1,
    // so 2 is refused with a message and changes nothing.
    model.DelModelCompData(2);
    EXPECT_EQ(log.Count("DelActionData error: 2"), 1);

    model.ApplyModel();
    Tick(2);
    EXPECT_TRUE(model.GetSkeletonTransform("Halo"));
    EXPECT_FALSE(model.HasDefaultSkin);
    EXPECT_EQ(actor->Transform(), model.ModelTransform());
    ASSERT_TRUE(model.SaveData(content.Path("saved"), false));
    // Skeleton and node are what is left, and the saved file must hold just these two.
    EXPECT_EQ(ZoModelData::LoadModelDataByPathForEdit(content.Path("saved"))->GetDataCount(), 2);
    EXPECT_EQ(References("coat.prefab"), 0);
    EXPECT_EQ(engine::Object::CountLiving<engine::Node>() - nodes, std::ssize(model.GetSkeletonTransformArray()));
}

// The model names itself as its attachment, so building it in full would never end. In both modes
// it must give up with a single message.
TEST_F(ModelAssembly, AModelThatCarriesItselfFails)
{
    AddModel("ring", {{"Attachments", {Attachment("ring.mod.bytes")}}});
    Start();
    for (const LOAD_ASYNC mode : {LOAD_ASYNC::SYNC, LOAD_ASYNC::ASYNC})
    {
        heard.clear();
        Load("ring", mode);
        Tick(40);
        EXPECT_THAT(heard, ElementsAre("failed"));
    }
}

// Loads, equips, changes skins and gives back at random, also from inside the messages, and then
// compares the engine's living objects with those before the first load.
TEST_F(ModelAssembly, AThousandLoadsAndGiveBacksLeaveNothingBehind)
{
    AddSkin("caped", 1, {"Bip001", "Spine"}, -1, -1,
            {{"type", "ZoModelSkinAttachConfig"}, {"ListAttachData", {Attachment("staff.prefab")}}});
    AddModel("armed", {{"Skins", {Skin("Body", "caped"), Skin("Head", "head")}},
                       {"Attachments", {Attachment("pet.mod.bytes")}},
                       {"Node", {{"NodeName", "Halo"}}}});
    AddModel("broken", {{"Skins", {Skin("Body", "missing"), Skin("Head", "head")}}});
    Start();
    // Lets go of what models share and runs two frames before counting, so that both counts are
    // taken in the same state of rest.
    const auto living = []
    {
        ZoEntityModel::ReleaseShared();
        Tick(2);
        return std::tuple(engine::Object::CountLiving<engine::Node>(), engine::Object::CountLiving<engine::Material>(),
                          engine::Object::CountLiving<engine::Mesh>());
    };
    const auto before = living();

    // The fixed seed repeats the same sequence on each run of a build, so a failure can be found
    // again.
    std::mt19937 dice(1);
    const auto any = [&](std::vector<const char*> names) { return std::string(names[dice() % names.size()]); };
    std::vector<Actor> actors;
    // Takes the actor by value, because callers pass an element of the very list it is erased
    // from. One that is not in the list is left alone, which prevents a second release and covers
    // a message that comes before the new actor has been added.
    const auto giveBack = [&](const Actor actor)
    {
        if (std::erase(actors, actor) > 0)
            Pool().ReleaseActorEntity(actor);
    };
    for (int i = 0; i < 1000; ++i)
    {
        ZoEntityParam param = Request(any({"hero", "pet", "armed", "broken"}), static_cast<LOAD_ASYNC>(dice() % 2));
        // Replaces the callback that Request set, so heard stays empty here. One message in four
        // gives the actor back while it is still reporting, and one in eight cleans up the pool.
        param.OnLoadResource = [&](const ZoEntityMessageParam& message)
        {
            if (dice() % 4 == 0)
                giveBack(message.OutActorEntity());
            if (dice() % 8 == 0)
                Pool().CleaningUpMemory(true);
        };
        actors.push_back(Pool().LoadActorEntity(param));
        // An actor has just been added, so the list is not empty and the remainder is defined. An
        // actor without a model is passed over.
        if (const Actor one = actors[dice() % actors.size()]; one->Model() && dice() % 2)
            Equip(one, any({"sword.prefab", "staff.prefab", "pet.mod.bytes", "missing.prefab"}));
        else if (one->Model())
            one->Model()->SetModelSkin(Path(any({"coat", "caped", "body", "missing"}) + ".prefab"),
                                       SkinModelType::Body);
        Tick(dice() % 2);
        // A new limit from 0 to 11 is drawn on each pass, so at most eleven actors are left
        // afterwards. An empty list is never above the limit, which ends the loop before an
        // element is picked from it.
        while (actors.size() > dice() % 12)
            giveBack(actors[dice() % actors.size()]);
    }
    while (!actors.empty())
        giveBack(actors.back());
    Tick(10);
    Pool().CleaningUpMemory(true); // which gives back their weapons
    // Weapons enter the pool only during the call before, so it takes this one to clear them.
    Pool().CleaningUpMemory(true);
    EXPECT_EQ(living(), before);
    EXPECT_EQ(AllReferences(), 0);
}

} // namespace
