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
    /// For the test scenes in "Assets/Tools", which no other package has: they find all assets built in.
    bool isForTools = false;
};

/// Turns a folder of readable content into what the game starts from. The same content gives the same bytes.
class Packer
{
public:
    Packer(std::string content, std::string output, PackageOptions package = {});

    /// Whether content, packer and output are as the last packing left them.
    bool IsCurrent() const;
    /// False, with an error line for each fault and the old output kept, when something is wrong.
    bool Pack();

    const std::map<std::string, PackedBundle>& Bundles() const { return mBundles; }

private:
    struct Asset
    {
        std::string text, settings;
        bool isBuiltIn = false;
        std::optional<engine::BundleWriter::Asset> packed;
        engine::Ref<engine::AssetSlot> slot; // so that others find it while they are packed
    };

    std::string Stamp() const;
    void ReadContent();
    void CheckName(const std::string& name);
    void Check(const std::string& file, const std::vector<ScriptPath>& paths);
    void Enter(ContentFile file);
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
    /// Of the files that stand in the streaming assets so far.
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
