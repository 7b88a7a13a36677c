/*
 * Turns commands into frames and back, with a table of prototypes keyed by type number. Encode
 * writes the compact type and then the marshalled payload as a nested stream. Decode reads them in
 * the same order, clones the prototype of that type and lets the clone unmarshal the payload, so a
 * type has to be registered before it can be decoded.
 */
#include "net/command.h"

#include "diagnostics/zologman.h"

#include <unordered_map>

namespace YELK
{

using Common::Octets;
using Common::OctetsStream;

namespace
{

std::unordered_map<int, engine::Ref<Command>>& Prototypes()
{
    // Built on first use, so that a registration during static initialisation finds the map ready.
    static std::unordered_map<int, engine::Ref<Command>> prototypes;
    return prototypes;
}

} // namespace

OctetsStream& Command::Encode(OctetsStream& target) const
{
    OctetsStream payload;
    return target.compact_uint32(static_cast<std::uint32_t>(mType)).marshal_OctetsStream(marshal(payload));
}

Octets::Bytes Command::Encode() const
{
    OctetsStream stream;
    return Encode(stream).get_bytes();
}

engine::Ref<Command> Command::Decode(Octets::View bytes)
{
    // Declared outside the try so that the error line can name it; it is still 0 when reading the
    // type itself fails.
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
    // On a duplicate, emplace leaves the first prototype in place.
    if (!Prototypes().emplace(type, std::move(prototype)).second)
        throw std::invalid_argument("a command of type " + std::to_string(type) + " is registered already");
}

engine::Ref<Command> Command::GetStub(int type)
{
    const auto found = Prototypes().find(type);
    return found == Prototypes().end() ? nullptr : found->second;
}

engine::Ref<Command> Command::Create(int type)
{
    const engine::Ref<Command> stub = GetStub(type);
    return stub ? stub->Clone() : nullptr;
}

} // namespace YELK
