#pragma once

#include "net/octets/marshallingstream.h"

namespace YELK::Common
{

/// The wire encoding of the game server's protocol: big-endian numbers, lengths and types as compact integers.
class OctetsStream : public MarshallingStream<OctetsStream, std::endian::big>
{
public:
    using MarshallingStream::marshal;
    using MarshallingStream::MarshallingStream;

    Octets& marshal_Octets(const Octets& octets) { return marshal(octets); }
    OctetsStream& marshal_OctetsStream(const OctetsStream& stream)
    {
        return marshal(static_cast<const Octets&>(stream));
    }
    /// All valid bytes, wherever a stream's position is.
    OctetsStream& marshal(const Octets& octets);
    OctetsStream& marshal(const Marshal& object) { return object.marshal(*this); }
    /// Nothing, unless it is a buffer or can marshal itself.
    OctetsStream& marshal(const engine::Counted& object);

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

    /// True for 1 alone.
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
    const std::uint8_t* TakeCompact()
    {
        const std::uint8_t* first = Take(1).data();
        Take(script::CompactSize(*first) - 1);
        return first;
    }
    void PutLength(std::size_t length) { compact_sint32(static_cast<std::int32_t>(length)); }
    std::uint32_t TakeLength() { return uncompact_uint32(); }
};

} // namespace YELK::Common
