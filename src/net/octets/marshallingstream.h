#pragma once

#include "net/octets/marshal.h"
#include "net/octets/octets.h"
#include "script/octetbytes.h"

#include <algorithm>
#include <concepts>
#include <cstring>
#include <stdexcept>

namespace YELK::Common
{

/// The common part of both streams: they write at the end, read on from a position, and can go back to a mark. `Stream`
/// is the stream's own class, which says how a length is written in front of its data (PutLength, TakeLength).
template <class Stream, std::endian ORDER>
class MarshallingStream : public Octets
{
public:
    /// Commit removes the bytes that were read, once there are so many.
    static constexpr int MAXSPARE = 0x4000;

    MarshallingStream() = default;
    explicit MarshallingStream(int capacity) : Octets(capacity) {}
    explicit MarshallingStream(const Octets& other) : Octets(other) {}
    MarshallingStream(const MarshallingStream& other) : Octets(other) {}

    template <class T>
    requires std::is_arithmetic_v<T> Stream& marshal(T value)
    {
        using Bits =
            std::conditional_t<sizeof(T) == 1, std::uint8_t,
                               std::conditional_t<sizeof(T) == 2, std::uint16_t,
                                                  std::conditional_t<sizeof(T) == 4, std::uint32_t, std::uint64_t>>>;
        const Bits bits = InOrder(std::bit_cast<Bits>(value));
        std::memcpy(Append(sizeof bits), &bits, sizeof bits);
        return Self();
    }
    Stream& marshal(View bytes)
    {
        Self().PutLength(bytes.size());
        std::copy(bytes.begin(), bytes.end(), Append(bytes.size()));
        return Self();
    }

    // These names tell scripts, whose numbers have no width, how a value is written: a short has 2 bytes, an int 4 and
    // a long 8.
    Stream& marshal_sbyte(std::int8_t value) { return marshal(value); }
    Stream& marshal_byte(std::uint8_t value) { return marshal(value); }
    Stream& marshal_boolean(bool value) { return marshal(value); }
    Stream& marshal_short(std::int16_t value) { return marshal(value); }
    Stream& marshal_ushort(std::uint16_t value) { return marshal(value); }
    Stream& marshal_int(std::int32_t value) { return marshal(value); }
    Stream& marshal_uint(std::uint32_t value) { return marshal(value); }
    Stream& marshal_long(double value) { return marshal(script::ToInteger<std::int64_t>(value)); }
    Stream& marshal_ulong(double value) { return marshal(script::ToInteger<std::uint64_t>(value)); }
    Stream& marshal_float(float value) { return marshal(value); }
    Stream& marshal_double(double value) { return marshal(value); }
    Stream& marshal_bytes(View bytes) { return marshal(bytes); }
    Stream& marshal_string_single(std::string_view text) { return marshal(Raw(Octets::Encode(text, true))); }
    Stream& marshal_string_double(std::string_view text) { return marshal(Raw(Octets::Encode(text, false))); }

    // Every read throws MarshalException when there are too few bytes left.
    std::int8_t unmarshal_sbyte() { return Take<std::int8_t>(); }
    std::uint8_t unmarshal_byte() { return Take<std::uint8_t>(); }
    std::int16_t unmarshal_short() { return Take<std::int16_t>(); }
    std::uint16_t unmarshal_ushort() { return Take<std::uint16_t>(); }
    std::int32_t unmarshal_int() { return Take<std::int32_t>(); }
    std::uint32_t unmarshal_uint() { return Take<std::uint32_t>(); }
    std::uint64_t unmarshal_64bits() { return Take<std::uint64_t>(); }
    double unmarshal_long() { return static_cast<double>(Take<std::int64_t>()); }
    double unmarshal_ulong() { return static_cast<double>(Take<std::uint64_t>()); }
    float unmarshal_float() { return std::bit_cast<float>(Take<std::uint32_t>()); }
    double unmarshal_double() { return std::bit_cast<double>(Take<std::uint64_t>()); }
    Bytes unmarshal_bytes()
    {
        const View bytes = TakeWithLength();
        return {bytes.begin(), bytes.end()};
    }
    engine::Ref<Octets> unmarshal_Octets() override { return engine::Make<Octets>(TakeWithLength()); }
    void unmarshal_Octets(Octets& target) { target.replace(TakeWithLength()); }
    /// Reads a text. One that is cut off gives a general error, not a MarshalException.
    std::string unmarshal_string_single() { return TakeText(true); }
    std::string unmarshal_string_double() { return TakeText(false); }

    int get_position() const override { return mPos; }
    int position() const { return mPos; }
    /// Sets the read position. Any value is allowed, but reading outside the valid bytes fails.
    int set_position(int position) { return mPos = position; }
    bool eos() const { return mPos == get_size(); }

    Stream& Begin()
    {
        mTranpos = mPos;
        return Self();
    }
    Stream& Rollback()
    {
        mPos = mTranpos;
        return Self();
    }
    Stream& Commit()
    {
        if (mPos >= MAXSPARE && mPos <= get_size())
        {
            erase(0, mPos);
            mPos = 0;
        }
        return Self();
    }
    void reset(bool clearBuffer) override
    {
        Octets::reset(clearBuffer);
        mPos = mTranpos = 0;
    }
    engine::Ref<Octets> Clone() const override
    {
        const auto clone = engine::Make<Stream>(static_cast<const Stream&>(*this));
        clone->mPos = clone->mTranpos = mPos;
        return clone;
    }

protected:
    /// Reads the next bytes.
    View Take(std::size_t size)
    {
        const std::int64_t left = static_cast<std::int64_t>(get_size()) - mPos;
        if (mPos < 0 || left < 0 || static_cast<std::uint64_t>(left) < size) [[unlikely]]
            throw MarshalException();
        const View taken(get_buffer().data() + mPos, size);
        mPos += static_cast<int>(size);
        return taken;
    }

private:
    Stream& Self() { return static_cast<Stream&>(*this); }

    template <std::unsigned_integral T>
    static T InOrder(T value)
    {
        return ORDER == std::endian::native ? value : script::SwapBytes(value);
    }
    template <std::integral T>
    T Take()
    {
        std::make_unsigned_t<T> bits;
        std::memcpy(&bits, Take(sizeof bits).data(), sizeof bits);
        return static_cast<T>(InOrder(bits));
    }
    View TakeWithLength() { return Take(Self().TakeLength()); }
    std::string TakeText(bool isSingle)
    {
        try
        {
            return Octets::Decode(TakeWithLength(), isSingle);
        }
        catch (const std::exception& exception)
        {
            throw std::runtime_error(exception.what());
        }
    }

    int mPos = 0, mTranpos = 0;
};

} // namespace YELK::Common
