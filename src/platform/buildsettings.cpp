/*
 * Fills the program's settings from a text file. Classes enter a name and a pointer to their
 * string during static initialization; Load then writes each value through that pointer, or hands
 * it to PlatformLogic when the name was not entered. A certificate file is trusted only after all
 * lines are read.
 */
#include "platform/buildsettings.h"

#include "engine/core/file.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "engine/web/httpcall.h"
#include "platform/platformlogic.h"

#include <algorithm>
#include <filesystem>
#include <unordered_map>

namespace
{

struct EnteredSetting
{
    std::string* value;
    BuildSettings::Check fits;
};

std::unordered_map<std::string, EnteredSetting>& Entered()
{
    // Local to the function, because Enter runs from initializers in several source files whose
    // order isn't fixed; the map is made at its first use.
    static std::unordered_map<std::string, EnteredSetting> settings;
    return settings;
}

/// Throws when the value doesn't fit the setting.
void SetBuildSetting(const std::string& name, std::string_view value)
{
    const auto entered = Entered().find(name);
    if (entered == Entered().end())
    {
        PlatformLogic::Set(name, value);
        return;
    }
    const auto& [setting, fits] = entered->second;
    *setting = value;
    if (fits && !fits(*setting))
        throw std::invalid_argument(name);
}

std::string certificateFile;
const bool enteredCertificateFile = BuildSettings::Enter("CertificateFile", certificateFile);

} // namespace

bool BuildSettings::Enter(const std::string& name, std::string& setting, Check fits)
{
    // The string must outlive the map, which keeps its address. A name entered twice keeps its
    // first entry, and the result is false.
    return Entered().emplace(name, EnteredSetting{&setting, fits}).second;
}

bool BuildSettings::StartsWithName(std::string_view line)
{
    return std::ranges::any_of(Entered(), [&](const auto& setting) { return line.starts_with(setting.first); });
}

void BuildSettings::Load(const std::string& path)
{
    std::string text = engine::DecodeFile(engine::AsBytes(engine::File::ReadAll(path)));
    std::replace(text.begin(), text.end(), '\r', '\n');
    for (const std::string_view line : engine::Split(text, '\n', true))
    {
        // Only the first colon divides the line, so "HOST: a:80" gives the value "a:80".
        const std::size_t colon = line.find(':');
        if (colon == std::string_view::npos)
            continue;
        const std::string name(engine::Trim(line.substr(0, colon)));
        try
        {
            SetBuildSetting(name, engine::Trim(line.substr(colon + 1)));
        }
        catch (const std::invalid_argument&)
        {
            throw std::invalid_argument(path + ": the value of " + name + " doesn't fit the setting");
        }
    }
    if (certificateFile.empty())
        return;
    // A relative name is looked up beside the settings file, not in the working directory; an
    // absolute one replaces the directory entirely.
    certificateFile = std::filesystem::absolute(path).parent_path() / certificateFile;
    if (!engine::File::Exists(certificateFile))
        throw std::invalid_argument(path + ": there is no certificate file " + certificateFile);
    engine::HttpCall::Trust(certificateFile);
}
