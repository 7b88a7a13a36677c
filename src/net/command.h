#pragma once

#include "net/octets/octetsstream.h"

namespace YELK
{

/// A message with the same frame as a protocol, but with its own list of types. The client itself sends and receives
/// only protocols (Protocol).
class Command : public Common::Marshal
{
public:
    explicit Command(int type) : mType(type) {}

    virtual engine::Ref<Command> Clone() const = 0;
    int getCommandType() const { return mType; }

    Common::OctetsStream& Encode(Common::OctetsStream& target) const;
    Common::Octets::Bytes Encode() const;
    /// Reads a command. An unknown type or too few bytes give null and an error line.
    static engine::Ref<Command> Decode(Common::Octets::View bytes);

    /// Enters a type. It throws when the type is entered already.
    static void Register(int type, engine::Ref<Command> prototype);
    static engine::Ref<Command> GetStub(int type);
    static engine::Ref<Command> Create(int type);

private:
    int mType;
};

} // namespace YELK
