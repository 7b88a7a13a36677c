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

std::unordered_map<std::string, std::string*>& Entered()
{
    static std::unordered_map<std::string, std::string*> settings;
    return settings;
}

std::string certificateFile;
const bool enteredCertificateFile = BuildSettings::Enter("CertificateFile", certificateFile);

} // namespace

bool BuildSettings::Enter(const std::string& name, std::string& setting)
{
    return Entered().emplace(name, &setting).second;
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
        const std::size_t colon = line.find(':');
        if (colon == std::string_view::npos)
            continue;
        const std::string name(engine::Trim(line.substr(0, colon)));
        const std::string_view value = engine::Trim(line.substr(colon + 1));
        if (const auto setting = Entered().find(name); setting != Entered().end())
            *setting->second = value;
        else
            try
            {
                PlatformLogic::Set(name, value);
            }
            catch (const std::invalid_argument&)
            {
                throw std::invalid_argument(path + ": the value of " + name + " doesn't fit the setting");
            }
    }
    if (certificateFile.empty())
        return;
    certificateFile = std::filesystem::absolute(path).parent_path() / certificateFile;
    if (!engine::File::Exists(certificateFile))
        throw std::invalid_argument(path + ": there is no certificate file " + certificateFile);
    engine::HttpCall::Trust(certificateFile);
}
