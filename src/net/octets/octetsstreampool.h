#pragma once

#include "net/octets/octetsstream.h"
#include "net/octets/octetsstreamle.h"

namespace YELK::Common
{

/// Keeps the buffers of frames by their capacity, so that one that is used again need not grow. Any thread may use it.
/// Between Get and Release a stream has one owner.
class OctetsStreamPool
{
public:
    /// The capacity for a frame with that type and payload size.
    static int GetOctetsStreamLength(std::uint32_t type, int minSize);
    /// An empty stream for a frame with that type and a payload of `minSize` bytes. Release takes it back.
    static engine::Ref<OctetsStream> Get(std::uint32_t type, int minSize);
    /// Takes a stream back. Only streams from a pool are kept, if their capacity was once asked for. Returning one
    /// twice does no harm.
    static void Release(engine::Ref<OctetsStream> stream);
    static void Dump();
};

/// The same for little-endian streams, for scripts: the client's own frames come from OctetsStreamPool.
class OctetsStreamLEPool
{
public:
    static engine::Ref<OctetsStreamLE> Get();
    static void Release(const engine::Ref<OctetsStreamLE>& stream);
};

/// A received protocol on its way to the scripts. The stream has the whole frame: type, length and payload.
struct ProtocolData : engine::Counted
{
    std::uint32_t prtclID = 0;
    engine::Ref<OctetsStream> prtclStream;
};

class ProtocolDataPool
{
public:
    static engine::Ref<ProtocolData> Get();
    /// Takes a record back. Its stream goes back to its own pool.
    static void Release(engine::Ref<ProtocolData> record);
};

} // namespace YELK::Common
