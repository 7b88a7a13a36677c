#include "platform/platformrequest.h"

#include "diagnostics/zologman.h"
#include "engine/services/json.h"
#include "net/http/webclient.h"

PlatformAnswer PostToPlatform(const std::string& url, const std::string& body, int timeout)
{
    PlatformAnswer answer;
    if (url.empty())
    {
        ZoLogMan::LogError("WebClientHttproc mHttpParam is null: ");
        return answer;
    }
    try
    {
        answer.code = HttpProc::WebClient().OpenReadWithHttpPost(url, body, answer.text, timeout);
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"WebClientHttproc :[", ShownAddress(url), "] error: ", exception.what()});
        answer = {};
    }
    return answer;
}

std::string ShownAddress(const std::string& url)
{
    std::string shown = url.substr(0, url.find_first_of("?#"));
    const std::size_t scheme = shown.find("://");
    const std::size_t host = scheme == std::string::npos ? 0 : scheme + 3;
    const std::size_t user = shown.substr(0, shown.find('/', host)).rfind('@');
    if (user != std::string::npos && user >= host)
        shown.erase(host, user + 1 - host);
    return shown;
}

std::string ShownBody(const std::string& json, std::initializer_list<const char*> secrets)
{
    engine::Json body = engine::ReadJson(json);
    for (const char* secret : secrets)
        body[secret] = "";
    return engine::WriteJson(body);
}
