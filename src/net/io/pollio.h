#pragma once

#include "net/io/threadpool.h"

namespace engine
{
class Socket;
}

namespace YELK::IO
{

/// A socket that the worker looks after in every pass. Of all channels that are not closing, only the newest is read
/// and written: the network serves one connection at a time.
class PollIO : public engine::Counted
{
public:
    static void Register(const engine::Ref<PollIO>& channel);
    /// Starts the worker if it is not running.
    static void Init();
    /// Ends the polling and the connections of all channels. Their sessions are not told.
    static void CloseIO();
    /// Ends the connections of all channels. The polling goes on.
    static void ShutDown();
    /// The task that runs one pass after the other.
    static engine::Ref<Common::Runnable> GetTask();
    /// Ends the wait of the present pass, since there is something to do.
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
    /// Does what is due, and tells what the channel waits for.
    virtual PollEvent UpdateEvent() = 0;
    virtual void PollIn() = 0;
    virtual void PollOut() {}
    virtual void PollErr() {}
    /// Tells the session of the end, after the channel has asked to be closed.
    virtual void Close() {}
    /// Ends the connection, while another thread may be using the socket.
    virtual void Shutdown() = 0;
    virtual const engine::Socket& channel() const = 0;

private:
    class Task;

    static void Poll();
    static void Drop(const engine::Ref<PollIO>& channel);
    static void CloseAll();
};

} // namespace YELK::IO
