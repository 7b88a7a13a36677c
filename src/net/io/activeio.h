#pragma once

#include "net/session.h"

namespace YELK::IO
{

class ActiveIO
{
public:
    enum class Type
    {
        STREAM = 0,
        DGRAM = 1
    };

    /// Gives a clone of the session to the worker, with a connected socket. A failure is logged.
    ActiveIO(engine::Socket&& socket, const engine::EndPoint& peer, Session& pattern);
    /// Gives a clone of the session to the worker. The peer is the socket's other end.
    ActiveIO(engine::Socket&& socket, Session& pattern) : ActiveIO(std::move(socket), socket.Remote(), pattern) {}
    bool IsNetSessionValid() const { return mSession; }

    /// Connects to the manager's host, by the first of its addresses that answers, and gives the new session to the
    /// worker. It waits for the connection. The error of the last address is thrown. Null when the host has no address.
    static engine::Ref<Session> Open(GManager& manager);

private:
    engine::Ref<Session> mSession;
};

} // namespace YELK::IO
