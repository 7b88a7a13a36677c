#pragma once

#include "engine/core/counted.h"
#include "engine/services/encoding.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace YELK::Common
{

class OctetsStream;
class OctetsStreamLE;

/// A buffer of bytes that grows. All frames, keys and payloads of the game server's link are such buffers. A buffer
/// belongs to one thread at a time. Positions count from 0. A position or size outside its storage throws
/// std::out_of_range and changes nothing.
class Octets : public engine::Counted
{
public:
    using Bytes = std::vector<std::uint8_t>;
    using View = std::span<const std::uint8_t>;
    static View Raw(std::span<const std::byte> bytes)
    {
        return {reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()};
    }

    static constexpr int DEFAULT_SIZE = 128;
    static constexpr const char* SINGLE_CHARSET = "ISO-8859-1";
    static constexpr const char* DOUBLE_CHARSET = "UTF-16LE";

    Octets() : Octets(DEFAULT_SIZE) {}
    explicit Octets(int capacity) { reserve(capacity); }
    Octets(const Octets& other) : Octets(other.Valid()) {}
    explicit Octets(View array) { replace(array); }
    Octets(const void* address, int size);
    Octets(View array, int pos, int size) { replace(array, pos, size); }
    Octets(const Octets& other, int pos, int size) { replace(other, pos, size); }
    /// Takes over the array as its storage.
    Octets(Bytes&& array, int length);
    Octets& operator=(const Octets&) = delete;

    /// New storage for that size. Its length is a power of two, at least 16.
    static Bytes roundup(int size);
    /// Makes the storage at least so long. What the buffer holds stays as it is.
    Octets& reserve(int size)
    {
        if (size > get_capacity() || !get_capacity()) [[unlikely]]
            Grow(size);
        return *this;
    }
    /// Sets how many bytes the buffer holds. New ones have any value.
    Octets& resize(int size);
    /// Empties the buffer. A stream reads from the start again.
    Octets& clear()
    {
        reset(false);
        return *this;
    }
    /// Empties the buffer. With `clearBuffer` it frees the storage too.
    virtual void reset(bool clearBuffer)
    {
        if (clearBuffer)
            Bytes().swap(mBuffer);
        mCount = 0;
    }
    int get_size() const { return mCount; }
    int get_capacity() const { return static_cast<int>(mBuffer.size()); }

    /// Holds a copy of these bytes from now on, or of `size` of them from `pos` on.
    Octets& replace(const Octets& other) { return replace(other.Valid()); }
    Octets& replace(View array) { return replace(array, 0, static_cast<int>(array.size())); }
    Octets& replace(View array, int pos, int size);
    Octets& replace(const engine::Bytes& bytes) { return replace(Raw(bytes)); }
    Octets& replace(const Octets& other, int pos, int size) { return replace(View(other.mBuffer), pos, size); }

    Octets& push_back(std::uint8_t byte)
    {
        *Append(1) = byte;
        return *this;
    }
    /// Puts these bytes, or `size` of them from `pos` on, before the byte at `from`.
    Octets& insert(int from, View array) { return insert(from, array, 0, static_cast<int>(array.size())); }
    Octets& insert(int from, const Octets& other) { return insert(from, other.Valid()); }
    Octets& insert(int from, View array, int pos, int size);
    Octets& insert(int from, const Octets& other, int pos, int size)
    {
        return insert(from, View(other.mBuffer), pos, size);
    }
    /// Removes the bytes from `from` on, up to the one before `to`.
    Octets& erase(int from, int to);
    void swap(Octets& other);

    Bytes get_bytes() const { return {mBuffer.begin(), mBuffer.begin() + mCount}; }
    /// The whole storage, which is as long as the capacity.
    const Bytes& get_buffer() const { return mBuffer; }
    std::uint8_t get_byte(int pos) const;
    void set_byte(int pos, std::uint8_t byte);
    /// Where a stream reads next; always 0 for a plain buffer.
    virtual int get_position() const { return 0; }
    int get_remain_size() const { return static_cast<int>(std::int64_t{mCount} - get_position()); }
    /// The address of the byte at the read position, for native callers. It is valid until the buffer grows or is
    /// freed.
    const void* get_buffer_ptr() const;
    /// The valid bytes.
    View Valid() const { return {mBuffer.data(), static_cast<std::size_t>(mCount)}; }
    std::span<std::uint8_t> Valid() { return {mBuffer.data(), static_cast<std::size_t>(mCount)}; }

    // A character takes one byte (SINGLE_CHARSET) or two (DOUBLE_CHARSET). Zero characters at the end are dropped.
    std::string get_string_single(int pos, int len) const;
    std::string get_string_double(int pos, int len) const;
    std::string to_string_single() const { return get_string_single(0, mCount); }
    std::string to_string_double() const { return get_string_double(0, mCount); }
    void set_string_single(std::string_view text) { SetString(Encode(text, true)); }
    void set_string_double(std::string_view text) { SetString(Encode(text, false)); }

    /// The encoding of texts with one byte for each character, or with two.
    static std::string GetEncoding(bool isSingle) { return isSingle ? SINGLE_CHARSET : DOUBLE_CHARSET; }

    /// Makes a buffer that holds the first `length` of these bytes, or all, or a text in an encoding such as "UTF-8".
    static engine::Ref<Octets> wrap(Bytes&& array, int length);
    static engine::Ref<Octets> wrap(Bytes&& array);
    static engine::Ref<Octets> wrap(std::string_view text, const std::string& encodingName);

    /// Compares two buffers. A shorter one comes first, whatever it holds.
    int CompareTo(const Octets& other) const;
    bool Equals(const Octets* other) const { return other && CompareTo(*other) == 0; }
    int GetHashCode() const;
    virtual engine::Ref<Octets> Clone() const { return engine::Make<Octets>(*this); }

    /// This buffer itself. A stream instead reads a buffer with its length in front.
    virtual engine::Ref<Octets> unmarshal_Octets() { return this; }
    engine::Ref<OctetsStream> unmarshal_OctetsStream();
    engine::Ref<OctetsStreamLE> unmarshal_OctetsStreamLE();
    engine::Ref<OctetsStream> to_OctetsStream() const;
    engine::Ref<OctetsStreamLE> to_OctetsStreamLE() const;

    /// Shows on the console how a buffer is filled and changed.
    static void main(const std::vector<std::string>& arguments);
    /// Writes every byte as a number, in one error line.
    void dump() const;

    /// Whether a pool has given the buffer out, so that it has to be returned there.
    bool isFromPool = false;

protected:
    static engine::Bytes Encode(std::string_view text, bool isSingle);
    static std::string Decode(View bytes, bool isSingle);

    /// Makes room for that many more valid bytes, which have to be written at once.
    std::uint8_t* Append(std::size_t size)
    {
        const std::size_t needed = static_cast<std::size_t>(mCount) + size;
        if (needed > mBuffer.size()) [[unlikely]]
            GrowTo(needed);
        std::uint8_t* end = mBuffer.data() + mCount;
        mCount = static_cast<int>(needed);
        return end;
    }

private:
    void GrowTo(std::size_t size);
    void Grow(int size);
    void SetString(const engine::Bytes& encoded);

    Bytes mBuffer;
    int mCount = 0;
};

} // namespace YELK::Common
