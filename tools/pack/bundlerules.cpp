/*
 * Decides which bundle an asset goes into. The constructor reads the rules from JSON, checks them
 * and keeps their order, which matters because RuleFor returns the first one whose pattern
 * matches. Find copies that rule's bundle and completes its name for the single asset, with the
 * file's name and the language.
 */
#include "tools/pack/bundlerules.h"

#include "engine/assets/jsonpacker.h"
#include "engine/assets/nosuch.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <stdexcept>

namespace
{

void CheckMember(const std::string& field, const std::string& value, const std::vector<std::string>& members)
{
    if (std::ranges::find(members, value) == members.end())
        throw std::runtime_error(field + ": " + engine::NoSuch("member", value, members));
}

/// The language of a path: "XX" below a folder "Language_XX", otherwise empty.
std::string LanguageOf(const std::string& path)
{
    constexpr std::string_view FOLDER = "/Language_";
    const std::size_t at = path.find(FOLDER);
    // Without the folder, the search starts at npos and finds nothing either. For
    // "Assets/Language_EN/b.png", at is 6 and end is 18, which leaves the 2 characters from 16 on:
    // "EN".
    const std::size_t end = path.find('/', at == std::string::npos ? at : at + 1);
    return end == std::string::npos ? "" : path.substr(at + FOLDER.size(), end - at - FOLDER.size());
}

} // namespace

BundleRules::BundleRules(std::string_view json)
{
    for (const nlohmann::json& rule : nlohmann::json::parse(json, nullptr, true, true))
    {
        engine::JsonPacker fields(rule);
        PackedBundle bundle;
        std::string take;
        bool isBuiltInAsWell = false, hasAllLanguages = false;
        fields("take", take);
        fields("bundle", bundle.name);
        fields("stay", bundle.stay);
        fields("state", bundle.state);
        fields("language", bundle.language);
        fields("later", bundle.isLater);
        fields("builtInAsWell", isBuiltInAsWell);
        fields("allLanguages", hasAllLanguages);
        fields.Finish();
        if (take.empty())
            fields.Refuse("take", "a rule needs one");
        CheckMember("stay", bundle.stay, {"USE_LIFE", "GAME_LIFE"});
        CheckMember("state", bundle.state,
                    {"CAN_UNLOAD_PACKAGE", "CAN_UNLOAD_DB_PACKAGE", "CAN_UNLOAD_SHADER_PACKAGE",
                     "CAN_UNLOAD_DEPENDENT_PACKAGE"});
        // Find relies on this ending, as it inserts the language in front of it.
        if (!bundle.name.ends_with(".bundle"))
            fields.Refuse("bundle", "a name ends with .bundle, unlike \"" + bundle.name + "\"");
        mRules.push_back({take, std::move(bundle), isBuiltInAsWell, hasAllLanguages});
    }
}

bool BundleRules::Matches(std::string_view pattern, std::string_view path)
{
    if (pattern.empty())
        return path.empty();
    if (pattern.starts_with("**/") && Matches(pattern.substr(3), path))
        return true;
    if (pattern.front() != '*')
        return !path.empty() && path.front() == pattern.front() && Matches(pattern.substr(1), path.substr(1));

    const bool withFolders = pattern.starts_with("**");
    const std::string_view rest = pattern.substr(withFolders ? 2 : 1);
    for (std::size_t i = 0;; ++i)
    {
        if (Matches(rest, path.substr(i)))
            return true;
        if (i == path.size() || (path[i] == '/' && !withFolders))
            return false;
    }
}

const BundleRules::Rule& BundleRules::RuleFor(const std::string& path) const
{
    const auto rule =
        std::find_if(mRules.begin(), mRules.end(), [&](const Rule& one) { return Matches(one.take, path); });
    if (rule == mRules.end())
        throw std::runtime_error("no rule in bundles.json takes it; put it beside others of its kind, or add a rule");
    return *rule;
}

PackedBundle BundleRules::Find(const std::string& path) const
{
    // This is a copy, so the rule keeps its "{file}" for the next asset.
    PackedBundle bundle = RuleFor(path).bundle;
    if (const std::size_t mark = bundle.name.find("{file}"); mark != std::string::npos)
    {
        // The name ends at its first dot: "a/Hero.mod.bytes" gives "Hero".
        const std::string file = path.substr(path.rfind('/') + 1);
        bundle.name.replace(mark, 6, file.substr(0, file.find('.')));
    }
    if (const std::string language = LanguageOf(path); !language.empty() && !RuleFor(path).hasAllLanguages)
    {
        // "Town.bundle" becomes "Town_language_en.bundle", while the language field keeps the
        // folder's spelling, "EN".
        bundle.name.insert(bundle.name.rfind(".bundle"), "_language_" + engine::ToLower(language));
        bundle.language = language;
    }
    return bundle;
}
