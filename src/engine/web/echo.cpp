/*
 * Sends one ICMP echo request over IPv4 and waits for one answer, through Linux's datagram sockets
 * for ICMP instead of raw ones. A reply arrives as ordinary data, whereas errors reported on the
 * way arrive in the socket's error queue, so Receive looks in both. A failed send or a wait
 * without an answer gives a default Echo, which means timed out.
 */
#include "engine/web/echo.h"

#include "engine/core/time.h"
#include "engine/web/socket.h"

#include <algorithm>
#include <cstring>

#include <arpa/inet.h>
#include <linux/errqueue.h>
#include <netinet/ip_icmp.h>
#include <poll.h>
#include <unistd.h>

namespace engine
{

namespace
{

class EchoSocket
{
public:
    // If the system refuses the socket, mHandle is -1; the option calls then fail unnoticed and
    // Send returns false.
    EchoSocket(const Address& to, int timeToLive)
        : mHandle(::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, IPPROTO_ICMP))
    {
        Set(IP_TTL, timeToLive);
        Set(IP_RECVERR, 1); // routers answer through the error queue
        // Forbids fragments, so a packet too large for the path fails instead of being split.
        Set(IP_MTU_DISCOVER, IP_PMTUDISC_DO);
        mTo.sin_family = AF_INET;
        std::memcpy(&mTo.sin_addr, to.bytes.data(), sizeof mTo.sin_addr);
    }
    EchoSocket(const EchoSocket&) = delete;
    EchoSocket& operator=(const EchoSocket&) = delete;
    ~EchoSocket()
    {
        if (mHandle >= 0)
            ::close(mHandle);
    }

    bool Send(std::string_view payload)
    {
        // The kernel fills in the identifier and the checksum on such sockets, so the rest of the
        // header can stay zero.
        icmphdr head{};
        head.type = ICMP_ECHO;
        std::string packet(reinterpret_cast<const char*>(&head), sizeof head);
        packet += payload;
        return ::sendto(mHandle, packet.data(), packet.size(), 0, reinterpret_cast<const sockaddr*>(&mTo),
                        sizeof mTo) >= 0;
    }

    Echo Receive(int limit)
    {
        pollfd waiting{mHandle, POLLIN, 0};
        // Poll reports errors without being asked, so an entry in the error queue ends the wait as
        // well as a reply does.
        if (::poll(&waiting, 1, limit) <= 0)
            return {};
        sockaddr_in from{};
        char packet[512], control[512];
        iovec data{packet, sizeof packet};
        msghdr message{};
        message.msg_name = &from;
        message.msg_namelen = sizeof from;
        message.msg_iov = &data;
        message.msg_iovlen = 1;
        message.msg_control = control;
        message.msg_controllen = sizeof control;
        // Reading the error queue doesn't block; when it is empty the call fails and the ordinary
        // data are read instead.
        if (::recvmsg(mHandle, &message, MSG_ERRQUEUE) >= 0)
            return FromRouter(message);
        return ::recvmsg(mHandle, &message, 0) >= 0 ? Echo{Echo::SUCCESS, Text(from), 0} : Echo{};
    }

private:
    void Set(int option, int value) { ::setsockopt(mHandle, IPPROTO_IP, option, &value, sizeof value); }

    static std::string Text(const sockaddr_in& address)
    {
        char text[INET_ADDRSTRLEN] = "";
        ::inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
        return text;
    }

    static Echo FromRouter(msghdr& message)
    {
        for (cmsghdr* part = CMSG_FIRSTHDR(&message); part; part = CMSG_NXTHDR(&message, part))
        {
            if (part->cmsg_level != IPPROTO_IP || part->cmsg_type != IP_RECVERR)
                continue;
            const auto* error = reinterpret_cast<const sock_extended_err*>(CMSG_DATA(part));
            // The type is an ICMP type only when the origin is ICMP, so both are compared. Other
            // errors, also local ones, count as unreachable.
            const bool expired = error->ee_origin == SO_EE_ORIGIN_ICMP && error->ee_type == ICMP_TIME_EXCEEDED;
            // For a queued error the message's own address is the original target; the offender is
            // the machine that reported it.
            return {expired ? Echo::EXPIRED : Echo::UNREACHABLE,
                    Text(*reinterpret_cast<const sockaddr_in*>(SO_EE_OFFENDER(error))), 0};
        }
        return {};
    }

    int mHandle;
    sockaddr_in mTo{};
};

} // namespace

bool Echo::IsAllowed()
{
    // Opening such a socket is itself the test; nothing is sent.
    const int handle = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, IPPROTO_ICMP);
    if (handle >= 0)
        ::close(handle);
    return answers || handle >= 0;
}

Echo Echo::Send(const std::string& host, std::string_view payload, int timeToLive, int limit)
{
    if (answers)
        return answers(host, timeToLive);
    const std::vector<Address> addresses = Socket::Resolve(host);
    const auto to = std::find_if(addresses.begin(), addresses.end(),
                                 [](const Address& address) { return address.family == Address::Family::V4; });
    // A host with only IPv6 addresses counts as timed out, with 0 milliseconds.
    if (to == addresses.end())
        return {};
    EchoSocket socket(*to, timeToLive);
    const std::int64_t start = Time::Milliseconds();
    if (!socket.Send(payload))
        return {};
    Echo echo = socket.Receive(limit);
    // Set for a timeout too: with a limit of 5000 and no answer it is about 5000.
    echo.milliseconds = Time::Milliseconds() - start;
    return echo;
}

} // namespace engine
