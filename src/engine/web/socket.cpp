/*
 * Wraps the system's non-blocking TCP sockets, so that callers deal with limits in milliseconds
 * and exceptions instead of errno. A socket comes from the constructor, from Listen or from
 * Accept, and its handle never blocks, so apart from the name lookup in Resolve a call waits only
 * in poll, inside Wait. Receive, Send and Accept poll first when they are given a limit, then try,
 * and turn "not yet" into an empty optional. SystemAddress converts between EndPoint and the
 * system's structures wherever an address goes in or comes out.
 */
#include "engine/web/socket.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <memory>
#include <utility>

#include <arpa/inet.h>
#include <net/if.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine
{

namespace
{

// The numbers that getaddrinfo returns are not errno values, so they need a category of their own
// to get the right text.
class ResolverErrors : public std::error_category
{
public:
    const char* name() const noexcept override { return "resolver"; }
    std::string message(int code) const override { return ::gai_strerror(code); }
};

[[noreturn]] void Fail(int error, const std::string& what)
{
    throw SocketError(error, std::system_category(), what);
}

int SystemFamily(Address::Family family)
{
    return family == Address::Family::V4 ? AF_INET : AF_INET6;
}

/// An end point in the system's form.
struct SystemAddress
{
    SystemAddress() = default;
    explicit SystemAddress(const EndPoint& from)
    {
        if (from.address.family == Address::Family::V4)
        {
            size = sizeof v4;
            v4.sin_family = AF_INET;
            v4.sin_port = htons(static_cast<std::uint16_t>(from.port));
            std::memcpy(&v4.sin_addr, from.address.bytes.data(), sizeof v4.sin_addr);
        }
        else
        {
            size = sizeof v6;
            v6.sin6_family = AF_INET6;
            v6.sin6_port = htons(static_cast<std::uint16_t>(from.port));
            v6.sin6_scope_id = from.address.scope;
            std::memcpy(&v6.sin6_addr, from.address.bytes.data(), sizeof v6.sin6_addr);
        }
    }
    EndPoint ToEndPoint() const
    {
        EndPoint to;
        if (any.sa_family == AF_INET)
        {
            to.port = ntohs(v4.sin_port);
            std::memcpy(to.address.bytes.data(), &v4.sin_addr, sizeof v4.sin_addr);
        }
        else
        {
            to.port = ntohs(v6.sin6_port);
            to.address.family = Address::Family::V6;
            to.address.scope = v6.sin6_scope_id;
            std::memcpy(to.address.bytes.data(), &v6.sin6_addr, sizeof v6.sin6_addr);
        }
        return to;
    }

    // The system's calls take `any`, and its sa_family tells which member holds the data.
    // Initialising v6, the largest member, sets all the bytes to zero.
    union
    {
        sockaddr any;
        sockaddr_in v4;
        sockaddr_in6 v6{};
    };
    // Starts as the whole room, which accept4 and getsockname need to be told; they overwrite it
    // with the length they used.
    socklen_t size = sizeof v6;
};

int Open(Address::Family family)
{
    return ::socket(SystemFamily(family), SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
}

// Calls again as long as a signal has interrupted the call. After another failure errno is still
// that of the last call, which the callers then read.
template <class Call>
auto Repeat(Call call)
{
    auto result = call();
    while (result < 0 && errno == EINTR)
        result = call();
    return result;
}

bool IsNotYet(int error)
{
    return error == EAGAIN || error == EWOULDBLOCK;
}

} // namespace

std::string Address::Text() const
{
    char text[INET6_ADDRSTRLEN + 1 + IF_NAMESIZE];
    ::inet_ntop(SystemFamily(family), bytes.data(), text, sizeof text);
    return scope ? text + ("%" + std::to_string(scope)) : text;
}

std::string EndPoint::Text() const
{
    const std::string host = address.Text();
    return (address.family == Address::Family::V6 ? "[" + host + "]" : host) + ":" + std::to_string(port);
}

Socket::Socket(Address::Family family) : mHandle(Open(family))
{
    if (mHandle < 0)
        Fail(errno, "socket");
}

Socket::Socket(Socket&& other) noexcept : mHandle(std::exchange(other.mHandle, -1)), mRemote(other.mRemote) {}

// Swapping hands the old handle to the other socket, whose destructor closes it.
Socket& Socket::operator=(Socket&& other) noexcept
{
    std::swap(mHandle, other.mHandle);
    std::swap(mRemote, other.mRemote);
    return *this;
}

std::vector<Address> Socket::Resolve(const std::string& host)
{
    // Static, because the error code in a thrown SocketError refers to this category for as long
    // as the exception lives.
    static const ResolverErrors ERRORS;
    addrinfo wanted{};
    // Without a type, each address would come once for every kind of socket.
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    const bool inBrackets = host.starts_with('[') && host.ends_with(']'); // as in a web address
    const std::string name = inBrackets ? host.substr(1, host.size() - 2) : host;
    if (const int error = ::getaddrinfo(name.c_str(), nullptr, &wanted, &found))
        throw SocketError(error, ERRORS, host);
    const std::unique_ptr<addrinfo, decltype(&::freeaddrinfo)> owner(found, ::freeaddrinfo);

    std::vector<Address> addresses;
    for (const addrinfo* each = found; each; each = each->ai_next)
    {
        SystemAddress address;
        if (each->ai_addrlen > address.size)
            continue;
        std::memcpy(&address.any, each->ai_addr, each->ai_addrlen);
        addresses.push_back(address.ToEndPoint().address);
    }
    return addresses;
}

std::string Socket::HostName()
{
    // The last byte stays zero, since a name that is cut short may come without an end.
    char name[256] = "";
    ::gethostname(name, sizeof name - 1);
    return name;
}

bool Socket::Supports(Address::Family family)
{
    const int handle = Open(family);
    if (handle >= 0)
        ::close(handle);
    return handle >= 0;
}

void Socket::KeepAlive(bool on)
{
    Set(SOL_SOCKET, SO_KEEPALIVE, on);
}

void Socket::SendBuffer(int bytes)
{
    Set(SOL_SOCKET, SO_SNDBUF, bytes);
}

void Socket::ReceiveBuffer(int bytes)
{
    Set(SOL_SOCKET, SO_RCVBUF, bytes);
}

void Socket::SendAtOnce()
{
    Set(IPPROTO_TCP, TCP_NODELAY, true);
}

void Socket::Set(int level, int option, int value)
{
    if (::setsockopt(mHandle, level, option, &value, sizeof value) != 0)
        Fail(errno, "socket option");
}

// Starts the connection, then polls in steps of at most 50 ms, so that a set isCanceled is noticed
// soon. With a limit of 120 ms the waits are 50, 50 and 20. Cancelling and running out of time
// both end in ETIMEDOUT. Without a limit the loop lasts until the system has an outcome or the
// flag is set.
void Socket::Connect(const EndPoint& to, int milliseconds, const std::atomic<bool>* isCanceled)
{
    const SystemAddress address(to);
    int error = ::connect(mHandle, &address.any, address.size) == 0 ? 0 : errno;
    // After EINTR the attempt goes on in the background just as after EINPROGRESS, and a second
    // connect would only report that it is under way.
    if (error == EINPROGRESS || error == EINTR)
    {
        socklen_t size = sizeof error;
        constexpr int STEP = 50; // ms between two looks at the flag
        const auto goesOn = [&](int waited)
        { return !(isCanceled && *isCanceled) && (milliseconds <= 0 || waited < milliseconds); };
        bool hasAnswer = false;
        for (int waited = 0; !hasAnswer && goesOn(waited); waited += STEP)
            hasAnswer = Wait(POLLOUT, milliseconds > 0 ? std::min(STEP, milliseconds - waited) : STEP);
        // A failed attempt also makes the socket ready to send, so SO_ERROR has to tell the
        // outcome; it gives 0 on success.
        if (!hasAnswer)
            error = ETIMEDOUT;
        else if (::getsockopt(mHandle, SOL_SOCKET, SO_ERROR, &error, &size) != 0)
            error = errno;
    }
    if (error)
    {
        sockaddr nothing{};
        nothing.sa_family = AF_UNSPEC; // gives up the attempt and makes the socket free for the next
        ::connect(mHandle, &nothing, sizeof nothing);
        Fail(error, to.Text());
    }
    mRemote = to;
}

bool Socket::CanReceive(int milliseconds) const
{
    return Wait(POLLIN, milliseconds);
}

bool Socket::CanSend(int milliseconds) const
{
    return Wait(POLLOUT, milliseconds);
}

bool Socket::Wait(short event, int milliseconds) const
{
    using Clock = std::chrono::steady_clock;
    const Clock::time_point end = Clock::now() + std::chrono::milliseconds(milliseconds);
    pollfd waiting{mHandle, event, 0};
    int left = milliseconds;
    while (true)
    {
        const int count = ::poll(&waiting, 1, left);
        if (count >= 0)
            return count > 0;
        if (errno != EINTR)
            Fail(errno, "poll");
        // A signal must not lengthen the wait, so only the rest is waited for. Rounding up turns
        // 0.4 ms into 1, where 0 would end the wait early. Limits of 0 and below are passed to
        // poll unchanged.
        if (milliseconds > 0)
            left = std::max<int>(0, std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now()).count());
    }
}

std::optional<std::size_t> Socket::Receive(void* to, std::size_t size, int milliseconds)
{
    if (milliseconds && !CanReceive(milliseconds))
        return {};
    const ssize_t count = Repeat([&] { return ::recv(mHandle, to, size, 0); });
    if (count >= 0)
        return static_cast<std::size_t>(count);
    if (!IsNotYet(errno))
        Fail(errno, "receive from " + mRemote.Text());
    return {};
}

std::optional<std::size_t> Socket::Send(const void* from, std::size_t size, int milliseconds)
{
    if (milliseconds && !CanSend(milliseconds))
        return {};
    // MSG_NOSIGNAL turns sending on a closed connection into an EPIPE error; otherwise SIGPIPE
    // would by default end the process.
    const ssize_t count = Repeat([&] { return ::send(mHandle, from, size, MSG_NOSIGNAL); });
    if (count >= 0)
        return static_cast<std::size_t>(count);
    if (!IsNotYet(errno))
        Fail(errno, "send to " + mRemote.Text());
    return {};
}

void Socket::Shutdown()
{
    ::shutdown(mHandle, SHUT_RDWR);
}

void Socket::Close()
{
    // The member becomes -1 as the handle is closed, so the destructor does nothing after an
    // explicit Close.
    if (mHandle >= 0)
        ::close(std::exchange(mHandle, -1));
}

Socket Socket::Listen(const EndPoint& at, int waitingAtMost)
{
    Socket socket(at.address.family);
    // Lets a restarted server bind while old connections of the port are still in TIME_WAIT.
    socket.Set(SOL_SOCKET, SO_REUSEADDR, 1);
    const SystemAddress address(at);
    if (::bind(socket.mHandle, &address.any, address.size) != 0 || ::listen(socket.mHandle, waitingAtMost) != 0)
        Fail(errno, "listen at " + at.Text());
    return socket;
}

std::optional<Socket> Socket::Accept(int milliseconds)
{
    if (milliseconds && !CanReceive(milliseconds))
        return {};
    SystemAddress peer;
    // On Linux the new handle does not inherit the flags of the listening one, so they are given
    // here.
    const int handle = Repeat([&] { return ::accept4(mHandle, &peer.any, &peer.size, SOCK_NONBLOCK | SOCK_CLOEXEC); });
    if (handle >= 0)
        return Socket(handle, peer.ToEndPoint());
    if (!IsNotYet(errno) && errno != ECONNABORTED)
        Fail(errno, "accept");
    return {};
}

EndPoint Socket::Local() const
{
    SystemAddress address;
    if (::getsockname(mHandle, &address.any, &address.size) != 0)
        Fail(errno, "socket name");
    return address.ToEndPoint();
}

} // namespace engine
