#pragma once

#include "engine/core/counted.h"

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
    /// Ends a pass's wait, since there is something to do.
    static void Wake();

protected:
    struct PollEvent
    {
        bool in = false, out = false, close = false;
    };
    /// Does what is due and says what the channel waits for.
    virtual PollEvent UpdateEvent() = 0;
    virtual void PollIn() = 0;
    virtual void PollOut() {}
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
