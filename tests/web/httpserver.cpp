/*
 * Runs the test server script, plain or with TLS, and keeps its certificate in a temporary folder,
 * which exists only with TLS and therefore also decides the scheme in At().
 */
#include "web/httpserver.h"

#include <gtest/gtest.h>

#include <filesystem>

#include <stdlib.h>

namespace
{

std::string NewFolder()
{
    std::string name = testing::TempDir() + "httpserver.XXXXXX";
    return ::mkdtemp(name.data());
}

std::vector<std::string> Arguments(HttpServer::Tls tls, const std::string& certificate)
{
    std::vector<std::string> arguments;
    if (tls != HttpServer::Tls::None)
        arguments = {"--certificate", certificate};
    if (tls == HttpServer::Tls::ForAnotherHost)
        arguments.insert(arguments.end(), {"--host", "other.example"});
    return arguments;
}

} // namespace

// mFolder must be set before mServer, as Certificate() builds its path from it; the order of the
// members in the class ensures this.
HttpServer::HttpServer(Tls tls)
    : mFolder(tls == Tls::None ? "" : NewFolder()), mServer("tests/web/httpserver.py", Arguments(tls, Certificate()))
{
}

HttpServer::~HttpServer()
{
    if (!mFolder.empty())
        std::filesystem::remove_all(mFolder);
}

std::string HttpServer::At(const std::string& path) const
{
    return (mFolder.empty() ? "http" : "https") + ("://127.0.0.1:" + std::to_string(mServer.Port())) + path;
}
