#pragma once

#include "engine/core/counted.h"
#include "platform/platforminternal.h"

/// The description of the application's package: "Package/PackageInfo".
class ZoPackageInfo : public engine::Watched
{
public:
    static constexpr char PACKAGE_TYPE_STR[] = "PackageType";
    static constexpr char PACKAGE_CREATE_TIME_STR[] = "PackageCreateTime";
    static constexpr char APP_VERSION_CODE_STR[] = "ZoAppVersionCode";

    std::int32_t ZoAppVersionCode = 0;
    std::string PackageCreateTime;
    /// The kind of the package. A developer's setting goes first, if there is one.
    PACKAGE_TYPE PackageType() const;
    void PackageType(PACKAGE_TYPE type) { mPackageType = type; }

    /// Reads the description, only once. After a wrong line, the values before it stay.
    bool Load();
    /// Sets a value from a line "Key:value". It throws for a wrong value.
    void SetPackageInfo(const std::string& line);
    /// Writes the description to the application's built-in resources. For the packer.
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
    /// Whether the package came without most of its content, which is fetched while the game runs.
    bool IsSmallPackage() const;
    bool IsSmallPackageNoRes() const;
    std::int32_t GetZoAppversionCode() const;

private:
    ZoPackageInfo mPackageInfo;
};
