#pragma once

#include "engine/core/counted.h"
#include "platform/platforminternal.h"

/// What the application's package says of itself: "Package/PackageInfo".
class ZoPackageInfo : public engine::Watched
{
public:
    static constexpr char PACKAGE_TYPE_STR[] = "PackageType";
    static constexpr char PACKAGE_CREATE_TIME_STR[] = "PackageCreateTime";
    static constexpr char APP_VERSION_CODE_STR[] = "ZoAppVersionCode";

    std::int32_t ZoAppVersionCode = 0;
    std::string PackageCreateTime;
    /// The developer's switch, when it is set.
    PACKAGE_TYPE PackageType() const;
    void PackageType(PACKAGE_TYPE type) { mPackageType = type; }

    /// Only once. After a bad line the values of those before it stay.
    bool Load();
    /// "Key:value"; throws for a value that doesn't parse.
    void SetPackageInfo(const std::string& line);
    /// Into the application's built-in resources; for the packer.
    bool Save() const;
    std::string ToString() const;

private:
    PACKAGE_TYPE mPackageType = PACKAGE_TYPE::NORMAL_PACKAGE;
    bool mIsLoaded = false;
};

class ZoPackageMan : public engine::Watched
{
public:
    void Init();
    /// It ships without most of the content, and fetches that while the game runs.
    bool IsSmallPackage() const;
    bool IsSmallPackageNoRes() const;
    std::int32_t GetZoAppversionCode() const;

private:
    ZoPackageInfo mPackageInfo;
};
