/*
 * Tests TCP sockets over the loopback address without a server program: listeners take port 0, the
 * system picks a free port, and Local() tells which. Pair supplies a connected client and server
 * for the tests of data transfer, while others make their own listeners to provoke refusal and
 * time-outs. One thread is enough for connecting, because the system completes a connection in the
 * listener's queue before Accept() is called.
 */
#include "engine/web/socket.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

using engine::Address;
using engine::EndPoint;
using engine::Socket;
using engine::SocketError;

namespace
{

const Address LOOPBACK = Socket::Resolve("127.0.0.1").at(0);

// Members are initialised in this order, and Meet() uses both listener and client, so server must
// stay last.
struct Pair
{
    Socket listener = Socket::Listen({LOOPBACK, 0});
    Socket client{Address::Family::V4};
    Socket server = Meet();

private:
    Socket Meet()
    {
        client.Connect(listener.Local(), 1000);
        return std::move(*listener.Accept(1000));
    }
};

TEST(Socket, CarriesBytesBothWaysAndTheEnd)
{
    Pair pair;
    EXPECT_EQ(pair.server.Remote(), pair.client.Local());
    EXPECT_EQ(pair.client.Remote(), pair.listener.Local());

    char buffer[8];
    // Without a time to wait, an empty optional means that nothing has come yet; 0 is kept for the
    // end of the stream.
    EXPECT_EQ(pair.client.Receive(buffer, sizeof buffer), std::nullopt) << "nothing yet";
    EXPECT_FALSE(pair.client.CanReceive(1));
    EXPECT_EQ(pair.server.Send("hello", 5), 5u);
    EXPECT_EQ(pair.client.Receive(buffer, sizeof buffer, 1000), 5u);
    EXPECT_EQ(std::string_view(buffer, 5), "hello");

    std::thread other([&] { pair.client.Shutdown(); });
    // -1 waits without limit, until the other thread's Shutdown() arrives.
    EXPECT_EQ(pair.server.Receive(buffer, sizeof buffer, -1), 0u) << "the peer closed";
    other.join();
    pair.client.Close();
    pair.client.Close();
}

TEST(Socket, TakesOnlyWhatThereIsRoomFor)
{
    Pair pair;
    pair.client.SendBuffer(65535);
    const std::string block(1 << 20, 'x');
    std::size_t sent = 0, received = 0;
    do // the system may still be moving bytes on, which makes room again
        sent += pair.client.Send(block.data(), block.size()).value_or(0);
    while (pair.client.CanSend(100));
    std::string buffer(1 << 20, '\0');
    // value() throws if nothing comes within the wait, so lost bytes fail the test instead of
    // hanging it.
    while (received < sent)
        received += pair.server.Receive(buffer.data(), buffer.size(), 5000).value();
    EXPECT_TRUE(pair.client.CanSend(5000));
}

TEST(Socket, SendingToAClosedPeerIsAnErrorNotASignal)
{
    Pair pair;
    pair.server.Close();
    // The first sends may still succeed, since the closed state shows only after the peer's reset
    // arrives; hence the repeats.
    EXPECT_THROW(
        {
            for (int i = 0; i < 100; ++i)
                pair.client.Send("x", 1, 10);
        },
        SocketError);
}

TEST(Socket, TriesTheNextAddressAfterAFailure)
{
    Socket gone = Socket::Listen({LOOPBACK, 0});
    // A port that was just in use and is closed again refuses connections.
    const EndPoint refused = gone.Local();
    gone.Close();
    Socket listener = Socket::Listen({LOOPBACK, 0});
    Socket client(Address::Family::V4);
    try
    {
        client.Connect(refused, 1000);
        FAIL();
    }
    catch (const SocketError& error)
    {
        EXPECT_EQ(error.code(), std::errc::connection_refused);
        EXPECT_EQ(error.what(), refused.Text() + ": Connection refused");
    }
    client.Connect(listener.Local(), 1000);
    EXPECT_TRUE(listener.Accept(1000));
}

TEST(Socket, ConnectingGivesUpInTime)
{
    // Connections that nobody accepts fill the listener's short queue; the next one gets no answer.
    Socket listener = Socket::Listen({LOOPBACK, 0}, 0);
    std::vector<Socket> waiting;
    const auto fill = [&]
    {
        for (int i = 0; i < 50; ++i)
            waiting.emplace_back(Address::Family::V4).Connect(listener.Local(), 30);
    };
    try
    {
        fill();
        FAIL();
    }
    catch (const SocketError& error)
    {
        EXPECT_EQ(error.code(), std::errc::timed_out);
    }
    // Emptying the queue makes room. The last socket in the vector is the one whose attempt timed
    // out, and it must be able to connect again.
    while (listener.Accept())
        ;
    waiting.back().Connect(listener.Local(), 5000);
}

TEST(Socket, ResolvesNamesAndLiterals)
{
    const std::vector<Address> local = Socket::Resolve("localhost");
    EXPECT_NE(std::find(local.begin(), local.end(), LOOPBACK), local.end());
    EXPECT_EQ((EndPoint{Socket::Resolve("::1").at(0), 80}.Text()), "[::1]:80");
    EXPECT_THROW(Socket::Resolve("no such host"), SocketError);
    EXPECT_TRUE(Socket::Supports(Address::Family::V4));
    EXPECT_NE(Socket::HostName(), "");
}

} // namespace
