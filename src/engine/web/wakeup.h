#pragma once

#include <atomic>

namespace engine
{

class Socket;

/// A wait for a socket that other threads can end.
class Wakeup
{
public:
    Wakeup();
    Wakeup(const Wakeup&) = delete;
    ~Wakeup();

    /// Ends the wait that is going on, or else the next one. Any thread.
    void Raise();

    struct Ready
    {
        bool receive = false, send = false; // true also when that call will report an error
    };
    /// Until the socket has something to receive or, if asked for, room to send; without a socket it only waits.
    Ready Wait(const Socket* socket, bool toSend, int milliseconds);

private:
    int mHandle;
    std::atomic<bool> mRaised = false;
};

} // namespace engine
