#pragma once

#include "script/looper.h"
#include "script/state.h"

#include <memory>

/// Starts and ends the script machine: the loader, the modules, the search paths, the first globals, the frame events
/// and, last, the scripts' main table (ZoLuaMain).
class ZoLuaManager : public engine::Watched
{
public:
    /// Starts the machine. It throws when the entry script fails, but the manager is there all the same.
    static ZoLuaManager* CreateInstance();
    static ZoLuaManager* Get();
    static void ReleaseInstance();

    script::State* GetLuaState() const;
    /// Sets the scripts' global "ZoG_DEBUG_MODE".
    void SetDebugMode(bool isDebugMode);
    void DoFile(const std::string& filename);
    /// Calls a global function of the scripts and gives all its results. A missing one gives an error line and no
    /// results.
    std::vector<script::Value> CallFunction(const std::string& funcName, const std::vector<script::Value>& args = {});

    // These stop the scripts' frame events and start them again. Everything in the machine stays.
    void Pause();
    void Resume();

    void LuaGC();
    /// The memory of the scripts, in kilobytes.
    float GetLuaMemory();
    /// The message, with the calls of the running script below it.
    static std::string StatckTraceback(const std::string& message);
    void AttachProfiler();
    void DetachProfiler();
    /// Lets scripts `require "socket.core"`.
    void OpenLuaSocket();

    void Release();

private:
    ZoLuaManager();
    void OpenLibs();
    void InitStart();
    void InitLuaPath();
    void SetGameAndBranchVersion();
    void StartLooper();

    static inline std::unique_ptr<ZoLuaManager> msInstance;

    script::State* lua = nullptr;
    engine::Ref<script::Looper> loop;
    script::Table mProfiler;
};
