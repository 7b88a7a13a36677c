#include "net/http/socketconnect.h"

#include <chrono>

namespace HttpProc
{

std::optional<engine::Socket> SocketConnect::Connect(const engine::WebAddress& uri, int timeoutMSec,
                                                     const std::atomic<bool>* isCanceled)
{
    using Clock = std::chrono::steady_clock;
    const Clock::time_point end = Clock::now() + std::chrono::milliseconds(timeoutMSec > 0 ? timeoutMSec : 10000);
    std::string host = uri.host;
    if (host.starts_with('['))
        host = host.substr(1, host.size() - 2);

    std::exception_ptr lastError;
    for (const engine::Address& address : engine::Socket::Resolve(host))
    {
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now()).count();
        if (left <= 0)
            break;
        try
        {
            engine::Socket socket(address.family);
            socket.Connect({address, uri.port}, static_cast<int>(left), isCanceled);
            return socket;
        }
        catch (const engine::SocketError&)
        {
            lastError = std::current_exception();
        }
    }
    if (Clock::now() >= end)
        throw std::runtime_error("TimeOut Exception");
    if (lastError)
        std::rethrow_exception(lastError);
    return {};
}

} // namespace HttpProc
