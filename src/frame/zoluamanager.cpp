/*
 * Builds the script machine in a fixed order and takes it down again. The constructor sets up the
 * error handler, the loader, the state and the native modules; InitStart then adds the search
 * paths, starts the state and adds the looper, and ZoLuaMain takes the main table last. Release
 * lets go of what other classes hold from the scripts before the machine closes. Calls such as
 * DoFile and LuaGC go straight to the state behind `lua`, which is null once Release has run.
 */
#include "frame/zoluamanager.h"

#include "diagnostics/zodebugtime.h"
#include "diagnostics/zologman.h"
#include "foundation/zoenginefileutil.h"
#include "frame/brascutil.h"
#include "frame/lualoader.h"
#include "frame/retire.h"
#include "frame/zoengineutil.h"
#include "frame/zogame.h"
#include "frame/zoluamain.h"
#include "frame/zoroot.h"
#include "script/modules.h"
#include "script/profiler.h"
#include "ui/input/joystick/uijoystick.h"
#include "ui/input/quilletfix.h"

// These open functions come from C libraries. Without C linkage the linker would look for C++
// names and not find them.
extern "C"
{
    int luaopen_cjson(lua_State* L);
    int luaopen_cjson_safe(lua_State* L);
    int luaopen_socket_core(lua_State* L);
}

// The instance is stored before InitStart runs, so Get finds it during the later steps. If one of
// them throws, it stays stored, and a second call returns it without repeating them.
ZoLuaManager* ZoLuaManager::CreateInstance()
{
    HOOK();
    if (msInstance)
        return msInstance.get();
    msInstance.reset(new ZoLuaManager);
    ZoDebugTime::Mark("constructor", DebugTimeGroupType::CreateLua);
    msInstance->InitStart();
    ZoDebugTime::Mark("init start", DebugTimeGroupType::CreateLua);
    ZoLuaMain::CreateInstance();
    ZoDebugTime::Mark("create instance", DebugTimeGroupType::CreateLua);
    return msInstance.get();
}

void ZoLuaManager::ReleaseInstance()
{
    HOOK_VOID();
    if (!msInstance)
        return;
    // The main table goes first, because its functions belong to the machine that Release closes.
    ZoLuaMain::ReleaseInstance();
    msInstance->Release();
    Retire(std::move(msInstance));
}

ZoLuaManager::ZoLuaManager()
{
    // Set before the state is made, so the handler is in place for errors reported from then on.
    script::State::onError = [](const std::exception& error) { ZoLogMan::LogException(error); };
    LuaLoader::CreateInstance();
    lua = &script::State::Create();
    OpenLibs();
    script::Routines::Host(ZoRoot::GetInstance());
}

void ZoLuaManager::OpenLibs()
{
    HOOK_VOID(this);
    lua->Open(&script::OpenOctets);
    lua->Open(&script::OpenSqlite);
    lua->Open(&luaopen_cjson, "cjson");
    lua->Open(&luaopen_cjson_safe, "cjson.safe");
}

void ZoLuaManager::InitStart()
{
    HOOK_VOID(this);
    // The paths must be there before Start, which loads the first scripts. The looper comes last,
    // so when Start throws, `loop` stays null and no frame events reach the scripts.
    InitLuaPath();
    lua->Start([this] { SetGameAndBranchVersion(); });
    StartLooper();
}

void ZoLuaManager::InitLuaPath()
{
    HOOK_VOID(this);
    for (const std::string& folder : {ZoEngineFileUtil::GetCustomLuaBytesPath(), ZoEngineFileUtil::GetBrascBytesPath()})
        script::Loader::Installed()->AddSearchPath(ZoEngineFileUtil::GetPathByName(folder, true));
}

void ZoLuaManager::SetGameAndBranchVersion()
{
    HOOK_VOID(this);
    lua->Global("ZoG_GAME_VERSION", ZoGame::GameVersion);
    lua->Global("ZoG_BRANCH_VERSION", ZoGame::BranchVersion);
}

void ZoLuaManager::StartLooper()
{
    HOOK_VOID(this);
    loop = ZoRoot::AddComponent<script::Looper>();
}

void ZoLuaManager::Release()
{
    HOOK_VOID(this);
    if (loop)
        loop->Enable(false); // it goes at the end of the frame, and a new machine may start before
    loop = nullptr;
    ZoRoot::RemoveComponent<script::Looper>();
    // Detaching calls a script function, which may throw. The error is reported here so that the
    // rest of the machine is still taken down.
    try
    {
        DetachProfiler();
    }
    catch (...)
    {
        script::ReportError();
    }
    // These hold references or events from the scripts and have to drop them while the state is
    // still open.
    ZoEngineUtil::ReleaseLuaReferences();
    BrascUtil::ReleaseEvents();
    UIJoystick::ReleaseEvents();
    QuilletFix::RemoveAll();
    lua = nullptr;
    script::State::Close();
}

void ZoLuaManager::SetDebugMode(bool isDebugMode)
{
    HOOK_VOID(this, isDebugMode);
    lua->Global("ZoG_DEBUG_MODE", isDebugMode);
}

void ZoLuaManager::DoFile(const std::string& filename)
{
    HOOK_VOID(this, filename);
    lua->RunFile(filename);
}

std::vector<script::Value> ZoLuaManager::CallFunction(const std::string& funcName,
                                                      const std::vector<script::Value>& args)
{
    HOOK(this, funcName, args);
    return lua->Call(funcName, args);
}

void ZoLuaManager::Pause()
{
    HOOK_VOID(this);
    // `loop` is null before StartLooper and after Release.
    if (loop)
        loop->Enable(false);
}

void ZoLuaManager::Resume()
{
    HOOK_VOID(this);
    if (loop)
        loop->Enable(true);
}

void ZoLuaManager::LuaGC()
{
    HOOK_VOID(this);
    lua->CollectGarbage();
}

float ZoLuaManager::GetLuaMemory()
{
    HOOK(this);
    return static_cast<float>(lua->HeapKilobytes());
}

std::string ZoLuaManager::StatckTraceback(const std::string& message)
{
    HOOK(message);
    return script::State::Traceback(message);
}

// Loads the profiler through the scripts' own `require`. The table is passed to its own function,
// as `profiler:start()` does in Lua, and holding it marks the profiler as attached.
void ZoLuaManager::AttachProfiler()
{
    HOOK_VOID(this);
    if (mProfiler)
        return;
    mProfiler = lua->Globals().GetFunction("require").Call<script::Table>("VarneEngine.Profiler");
    mProfiler.GetFunction("start").Call(mProfiler);
}

void ZoLuaManager::DetachProfiler()
{
    HOOK_VOID(this);
    // Release calls this every time, so a profiler that was never attached must be no error.
    if (!mProfiler)
        return;
    mProfiler.GetFunction("stop").Call(mProfiler);
    mProfiler.Dispose();
    script::Profiler::Clear();
}

void ZoLuaManager::OpenLuaSocket()
{
    HOOK_VOID(this);
    if (lua)
        lua->Preload("socket.core", &luaopen_socket_core);
}

ZoLuaManager* ZoLuaManager::Get()
{
    HOOK();
    return msInstance.get();
}

script::State* ZoLuaManager::GetLuaState() const
{
    HOOK(this);
    return lua;
}
