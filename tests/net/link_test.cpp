/*
 * Drives the link client over real sockets on the local machine, with the test itself playing the
 * server byte by byte. Game records the frames and events that the client reports, as short texts
 * in one list, so a test can compare their order. The Link fixture listens on a free port, and its
 * Connect returns the server's end. Reports come from a worker thread, so tests wait with Soon
 * before they compare. Client, worker pool, clock and initial state are shared by the whole
 * process, so each test must leave them ready for the next.
 */
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "net/glinkclient.h"
#include "net/io/pollio.h"
#include "net/io/threadpool.h"
#include "net/octets/octetsstreampool.h"
#include "recordedlog.h"
#include "script/state.h"

#include <gmock/gmock.h>

#include <chrono>
#include <random>
#include <thread>

namespace
{

using namespace YELK;
using Common::Octets;
using Common::OctetsStream;
using Bytes = Octets::Bytes;
using testing::ElementsAre;

constexpr int SOON = 60000; // ms, for what comes at once unless it never comes

// Sixteen bytes counting up, as Range(0x10) gives 0x10 to 0x1F. They wrap at 256, so Range(250)
// runs from 250 to 255 and on from 0 to 9.
engine::Ref<Octets> Range(int first)
{
    const auto octets = engine::Make<Octets>();
    for (int i = 0; i < 16; ++i)
        octets->push_back(static_cast<std::uint8_t>(first + i));
    return octets;
}

// Two digits make one byte: "67e1" gives 0x67, 0xE1.
engine::Ref<Octets> FromHex(const std::string& text)
{
    const auto octets = engine::Make<Octets>();
    for (std::size_t i = 0; i < text.size(); i += 2)
        octets->push_back(static_cast<std::uint8_t>(std::stoi(text.substr(i, 2), nullptr, 16)));
    return octets;
}

// Asks before it sleeps, so a condition that already holds costs no time. It runs on the test's
// thread while the worker goes on, so it may only touch what is locked or atomic.
template <class Condition>
bool Soon(Condition condition)
{
    for (int waited = 0; waited < SOON; ++waited)
    {
        if (condition())
            return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

/// What the game would see: frames and events, in their order.
class Game : public ProtocolReceiver
{
public:
    void AddNewProtocol(std::uint32_t id, engine::Ref<OctetsStream> data) override
    {
        const std::lock_guard lock(mLock);
        // The size counts the whole frame with type and length, so the bytes 5, 2, 7, 8 become
        // "5:4".
        mSeen.push_back(std::to_string(id) + ":" + std::to_string(data->get_size()));
        mFrames.push_back(data->get_bytes());
        // Stays 0 as long as frames arrive with their reading position at the start.
        mPositions += data->position();
        // The stream goes back to the pool for another use, so everything needed from it has been
        // copied above.
        Common::OctetsStreamPool::Release(data);
    }
    void CleanUnHandledProtocols() override {}
    // The session is not looked at, so a test may pass null when it forwards an event.
    int OnEvent(const engine::Ref<IO::Session>&, int event)
    {
        const std::lock_guard lock(mLock);
        mSeen.push_back("event " + std::to_string(event));
        return 0;
    }

    std::vector<std::string> Seen() const
    {
        const std::lock_guard lock(mLock);
        return mSeen;
    }
    std::vector<Bytes> Frames() const
    {
        const std::lock_guard lock(mLock);
        return mFrames;
    }
    int Positions() const { return mPositions; }

private:
    mutable std::mutex mLock;
    std::vector<std::string> mSeen;
    std::vector<Bytes> mFrames;
    std::atomic<int> mPositions = 0;
};

class Link : public testing::Test
{
protected:
    void SetUp() override
    {
        // The list names the types a peer may send: 6 is not among them, and a test below relies
        // on that. Tests about silence and idling put in a state of their own before they connect.
        IO::State::InitState = engine::Make<IO::State>(-1, std::vector<int>{5, 97, 116});
        client.Attach({game.Get(), &Game::OnEvent});
        client.Receiver(game);
    }
    void TearDown() override
    {
        client.Disconnect();
        // The clock belongs to the process, so it has to run by itself again even after a test
        // that stopped halfway.
        engine::Time::ByHand(false);
    }

    engine::Socket Connect()
    {
        EXPECT_TRUE(client.Connect("127.0.0.1", static_cast<std::uint16_t>(listening.Local().port)));
        // The system completes the connection while it waits in the listening queue, which is why
        // Accept can come after Connect on the same thread.
        return std::move(*listening.Accept(SOON));
    }
    static void Send(engine::Socket& server, const Bytes& bytes) { server.Send(bytes.data(), bytes.size(), SOON); }
    // Gathers pieces until the size is reached. When the peer closes or nothing comes in time, the
    // result is shorter, so callers check its size.
    static Bytes Receive(engine::Socket& server, std::size_t size)
    {
        Bytes bytes(size);
        std::size_t have = 0;
        while (have < size)
        {
            const auto count = server.Receive(bytes.data() + have, size - have, SOON);
            if (!count || *count == 0)
                break;
            have += *count;
        }
        bytes.resize(have);
        return bytes;
    }

    /// Until it has handed over all that has come.
    static void WaitForWorker()
    {
        const std::int64_t total = Common::ThreadPool::TaskTotal();
        EXPECT_TRUE(Soon(
            [&]
            {
                IO::PollIO::Wake();
                // Frames already sent are read in passes of the worker, so the total must grow by
                // at least six tasks, say from 10 to 16. Waking it each time keeps it from
                // sleeping through the wait.
                return Common::ThreadPool::TaskTotal() > total + 5;
            }));
    }

    GLinkClient& client = GLinkClient::GetInstance();
    engine::Ref<Game> game = engine::Make<Game>();
    // Port 0 lets the system choose a free port; Local tells which one it was.
    engine::Socket listening = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").front(), 0});
};

TEST_F(Link, DerivesTheKnownKeys)
{
    const ResponseParam answer = client.GenResponseParam("player1", "secret", *Range(0));
    EXPECT_EQ(answer.accountname, "player1");
    EXPECT_TRUE(answer.response->Equals(FromHex("67e1b8d97d2f84fee13f49f657615661")));
    Octets key;
    // Both calls write into the same key, so GenerateKey must replace what the key held before.
    EXPECT_TRUE(GLinkClient::GenerateKey(*answer.response, *Range(0x10), key)
                    .Equals(FromHex("09f426e1fbd2d7492d1edab3df921670")));
    EXPECT_TRUE(GLinkClient::GenerateKey(*answer.response, *Range(0x20), key)
                    .Equals(FromHex("217e00e8d778e1fa372b3ef714cc8c2f")));
}

TEST_F(Link, CarriesFramesInTheClearAndThroughBothSecurities)
{
    engine::Socket server = Connect();
    // One byte per send, so the frame has to be put together from four reads. 0x80, 0x61 is the
    // two-byte form of type 97, followed by length 1 and a zero.
    for (const std::uint8_t byte : {0x80, 0x61, 0x01, 0x00})
        Send(server, {byte});
    // The opposite case: two frames in one send must come out as two.
    Send(server, {5, 0, 5, 2, 7, 8});
    ASSERT_TRUE(Soon([&] { return game->Seen().size() == 4; }));
    EXPECT_THAT(game->Seen(), ElementsAre("event 1", "97:4", "5:2", "5:4"));
    EXPECT_EQ(game->Positions(), 0);

    PingCounter ping(1);
    EXPECT_TRUE(client.SendProtocol(ping));
    // Type 116 as 0x80, 0x74, then length 4, then 1.0 as a float with its highest byte first.
    EXPECT_THAT(Receive(server, 7), ElementsAre(0x80, 0x74, 0x04, 0x3F, 0x80, 0, 0));

    // The keys go in before the two switches that put them to use. An extra ping would move the
    // cipher on and change the bytes expected below.
    client.osKey(FromHex("09f426e1fbd2d7492d1edab3df921670"));
    client.isKey(FromHex("217e00e8d778e1fa372b3ef714cc8c2f"));
    client.LinkState(0); // no pings in between
    client.SetOutKeyExchange(true);
    client.SetInKeyExchange(true);
    KeepAlive keepAlive;
    EXPECT_TRUE(client.SendProtocol(keepAlive));
    // Four bytes stay four: the way out is ciphered but not compressed.
    EXPECT_THAT(Receive(server, 4), ElementsAre(0x05, 0x2A, 0xE2, 0x24));
    // The way in is compressed too, and here that makes it longer: 0x80 takes 9 bits, the other
    // three bytes 8 each and the end mark 10. That is 43 bits, so 6 bytes for a frame of 4.
    Send(server, {0x23, 0x2A, 0x5B, 0xF6, 0x71, 0x09});
    ASSERT_TRUE(Soon([&] { return game->Seen().size() == 5; }));
    EXPECT_THAT(game->Frames().back(), ElementsAre(0x80, 0x61, 0x01, 0x00));
}

TEST_F(Link, ExchangesKeysWithSecretBytes)
{
    engine::Socket server = Connect();
    // The client keeps this response, and GenKeyExchangeNonce below derives the keys from it.
    const ResponseParam answer = client.GenResponseParam("player1", "secret", *Range(0));
    Octets first(*Range(0x10)), second(*Range(0x10));
    client.GenKeyExchangeNonce(first, true);
    // The key for sending comes from the peer's nonce and is therefore known. The key for
    // receiving comes from the fresh nonce that has replaced the content of first.
    EXPECT_TRUE(client.osKey()->Equals(FromHex("09f426e1fbd2d7492d1edab3df921670")));
    Octets key;
    EXPECT_TRUE(client.isKey()->Equals(&GLinkClient::GenerateKey(*answer.response, first, key)));
    EXPECT_EQ(first.get_size(), 16);
    // Same input, other output: the nonce must be new each time.
    EXPECT_FALSE(client.GenKeyExchangeNonce(second, true).Equals(&first));
    EXPECT_TRUE(client.OutKeyUpdated());
}

TEST_F(Link, TellsOfACloseByThePeerAlone)
{
    {
        engine::Socket server = Connect();
        Send(server, {5, 1, 9});
    } // closes right behind its last frame
    ASSERT_TRUE(Soon([&] { return game->Seen().size() == 3; }));
    // The frame sent right before the close must still arrive, and ahead of the event that tells
    // of the end.
    EXPECT_THAT(game->Seen(), ElementsAre("event 1", "5:3", "event 2"));
    EXPECT_EQ(client.LinkState(), 0);
    EXPECT_FALSE(client.session());

    engine::Socket server = Connect();
    client.Disconnect();
    EXPECT_EQ(client.LinkState(), 0);
    // Nothing to read means that the client has really closed its socket.
    EXPECT_EQ(Receive(server, 1).size(), 0u);
    // Disconnect adds no event 2: the game is told only of ends that it did not ask for.
    EXPECT_THAT(game->Seen(), ElementsAre("event 1", "5:3", "event 2", "event 1"));
}

TEST_F(Link, DisconnectsWhateverItsStateSays)
{
    const engine::Socket server = Connect();
    // 0 is also the state of a closed link, so Disconnect must go by the session and not by this
    // number.
    client.LinkState(0);
    client.Disconnect();
    EXPECT_FALSE(client.session());
}

TEST_F(Link, AScriptHearsOfTheLostLink)
{
    script::State& state = script::State::Create();
    state.Run(
        "heard = '' YELK.GLinkClient.GetInstance():Attach(function(_, event) heard = heard .. event return 0 end)");
    // The returned socket is a temporary, so the server's end closes when this statement is done.
    Connect();
    EXPECT_TRUE(Soon(
        [&]
        {
            // The script is called only while a frame runs on the main thread. "12" is the event
            // of the beginning followed by that of the end.
            engine::Frame::Run();
            return state.Globals().Get<std::string>("heard") == "12";
        }));
    // The client holds a function of the script, so it has to let go before the state closes.
    client.Detach();
    script::State::Close();
}

TEST_F(Link, AScriptHearsNothingOfALinkThatItHasReplaced)
{
    script::State& state = script::State::Create();
    state.Run(
        "heard = '' YELK.GLinkClient.GetInstance():Attach(function(_, event) heard = heard .. event return 0 end)");
    Connect().Close();
    ASSERT_TRUE(Soon([&] { return !client.session(); }));
    WaitForWorker(); // it has told the main thread, which has had no frame yet
    const engine::Socket server = Connect();
    engine::Frame::Run();
    // Two beginnings and no 2: the end of the first link was still waiting for a frame when the
    // second link took its place.
    EXPECT_EQ(state.Globals().Get<std::string>("heard"), "11");
    client.Detach();
    script::State::Close();
}

TEST_F(Link, AScriptHearsOfAnAbortedLink)
{
    script::State& state = script::State::Create();
    state.Run(
        "heard = '' YELK.GLinkClient.GetInstance():Attach(function(_, event) heard = heard .. event return 0 end)");
    const engine::Socket server = Connect();
    client.LinkState(2);
    // Aborts from another thread, as a worker would. Thanks to the join, the event is waiting when
    // the frame runs.
    std::thread([&] { client.AbortSession(*client.session()); }).join();
    engine::Frame::Run();
    EXPECT_EQ(state.Globals().Get<std::string>("heard"), "13");
    client.Detach();
    script::State::Close();
}

TEST_F(Link, ConnectsAgainAndAgainWithOneWorker)
{
    // The rounds take turns: in 0, 3, 6 the server closes and then the client, in 1, 4, 7 the
    // client alone, and in 2, 5, 8 nobody does.
    for (int round = 0; round < 30; ++round)
    {
        engine::Socket server = Connect();
        client.OutKeyUpdated(true);
        Send(server, {5, 0});
        ASSERT_TRUE(Soon([&] { return game->Frames().size() == static_cast<std::size_t>(round + 1); }));
        if (round % 3 == 0)
            server.Close();
        if (round % 3 < 2)
            client.Disconnect();
        engine::Ref<IO::Session> old = client.session();
        EXPECT_TRUE(!old || round % 3 == 2); // left open: Connect replaces it
    }
    // Round 29 left its link open (29 % 3 is 2), so one worker must remain until the Disconnect
    // below.
    EXPECT_TRUE(Soon([&] { return Common::ThreadPool::ThreadCount() == 1; }));
    client.Disconnect();
    EXPECT_TRUE(Soon([&] { return Common::ThreadPool::ThreadCount() == 0; }));
}

TEST_F(Link, ConnectsFromInsideItsOwnEvent)
{
    std::atomic<int> connected = 0;
    client.Attach(
        [&](const engine::Ref<IO::Session>&, int event)
        {
            if (event == GLinkClient::EVENT_DELSESSION)
                connected += client.Connect("127.0.0.1", static_cast<std::uint16_t>(listening.Local().port));
            return 0;
        });
    Connect().Close();
    // This is the second connection, made by the handler while the client was still telling of the
    // end of the first.
    engine::Socket server = std::move(*listening.Accept(SOON));
    Send(server, {5, 0});
    EXPECT_TRUE(Soon([&] { return game->Frames().size() == 1; }));
    // One lost link must give one event; a second event would connect once more.
    EXPECT_EQ(connected, 1);
    client.Disconnect(); // before the server's socket goes, which would be one more event
}

TEST_F(Link, EndsFromInsideTheEventOfItsBeginning)
{
    client.Attach(
        [&](const engine::Ref<IO::Session>&, int event)
        {
            if (event == GLinkClient::EVENT_ADDSESSION)
                client.Disconnect();
            // The test's own handler has replaced the game's, so the event is passed on by hand to
            // be recorded.
            return game->OnEvent(nullptr, event);
        });
    const RecordedLog log;
    EXPECT_FALSE(client.Connect("127.0.0.1", static_cast<std::uint16_t>(listening.Local().port)));
    EXPECT_EQ(log.Count("Disconnect and linkState != LinkState.CLOSED"), 0); // nobody waited in vain
    // The beginning is still reported, but as the client ended the link itself, no event 2
    // follows.
    EXPECT_THAT(game->Seen(), ElementsAre("event 1"));
    EXPECT_FALSE(client.session());
}

TEST_F(Link, FailsQuietlyWhereNobodyListens)
{
    // Taken before the close, so the attempt goes to a port on which nobody listens any more.
    const auto port = static_cast<std::uint16_t>(listening.Local().port);
    listening.Close();
    EXPECT_FALSE(client.Connect("127.0.0.1", port));
    EXPECT_EQ(client.LinkState(), 1);
    // Names under "invalid" are reserved and never resolve.
    EXPECT_FALSE(client.Connect("no.such.host.invalid", port));

    listening = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").front(), 0});
    // Somebody listens again, so only the lack of a state can make this attempt fail.
    IO::State::InitState = nullptr;
    EXPECT_FALSE(client.Connect("127.0.0.1", static_cast<std::uint16_t>(listening.Local().port)));
    EXPECT_TRUE(game->Seen().empty());
}

TEST_F(Link, ClosesWhenThePeerBreaksTheRules)
{
    OctetsStream tooLarge;
    // A length of almost 4 GiB, which would be -16 as a signed number and so must not pass a check
    // against a limit.
    tooLarge.compact_uint32(5).compact_uint32(0xFFFFFFF0);
    // In the first case type 6 is not in the list. The link ends there, and the good frame behind
    // it is not handed over.
    const Bytes cases[] = {{5, 0, 6, 0, 5, 0},
                           [&]
                           {
                               Bytes bytes{5, 0};
                               const Bytes more = tooLarge.get_bytes();
                               bytes.insert(bytes.end(), more.begin(), more.end());
                               return bytes;
                           }()};
    for (const Bytes& bytes : cases)
    {
        const std::size_t before = game->Seen().size();
        engine::Socket server = Connect();
        Send(server, bytes);
        ASSERT_TRUE(Soon([&] { return game->Seen().size() == before + 3; }));
        const auto seen = game->Seen();
        // Both cases look alike to the game: the frame before the bad one arrives, then the end.
        EXPECT_THAT(std::vector(seen.end() - 3, seen.end()), ElementsAre("event 1", "5:2", "event 2"));
    }
}

TEST_F(Link, ClosesWhenAFewBytesHoldTooManyFrames)
{
    engine::Socket server = Connect();
    client.isKey(Range(3));
    client.SetInKeyExchange(true);
    // Does the server's part, with the same key as the client's way in.
    Common::Security::CompressARCFourSecurity peer;
    peer.SetParameter(*Range(3));
    Octets frames;
    // 200000 bytes of the same two values compress to very little, so a limit on the bytes
    // received would not notice them.
    for (int i = 0; i < 100000; ++i)
        frames.push_back(5).push_back(0);
    Send(server, peer.Update(frames).get_bytes());
    EXPECT_TRUE(Soon([&] { return !client.session(); }));
}

TEST_F(Link, RefusesFramesThatNeverFit)
{
    engine::Socket server = Connect();
    const auto frame = engine::Make<OctetsStream>();
    // One byte of type, four of length and 65536 of payload make 65541, five more than the largest
    // frame allowed.
    frame->compact_uint32(5).marshal(Octets::View(Bytes(65536)));
    EXPECT_FALSE(client.SendProtocolData(frame));

    const auto largest = engine::Make<OctetsStream>();
    // With 65531 bytes of payload the frame has exactly 65536, which must still pass.
    largest->compact_uint32(5).marshal(Octets::View(Bytes(65531, 7)));
    const Bytes expected = largest->get_bytes();
    ASSERT_EQ(expected.size(), 65536u);
    for (int i = 0; i < 3; ++i)
    {
        // All three are sent before the server reads anything, so 196608 bytes have to wait on the
        // way without loss or mixing.
        EXPECT_TRUE(client.SendProtocolData(engine::Make<OctetsStream>(*largest)));
    }
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(Receive(server, expected.size()) == expected);
}

TEST_F(Link, AFrameStaysTheCallersToWriteOnAndToSendAgain)
{
    engine::Socket server = Connect();
    client.osKey(Range(3));
    client.LinkState(0); // no pings in between
    client.SetOutKeyExchange(true);
    Common::Security::ARCFourSecurity peer;
    peer.SetParameter(*Range(3));

    const auto frame = engine::Make<OctetsStream>();
    frame->compact_uint32(5).marshal(Octets::View(Bytes(100, 7)));
    const Bytes expected = frame->get_bytes();
    for (int i = 0; i < 3; ++i)
    {
        EXPECT_TRUE(client.SendProtocolData(frame));
        Octets received{Octets::View(Receive(server, expected.size()))};
        // The peer's cipher runs on through all rounds, so it fits only if the client's does too
        // and does not start again with each frame.
        EXPECT_EQ(peer.Update(received).get_bytes(), expected);
        // Ciphering must happen on a copy, or the second send would cipher bytes that are ciphered
        // already.
        EXPECT_EQ(frame->get_bytes(), expected);
    }
}

TEST_F(Link, NoticesASilentServerWhosePingsHaveComeBack)
{
    engine::Time::ByHand(true);
    IO::State::InitState = engine::Make<IO::State>(60, std::vector<int>{5, 116});
    for (const bool hasAnswered : {false, true})
    {
        engine::Socket server = Connect();
        const std::size_t before = game->Seen().size();
        if (hasAnswered)
            Send(server, PingCounter(1).Encode());
        // The bool counts as 0 or 1: with an answer one more frame must have arrived, without one
        // this holds at once.
        ASSERT_TRUE(Soon([&] { return game->Seen().size() == before + hasAnswered; }));
        client.OutKeyUpdated(true);
        // 80 seconds by the clock set by hand take about a quarter of a second. The short sleeps
        // let the worker see the seconds one by one instead of in a jump.
        for (int second = 0; second < 80; ++second)
        {
            engine::Time::Advance(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(3));
        }
        // Silence ends the link only if a ping has come back before; a server that never answers
        // pings keeps its link.
        EXPECT_EQ(!client.session(), hasAnswered);
        client.Disconnect();
    }
}

TEST_F(Link, PingsEverySecondAndEndsIdleLinks)
{
    engine::Time::ByHand(true);
    // 97 and 116 are missing here and yet get sent below, so the list does not limit what the
    // client sends.
    IO::State::InitState = engine::Make<IO::State>(60, std::vector<int>{5});
    engine::Socket server = Connect();
    engine::Time::Advance(1);
    client.OutKeyUpdated(true);
    Bytes types;
    while (types.size() < 20)
    {
        engine::Time::Advance(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
        while (server.CanReceive(0))
        {
            // Both types are above 63 and take two bytes, the second being the type itself. The
            // third byte is the length of the payload.
            const Bytes header = Receive(server, 3);
            ASSERT_EQ(header.size(), 3u);
            Receive(server, header[2]);
            types.push_back(header[1]);
        }
    }
    EXPECT_GE(std::count(types.begin(), types.end(), 97), 1);
    EXPECT_GE(std::count(types.begin(), types.end(), 116), 14);

    client.OutKeyUpdated(false);
    // One more than the 60 seconds given to the state, and with the pings off nothing else keeps
    // the link alive.
    engine::Time::Advance(61);
    ASSERT_TRUE(Soon([&] { return game->Seen().size() == 2; }));
    EXPECT_THAT(game->Seen(), ElementsAre("event 1", "event 2"));
}

TEST_F(Link, KeepsFramesUntilTheGameIsThere)
{
    client.Receiver(nullptr);
    engine::Socket server = Connect();
    Send(server, {5, 0, 5, 1, 1});
    // Makes sure that both frames were read while there was no receiver; otherwise the test would
    // prove nothing.
    WaitForWorker();
    client.Receiver(game);
    Send(server, {5, 2, 1, 1});
    ASSERT_TRUE(Soon([&] { return game->Seen().size() == 4; }));
    // The kept frames come before the new one, in the order of their arrival.
    EXPECT_THAT(game->Seen(), ElementsAre("event 1", "5:2", "5:3", "5:4"));
}

TEST_F(Link, IgnoresAFrameWithoutAStream)
{
    const engine::Socket server = Connect();
    client.OnRecvProtocol(*client.session(), 5, nullptr);
    EXPECT_THAT(game->Seen(), ElementsAre("event 1"));
}

TEST_F(Link, WhatWaitedForAGameIsNotHandedToItsNextConnection)
{
    client.Receiver(nullptr);
    engine::Socket earlier = Connect();
    Send(earlier, {5, 0});
    WaitForWorker();
    client.Disconnect();
    client.Receiver(game);
    engine::Socket server = Connect();
    Send(server, {5, 2, 1, 1});
    ASSERT_TRUE(Soon([&] { return game->Seen().size() >= 3; }));
    // A kept frame of the earlier connection would show up here as "5:2".
    EXPECT_THAT(game->Seen(), ElementsAre("event 1", "event 1", "5:4"));
}

/// Fails in every pass.
class Broken : public IO::PollIO
{
protected:
    // Thrown on the worker, in the same pass that serves the link.
    PollEvent UpdateEvent() override { throw std::runtime_error("broken"); }
    void PollIn() override {}
    void Shutdown() override {}
    const engine::Socket& channel() const override { throw std::logic_error("never asked for"); }
};

TEST_F(Link, EndsWithAnEventWhenAPassFails)
{
    engine::Socket first = Connect();
    IO::PollIO::Register(engine::Make<Broken>());
    ASSERT_TRUE(Soon([&] { return game->Seen().size() == 2; }));
    // The link did nothing wrong itself, but the game must still hear that it has ended.
    EXPECT_THAT(game->Seen(), ElementsAre("event 1", "event 2"));

    engine::Socket second = Connect(); // the worker goes on
    Send(second, {5, 0});
    EXPECT_TRUE(Soon([&] { return game->Frames().size() == 1; }));
}

/// Through the whole way in, with and without the securities.
TEST_F(Link, SurvivesAnyStream)
{
    std::mt19937 random(3);
    for (int round = 0; round < 1000; ++round)
    {
        // A session without a connection: the loop below fills its input buffer and calls OnRecv
        // by hand.
        const auto session = engine::Make<IO::Session>(client);
        // In odd rounds the plain bytes go through a decipher step, so what reaches the
        // decompressor is noise.
        if (round % 2)
            session->SetISecurity("DECOMPRESSARCFOURSECURITY", *Range(round));
        OctetsStream good;
        for (int i = 0; i < 20; ++i)
            good.compact_uint32(5).marshal(Octets::View(Bytes(random() % 300)));
        Bytes bytes = good.get_bytes();
        // Up to four bytes change, so many frames stay whole and the damage may hit a type, a
        // length or only a payload.
        for (std::uint32_t i = random() % 5; i > 0; --i)
            bytes[random() % bytes.size()] = static_cast<std::uint8_t>(random());
        // Once the session is closing it is given no more input.
        for (std::size_t at = 0; at < bytes.size() && !session->closing;)
        {
            const std::size_t piece = std::min<std::size_t>(1 + random() % 500, bytes.size() - at);
            session->ibuffer.replace(Octets::View(bytes).subspan(at, piece));
            session->OnRecv();
            at += piece;
        }
        Common::ThreadPool::ShutDown();
    }
}

} // namespace
