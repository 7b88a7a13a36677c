#include "platform/platformrequest.h"

#include "engine/services/json.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "update/downloads/zohttpdownloadman.h"

PlatformAnswer PostToPlatform(const std::string& url, const std::string& body, int timeout)
{
    const auto request = engine::Make<ZoHttpParam>();
    request->URL = url;
    request->URLParam = body;
    request->IsGet = false;
    request->Timeout = timeout;
    engine::Make<ZoHttpDownloadMan>(ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY())->SendHttpRequest(request);
    return {request->ResultCode, request->ResultStr};
}

std::string WithShownAddresses(const std::string& text)
{
    std::string shown;
    std::size_t next = 0;
    while (next < text.size())
    {
        // JSON may write a slash with a backslash before it.
        const std::size_t start = std::min({text.find("://", next), text.find(":\\/\\/", next), text.size()});
        const std::size_t end = // a semicolon parts the addresses of a list
            std::min({text.find_first_of("\" \t\r\n", start), text.find(";http", start), text.size()});
        shown += text.substr(next, start - next);
        shown += ShownAddress(engine::Replace(text.substr(start, end - start), "\\/", "/"));
        next = end;
    }
    return shown;
}

std::string ShownBody(const std::string& json, std::initializer_list<const char*> secrets)
{
    engine::Json body = engine::ReadJson(json);
    for (const char* secret : secrets)
        body[secret] = "";
    return engine::WriteJson(body);
}
