#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine
{

/// The answer to an ICMP echo request.
struct Echo
{
    enum Status
    {
        SUCCESS = 0,
        UNREACHABLE = 11003,
        TIMED_OUT = 11010,
        EXPIRED = 11013 // a router on the way answered, since the time to live was used up
    };
    int status = TIMED_OUT;
    std::string address; // who answered
    std::int64_t milliseconds = 0;

    /// Blocks, on any thread. Times out at once where the system allows no such request. A host without an address is
    /// a SocketError.
    static Echo Send(const std::string& host, std::string_view payload, int timeToLive = 128, int limit = 5000);

    /// Whether the system lets this process send any.
    static bool IsAllowed();

    /// For tests: answers in place of the network.
    static inline std::function<Echo(const std::string& host, int timeToLive)> answers;
};

} // namespace engine
