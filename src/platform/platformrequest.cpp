#include "platform/platformrequest.h"

#include "engine/services/json.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "update/downloads/zohttpdownloadman.h"

namespace
{

std::size_t StartOfAddress(std::string_view text)
{
    const auto isOne = [](std::string_view at) // JSON may write a slash with a backslash before it
    { return at.starts_with("://") || at.starts_with(":\\/\\/"); };
    std::size_t colon = text.find(':');
    while (colon != text.npos && !isOne(text.substr(colon)))
        colon = text.find(':', colon + 1);
    return std::min(colon, text.size());
}

std::size_t EndOfAddress(std::string_view text)
{
    std::size_t end = text.find_first_of("\" \t\r\n;");
    while (end < text.size() && text[end] == ';' && !text.substr(end).starts_with(";http")) // as in a list of addresses
        end = text.find_first_of("\" \t\r\n;", end + 1);
    return std::min(end, text.size());
}

} // namespace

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

std::string WithShownAddresses(std::string_view text)
{
    std::string shown;
    while (!text.empty())
    {
        const std::size_t start = StartOfAddress(text);
        const std::string_view address = text.substr(start, EndOfAddress(text.substr(start)));
        shown.append(text.substr(0, start)).append(ShownAddress(engine::Replace(address, "\\/", "/")));
        text.remove_prefix(start + address.size());
    }
    return shown;
}

std::string ShownAnswer(const std::string& text)
{
    constexpr std::size_t LONGEST = 4000;
    std::string shown = WithShownAddresses(text);
    if (shown.size() <= LONGEST)
        return shown;
    std::size_t end = LONGEST;
    while (end > 0 && (shown[end] & 0xC0) == 0x80) // not inside a character
        --end;
    return shown.substr(0, end) + " ... (" + engine::Text(text.size()) + " bytes)";
}

std::string ShownBody(const std::string& json, std::initializer_list<const char*> secrets)
{
    engine::Json body = engine::ReadJson(json);
    for (const char* secret : secrets)
        body[secret] = "";
    return engine::WriteJson(body);
}
