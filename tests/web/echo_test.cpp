/*
 * Sends one echo to the loopback address, taking either a success or, where the system forbids it,
 * a quick time-out, and expects an unresolvable name to throw.
 */
#include "engine/web/echo.h"
#include "engine/web/socket.h"

#include <gtest/gtest.h>

using engine::Echo;

namespace
{

TEST(Echo, ReachesThisMachineWhereTheSystemAllowsIt)
{
    const Echo echo = Echo::Send("127.0.0.1", "payload");
    if (echo.status == Echo::TIMED_OUT)
        EXPECT_LT(echo.milliseconds, 4000) << "not allowed: no wait";
    else
    {
        EXPECT_EQ(echo.status, Echo::SUCCESS);
        EXPECT_EQ(echo.address, "127.0.0.1");
    }
    EXPECT_THROW(Echo::Send("no such host", ""), engine::SocketError);
}

} // namespace
