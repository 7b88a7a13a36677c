/*
 * Checks WebRequest from sending to its end, over HTTP and for file: addresses. A request works in
 * the background after Send(); Finish() polls IsDone() until it has ended, well or badly, and the
 * tests then look at code, error, text or saved file. Further steps abort a request, drop the last
 * reference to one, and leave some running at the end of the program.
 */
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/rendering/assets/texture.h"
#include "engine/web/socket.h"
#include "engine/web/webrequest.h"
#include "web/httpserver.h"

#include <gmock/gmock.h>

#include <thread>

#include <stdlib.h>

using engine::File;
using engine::Folders;
using engine::Make;
using engine::Ref;
using engine::WebRequest;

namespace
{

struct WebRequestTest : testing::Test
{
    WebRequestTest()
    {
        std::string name = testing::TempDir() + "webrequest_test.XXXXXX";
        folder = ::mkdtemp(name.data());
    }
    ~WebRequestTest() override { Folders::Delete(folder); }

    static void Finish(const Ref<WebRequest>& request)
    {
        request->Send();
        while (!request->IsDone())
            std::this_thread::yield();
    }
    static Ref<WebRequest> Fetch(const std::string& address)
    {
        const auto request = Make<WebRequest>(address);
        Finish(request);
        return request;
    }

    std::string folder;
};

TEST_F(WebRequestTest, TellsHowItEnded)
{
    HttpServer server;
    struct Case
    {
        std::string path;
        int code;
        bool networkError, httpError;
    };
    // An HTTP error keeps its code but not its body. A body that is cut short counts as a network
    // error and gives code 0, even though an answer had begun.
    for (const Case& test :
         {Case{"/?body=x", 200, false, false}, Case{"/?body=x&status=404", 404, false, true},
          Case{"/?size=9000&cut=5000", 0, true, false}, Case{"/?size=9000&cut=5000&framing=chunked", 0, true, false},
          Case{"/?wrong=1", 0, true, false}, Case{"/?status=302&header=Location:file:///etc/hosts", 0, true, false}})
    {
        const Ref<WebRequest> request = Fetch(server.At(test.path));
        EXPECT_EQ(request->Code(), test.code) << test.path;
        EXPECT_EQ(request->IsNetworkError(), test.networkError) << test.path;
        EXPECT_EQ(request->IsHttpError(), test.httpError) << test.path;
        EXPECT_EQ(request->Error().empty(), !test.networkError && !test.httpError) << test.path;
        EXPECT_EQ(request->Text(), test.code == 200 ? "x" : "") << test.path;
        EXPECT_EQ(request->Progress(), 1) << test.path;
    }
    EXPECT_EQ(Fetch(server.At("/"))->Content()->Size(), 0u) << "an empty body is an empty block";
    // "x" is no picture, yet a successful answer must still give a texture.
    EXPECT_TRUE(Fetch(server.At("/?body=x"))->Texture()) << "a placeholder";
    EXPECT_FALSE(Fetch(server.At("/?body=x&status=500"))->Texture());
    const auto post = Make<WebRequest>(server.At("/?echo=1"));
    post->Post("a=b");
    Finish(post);
    EXPECT_EQ(post->Text(), "a=b");
}

TEST_F(WebRequestTest, SavesOnlyCompleteFiles)
{
    HttpServer server;
    File::Replace(folder + "/a", "old");
    const auto save = [&](const std::string& path)
    {
        const auto request = Make<WebRequest>(server.At(path));
        request->SaveTo(folder + "/a");
        Finish(request);
        // 3 is the size of "old": in the cases below the file stays as it was unless a whole,
        // non-empty body comes with status 200.
        return File::ReadAll(folder + "/a").size();
    };
    EXPECT_EQ(save("/?size=90000&cut=80000"), 3u);
    EXPECT_EQ(save("/?size=9000&status=404"), 3u);
    EXPECT_EQ(save("/?size=9000&status=203"), 3u);
    EXPECT_EQ(save("/"), 3u);
    EXPECT_EQ(save("/?size=90000"), 90000u);
    EXPECT_EQ(Folders::Files(folder).size(), 1u) << "nothing is left beside it";
}

TEST_F(WebRequestTest, EndsWhenAbortedOrAfterSilence)
{
    HttpServer server;
    const auto request = Make<WebRequest>(server.At("/?size=5000&silent=body"));
    request->Send();
    // Waits until the server has the request, so that Abort() ends one that is really under way.
    server.Request();
    EXPECT_FALSE(request->IsDone());
    EXPECT_EQ(request->Error(), "");
    EXPECT_FALSE(request->Content());
    {
        const engine::RequestOfSteps dropped(request);
    }
    request->Abort();
    EXPECT_TRUE(request->IsDone());
    EXPECT_EQ(request->Error(), "aborted");

    const auto silent = Make<WebRequest>(server.At("/?silent=head"));
    silent->TimeOut(1);
    Finish(silent);
    EXPECT_TRUE(silent->IsNetworkError());

    // Nobody holds this request after the line, so something else has to keep it alive until it is
    // sent. The loop skips the request of the silent call before it.
    Make<WebRequest>(server.At("/kept=by-nobody"))->Send();
    while (server.Request()["path"] != "/kept=by-nobody")
        ;
}

TEST_F(WebRequestTest, ReadsFilesByTheirLiteralName)
{
    // The name holds characters that mean something in a web address; in a file: address they are
    // taken as they are, and %20 is not turned into a space.
    const std::string name = folder + "/a&b %20#图?.bundle";
    File::Replace(name, "x");
    for (const char* slashes : {"", "/", "//", "///"})
        EXPECT_EQ(Fetch("file:" + (slashes + name))->Text(), "x") << slashes;
    const auto saving = Make<WebRequest>("file://" + name);
    saving->SaveTo(folder + "/copy");
    Finish(saving);
    EXPECT_EQ(File::ReadAll(folder + "/copy"), "x");
    const Ref<WebRequest> missing = Fetch("file://" + folder + "/none");
    EXPECT_THAT(missing->Error(), testing::HasSubstr("No such file"));
    EXPECT_EQ(missing->Code(), 0);
    const auto onlyWeb = Make<WebRequest>("file://" + name);
    onlyWeb->AllowOnlyWeb();
    Finish(onlyWeb);
    EXPECT_TRUE(onlyWeb->IsNetworkError());
}

TEST_F(WebRequestTest, DoesNotHoldUpTheEndOfTheProgram)
{
    // Static, so that it still listens while the program ends. The system completes the
    // connections but nobody answers, so the requests stay open. Nothing is checked here: a
    // failure would show as a program that does not end.
    static engine::Socket silent = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").at(0), 0});
    for (int i = 0; i < 5; ++i)
        Make<WebRequest>("http://" + silent.Local().Text())->Send(); // would run for ever
}

} // namespace
