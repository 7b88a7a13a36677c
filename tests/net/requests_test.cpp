/*
 * Checks web requests whose results are delivered by the main loop, and the tracing of routes. The
 * requests go to a local server, and frames are run until each record is ready for its callback.
 * Route tests replace the echo function with one that plays a network of a given length, so no
 * packets are needed; TearDown removes it again.
 */
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/web/echo.h"
#include "net/http/varnehttpproc.h"
#include "net/traceroute.h"
#include "web/httpserver.h"

#include <gmock/gmock.h>

#include <thread>

namespace
{

using engine::Echo;

TEST(VarneHttpProc, FillsTheRecordsOfItsRequests)
{
    HttpServer server;
    EXPECT_EQ(VarneHttpProc::GetInstance(), VarneHttpProc::GetInstance());
    std::vector<engine::Ref<ZoHttpParam>> params;
    std::vector<std::string> answers;
    // The cases are a plain answer, a post that gets its own body back, an error whose text is
    // dropped, and a connection cut before any body, which counts as code 0.
    for (const char* path : {"/?body=x", "/?echo=1", "/?status=404&body=x", "/?cut=0&size=5"})
    {
        params.push_back(engine::Make<ZoHttpParam>());
        params.back()->URL = server.At(path);
        params.back()->URLParam = "{}";
        params.back()->ResultCallBack = [&](int code, const std::string& text)
        { answers.push_back(std::to_string(code) + text); };
        if (params.size() == 2)
            VarneHttpProc::GetInstance()->OpenReadWithVarneHttpPost(params.back());
        else
            VarneHttpProc::GetInstance()->OpenReadWithVarneHttpGet(params.back());
    }
    for (const auto& param : params)
    {
        // Only running frames sets the flag. Waiting in the order of the requests also fixes the
        // order of the answers, whichever arrives first.
        while (!param->IsNeedCallBack)
            engine::Frame::Run();
        param->CallBack();
        // A second call must do nothing, so four answers are expected and not eight.
        param->CallBack();
    }
    EXPECT_THAT(answers, testing::ElementsAre("200x", "200{}", "404", "0"));

    VarneHttpProc::DestoryInstance();
    EXPECT_FALSE(engine::Node::FindInWorld("VarneHttpProc"));
    EXPECT_TRUE(VarneHttpProc::GetInstance());
}

class TraceRouteTest : public testing::Test
{
protected:
    /// The host is that many steps away, and every router answers for itself.
    static void Distance(int steps)
    {
        Echo::answers = [steps](const std::string& host, int timeToLive)
        {
            const bool isRouter = host.starts_with("1.1.1.");
            if (isRouter || timeToLive >= steps)
                return Echo{Echo::SUCCESS, isRouter ? host : "9.9.9.9", 7};
            return Echo{Echo::EXPIRED, "1.1.1." + std::to_string(timeToLive), 5};
        };
    }
    void TearDown() override { Echo::answers = nullptr; }
};

TEST_F(TraceRouteTest, RecordsEachStepOnce)
{
    Distance(3);
    const auto hops = TraceRoute::GetTraceRoute("host");
    ASSERT_EQ(hops.size(), 3u);
    EXPECT_EQ(hops[1].IP, "1.1.1.2");
    EXPECT_EQ(hops[1].IPState, Echo::EXPIRED);
    EXPECT_EQ(hops[2].IPState, Echo::SUCCESS);
    Distance(6);
    EXPECT_EQ(TraceRoute::GetTraceRoute("host").size(), 6u) << "behind five routers";
    Distance(7);
    // One step further than the last case, only five entries remain.
    EXPECT_EQ(TraceRoute::GetTraceRoute("host").size(), 5u);
}

TEST_F(TraceRouteTest, GoesOnInTheBackgroundPastRoutersThatAnswer)
{
    TraceRoute trace;
    const auto run = [&](int steps)
    {
        // Set before the trace starts and left alone until it is done, since the trace reads it in
        // the background.
        Distance(steps);
        trace.Tracert("host", 1);
        while (!trace.IsDone())
            std::this_thread::yield();
        return TraceRoute::LstTracert();
    };
    const auto hops = run(3);
    ASSERT_EQ(hops.size(), 3u);
    // Here the router was also asked directly, hence SUCCESS and 7 instead of EXPIRED and 5.
    EXPECT_EQ(hops[0].IPState, Echo::SUCCESS);
    EXPECT_EQ(hops[0].RoundTripTime, 7);
    EXPECT_TRUE(run(9).empty());
}

} // namespace
