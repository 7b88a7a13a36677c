/*
 * Connects to a manager's host and sets up the session for it. Open tries the resolved addresses
 * in turn; the first socket that connects goes to the constructor, which clones a session and
 * registers both as one channel with the poll worker. Socket errors from making or connecting a
 * socket lead on to the next address, while errors from setting up the session are logged in the
 * constructor.
 */
#include "net/io/activeio.h"

#include "diagnostics/zologman.h"
#include "net/io/streamio.h"

namespace YELK::IO
{

namespace
{

constexpr int BUFFER = 65535;
constexpr int LONGEST_CONNECT = 10000; // ms, for each address

const char* FamilyName(engine::Address::Family family)
{
    return family == engine::Address::Family::V4 ? "InterNetwork" : "InterNetworkV6";
}

engine::Socket MakeSocket(engine::Address::Family family)
try
{
    engine::Socket socket(family);
    socket.KeepAlive(true);
    socket.SendBuffer(BUFFER);
    socket.ReceiveBuffer(BUFFER);
    socket.SendAtOnce(); // or on a phone's link each move and blow would wait for the last one's receipt
    return socket;
}
catch (const engine::SocketError& error)
{
    ZoLogMan::LogMsg({"Create Scoket,AddressFamily.", FamilyName(family), " e:", error.what()}, true);
    // Passed on so that Open can try the next address.
    throw;
}

} // namespace

ActiveIO::ActiveIO(engine::Socket&& socket, const engine::EndPoint& peer, Session& pattern)
{
    try
    {
        pattern.InitSession();
        const engine::Ref<Session> session = engine::Cast<Session>(pattern.Clone());
        // Has to come before StreamIO is made, since its constructor calls OnOpen.
        session->setPeerAddress(peer);
        PollIO::Register(engine::Make<StreamIO>(std::move(socket), session));
        // Set only after registering, so a failure above leaves it null. Open then returns null
        // and tries no further address.
        mSession = session;
    }
    catch (const std::exception& exception)
    {
        if (const auto* error = dynamic_cast<const engine::SocketError*>(&exception))
            ZoLogMan::LogError({"Connect failed, error code ", error->code().value()}, true);
        ZoLogMan::LogError(ZoLogMan::GetStackTrace(), true);
        ZoLogMan::LogError(exception.what(), true);
        pattern.OnClose();
    }
}

engine::Ref<Session> ActiveIO::Open(GManager& manager)
{
    ZoLogMan::LogMsg("ActiveIO::Open", true);
    std::exception_ptr lastError;
    for (const engine::Address& address : engine::Socket::Resolve(manager.HostName()))
        try
        {
            engine::Socket socket = MakeSocket(address.family);
            socket.Connect({address, manager.Port()}, LONGEST_CONNECT);
            ZoLogMan::LogMsg({"ipaddress =", address.Text(), " manager.Port =", manager.Port(),
                              " AddressFamily=", FamilyName(address.family)},
                             true);
            return ActiveIO(std::move(socket), {address, manager.Port()}, *engine::Make<Session>(manager)).mSession;
        }
        catch (const engine::SocketError&)
        {
            // Kept, not thrown, because a later address may still connect. When two addresses both
            // fail, the caller gets the second one's error.
            lastError = std::current_exception();
        }
    if (lastError)
        std::rethrow_exception(lastError);
    return nullptr;
}

} // namespace YELK::IO
