/*
 * Runs the main script and is the C++ side's way into the table it returns. The constructor loads
 * the script through ZoLuaManager, which must exist by then, and looks up the functions listed in
 * HELD; later calls go straight to these. Unlike the game and login tables, the main table is not
 * passed as self. Release drops the functions and the table, and ReleaseInstance then hands the
 * object to Retire.
 */
#include "frame/zoluamain.h"

#include "diagnostics/zodebugtime.h"
#include "foundation/files/zobinaryfile.h"
#include "frame/retire.h"
#include "frame/zoluamanager.h"
#include "platform/platform.h"
#include "scene/data/zoscndataregion.h"
#include "script/hook.h"

// Pairs a script function's name with the member that keeps it. CreateLuaFunction and
// ReleaseLuaFunction both walk this list, so a new entry is looked up and disposed of without
// further code, while a member left out here stays empty.
const ZoLuaMain::Held ZoLuaMain::HELD[] = {
    {"NewDlgObjectBase", &ZoLuaMain::mNewDlgObjectBaseFunction},
    {"OnApplicationPause", &ZoLuaMain::mOnApplicationPauseFunction},
    {"OnApplicationFocus", &ZoLuaMain::mOnApplicationFocusFunction},
    {"GetLuaMemoryInfo", &ZoLuaMain::mGetLuaMemoryInfoFunction},
    {"NewGame", &ZoLuaMain::mFunctionNewGame},
    {"ReleaseGame", &ZoLuaMain::mFunctionReleaseGame},
    {"GetLogin", &ZoLuaMain::mFunctionGetLogin},
    {"ProfilersTick", &ZoLuaMain::mFunctionProfilersTick},
    {"ProfilersOnGUI", &ZoLuaMain::mFunctionProfilersOnGUI},
    {"LoadRegionEvent", &ZoLuaMain::mFunctionLoadRegionEvent},
    {"TrigerRegionEvent", &ZoLuaMain::mFunctionTrigerRegionEvent},
    {"GetSDK", &ZoLuaMain::mFunctionGetSDK},
    {"OnButtonShowLogLongPress", &ZoLuaMain::mFunctionOnButtonShowLogLongPress},
    {"SDKInitFail", &ZoLuaMain::mSDKInitFail},
    {"OnReceiveLowMemory", &ZoLuaMain::mOnReceiveLowMemoryFunction},
    {"OnKeybordEscUp", &ZoLuaMain::mOnKeybordEscUp},
};

ZoLuaMain* ZoLuaMain::CreateInstance()
{
    HOOK();
    if (!msInstance)
        msInstance.reset(new ZoLuaMain);
    return msInstance.get();
}

void ZoLuaMain::ReleaseInstance()
{
    HOOK_VOID();
    if (!msInstance)
        return;
    msInstance->Release();
    Retire(std::move(msInstance));
}

ZoLuaMain::ZoLuaMain()
{
    // Without a manager the object still comes into being, but with an empty table and empty
    // functions.
    ZoLuaManager* manager = ZoLuaManager::Get();
    if (!manager)
        return;
    manager->SetDebugMode(Platform::EnableLuaDebug);
    ZoDebugTime::Mark("set debug mode end", DebugTimeGroupType::CreateLua);
    // The script has to run first, because it defines the GetLuaMain called below. The instance
    // pointer is set only after this constructor returns, so code reaching Get() from inside the
    // script still receives null.
    manager->DoFile("ZoLuaMain");
    ZoDebugTime::Mark("do file zoluamain end", DebugTimeGroupType::CreateLua);
    const std::vector<script::Value> results = manager->CallFunction("GetLuaMain");
    // Only the first result counts. No result, or a first one that is not a table, leaves
    // mTableLuaMain empty. The pointer looks into results, so the table is copied while that
    // vector is alive.
    if (const script::Table* table = results.empty() ? nullptr : std::get_if<script::Table>(&results.front()))
        mTableLuaMain = *table;
    CreateLuaFunction();
    // Captures nothing and asks Get() anew on each call, so it may outlive this object: after
    // ReleaseInstance it returns false, as it does for a null file.
    ZoScnDataRegion::luaLoadRegionEvent = [](std::uint32_t region, ZoBinaryFile* file, std::uint32_t version)
    { return file && Get() && Get()->LoadRegionEvent(region, *file, version); };
    ZoDebugTime::Mark("zoluamain create lua function end", DebugTimeGroupType::CreateLua);
}

void ZoLuaMain::CreateLuaFunction()
{
    HOOK_VOID(this);
    for (const auto& [name, function] : HELD)
        this->*function = mTableLuaMain.GetFunction(name);
}

void ZoLuaMain::Release()
{
    HOOK_VOID(this);
    ReleaseLuaFunction();
    mTableLuaMain.Dispose();
}

void ZoLuaMain::ReleaseLuaFunction()
{
    HOOK_VOID(this);
    for (const auto& [name, function] : HELD)
        (this->*function).Dispose();
}

script::Table ZoLuaMain::NewDlgObjectBase(const std::string& luaFileName, engine::Counted* dialog, bool isPanel)
{
    HOOK(this, luaFileName, dialog, isPanel);
    return mNewDlgObjectBaseFunction.Call<script::Table>(luaFileName, dialog, isPanel);
}

script::Table ZoLuaMain::NewGame()
{
    HOOK(this);
    return mFunctionNewGame.Call<script::Table>();
}

void ZoLuaMain::ReleaseGame()
{
    HOOK_VOID(this);
    mFunctionReleaseGame.Call();
}

script::Table ZoLuaMain::GetLogin()
{
    HOOK(this);
    return mFunctionGetLogin.Call<script::Table>();
}

script::Table ZoLuaMain::GetSDK()
{
    HOOK(this);
    return mFunctionGetSDK.Call<script::Table>();
}

void ZoLuaMain::SDKInitFail()
{
    HOOK_VOID(this);
    mSDKInitFail.Call();
}

void ZoLuaMain::OnApplicationPause(bool paused)
{
    HOOK_VOID(this, paused);
    mOnApplicationPauseFunction.Call(paused);
}

void ZoLuaMain::OnApplicationFocus(bool focus)
{
    HOOK_VOID(this, focus);
    mOnApplicationFocusFunction.Call(focus);
}

void ZoLuaMain::OnReceiveLowMemory()
{
    HOOK_VOID(this);
    mOnReceiveLowMemoryFunction.Call();
}

void ZoLuaMain::OnKeybordEscUp()
{
    HOOK_VOID(this);
    mOnKeybordEscUp.Call();
}

void ZoLuaMain::OnButtonShowLogLongPress()
{
    HOOK_VOID(this);
    mFunctionOnButtonShowLogLongPress.Call();
}

// Unlike the other forwarding calls, this one lets no script error out: the error is reported and
// becomes false, so the region loader sees a plain failure.
bool ZoLuaMain::LoadRegionEvent(std::uint32_t region, ZoBinaryFile& file, std::uint32_t version)
{
    HOOK(this, region, file, version);
    try
    {
        mFunctionLoadRegionEvent.Call(region, file, version);
        // Calling a missing function does nothing and raises no error, so this check is what turns
        // that case into false.
        return mFunctionLoadRegionEvent.IsLive();
    }
    catch (...)
    {
        script::ReportError();
        return false;
    }
}

void ZoLuaMain::TrigerRegionEvent(std::uint32_t region, bool isEnter)
{
    HOOK_VOID(this, region, isEnter);
    mFunctionTrigerRegionEvent.Call(region, isEnter);
}

void ZoLuaMain::ZoUpdateInGame_NotifyDownloadBundle(const std::string& path,
                                                    const engine::Callback<void()>& continueDownload)
{
    HOOK_VOID(this, path, continueDownload);
    // Not in HELD, so it is looked up by name at each call, as StartLuaMemory is.
    mTableLuaMain.GetFunction("ZoUpdateInGame_NotifyDownloadBundle").Call(path, continueDownload);
}

void ZoLuaMain::ProfilersTick(std::uint32_t milliseconds)
{
    HOOK_VOID(this, milliseconds);
    mFunctionProfilersTick.Call(milliseconds);
}

void ZoLuaMain::ProfilersOnGUI()
{
    HOOK_VOID(this);
    mFunctionProfilersOnGUI.Call();
}

std::tuple<script::Table, float> ZoLuaMain::GetLuaMemoryInfo()
{
    HOOK(this);
    // The tuple collects two script results in order, first the table and then the number.
    return mGetLuaMemoryInfoFunction.Call<std::tuple<script::Table, float>>();
}

void ZoLuaMain::StartLuaMemory(bool isStart)
{
    HOOK_VOID(this, isStart);
    mTableLuaMain.GetFunction("StartLuaMemory").Call(isStart);
}

script::Table ZoLuaMain::NewTable()
{
    HOOK();
    return script::Table::New();
}

ZoLuaMain* ZoLuaMain::Get()
{
    HOOK();
    return msInstance.get();
}
