#pragma once

#include "net/octets/octetsstream.h"

namespace YELK
{

/// A message with a registry of its own and the same frame.
class Command : public Common::Marshal
{
public:
    explicit Command(int type) : mType(type) {}

    virtual engine::Ref<Command> Clone() const = 0;
    int getCommandType() const { return mType; }

    Common::OctetsStream& Encode(Common::OctetsStream& target) const;
    Common::Octets::Bytes Encode() const;
    /// None, and an error line, for an unknown type or too few bytes.
    static engine::Ref<Command> Decode(Common::Octets::View bytes);

    /// A type that is taken is an error.
    static void Register(int type, engine::Ref<Command> prototype);
    static engine::Ref<Command> GetStub(int type);
    static engine::Ref<Command> Create(int type);

private:
    int mType;
};

} // namespace YELK
