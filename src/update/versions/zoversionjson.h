#pragma once

#include <cstdint>
#include <string>

/// The head of a version file, as it is written there.
struct ZoVersionJson
{
    std::string GameID; // "ANDROID_BETA@20"
    std::int32_t GameVersion = 0, BranchVersion = 0, ResourceVersion = 0;
    std::uint32_t FileVersion = 0; // written, never read
    std::string ForceUpdate;
    std::int64_t BundleTotalSize = 0;
    std::int32_t BundleTotalCount = 0;

    /// Reads a head. Throws when the text is no JSON object, and for a value of the wrong kind.
    static ZoVersionJson Read(const std::string& text);
    /// The head as a text, with one line for each key.
    std::string Text() const;
};
