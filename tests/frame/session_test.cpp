/*
 * Drives a ZoSession as the network would and watches what its scripts receive. Protocols enter by
 * AddNewProtocol and events by NetworkCallback; both wait until Tick hands them to the script
 * table. The handler's answer decides what follows: 2 postpones the protocol to the next frame, 0
 * or 1 finishes it. The link is a single client shared by the tests, so the fixture opens it at
 * the start and closes it at the end.
 */
#include "frame/zosession.h"
#include "recordedlog.h"
#include "script/fixture.h"

#include <gmock/gmock.h>

#include <thread>

using YELK::GLinkClient;
using YELK::Common::OctetsStreamPool;

namespace
{

/// The script notes what it gets: protocols by number, events as "event 2". `answers` holds what it says to a protocol.
class Session : public ScriptTest
{
protected:
    Session()
    {
        state.Run(R"(
            got, answers = {}, {}
            session = {}
            function session:ProcessProtocol(id, stream)
                got[#got + 1] = tostring(id)
                local answer = answers[id]
                if type(answer) == "function" then return answer(stream) end
                return answer or 0
            end
            function session:OnNetworkEvent(event)
                got[#got + 1] = "event " .. event
                if onEvent then onEvent(event) end
            end)");
        // The table must exist by now, so this follows the script that defines it.
        session = engine::Make<ZoSession>(state.Globals().Get<script::Table>("session"));
        client.LinkState(1);
    }
    ~Session() override
    {
        session->Release();
        client.LinkState(0);
    }

    void Receive(std::initializer_list<std::uint32_t> types)
    {
        for (const std::uint32_t type : types)
            session->AddNewProtocol(type, OctetsStreamPool::Get(type, 8));
    }
    /// What the scripts got in one frame.
    std::vector<std::string> Frame()
    {
        session->Tick(16);
        // Give evaluates an expression, so a function called on the spot returns the notes and
        // empties them for the next frame.
        return Give<std::vector<std::string>>("(function() local old = got; got = {}; return old end)()");
    }
    static auto Are(std::initializer_list<std::string> texts) { return testing::ElementsAreArray(texts); }

    GLinkClient& client = GLinkClient::GetInstance();
    engine::Ref<ZoSession> session;
};

TEST_F(Session, OffersPostponedProtocolsBeforeNewerOnes)
{
    // Protocol 1 is postponed twice, each time coming before what is new: 1 2 3, then 1 4. Once it
    // answers 1 it is offered a last time and then gone.
    state.Run("answers[1] = 2");
    Receive({1, 2, 3});
    EXPECT_THAT(Frame(), Are({"1", "2", "3"}));
    Receive({4});
    EXPECT_THAT(Frame(), Are({"1", "4"}));
    state.Run("answers[1] = 1");
    EXPECT_THAT(Frame(), Are({"1"}));
    EXPECT_THAT(Frame(), Are({}));
}

TEST_F(Session, OffersAPostponedProtocolFromItsStart)
{
    state.Run("answers[1] = function(stream) sum = (sum or 0) + stream:unmarshal_int() return 2 end");
    const auto stream = OctetsStreamPool::Get(1, 8);
    stream->marshal(5);
    session->AddNewProtocol(1, stream);
    Frame();
    Frame();
    // Each of the two offers must read the same 5. Without going back to the start, the second
    // would read behind the only number.
    EXPECT_EQ(Give<int>("sum"), 10);
}

TEST_F(Session, HandsOverAllProtocolsBeforeTheEndOfTheConnection)
{
    client.LinkState(0);
    Receive({5, 6});
    EXPECT_THAT(Frame(), Are({})); // they wait while the link is closed
    // The end of the connection releases what was waiting, although the link is still closed, and
    // comes last itself.
    session->NetworkCallback(nullptr, GLinkClient::EVENT_DELSESSION);
    EXPECT_THAT(Frame(), Are({"5", "6", "event 2"}));
}

TEST_F(Session, LeavesOutABrokenHandlerAndGoesOn)
{
    const RecordedLog log;
    // One handler raises an error and the other returns something that is no number. Both
    // protocols count as finished and are not offered again.
    state.Run("answers[1] = function() error('no such role') end; answers[2] = function() return 'x' end");
    Receive({1, 2, 3});
    EXPECT_THAT(Frame(), Are({"1", "2", "3"}));
    EXPECT_EQ(log.Count("ZoLuaSession Process Exception: id = 1 : "), 1);
    EXPECT_EQ(log.Count("no such role"), 2); // once for the log, and once for a quiet terminal
    EXPECT_EQ(log.Count("ZoLuaSession Process Exception: id = 2 : "), 1);

    state.Run("onEvent = function(event) if event == 1 then error('lost') end end");
    session->NetworkCallback(nullptr, 1);
    session->NetworkCallback(nullptr, 3);
    // Unlike an error in a protocol's handler, one in an event's handler leaves Tick. Event 1 is
    // used up nevertheless, and the notes below cover both ticks.
    EXPECT_THROW(session->Tick(16), script::Error);
    EXPECT_THAT(Frame(), Are({"event 1", "event 3"}));
}

TEST_F(Session, LetsHandlersDoWhatTheyLikeWithTheLink)
{
    // Handler 2 clears the lists while they are being worked through: the postponed 1 and the
    // waiting 3 vanish. Its own protocol is postponed only after that, so it alone returns in the
    // next frame.
    state.Run(R"(
        answers[1] = 2
        answers[2] = function() YELK.GLinkClient.GetInstance():CleanUnHandledProtocol() return 2 end)");
    Receive({1, 2, 3});
    EXPECT_THAT(Frame(), Are({"1", "2"}));
    EXPECT_THAT(Frame(), Are({"2"}));

    // The worker reports something at the very moment in which the handler waits for the link.
    state.Run("onEvent = function() YELK.GLinkClient.GetInstance():Connect('127.0.0.1', 1) end");
    session->NetworkCallback(nullptr, GLinkClient::EVENT_DELSESSION);
    std::atomic<bool> isOver = false;
    std::thread worker(
        [&]
        {
            while (!isOver)
                session->NetworkCallback(nullptr, GLinkClient::EVENT_ABORTSESSION);
        });
    // The test passes by getting past this line. If Tick held a lock that NetworkCallback needs
    // while the handler ran, handler and worker could wait for each other forever.
    session->Tick(16);
    isOver = true;
    worker.join();
}

TEST_F(Session, HandsNothingOfAnEndedConnectionToTheNext)
{
    state.Run("answers[1] = 2");
    Receive({1});
    EXPECT_THAT(Frame(), Are({"1"})); // postponed
    Receive({2, 3});
    session->NetworkCallback(nullptr, GLinkClient::EVENT_DELSESSION);
    // Connecting drops the postponed 1, the waiting 2 and 3, and the unreported end of the old
    // connection.
    client.Connect("127.0.0.1", 1);
    EXPECT_THAT(Frame(), Are({}));
    Receive({4});
    EXPECT_THAT(Frame(), Are({"4"}));
}

TEST_F(Session, AHandlerThatConnectsAnewLeavesNothingOfTheLastConnection)
{
    // The handler asks for postponement after it has connected, but its protocol belongs to the
    // old connection and must not enter the new one's list.
    state.Run("connect = function() YELK.GLinkClient.GetInstance():Connect('127.0.0.1', 1) return 2 end"
              "  answers[1] = connect  answers[5] = connect");
    Receive({1, 2});
    EXPECT_THAT(Frame(), Are({"1"}));
    Receive({4});
    EXPECT_THAT(Frame(), Are({"4"})); // without the postponed one

    Receive({5, 6});
    session->NetworkCallback(nullptr, GLinkClient::EVENT_DELSESSION);
    EXPECT_THAT(Frame(), Are({"5"})); // the end would be taken for the new connection's
}

TEST_F(Session, AProtocolThatAScriptKeepsStaysAsItCame)
{
    state.Run("answers[1] = function(stream) kept = stream return 0 end");
    const auto stream = OctetsStreamPool::Get(1, 8);
    stream->marshal(5);
    session->AddNewProtocol(1, stream);
    EXPECT_THAT(Frame(), Are({"1"}));
    // If the kept stream had gone back to the pool, one of these would reuse it and overwrite the
    // 5 with 7.
    for (int i = 0; i < 10; ++i)
        OctetsStreamPool::Get(1, 8)->marshal(7);
    EXPECT_EQ(Give<int>("kept:unmarshal_int()"), 5);
}

TEST_F(Session, APostponedProtocolThatAScriptKeepsOutlivesItsConnection)
{
    state.Run("answers[1] = function(stream) kept = stream return 2 end");
    const auto stream = OctetsStreamPool::Get(1, 8);
    stream->marshal(5);
    session->AddNewProtocol(1, stream);
    EXPECT_THAT(Frame(), Are({"1"}));
    // Here the session drops a protocol it had postponed itself; the script's hold must still keep
    // it out of the pool.
    session->CleanUnHandledProtocols();
    for (int i = 0; i < 10; ++i)
        OctetsStreamPool::Get(1, 8)->marshal(7);
    EXPECT_EQ(Give<int>("kept:unmarshal_int()"), 5);
}

TEST_F(Session, FloodsOfProtocolsDoNotPileUpBesideALargeHeap)
{
    constexpr int SIZE = 50000;
    // The large ballast makes a full garbage collection rare, and Lua does not see the bytes
    // behind a stream by itself. The weak keys let streams be counted without keeping them alive.
    state.Run(R"(
        ballast = {}
        for i = 1, 200000 do ballast[i] = {i} end
        alive = setmetatable({}, {__mode = "k"})
        answers[1] = function(stream) alive[stream] = true return 0 end
        function CountAlive() local count = 0 for _ in pairs(alive) do count = count + 1 end return count end)");
    int most = 0;
    for (int frame = 0; frame < 100; ++frame)
    {
        for (int i = 0; i < 20; ++i)
        {
            const auto stream = OctetsStreamPool::Get(1, SIZE);
            stream->resize(SIZE);
            session->AddNewProtocol(1, stream);
        }
        Frame();
        most = std::max(most, Give<int>("CountAlive()"));
    }
    // 100 frames of 20 streams make 2000; fewer than 800 may be alive at once.
    EXPECT_LT(most * SIZE, 40e6); // of 100 MB
}

TEST_F(Session, TakesNothingWithItWhenTheGameIsReleased)
{
    Receive({1});
    const auto stream = OctetsStreamPool::Get(1, 8);
    session->AddNewProtocol(2, stream);
    session->ReleaseLuaFunction();
    EXPECT_FALSE(stream->isFromPool); // it is back in its pool
    EXPECT_EQ(session->Holders(), 1); // the link has let go of it
    EXPECT_THAT(Frame(), Are({}));

    const auto next = engine::Make<ZoSession>(state.Globals().Get<script::Table>("session"));
    // Releasing the old session a second time must not take its successor off the link.
    session->ReleaseLuaFunction();
    EXPECT_GT(next->Holders(), 1); // the new one stays on the link
    // The fixture releases only its own session.
    next->Release();
}

} // namespace
