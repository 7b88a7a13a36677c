#pragma once

#include "net/octets/marshallingstream.h"

namespace YELK::Common
{

/// Writes and reads little-endian data for scripts. Lengths are plain 32-bit integers.
class OctetsStreamLE : public MarshallingStream<OctetsStreamLE, std::endian::little>
{
public:
    using MarshallingStream::marshal;
    using MarshallingStream::MarshallingStream;

    /// Makes a stream of a buffer's bytes. The buffer is empty afterwards.
    static engine::Ref<OctetsStreamLE> wrap(Octets& buffer)
    {
        const auto stream = engine::Make<OctetsStreamLE>();
        stream->swap(buffer);
        return stream;
    }

    /// Writes a text in the encoding of that name.
    OctetsStreamLE& marshal(std::string_view text, const std::string& charset = "UTF-8");

    /// Reads a byte. Anything but 0 is true.
    bool unmarshal_boolean() { return unmarshal_byte() != 0; }

private:
    friend MarshallingStream;

    void PutLength(std::size_t length) { marshal(static_cast<std::uint32_t>(length)); }
    std::uint32_t TakeLength() { return unmarshal_uint(); }
};

} // namespace YELK::Common
