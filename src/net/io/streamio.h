#pragma once

#include "engine/web/socket.h"
#include "net/io/pollio.h"
#include "net/session.h"

namespace YELK::IO
{

/// The channel of a connected session.
class StreamIO : public PollIO
{
public:
    /// Opens the session.
    StreamIO(engine::Socket socket, engine::Ref<NetSession> session);

protected:
    PollEvent UpdateEvent() override;
    void PollIn() override;
    void PollOut() override;
    void Close() override;
    void Shutdown() override { mSocket.Shutdown(); }
    const engine::Socket& channel() const override { return mSocket; }

private:
    /// Nothing more can be sent or received.
    void Fail(const char* what);

    engine::Socket mSocket;
    engine::Ref<NetSession> mSession;
};

} // namespace YELK::IO
