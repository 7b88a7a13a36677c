#pragma once

#include <string>
#include <string_view>
#include <vector>

/// One bundle: what content/bundles.json says about it, and what was put into it.
struct PackedBundle
{
    std::string name;
    std::string stay = "USE_LIFE";
    std::string state = "CAN_UNLOAD_PACKAGE";
    std::string language = "COMMON";
    bool isLater = false;                  // a small package comes without it, and fetches it while the game runs
    std::vector<std::string> assets;       // in alphabetical order
    std::vector<std::string> dependencies; // all bundles that it needs directly or indirectly, in alphabetical order
};

/// Which asset goes into which bundle:
///
///     [{"take": "Assets/Resources/Config/**", "bundle": "Config.bundle", "stay": "GAME_LIFE"},
///      {"take": "**/*.varne", "bundle": "{file}.bundle"}]
///
/// The first rule that matches takes it. "{file}" is the name without extension. With "builtInAsWell": true the game
/// also has it among its built-in resources, for what is drawn before any bundle. With "later": true a small package
/// leaves the bundle out; the game must get as far as its first script without it.
class BundleRules
{
public:
    explicit BundleRules(std::string_view json);

    /// A new bundle for an asset, still without content. Throws for an asset without a rule.
    PackedBundle Find(const std::string& path) const;

    bool IsBuiltInAsWell(const std::string& path) const { return RuleFor(path).isBuiltInAsWell; }

    /// Whether a path fits a pattern. '*' stands for any part of a name, and "**" also for folders.
    static bool Matches(std::string_view pattern, std::string_view path);

private:
    struct Rule
    {
        std::string take;
        PackedBundle bundle;
        bool isBuiltInAsWell;
        bool hasAllLanguages; // "allLanguages": no language gets a bundle of its own
    };
    const Rule& RuleFor(const std::string& path) const;

    std::vector<Rule> mRules;
};
