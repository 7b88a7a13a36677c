/*
 * Packs a small town into bundles held in memory and opens it in a running game, for tests that
 * derive from the fixture. The constructor only collects file texts in memory, so a test adds its
 * own files, records and nodes before it calls Start. Start then packs these, brings up the game
 * and the script state, and enters the map. Render state, the scene callback list and the root
 * outlive a single test, so the destructor puts them back.
 */
#pragma once

#include "engine/core/scene.h"
#include "engine/rendering/renderstate.h"
#include "model/modelgame.h"
#include "scene/zoscene.h"
#include "script/state.h"
#include "tools/pack/convert.h"

/// The wardrobe, and a flat map at height 1 with two patches of grass, a building and a sky.
class LivingMap : public ModelGame
{
protected:
    using vec3 = engine::vec3;

    LivingMap()
    {
        engine::RenderState::Reset();
        files["plain.shader"] = "name Test/Plain\nfloat _power 0\nfloat _fogFactor 0\nfloat _BlendFactor 1\n"
                                "float _DissolveRandFactor 1\ntexture _MainTex\ntexture _Normal\n"
                                "[pass Base]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n";
        for (const char* name : {"grass.mat", "sky.mat", "storm.mat"})
            files[name] = Json{{"shader", Asset("plain.shader")}}.dump();
        files["blade.mesh"] = R"({"vertices": [[0, 0, 0], [1, 0, 0], [0, 1, 0]], "indices": [0, 1, 2]})";
        files["rain.prefab"] = R"({"name": "Rain"})";
        AddData("ground.json", R"({"cellSize": 8, "blockSize": 16, "heightStep": 1, "heights": ["111", "111", "111"],
            "solids": [{"position": [-6, 2, -6], "size": [1, 2, 1]}, {"id": 2, "position": [4, 2, 0], "size": [1, 2, 4]}]})");
        AddData("records.json", "{}");
        engine::Scenes::loaded += entered;
    }
    ~LivingMap() override
    {
        // The static list must let go of this member before it is destroyed.
        engine::Scenes::loaded -= entered;
        ZoEngineRoot::DestroyRoot();
        script::State::Close();
        engine::RenderState::Reset();
    }

    void AddData(const std::string& name, const std::string& text)
    {
        // One source text may convert to several files, each kept under its own path.
        for (const ContentFile& file : Convert({"MapRes/town/data/" + name, text}))
            files[file.path] = file.text;
    }
    void Start()
    {
        const Json shown = {{{"type", "MeshFilter"}, {"mesh", Asset("blade.mesh")}},
                            {{"type", "MeshRenderer"}, {"materials", {Asset("grass.mat")}}}};
        // A copy, so that the mill further down gets the same mesh without the grass component.
        Json grass = shown;
        grass.push_back({{"type", "ZoScnSkillAffectedGrass"}});
        const Json patches = {{{"name", "Near"}, {"position", {3, 50, 0}}, {"components", grass}},
                              {{"name", "Far"}, {"position", {3.1, 0, 0}}, {"components", grass}}};
        buildings.push_back({{"name", "mill"}, {"position", {1, 2, 3}}, {"components", shown}});
        buildings.push_back(Json::parse(R"({"name": "LowIphone",
            "children": [{"name": "Pot", "components": [{"type": "ZoScnSkillAffectedPlayAniObj"}]}]})"));
        // Both lists are members and keep growing, so a second Start would put the Grass and
        // DynamicBuilding groups in twice.
        groups.push_back({{"name", "Grass"}, {"children", patches}});
        groups.push_back({{"name", "DynamicBuilding"}, {"children", buildings}});
        const Json scene = {{"roots", {{{"name", "town"}, {"children", groups}}}}, {"sky", Asset("sky.mat")}};
        PackedGame::Start({{"all.bundle", {files}},
                           {"town.bundle", {{{"Scene/MapRes/town/town.varne", scene.dump()}}, {"all.bundle"}}}});
        Preload();
        script::State::Create();
        Enter();
    }
    void Enter()
    {
        ScnLoadParam param(Path("Scene/MapRes/town/town"));
        param.SkipGC = true;
        bool isThere = false;
        // The flag is a local caught by reference, so the wait below must see the callback run
        // before this method returns.
        Scene().OnEnterSceneCallBack += [&isThere] { isThere = true; };
        Scene().LoadScene(param);
        ASSERT_TRUE(RunUntil([&] { return isThere; }));
        Step(2);
    }

    static ZoScene& Scene() { return *ZoEngineRoot::Scene(); }
    static void Lua(const std::string& text)
    {
        // The text follows on the same line, so it must begin with a new statement; an opening
        // bracket would turn the scene into a function call.
        script::State::Main()->Run("local scene = ZoEngine.ZoEngineRoot.Scene " + text);
    }
    static int CountNodes(const std::string& name)
    {
        return static_cast<int>(
            std::ranges::count(engine::Node::FindAllInWorld(), name, [](auto* node) { return node->Name(); }));
    }

    Json groups = Json::array(), buildings = Json::array(); // more nodes for the map
    // Kept as a member so that the same object can be added and later removed. Scenes may also
    // load while no root runs, hence the check.
    const engine::Callback<void(engine::Scene&, engine::Scenes::Mode)> entered =
        [](engine::Scene&, engine::Scenes::Mode)
    {
        if (ZoEngineRoot::IsRunning())
            ZoEngineRoot::Root()->OnLevelWasLoaded();
    };
};
