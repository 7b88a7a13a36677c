#pragma once

#include "engine/core/callback.h"

#include <string>

namespace engine
{

/// The running program towards its device: signals, folders, quality.
class Application
{
public:
    static inline Event<bool> paused;
    static inline Event<bool> focused;
    static inline Event<> lowMemory;
    static inline Event<> quitting;

    // Raised by the window or by tests; the matching component callbacks follow the events.
    static void Pause(bool on);
    static void Focus(bool on);
    static void RaiseLowMemory() { lowMemory.Raise(); }
    static bool IsPaused() { return sPaused; }

    /// Honoured at the end of the frame.
    static void Quit() { sQuitAsked = true; }
    static bool IsQuitAsked() { return sQuitAsked; }

    static inline bool isPlaying = true; // tools may say false
    static inline bool isEditor = false;
    static inline bool isDebugBuild = false;
    static inline std::string version = "1.0.0";

    static inline int targetFrameRate = 30;
    static inline int screenSleep = -1; // only kept
    static inline int backgroundLoadingPriority = 0;

    // Absolute, '/' separated, without a '/' at the end; fixed for the run once it has started.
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
