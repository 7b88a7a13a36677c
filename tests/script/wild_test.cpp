/*
 * Runs two Lua scripts against a started game and ends the process, naming the last announced
 * call, if one of them crashes or goes on for over a minute. Offered gives the scripts a table of
 * classes and call forms, Fits tells whether a value suits a parameter, and Begin stores the text
 * that the signal handler prints. The fixture writes a dialog for the control wrappers it can
 * build before the game starts, and Restore rebuilds what a call may have ended. The test
 * parameter and SHARES reach the scripts as globals.
 */
#include "effects/effectgame.h"
#include "engine/core/callstack.h"
#include "engine/services/standinhost.h"
#include "entity/actorgame.h"
#include "frame/zomainframe.h"
#include "platform/sdk/sdkman.h"
#include "script/class.h"
#include "script/hotfix.h"
#include "script/state.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/scroll/scrollgame.h"

#include <csignal>
#include <sys/resource.h>
#include <unistd.h>

namespace
{

// Begin fills it and the signal handler reads it. A fixed array needs no allocation at the moment
// of a crash; longer texts are cut to 511 characters.
char lastCall[512];

void NameLastCall(int signal)
{
    dprintf(STDERR_FILENO, "\nWILD %s in %s\n", signal == SIGALRM ? "hang" : "crash", lastCall);
    // Without the default action, the raise at the end would lead back into this handler instead
    // of ending the process.
    std::signal(signal, SIG_DFL);
    for (const engine::StackCall& call : engine::CallStack())
        dprintf(STDERR_FILENO, "    %.100s:%.100s\n", call.type.c_str(), call.method.c_str());
    std::raise(signal == SIGALRM ? SIGABRT : signal);
}

/// Begin(text): what is done from now on, and may take so long at most.
int Begin(lua_State* L)
{
    std::snprintf(lastCall, sizeof(lastCall), "%s", lua_tostring(L, 1));
    // A new alarm replaces the one still running, so the minute counts for one announced call and
    // not for the whole run.
    alarm(60);
    return 0;
}

/// Fits(parameter, value)
int Fits(lua_State* L)
{
    // The pointer is the light userdata that PushForm stored under "parameter". The cast is not
    // checked, so a script must pass nothing else as the first argument.
    lua_pushboolean(L, static_cast<const script::ParameterInfo*>(lua_touserdata(L, 1))->fits(L, 2));
    return 1;
}

void SetText(lua_State* L, const char* key, std::string_view text)
{
    // The length goes along, so the view need not end in a zero. The table lies at -2 once the
    // text is above it, and setfield pops the text again.
    lua_pushlstring(L, text.data(), text.size());
    lua_setfield(L, -2, key);
}

void Append(lua_State* L)
{
    // Pops the value on top and puts it behind the last item of the table beneath: after three
    // items it gets index 4. The length is taken while the value still lies above the table.
    lua_rawseti(L, -2, static_cast<int>(lua_objlen(L, -2)) + 1);
}

// Leaves one new table on the stack for the caller to append. The parameters go into its array
// part and the rest under names, so the table's length is the number of parameters.
void PushForm(lua_State* L, const script::Description::Entry& entry, const script::Member& form)
{
    lua_newtable(L);
    SetText(L, "name", entry.name);
    lua_pushboolean(L, form.first == 2);
    lua_setfield(L, -2, "isConstructor");
    lua_pushboolean(L, entry.use == script::Member::Use::GETTER || entry.use == script::Member::Use::CLASS_GETTER);
    lua_setfield(L, -2, "isGetter");
    script::PushEntry(L, entry);
    lua_setfield(L, -2, "call");
    for (int i = 0; i < form.count; ++i)
    {
        lua_newtable(L);
        SetText(L, "kind", form.parameters[i].kind());
        // Lua gets the bare address without owning it. The const is cast away because Lua takes a
        // plain void pointer; Fits puts it back.
        lua_pushlightuserdata(L, const_cast<script::ParameterInfo*>(&form.parameters[i]));
        lua_setfield(L, -2, "parameter");
        Append(L);
    }
}

/// Offered() gives {{name, class, {name, isConstructor, isGetter, call, {kind, parameter}...}...}...}.
int Offered(lua_State* L)
{
    lua_newtable(L);
    for (const script::ClassInfo* info = script::FirstOffered(); info; info = info->next)
    {
        lua_newtable(L);
        SetText(L, "name", info->name);
        script::PushClass(L, *info->type);
        lua_setfield(L, -2, "class");
        // A class without a description still gets its row, with a name and a class but no forms.
        // An entry with several forms gives one table for each, all under the same name.
        if (info->description)
            for (const auto& entry : info->description->entries)
                for (const script::Member* form : entry->forms)
                {
                    PushForm(L, *entry, *form);
                    Append(L);
                }
        Append(L);
    }
    return 1;
}

/// What the tests of dialogs build theirs from.
struct Layouts : ScrollGame
{
    using ScrollGame::Loops, ScrollGame::Of, ScrollGame::Part;

    /// A dialog with a component of that class at "List".
    static std::string Around(const engine::Type& component)
    {
        const std::string name = component.FullName();
        const auto has = [&](const char* part) { return name.find(part) != name.npos; };
        const Json text = Part("Text", Json::array({Of("UILabel"), Of("TweenScale")}));
        Kind kind{.view = "DlgScrollView", .grid = "DlgGrid", .cellParts = Json::array({text})};
        Json part = Part("List", Json::array({Of(name), Of("BoxCollider")}), Json::array({text}));
        if (component.Is(engine::TypeOf<DlgCellViewBase>()))
        {
            kind.view = name;
            // Grid names are put together from two choices: a class name with both "Recycle" and
            // "FitContent" in it gives "DlgGridRecycleFitContent".
            kind.grid = has("Recycle") ? "DlgGridRecycle" : has("Endless") ? "DlgGridEndless" : "DlgGrid";
            kind.grid += has("FitContent") ? "FitContent" : "";
            // The order counts, as the first word found decides: "Tab" goes before "Center", and
            // "Fit" is looked at only in names with "Folding". A name with none of the three keeps
            // the default cell of Kind.
            kind.cell = has("Tab")        ? "DlgTabCellSetting"
                        : has("Center")   ? "DlgCenterScrollCell"
                        : !has("Folding") ? kind.cell
                        : has("Fit")      ? "DlgFoldingFitContentScrollCellSetting"
                                          : "DlgFoldingScrollCellSetting";
            part = Layout(kind);
            if (!component.Is(engine::TypeOf<DlgScrollView>()))
            {
                // A view that is no DlgScrollView takes the place of the first component that
                // Layout made, so the grid and cells around it stay as they are.
                Json& view = part["components"][0] = Of(name);
                if (component.Is(*engine::Type::Find("DlgDynGridViewBase")))
                    view["_sourceCellObj"] = At("List/View/Grid/Cell");
            }
        }
        else if (!component.Is(engine::TypeOf<engine::UIRect>()))
            part["components"].push_back(Of("UISprite"));
        const Json sub = Part("Sub", Json::array({Of("DlgChildSetting")}));
        return Part("Wild", Json::array({Of("UIPanel"), Of("DlgPanelSetting")}), Json::array({part, sub})).dump();
    }
};

class Wild : public ActorGame, public testing::WithParamInterface<int>
{
public:
    static constexpr int SHARES = 4;

protected:
    /// Every class of wrapper gets a dialog that is named like it.
    Wild()
    {
        const std::string dialogs = "Interface/Dialog/Phone/";
        // Wrappers whose component cannot be made or has no name are passed over, as is Transform.
        // The file is named after the wrapper, not after the component in it.
        for (const engine::Type* wrapper : engine::Type::All())
        {
            const engine::Type* const component = ZoDlgInternalTools::GetUITypeByControlType(wrapper, false);
            if (component && component->CanMake() && !component->FullName().empty() && component->Name() != "Transform")
                files[dialogs + std::string(wrapper->Name()) + ".prefab"] = Layouts::Around(*component);
        }
        files[dialogs + "127.0.0.1.prefab"] = Layouts::Around(*engine::Type::Find("UISprite"));
        files["Config/UIRejectConf.xml"] = "<Root/>";
        files["pixel.tga"] = OnePixel();
        engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
    }
    ~Wild() override
    {
        UIManager::ReleaseInstance();
        DlgRoot::ReleaseInstance();
        engine::Frame::End();
    }

    /// Brings back whatever a call has ended.
    void Restore()
    {
        // While all three still hold, a call of Restore skips the slow reload. Otherwise the old
        // root is destroyed even if it stands, since the data or the bundle may be what is
        // missing.
        if (!ZoEngineRoot::Root() || !Man().IsGameDataInit() || !Man().HasAsset(Path("crate.prefab")))
        {
            ZoEngineRoot::DestroyRoot();
            ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
            Man().InitResourceMan();
            RunUntil([] { return Man().IsGameDataInit() || Man().IsGameDataFailed(); });
        }
        ZoLogMan::LogStackTrace(false); // takes longer than all the calls
        ZoMainFrame::CreateInstance();
        SDKMan::CreateInstance();
        engine::Gestures::CreateInstance();
        if (!mLoops)
            mLoops = engine::Node::New("loops")->Add<Layouts::Loops>();
    }

private:
    engine::Ref<engine::Component> mLoops;
};

} // namespace

TEST_P(Wild, NoCallOfAScriptCrashesOrHangs)
{
    // Both scripts are read before the current folder changes, because their paths are relative.
    const std::string stage = engine::File::ReadAll("tests/script/wildstage.lua");
    const std::string driver = engine::File::ReadAll("tests/script/wild.lua");
    engine::Screen::Resize(320, 180); // some calls save a picture of it
    UIAdapter::InitUIAdapter();
    Start();
    ZoXmlConfigMan::Instance().Init();
    UIManager::Instance().Init();
    const std::filesystem::path before = std::filesystem::current_path();
    // From here on, files that a call writes to a relative path land in the test's own folder.
    std::filesystem::current_path(content.Path("data"));
    for (const int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGBUS, SIGILL, SIGALRM})
        std::signal(signal, NameLastCall);
#ifndef __SANITIZE_ADDRESS__
    // 3 << 29 bytes are 1.5 GiB. The soft and the hard limit are the same, so an ordinary process
    // cannot raise it again.
    const rlimit memory{3ul << 29, 3ul << 29}; // a wish for more fails at once, as on a phone
    setrlimit(RLIMIT_DATA, &memory);
#endif

    script::State& state = script::State::Create();
    state.Start();
    for (const auto& [name, function] : {std::pair{"Begin", &Begin}, {"Fits", &Fits}, {"Offered", &Offered}})
    {
        script::PushFunction(script::Machine::running, function);
        lua_setglobal(script::Machine::running, name);
    }
    state.Global("Tick", engine::Callback<void()>([] { Tick(); }));
    state.Global("Restore", engine::Callback<void()>([this] { Restore(); }));
    state.Global("NewGesture", engine::Callback<engine::Gesture()>([] { return engine::Gesture(); }));
    state.Global("HOOKED", script::HotFix::Operations());
    state.Global("LoadWalker", engine::Callback<Actor()>([this] { return LoadWalker(); }));
    std::vector<engine::Ref<ZoEntity>> made; // no pool ends those, and a running look holds its entity
    state.Global("EndLater", engine::Callback<void(ZoEntity*)>([&](ZoEntity* entity) { made.push_back(entity); }));
    state.Global("SHARE", GetParam());
    state.Global("SHARES", SHARES);
    // The "=" tells Lua to show the name as it stands in its messages.
    state.Run(stage, "=wildstage.lua");
    state.Run(driver, "=wild.lua");

    // The state is closed before the entities are ended, so that no script is left to use them.
    script::State::Close();
    for (const engine::Ref<ZoEntity>& entity : made)
        if (entity)
            entity->OnDestroy();
    // The last Begin left its alarm running, which would otherwise go off in whatever the process
    // does next.
    alarm(0);
    std::filesystem::current_path(before);
}

INSTANTIATE_TEST_SUITE_P(Share, Wild, testing::Range(0, Wild::SHARES));
