#pragma once

#include "engine/services/encoding.h"
#include "foundation/files/bytesink.h"

#include <cstdint>

/// Writes little-endian values into a sink.
class BinaryWriter : public engine::Counted
{
public:
    BinaryWriter(engine::Ref<ByteSink> sink, engine::Encoding encoding) : mSink(std::move(sink)), mEncoding(encoding) {}

    void Write(bool value) { Write(static_cast<std::uint8_t>(value)); } // one byte
    void Write(std::uint8_t value) { WriteValue(value); }
    void Write(std::int16_t value) { WriteValue(value); }
    void Write(std::int32_t value) { WriteValue(value); }
    void Write(std::uint32_t value) { WriteValue(value); }
    void Write(std::int64_t value) { WriteValue(value); }
    void Write(float value) { WriteValue(value); }
    void Write(std::span<const std::byte> bytes) { mSink->Write(bytes); } // without a length in front
    /// Writes a text behind its length in bytes, which is stored in groups of seven bits. EditSLBinary::SaveString
    /// writes one behind a length of four bytes.
    void Write(std::string_view text);
    void Write(const char*) = delete; // would be a bool

    engine::Encoding Encoding() const { return mEncoding; }
    void Close() { mSink->Close(); }

    /// A number, or a record of floats without gaps.
    template <class T>
    void WriteValue(const T& value)
    {
        mSink->Write(std::as_bytes(std::span(&value, 1)));
    }

private:
    engine::Ref<ByteSink> mSink;
    engine::Encoding mEncoding;
};
