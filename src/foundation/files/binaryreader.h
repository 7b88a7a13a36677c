#pragma once

#include "engine/core/counted.h"
#include "engine/services/encoding.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>

struct EndOfData : std::runtime_error
{
    EndOfData() : std::runtime_error("the data end before the value does") {}
};

/// Reads little-endian values from a block of bytes, which its owner keeps meanwhile. A value that isn't all there
/// throws EndOfData.
class BinaryReader : public engine::Counted
{
public:
    BinaryReader(std::span<const std::byte> bytes, engine::Encoding encoding)
        : mStart(bytes.data()), mNext(mStart), mEnd(mStart + bytes.size()), mEncoding(encoding)
    {
    }
    /// Keeps the bytes itself.
    BinaryReader(engine::Bytes&& bytes, engine::Encoding encoding)
        : BinaryReader(std::span<const std::byte>(bytes), encoding)
    {
        mKept = std::move(bytes);
    }

    std::int16_t ReadInt16() { return Read<std::int16_t>(); }
    std::int32_t ReadInt32() { return Read<std::int32_t>(); }
    std::uint32_t ReadUInt32() { return Read<std::uint32_t>(); }
    std::int64_t ReadInt64() { return Read<std::int64_t>(); }
    std::uint64_t ReadUInt64() { return Read<std::uint64_t>(); }
    float ReadSingle() { return Read<float>(); }
    /// Reads a bool of one byte. EditSLBinary::LoadBool reads one of four bytes.
    bool ReadBoolean() { return Read<std::uint8_t>() != 0; }
    /// Reads a text behind its length in bytes, which is stored in groups of seven bits. EditSLBinary::LoadString reads
    /// one behind a length of four bytes.
    std::string ReadString();
    /// Reads so many bytes, or fewer when the data end first.
    std::span<const std::byte> ReadBytes(std::size_t count);
    /// The next character, which is not taken; -1 at the end.
    int PeekChar() const;

    std::size_t Length() const { return static_cast<std::size_t>(mEnd - mStart); }
    std::size_t Position() const { return static_cast<std::size_t>(mNext - mStart); }
    /// Goes back to an earlier position.
    void Position(std::size_t at) { mNext = mStart + std::min(at, Length()); }
    std::size_t Remaining() const { return static_cast<std::size_t>(mEnd - mNext); }
    engine::Encoding Encoding() const { return mEncoding; }
    /// Nothing can be read from then on.
    void Close() { mStart = mNext = mEnd = nullptr; }

    /// A number, or a record of floats without gaps.
    template <class T>
    T Read()
    {
        T value;
        if (Remaining() < sizeof value) [[unlikely]]
            throw EndOfData();
        std::memcpy(&value, mNext, sizeof value);
        mNext += sizeof value;
        return value;
    }
    /// Reads a text behind its length in bytes, which takes four bytes. If the data end first, it gives what there is.
    void ReadCountedText(std::string& text);
    /// Whether the data have ever ended within a text or a run of bytes.
    bool WasCutShort() const { return mWasCutShort; }

private:
    std::size_t ReadPrefix();

    const std::byte *mStart, *mNext, *mEnd;
    engine::Encoding mEncoding;
    bool mWasCutShort = false;
    engine::Bytes mKept;
};
