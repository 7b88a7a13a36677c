/*
 * Reads and writes the container format: a head of 24 bytes, a JSON index, then the assets' bytes
 * at multiples of 16. BundleFile's constructor checks the head, the index's checksum and each
 * entry, so Read can rely on an entry's sizes and places. BundleWriter::Finish builds the same
 * layout in memory. Both sides share Head and Check, so a change to either changes the format.
 */
#include "engine/assets/bundlefile.h"

#include <fcntl.h>
#include <nlohmann/json.hpp>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <new>
#include <stdexcept>
#include <system_error>
#include <unordered_set>

namespace engine
{

namespace
{

// Copied to and from the file as it lies in memory, so the order and sizes of the fields are the
// format: 8 + 8 + 4 + 4 bytes without padding.
struct Head
{
    char mark[8] = {'Z', 'B', 'U', 'N', 'D', 'L', 'E', 1}; // the last one is the version
    std::uint64_t fileSize = 0;
    std::uint32_t indexSize = 0;
    std::uint32_t indexCheck = 0;
};
static_assert(sizeof(Head) == 24);

constexpr std::uint64_t ALIGNMENT = 16;
constexpr std::uint64_t BEST_COMPRESSION = 1032; // no zlib stream unpacks to more than that many times its size

// Rounds up to a multiple of 16: 24 becomes 32, and 32 stays.
std::uint64_t Aligned(std::uint64_t at)
{
    return (at + ALIGNMENT - 1) / ALIGNMENT * ALIGNMENT;
}

std::uint32_t Check(std::string_view text)
{
    return static_cast<std::uint32_t>(
        crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size())));
}

std::string Compressed(const std::string& content)
{
    uLongf size = compressBound(content.size());
    std::string packed(size, '\0');
    compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(content.data()),
              content.size(), Z_BEST_COMPRESSION);
    packed.resize(size);
    return packed;
}

} // namespace

// Reading

BundleFile::BundleFile(const std::string& file)
    : mHandle(::open(file.c_str(), O_RDONLY | O_CLOEXEC)) // NOLINT: the system's own interface
{
    if (mHandle < 0)
        throw std::system_error(errno, std::generic_category());
    // A constructor that throws gets no destructor call, so the handle must be closed here.
    try
    {
        struct stat status
        {
        };
        ::fstat(mHandle, &status);
        mSize = static_cast<std::uint64_t>(status.st_size);

        Head head;
        const Head wanted;
        if (mSize < sizeof head)
            throw std::runtime_error("it is cut short");
        ReadAt(0, reinterpret_cast<char*>(&head), sizeof head);
        if (std::memcmp(head.mark, wanted.mark, sizeof head.mark) != 0)
            throw std::runtime_error("it is no bundle of this version");
        // The size was checked above, so the subtraction cannot wrap. The limit also bounds the
        // string allocated for the index.
        if (head.fileSize != mSize || head.indexSize > mSize - sizeof head)
            throw std::runtime_error("it is cut short");

        std::string index(head.indexSize, '\0');
        ReadAt(sizeof head, index.data(), index.size());
        if (Check(index) != head.indexCheck)
            throw std::runtime_error("its index is damaged");
        ReadIndex(index);
    }
    catch (...)
    {
        ::close(mHandle);
        throw;
    }
}

BundleFile::~BundleFile()
{
    ::close(mHandle);
}

void BundleFile::ReadIndex(std::string_view text)
{
    const nlohmann::json index = nlohmann::json::parse(text);
    index.at("name").get_to(mName);
    std::unordered_set<std::string_view> paths;
    // The set holds views into the entries' strings. Without the reserve, a growing vector would
    // move the strings, and the views of short ones would point nowhere.
    mEntries.reserve(index.at("assets").size());
    for (const nlohmann::json& asset : index.at("assets"))
    {
        Entry& entry = mEntries.emplace_back();
        asset.at("path").get_to(entry.path);
        asset.at("kind").get_to(entry.kind);
        using Whole = const std::uint64_t&; // refuses any other number
        entry.at = asset.at("at").get_ref<Whole>();
        entry.size = asset.at("size").get_ref<Whole>();
        if (const auto packed = asset.find("packed"); packed != asset.end())
            entry.packed = packed->get_ref<Whole>();
        if (const auto refs = asset.find("refs"); refs != asset.end())
            refs->get_to(entry.refs);
        if (const auto settings = asset.find("settings"); settings != asset.end())
            entry.settings = settings->dump();

        const std::uint64_t stored = entry.packed ? entry.packed : entry.size;
        // Subtracting after the first test avoids a sum that could wrap: in a file of 1000 bytes,
        // 20 bytes at 990 fail because 20 > 10. The compression limit stops a damaged size from
        // making Read allocate far too much: 10 stored bytes may claim to unpack to 11351 at most.
        // A path that occurs twice is refused too.
        if (entry.at > mSize || stored > mSize - entry.at || entry.size / BEST_COMPRESSION > stored ||
            !paths.insert(entry.path).second)
            throw std::runtime_error("its index is wrong about " + entry.path);
    }
}

// pread may give fewer bytes than asked, so it is repeated for the rest. It takes the place as an
// argument and moves no shared position, so several threads can read at once.
void BundleFile::ReadAt(std::uint64_t at, char* to, std::size_t size) const
{
    while (size > 0)
    {
        const ssize_t count = ::pread(mHandle, to, size, static_cast<off_t>(at));
        if (count < 0 && errno == EINTR)
            continue;
        if (count < 0)
            throw std::system_error(errno, std::generic_category());
        if (count == 0)
            throw std::runtime_error("the bundle was cut");
        at += static_cast<std::uint64_t>(count);
        to += count;
        size -= static_cast<std::size_t>(count);
    }
}

Ref<SharedBytes> BundleFile::Read(const Entry& entry) const
{
    std::string stored(entry.packed ? entry.packed : entry.size, '\0');
    ReadAt(entry.at, stored.data(), stored.size());
    if (!entry.packed)
        return Make<StoredBytes>(std::move(stored), *this, entry.at);

    std::string content(entry.size, '\0');
    uLongf size = content.size();
    const int result = uncompress(reinterpret_cast<Bytef*>(content.data()), &size,
                                  reinterpret_cast<const Bytef*>(stored.data()), stored.size());
    // Lack of memory says nothing about the file, so it is not reported as damage.
    if (result == Z_MEM_ERROR)
        throw std::bad_alloc();
    if (result != Z_OK || size != content.size())
        throw std::runtime_error("its bytes are damaged");
    return Make<SharedBytes>(std::move(content));
}

// Writing

std::string BundleWriter::Finish()
{
    std::sort(mAssets.begin(), mAssets.end(), [](const Asset& a, const Asset& b) { return a.path < b.path; });

    nlohmann::ordered_json index = {{"name", mName}, {"assets", nlohmann::json::array()}};
    std::vector<std::string> bodies;
    for (const Asset& asset : mAssets)
    {
        std::string body = asset.compress ? Compressed(asset.content) : asset.content;
        // The 0 only holds the field's place in the order; the loop below puts in the real number.
        nlohmann::ordered_json entry = {{"path", asset.path}, {"kind", asset.kind}, {"at", 0}};
        entry["size"] = asset.content.size();
        if (asset.compress)
            entry["packed"] = body.size();
        if (!asset.refs.empty())
            entry["refs"] = asset.refs;
        if (!asset.settings.empty())
            entry["settings"] = nlohmann::json::parse(asset.settings);
        index["assets"].push_back(std::move(entry));
        bodies.push_back(std::move(body));
    }

    // The places stand in the index, whose size moves them: repeat until they agree.
    std::string text;
    // An example with one asset: the first round puts it at 32, and the index takes 200 bytes. The
    // second puts it at 224, one digit more, so 201 bytes. The third puts it at 240, the text
    // stays at 201, and the loop ends.
    for (std::uint64_t indexSize = 0;; indexSize = text.size())
    {
        std::uint64_t at = Aligned(sizeof(Head) + indexSize);
        for (std::size_t i = 0; i < bodies.size(); ++i)
        {
            index["assets"][i]["at"] = at;
            at = Aligned(at + bodies[i].size());
        }
        text = index.dump();
        if (text.size() == indexSize)
            break;
    }

    Head head;
    head.indexSize = static_cast<std::uint32_t>(text.size());
    head.indexCheck = Check(text);
    std::string file(sizeof head, '\0');
    file += text;
    for (const std::string& body : bodies)
    {
        // Pads just as the loop above counted, so each body lands at the place given in its index
        // entry.
        file.resize(Aligned(file.size()), '\0');
        file += body;
    }
    head.fileSize = file.size();
    std::memcpy(file.data(), &head, sizeof head);
    return file;
}

} // namespace engine
