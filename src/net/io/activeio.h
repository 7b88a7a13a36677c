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

    /// Gives the worker a clone of the session, on a socket that is connected. A failure is logged.
    ActiveIO(engine::Socket&& socket, const engine::EndPoint& peer, Session& pattern);
    /// The peer is the socket's other end.
    ActiveIO(engine::Socket&& socket, Session& pattern) : ActiveIO(std::move(socket), socket.Remote(), pattern) {}
    bool IsNetSessionValid() const { return mSession; }

    /// Connects to the first address of the manager's host that answers, and gives the worker the new session. Blocks;
    /// the last address's error reaches the caller. None when the host has no address.
    static engine::Ref<Session> Open(GManager& manager);

private:
    engine::Ref<Session> mSession;
};

} // namespace YELK::IO
