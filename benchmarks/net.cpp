/*
 * Times three parts of the network code against barer ways to do the same work: decoding a
 * server's stream, encoding a message, and sending a message and getting it back. Decode and
 * Decipher share the traffic that TheTraffic makes once per process, while the encoders and round
 * trips share Move. Type 500 links them: the frames and Move carry it, and Decode and
 * LinkRoundTrip give it to IO::State before they use a session or the client.
 */
#define OPENSSL_SUPPRESS_DEPRECATED // the protocol asks for RC4
#include "ratio.h"

#include "net/glinkclient.h"
#include "net/io/pollio.h"
#include "net/io/threadpool.h"
#include "net/octets/octetsstreampool.h"

#include <cstring>
#include <random>
#include <thread>

#include <sys/socket.h>
#include <unistd.h>

using namespace YELK;
using Common::Octets;
using Common::OctetsStream;

namespace
{

const Octets key(Octets::Bytes{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16});

/// Hears of frames and gives them back.
class Sink : public IO::GManager
{
public:
    void Update() override {}
    std::string Identification() const override { return "Sink"; }
    void OnRecvProtocol(IO::Session&, std::uint32_t, const engine::Ref<OctetsStream>& frame) override
    {
        Common::OctetsStreamPool::Release(frame);
        ++received;
    }
    std::atomic<std::int64_t> received = 0;

protected:
    void OnAddSession(IO::Session&) override {}
    void OnDelSession(IO::Session&) override {}
};

/// What a busy server sends in about a second, in the pieces that the socket gives: positions, numbers, some text.
struct Traffic
{
    // The seed is fixed, so each process makes the same frames. One security object carries its
    // state through all 32 pieces, so they must be decoded in order and from the first.
    Traffic()
    {
        std::mt19937 random(1);
        Common::Security::CompressARCFourSecurity security;
        security.SetParameter(key);
        for (int piece = 0; piece < 32; ++piece)
        {
            OctetsStream frames;
            while (frames.get_size() < 60000)
            {
                OctetsStream payload;
                // The size aimed at is 64 shifted by 0 to 6, so 64 to 4096 bytes; the loop stops
                // at the first pair of values that reaches it.
                for (const std::uint32_t size = 64u << random() % 7; payload.get_size() < static_cast<int>(size);)
                    payload.marshal(static_cast<int>(random() % 5000)).marshal(static_cast<float>(random() % 1000) / 8);
                frames.compact_uint32(500).marshal(payload);
                ++count;
            }
            security.Update(frames);
            pieces.push_back(frames.get_bytes());
            bytes += pieces.back().size();
        }
    }
    std::vector<Octets::Bytes> pieces;
    std::size_t bytes = 0;
    std::int64_t count = 0;
};
const Traffic& TheTraffic()
{
    static const Traffic traffic;
    return traffic;
}

void Decode(benchmark::State& state)
{
    IO::State::InitState = engine::Make<IO::State>(-1, std::vector<int>{500});
    static Sink& sink = *new Sink;
    const Traffic& traffic = TheTraffic();
    for (auto _ : state)
    {
        // A new session each round, because the stream starts again from its first byte and the
        // cipher must too.
        const auto session = engine::Make<IO::Session>(sink);
        session->SetISecurity("DECOMPRESSARCFOURSECURITY", key);
        for (const Octets::Bytes& piece : traffic.pieces)
        {
            session->ibuffer.replace(Octets::View(piece));
            session->OnRecv();
            // Runs the queued work on this thread until none is left, so that its cost falls
            // within the round and before the next piece.
            while (Common::ThreadPool::RunNext())
                ;
        }
    }
    // The sink outlives each call and its count goes on. A round adds `count` frames, so five
    // rounds add five times that; a remainder means that some are missing.
    if (sink.received % traffic.count)
        state.SkipWithError("frames were lost");
}

void Decipher(benchmark::State& state)
{
    const Traffic& traffic = TheTraffic();
    // RC4 gives as many bytes as it takes, so each piece has to fit in these 131,072.
    Octets::Bytes plain(1 << 17);
    for (auto _ : state)
    {
        RC4_KEY rc4;
        RC4_set_key(&rc4, key.get_size(), key.Valid().data());
        for (const Octets::Bytes& piece : traffic.pieces)
            RC4(&rc4, piece.size(), piece.data(), plain.data());
        benchmark::ClobberMemory();
    }
}

struct Move : Protocol
{
    Move() : Protocol(500) {}
    OctetsStream& marshal(OctetsStream& stream) const override
    {
        stream.marshal(role).marshal(x).marshal(y).marshal(z).marshal(time).marshal(mode);
        return stream.marshal(Octets::View(path));
    }
    std::int64_t role = 123456789;
    float x = 1, y = 2, z = 3;
    int time = 77;
    std::int8_t mode = 3;
    Octets::Bytes path = Octets::Bytes(100, 5);
};

void Encode(benchmark::State& state)
{
    Move move;
    OctetsStream stream;
    for (auto _ : state)
    {
        stream.clear();
        benchmark::DoNotOptimize(move.Encode(stream).get_size());
    }
}

// Writes 125 bytes a round: 8 for `role`, 12 for `x`, `y` and `z`, 4 for `time`, 1 for `mode` and
// 100 for `path`. A field added to Move belongs here too, and the sum must stay within the
// buffer's 256.
void CopyFields(benchmark::State& state)
{
    Move move;
    std::uint8_t buffer[256];
    for (auto _ : state)
    {
        std::uint8_t* to = buffer;
        const auto copy = [&to](const void* from, std::size_t size)
        {
            std::memcpy(to, from, size);
            to += size;
        };
        copy(&move.role, sizeof move.role);
        copy(&move.x, sizeof move.x);
        copy(&move.y, sizeof move.y);
        copy(&move.z, sizeof move.z);
        copy(&move.time, sizeof move.time);
        copy(&move.mode, sizeof move.mode);
        copy(move.path.data(), move.path.size());
        benchmark::DoNotOptimize(buffer);
        benchmark::ClobberMemory();
    }
}

/// Sends back what comes, until the peer closes.
void EchoAll(int handle)
{
    // Takes over the handle and closes it when recv gives 0 at the peer's close, or an error.
    char buffer[4096];
    for (ssize_t count; (count = ::recv(handle, buffer, sizeof buffer, 0)) > 0;)
        ::send(handle, buffer, static_cast<std::size_t>(count), MSG_NOSIGNAL);
    ::close(handle);
}

struct Counter : ProtocolReceiver
{
    void AddNewProtocol(std::uint32_t, engine::Ref<OctetsStream> data) override
    {
        Common::OctetsStreamPool::Release(data);
        // Counted last, so that the frame is back in the pool before LinkRoundTrip sees the new
        // count and sends again.
        ++count;
    }
    void CleanUnHandledProtocols() override {}
    std::atomic<std::int64_t> count = 0;
};

void LinkRoundTrip(benchmark::State& state)
{
    IO::State::InitState = engine::Make<IO::State>(-1, std::vector<int>{500});
    GLinkClient& client = GLinkClient::GetInstance();
    const auto counter = engine::Make<Counter>();
    client.Receiver(counter);
    // Port 0 lets the system choose a free one, which Local() then tells. Listening starts before
    // Connect, so the thread need not have reached Accept by then.
    engine::Socket listening = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").front(), 0});
    std::thread server(
        [&]
        {
            engine::Socket peer = std::move(*listening.Accept(-1));
            char buffer[4096];
            while (const auto count = peer.Receive(buffer, sizeof buffer, -1))
                if (*count == 0)
                    break;
                else
                    peer.Send(buffer, *count, -1);
        });
    client.Connect("127.0.0.1", static_cast<std::uint16_t>(listening.Local().port));
    Move move;
    std::int64_t sent = 0;
    for (auto _ : state)
    {
        client.SendProtocol(move);
        ++sent;
        while (counter->count < sent) // busy, so that the time spent is the time passed
            ;
    }
    // Must come before the join, since the echo thread leaves its loop when the connection ends.
    client.Disconnect();
    server.join();
}

void SocketRoundTrip(benchmark::State& state)
{
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0)
        return state.SkipWithError("no sockets");
    std::thread server(EchoAll, ends[1]);
    const Octets::Bytes frame = Move().Encode();
    Octets::Bytes answer(frame.size());
    for (auto _ : state)
    {
        ::send(ends[0], frame.data(), frame.size(), 0);
        // The answer may come in parts, so `have` counts what is there. With MSG_DONTWAIT recv
        // returns at once when nothing has come, which keeps this thread spinning as in
        // LinkRoundTrip.
        for (std::size_t have = 0; have < answer.size();)
            if (const ssize_t count = ::recv(ends[0], &answer[have], answer.size() - have, MSG_DONTWAIT); count > 0)
                have += static_cast<std::size_t>(count);
    }
    ::close(ends[0]);
    // With the other end closed, recv in EchoAll returns 0 and the thread can end.
    server.join();
}

const Ratio decode("decoding what the server sends", "RC4 alone over the same bytes", Decode, Decipher);
const Ratio encode("encoding a protocol", "copying its fields", Encode, CopyFields);
const Ratio trip("a round trip over the link", "one over a bare socket pair", LinkRoundTrip, SocketRoundTrip);

} // namespace
