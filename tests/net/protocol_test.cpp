/*
 * Checks how protocols and commands turn into bytes and back, how ciphers are chosen and keyed,
 * and how a listening socket takes a client. The first tests call the encoders directly and
 * compare exact bytes. The last one runs the polling for real: a client connects, sends one frame,
 * gets it back from Host and closes, while promises tell the test when the session came and went.
 */
#include "net/command.h"
#include "net/gmanager.h"
#include "net/io/passiveio.h"
#include "net/protocol.h"
#include "net/security.h"
#include "net/session.h"

#include <gmock/gmock.h>

#include <future>

namespace
{

using namespace YELK;
using Common::Octets;
using Common::OctetsStream;
using Common::Security::Security;
using Bytes = Octets::Bytes;

TEST(Protocol, IsMadeFromTheFirstPrototype)
{
    ProtocolList::RegisterProtocols();
    // The type is already registered, so this prototype is ignored: the last byte below is 0, not
    // 5.
    Protocol::Register(KeepAlive::PROTOCOL_TYPE, engine::Make<KeepAlive>(5));
    const engine::Ref<Protocol> made = Protocol::Create(KeepAlive::PROTOCOL_TYPE);
    // Type 97 takes two bytes, 0x80 0x61, followed by the length 1 and the value.
    EXPECT_EQ(made->Encode(), (Bytes{0x80, 0x61, 0x01, 0x00}));
    EXPECT_FALSE(Protocol::Create(1234));

    PingCounter ping(1);
    // The payload is the float 1, 0x3F800000, with its highest byte first.
    EXPECT_EQ(ping.Encode(), (Bytes{0x80, 0x74, 0x04, 0x3F, 0x80, 0, 0}));
    ping.Reset();
    EXPECT_EQ(ping.Encode().back(), 0);
}

struct Say : Command
{
    explicit Say(std::string text = "") : Command(7), text(std::move(text)) {}
    engine::Ref<Command> Clone() const override { return engine::Make<Say>(text); }
    OctetsStream& marshal(OctetsStream& stream) const override { return stream.marshal_string_single(text); }
    OctetsStream& unmarshal(OctetsStream& stream) override
    {
        // The text carries its length, so bytes cut short are noticed here and Decode gives an
        // empty reference.
        text = stream.unmarshal_string_single();
        return stream;
    }
    std::string text;
};

TEST(Command, ComesBackFromItsBytes)
{
    Command::Register(7, engine::Make<Say>());
    // Unlike protocols, a command number that is taken makes the registration throw.
    EXPECT_THROW(Command::Register(7, engine::Make<Say>()), std::invalid_argument);
    Bytes bytes = Say("hello").Encode();
    EXPECT_EQ(engine::Cast<Say>(Command::Decode(bytes))->text, "hello");
    bytes.pop_back();
    EXPECT_FALSE(Command::Decode(bytes));
    EXPECT_FALSE(Command::Decode(Bytes{8, 0}));
}

TEST(Security, GoesByNameOrNumber)
{
    // Names are matched in any case; an empty or unknown one falls back to type 1.
    const std::pair<const char*, int> cases[] = {{"arcfoursecurity", 2}, {"2", 2}, {"", 1}, {"unknown", 1}, {"6", 6}};
    for (const auto& [name, type] : cases)
        EXPECT_EQ(Security::Create(name)->type, type) << name;
}

TEST(Security, EnciphersAsOneStream)
{
    const Octets key(Bytes{'K', 'e', 'y'});
    const auto whole = Security::Create("ARCFOURSECURITY"), parts = Security::Create("ARCFOURSECURITY");
    whole->SetParameter(key);
    parts->SetParameter(key);
    // The two pieces are cut before Update, which enciphers its argument in place.
    Octets all(Bytes{'P', 'l', 'a', 'i', 'n', 't', 'e', 'x', 't'}), first(all, 0, 4), second(all, 4, 5);
    EXPECT_EQ(whole->Update(all).get_bytes(), (Bytes{0xBB, 0xF3, 0x16, 0xE8, 0xD9, 0x40, 0xAF, 0x0A, 0xD3}));
    // The object of a call is evaluated before its arguments, so the first piece is enciphered
    // before the second. The key stream must run on between them to match the whole.
    EXPECT_EQ(parts->Update(first).insert(4, parts->Update(second)).CompareTo(all), 0);

    // A long key counts as its digest.
    const Octets longKey(Bytes(80, 0xAA));
    Octets message, digest;
    message.set_string_single("Test Using Larger Than Block-Size Key - Hash Key First");
    const auto hash = Security::Create("HMAC_MD5HASH");
    // HMAC with MD5 works on blocks of 64 bytes, so 80 bytes are too many to be used directly.
    hash->SetParameter(longKey);
    hash->Update(message);
    EXPECT_THAT(hash->Final(digest).get_bytes(), testing::ElementsAre(0x6b, 0x1a, 0xb7, 0xfe, 0x4b, 0xd7, 0xbf, 0x8f,
                                                                      0x0b, 0x62, 0xe6, 0xce, 0x61, 0xb9, 0xd0, 0xcd));
}

/// The other end of a link.
class Host : public IO::GManager
{
public:
    void Update() override {}
    std::string Identification() const override { return "Host"; }
    void OnRecvProtocol(IO::Session& session, std::uint32_t, const engine::Ref<OctetsStream>& frame) override
    {
        Send(&session, frame);
    }
    // A promise can be set once, so this host serves a single connection.
    std::promise<void> added, removed;

protected:
    void OnAddSession(IO::Session&) override { added.set_value(); }
    void OnDelSession(IO::Session&) override { removed.set_value(); }
};

TEST(PassiveIO, AcceptsConnections)
{
    IO::State::InitState = engine::Make<IO::State>(-1, std::vector<int>{5});
    // Never freed, so that whatever in the polling still refers to it stays valid after the test.
    static Host& host = *new Host;
    engine::Socket listening = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").front(), 0});
    // Port 0 let the system choose; the real one must be read before the socket is moved away.
    const engine::EndPoint at = listening.Local();
    IO::PollIO::Register(engine::Make<IO::PassiveIO>(std::move(listening), host));
    IO::PollIO::Init();

    engine::Socket client(at.address.family);
    client.Connect(at);
    host.added.get_future().wait();
    // Type 5, which the state above lists, then the length 2 and two bytes of payload.
    const Bytes frame{5, 2, 7, 8};
    client.Send(frame.data(), frame.size(), -1);
    Bytes answer(frame.size());
    EXPECT_EQ(client.Receive(answer.data(), answer.size(), 10000), frame.size());
    EXPECT_EQ(answer, frame);
    client.Close();
    // The session has to be gone before the polling is closed.
    host.removed.get_future().wait();
    IO::PollIO::CloseIO();
}

} // namespace
