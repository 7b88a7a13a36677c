#pragma once

#include "engine/web/socket.h"
#include "engine/web/webaddress.h"

namespace HttpProc
{

struct SocketConnect
{
    /// To the address's host, within so many milliseconds; 0: 10 s. None for a host without addresses.
    static std::optional<engine::Socket> Connect(const engine::WebAddress& uri, int timeoutMSec,
                                                 const std::atomic<bool>* isCanceled = nullptr);
};

} // namespace HttpProc
