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
    std::array<std::uint8_t, 16> bytes{}; // the first four, or all
    std::uint32_t scope = 0;              // the interface of a link-local address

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

/// What sockets and the name resolver throw: number and text.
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

    /// The addresses of a host in the order to try them; literal ones too. Blocks.
    static std::vector<Address> Resolve(const std::string& host);
    /// The name of this machine.
    static std::string HostName();
    static bool Supports(Address::Family family);

    void KeepAlive(bool on);
    void SendBuffer(int bytes);
    void ReceiveBuffer(int bytes);

    /// Blocks; 0 = the system's own limit. After a failure it can try the next address, with its options kept.
    void Connect(const EndPoint& to, int milliseconds = 0, const std::atomic<bool>* isCanceled = nullptr);

    /// True also when the next call will report an error or the end.
    bool CanReceive(int milliseconds) const;
    bool CanSend(int milliseconds) const;
    /// The bytes received, 0 once the peer has closed; none when nothing came in time.
    std::optional<std::size_t> Receive(void* to, std::size_t size, int milliseconds = 0);
    /// The bytes taken, often fewer than given; none when there was no room in time.
    std::optional<std::size_t> Send(const void* from, std::size_t size, int milliseconds = 0);

    /// Ends both directions; the peer reads the end.
    void Shutdown();
    void Close();
    bool IsOpen() const { return mHandle >= 0; }

    const EndPoint& Remote() const { return mRemote; }

    /// Port 0 takes a free one; Local tells which.
    static Socket Listen(const EndPoint& at, int waitingAtMost = 128);
    std::optional<Socket> Accept(int milliseconds = 0);
    EndPoint Local() const;

private:
    friend class Wakeup;

    Socket(int handle, const EndPoint& remote) : mHandle(handle), mRemote(remote) {}

    bool Wait(short event, int milliseconds) const;
    void Set(int option, int value);

    int mHandle = -1;
    EndPoint mRemote;
};

} // namespace engine
