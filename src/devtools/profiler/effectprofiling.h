#pragma once

#include <functional>
#include <string>

class ZoEditTextFile;

/// What the two effect profilers share.
struct EffectProfiling
{
    static constexpr float START_DELAY = 3; // seconds of game time

    /// Of the results, with '/' at its end.
    static std::string Folder();
    /// Replaces the file with what `write` puts into it. The engine's console hears how it went.
    static bool Save(const std::string& path, const std::function<void(ZoEditTextFile&)>& write);
    static void DrawNotice(bool isFinished);
};
