#pragma once

#include "engine/core/callback.h"

#include <string>

namespace engine
{

/// The program as a whole: whether it is paused or has the focus, its folders, and its frame rate.
class Application
{
public:
    static inline Event<bool> paused;
    static inline Event<bool> focused;
    static inline Event<> lowMemory;
    static inline Event<> quitting;

    // The window and tests call these. Each raises its event; Pause and Focus then run the matching callbacks of all
    // components.
    static void Pause(bool on);
    static void Focus(bool on);
    static void RaiseLowMemory() { lowMemory.Raise(); }
    static bool IsPaused() { return sPaused; }

    /// Ends the program after the current frame.
    static void Quit() { sQuitAsked = true; }
    static bool IsQuitAsked() { return sQuitAsked; }

    static inline bool isPlaying = true; // false in an editor or a tool that only shows content
    static inline bool isEditor = false;
    static inline bool isDebugBuild = false;
    static inline std::string version = "1.0.0";

    static inline int targetFrameRate = 30;
    static inline int screenSleep = -1; // -1: the screen never sleeps; the value is only kept
    static inline int backgroundLoadingPriority = 0;

    // Both folders are absolute, with '/' between the names and none at the end. They do not change during a run.
    static const std::string& DataFolder() { return sDataFolder; }
    static const std::string& PersistentDataFolder() { return sPersistentDataFolder; }
    static std::string StreamingAssetsFolder() { return sDataFolder + "/StreamingAssets"; }
    static void SetFolders(const std::string& data, const std::string& persistentData);

private:
    friend class Frame;

    static inline bool sPaused = false, sQuitAsked = false;
    static inline std::string sDataFolder, sPersistentDataFolder;
};

} // namespace engine
