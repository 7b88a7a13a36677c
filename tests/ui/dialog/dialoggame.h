/*
 * Gives dialog tests a complete small game built in memory. A test describes layouts as JSON with
 * Part, Of and AddDialog, which fill a map of files; Begin packs that map and starts the engine,
 * the UI and the scripts, in that order. From then on a Lua hook records the events of each
 * dialog, and the test opens dialogs, steps frames and reads the record through Heard. The
 * destructor takes the shared instances down again, so that nothing carries over to the next test.
 */
#pragma once

#include "engine/input/gestures.h"
#include "engine/input/inputfeed.h"
#include "engine/input/screen.h"
#include "engine/rendering/renderstate.h"
#include "foundation/config/zoxmlconfigman.h"
#include "resources/packedgame.h"
#include "script/state.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/rules/uirejectconf.h"
#include "ui/dialog/uiadapter.h"
#include "ui/dialog/uimanager.h"

#include <nlohmann/json.hpp>

/// A game with the layouts that a test adds, and the UI's loops. Its scripts know the manager as `ui` and open with
/// `open(name)`. Every dialog's table notes its events, and runs `on[name][event]` where a test has put something.
class DialogGame : public testing::Test, public PackedGame
{
protected:
    using Json = nlohmann::json;
    using Panel = engine::Ref<ZoDlgPanel>;

    struct Loops : engine::Component
    {
        void EachFrame() { DlgRoot::UpdateDlgRoot(); }
        // The manager's late update runs before the root's, in the same frame.
        void Late() { UI().LateUpdate(), DlgRoot::LateUpdateDlgRoot(); }
    };

    // These two files are in every game, so a test adds only its own layouts.
    DialogGame()
    {
        files["Interface/Dialog/DynWidget/DlgBackground.prefab"] = R"({"name": "DlgBackground", "components": [
            {"type": "UIWidget"}, {"type": "BoxCollider", "size": [9000, 9000, 0]}, {"type": "DlgBackground"}]})";
        files["Config/UIRejectConf.xml"] = "<Root/>";
    }
    // UIManager is released on both sides of closing the script state, so an instance made in
    // between does not outlive the test. Ending a frame after each group of releases comes before
    // the render state is reset.
    ~DialogGame() override
    {
        UIManager::ReleaseInstance();
        DlgRoot::ReleaseInstance();
        engine::Frame::End();
        script::State::Close();
        UIManager::ReleaseInstance();
        engine::Gestures::ReleaseInstance();
        engine::InputFeed::Reset();
        ZoEngineRoot::DestroyRoot();
        ZoEngineRoot::MemoryLevel(0);
        engine::Frame::End();
        engine::RenderState::Reset();
    }

    static Json Part(const std::string& name, const Json& components, const Json& children = Json::array())
    {
        return {{"name", name}, {"components", components}, {"children", children}};
    }
    // The fields are taken by value, so adding the type leaves the caller's object as it was. The
    // comma then returns the completed copy.
    static Json Of(const std::string& type, Json fields = Json::object()) { return fields["type"] = type, fields; }
    /// An open tween of 0.2 s and a hide tween of 0.3 s; the second plays for a setting with HIDES.
    static Json Tweens()
    {
        return Part("Tweens",
                    Json::array({Of("TweenScale", {{"duration", 0.2}, {"enabled", false}}),
                                 Of("TweenPosition", {{"tweenGroup", -4}, {"duration", 0.3}, {"enabled", false}})}));
    }
    static inline const Json HIDES = {{"PlayWhenHide", true}};

    // Must come before Begin, which packs the files. The setting becomes the fields of
    // DlgPanelSetting, and the folder is part of the path: "DlgBag" goes to
    // Interface/Dialog/Phone/DlgBag.prefab.
    void AddDialog(const std::string& name, const Json& setting = Json::object(),
                   const std::vector<Json>& children = {}, const std::string& folder = "Phone")
    {
        const Json components = Json::array({Of("UIPanel"), Of("DlgPanelSetting", setting)});
        files["Interface/Dialog/" + folder + "/" + name + ".prefab"] = Part(name, components, children).dump();
    }

    void Begin()
    {
        // The screen gets its size before the adapter is initialised, so that every test lays out
        // for 1920 by 1080.
        engine::Screen::Resize(1920, 1080);
        UIAdapter::InitUIAdapter();
        UIManager::ReleaseInstance();
        Start({{"all.bundle", {files}}});
        engine::Gestures::CreateInstance();
        engine::DestroyNow(mLoops); // a second start's would play everything twice as fast
        (mLoops = engine::Node::New("loops"))->Add<Loops>();
        ZoXmlConfigMan::Instance().Init();
        UI().Init();
        script::State::Create().Start();
        // The hook gives each dialog a table that answers any key with a function, so every event
        // is caught without being listed. The prefix is stripped first: "_CS_OnShow" becomes
        // "Show". Arguments are cut to their first character, so Show with true and 5 is noted as
        // "DlgBag.Show(t5)", and those after a nil are dropped. The reply is false unless the test
        // has put a handler in `on`. ResetCameraLayer is answered but not noted.
        Lua(R"lua(
            ui, on, heard = ZoDialog.UIManager.Instance, {}, {}
            function open(name, multi) return ui:OpenDialog(name, multi or false, true, false) end
            local function note(name, event, ...)
                local words = {}
                for i, value in ipairs {...} do words[i] = tostring(value):sub(1, 1) end
                table.insert(heard, name .. "." .. event .. (#words > 0 and "(" .. table.concat(words) .. ")" or ""))
            end
            hotfix("ZoDlgObject.NewLuaTable", 3, function(dialog)
                local name = dialog.name
                return setmetatable({}, {__index = function(_, key)
                    local event = key:gsub("^_CS_O?n?", "")
                    return function(_, ...)
                        if event ~= "ResetCameraLayer" then note(name, event, ...) end
                        local reply = on[name] and on[name][event]
                        return reply and reply(dialog, ...) or false
                    end
                end})
            end)
            ui:SetLuaTable {_AddDialogData = function(_, name) note(name, "added") end,
                            _RemoveDialogData = function(_, name) note(name, "removed") end}
            function told() local text = table.concat(heard, " ") heard = {} return text end)lua");
        Step(2);
        // Errors logged during the start become the baseline, so Complaints reports only what the
        // test itself causes.
        complaintsOfStart = Complaints();
    }

    static UIManager& UI() { return UIManager::Instance(); }
    static void Lua(const std::string& text) { script::State::Main()->Run(text); }
    static Panel Open(const std::string& name, bool multi = false) { return UI().OpenDialog(name, multi, true, false); }
    /// The events since the last time.
    static std::string Heard() { return script::State::Main()->Globals().GetFunction("told").Call<std::string>(); }
    // Reading empties the record even when nothing matches, so a second call sees only newer
    // events. To check several events at once, keep the text from a single Heard.
    static bool HasHeard(const std::string& events) { return Heard().find(events) != std::string::npos; }
    /// The dialogs that can be seen, by name, whoever knows of them.
    static std::string OnScreen()
    {
        // Names are sorted so that the result does not depend on the order of the nodes; a dialog
        // open twice is listed twice.
        std::vector<std::string> names;
        for (const DlgChildSetting* setting : DlgRoot::Instance().GetNode()->GetAllBelow<DlgChildSetting>())
            names.push_back(setting->Name());
        std::ranges::sort(names);
        return engine::Join(names, " ");
    }
    // Zero means either that the asset is not loaded or that nobody holds it.
    static int References(const std::string& file)
    {
        const ZoAsset* const asset = Assets().GetLoadedAsset(Path(file));
        return asset ? asset->GetReference() : 0;
    }
    int Complaints() const { return log.Count("Error: ") + log.Count("Exception") - complaintsOfStart; }

    // Maps each path to its content. Begin packs the whole map into one bundle, so a file added
    // later is not in the running game.
    Content::Files files;
    int complaintsOfStart = 0;

private:
    engine::Ref<engine::Node> mLoops;
};
