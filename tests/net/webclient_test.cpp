/*
 * Runs the web client against a local server whose behaviour is chosen by the query of each
 * address: size, framing, status, cuts and silence. Progress turns the callbacks of a transfer
 * into a short text, so that a whole course of states can be compared at once. The tests cover
 * headers and cookies, downloads and uploads, canceling and pausing, JSON calls, and certificates.
 * A failed transfer has to end without data and leave the client usable for the next one.
 */
#include "engine/core/file.h"
#include "engine/web/httpcall.h"
#include "net/http/webclient.h"
#include "recordedlog.h"
#include "web/httpserver.h"

#include <gmock/gmock.h>

#include <thread>

namespace
{

using namespace HttpProc;

/// States and errors of the calls, the working ones as one.
class Progress
{
public:
    WebClient::DownloadCallBack Downloads()
    {
        // The callback keeps a pointer to this object, which therefore has to outlive the
        // transfer.
        return [this](const DownloadArgs& args)
        {
            last = args;
            Note(args.state, args.error);
        };
    }
    WebClient::UploadCallback Uploads()
    {
        return [this](const UploadArgs& args) { Note(args.state, args.error); };
    }

    std::string states;
    DownloadArgs last;

private:
    void Note(WORK_STATE state, ERROR_CODE error)
    {
        std::string text = std::to_string(static_cast<int>(state));
        if (error != ERROR_CODE::ERR_OK)
            text += ":" + std::to_string(static_cast<int>(error));
        // Repeats of the last entry are skipped, so reports 1, 2, 2, 2, 3 give "1 2 3" however
        // many blocks arrive. An error is added after a colon, as in "6:6".
        if (!states.ends_with(text))
            states += (states.empty() ? "" : " ") + text;
    }
};

TEST(WebClient, SpacesBlocksByTheLimit)
{
    // 2048 * 1000 / 10240 is 200, and one percent more gives 202. In the same way 333.3 becomes
    // 337. For 20480 the quotient would be 2000, but it is held at 1000, which gives 1010. A limit
    // or block of 0 means no wait.
    const std::tuple<int, int, int> cases[] = {
        {10240, 2048, 202}, {10240, 20480, 1010}, {0, 100, 0}, {100, 0, 0}, {3000, 1000, 337}};
    for (const auto& [limit, block, wait] : cases)
        EXPECT_EQ(WebClient::CalcSleepTime(limit, block), wait);
}

class OwnConnection : public testing::Test
{
protected:
    HttpServer server;
    WebClient client;
    Progress progress;
};

TEST_F(OwnConnection, SendsWhatServersExpect)
{
    EXPECT_EQ(client.OpenRead(server.At("/a?header=Set-Cookie:sid=abc;%20Path=/&body=hello")), "hello");
    EXPECT_EQ(client.StatusCode(), 200);
    // Only the name and value are kept; the path attribute is dropped.
    EXPECT_EQ(client.Cookie(), "sid=abc;");
    server.Request();

    // Passing data makes it a post. The length is 9 because the last character takes three bytes
    // in UTF-8, and the cookie is the one received above.
    client.OpenRead(server.At("/b?echo=1"), "x=1&y=\xE6\x88\x98");
    EXPECT_EQ(client.RespHtml(), "x=1&y=\xE6\x88\x98");
    EXPECT_EQ(client.StrRequestHeaders(), "POST /b?echo=1 HTTP/1.1\r\nContent-Length:9\r\n"
                                          "Content-Type:application/x-www-form-urlencoded\r\nConnection:close\r\n"
                                          "Host:127.0.0.1\r\nAccept:*/*\r\nAccept-Language:zh-cn\r\n"
                                          "User-Agent:GameClient/1.0\r\nCookie:sid=abc;\r\n\r\n");
}

TEST_F(OwnConnection, StoresTheWholeBodyOrReportsWhy)
{
    // A size is expected only when the whole body arrived, so an empty body (0) differs from a
    // failure (no value). States "1 2 3" mean a finished transfer and "1 2 6:6" one that broke
    // after it began. A 404 reports nothing at all. Without framing, the end of the connection
    // ends the body.
    const std::tuple<std::string, std::optional<std::size_t>, std::string> cases[] = {
        {"size=100000", 100000, "1 2 3"},
        {"size=100000&framing=chunked", 100000, "1 2 3"},
        {"size=100000&framing=none", 100000, "1 2 3"},
        {"size=0", 0, "1 2 3"},
        {"size=100000&cut=70000", std::nullopt, "1 2 6:6"},
        {"size=5000&framing=chunked&cut=3000", std::nullopt, "1 2 6:6"},
        {"status=404&body=no", std::nullopt, ""},
        {"wrong=1", std::nullopt, "6:6"},
    };
    for (const auto& [query, size, states] : cases)
    {
        // A fresh one for each case, as the states add up; the client is shared on purpose, so a
        // failure must not spoil the next transfer.
        Progress seen;
        const auto data = client.DownloadData(server.At("/file?" + query), seen.Downloads());
        EXPECT_EQ(data ? std::optional(data->size()) : std::nullopt, size) << query;
        EXPECT_EQ(seen.states, states) << query;
    }
}

TEST_F(OwnConnection, ReplacesAReadOnlyFile)
{
    const std::string file = testing::TempDir() + "webclient" + std::to_string(::getpid());
    // Longer than the answer, so that any rest of the old content would show.
    engine::File::Replace(file, "something longer than the answer");
    engine::File::ReadOnly(file, true);
    EXPECT_TRUE(client.DownloadFile(server.At("/f?body=short"), file, progress.Downloads(), 5));
    EXPECT_EQ(engine::File::ReadAll(file), "short");
    EXPECT_FALSE(client.DownloadFile(server.At("/f?status=404"), file));
    // The failed download leaves an empty file and not the earlier content.
    EXPECT_EQ(engine::File::ReadAll(file), "");
    engine::File::Delete(file);
}

TEST_F(OwnConnection, UploadsFieldsAndFiles)
{
    const std::string file = testing::TempDir() + "upload" + std::to_string(::getpid());
    engine::File::Replace(file, "picture");
    // The second field is split at its first equals sign only, giving the value "x=y".
    client.UploadFile(server.At("/up"), "a=1&b=x=y", "photo=" + file, progress.Uploads());
    engine::File::Delete(file);
    const auto request = server.Request();
    // Each delimiter line is two hyphens and the boundary, which has hyphens of its own, and the
    // closing one gets two more. Of the file's path only the last part is sent.
    EXPECT_EQ(request["headers"]["Content-Type"], "multipart/form-data; boundary=--KALVUNE--");
    EXPECT_EQ(request["body"], "----KALVUNE--\r\nContent-Disposition: form-data; name=\"a\"\r\n\r\n1\r\n"
                               "----KALVUNE--\r\nContent-Disposition: form-data; name=\"b\"\r\n\r\nx=y\r\n"
                               "----KALVUNE--\r\nContent-Disposition: form-data; name=\"photo\"; filename=\"" +
                                   file.substr(file.rfind('/') + 1) +
                                   "\"\r\nContent-Type: image/jpeg\r\n\r\npicture\r\n----KALVUNE----\r\n");
    EXPECT_EQ(progress.states, "1 2 3");
    // With no fields and no file there is nothing to send, which throws instead of being reported
    // as a state.
    EXPECT_THROW(client.UploadFile(server.At("/up"), ""), std::runtime_error);
}

TEST_F(OwnConnection, CanBeCanceledWhileTheServerIsSilent)
{
    std::thread other(
        [&]
        {
            // Waits until the request has reached the server, so that the cancel hits a call that
            // is already waiting for its answer.
            server.Request();
            client.Cancel();
        });
    EXPECT_FALSE(client.DownloadData(server.At("/slow?silent=head"), progress.Downloads()));
    other.join();
    EXPECT_EQ(progress.states, "4");
    // Canceling lasts: later calls fail as well until Start is called.
    EXPECT_FALSE(client.DownloadData(server.At("/?body=x")));
    client.Start();
    EXPECT_EQ(engine::AsText(client.DownloadData(server.At("/?body=x")).value()), "x");
}

TEST_F(OwnConnection, WaitsWhilePausedAndKeepsToItsLimit)
{
    client.MaxDownloadSpeed(20000);
    std::thread other;
    int calls = 0;
    const auto start = std::chrono::steady_clock::now();
    const auto data = client.DownloadData(server.At("/file?size=2000"),
                                          [&](const DownloadArgs& args)
                                          {
                                              // The counter rises only for working reports, so the
                                              // first of these pauses the transfer and later ones
                                              // pass through.
                                              if (args.state != WORK_STATE::WORKING || calls++)
                                                  return;
                                              client.Pause(true);
                                              // The pause must be lifted from another thread,
                                              // because this one is about to wait in the transfer.
                                              other = std::thread(
                                                  [&]
                                                  {
                                                      std::this_thread::sleep_for(std::chrono::milliseconds(50));
                                                      client.Pause(false);
                                                  });
                                          });
    // Joining a thread that was never started throws, so this also needs a working report to have
    // come.
    other.join();
    EXPECT_EQ(data->size(), 2000u);
    EXPECT_GE(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(50));
}

TEST(WebClient, ReportsWhereNobodyListens)
{
    WebClient client;
    Progress progress;
    engine::Socket listening = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").front(), 0});
    const std::string address = "http://127.0.0.1:" + std::to_string(listening.Local().port) + "/";
    // The port was free a moment ago and is closed now, so connecting to it is refused.
    listening.Close();
    EXPECT_FALSE(client.DownloadData(address));
    client.UploadFile(address, "a=1", "", progress.Uploads());
    EXPECT_EQ(progress.states, "6:6");
    client.UploadFile("no address", "a=1", "", progress.Uploads());
    // The second entry has another error number: an address that cannot be read is told apart from
    // a failed connection.
    EXPECT_EQ(progress.states, "6:6 6:7");
}

TEST_F(OwnConnection, AsksForJson)
{
    std::string answer;
    // The body comes compressed and is unpacked before it is handed over.
    EXPECT_EQ(client.OpenReadWithHttpGet(server.At("/j?body={}&gzip=1"), answer, 5), 200);
    EXPECT_EQ(answer, "{}");
    EXPECT_EQ(server.Request()["headers"]["Content-Type"], "application/json;charset=UTF-8");
    EXPECT_EQ(client.OpenReadWithHttpPost(server.At("/j?echo=1"), "{\"a\":1}", answer, 5), 200);
    EXPECT_EQ(answer, "{\"a\":1}");
    EXPECT_EQ(client.OpenReadWithHttpGet(server.At("/j?status=404"), answer, 5), 404);
    // The server never answers, so the call gives up and returns 0, whereas a real status such as
    // 404 is returned as it is.
    EXPECT_EQ(client.OpenReadWithHttpGet(server.At("/j?silent=head"), answer, 1), 0);
}

TEST_F(OwnConnection, TakesNothingButAWholeAnswer)
{
    // A cut compressed body, a cut plain body and redirects that go in a circle each count as no
    // answer. The text passed in must be emptied too, so that no old or partial content remains.
    for (const char* query : {"size=90000&gzip=cut", "size=90000&cut=50000", "status=302&ring=1"})
    {
        std::string text = "before";
        EXPECT_EQ(client.OpenReadWithHttpGet(server.At(std::string("/?") + query), text, 20), 0) << query;
        EXPECT_EQ(text, "") << query;
    }
    EXPECT_EQ(client.OpenRead(server.At("/?size=5000&cut=100")), "");
    // The escaped body is one chunk of length 1, "x", and the closing chunk of length 0. The
    // server sends it as it stands under a header written with a capital letter, which the client
    // still has to recognise.
    EXPECT_EQ(
        client.OpenRead(server.At("/?body=1%0d%0ax%0d%0a0%0d%0a%0d%0a&framing=none&header=Transfer-Encoding:Chunked")),
        "x");
    EXPECT_FALSE(client.DownloadData("https" + server.At("/?body=x").substr(4))) << "it would go in the clear";

    Progress progress;
    // Canceled before the call, so the only state is 4 and the transfer never begins.
    client.Cancel();
    EXPECT_FALSE(client.DownloadData(server.At("/?body=x"), progress.Downloads()));
    EXPECT_EQ(progress.states, "4");
}

TEST(WebClient, ChecksCertificates)
{
    HttpServer own(HttpServer::Tls::Own), other(HttpServer::Tls::ForAnotherHost);
    const std::string file = testing::TempDir() + "https" + std::to_string(::getpid());
    WebClient client;
    Progress refused, loaded, wrong;
    // The certificate is not trusted yet, so the connection fails before any data.
    EXPECT_FALSE(client.DownloadFile(own.At("/f?size=100000"), file, refused.Downloads()));
    EXPECT_EQ(refused.states, "6:6");

    // Trust is static and reaches beyond this client, so the test sets it again before it ends.
    engine::HttpCall::Trust(own.Certificate());
    EXPECT_TRUE(client.DownloadFile(own.At("/f?size=100000"), file, loaded.Downloads()));
    EXPECT_EQ(loaded.states, "1 2 3");
    EXPECT_EQ(loaded.last.state, WORK_STATE::DONE);
    EXPECT_EQ(engine::File::ReadAll(file).size(), 100000u);
    EXPECT_FALSE(client.DownloadFile(own.At("/f?size=100000&cut=500"), file));
    EXPECT_FALSE(client.DownloadFile(own.At("/f?status=304"), file));
    const HttpServer plain;
    // A redirect from an encrypted address to a plain one must not be followed.
    EXPECT_FALSE(client.DownloadFile(own.At("/f?status=302&header=Location:" + plain.At("/f")), file));
    EXPECT_EQ(client.OpenReadWithHttps(own.At("/f?echo=1&header=Set-Cookie:a=b"), "x=1"), "x=1");
    EXPECT_EQ(client.Cookie(), "a=b;");

    {
        // Lives in its own block so that it covers just the canceled download.
        const RecordedLog log;
        Progress canceled;
        client.Cancel();
        EXPECT_FALSE(client.DownloadFile(own.At("/f?size=100000"), file, canceled.Downloads()));
        EXPECT_EQ(canceled.states, "4");
        EXPECT_EQ(log.Count("SaveNetworkStreamHttps isCanceled "), 1);
        // Without this the download below would fail for being canceled, and its certificate would
        // not be tested.
        client.Start();
    }

    engine::HttpCall::Trust(other.Certificate());
    // The certificate is trusted now but was issued for another host, so the name check has to
    // refuse it.
    EXPECT_FALSE(client.DownloadFile(other.At("/f?body=x"), file, wrong.Downloads()));
    engine::HttpCall::Trust("");
    engine::File::Delete(file);
}

} // namespace
