/*
 * Measures the cost around two kinds of frame: an idle client's update against the resource
 * manager's tick alone, and protocols sent through a session against direct calls of the same Lua
 * function. Each benchmark sets up its root or script state before the timed loop and winds up
 * after it.
 */
#include "ratio.h"

#include "engine/core/time.h"
#include "frame/zoengineroot.h"
#include "frame/zomainframe.h"
#include "frame/zosession.h"
#include "resources/zoresourceman.h"
#include "script/state.h"

namespace
{

using YELK::Common::OctetsStreamPool;
using YELK::Common::ProtocolDataPool;

void IdleFrame(benchmark::State& state)
{
    ZoMainFrame::CreateInstance();
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
    ZoMainFrame* frame = ZoMainFrame::Get();
    for (auto _ : state)
    {
        frame->Update();
        frame->LateUpdate();
    }
    frame->OnDestroy();
}

void ManagersAlone(benchmark::State& state)
{
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
    for (auto _ : state)
    {
        benchmark::DoNotOptimize(engine::Time::Real()); // what a frame can't do without
        ZoEngineRoot::ResMgr()->Tick();
    }
    ZoEngineRoot::DestroyRoot();
}

const Ratio idle("frame, idle client", "its managers' ticks", IdleFrame, ManagersAlone);

constexpr int PROTOCOLS = 1000;
// Shared by both sides, so that they run the same Lua code. The count grows by 499,500 with each
// round of ids from 0 to 999.
constexpr const char* HANDLER = R"(
    count = 0
    session = {}
    function session:ProcessProtocol(id, stream) count = count + id return 0 end)";

void QueuedProtocols(benchmark::State& state)
{
    script::State& scripts = script::State::Create();
    scripts.Run(HANDLER);
    // The session is given the script's table, so the handler must have run before this line.
    const auto session = engine::Make<ZoSession>(scripts.Globals().Get<script::Table>("session"));
    YELK::GLinkClient::GetInstance().LinkState(1);
    for (auto _ : state)
    {
        // All protocols are queued first, and the one Tick after them is timed together with the
        // queuing.
        for (std::uint32_t id = 0; id < PROTOCOLS; ++id)
            session->AddNewProtocol(id, OctetsStreamPool::Get(id, 8));
        session->Tick(16);
    }
    YELK::GLinkClient::GetInstance().LinkState(0);
    session->Release();
    script::State::Close();
}

/// The function alone, with the stream as a bare address.
void BareCalls(benchmark::State& state)
{
    lua_State* L = luaL_newstate();
    luaL_openlibs(L);
    luaL_dostring(L, HANDLER);
    lua_getglobal(L, "session");
    // From here on the table stays at index 1 and the function at index 2, and the loop pushes
    // copies of them.
    lua_getfield(L, 1, "ProcessProtocol");
    for (auto _ : state)
        for (int id = 0; id < PROTOCOLS; ++id)
        {
            lua_pushvalue(L, 2);
            lua_pushvalue(L, 1);
            // The call takes three arguments, the table as self, the id and the stream, and leaves
            // one result. Popping that brings the stack back to two entries, so it doesn't grow
            // over the rounds.
            lua_pushinteger(L, id);
            lua_pushlightuserdata(L, L);
            if (lua_pcall(L, 3, 1, 0) != 0)
                return state.SkipWithError(lua_tostring(L, -1));
            benchmark::DoNotOptimize(lua_tointeger(L, -1));
            lua_pop(L, 1);
        }
    lua_close(L);
}

const Ratio protocols("frame, 1000 protocols to a script", "bare calls of it", QueuedProtocols, BareCalls);

} // namespace
