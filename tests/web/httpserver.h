#pragma once

#include "localserver.h"

#include <nlohmann/json.hpp>

/// httpserver.py beside this file tells what it can answer.
class HttpServer
{
public:
    enum class Tls
    {
        None,
        Own,
        ForAnotherHost
    };
    explicit HttpServer(Tls tls = Tls::None);
    ~HttpServer();

    /// The full address of a path.
    std::string At(const std::string& path) const;
    /// The next request that it got: method, path, headers, body.
    nlohmann::json Request() { return nlohmann::json::parse(mServer.Line()); }
    /// The file to trust.
    std::string Certificate() const { return mFolder + "/certificate"; }

private:
    std::string mFolder;
    LocalServer mServer;
};
