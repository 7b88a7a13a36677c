#include "platform/platformlogic.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/enumname.h"
#include "engine/core/file.h"
#include "engine/core/type.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "platform/buildsettings.h"
#include "platform/platformrequest.h"
#include "platform/platformsettings.h"

#include <algorithm>
#include <stdexcept>
#include <system_error>

namespace
{

template <class T>
T Convert(std::string_view text)
{
    if constexpr (std::is_enum_v<T>)
        return static_cast<T>(Convert<std::underlying_type_t<T>>(text));
    else if constexpr (std::is_same_v<T, std::string>)
        return T(text);
    else if constexpr (std::is_same_v<T, std::optional<std::string>>)
        return text.empty() ? std::nullopt : T(text);
    else if (text.empty())
        return T();
    else if (const std::optional<T> value = engine::Read<T>(text))
        return *value;
    else
        throw std::invalid_argument("this value doesn't fit the setting");
}

/// A line as the log may show it. Of a secret setting it has only the name, even when the colon is missing.
std::string ShownSetting(const std::string& line)
{
    const std::string_view text = engine::Trim(line);
    if (text.starts_with("AppId") || text.starts_with("RequestPlatformUserInfoKey") ||
        text.starts_with("RequestPlatformLoginInfoKey") || BuildSettings::StartsWithName(text))
        return {text.begin(), std::ranges::find_if_not(text, [](unsigned char c) { return std::isalnum(c); })};
    return WithShownAddresses(line);
}

/// Reports a wrong line, on the console too: the log is mostly off until this file has switched it on.
void ReportBadLine(const std::string& shown)
{
    const std::string text = "Set Debug Info Error, line = " + shown;
    ZoLogMan::LogError(text);
    if (ZoLogMan::LogType() != LOG_TYPE::LOG_FILE_AND_CONSOLE)
        engine::Console::Error(text);
}

} // namespace

std::string& PlatformInternal::DEBUG_CONFIG_FILE()
{
    static std::string path = ZoEngineRoot::PersistentDataPath() + "/debugconf.txt";
    return path;
}

bool PlatformLogic::Set(std::string_view name, std::string_view value)
{
    HOOK(name, value);
    bool found = false;
    const auto setIfNamed = [&](const char* candidate, auto& setting)
    {
        if (name != candidate)
            return;
        setting = Convert<std::remove_reference_t<decltype(setting)>>(engine::Trim(value));
        found = true;
    };
    ForEachPlatformSetting(setIfNamed);
    ForEachInternalSetting(setIfNamed);
    return found;
}

void PlatformLogic::LoadInfo()
{
    HOOK_VOID();
    ModifyPlatformIfDevelopment();
    LoadDebugInfo();
}

void PlatformLogic::ModifyPlatformIfDevelopment()
{
    HOOK_VOID();
    if (Platform::GameID == GAME_ID::KALMIRE_ZM_PC)
        return;
    const std::string id = engine::EnumName(Platform::GameID);
    if (engine::Application::isDebugBuild)
        ZoLogMan::LogMsg("This is Development Package~~~~~~~~~~~~~~~~~~~~~");
    else if (id.find("PC") == std::string::npos)
        return;
    Platform::LogType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
    Platform::EnableLuaDebug = true;
    PlatformInternal::IsDebugMode = true;
}

void PlatformLogic::LoadDebugInfo()
{
    HOOK_VOID();
    std::string text;
    try
    {
        text = engine::DecodeFile(engine::AsBytes(engine::File::ReadAll(PlatformInternal::DEBUG_CONFIG_FILE())));
    }
    catch (const std::system_error&)
    {
        return; // as a rule there is none
    }
    PlatformInternal::IsDebugMode = true;
    std::replace(text.begin(), text.end(), '\r', '\n');
    for (const std::string_view line : engine::Split(text, '\n', true))
        SetDebugInfo(std::string(line));
}

bool PlatformLogic::SetDebugInfo(const std::string& line)
{
    HOOK(line);
    const std::size_t colon = line.find(':');
    const std::string_view name = std::string_view(line).substr(0, colon);
    const std::string shown = ShownSetting(line);
    ZoLogMan::LogMsg({"SetDebugInfo line = ", shown});
    if (colon == std::string::npos)
    {
        ReportBadLine(shown);
        return false;
    }
    try
    {
        Set(name, std::string_view(line).substr(colon + 1));
    }
    catch (const std::invalid_argument&)
    {
        ReportBadLine(shown);
    }
    return true;
}

void PlatformLogic::SkipShowLogoAndHealth()
{
    HOOK_VOID();
    PlatformInternal::ZoLogoShowTime = 0;
    PlatformInternal::ZoHealthShowTime = 0;
}

bool PlatformLogic::UseResourceAsset()
{
    HOOK();
    return PlatformInternal::UseLocalData;
}

bool PlatformLogic::IsAssetLoadFromResource(const std::string& assetPath)
{
    HOOK(assetPath);
    if (!PlatformInternal::UseLocalData)
        return false;
    return assetPath.starts_with("Assets&Resources&Config&Language&") ||
           assetPath.starts_with("Assets&Resources&Config&UIData&") ||
           assetPath.starts_with("Assets&Resources&Data&") ||
           (assetPath.starts_with("Assets&Resources&MapRes&") && assetPath.find("&data&") != std::string::npos);
}
