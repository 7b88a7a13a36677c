/*
 * Sets up the asset files and models that the entity tests load, and wraps the pool calls they
 * repeat. The constructor only fills the files table and adds one model, so a test can put in more
 * files before it calls Start. Requests built by Plain go to the pool through LoadPlain, while
 * LoadWalker asks for the animated model and makes it ready to play.
 */
#pragma once

#include "animation/controllers.h"
#include "entity/animator/zoentityanimator.h"
#include "model/modelgame.h"

/// The wardrobe, with a plain node tree, and with a "walker": a model that is animated and has bodies.
class ActorGame : public ModelGame
{
protected:
    using vec3 = engine::vec3;

    ActorGame()
    {
        files["crate.prefab"] = R"({"name": "crate", "children": [{"name": "Lid", "position": [0, 1, 0]}]})";

        const Json limb = {{{"type", "RigidBody"}}, {{"type", "SphereCollider"}}};
        Json bones = Json::parse(R"({"name": "walker", "components": [{"type": "Animator"}, {"type": "CrowdPlayer"}],
            "children": [{"name": "Slider"}, {"name": "NAME", "position": [0, 3, 0.5]},
                {"name": "Bip001", "position": [0, 1, 0], "children": [
                    {"name": "Pelvis", "children": [{"name": "Spine", "position": [0, 1, 0]}]}]}]})");
        files["bones.prefab"] = bones.dump();
        // This refers into bones, so the plain skeleton has to be dumped before it. Afterwards the
        // same tree has a body and a collider on Bip001, Pelvis and Spine, and is dumped again as
        // the ragdoll.
        Json& root = bones["children"][2];
        root["components"] = root["children"][0]["components"] = root["children"][0]["children"][0]["components"] =
            limb;
        files["doll.prefab"] = bones.dump();

        Json animations;
        for (const auto& [name, layer, x] : {std::tuple{"a", "RunLayer", 10},
                                             {"b", "RunLayer", 20},
                                             {"c", "RunLayer", 30},
                                             {"die", "DieLayer", 40},
                                             {"lost", "RunLayer", 0}})
        {
            const std::string file = name + std::string(".anim");
            animations.push_back({{"AnimName", Path(file)}, {"Clips", {{{"Layer", layer}}}}});
            // Slider moves along x from x to x + 2, so clip "a" runs from 10 to 12 and a position
            // tells which clip is playing.
            const Json slide = {
                {"node", "Slider"}, {"channel", "Position"}, {"times", {0, 2}}, {"values", {x, 0, 0, x + 2, 0, 0}}};
            // "lost" is listed in the model but gets no file, so it is a clip that cannot be
            // found.
            if (x != 0)
                files[file] = Json{{"isLooping", true}, {"tracks", {slide}}}.dump();
        }
        AddModel("walker", {{"Skeleton", {{"Name", Path("bones.prefab")}, {"RagdollPath", Path("doll.prefab")}}},
                            {"Skins", {Skin("Body", "coat")}},
                            {"Animations", animations}});
    }

    ZoEntityParam Plain(const std::string& file, LOAD_ASYNC mode = LOAD_ASYNC::SYNC)
    {
        ZoEntityParam param = Request("", mode);
        param.PathName = Path(file);
        param.Position = ZoEntity::INVALID_POSITION;
        return param;
    }
    Actor LoadPlain(const std::string& file, LOAD_ASYNC mode = LOAD_ASYNC::SYNC)
    {
        return Pool().LoadActorEntity(Plain(file, mode));
    }
    Actor LoadWalker(bool asRagdoll = false)
    {
        ZoEntityParam param = Request("walker");
        param.TryLoadRagdoll = asRagdoll;
        const Actor walker = Pool().LoadActorEntity(param);
        walker->Parent(nullptr);
        // A walker that comes back from the pool may still have its controller, and then keeps it.
        if (!walker->Animator()->Controller())
            walker->Animator()->Controller(CharacterController());
        return walker;
    }
    // The name must exist in the tree, as the result is dereferenced unchecked.
    static engine::Transform& Bone(const Actor& actor, const std::string& name) { return *actor->GetTransform(name); }

    using Heard = std::vector<std::string>;
};
