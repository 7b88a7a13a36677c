#pragma once

#include "script/looper.h"
#include "script/state.h"

#include <memory>

/// Starts and ends the one script machine: loader, modules, search paths, first globals, frame events and, last, the
/// main table (ZoLuaMain).
class ZoLuaManager : public engine::Watched
{
public:
    /// Throws when the entry script fails; the manager is there all the same.
    static ZoLuaManager* CreateInstance();
    static ZoLuaManager* Get();
    static void ReleaseInstance();

    script::State* GetLuaState() const;
    /// The scripts' "ZoG_DEBUG_MODE".
    void SetDebugMode(bool isDebugMode);
    void DoFile(const std::string& filename);
    /// All results of a global function; none, and an error line, for a missing one.
    std::vector<script::Value> CallFunction(const std::string& funcName, const std::vector<script::Value>& args = {});

    // The scripts' frame events; the machine keeps everything.
    void Pause();
    void Resume();

    void LuaGC();
    /// In kilobytes.
    float GetLuaMemory();
    /// The message with the script's stack below it.
    static std::string StatckTraceback(const std::string& message);
    void AttachProfiler();
    void DetachProfiler();
    /// From now on scripts may `require "socket.core"`.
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
