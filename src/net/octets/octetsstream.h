#pragma once

#include "net/octets/marshallingstream.h"

namespace YELK::Common
{

/// Writes and reads the data of the game server's protocols: numbers are big-endian, lengths and types are compact
/// integers.
class OctetsStream : public MarshallingStream<OctetsStream, std::endian::big>
{
public:
    using MarshallingStream::marshal;
    using MarshallingStream::MarshallingStream;

    // Both write a buffer with its length in front.
    Octets& marshal_Octets(const Octets& octets) { return marshal(octets); }
    OctetsStream& marshal_OctetsStream(const OctetsStream& stream)
    {
        return marshal(static_cast<const Octets&>(stream));
    }

    /// Writes a buffer with its length in front. All its valid bytes are written, whatever its read position is.
    OctetsStream& marshal(const Octets& octets);
    OctetsStream& marshal(const Marshal& object) { return object.marshal(*this); }
    /// Writes a buffer, or an object that can marshal itself. Any other object is ignored.
    OctetsStream& marshal(const engine::Counted& object);

    // Small numbers take one byte, the largest ones five.
    OctetsStream& compact_uint32(std::uint32_t value)
    {
        std::uint8_t bytes[script::LARGEST_COMPACT];
        return Put(bytes, script::WriteCompactUnsigned(bytes, value));
    }
    OctetsStream& compact_sint32(std::int32_t value)
    {
        std::uint8_t bytes[script::LARGEST_COMPACT];
        return Put(bytes, script::WriteCompactSigned(bytes, value));
    }
    std::uint32_t uncompact_uint32() { return script::ReadCompactUnsigned(TakeCompact()); }
    std::int32_t uncompact_int32() { return script::ReadCompactSigned(TakeCompact()); }

    /// Reads a byte. Only 1 is true.
    bool unmarshal_boolean() { return unmarshal_byte() == 1; }

private:
    friend MarshallingStream;

    OctetsStream& Put(const std::uint8_t* bytes, std::size_t size)
    {
        // Sizes that the compiler knows are plain stores; mostly there are one or two bytes.
        if (size == 1)
            std::memcpy(Append(1), bytes, 1);
        else if (size == 2)
            std::memcpy(Append(2), bytes, 2);
        else
            std::memcpy(Append(size), bytes, size);
        return *this;
    }
    /// One that is cut off stays unread, but for the mark in front of the largest ones.
    const std::uint8_t* TakeCompact()
    {
        const std::uint8_t* first = Take(1).data();
        std::size_t left = script::CompactSize(*first) - 1;
        if (left > 0 && left + 1 < script::LARGEST_COMPACT)
        {
            set_position(position() - 1);
            ++left;
        }
        Take(left);
        return first;
    }
    void PutLength(std::size_t length) { compact_sint32(static_cast<std::int32_t>(length)); }
    std::uint32_t TakeLength() { return uncompact_uint32(); }
};

} // namespace YELK::Common
