#pragma once

#include "update/versions/zoversionbase.h"

/// As the start-up and the before-game updater see a version.
class ZoUpdateVersion : public ZoVersionBase
{
public:
    /// Whether the second, the application's own, takes the place of the first.
    static bool IsFileCopyLess(const ZoVersionBase& first, const ZoVersionBase& second);
    /// IsLarge, but never across game ids.
    static bool IsMultiLarge(const ZoVersionBase& first, const ZoVersionBase& second);
};

/// As the in-game updater sees one: a small package's list has the server's numbers, but fewer items.
class ZoInGameVersion : public ZoVersionBase
{
public:
    bool NeedComputeDifference(const ZoVersionBase& ver) const override;
};

/// The list of what was shipped with the application.
class ZoVersionInResources : public ZoVersionBase
{
public:
    // Read once; empty when the application has none.
    static ZoVersionInResources& Get();
    /// With what a small package leaves for later.
    static ZoVersionInResources& Whole();
    static bool IsAssetExist(const std::string& path);
    /// For tests, each of which has an application of its own.
    static void Forget() { msInstance = msWhole = nullptr; }

    bool FileOpenRead(const std::string& path, ZoTextFile& file) override;

private:
    static engine::Ref<ZoVersionInResources> msInstance, msWhole;
};
