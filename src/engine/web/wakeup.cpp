/*
 * Lets a thread sleep in poll on a socket and an eventfd together, so that Raise can end the sleep
 * from another thread.
 */
#include "engine/web/wakeup.h"

#include "engine/web/socket.h"

#include <cerrno>

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

namespace engine
{

Wakeup::Wakeup() : mHandle(::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
    if (mHandle < 0)
        throw SocketError(errno, std::system_category(), "eventfd");
}

Wakeup::~Wakeup()
{
    ::close(mHandle);
}

void Wakeup::Raise()
{
    if (!mRaised.exchange(true))
        ::eventfd_write(mHandle, 1);
}

Wakeup::Ready Wakeup::Wait(const Socket* socket, bool toSend, int milliseconds)
{
    pollfd waiting[] = {{mHandle, POLLIN, 0},
                        {socket ? socket->mHandle : -1, static_cast<short>(POLLIN | (toSend ? POLLOUT : 0)), 0}};
    if (::poll(waiting, 2, milliseconds) < 0 && errno != EINTR)
        throw SocketError(errno, std::system_category(), "poll");
    if (waiting[0].revents)
    {
        eventfd_t count;
        ::eventfd_read(mHandle, &count);
        // Cleared only after the read. In the other order, a Raise in between would have its write
        // drained here and leave mRaised set, so later calls would write nothing.
        mRaised = false;
    }
    const short happened = waiting[1].revents;
    // Errors and hang-ups count for both directions.
    return {(happened & ~POLLOUT) != 0, toSend && (happened & ~POLLIN) != 0};
}

} // namespace engine
