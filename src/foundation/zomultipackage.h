#pragma once

#include "foundation/config/stringsmap.h"

#include <memory>
#include <optional>

/// What sets this package of the client apart: its pictures, and the switches for its review by a store.
class ZoMultiPackage : public engine::Watched
{
public:
    static constexpr char MULTI_PACKAGE_CONF[] = "Update/MultiPackage/MultiPackage";

    ZoMultiPackage();
    static ZoMultiPackage& Get();

    // These give none for a missing key.
    std::optional<std::string> GetMultiPackString(const std::string& key);
    std::optional<std::string> GetMultiPackConfigString(const std::string& key);

    bool IsMultiPackage();

    /// The key to look up. Outside a review the background has a key of its own.
    static std::string GetReleaseBgTextPath(const std::string& key);
    std::optional<std::string> GetMultiPackUpdateBg();
    std::optional<std::string> GetMultiPackHealthyGamePath();
    bool IsAlwaysShowReviewBackground();

private:
    void LoadTextConfig();

    static inline std::unique_ptr<ZoMultiPackage> mInstance;

    StringsMap mMultiPack;
    std::optional<StringsMap> mTextConfig;
};
