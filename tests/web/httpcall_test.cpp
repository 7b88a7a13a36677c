/*
 * Drives HttpCall against a local server whose answers are chosen by the query of the address:
 * body, size, status, framing, delays and cuts. Ask() runs a call from start to end and turns its
 * outcome into one string, so success and failure are compared alike. Tests that need the status,
 * cookies, cancelling or a read loop handle HttpCall themselves, with Open() before reading.
 * Trust() lasts beyond a single call, so the order of steps in the certificate test matters.
 */
#include "engine/core/console.h"
#include "engine/web/httpcall.h"
#include "engine/web/webaddress.h"
#include "web/httpserver.h"

#include <gmock/gmock.h>

#include <chrono>
#include <thread>

using engine::HttpCall;
using engine::HttpError;
using engine::HttpRequest;
using engine::WebAddress;

namespace
{

/// The body, or "status: error text", with "cut: " before it when the body ended early.
std::string Ask(HttpRequest request)
{
    try
    {
        HttpCall call(std::move(request));
        call.Open();
        return call.ReadAll();
    }
    catch (const HttpError& error)
    {
        // Failures other than a bad HTTP status carry status 0, hence the "0: " in many
        // expectations below.
        return (error.wasCutOff ? "cut: " : "") + std::to_string(error.status) + ": " + error.what();
    }
}

TEST(HttpCall, ReadsBodiesHoweverTheyAreFramed)
{
    HttpServer server;
    EXPECT_EQ(Ask({server.At("/?body=hello")}), "hello");
    EXPECT_EQ(Ask({server.At("/?body=hello&framing=none")}), "hello");
    EXPECT_EQ(Ask({server.At("/?body=hello&framing=chunked")}), "hello");
    EXPECT_EQ(Ask({.address = server.At("/?body=hello&gzip=1"), .unpack = true}), "hello");
    // %3F is decoded to "?" by the server, so the redirect leads to "/x?body=there", which the
    // call follows by itself.
    EXPECT_EQ(Ask({server.At("/?status=302&header=Location:/x%3Fbody=there")}), "there");
    EXPECT_EQ(Ask({server.At("/?size=3000000")}).size(), 3000000u);

    // The cookies sent are "sid=abc;Path=/" and "b=": attributes after the semicolon are dropped,
    // and an empty value still counts as a cookie.
    HttpCall call({server.At("/?body=hello&header=Set-Cookie:sid%3Dabc;Path%3D/&header=Set-Cookie:b%3D")});
    call.Open();
    EXPECT_EQ(call.Status(), 200);
    EXPECT_EQ(call.Length(), 5);
    EXPECT_THAT(call.Cookies(),
                testing::UnorderedElementsAre(HttpRequest::Pair("sid", "abc"), HttpRequest::Pair("b", "")));
    // Without framing the body ends with the connection, so its length is unknown and given as -1.
    HttpCall open({server.At("/?body=hello&framing=none")});
    open.Open();
    EXPECT_EQ(open.Length(), -1);
}

TEST(HttpCall, SendsWhatItIsGiven)
{
    HttpServer server;
    // The path is tidied on the way: "/a/.." folds away, the space and "#" are escaped, while "&"
    // and the "?" that starts the query stay. No method is named, yet the body goes out as a POST.
    EXPECT_EQ(Ask({server.At("/a/../b c&d#1?echo=1"), R"({"a":1})", {{"Content-Type", "application/json"}}}),
              R"({"a":1})");
    const nlohmann::json request = server.Request();
    EXPECT_EQ(request["method"], "POST");
    EXPECT_EQ(request["path"], "/b%20c&d%231?echo=1");
    EXPECT_EQ(request["headers"]["Content-Type"], "application/json");
    EXPECT_EQ(request["headers"]["Content-Length"], "7");
    EXPECT_EQ(request["headers"]["Connection"], "close");
    EXPECT_EQ(request["body"], R"({"a":1})");
}

TEST(HttpCall, TellsEachFailure)
{
    HttpServer server;
    engine::Console::Recording console;
    EXPECT_EQ(Ask({server.At("/?status=404&body=secret")}), "404: the server answered 404");
    EXPECT_THAT(Ask({server.At("/?size=100000&cut=50000")}), testing::StartsWith("cut: 0: "));
    EXPECT_THAT(Ask({server.At("/?size=100000&cut=50000&framing=chunked")}), testing::StartsWith("cut: 0: "));
    EXPECT_THAT(Ask({server.At("/?wrong=1")}), testing::StartsWith("0: "));
    EXPECT_THAT(Ask({"http://127.0.0.1:1/"}), testing::StartsWith("0: "));
    EXPECT_THAT(Ask({"file:///etc/passwd"}), testing::StartsWith("0: "));
    EXPECT_THAT(Ask({server.At("/?status=302&header=Location:file:///etc/passwd")}), testing::StartsWith("0: "));
    EXPECT_EQ(Ask({.address = server.At("/?silent=head"), .idleLimit = 50}), "0: timed out");
    EXPECT_EQ(Ask({.address = server.At("/?silent=body&body=x"), .idleLimit = 50}), "0: timed out");
    EXPECT_EQ(Ask({.address = server.At("/?size=100000&pause=10"), .wholeLimit = 100}), "0: timed out");
    // The limit counts unpacked bytes and includes its own value: 100000 bytes pass a limit of
    // 100000 but not one of 99999.
    EXPECT_EQ(Ask({.address = server.At("/?size=9000000&gzip=1"), .unpack = true, .largestBody = 99999}),
              "0: the answer is too large");
    EXPECT_EQ(Ask({.address = server.At("/?size=100000"), .largestBody = 99999}), "0: the answer is too large");
    EXPECT_EQ(Ask({.address = server.At("/?size=100000&gzip=1"), .unpack = true, .largestBody = 100000}).size(),
              100000u);
    EXPECT_EQ(console.Count("secret") + console.Count("status="), 0) << "addresses and bodies stay out of the log";
}

TEST(HttpCall, AnAnswerWithoutEndPassesNoLimit)
{
    HttpServer server;
    HttpCall call({.address = server.At("/?endless=1&framing=none"), .wholeLimit = 200});
    char block[65536];
    const auto start = std::chrono::steady_clock::now();
    const auto readOn = [&]
    {
        call.Open();
        // The clock is a way out of the loop: if the limit did not work, the test would fail after
        // 30 seconds instead of running on.
        while (call.Read(block, sizeof block) && std::chrono::steady_clock::now() - start < std::chrono::seconds(30))
        {
        }
    };
    EXPECT_THROW(readOn(), HttpError);
}

TEST(HttpCall, CancelEndsAWaitingCall)
{
    HttpServer server;
    HttpCall call({server.At("/?silent=head")});
    std::thread other(
        [&]
        {
            // Waits until the request has arrived, so that Cancel() meets a call already waiting
            // for its answer.
            server.Request();
            call.Cancel();
        });
    const auto start = std::chrono::steady_clock::now();
    EXPECT_THROW(call.Open(), HttpError);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(30));
    other.join();
}

TEST(HttpCall, ChecksCertificateAndHost)
{
    HttpServer own(HttpServer::Tls::Own), other(HttpServer::Tls::ForAnotherHost);
    EXPECT_THAT(Ask({own.At("/?body=hello")}), testing::HasSubstr("certificate"));
    HttpCall::Trust(own.Certificate());
    EXPECT_EQ(Ask({own.At("/?body=hello")}), "hello");
    EXPECT_THAT(Ask({other.At("/?body=hello")}), testing::HasSubstr("certificate"));
    HttpCall::Trust(other.Certificate());
    EXPECT_THAT(Ask({other.At("/?body=hello")}), testing::HasSubstr("subject name"));
}

TEST(WebAddress, HasParts)
{
    const WebAddress address("HTTP://host/a/../b?c=d");
    EXPECT_EQ(address.scheme, "http");
    EXPECT_EQ(address.host, "host");
    EXPECT_EQ(address.port, 80);
    EXPECT_EQ(address.path, "/b?c=d");
    EXPECT_EQ(WebAddress("https://[::1]").port, 443);
    EXPECT_EQ(WebAddress("https://[::1]:8443").host, "[::1]");
    EXPECT_EQ(WebAddress("http://h:8080").path, "/");
    for (const char* wrong : {"", "host", "/a", "http://", "http://h:99999/", "ftp://h/", "http:// h/"})
        EXPECT_THROW(WebAddress{wrong}, std::invalid_argument) << wrong;
    // A valid escape such as %20 is kept, but the "%" of "%zz" becomes %25.
    EXPECT_EQ(WebAddress::Escape("http://h/图 %20%zz?{\"a\":[1]}#"),
              "http://h/%E5%9B%BE%20%20%25zz?%7B%22a%22:%5B1%5D%7D%23");
}

} // namespace
