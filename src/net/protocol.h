#pragma once

#include "net/octets/octetsstream.h"

namespace YELK
{

namespace IO
{
class GManager;
class Session;
} // namespace IO

/// A message to or from the game server. It is sent as a frame: compact type, compact length, payload. Scripts write
/// and read most protocols themselves, and these never become an object of this class.
class Protocol : public Common::Marshal
{
public:
    explicit Protocol(int type = 0) : mType(type) {}

    virtual engine::Ref<Protocol> Clone() const { return nullptr; }
    /// Writes the fields of the payload, without type and length.
    Common::OctetsStream& marshal(Common::OctetsStream& stream) const override { return stream; }
    Common::OctetsStream& unmarshal(Common::OctetsStream& stream) override { return stream; }
    int getProtocolType() const { return mType; }
    /// Sets the fields back to their defaults.
    virtual void Reset() {}
    virtual int PriorPolicy() const { return 0; }
    /// Whether a frame of that size may be sent.
    virtual bool SizePolicy(int) const { return true; }

    /// Writes the frame at the end of a stream.
    Common::OctetsStream& Encode(Common::OctetsStream& target);
    Common::Octets::Bytes Encode();
    // These do the same in two steps, for callers that need the payload's size first.
    const Common::OctetsStream& MarshalSelf();
    Common::OctetsStream& EncodeSelf(Common::OctetsStream& target) const;

    /// Enters the prototype of a type. If there is one already, that stays.
    static void Register(int type, engine::Ref<Protocol> prototype);
    static engine::Ref<Protocol> GetStub(int type);
    /// A clone of the type's prototype; null when there is none.
    static engine::Ref<Protocol> Create(int type);

    /// Opens a connection to the manager's host, and waits for it.
    static engine::Ref<IO::Session> Client(IO::GManager& manager);
    /// Gives null: the client never listens.
    static engine::Ref<IO::Session> Server(IO::GManager&);

private:
    int mType;
    Common::OctetsStream mPayload; // used again for every frame
};

struct ProtocolType
{
    static constexpr int PROTOCOL_PINGCOUNTER = 116;
    static constexpr int PROTOCOL_KEEPALIVE = 97;
};

class KeepAlive : public Protocol
{
public:
    static constexpr int PROTOCOL_TYPE = ProtocolType::PROTOCOL_KEEPALIVE;

    explicit KeepAlive(std::int8_t code = 0) : Protocol(PROTOCOL_TYPE), code(code) {}

    std::int8_t code;

    engine::Ref<Protocol> Clone() const override { return engine::Make<KeepAlive>(code); }
    Common::OctetsStream& marshal(Common::OctetsStream& stream) const override { return stream.marshal(code); }
    Common::OctetsStream& unmarshal(Common::OctetsStream& stream) override;
    void Reset() override { code = 0; }
    bool SizePolicy(int size) const override { return size < 17; }
};

class PingCounter : public Protocol
{
public:
    static constexpr int PROTOCOL_TYPE = ProtocolType::PROTOCOL_PINGCOUNTER;

    explicit PingCounter(float counter = 0) : Protocol(PROTOCOL_TYPE), counter(counter) {}

    float counter;

    engine::Ref<Protocol> Clone() const override { return engine::Make<PingCounter>(counter); }
    Common::OctetsStream& marshal(Common::OctetsStream& stream) const override { return stream.marshal(counter); }
    Common::OctetsStream& unmarshal(Common::OctetsStream& stream) override;
    void Reset() override { counter = 0; }
    bool SizePolicy(int size) const override { return size < 65; }
};

struct ProtocolList
{
    static void RegisterProtocols();
};

} // namespace YELK
