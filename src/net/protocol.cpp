/*
 * Turns protocol objects into frames and makes new objects from registered prototypes. Encoding
 * takes two steps: MarshalSelf writes the fields into mPayload, then EncodeSelf puts type, length
 * and payload into the target. Create finds only types that were registered before, which
 * RegisterProtocols does for the two defined here.
 */
#include "net/protocol.h"

#include "diagnostics/zologman.h"
#include "net/io/activeio.h"

#include <unordered_map>

namespace YELK
{

using Common::Octets;
using Common::OctetsStream;

namespace
{

std::unordered_map<int, engine::Ref<Protocol>>& ProtocolPrototypes()
{
    static std::unordered_map<int, engine::Ref<Protocol>> prototypes;
    return prototypes;
}

} // namespace

const OctetsStream& Protocol::MarshalSelf()
{
    // The object keeps this stream between frames, so without the reset the last payload would go
    // out again.
    mPayload.reset(false);
    return marshal(mPayload);
}

OctetsStream& Protocol::EncodeSelf(OctetsStream& target) const
{
    // Writes whatever mPayload holds, so MarshalSelf must have run since the fields last changed.
    return target.compact_uint32(static_cast<std::uint32_t>(mType)).marshal(mPayload.Valid());
}

OctetsStream& Protocol::Encode(OctetsStream& target)
{
    MarshalSelf();
    return EncodeSelf(target);
}

Octets::Bytes Protocol::Encode()
{
    OctetsStream stream;
    return Encode(stream).get_bytes();
}

void Protocol::Register(int type, engine::Ref<Protocol> prototype)
{
    ProtocolPrototypes().emplace(type, std::move(prototype));
}

engine::Ref<Protocol> Protocol::GetStub(int type)
{
    const auto found = ProtocolPrototypes().find(type);
    // This is the shared prototype itself: a change to it shows in later clones.
    return found == ProtocolPrototypes().end() ? nullptr : found->second;
}

engine::Ref<Protocol> Protocol::Create(int type)
try
{
    const engine::Ref<Protocol> stub = GetStub(type);
    // Null also comes from a prototype whose class does not override Clone.
    return stub ? stub->Clone() : nullptr;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogError({"Create protocal error ! type = ", type, "\n", exception.what()});
    return nullptr;
}

engine::Ref<IO::Session> Protocol::Client(IO::GManager& manager)
{
    ZoLogMan::LogMsg("ActiveIO::Client", true);
    return IO::ActiveIO::Open(manager);
}

engine::Ref<IO::Session> Protocol::Server(IO::GManager&)
{
    return nullptr;
}

OctetsStream& KeepAlive::unmarshal(OctetsStream& stream)
{
    code = stream.unmarshal_sbyte();
    return stream;
}

OctetsStream& PingCounter::unmarshal(OctetsStream& stream)
{
    counter = stream.unmarshal_float();
    return stream;
}

void ProtocolList::RegisterProtocols()
{
    Protocol::Register(PingCounter::PROTOCOL_TYPE, engine::Make<PingCounter>());
    Protocol::Register(KeepAlive::PROTOCOL_TYPE, engine::Make<KeepAlive>());
}

} // namespace YELK
