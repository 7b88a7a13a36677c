#include "entity/actorgame.h"
#include "script/member.h"
#include "script/state.h"

#include <csignal>
#include <sys/resource.h>
#include <unistd.h>

namespace
{

char lastCall[512];

void NameLastCall(int signal)
{
    dprintf(STDERR_FILENO, "\nWILD %s in %s\n", signal == SIGALRM ? "hang" : "crash", lastCall);
    std::signal(signal, SIG_DFL);
    std::raise(signal == SIGALRM ? SIGABRT : signal);
}

/// Begin(text): what is done from now on, and may take so long at most.
int Begin(lua_State* L)
{
    std::snprintf(lastCall, sizeof(lastCall), "%s", lua_tostring(L, 1));
    alarm(60);
    return 0;
}

/// Fits(parameter, value)
int Fits(lua_State* L)
{
    lua_pushboolean(L, static_cast<const script::ParameterInfo*>(lua_touserdata(L, 1))->fits(L, 2));
    return 1;
}

void SetText(lua_State* L, const char* key, std::string_view text)
{
    lua_pushlstring(L, text.data(), text.size());
    lua_setfield(L, -2, key);
}

void Append(lua_State* L)
{
    lua_rawseti(L, -2, static_cast<int>(lua_objlen(L, -2)) + 1);
}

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

class Wild : public ActorGame, public testing::WithParamInterface<int>
{
public:
    static constexpr int SHARES = 4;

protected:
    void Restart()
    {
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
        Man().InitResourceMan();
        RunUntil([] { return Man().IsGameDataInit() || Man().IsGameDataFailed(); });
    }
};

} // namespace

TEST_P(Wild, NoCallOfAScriptCrashesOrHangs)
{
    const std::string driver = engine::File::ReadAll("tests/script/wild.lua");
    Start();
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(content.Path("data"));
    for (const int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGBUS, SIGILL, SIGALRM})
        std::signal(signal, NameLastCall);
#ifndef __SANITIZE_ADDRESS__
    const rlimit memory{4ul << 30, 4ul << 30}; // a wish for more fails at once, as on a phone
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
    state.Global("Restart", engine::Callback<void()>([this] { Restart(); }));
    state.Global("LoadWalker", engine::Callback<Actor()>([this] { return LoadWalker(); }));
    state.Global("SHARE", GetParam());
    state.Global("SHARES", SHARES);
    state.Run(driver, "=wild.lua");

    script::State::Close();
    alarm(0);
    std::filesystem::current_path(before);
}

INSTANTIATE_TEST_SUITE_P(Share, Wild, testing::Range(0, Wild::SHARES));
