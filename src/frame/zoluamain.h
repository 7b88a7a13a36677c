#pragma once

#include "engine/core/callback.h"
#include "script/table.h"

#include <cstdint>
#include <memory>
#include <tuple>

class ZoBinaryFile;

/// The scripts' main table, which "GetLuaMain" of the entry script "ZoLuaMain" gives, and its functions that the client
/// calls. A function that the table lacks is skipped and gives a default value. An error in one is thrown.
class ZoLuaMain : public engine::Watched
{
public:
    /// Runs the entry script and takes its main table.
    static ZoLuaMain* CreateInstance();
    static ZoLuaMain* Get();
    static void ReleaseInstance();

    /// Makes the script's table for a new dialog.
    script::Table NewDlgObjectBase(const std::string& luaFileName, engine::Counted* dialog, bool isPanel);
    script::Table NewGame();
    void ReleaseGame();
    script::Table GetLogin();
    script::Table GetSDK();
    void SDKInitFail();

    void OnApplicationPause(bool paused);
    void OnApplicationFocus(bool focus);
    void OnReceiveLowMemory();
    void OnKeybordEscUp();
    void OnButtonShowLogLongPress();

    /// Lets the script read the events of a region from the open file.
    bool LoadRegionEvent(std::uint32_t region, ZoBinaryFile& file, std::uint32_t version);
    /// Lets the script carry out the events of a region, for a cut-scene.
    void TrigerRegionEvent(std::uint32_t region, bool isEnter);
    /// Tells the script that a bundle has to be downloaded while the game runs. `continueDownload` starts the download
    /// without asking again.
    void ZoUpdateInGame_NotifyDownloadBundle(const std::string& path, const engine::Callback<void()>& continueDownload);

    void ProfilersTick(std::uint32_t milliseconds);
    void ProfilersOnGUI();
    /// The scripts' statistics, and the memory that they use.
    std::tuple<script::Table, float> GetLuaMemoryInfo();
    void StartLuaMemory(bool isStart);

    /// A new table; nil without a script machine.
    static script::Table NewTable();

    void Release();
    void ReleaseLuaFunction();

private:
    ZoLuaMain();
    void CreateLuaFunction();

    /// A function that is looked up once.
    struct Held
    {
        const char* name;
        script::Function ZoLuaMain::*function;
    };
    static const Held HELD[];

    static inline std::unique_ptr<ZoLuaMain> msInstance;

    script::Function mNewDlgObjectBaseFunction, mOnApplicationPauseFunction, mOnApplicationFocusFunction,
        mGetLuaMemoryInfoFunction, mFunctionNewGame, mFunctionReleaseGame, mFunctionGetLogin, mFunctionProfilersTick,
        mFunctionProfilersOnGUI, mFunctionLoadRegionEvent, mFunctionTrigerRegionEvent, mFunctionGetSDK,
        mFunctionOnButtonShowLogLongPress, mSDKInitFail, mOnReceiveLowMemoryFunction, mOnKeybordEscUp;
    script::Table mTableLuaMain;
};
