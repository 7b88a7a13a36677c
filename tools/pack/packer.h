#pragma once

#include "tools/pack/bundlerules.h"
#include "tools/pack/convert.h"

#include "engine/assets/assetslot.h"
#include "engine/assets/bundlefile.h"

#include <map>
#include <optional>

struct ScriptPath;

/// Which package the content becomes.
struct PackageOptions
{
    std::int32_t resourceVersion = 1;
    bool isSmall = false;
    /// Adds the test scenes in "Assets/Tools", which no other package has. They find all assets among the built-in
    /// resources.
    bool isForTools = false;
};

/// Turns a folder of readable content into the data with which the game starts. The same content always gives the same
/// bytes.
class Packer
{
public:
    Packer(std::string content, std::string output, PackageOptions package = {});

    /// Whether the content, the packer and the output have not changed since the last packing.
    bool IsCurrent() const;
    /// Packs the content. When something is wrong, it gives false and an error line for each fault, and the old output
    /// stays.
    bool Pack();
    /// Shows again what the last packing warned of, which holds as long as the content.
    void RepeatWarnings() const;

    const std::map<std::string, PackedBundle>& Bundles() const { return mBundles; }

private:
    struct Asset
    {
        std::string text, settings;
        std::string source; // the file in which an author has written its fields
        bool isBuiltIn = false;
        std::optional<engine::BundleWriter::Asset> packed;
        engine::Ref<engine::AssetSlot> slot; // lets others find it while they are packed
    };

    std::string Stamp() const;
    bool PackAll();
    std::map<std::string, std::vector<ScriptPath>> ReadContent();
    void CheckName(const std::string& name);
    std::string PlaceOf(const std::string& path) const;
    std::string NoAsset(const std::string& path, const std::string& separator) const;
    void Check(const std::string& file, const std::vector<ScriptPath>& paths);
    void CheckReferences();
    void Enter(ContentFile file, const std::string& source);
    const engine::BundleWriter::Asset& Packed(const std::string& path);

    void PackAssets();
    void CheckLoaded(const Asset& asset, engine::Object& loaded);
    void SortIntoBundles();
    void FollowReferences();
    void CheckBundles();
    void Check(const PackedBundle& bundle);

    void WriteBundles();
    void WriteBundleMap();
    void WriteBuiltIn();
    void WriteVersions();
    /// The version file for everything that is in the streaming assets so far.
    std::string VersionText(bool withLaterBundles) const;
    void Write(const std::string& name, const std::string& content);
    void DeleteOldOutput();
    void Fail(const std::string& reason);

    std::string mContent, mOutput;
    PackageOptions mPackage;
    std::map<std::string, Asset> mAssets;
    std::map<std::string, PackedBundle> mBundles;
    std::map<std::string, std::string> mBundleOf; // by asset path
    std::map<std::string, std::string> mFiles;    // the output by name
    int mFaults = 0;
};
