#pragma once

#include "update/versions/zoversionbase.h"

/// A version for the start-up update and the update before the game.
class ZoUpdateVersion : public ZoVersionBase
{
public:
    /// Whether the application's own version `second` replaces `first`.
    static bool IsFileCopyLess(const ZoVersionBase& first, const ZoVersionBase& second);
    /// Like IsLarge, but always false when the game ids differ.
    static bool IsMultiLarge(const ZoVersionBase& first, const ZoVersionBase& second);
};

/// A version for the in-game update. A small package's list has the same numbers as the server's, but fewer items.
class ZoInGameVersion : public ZoVersionBase
{
public:
    bool NeedComputeDifference(const ZoVersionBase& ver) const override;
};

/// The list of the files that came with the application.
class ZoVersionInResources : public ZoVersionBase
{
public:
    // These two are read only once, and are empty when the application has no such list.
    static ZoVersionInResources& Get();
    /// The list together with the files that a small package leaves for later.
    static ZoVersionInResources& Whole();
    static bool IsAssetExist(const std::string& path);
    /// Forgets both lists. For tests, which change the application.
    static void Forget() { msInstance = msWhole = nullptr; }

    bool FileOpenRead(const std::string& path, ZoTextFile& file) override;

private:
    static engine::Ref<ZoVersionInResources> msInstance, msWhole;
};
