/*
 * Gives the action tests a game with one loaded actor. The constructor writes an animator
 * controller, a larger skeleton and three clips into files, before the actor is loaded. Start adds
 * the actor's model with the test's actions, starts the game, loads the actor and opens the script
 * state, so it has to run before the helpers that use actor. Those play actions by name, look into
 * bars, channels and motions, and let time pass.
 */
#pragma once

#include "action/elements/zoactionbase.h"
#include "action/zologicactionbarchannel.h"
#include "action/zologicactionbarman.h"
#include "engine/core/enumname.h"
#include "entity/animator/zoentityanimator.h"
#include "frame/zoengineutil.h"
#include "model/modelgame.h"
#include "script/state.h"

/// A game in which `actor` has the actions of a test, a sword, and the animations "run", "walk" and "cast".
class ActionGame : public ModelGame
{
protected:
    using Layer = ZoACTIONLAYER;

    ActionGame()
    {
        Json controller = {{"parameters", Json::array()}, {"layers", Json::array()}};
        // A layer for each value below MAX under the value's own name, so a new value gets its
        // layer without a change here.
        for (int layer = 0; layer < static_cast<int>(ZoAnimatorLayer::MAX); ++layer)
            AddLayer(controller, engine::EnumName(static_cast<ZoAnimatorLayer>(layer)));
        files["actor.controller"] = controller.dump();

        Json skeleton = Json::parse(files["skeleton.prefab"]);
        skeleton["components"].push_back({{"type", "Animator"}, {"controller", Asset("actor.controller")}});
        skeleton["components"].push_back({{"type", "LookController"}});
        for (const char* name : {"CC_Stand", "Ear", "Cape"})
            skeleton["children"].push_back({{"name", name}, {"components", {{{"type", "DynamicBone"}}}}});
        // The skeleton was edited as a copy, so it has to be written back.
        files["skeleton.prefab"] = skeleton.dump();
        for (const std::string clip : {"run", "walk", "cast"})
            files[clip + ".anim"] = R"({"isLooping": true, "tracks": [
                {"node": "Bip001", "channel": "Position", "times": [0, 1], "values": [0, 0, 0,  1, 0, 0]}]})";
    }
    ~ActionGame() override { script::State::Close(); }

    // Writes a model but does not load it. Start does this for "actor"; a test with a second model
    // adds it before Start. The clips "run" and "walk" share a layer, and with a fade time of 0 no
    // blend blurs the change from one to the other.
    void AddActor(const std::string& name, const std::string& actions)
    {
        const auto animation = [](const std::string& clip, const char* layer) {
            return Json{{"AnimName", Path(clip + ".anim")}, {"Clips", {{{"Layer", layer}, {"FadeTime", 0}}}}};
        };
        AddModel(name,
                 {{"Skins", {Skin("Body", "body")}},
                  {"Attachments", {Attachment("sword.prefab")}},
                  {"Animations",
                   {animation("run", "RunLayer"), animation("walk", "RunLayer"), animation("cast", "SkillLayer")}},
                  {"Actions", Json::parse(actions)}});
    }
    void Start(const std::string& actions)
    {
        AddActor("actor", actions);
        ModelGame::Start();
        actor = Load("actor");
        actor->SetParent(nullptr);
        Tick(2);
        ASSERT_TRUE(actor->IsLoaded());
        // Opened after the load, as the script's global "actor" is set to the loaded one.
        script::State::Create().Start();
        script::State::Main()->Globals().Set("actor", actor);
        // Play leaves four arguments open and fixes the rest of the long list.
        Lua("Hash = ZoEngine.ZoEngineUtil.GetStringHashCode "
            "function Play(who, name, restart, queue) return ZoEngine.ZoEngineUtil.PlayOrQueueAction(who, Hash(name), "
            "0, 0, 0, "
            "0, 1, "
            "restart, 0, who.Position, true, 0, '', 1000, 0, true, false, false, 0.2, queue) end");
    }
    /// One action "it" on the skill layer, of two seconds, with these elements.
    void StartWith(const std::string& elements, bool loops = false)
    {
        // The elements come without brackets, which are added here. "higher" is there so that a
        // test can interrupt "it" and let it come back.
        Start(R"([{"ActName": "it", "mLayer": "SKILL_LAYER", "mLifeTime": 2, "IsLoop": )" + Json(loops).dump() +
              R"(, "Elements": [)" + elements + R"(]}, {"ActName": "higher", "mLayer": "DEATH_LAYER"}])");
    }
    static void Lua(const std::string& text) { script::State::Main()->Run(text); }

    static std::uint32_t Hash(const std::string& name) { return ZoEngineUtil::GetStringHashCode(name); }
    static ZoActionParam Wish(const std::string& name)
    {
        // Carries the hash beside the name. A test may change more fields before it plays the
        // wish.
        ZoActionParam param(name);
        param.actNameHashCode = Hash(name);
        return param;
    }
    bool Play(const std::string& name) const { return actor->PlayAction(Wish(name)); }
    bool Plays(const std::string& name) const { return actor->IsActionPlaying(Hash(name)); }
    ZoLogicActionBar& BarOf(const std::string& name) const
    {
        // Needs an action that is there, as the result is dereferenced at once.
        return *engine::Ref(actor->ActionMan()->GetAction(Hash(name)));
    }
    ZoLogicActionBarChannel& Channel(Layer layer) const
    {
        return *actor->ActionMan()->GetActionChannelMap().at(
            static_cast<std::size_t>(ZoActionDef::GetIndexOfActionLayer(layer)));
    }
    ZoAnimatorMotion& Motion(ZoAnimatorLayer layer) const { return *actor->AnimatorComp()->GetMotion(layer); }
    bool IsHidden() const { return !actor->Model()->IsRendererVisible(); }
    /// In steps that floats add without error.
    static void Pass(double seconds) { Tick(static_cast<int>(seconds * 8), 0.125); }

    Actor actor;

private:
    static void AddLayer(Json& controller, const std::string& name)
    {
        for (const std::string& parameter : {name, name + "_Imm"})
            controller["parameters"].push_back({{"name", parameter}});
        controller["parameters"].push_back({{"name", name + "_Speed"}, {"value", 1}});
        Json layer = {{"name", name}, {"states", {{{"name", "stop"}}}}};
        layer["states"].push_back({{"name", "active0"}, {"speed", name + "_Speed"}, {"placeholder", name}});
        layer["states"].push_back({{"name", "active1"}, {"speed", name + "_Speed"}, {"placeholder", name + "1"}});
        // Each parameter gets a transition of its own, so either one alone leads to "stop".
        for (const std::string& when : {name, name + "_Imm"})
            layer["transitions"].push_back({{"to", "stop"}, {"when", {{{"name", when}}}}});
        controller["layers"].push_back(layer);
    }
};
