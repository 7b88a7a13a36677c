#pragma once

#include <functional>
#include <string>

class ZoEditTextFile;

/// What the two effect profilers share.
struct EffectProfiling
{
    static constexpr float START_DELAY = 3; // seconds of game time

    /// The folder of the results, with '/' at its end.
    static std::string Folder();
    /// Replaces the file with what `write` puts into it. The engine's console tells whether that worked.
    static bool Save(const std::string& path, const std::function<void(ZoEditTextFile&)>& write);
    /// Shows on the screen that a profiler runs, or has finished.
    static void DrawNotice(bool isFinished);
};
