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
        EXPIRED = 11013 // the time to live was used up, and a router on the way answered
    };
    int status = TIMED_OUT;
    std::string address; // who answered
    std::int64_t milliseconds = 0;

    /// Sends a request and waits for the answer, on any thread. `limit` is in milliseconds. Where the system allows no
    /// such request, it times out at once. A host without an address throws SocketError.
    static Echo Send(const std::string& host, std::string_view payload, int timeToLive = 128, int limit = 5000);

    /// Whether the system lets this process send such requests.
    static bool IsAllowed();

    /// Answers in place of the network. For tests.
    static inline std::function<Echo(const std::string& host, int timeToLive)> answers;
};

} // namespace engine
