/*
 * Accepts at most one connection in each call, and registers a channel with a new session for it.
 * Errors are logged and leave the listening channel registered.
 */
#include "net/io/passiveio.h"

#include "diagnostics/zologman.h"
#include "net/io/streamio.h"

namespace YELK::IO
{

void PassiveIO::PollIn()
try
{
    if (std::optional<engine::Socket> socket = mType == Type::STREAM ? mSocket.Accept() : std::nullopt)
    {
        const auto session = engine::Make<Session>(mManager);
        // Read before the socket is moved away, and set before StreamIO's constructor calls
        // OnOpen.
        session->setPeerAddress(socket->Remote());
        Register(engine::Make<StreamIO>(std::move(*socket), session));
    }
}
catch (const std::exception& exception)
{
    ZoLogMan::LogError(ZoLogMan::GetStackTrace(), true);
    ZoLogMan::LogError(exception.what(), true);
}

} // namespace YELK::IO
