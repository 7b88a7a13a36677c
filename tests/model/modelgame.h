/*
 * Builds the game in which models are tested, entirely from text held in files. The constructor
 * puts in a shader, a skeleton, four skins, two weapons and two models; a test adds more with
 * AddModel and AddSkin, and Start packs them all into one bundle. From then on Load takes actors
 * from the pool, Tick moves the game on, and the callback set by Request turns messages into words
 * in heard.
 */
#pragma once

#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "model/zoentitymodel.h"
#include "resources/packedgame.h"
#include "tools/pack/modelfile.h"

#include <nlohmann/json.hpp>

/// A game with a small wardrobe: a skeleton, skins, weapons, and whatever model files a test adds.
class ModelGame : public PackedGame, public testing::Test
{
protected:
    using Json = nlohmann::json;
    using Actor = engine::Ref<ZoActorEntity>;

    static Json Asset(const std::string& name) { return {{"asset", "Assets/Resources/" + name}}; }
    static Json Skin(const char* slot, const std::string& name)
    {
        return {{"SkinType", slot}, {"SkinPath", Path(name + ".prefab")}};
    }
    // Uses the same hanger and hang points as Equip, so a weapon equipped later goes to the place
    // of this one.
    static Json Attachment(const std::string& file)
    {
        return {{"Name", Path(file)},
                {"HangerName", "RightHand"},
                {"ParentHangPoint", "HH_RightHandWeapon"},
                {"ChildHangPoint", "CC_Weapon"}};
    }

    void AddModel(const std::string& name, Json model)
    {
        // The converter refuses a description without a skeleton, so one that names none gets the
        // common one.
        if (!model.contains("Skeleton"))
            model["Skeleton"] = {{"Name", Path("skeleton.prefab")}};
        files[name + ".mod.bytes"] = ConvertModelFile({name + ".mod.json", model.dump()}).front().text;
    }
    /// A triangle for each sub-mesh; its materials are named like it.
    void AddSkin(const std::string& name, int subMeshes, const std::vector<std::string>& bones, int materials = -1,
                 int bindPoses = -1, const Json& component = nullptr)
    {
        // The first two vertices hang on bone 0 and the third on bone 1, so a skin needs at least
        // two bones.
        Json mesh = Json::parse(R"({"vertices": [[0, 0, 0], [1, 0, 0], [0, 1, 0]], "indices": [0, 1, 2],
            "boneWeights": [{"weight0": 1}, {"weight0": 1}, {"bone0": 1, "weight0": 1}]})");
        // With parentheses this is an array of so many equal entries; braces would make an array
        // of the number and the entry. The sub-meshes all draw the same triangle.
        mesh["subMeshes"] = Json(subMeshes, Json{{"start", 0}, {"count", 3}});
        // A negative number means one bind pose for each bone. Another value makes a mesh that
        // does not match its bone list, and materials works likewise for the sub-meshes.
        mesh["bindPoses"] = Json(bindPoses < 0 ? bones.size() : bindPoses, Json::object());
        files[name + ".mesh"] = mesh.dump();
        files[name + ".mat"] = Json{{"shader", Asset("skin.shader")}}.dump();

        Json components = {
            {{"type", "SkinnedMeshRenderer"},
             {"mesh", Asset(name + ".mesh")},
             {"materials", Json(materials < 0 ? subMeshes : materials, Asset(name + ".mat"))}},
            {{"type", "ZoModelSkinConfig"}, {"BoneNameList", {{{"RenderName", name}, {"BoneList", bones}}}}}};
        if (!component.is_null())
            components.push_back(component);
        files[name + ".prefab"] = Json{{"name", name}, {"components", components}}.dump();
    }

    ModelGame()
    {
        files["skin.shader"] =
            "name Test/Skin\ncolor _tintColor1 1 1 1 1\ncolor _tintColor2 1 1 1 1\nfloat _WRimWidth 0\n"
            "texture _MainTex\n[pass Base]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n";
        // Tests count on these places: Bip001 is one unit up, and BJ_Front and BJ_Back are one
        // unit before and behind it.
        files["skeleton.prefab"] = R"({"name": "skeleton", "components": [{"type": "LookAnimator"}], "children": [
            {"name": "Bip001", "position": [0, 1, 0], "children": [
                {"name": "Spine", "children": [{"name": "Head"}, {"name": "BJ_Back", "position": [0, 0, -1]}]},
                {"name": "Bip001 Tail", "children": [{"name": "Tip", "position": [0, 0, -1]}]},
                {"name": "BJ_Front", "position": [0, 0, 1]}]},
            {"name": "HH_RightHandWeapon", "position": [5, 0, 0], "euler": [180, 0, 0]},
            {"name": "HH_Back", "position": [0, 2, -1]}, {"name": "CC_Weapon"}]})";
        AddSkin("body", 2, {"Bip001", "Spine", "Head"});
        AddSkin("coat", 1, {"Bip001", "Spine"});
        AddSkin("head", 1, {"Spine", "Head"});
        AddSkin("mask", 1, {"Spine", "Head"});
        // Both weapons borrow the material that AddSkin wrote for the body, so that skin has to be
        // added as well.
        for (const std::string weapon : {"sword", "staff"})
            files[weapon + ".prefab"] = R"({"name": ")" + weapon + R"(", "components": [{"type": "MeshRenderer",
                "materials": [{"asset": "Assets/Resources/body.mat"}]}],
                "children": [{"name": "CC_Weapon", "position": [0, 1, 0]}]})";
        // An asset that loads but holds no node, for tests that name it where a prefab is
        // expected.
        files["note.txt"] = "no node";
        AddModel("hero", {{"Skins", {Skin("Body", "body"), Skin("Head", "head")}},
                          {"Animations", {{{"AnimName", Path("run.anim")}}}}});
        AddModel("pet", {{"Skins", {Skin("All", "coat")}}});
    }

    void Start()
    {
        PackedGame::Start({{"all.bundle", {files}}});
        Preload();
        // Counted last, because reading each file once may already log errors. Tests compare with
        // this number instead of with zero.
        errorsOfStart = log.Count("Error: ");
    }
    static ZoActorEntityPool& Pool() { return *ZoEngineRoot::ActorEntityPool(); }
    // Each frame is a Step followed by the root's LateUpdate. At the default length Tick(10) is
    // 0.2 seconds of game time.
    static void Tick(int frames = 1, double seconds = 0.02)
    {
        for (int i = 0; i < frames; ++i)
        {
            Step(1, seconds);
            ZoEngineRoot::Root()->LateUpdate();
        }
    }

    ZoEntityParam Request(const std::string& model, LOAD_ASYNC mode = LOAD_ASYNC::SYNC)
    {
        ZoEntityParam param(Path(model + ".mod.bytes"));
        param.AsyncType = mode;
        param.LoadType = ZoENTITY_LOAD_TYPE::NO_WAITING;
        param.Position = {0, 0, 0};
        param.OnLoadResource = [this](const ZoEntityMessageParam& message)
        {
            const bool isEntity = message.IsLoadType(ZoMODEL_TYPE::ENTITY);
            // Success is looked at only in the message for the whole entity; one for a part gives
            // the same word either way.
            heard.push_back(!isEntity             ? (message.IsLoadType(ZoMODEL_TYPE::SKIN) ? "skin" : "attach")
                            : message.LoadSuccess ? "loaded"
                                                  : "failed");
        };
        return param;
    }
    Actor Load(const std::string& model, LOAD_ASYNC mode = LOAD_ASYNC::SYNC)
    {
        return Pool().LoadActorEntity(Request(model, mode));
    }
    /// Reads every asset once, so that from now on each request is answered in the next frame.
    void Preload() const
    {
        // Only an asset that was found is released, so each reference taken is given back and the
        // counts start level.
        for (const auto& [file, text] : files)
            if (Man().GetAsset(Path(file)))
                Man().ReleaseAsset(Path(file));
    }

    // Gives 0 both for an asset that is not loaded and for one that is loaded but unused.
    static int References(const std::string& file)
    {
        const auto asset = Assets().GetLoadedAsset(Path(file));
        return asset ? asset->GetReference() : 0;
    }
    int AllReferences() const
    {
        int count = 0;
        for (const auto& [file, text] : files)
            count += References(file);
        return count;
    }
    // The actor must have finished loading and have a skin, since nothing is checked here.
    static engine::SkinnedMeshRenderer& RendererOf(const Actor& actor)
    {
        return *actor->Stellet()->Get<engine::SkinnedMeshRenderer>();
    }
    static bool Equip(const Actor& actor, const std::string& file)
    {
        return actor->Model()->EquipAttacher("RightHand", Path(file), "HH_RightHandWeapon", "CC_Weapon");
    }

    // Keyed by the path below Assets/Resources. Start passes it on, so entries have to be in place
    // by then.
    Content::Files files;
    // Words from all actors requested through Request, in the order of their messages.
    std::vector<std::string> heard;
    int errorsOfStart = 0;
};
