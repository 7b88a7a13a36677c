#pragma once

#include "net/io/threadpool.h"

namespace engine
{
class Socket;
}

namespace YELK::IO
{

/// Something with a socket that the worker looks after, pass after pass. Of all channels that are not closing only the
/// newest is read and written: the network serves one connection at a time.
class PollIO : public engine::Counted
{
public:
    static void Register(const engine::Ref<PollIO>& channel);
    /// Starts the worker if it is not running.
    static void Init();
    /// Ends the polling and the connections of all channels, with no word to their sessions.
    static void CloseIO();
    /// Only the connections; the polling goes on.
    static void ShutDown();
    /// What runs one pass after the other.
    static engine::Ref<Common::Runnable> GetTask();
    /// Ends a pass's wait, since there is something to do.
    static void Wake();

protected:
    struct PollEvent
    {
        static constexpr int POLLIN = 1, POLLOUT = 2, POLLCLOSE = 4, POLLERR = 8;

        void AddEvent(int bits) { mask |= bits; }
        void DelEvent(int bits) { mask &= ~bits; }
        bool CheckEvent(int bits) const { return mask & bits; }

        int mask = 0;
    };
    /// Does what is due and says what the channel waits for.
    virtual PollEvent UpdateEvent() = 0;
    virtual void PollIn() = 0;
    virtual void PollOut() {}
    virtual void PollErr() {}
    /// The last word to the session, after the channel asked to be closed.
    virtual void Close() {}
    /// Ends the connection. Another thread may be using the socket.
    virtual void Shutdown() = 0;
    virtual const engine::Socket& channel() const = 0;

private:
    class Task;

    static void Poll();
    static void Drop(const engine::Ref<PollIO>& channel);
    static void CloseAll();
};

} // namespace YELK::IO
