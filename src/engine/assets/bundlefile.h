#pragma once

#include "engine/assets/sharedbytes.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

/// An open container: a head, an index in JSON, then the assets' bytes. Damage is thrown as std::runtime_error. Once
/// open, any thread may read, and the file itself may be replaced or deleted.
class BundleFile : public Counted
{
public:
    struct Entry
    {
        std::string path;
        std::string kind;
        std::uint64_t at = 0;
        std::uint64_t size = 0;
        std::uint64_t packed = 0; // bytes in the file when compressed, else 0
        std::vector<std::string> refs;
        std::string settings; // JSON, for pictures and sounds
    };

    explicit BundleFile(const std::string& file);
    BundleFile(const BundleFile&) = delete;
    ~BundleFile() override;

    /// Tells bundles apart, whatever their files are called.
    const std::string& Name() const { return mName; }
    const std::vector<Entry>& Entries() const { return mEntries; }
    /// `StoredBytes` when the entry is not compressed.
    Ref<SharedBytes> Read(const Entry& entry) const;
    void ReadAt(std::uint64_t at, char* to, std::size_t size) const;

private:
    void ReadIndex(std::string_view json);

    int mHandle = -1;
    std::uint64_t mSize = 0;
    std::string mName;
    std::vector<Entry> mEntries;
};

/// Bytes that stand in a container just as they are, so that a stream can let them go and read from there.
struct StoredBytes : SharedBytes
{
    StoredBytes(std::string content, const BundleFile& file, std::uint64_t at)
        : SharedBytes(std::move(content)), file(&file), at(at)
    {
    }

    const Ref<const BundleFile> file;
    const std::uint64_t at;
};

/// Makes a container. The same assets give the same bytes, in whatever order they are added.
class BundleWriter
{
public:
    struct Asset
    {
        std::string path;
        std::string kind;
        std::string content;
        std::vector<std::string> refs;
        std::string settings;
        bool compress = true; // which checks the bytes too; pictures and sounds are compressed already
    };

    explicit BundleWriter(std::string name) : mName(std::move(name)) {}

    void Add(Asset asset) { mAssets.push_back(std::move(asset)); }
    std::string Finish();

private:
    std::string mName;
    std::vector<Asset> mAssets;
};

} // namespace engine
