#pragma once

#include <cstdint>
#include <string>

namespace engine
{

/// Small values that outlive the run. A key that is missing, or whose value is of another kind, gives the fallback.
/// Integers have 32 bits and other numbers 7 digits: long ids and times in milliseconds are kept as texts.
class Preferences
{
public:
    static std::int32_t GetInt(const std::string& key, std::int32_t fallback = 0);
    static float GetFloat(const std::string& key, float fallback = 0);
    static std::string GetText(const std::string& key, const std::string& fallback = "");
    static void SetInt(const std::string& key, std::int32_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);
    static bool Has(const std::string& key);
    static void Remove(const std::string& key);
    static void Clear();

    /// Writes all values to disk. The file is complete at any moment. Pausing and quitting save too.
    static void Save();
    /// Reads "preferences.json" in the persistent data folder. A damaged file counts as empty.
    static void Load();
};

} // namespace engine
