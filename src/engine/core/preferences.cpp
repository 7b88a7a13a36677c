/*
 * Keeps small settings as one JSON object in memory. The getters and setters work on that object
 * alone, so a change reaches the disk by Save and is dropped if Load runs first, because Load
 * replaces the whole object by what the file holds.
 */
#include "engine/core/preferences.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace engine
{

namespace
{

nlohmann::json values = nlohmann::json::object();

std::string Path()
{
    return Application::PersistentDataFolder() + "/preferences.json";
}

template <class T>
T Get(const std::string& key, const T& fallback, bool (nlohmann::json::*isKind)() const noexcept)
{
    const auto found = values.find(key);
    // The kind is checked before the conversion, which would throw for a text read as a number. A
    // whole number stored by SetInt is not of the float kind, so GetFloat gives the fallback for
    // it.
    return found != values.end() && ((*found).*isKind)() ? found->template get<T>() : fallback;
}

} // namespace

std::int32_t Preferences::GetInt(const std::string& key, std::int32_t fallback)
{
    return Get(key, fallback, &nlohmann::json::is_number_integer);
}

float Preferences::GetFloat(const std::string& key, float fallback)
{
    return Get(key, fallback, &nlohmann::json::is_number_float);
}

std::string Preferences::GetText(const std::string& key, const std::string& fallback)
{
    return Get(key, fallback, &nlohmann::json::is_string);
}

void Preferences::SetInt(const std::string& key, std::int32_t value)
{
    values[key] = value;
}

void Preferences::SetFloat(const std::string& key, float value)
{
    values[key] = value;
}

void Preferences::SetText(const std::string& key, const std::string& value)
{
    values[key] = value;
}

bool Preferences::Has(const std::string& key)
{
    return values.contains(key);
}

void Preferences::Remove(const std::string& key)
{
    values.erase(key);
}

void Preferences::Clear()
{
    values.clear();
}

void Preferences::Save()
{
    // Without a folder, Path would point to the root of the file system.
    if (Application::PersistentDataFolder().empty())
        return;
    try
    {
        Folders::Create(Application::PersistentDataFolder());
        // Text that is not valid UTF-8 gets replacement characters; by default dump would throw
        // and nothing would be saved.
        File::Store(Path(), values.dump(1, ' ', false, nlohmann::json::error_handler_t::replace) + '\n');
    }
    catch (const std::exception& exception)
    {
        Console::Error("preferences are not saved: " + Path() + ": " + exception.what());
    }
}

void Preferences::Load()
{
    std::ifstream in(Path(), std::ios::binary);
    // With false as its last argument, parse gives a discarded value for bad input and doesn't
    // throw. That value is no object, so the check below catches it. A missing file gives an empty
    // object without a warning.
    values = in ? nlohmann::json::parse(in, nullptr, false) : nlohmann::json::object();
    if (!values.is_object())
    {
        Console::Warning("damaged preferences count as empty: " + Path());
        values = nlohmann::json::object();
    }
}

} // namespace engine
