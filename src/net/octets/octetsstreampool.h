#pragma once

#include "net/octets/octetsstream.h"
#include "net/octets/octetsstreamle.h"

namespace YELK::Common
{

/// The buffers of frames, sorted by capacity, so that a reused one fits without growing. Any thread. Between Get and
/// Release a stream has one owner.
class OctetsStreamPool
{
public:
    /// The capacity class for a frame of that type and payload size.
    static int GetOctetsStreamLength(std::uint32_t type, int minSize);
    static engine::Ref<OctetsStream> Get(std::uint32_t type, int minSize);
    /// Keeps only what came from a pool and has a capacity that was once asked for. Twice is harmless.
    static void Release(engine::Ref<OctetsStream> stream);
    static void Dump();
};

class OctetsStreamLEPool
{
public:
    static engine::Ref<OctetsStreamLE> Get();
    static void Release(const engine::Ref<OctetsStreamLE>& stream);
};

/// A received protocol on its way to the scripts. The stream holds the whole frame: type, length, payload.
struct ProtocolData : engine::Counted
{
    std::uint32_t prtclID = 0;
    engine::Ref<OctetsStream> prtclStream;
};

class ProtocolDataPool
{
public:
    static engine::Ref<ProtocolData> Get();
    /// The record's stream goes back to its own pool.
    static void Release(engine::Ref<ProtocolData> record);
};

} // namespace YELK::Common
