#include "net/protocol.h"

#include "diagnostics/zologman.h"
#include "net/activeio.h"

#include <unordered_map>

namespace YELK
{

using Common::Octets;
using Common::OctetsStream;

namespace
{

template <class T>
using Registry = std::unordered_map<int, engine::Ref<T>>;

Registry<Protocol>& Protocols()
{
    static Registry<Protocol> registry;
    return registry;
}

Registry<Command>& Commands()
{
    static Registry<Command> registry;
    return registry;
}

template <class T>
engine::Ref<T> Find(const Registry<T>& registry, int type)
{
    const auto found = registry.find(type);
    return found == registry.end() ? nullptr : found->second;
}

OctetsStream& PutFrame(OctetsStream& target, int type, const Octets& payload)
{
    return target.compact_uint32(static_cast<std::uint32_t>(type)).marshal(payload);
}

} // namespace

const OctetsStream& Protocol::MarshalSelf()
{
    mPayload.reset(false);
    return marshal(mPayload);
}

OctetsStream& Protocol::EncodeSelf(OctetsStream& target) const
{
    return PutFrame(target, mType, mPayload);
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
    Protocols().emplace(type, std::move(prototype));
}

engine::Ref<Protocol> Protocol::GetStub(int type)
{
    return Find(Protocols(), type);
}

engine::Ref<Protocol> Protocol::Create(int type)
try
{
    const engine::Ref<Protocol> stub = GetStub(type);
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

OctetsStream& Command::Encode(OctetsStream& target) const
{
    OctetsStream payload;
    return PutFrame(target, mType, marshal(payload));
}

Octets::Bytes Command::Encode() const
{
    OctetsStream stream;
    return Encode(stream).get_bytes();
}

engine::Ref<Command> Command::Decode(Octets::View bytes)
{
    int type = 0;
    try
    {
        OctetsStream stream{Octets(bytes)};
        type = static_cast<int>(stream.uncompact_uint32());
        const engine::Ref<OctetsStream> payload = stream.unmarshal_OctetsStream();
        engine::Ref<Command> command = Create(type);
        if (command)
            command->unmarshal(*payload);
        else
            ZoLogMan::LogError({"Command type ", type, " not found"});
        return command;
    }
    catch (const Common::MarshalException&)
    {
        ZoLogMan::LogError({"Command decode error, type ", type});
        return nullptr;
    }
}

void Command::Register(int type, engine::Ref<Command> prototype)
{
    if (!Commands().emplace(type, std::move(prototype)).second)
        throw std::invalid_argument("a command of type " + std::to_string(type) + " is registered already");
}

engine::Ref<Command> Command::GetStub(int type)
{
    return Find(Commands(), type);
}

engine::Ref<Command> Command::Create(int type)
{
    const engine::Ref<Command> stub = GetStub(type);
    return stub ? stub->Clone() : nullptr;
}

} // namespace YELK
