/*
 * Serves one fixed HTTP answer on a local port from a thread of its own. Clients are taken one
 * after another, and what they ask for makes no difference. The destructor shuts the listener
 * down, which ends the loop in Serve, and then waits for the thread.
 */
#pragma once

#include "engine/web/socket.h"

#include <thread>

/// Answers every connection with the same large body: that many 'x'.
class BodyServer
{
public:
    explicit BodyServer(std::size_t size) : mThread(&BodyServer::Serve, this, size) {}
    ~BodyServer()
    {
        mListener.Shutdown();
        mThread.join();
    }

    const engine::EndPoint& At() const { return mAt; }
    std::string Address() const { return "http://" + mAt.Text() + "/"; }

private:
    void Serve(std::size_t size)
    {
        const std::string answer =
            "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(size) + "\r\n\r\n" + std::string(size, 'x');
        try
        {
            while (std::optional<engine::Socket> client = mListener.Accept(-1))
            {
                char request[4096];
                client->Receive(request, sizeof request, -1);
                // Send may take only a part of the bytes, so the next call goes on where the last
                // one stopped.
                for (std::size_t sent = 0; sent < answer.size();)
                    sent += client->Send(answer.data() + sent, answer.size() - sent, -1).value_or(0);
            }
        }
        catch (const engine::SocketError&)
        {
        }
    }

    // Port 0 lets the system choose a free one; mAt reads back which it was.
    engine::Socket mListener = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").at(0), 0});
    engine::EndPoint mAt = mListener.Local();
    // Declared last because members are initialized in this order, and the thread uses the
    // listener as soon as it starts.
    std::thread mThread;
};
