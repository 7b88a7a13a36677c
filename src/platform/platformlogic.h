#pragma once

#include <string>
#include <string_view>

/// Applies a developer's overrides to Platform and PlatformInternal. "debugconf.txt" has a line "NAME:VALUE" for each
/// setting that differs; nothing ever goes back to its default while the program runs.
class PlatformLogic
{
public:
    static void LoadInfo();
    static void LoadDebugInfo();
    /// A restart doesn't show them again.
    static void SkipShowLogoAndHealth();

    static bool UseResourceAsset();
    static bool IsAssetLoadFromResource(const std::string& assetPath);

    /// False when there is no setting of that name. A value that doesn't fit throws and changes nothing.
    static bool Set(std::string_view name, std::string_view value);

private:
    static void ModifyPlatformIfDevelopment();
    static bool SetDebugInfo(const std::string& line);
};
