#pragma once

#include <array>
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <system_error>
#include <vector>

namespace engine
{

struct Address
{
    enum class Family
    {
        V4,
        V6
    };
    Family family = Family::V4;
    std::array<std::uint8_t, 16> bytes{}; // an IPv4 address has the first four
    std::uint32_t scope = 0;              // the network interface of a link-local address

    std::string Text() const;
    bool operator==(const Address&) const = default;
};

struct EndPoint
{
    Address address;
    int port = 0;

    std::string Text() const;
    bool operator==(const EndPoint&) const = default;
};

/// Thrown by sockets and the name resolver, with the system's error number and text.
struct SocketError : std::system_error
{
    using std::system_error::system_error;
};

/// A TCP socket for one address family. Every wait has a limit in milliseconds: 0 does not wait, below 0 waits for
/// ever. One thread uses it at a time; Shutdown may also come from another one and ends a wait.
class Socket
{
public:
    explicit Socket(Address::Family family);
    Socket(Socket&& other) noexcept;
    Socket& operator=(Socket&& other) noexcept;
    ~Socket() { Close(); }

    /// The addresses of a host, in the order in which to try them. The host may also be an address. The call waits for
    /// the answer.
    static std::vector<Address> Resolve(const std::string& host);
    /// The name of this machine.
    static std::string HostName();
    static bool Supports(Address::Family family);

    void KeepAlive(bool on);
    void SendBuffer(int bytes);
    void ReceiveBuffer(int bytes);
    /// From now on also what is small, which else waits until the last has been acknowledged.
    void SendAtOnce();

    /// Connects, and waits for it; 0 stands for the system's own limit. After a failure the socket can try the next
    /// address and keeps its options.
    void Connect(const EndPoint& to, int milliseconds = 0, const std::atomic<bool>* isCanceled = nullptr);

    /// Whether something has come. True also when the next call will report an error or the end.
    bool CanReceive(int milliseconds) const;
    bool CanSend(int milliseconds) const;
    /// Gives the number of bytes received, which is 0 once the other side has closed, or nothing when no bytes came in
    /// time.
    std::optional<std::size_t> Receive(void* to, std::size_t size, int milliseconds = 0);
    /// Gives the number of bytes sent, often fewer than given, or nothing when there was no room in time.
    std::optional<std::size_t> Send(const void* from, std::size_t size, int milliseconds = 0);

    /// Ends both directions. The other side then reads the end.
    void Shutdown();
    void Close();
    bool IsOpen() const { return mHandle >= 0; }

    const EndPoint& Remote() const { return mRemote; }

    /// Makes a socket that accepts connections. Port 0 takes a free port, which Local tells.
    static Socket Listen(const EndPoint& at, int waitingAtMost = 128);
    std::optional<Socket> Accept(int milliseconds = 0);
    EndPoint Local() const;

private:
    friend class Wakeup;

    Socket(int handle, const EndPoint& remote) : mHandle(handle), mRemote(remote) {}

    bool Wait(short event, int milliseconds) const;
    void Set(int level, int option, int value);

    int mHandle = -1;
    EndPoint mRemote;
};

} // namespace engine
