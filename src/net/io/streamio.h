#pragma once

#include "engine/web/socket.h"
#include "net/io/pollio.h"
#include "net/session.h"

namespace YELK::IO
{

/// The socket and the session of one connection.
class NetIO : public PollIO
{
protected:
    NetIO(engine::Socket socket, engine::Ref<NetSession> session)
        : mSocket(std::move(socket)), mSession(std::move(session))
    {
    }

    void Close() override;
    void Shutdown() override { mSocket.Shutdown(); }
    const engine::Socket& channel() const override { return mSocket; }

    engine::Socket mSocket;
    engine::Ref<NetSession> mSession;
};

/// Moves the bytes between a session and its connection.
class StreamIO : public NetIO
{
public:
    /// Opens the session on a connected socket.
    StreamIO(engine::Socket socket, engine::Ref<NetSession> session);

protected:
    PollEvent UpdateEvent() override;
    void PollIn() override;
    void PollOut() override;

private:
    /// Closes the connection, since nothing more can be sent or received.
    void Fail(const char* what);
};

} // namespace YELK::IO
