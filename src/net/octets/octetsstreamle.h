#pragma once

#include "net/octets/marshallingstream.h"

namespace YELK::Common
{

/// For scripts with little-endian data: lengths are plain 32-bit integers.
class OctetsStreamLE : public MarshallingStream<OctetsStreamLE, std::endian::little>
{
public:
    using MarshallingStream::marshal;
    using MarshallingStream::MarshallingStream;

    /// Takes over the buffer's bytes and leaves it empty.
    static engine::Ref<OctetsStreamLE> wrap(Octets& buffer)
    {
        const auto stream = engine::Make<OctetsStreamLE>();
        stream->swap(buffer);
        return stream;
    }

    /// In the encoding of that name.
    OctetsStreamLE& marshal(std::string_view text, const std::string& charset = "UTF-8");

    /// True for anything but 0.
    bool unmarshal_boolean() { return unmarshal_byte() != 0; }

private:
    friend MarshallingStream;

    void PutLength(std::size_t length) { marshal(static_cast<std::uint32_t>(length)); }
    std::uint32_t TakeLength() { return unmarshal_uint(); }
};

} // namespace YELK::Common
