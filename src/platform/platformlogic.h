#pragma once

#include <string>
#include <string_view>

/// Changes Platform and PlatformInternal as a developer wants it. "debugconf.txt" has a line "NAME:VALUE" for each
/// setting that differs. While the program runs, no setting goes back to its default.
class PlatformLogic
{
public:
    static void LoadInfo();
    static void LoadDebugInfo();
    /// Skips the logo and the health notice, which a restart doesn't show again.
    static void SkipShowLogoAndHealth();

    static bool UseResourceAsset();
    static bool IsAssetLoadFromResource(const std::string& assetPath);

    /// Changes a setting. False when there is none of that name. A value that doesn't fit throws and changes nothing.
    static bool Set(std::string_view name, std::string_view value);

private:
    static void ModifyPlatformIfDevelopment();
    static bool SetDebugInfo(const std::string& line);
};
