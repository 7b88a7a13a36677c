#pragma once

#include <atomic>

namespace engine
{

class Socket;

/// Waits for a socket in such a way that other threads can end the wait.
class Wakeup
{
public:
    Wakeup();
    Wakeup(const Wakeup&) = delete;
    Wakeup& operator=(const Wakeup&) = delete;
    ~Wakeup();

    /// Ends the wait that is going on, or else the next one. Any thread may call it.
    void Raise();

    struct Ready
    {
        bool receive = false, send = false; // true also when that call will report an error
    };
    /// Waits until the socket has something to receive or, if `toSend`, room to send, at most for that time. Without a
    /// socket it only waits.
    Ready Wait(const Socket* socket, bool toSend, int milliseconds);

private:
    int mHandle;
    std::atomic<bool> mRaised = false;
};

} // namespace engine
