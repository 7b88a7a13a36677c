#pragma once

#include <cstdint>
#include <string>

/// The head of a version file as it is written.
struct ZoVersionJson
{
    std::string GameID; // "ANDROID_BETA@20"
    std::int32_t GameVersion = 0, BranchVersion = 0, ResourceVersion = 0;
    std::uint32_t FileVersion = 0; // written, never read
    std::string ForceUpdate;
    std::int64_t BundleTotalSize = 0;
    std::int32_t BundleTotalCount = 0;

    /// Throws for what is no JSON object, and for a member of the wrong kind.
    static ZoVersionJson Read(const std::string& text);
    /// A key a line.
    std::string Text() const;
};
