#pragma once

#include "engine/web/socket.h"
#include "engine/web/webaddress.h"

namespace HttpProc
{

struct SocketConnect
{
    /// Connects to the host of an address within so many milliseconds; 0 stands for 10 s. Nothing for a host without
    /// addresses.
    static std::optional<engine::Socket> Connect(const engine::WebAddress& uri, int timeoutMSec,
                                                 const std::atomic<bool>* isCanceled = nullptr);
};

} // namespace HttpProc
