/*
 * Runs the link client, which is one object for the whole process, against a server script and
 * checks login, echoed frames and the end of the link. Inbox queues what the client reports, and
 * the test takes it out with Next, in order of arrival. LogIn answers the challenge, exchanges
 * keys and waits for the server's word that the player is in. Each test then steers the server
 * with Tell and watches which frames or which end come back.
 */
#include "localserver.h"
#include "net/glinkclient.h"
#include "net/octets/octetsstreampool.h"

#include <gmock/gmock.h>

#include <condition_variable>
#include <deque>

namespace
{

using namespace YELK;
using Common::Octets;
using Common::OctetsStream;

enum Type : std::uint32_t
{
    CHALLENGE = 1,
    RESPONSE = 2,
    KEY_EXCHANGE = 3,
    ONLINE = 4,
    REFUSED = 5,
    // Matches no frame in these tests, so asking for it skips everything up to the end of the
    // connection.
    NONE = 0xFFFFFFFF
};

/// Hands frames and events over to the test's thread.
class Inbox : public ProtocolReceiver
{
public:
    void AddNewProtocol(std::uint32_t id, engine::Ref<OctetsStream> data) override { Put(id, data); }
    void CleanUnHandledProtocols() override {}
    int OnEvent(const engine::Ref<IO::Session>&, int event)
    {
        // A null stream marks the end. Other events go in as an empty stream under id 0, which
        // Next skips.
        Put(0, event == GLinkClient::EVENT_DELSESSION ? nullptr : engine::Make<OctetsStream>());
        return 0;
    }

    /// The payload of the next frame of that type; none for the end of the connection.
    engine::Ref<OctetsStream> Next(std::uint32_t type)
    {
        std::unique_lock lock(mLock);
        // The 60 seconds start anew for each entry, so skipped frames do not use up the wait.
        while (mChanged.wait_for(lock, std::chrono::seconds(60), [this] { return !mAll.empty(); }))
        {
            const auto [id, stream] = mAll.front();
            mAll.pop_front();
            if (!stream)
                return nullptr;
            // Entries of another type are lost for good, so callers must ask for types in the
            // order in which they arrive.
            if (id != type || !id)
                continue;
            // The stream still begins with its frame type; the payload with its own length comes
            // behind it.
            stream->uncompact_uint32();
            return stream->unmarshal_OctetsStream();
        }
        // A timeout returns null just as the end does, so only this recorded failure tells them
        // apart.
        ADD_FAILURE() << "nothing came";
        return nullptr;
    }

private:
    void Put(std::uint32_t id, engine::Ref<OctetsStream> stream)
    {
        const std::lock_guard lock(mLock);
        mAll.emplace_back(id, std::move(stream));
        mChanged.notify_all();
    }

    std::mutex mLock;
    std::condition_variable mChanged;
    std::deque<std::pair<std::uint32_t, engine::Ref<OctetsStream>>> mAll;
};

class GameServer : public testing::Test
{
protected:
    void SetUp() override
    {
        // Has to be set before Connect, which fails without a state.
        IO::State::InitState = engine::Make<IO::State>(60, std::vector<int>{1, 2, 3, 4, 5, 50, 97, 116});
        client.Attach({inbox.Get(), &Inbox::OnEvent});
        client.Receiver(inbox);
    }
    void TearDown() override { client.Disconnect(); }

    static engine::Ref<OctetsStream> Frame(std::uint32_t type, const OctetsStream& payload)
    {
        const auto frame = engine::Make<OctetsStream>();
        frame->compact_uint32(type).marshal_OctetsStream(payload);
        return frame;
    }
    /// True once the server says that the player is in.
    bool LogIn(const std::string& password)
    {
        EXPECT_TRUE(client.Connect("127.0.0.1", static_cast<std::uint16_t>(server.Port())));
        const auto challenge = inbox->Next(CHALLENGE);
        const ResponseParam answer = client.GenResponseParam("player1", password, *challenge->unmarshal_Octets());
        OctetsStream response;
        response.marshal_string_single(answer.accountname).marshal_Octets(*answer.response);
        client.SendProtocolData(Frame(RESPONSE, response));
        // With a wrong password the connection ends before any key exchange, and Next gives null.
        const auto exchange = inbox->Next(KEY_EXCHANGE);
        if (!exchange)
            return false;
        OctetsStream nonce;
        // The server's nonce goes in and the client's own comes out. This needs the
        // GenResponseParam call above, whose result the client keeps for the keys.
        nonce.marshal_Octets(client.GenKeyExchangeNonce(*exchange->unmarshal_Octets(), true));
        client.Update(); // a second may begin right now, but no ping gets in between
        client.SendProtocolData(Frame(KEY_EXCHANGE, nonce));
        return inbox->Next(ONLINE)->unmarshal_string_single() == "player1";
    }

    LocalServer server{"tools/gameserver.py", {"--account", "player1:secret"}};
    GLinkClient& client = GLinkClient::GetInstance();
    engine::Ref<Inbox> inbox = engine::Make<Inbox>();
};

TEST_F(GameServer, TalksThroughCipherAndCompression)
{
    // The failed login comes first, so the good one also shows that nothing of it stays behind in
    // the client.
    EXPECT_FALSE(LogIn("wrong"));
    ASSERT_TRUE(LogIn("secret"));
    for (const char* pace : {"fragment 0", "fragment 1000"})
    {
        server.Tell(pace);
        // There is no new login between sizes or paces, so both ends must keep their cipher and
        // compression in step throughout.
        for (const int size : {0, 1, 300, 9000, 60000})
        {
            OctetsStream sent;
            for (int i = 0; i < size; ++i)
                sent.push_back(static_cast<std::uint8_t>(i % 3 ? i * i : 200));
            client.SendProtocolData(Frame(50, sent));
            EXPECT_EQ(inbox->Next(50)->CompareTo(sent), 0) << size;
        }
    }
    EXPECT_TRUE(inbox->Next(116)); // the ping came back
}

TEST_F(GameServer, EndsTheLinkAndBeginsAnotherWhateverTheServerDoes)
{
    // Each round logs in anew, which proves that the misdeed before it left the client usable; the
    // last "close" does so for "send 200".
    for (const char* misdeed : {"close", "cut", "garbage 5000", "send 200", "close"})
    {
        ASSERT_TRUE(LogIn("secret")) << misdeed;
        server.Tell(misdeed);
        EXPECT_FALSE(inbox->Next(NONE)); // nothing but the end
        EXPECT_FALSE(client.session());
    }
}

TEST_F(GameServer, ADamagedStreamEndsTheLinkAtOnce)
{
    std::chrono::duration<double> waited{0};
    for (int link = 0; link < 6; ++link)
    {
        ASSERT_TRUE(LogIn("secret"));
        const auto start = std::chrono::steady_clock::now();
        server.Tell("garbage 5000");
        EXPECT_FALSE(inbox->Next(NONE));
        waited += std::chrono::steady_clock::now() - start;
    }
    // Garbage noticed only when a second ends would cost about half a second per link, some 3
    // seconds for six.
    EXPECT_LT(waited.count(), 2); // not each at the end of its second
}

} // namespace
