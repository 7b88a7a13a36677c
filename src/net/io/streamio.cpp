/*
 * Carries bytes between a socket and the two buffers of its session. In each pass UpdateEvent
 * first lets the session handle its input and fill its output, then names the events to wait for,
 * and PollIn and PollOut do the transfers. A failed transfer asks the session to close;
 * UpdateEvent sees its closing flag, shuts the socket down and answers POLLCLOSE, upon which the
 * poll worker calls Close and drops the channel.
 */
#include "net/io/streamio.h"

#include "diagnostics/zologman.h"

namespace YELK::IO
{

void NetIO::Close()
{
    ZoLogMan::LogError("NetIO Close", true);
    mSession->OnClose();
}

StreamIO::StreamIO(engine::Socket socket, engine::Ref<NetSession> session)
    : NetIO(std::move(socket), std::move(session))
{
    mSession->OnOpen();
}

PollIO::PollEvent StreamIO::UpdateEvent()
{
    const std::lock_guard lock(mSession->ilock);
    // Noted before OnRecv, which may use up the buffer; the closing branch below still needs to
    // know.
    const bool hasReceived = mSession->ibuffer.get_size() > 0;
    if (hasReceived)
        mSession->OnRecv();
    if (!mSession->closing)
        mSession->OnSend();
    // The mask is 1 with an empty output buffer and 3 with bytes in it. Asking for POLLOUT with
    // nothing to send would end the wait whenever the socket is writable.
    if (!mSession->closing)
        return {PollEvent::POLLIN | (mSession->obuffer.get_size() > 0 ? PollEvent::POLLOUT : 0)};
    if (hasReceived && !mSession->isCloseManually)
    {
        Wake(); // the frames just received reach their manager before the session goes, in the next pass
        return {};
    }

    ZoLogMan::LogError("session.closing ~~~~ channel.Shutdown !", true);
    mSocket.Shutdown();
    ZoLogMan::LogError("session.closing ~~~~ channel.Close !", true); // with the last who uses the channel
    mSession->closed = true;
    return {PollEvent::POLLCLOSE};
}

void StreamIO::PollIn()
try
{
    Common::Octets& buffer = mSession->ibuffer;
    const int before = buffer.get_size();
    // Grows the buffer to get room behind the bytes already held, then sets the size back until
    // the count is known. With 100 bytes held and 40 received it ends at 140. This relies on
    // resize keeping its memory when it shrinks.
    buffer.resize(before + NetSession::INPUT_BUFFER_MAX);
    const auto room = buffer.Valid().subspan(static_cast<std::size_t>(before));
    buffer.resize(before);
    const std::optional<std::size_t> count = mSocket.Receive(room.data(), room.size());
    // No value leaves the connection open, whereas a count of 0 is treated as its end.
    if (!count)
        return;
    buffer.resize(before + static_cast<int>(*count));
    if (*count == 0)
    {
        ZoLogMan::LogError("Sesson Receive Error ! recvcount == 0", true);
        Fail("PollIn Closing!");
    }
}
catch (const engine::SocketError& error)
{
    ZoLogMan::LogError("ReceiveDataException!", true);
    ZoLogMan::LogError(ZoLogMan::GetStackTrace(), true);
    ZoLogMan::LogError(error.what(), true);
    Fail("PollIn Closing!");
}

void StreamIO::PollOut()
try
{
    const std::lock_guard lock(mSession->ilock); // others ask how much is left
    Common::Octets& buffer = mSession->obuffer;
    // The socket may take only a part: if it takes 60 of 100 bytes, the other 40 move to the front
    // for a later pass.
    if (const auto count = mSocket.Send(buffer.Valid().data(), buffer.Valid().size()))
        buffer.erase(0, static_cast<int>(*count));
}
catch (const engine::SocketError& error)
{
    ZoLogMan::LogError("SendDataException!", true);
    ZoLogMan::LogError(ZoLogMan::GetStackTrace(), true);
    ZoLogMan::LogError(error.what(), true);
    // The lock taken in the try block is already released here, so Fail can take it again.
    Fail("PollOut Closing!");
}

void StreamIO::Fail(const char* what)
{
    {
        const std::lock_guard lock(mSession->ilock);
        mSession->obuffer.clear();
    }
    mSession->Close();
    ZoLogMan::LogError(what, true);
}

} // namespace YELK::IO
