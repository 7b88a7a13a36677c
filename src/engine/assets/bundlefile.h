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
        std::uint64_t packed = 0; // bytes in the file when compressed; otherwise 0
        std::vector<std::string> refs;
        std::string settings; // JSON, for pictures and sounds
    };

    explicit BundleFile(const std::string& file);
    BundleFile(const BundleFile&) = delete;
    BundleFile& operator=(const BundleFile&) = delete;
    ~BundleFile() override;

    /// The bundle's own name, which tells it apart from others whatever the file is called.
    const std::string& Name() const { return mName; }
    const std::vector<Entry>& Entries() const { return mEntries; }
    /// Reads an asset. When it is not compressed, the bytes are `StoredBytes`.
    Ref<SharedBytes> Read(const Entry& entry) const;
    void ReadAt(std::uint64_t at, char* to, std::size_t size) const;

private:
    void ReadIndex(std::string_view json);

    int mHandle = -1;
    std::uint64_t mSize = 0;
    std::string mName;
    std::vector<Entry> mEntries;
};

/// Bytes that are stored uncompressed in a bundle, so that a stream can free them and read them from the file.
struct StoredBytes : SharedBytes
{
    StoredBytes(std::string content, const BundleFile& file, std::uint64_t at)
        : SharedBytes(std::move(content)), file(&file), at(at)
    {
    }

    const Ref<const BundleFile> file;
    const std::uint64_t at;
};

/// Makes a bundle's file. The same assets give the same bytes, whatever the order in which they are added.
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
        bool compress = true; // also checks the content for damage; pictures and sounds are compressed already
    };

    explicit BundleWriter(std::string name) : mName(std::move(name)) {}

    void Add(Asset asset) { mAssets.push_back(std::move(asset)); }
    std::string Finish();

private:
    std::string mName;
    std::vector<Asset> mAssets;
};

} // namespace engine
